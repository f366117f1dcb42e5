#pragma once

#include <QtCore/qnamespace.h>

// Was this key released since the frame before? The keyboard is watched from the first question on.
bool wasKeyReleased(Qt::Key key);
