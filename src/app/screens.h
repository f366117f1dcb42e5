#pragma once

#include <span>

#include "core/ui/screen.h"

// The declarations of all screens, in their order.
extern const std::span<const Screen* const> allScreens;

// Which game has which live view and which settings, and the drawings for their pictures. Once.
void declareGameViews();
