#pragma once

#include "core/screen.h"

// The first screen, and the one that every logout leads back to.
extern const Screen LoginScreen;
