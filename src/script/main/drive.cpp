// The application, worked by a script.

#include "script/drive.h"

int main(int argc, char** argv) { return driveApplication(argc, argv); }
