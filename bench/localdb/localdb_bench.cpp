// A page of the patient list in a large clinic, against the bare SQL.

#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include <QCoreApplication>

#include "goals.h"
#include "localdb/handlers/answering.h"
#include "net/messages/patients.h"
#include "platform/folders.h"

namespace {

constexpr int patients = 50'000;
// bareSql repeats this number as its LIMIT 5, and the goal's text names both constants, so they
// change together.
constexpr int pageRows = 5;

QString path() { return Folders::temporary() + u"/patients.db"_s; }

// The flag comes by reference, since a callback sets it while the event loop runs. Between events
// the loop sleeps.
void wait(const bool& done) {
    while (!done) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

// The database of a large clinic, made once.
SQLiteAsyncHelper& database() {
    // A static is initialised once, so the first benchmark to call this fills the tables and the
    // other finds them ready.
    static SQLiteAsyncHelper& database = *[] {
        auto* database = new SQLiteAsyncHelper(path());
        bool ready = false;
        database->Init([&] { ready = true; }, false, true);
        database->ExecuteAsync(u"INSERT INTO kd_users_msg (userid, ho_id) VALUES (?,?)"_s, 1, 1);
        // Counts from 1 to the bound number of patients. Their creation times lie 60 seconds
        // apart, so no two are equal and the order of the page is fixed.
        database->ExecuteAsync(
            uR"(WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ?)
                INSERT INTO kd_people (peopleid, telphone, realname, createtime, lasttraintime)
                SELECT i, 13900000000 + i, '张' || i, datetime(1700000000 + i * 60, 'unixepoch'), '2024-02-01' FROM n)"_s,
            patients);
        database->ExecuteAsync(
            u"INSERT INTO kd_peoplerelation (userid, peopleid, ho_id) SELECT 1, peopleid, ? FROM kd_people"_s,
            1);
        // The callback writes to ready on this stack, so the function mustn't return before it has
        // run.
        wait(ready);
        return database;
    }();
    return database;
}

// A page of the patient list, from the request to its last reply. At most twice bareSql.
void patientPage(benchmark::State& state) {
    // Called for its effect: the tables are filled before the timed loop.
    database();
    TcpUserRequest::SetUserId(1);
    Owner owner;
    for (auto _ : state) {
        QList<QByteArray> bodies;
        auto request = NewRequest<REQ_cmd_peoplelist_req>(u""_s, 1, pageRows);
        // The callback fills bodies by reference, so the loop below waits for the end of the run
        // before they go out of scope.
        auto run = answerOffline(owner, {request, database(), 0, [&](auto& body) { bodies += body; }});
        while (run->running()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        if (bodies.size() != 2) state.SkipWithError("no answer");
    }
}
BENCHMARK(patientPage)->Unit(benchmark::kMillisecond)->UseRealTime();

// What the same answer costs SQLite: the rows of the page, and their number.
void bareSql(benchmark::State& state) {
    database();
    sqlite3* connection;
    sqlite3_open(path().toUtf8(), &connection);
    // In SQLite, CROSS JOIN fixes the order: patients outside, relations inside. The pattern '%%'
    // fits any text, as a search for nothing would.
    const std::string from =
        " FROM kd_people p CROSS JOIN kd_peoplerelation r ON r.peopleid = p.peopleid WHERE r.state = 1 AND "
        "r.ho_id "
        "= 1"
        " AND (p.realname LIKE '%%' OR p.telphone LIKE '%%' OR p.hospitalcode LIKE '%%')";
    // Gives the number of result rows. The callback returns 0, as any other value would stop the
    // query. A failed query leaves fewer rows and is caught by the check below.
    auto run = [&](const std::string& sql) {
        int rows = 0;
        sqlite3_exec(
            connection, sql.c_str(),
            [](void* rows, int, char**, char**) { return ++*static_cast<int*>(rows), 0; }, &rows, nullptr);
        return rows;
    };
    for (auto _ : state) {
        int rows =
            run("SELECT r.userid, r.peopleid, p.telphone, p.realname, r.trainnum, r.comtimees, p.checkdays" +
                from + " ORDER BY p.createtime DESC, p.peopleid DESC LIMIT 5");
        // The page has 5 rows. The count is one row, whatever number it holds.
        if (rows != pageRows || run("SELECT COUNT(*)" + from) != 1) state.SkipWithError("no rows");
    }
    sqlite3_close(connection);
}
BENCHMARK(bareSql)->Unit(benchmark::kMillisecond)->UseRealTime();

AddGoal pageGoal({"a page of 5 out of 50,000 patients, against bare SQL", "patientPage", "bareSql", 0, 2});

}  // namespace
