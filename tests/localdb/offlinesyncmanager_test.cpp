/*
 * Checks the journal that writes changes into sync_operations one after the other. Both the
 * journal and the database are shared instances, opened and closed around each test. The journal
 * moves on with the ticks of GTimer, so the tests pass the time by hand and reach a timeout
 * without waiting for it.
 */
#include "localdb/sql/offlinesyncmanager.h"

#include <gtest/gtest.h>

#include "localdb/sql/queryrecords.h"
#include "support/support.h"

namespace {

struct Journal : testing::Test {
    OfflineSyncManager& journal = OfflineSyncManager::Instance();
    SQLiteAsyncHelper& database = SQLiteAsyncHelper::Instance();
    DB_PeoplePupillaryResult change;

    // The database is opened before the journal that writes to it.
    Journal() {
        database.Init({}, false, true);
        journal.Init();
    }
    ~Journal() override { database.UnInit(); }
    // While no time passes.
    bool comesTo(const QString& entries) {
        return pumpUntil([&] {
            GlobalFunction::GTimer.Tick(0);
            return entries ==
                   await(database.ExecuteScalarAsync<QString>(
                       u"SELECT group_concat(table_name || op_type || row_condition) FROM sync_operations"_s));
        });
    }
};

TEST_F(Journal, HasAllChangesInTheirOrder) {
    journal.RunSyncInsertOperation(u"a"_s, change);
    journal.RunSyncUpdateOperation(u"b"_s, change, change);
    EXPECT_TRUE(comesTo(uR"(a1,b2{"pupillarydispro":0})"_s));
}

TEST_F(Journal, ALateAnswerIsNotTakenForThatOfTheNextEntry) {
    for (const QString& table : {u"a"_s, u"b"_s, u"c"_s}) journal.RunSyncInsertOperation(table, change);
    // Nothing handles events between these ticks, so the answer for a is still waiting when 2.5
    // seconds pass and the entry times out. Its answer then arrives while a later entry is due,
    // and yet each must be written just once.
    for (float seconds : {0.f, 0.f, 2.5f}) GlobalFunction::GTimer.Tick(seconds);  // no answer gets through
    EXPECT_EQ(takeLog().filter(u"InsertSyncTimeout data:table_name:a,"_s).size(), 1);
    EXPECT_TRUE(comesTo(u"a1,b1,c1"_s));
}

TEST_F(Journal, AFailedEntryIsGivenUpAndHoldsUpNoOther) {
    // The trigger makes SQLite refuse the entries for table a, while those for b go through.
    await(
        database.ExecuteAsync(uR"(
        CREATE TRIGGER refuse BEFORE INSERT ON sync_operations WHEN NEW.table_name = 'a'
        BEGIN SELECT RAISE(ABORT, 'refused'); END)"_s));
    for (const QString& table : {u"a"_s, u"b"_s}) journal.RunSyncInsertOperation(table, change);
    GlobalFunction::GTimer.Tick(0);
    await(database.ExecuteScalarAsync<int>(u"SELECT 1"_s));  // behind the failure
    // Lets the wait for a run out, after which the journal must turn to b.
    GlobalFunction::GTimer.Tick(2.5f);
    EXPECT_TRUE(comesTo(u"b1"_s));
}

}  // namespace
