// A full report on screen, and a page of a long list of examinations.

#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include <QCoreApplication>
#include <QElapsedTimer>

#include "../tests/support/examinations.h"
#include "../tests/support/replies.h"
#include "examrules/examinationhandlers.h"
#include "goals.h"
#include "net/messages/trends.h"
#include "net/netlink.h"
#include "patients/checkrecordinfo.h"
#include "platform/folders.h"
#include "platform/preferences.h"
#include "screens.h"

namespace {

// The trailing values go to set() behind the four common ones, so one template serves lists whose
// items take different numbers of arguments. Results lie 2,600,000 s apart, about 30 days, and
// their first value climbs by 2: month 0 has 20 and month 11 has 42.
template <class Page, class... Values>
Page yearOfResults(Values... values) {
    Page page;
    for (int month = 0; month < 12; ++month)
        page.itemList.emplaceBack().set(1, 7, 1'750'000'000 + month * 2'600'000, 20 + 2 * month, values...);
    return page;
}

// The report of all checks with its three charts, and the server's part in it.
struct FullReport {
    // The order matters. The sender is replaced before the panel opens, because opening is what
    // sends the requests whose indexes answer() needs. The picture at the end draws the panel
    // while it still waits, which keeps that work out of the measured time.
    FullReport() {
        prepareScreens();
        Preferences::set(u"isInsertChart"_s, 1);
        // Holds this, so the object must stay where it is until the destructor puts the old sender
        // back. Nothing goes out; a second request of the same protocol would overwrite the index
        // of the first.
        netLink.send = [this](auto request) {
            indexes[request->GetProtocol()] = static_cast<TcpRequest&>(*request).TcpIndex;
        };
        sendCommand(PanelEvents::PANEL_CHECK_RECORD_INFO_VIEW_OPEN,
                    CheckRecordInfoViewData{.peopleid = 7, .id = 1});
        Scene::window()->grabWindow();
    }
    ~FullReport() {
        sendCommand(PanelEvents::PANEL_CHECK_RECORD_INFO_VIEW_CLOSE);
        // Objects given to deleteLater wait for an event loop that isn't running here. Sending
        // these events now removes the old panel before the next report is built.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        netLink.send = sendBefore;
    }

    // Gives each reply the index of the request it belongs to. For a protocol that was not
    // requested, the map would yield 0.
    void answer() {
        arrive(cmd_peoplecheckid_over, fullExamination(), indexes[cmd_peoplecheckid_req]);
        arrive(cmd_peopleadjustlist_over, yearOfResults<Model_cmd_peopleadjustlist_over>(1, 2),
               indexes[cmd_peopleadjustlist_req]);
        arrive(cmd_peopleadjusteyelist_over, yearOfResults<Model_cmd_peopleadjusteyelist_over>(1, 2),
               indexes[cmd_peopleadjusteyelist_req]);
        arrive(cmd_peopleronghelist_over, yearOfResults<Model_cmd_peopleronghelist_over>(18),
               indexes[cmd_peopleronghelist_req]);
        arrive(cmd_peoplelitishilist_over, yearOfResults<Model_cmd_peoplelitishilist_over>(),
               indexes[cmd_peoplelitishilist_req]);
    }
    static SceneObject viewport() {
        return Scene::find(u"Canvas/CheckRecordInfoPanel/Scroll View/Viewport"_s);
    }
    // Looks at one chart and at the signature; both must be active for the report to count as
    // shown.
    static bool isWhole() {
        return viewport().find(u"Content/AdjustChart"_s).activeInHierarchy() &&
               viewport().find(u"Content/Signature"_s).activeInHierarchy();
    }

    // Initialised before the constructor's body runs, so it still gets the sender from before the
    // replacement.
    decltype(netLink.send) sendBefore = netLink.send;
    QMap<int, quint16> indexes;
};

// From the replies to the first picture.
void reportFirstFrame(benchmark::State& state) {
    for (auto _ : state) {
        FullReport report;
        QElapsedTimer time;
        time.start();
        report.answer();
        benchmark::DoNotOptimize(Scene::window()->grabWindow());
        // Hands over the seconds from the replies to the picture; opening and closing the panel
        // stay outside.
        state.SetIterationTime(static_cast<double>(time.nsecsElapsed()) / 1e9);
        if (!report.isWhole()) state.SkipWithError("no report");
    }
}
// The number of iterations is fixed because much of the work in each lies outside the manual time.
BENCHMARK(reportFirstFrame)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);
AddGoal reportFirstFrameGoal({"a report of 13 checks and 3 charts on screen, of 100 ms", "reportFirstFrame",
                              nullptr, 0.1, 1});

// Over its whole length.
void reportScrollFrame(benchmark::State& state) {
    FullReport report;
    report.answer();
    // Draws the report once, so that the loop starts with a page already shown.
    Scene::window()->grabWindow();
    const SceneObject viewport = report.viewport();
    // The furthest that contentY can go. The content has to be taller than the viewport, or fmod
    // below has no range to work in.
    const double length = viewport.property("contentHeight").toDouble() - viewport.size().height();
    double place = 0;
    for (auto _ : state) {
        // Moves on by 97 and wraps at the end: with a length of 1000, place 970 is followed by 67.
        viewport.setProperty("contentY", place = std::fmod(place + 97, length));
        benchmark::DoNotOptimize(Scene::window()->grabWindow());
    }
}
BENCHMARK(reportScrollFrame)->Unit(benchmark::kMillisecond);
AddGoal reportScrollGoal({"a frame while that report scrolls, of 8 ms", "reportScrollFrame", nullptr, 0.008,
                          1});

// A function and not a constant, because main sets the root folder after static objects are built.
QString historyFile() { return Folders::temporary() + u"/examinations.db"_s; }

// A patient with 2,000 examinations, made once.
SQLiteAsyncHelper& longHistory() {
    static SQLiteAsyncHelper& database = *[] {
        auto* database = new SQLiteAsyncHelper(historyFile());
        bool ready = false;
        database->Init([&] { ready = true; }, false, true);
        // One examination a day: the last, i = 2000, is dated 1,772,800,000, still below the upper
        // limit of 2,000,000,000 that the page request sets.
        database->ExecuteAsync(
            uR"(WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ?)
                INSERT INTO kdvex_peoplecheckhis (peopleid, createtime, realsortarg)
                SELECT 1, datetime(1600000000 + i * 86400, 'unixepoch'), '1,2,3,4,5,6,7' FROM n)"_s,
            2000);
        while (!ready) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        addHandlers(examinationHandlers());
        return database;
    }();
    return database;
}

// A page of that patient's list, from the request to its last reply.
void examinationPage(benchmark::State& state) {
    longHistory();
    Owner owner;
    for (auto _ : state) {
        QList<QByteArray> bodies;
        // Page 100 with 10 rows to a page, deep in the list on purpose of comparison: the bare SQL
        // skips 990 rows for the same page.
        auto request = NewRequest<REQ_cmd_peoplechecklist_req>(1, 0, 2'000'000'000, 100, 10);
        // The callback fills a list that lives for one iteration, so the loop below must see the
        // run end before the iteration does.
        auto run = answerOffline(owner, {request, longHistory(), 0, [&](auto& body) { bodies += body; }});
        while (run->running()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        if (bodies.size() != 2) state.SkipWithError("no answer");
    }
}
BENCHMARK(examinationPage)->Unit(benchmark::kMicrosecond)->UseRealTime();

// What the same answer costs SQLite: the rows of the page, and their number.
void examinationPageSql(benchmark::State& state) {
    // Makes sure that the file exists and is filled before a second connection opens it.
    longHistory();
    sqlite3* connection;
    sqlite3_open(historyFile().toUtf8(), &connection);
    const std::string from =
        " FROM kdvex_peoplecheckhis WHERE peopleid = 1 AND realsortarg IS NOT NULL"
        " AND createtime > '1970-01-01 00:00:00' AND createtime < '2033-05-18 03:33:20'";
    // Pages count from 1, so page 100 starts after (100 - 1) * 10 = 990 rows. The date limits are
    // 0 and 2,000,000,000 seconds written out as text.
    const std::string sql = "SELECT peopleid, id, createtime, realsortarg" + from +
                            " ORDER BY createtime DESC, id DESC LIMIT 10 OFFSET 990; SELECT COUNT(*)" + from;
    for (auto _ : state) {
        int rows = 0;
        // Runs both statements and calls the function once per row: 10 rows of the page and 1 with
        // the count make the 11 checked below. The comma makes it return 0, as anything else would
        // stop the query.
        sqlite3_exec(
            connection, sql.c_str(),
            [](void* rows, int, char**, char**) { return ++*static_cast<int*>(rows), 0; }, &rows, nullptr);
        if (rows != 11) state.SkipWithError("no rows");
    }
    sqlite3_close(connection);
}
BENCHMARK(examinationPageSql)->Unit(benchmark::kMicrosecond)->UseRealTime();
AddGoal examinationPageGoal({"a page of 10 out of 2,000 examinations, against bare SQL", "examinationPage",
                             "examinationPageSql", 0, 2});

}  // namespace
