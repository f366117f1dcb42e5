#pragma once

#include <Qt>

// Was the key let go since the last frame? Asked inside a frame; keys are watched from the first question on.
bool keyReleased(Qt::Key key);
