#pragma once

#include "platform/drawings.h"
#include "platform/text.h"

// The drawn pictures of the live views.

// The ground of a live view's stage, and how the halves of a red and blue picture look on it. The kit's Theme
// has the same.
inline const QString stageColour = u"#0E1B2C"_s;
inline QString filterColour(bool isRed) { return isRed ? u"#FF5A4F"_s : u"#2F86FF"_s; }

// Optotypes, random dots, and the pictures of the examinations.
void addViewDrawings();
