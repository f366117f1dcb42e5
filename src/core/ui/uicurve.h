#pragma once

#include "platform/widgets.h"

// A thick line through control points.
class UICurve : public Curve {
public:
    using Curve::Curve;

    void RefreshCurve() const { draw(linePoints(), thickness); }  // after a change of what follows
    QList<QPointF> linePoints() const;

    QList<QPointF> controlPoints{{-100, 0}, {0, 50}, {100, 0}};
    float thickness = 5;
    bool smoothCurve = true;  // else straight from point to point
    int segmentsPerSegment = 10;
};
