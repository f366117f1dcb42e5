#pragma once

#include <QPointF>
#include <optional>

#include "net/messages/trends.h"

// A patient's results over time, as charts draw them.

// From a value to its height on a chart, counted in the splits of the vertical axis.
struct AxisMapper {
    QList<QPointF> breakPoints;  // value and height, by rising value: straight between them, level beyond
    bool ignoresSign = false;
    std::optional<qint64> atBottom = {};  // a value that stands apart from the others

    float operator()(qint64 value) const;
};

// For a chart on its own, and with "New" for one within a report. The screen of charts has a stereo axis of
// its own, which ends at 1200.
extern const AxisMapper GetIndexByVision, GetIndexByVisionNew, GetIndexByBlend, GetIndexByBlendNew,
    GetIndexByStere, GetIndexByStereNew, GetIndexByStereOnScreen;

struct TrendSeries {
    QString name;
    qint64 inPlaceOfNone;       // where a point stands that wasn't measured
    bool isDivergence = false;  // is written with a minus, and drawn dashed
    bool isStereo = false;
    QList<std::optional<qint64>> values = {};  // as measured; none: not measured

    qint64 drawnValue(qsizetype index) const;
    QString label(qsizetype index) const;  // "-" for what wasn't measured
};

struct Trend {
    QList<quint32> times = {};  // Unix seconds, one for each value of a series
    QList<TrendSeries> series;
};

// In the order of the rows. Facility is named after the eye of the first one.
Trend trendOf(const QList<Model_cmd_peopleadjustlist_sucItem>& rows);
Trend trendOf(const QList<Model_cmd_peopleronghelist_sucItem>& rows);  // convergence, then divergence
Trend trendOf(const QList<Model_cmd_peoplelitishilist_sucItem>& rows);

// The rows of the three charts, as a report hands them to its printers.
struct TrendRows {
    QList<Model_cmd_peopleadjustlist_sucItem> VisionImproves;
    QList<Model_cmd_peopleronghelist_sucItem> BlendImproves;
    QList<Model_cmd_peoplelitishilist_sucItem> StereopsisImproves;
};

QString GetYBContent(quint32 eyeside);  // "左眼", "右眼", "双眼"; else nothing
