/*
 * Measures how long a full examination takes to become an HTML report in UTF-8. The record and its
 * three lists of twelve default rows are made once, ahead of the loop, so the time is that of
 * generating and converting.
 */
#include <benchmark/benchmark.h>

#include "goals.h"
#include "reports/html/htmlreport.h"
#include "support/examinations.h"

namespace {

// All thirteen checks, and three charts of twelve results.
void htmlReport(benchmark::State& state) {
    const auto record = fullExamination();
    TrendRows trends;
    trends.VisionImproves.resize(12);
    trends.BlendImproves.resize(12);
    trends.StereopsisImproves.resize(12);
    for (auto _ : state)
        benchmark::DoNotOptimize(HtmlReportGenerator().GenerateFullReportHtml(record, trends, true).toUtf8());
}
BENCHMARK(htmlReport)->Unit(benchmark::kMillisecond);
AddGoal htmlReportGoal({"the HTML of a full report, of 20 ms", "htmlReport", nullptr, 20e-3, 1});

}  // namespace
