#pragma once

#include "platform/routine.h"
#include "platform/scene.h"

// Covers a form with the Saving of its template until what it has sent is answered, but no longer than that
// many seconds. What isn't covered, such as the way back, can be used.
Routine coverWhile(SceneObject saving, std::shared_ptr<Run> exchange, double patience = 10);
