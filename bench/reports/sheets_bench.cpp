/*
 * Measures the printing of a full report into image files. Each iteration starts the printing and
 * then drives frames and events by hand until the loading panel closes, which is taken as the end
 * of the work.
 */
#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QDir>

#include "core/overlays/loadingpanel.h"
#include "goals.h"
#include "platform/capture.h"
#include "platform/frames.h"
#include "reports/sheets/reportviewscreenshot.h"
#include "screens.h"
#include "support/examinations.h"

namespace {

// From the press on the button to the last file of an examination's report. Its waits pass at once.
void reportSheets(benchmark::State& state) {
    prepareScreens();
    const auto record = fullExamination();
    QDir album(Album::folder());
    for (auto _ : state) {
        ReportViewScreenshot::PrintCheckRecordInfo(false, false, record, {});
        while (UIPanelManager::IsOpen(LoadingScreen.panel)) {
            Frames::instance().tick(1);
            QCoreApplication::processEvents();
        }
    }
    // A rate divides the files by the elapsed time, and the inversion turns that into seconds per
    // file: 6 files in 3 s give 0.5.
    state.counters["sheet"] = {static_cast<double>(album.entryList(QDir::Files).size()),
                               benchmark::Counter::kIsRate | benchmark::Counter::kInvert};
    album.removeRecursively();
    sendCommand(PanelEvents::PANEL_TIP_CLOSE);
}
BENCHMARK(reportSheets)->Unit(benchmark::kMillisecond)->UseRealTime();
AddGoal reportSheetGoal({"a sheet of a full report, of 0.5 s", "reportSheets:sheet", nullptr, 0.5, 1});

}  // namespace
