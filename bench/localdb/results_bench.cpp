// What it costs to store a result and to draw its consequences.

#include <benchmark/benchmark.h>

#include <QCoreApplication>

#include "engine/onlineserver.h"
#include "examrules/examinationhandlers.h"
#include "examrules/plan.h"
#include "goals.h"
#include "localdb/handlers/handlers.h"
#include "net/messages/examinations.h"
#include "net/messages/trainings.h"

namespace {

// Goes into the {0} of fillTables, where it ends the recursion. The text of resultGoal names the
// same number, so the two change together.
constexpr int storedResults = 10'000;

// Runs as one transaction before any measurement. The recursion counts i from 1 to 10,000 and
// dates row i as i hours ago, so i = 24 lies a day back. The vision rows take the negated rowids
// as checkindex, which keeps them apart from the examinations numbered from 0 upwards further
// down.
void fillTables(SqlConnection& database) {
    database.executeAll(
        format(uR"(
        INSERT INTO kd_users_msg (userid, ho_id) VALUES (1, 1);
        INSERT INTO kd_people (peopleid, checkstatuspro) VALUES (1, 1);
        INSERT INTO kdvex_peoplecheckarg (peopleid, checktype, arg) VALUES (1, 2, '8');
        INSERT INTO kdvex_peopletrain (peopleid, traintype, sort) VALUES (1, 11, 1);
        INSERT INTO kdvex_peopletrainold (peopleid, traintype, sort) VALUES (1, 11, 1);
        WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < {0})
        INSERT INTO kdvex_peopletrainlist (peopleid, traintype, traintime, createtime)
        SELECT 1, 1001, 300, datetime('now', -i || ' hours') FROM n;
        INSERT INTO kdvex_peoplecheckvision (checkindex, peopleid) SELECT -rowid, 1 FROM kdvex_peopletrainlist)",
               storedResults));
}

// Tests the condition before it sleeps, so work that is already done costs nothing. After that it
// wakes with events of this thread: what makes isDone true has to come with one, or the loop
// sleeps on.
void wait(const std::function<bool()>& isDone) {
    while (!isDone()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

// The lambda runs once, at the first call, and later calls get the same database. It is never
// deleted, so the reference holds until the program ends. Filling is waited for here, which keeps
// it out of the work that callers do afterwards.
SQLiteAsyncHelper& resultsDatabase() {
    static SQLiteAsyncHelper& database = *[] {
        auto* database = new SQLiteAsyncHelper(SQLiteAsyncHelper::DB_FOLDER_PATH() + u"results.db"_s);
        database->Init({}, false, true);
        auto filled = database->TransactionAsync(fillTables);
        wait([&] { return filled.settled(); });
        addHandlers(examinationHandlers());
        return database;
    }();
    return database;
}

// As the tablet does it: what changes anything is stored with its copy for the server.
void answer(benchmark::State& state, const std::shared_ptr<TcpUserRequest>& request) {
    // The userid that fillTables stores.
    request->OperatorId = 1;
    int replies = 0;
    // The callback counts into a local variable by reference, so this function must not return
    // while the run goes on. The wait below sees to that.
    OfflineResp resp{request, resultsDatabase(), 0, [&](const QByteArray&) { ++replies; }};
    if (changesData(request->GetProtocol())) resp.around = OnlineServer::AddCacheDelayUSendReq(*request);
    // Declared before the run and therefore destroyed after it.
    Owner owner;
    auto run = answerOffline(owner, resp);
    wait([&] { return !run->running(); });
    // One reply is the rule here: none, or a second one, marks the measurement as failed, and
    // Keeper then leaves it out of the table.
    if (replies != 1) state.SkipWithError("no answer");
}

// As if the server had taken what was kept for it.
void forgetUploads() {
    // answer() adds a copy for each request that changes data. Emptying the table between
    // iterations keeps its size from growing into the times.
    auto done = resultsDatabase().ExecuteAsync(u"DELETE FROM cached_delayUSend_request"_s);
    wait([&] { return done.settled(); });
}

// A result, and the check that follows it.
void examinationStep(benchmark::State& state) {
    // Static, so that the ids go on from 1 without repeating, even if the library calls this
    // function again.
    static quint32 examination = 0;
    for (auto _ : state) {
        state.PauseTiming();
        resultsDatabase().ExecuteAsync(
            u"INSERT INTO kdvex_peoplecheckhis (id, peopleid, sortarg) VALUES (?, 1, '1,2,3')"_s,
            ++examination);
        forgetUploads();
        state.ResumeTiming();
        // Both requests name the examination inserted above, and the second has to come after the
        // first is answered, as it asks for what follows that result.
        answer(state, NewRequest<REQ_cmd_peoplecheckmsgup_req>(1, 2001, examination));
        answer(state, NewRequest<REQ_cmd_peoplenextcheckarg_req>(1, examination));
    }
}
// Real time, because the thread sleeps in wait while the database works, and CPU time would miss
// that.
BENCHMARK(examinationStep)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(100);

void trainingResult(benchmark::State& state) {
    static quint32 seconds = 0;  // no result repeats another
    for (auto _ : state) {
        state.PauseTiming();
        forgetUploads();
        state.ResumeTiming();
        auto result = NewRequest<REQ_cmd_peopletrainup_req>();
        result->peopleid = 1;
        // The traintype of the rows from fillTables, so the new result joins a history of 10,000.
        result->traintype = 1001;
        result->traintime = result->PPicSize = ++seconds;
        answer(state, result);
    }
}
BENCHMARK(trainingResult)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(100);

// Twelve results, all of them abnormal.
void wholePlan(benchmark::State& state) {
    // Written once, ahead of the loop. All rows belong to examination 0, a number that
    // examinationStep leaves free since it starts at 1. Its realsortarg lists twelve checks, which
    // are the twelve results of the goal.
    auto examined = resultsDatabase().TransactionAsync([](SqlConnection& connection) {
        connection.executeAll(
            uR"(
            INSERT INTO kdvex_peoplecheckhis (id, peopleid, realsortarg) VALUES (0, 1, '1,6,2,3,4,5,7,8,9,10,11,13');
            INSERT INTO kdvex_peoplecheckamp (checkindex, "left", "right", eyes) VALUES (0, '5', '5', '5');
            INSERT INTO kdvex_peoplechecknrapra (checkindex, checktype, result, "left", "right")
            VALUES (0, 2002, '1', '1', '1'), (0, 2004, '-1', '-1', '-1');
            INSERT INTO kdvex_peoplecheckadjust (checkindex, leftpicsize, rightpicsize, eyepicsize) VALUES (0, 3, 3, 3);
            INSERT INTO kdvex_peoplecheckworth (checkindex, result) VALUES (0, 0);
            INSERT INTO kdvex_peoplecheckeyepos (checkindex, horizontal) VALUES (0, '-8');
            INSERT INTO kdvex_peoplecheckfusion (checkindex, sepbreak, cvgbreak) VALUES (0, 10, 10);
            INSERT INTO kdvex_peoplecheckstereopsis (checkindex, result) VALUES (0, 200);
            INSERT INTO kdvex_peoplechecktitmus (checkindex, squareresult) VALUES (0, '200'))"_s);
    });
    wait([&] { return examined.settled(); });
    for (auto _ : state) {
        // Rebuilds the plan of person 1 from examination 0. Waiting for the transaction puts the
        // writing into the time and keeps iterations from overlapping.
        auto written = resultsDatabase().TransactionAsync(
            [](SqlConnection& connection) { rebuildPlan(connection, 1, 0); });
        wait([&] { return written.settled(); });
    }
}
BENCHMARK(wholePlan)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(100);

// Without a second benchmark to compare with, the ratio is the measured time over 0.020 s: 15 ms
// gives 0.75, and anything above 1 is marked.
AddGoal planGoal({"a whole plan from twelve results, written, against 20 ms", "wholePlan", nullptr, 0.020,
                  1});
// One iteration holds two answers, and both together get 2/60 s, about 33 ms.
AddGoal stepGoal({"an examination's step from the database, against two frames", "examinationStep", nullptr,
                  2.0 / 60, 1});
AddGoal resultGoal({"a training result among 10,000, against 10 ms", "trainingResult", nullptr, 0.010, 1});

}  // namespace
