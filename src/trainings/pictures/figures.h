#pragma once

#include <QString>

// An animal, a food or a thing of the sheets in assets/packaged/Figures, as SVG elements in a square of 100;
// empty when there is none of that name. Some have a colour that can be chosen: "apple", "apple #84CC55".
QString figure(const QString& name);

// The same in a square of that side, from its upper left corner.
QString figureAt(const QString& name, double x, double y, double side);
