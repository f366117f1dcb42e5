#pragma once

#include <span>

#include "core/ui/screen.h"

// The declarations of all screens, in their order.
extern const std::span<const Screen* const> allScreens;

// Declares each game's live view and settings, and the drawings for their pictures. Call it once.
void declareGameViews();
