#pragma once

#include <array>

#include "platform/routine.h"
#include "platform/scene.h"

// Three dots (left, centre, right) that swell in turn while a person waits.
Routine waitingDots(std::array<SceneObject, 3> dots);
