#pragma once

#include "platform/routine.h"
#include "platform/scene.h"

// Covers a form with the object "Saving" of its template until the exchange has ended, but for no more than
// `patience` seconds. What isn't covered, such as the back button, can still be used.
Routine coverWhile(SceneObject saving, std::shared_ptr<Run> exchange, double patience = 10);
