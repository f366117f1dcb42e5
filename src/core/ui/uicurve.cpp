/*
 * Turns control points into the line to draw; with fewer than two points, or without smoothing,
 * they go out unchanged.
 */
#include "core/ui/uicurve.h"

// A uniform Catmull-Rom curve.
QList<QPointF> UICurve::linePoints() const {
    qsizetype last = controlPoints.size() - 1;
    if (!smoothCurve || last < 1) return controlPoints;
    QList<QPointF> points;
    for (qsizetype i = 0; i < last; ++i) {
        QPointF p0 = controlPoints[std::max<qsizetype>(i - 1, 0)], p1 = controlPoints[i];
        QPointF p2 = controlPoints[i + 1], p3 = controlPoints[std::min(i + 2, last)];
        for (int k = 0; k < segmentsPerSegment; ++k) {
            double t = static_cast<double>(k) / segmentsPerSegment;
            points += 0.5 * (2 * p1 + (p2 - p0) * t + (2 * p0 - 5 * p1 + 4 * p2 - p3) * t * t +
                             (3 * p1 - p0 - 3 * p2 + p3) * t * t * t);
        }
    }
    // Each segment stops short of its end, at t = 0.9 with 10 steps, so the last point is still
    // due: three control points give 21.
    return points += controlPoints[last];
}
