/*
 * Writes the trend charts as scripts for Chart.js. htmlCharts calls one function for each list
 * with rows; that function gets its series from trendOf, words data and axes as script text, and
 * has lineChart join them. The result carries the id of the canvas, which the page has to contain
 * for the script to draw on. Values and labels pass through html(), while parts that are already
 * Html are put in unchanged.
 */
#include "reports/html/chartscripts.h"

#include <set>

#include "core/gametool.h"
#include "records/findings.h"

namespace {

// A chart is laid out smaller than its cell, which makes its type readable on paper, and with so many pixels
// that it is sharp there. It is drawn before the print style applies, so it can't ask its cell for a size.
constexpr double enlargementOnPaper = 1.5;
// Handed to Chart.js as devicePixelRatio. A height of 260 is laid out as 260 / 1.5, rounded to
// 173, and drawn with 173 * 5 = 865 pixels.
constexpr int pixelsPerUnit = 5;

// One pair for each data set: the line colour also colours the title of its axis, which shows the
// reader which scale belongs to which line.
struct Ink {
    const char* line;
    const char* area;
};
constexpr Ink greenInk = {"#4CAF50", "rgba(76, 175, 80, 0.1)"},
              blueInk = {"#2196F3", "rgba(33, 150, 243, 0.1)"};

// The comma depends on whether anything has been written yet, so entryOf must not return empty
// markup. No values give "[]".
Html scriptList(const auto& values, auto entryOf) {
    Html entries;
    for (const auto& value : values)
        entries += entries.markup.isEmpty() ? entryOf(value) : html(u",") + entryOf(value);
    return html(u"[{0}]", entries);
}

Html quotedEntry(const auto& value) { return html(u"'{0}'", value); }

// What wasn't measured is a gap in the line.
Html dataSet(const TrendSeries& series, const QString& label, const Ink& ink, const Html& more = {}) {
    // The stereo axis has named steps, and its values are matched to them as strings, hence the
    // quotes. The others are plain numbers without a sign, because divergence is plotted upwards
    // and only its axis writes the minus.
    Html data = scriptList(series.values, [&](std::optional<qint64> value) {
        return !value ? html(u"null") : series.isStereo ? quotedEntry(*value) : html(u"{0}", qAbs(*value));
    });
    return html(
        uR"(
    {label: '{0}', data: {1}, borderColor: '{2}', backgroundColor: '{3}',
     borderWidth: 1, tension: 0.3, fill: true, pointRadius: 2, {4}},)",
        label, data, ink.line, ink.area, more);
}

Html axisTitle(const QString& text, const Ink& ink) {
    return html(u"title: {display: true, text: '{0}', color: '{1}', font: {size: 6, weight: 'bold'}}", text,
                ink.line);
}

// Ends with a comma, so that a right axis can follow in the same scales object.
Html leftAxis(const Html& scale, const QString& title) {
    return html(u"y: {{0}, position: 'left', grid: {color: 'rgba(0,0,0,0.06)'}, {1}},", scale,
                axisTitle(title, greenInk));
}

// Maximum and step decide the splits: 48 by 12 gives four and 54 by 9 gives six, the same as in
// GetIndexByVisionNew and GetIndexByBlendNew.
Html linearScale(int max, int step, const Html& ticks = {}) {
    return html(u"type: 'linear', min: 0, max: {0}, ticks: {stepSize: {1}, font: {size: 6}, {2}}", max, step,
                ticks);
}

// The script's variables and its canvas are called after `name`.
HtmlChart lineChart(const QString& title, const QString& name, const Trend& trend, const Html& dataSets,
                    const Html& axes, int width) {
    // One label for each row. Chart.js pairs labels and data by position, which holds because
    // filledTrend adds a time and a value together.
    Html labels = scriptList(trend.times, [](quint32 time) {
        return quotedEntry(Tool::GetDateStr(time, u"yyyy/MM/dd HH:mm:ss"_s));
    });
    // The report joins all the scripts in one element, so the constants need the name in front to
    // stay distinct. Drawing waits for the page and half a second more, as the library is loaded
    // asynchronously; if it hasn't come by then, the chart is left out quietly. Animation is off
    // so that a print doesn't catch a half-drawn line.
    Html script = html(
        uR"(
const {0}Data = {labels: {1}, datasets: [{2}]};
const {0}Config = {type: 'line', data: {0}Data, options: {
  responsive: false, maintainAspectRatio: true, animation: false, devicePixelRatio: {4},
  interaction: {mode: 'index', intersect: false},
  plugins: {legend: {position: 'top', labels: {font: {size: 6}, boxWidth: 16, padding: 4}},
            tooltip: {backgroundColor: 'rgba(0, 0, 0, 0.7)', titleColor: '#fff', bodyColor: '#fff'}},
  scales: {x: {ticks: {font: {size: 6}}},
           {3}}}};
window.addEventListener('load', () => setTimeout(() => {
  if (typeof Chart === 'undefined') return;
  try {
    const canvas = document.getElementById('{0}Chart');
    canvas.width = {5};
    canvas.height = {6};
    new Chart(canvas.getContext('2d'), {0}Config);
  } catch (error) {
    console.error('图表初始化失败:', error);
  }
}, 500));
)",
        name, labels, dataSets, axes, pixelsPerUnit, qRound(width / enlargementOnPaper),
        qRound(htmlChartHeight / enlargementOnPaper));
    // The id has to stay the same as the one that the script passes to getElementById.
    return {title, name + u"Chart"_s, script};
}

// Needs at least one row, since the label takes the optotype size from the first; htmlCharts sees
// to that.
HtmlChart GeneralAdjustChart(const QList<Model_cmd_peopleadjustlist_sucItem>& list, int width) {
    const Trend trend = trendOf(list);
    const TrendSeries& cycles = trend.series.first();
    QString label = format(u"{0}（视标大小：{1}）", cycles.name, optotypeSizeText(list.first().optotypesize));
    return lineChart(u"调节检查"_s, u"adjust"_s, trend, dataSet(cycles, label, greenInk),
                     leftAxis(linearScale(48, 12), u"周期 (cmp)"_s), width);
}

HtmlChart GeneralBlendChart(const QList<Model_cmd_peopleronghelist_sucItem>& list, int width) {
    const Trend trend = trendOf(list);
    const TrendSeries &convergence = trend.series.first(), &divergence = trend.series.last();
    // Each series is bound to its own axis, y on the left and y1 on the right. Both run from 0 to
    // 54, so equal amounts stand equally high.
    Html dataSets = dataSet(convergence, convergence.name, greenInk, html(u"yAxisID: 'y'")) +
                    dataSet(divergence, divergence.name, blueInk, html(u"yAxisID: 'y1', borderDash: [2, 2]"));
    // The ticks get their minus only as text: 9 is written "-9", and 0 stays "0". The grid of this
    // axis is kept off the chart area, where the left one already draws its lines.
    Html rightAxis = html(u" y1: {{0}, position: 'right', grid: {drawOnChartArea: false}, {1}}",
                          linearScale(54, 9, html(u"callback: value => value === 0 ? '0' : '-' + value")),
                          axisTitle(u"散开 (△)"_s, blueInk));
    return lineChart(u"融合检查"_s, u"blend"_s, trend, dataSets,
                     leftAxis(linearScale(54, 9), u"集合 (△)"_s) + rightAxis, width);
}

// The axis has named steps, and would put a value without a step of its own above all others.
HtmlChart GeneralStereopsisChart(const QList<Model_cmd_peoplelitishilist_sucItem>& list, int width) {
    const Trend trend = trendOf(list);
    const TrendSeries& acuity = trend.series.first();
    // The set sorts from the greatest down and drops duplicates. A measured 300 gets its own step
    // between 400 and 200, while a measured 100 adds nothing.
    std::set<qint64, std::greater<>> steps = {1400, 1200, 800, 400, 200, 100, 60, 40, 0};
    for (const auto& value : acuity.values)
        if (value) steps.insert(*value);
    // The steps are quoted just like the data in dataSet, or they wouldn't match. With autoSkip
    // off, no step loses its label.
    Html scale =
        html(u"type: 'category', reverse: true, labels: {0}, ticks: {font: {size: 6}, autoSkip: false}",
             scriptList(steps, quotedEntry<qint64>));
    return lineChart(u"立体视检查"_s, u"stereopsis"_s, trend, dataSet(acuity, acuity.name, greenInk),
                     leftAxis(scale, u"立体锐角 (角秒)"_s), width);
}

}  // namespace

// The charts come in a fixed order. The tests for rows also guard the calls of first() further up.
QList<HtmlChart> htmlCharts(const TrendRows& rows, int width) {
    QList<HtmlChart> charts;
    if (!rows.VisionImproves.isEmpty()) charts += GeneralAdjustChart(rows.VisionImproves, width);
    if (!rows.BlendImproves.isEmpty()) charts += GeneralBlendChart(rows.BlendImproves, width);
    if (!rows.StereopsisImproves.isEmpty()) charts += GeneralStereopsisChart(rows.StereopsisImproves, width);
    return charts;
}
