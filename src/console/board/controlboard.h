#pragma once

#include "core/ui/screen.h"

// The second tab: a card for each training device. Opens with a ControlBaseParame, or with nothing.
extern const Screen ControlBoardScreen;
