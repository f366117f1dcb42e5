#pragma once

#include "core/ui/screen.h"

// The first screen, and the one that every logout leads back to.
extern const Screen LoginScreen;
