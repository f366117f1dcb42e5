#pragma once

#include "records/trends.h"
#include "reports/html/html.h"

// The trend charts of the A4 report, as scripts for Chart.js.

struct HtmlChart {
    QString title;
    QString id;  // of the canvas that the script draws on
    Html script;
};

// One for each list that has rows. The width is that of their cell on paper, in CSS pixels.
QList<HtmlChart> htmlCharts(const TrendRows& rows, int width);

inline constexpr int htmlChartHeight = 260;
