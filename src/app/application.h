#pragma once

#include "app/gamelogic.h"
#include "app/options.h"
#include "app/screens.h"

// The application, for the programs around it.

// Makes the application ready as the options say: folders, settings, window, first frame. The caller owns
// the QGuiApplication and runs its event loop.
void startApplication(const Options& options, std::span<const Screen* const> screens = allScreens,
                      const std::vector<Step>& steps = startSteps);
