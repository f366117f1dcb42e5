#pragma once

#include "app/application.h"

// A program that works the application after a script, without a display unless QT_QPA_PLATFORM names one.
int driveApplication(int argc, char** argv, std::span<const Screen* const> screens = allScreens,
                     const std::vector<Step>& steps = startSteps);
