// The application, worked by a script.

#include "app/application.h"

int main(int argc, char** argv) { return driveApplication(argc, argv); }
