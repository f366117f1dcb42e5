#pragma once

#include <span>

#include "core/screen.h"

// The declarations of all screens, in their order.
extern const std::span<const Screen* const> allScreens;
