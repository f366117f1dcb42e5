/*
 * Turns the rows of the three checks into series for charts, and maps values to heights on an
 * axis. Each trendOf describes its series and leaves the filling to filledTrend, which pairs them
 * with fields of the row by position. A value that wasn't measured stays empty in the series;
 * drawnValue and label decide how it is shown. AxisMapper works apart from that, on plain numbers.
 */
#include "records/trends.h"

#include "patients/gametypes.h"
#include "patients/reportedvalues.h"
#include "platform/text.h"

// clang-format off
const AxisMapper GetIndexByVision = {{{0, 0}, {36, 9}}};
const AxisMapper GetIndexByVisionNew = {{{0, 0}, {48, 4}}};
// Divergence is drawn with a minus, so the sign is dropped to let both series share one axis: 15
// and -15 both stand at height 5.
const AxisMapper GetIndexByBlend = {.breakPoints = {{0, 0}, {45, 15}}, .ignoresSign = true};
const AxisMapper GetIndexByBlendNew = {.breakPoints = {{0, 0}, {54, 6}}, .ignoresSign = true};
// Fewer seconds mean finer stereopsis and stand higher. Between the points the height is in
// proportion: 300 lies halfway from 200 to 400 and gets 3.5.
const AxisMapper GetIndexByStereOnScreen = {
    {{0, 9}, {20, 8}, {40, 7}, {60, 6}, {100, 5}, {200, 4}, {400, 3}, {800, 2}, {1200, 1}}};
const AxisMapper GetIndexByStere = {
    .breakPoints = GetIndexByStereOnScreen.breakPoints + QList<QPointF>{{1600, 0}},
    .atBottom = secondsForNoStereopsis};
const AxisMapper GetIndexByStereNew = {
    .breakPoints = {{0, 7}, {20, 6}, {60, 5}, {100, 4}, {400, 3}, {800, 2}, {1200, 1}, {1600, 0}},
    .atBottom = secondsForNoStereopsis};
// clang-format on

float AxisMapper::operator()(qint64 value) const {
    // Has to come before the clamping, which would treat this value as an ordinary one on the
    // scale. An axis without atBottom matches nothing here.
    if (value == atBottom) return 0;
    double x = std::clamp<double>(ignoresSign ? qAbs(value) : value, breakPoints.first().x(),
                                  breakPoints.last().x());
    // The search starts at the second point, so after[-1] exists, and x is clamped to the last, so
    // after isn't the end. That takes at least two points with different values. On
    // GetIndexByVision, 12 gives 0 + 9 * 12 / 36 = 3.
    auto after = std::ranges::lower_bound(breakPoints.begin() + 1, breakPoints.end(), x, {}, &QPointF::x);
    QPointF from = after[-1], step = *after - from;
    return static_cast<float>(from.y() + step.y() * (x - from.x()) / step.x());
}

qint64 TrendSeries::drawnValue(qsizetype index) const {
    if (!values[index]) return inPlaceOfNone;
    return isDivergence ? -*values[index] : *values[index];
}

// Tells the truth about a point that is only drawn somewhere: a missing value stands at
// inPlaceOfNone but is labelled "-".
QString TrendSeries::label(qsizetype index) const {
    if (!values[index]) return u"-"_s;
    return isStereo && values[index] == secondsForNoStereopsis ? u"无"_s : QString::number(drawnValue(index));
}

// Fills each series of the trend from one field of the rows.
template <class Row, class... Values>
static Trend filledTrend(Trend trend, const QList<Row>& rows, Values Row::*... fields) {
    // The n-th field goes into the n-th series, so a caller has to list as many series as fields,
    // in the same order. Each row adds one entry to each series, empty or not, which keeps them in
    // step with times.
    for (const Row& row : rows) {
        trend.times += row.createtime;
        auto series = trend.series.begin();
        for (qint64 value : {qint64{row.*fields}...}) {
            bool isMeasured = value != notMeasured && !(series->isStereo && value == 0);
            (series++)->values += isMeasured ? std::optional(value) : std::nullopt;
        }
    }
    return trend;
}

Trend trendOf(const QList<Model_cmd_peopleadjustlist_sucItem>& rows) {
    // value(0) gives a default row for an empty list, where first() would not be allowed.
    return filledTrend({.series = {{GetYBContent(rows.value(0).eyeside), notMeasured}}}, rows,
                       &Model_cmd_peopleadjustlist_sucItem::exam_period);
}

Trend trendOf(const QList<Model_cmd_peopleronghelist_sucItem>& rows) {
    using Row = Model_cmd_peopleronghelist_sucItem;
    return filledTrend(
        {.series = {{u"集合"_s, 0}, {.name = u"散开"_s, .inPlaceOfNone = 0, .isDivergence = true}}}, rows,
        &Row::exam_rh_fucou, &Row::exam_rh_divide);
}

Trend trendOf(const QList<Model_cmd_peoplelitishilist_sucItem>& rows) {
    // 1200 stands at height 1 on all three stereo axes, so a missing value is drawn low.
    return filledTrend({.series = {{.name = u"立体视"_s, .inPlaceOfNone = 1200, .isStereo = true}}}, rows,
                       &Model_cmd_peoplelitishilist_sucItem::exam_stere);
}

QString GetYBContent(quint32 eyeside) { return QStringList{u"左眼"_s, u"右眼"_s, u"双眼"_s}.value(eyeside); }
