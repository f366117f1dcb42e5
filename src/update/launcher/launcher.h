#pragma once

#include "core/ui/screen.h"

// What comes before the main scene: the downloadable content is brought up to date from the clinic's
// "contentUrl". Without that address the main scene comes at once.
void launch(std::function<void()> startMainScene);

extern const Screen LauncherScreen;
