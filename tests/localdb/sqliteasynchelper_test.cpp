/*
 * Exercises the asynchronous database helper and the plain connection beneath it: queries,
 * transactions, failures, logging, closing, crashes and backups. Statements started without
 * waiting run in the order they were given, so a test can fill the table and then wait for one
 * last routine. The fixture's routines write what they saw into steps, whose order the tests
 * compare. The helper must be opened by Init and is closed by UnInit, after which it can be opened
 * again.
 */
#include "localdb/sql/sqliteasynchelper.h"

#include <gmock/gmock.h>

#include <QDir>

#include "platform/folders.h"
#include "support/support.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Levelpos and score have no column in table p, and the query below also returns a column without
// a field; neither may disturb the reading.
RECORD(Patient, Record, (Int32, PeopleId, trainnum), (String32, realname, levelpos), (double, score));

struct Database : testing::Test, Owner {
    SQLiteAsyncHelper database{testFolder() + u"/test.db"_s};
    QStringList steps;

    void SetUp() override {
        database.Init({}, false, false);
        database.ExecuteAsync(
            u"CREATE TABLE p (peopleid INTEGER PRIMARY KEY, realname TEXT, trainnum TEXT)"_s);
    }
    void TearDown() override { database.UnInit(); }

    // Runs the routine to its end; false when it ended on the way.
    bool runs(Routine routine) {
        bool ended = false;
        // Captures nothing, because a coroutine keeps its parameters in its frame but not the
        // lambda's captures. The flag is set only if the routine came to its end without an
        // exception; the reference stays valid as runs waits until nothing is running.
        auto whole = [](Routine routine, bool& ended) -> Routine {
            co_await routine;
            ended = true;
        };
        auto run = start(*this, whole(std::move(routine), ended));
        EXPECT_TRUE(pumpUntil([&] { return !run->running(); }));
        return ended;
    }
    std::string log() { return takeLog().join(u'\n').toStdString(); }

    Routine executes(QString sql) { co_await database.ExecuteAsync(sql); }
    Routine catches(QString sql) {
        try {
            co_await database.ExecuteAsync(sql);
        } catch (const SqlFailed& failure) {
            steps += failure.reason;
        }
    }
    // Table q does not exist, so with fails set the second insert throws after the first has
    // succeeded, and the transaction has something to take back.
    static qint64 addTwo(SqlConnection& connection, const QString& name, bool fails) {
        connection.execute(u"INSERT INTO p (realname) VALUES (?)"_s, name);
        if (fails) connection.execute(u"INSERT INTO q (realname) VALUES (?)"_s, name);
        return connection.insertedId();
    }
    Routine addsTwo(bool fails) {
        steps += QString::number(co_await database.TransactionAsync(addTwo, QString(5, u'x'), fails));
    }
    Routine counts() {
        steps += QString::number(co_await database.ExecuteScalarAsync<int>(u"SELECT COUNT(*) FROM p"_s));
    }
};

TEST_F(Database, GivesRowsByNameAndAsRecords) {
    // Values fill the places in order, and nullptr stores NULL. The column is a text, so 3.5 comes
    // back as "3.5", while reading "12 left" into a number field gives the leading 12.
    int added = await(database.ExecuteAsync(u"INSERT INTO p (realname, trainnum) VALUES (?,?),(?,?)"_s,
                                            u"张三"_s, u"12 left"_s, nullptr, 3.5));
    EXPECT_EQ(added, 2);
    auto patients = await(database.QueryAsync<Patient>(u"SELECT *, 1 AS other FROM p ORDER BY peopleid"_s));
    ASSERT_EQ(patients.size(), 2);
    EXPECT_EQ(patients[0].PeopleId, 1u);
    EXPECT_EQ(patients[0].trainnum, 12u);
    EXPECT_EQ(patients[0].realname, u"张三"_s);
    EXPECT_EQ(patients[1].realname, QString());

    auto row =
        await(database.QuerySingleAsync(u"SELECT trainnum AS Num, realname FROM p WHERE peopleid=?"_s, 2));
    EXPECT_EQ(row->name(0), u"Num"_s);
    EXPECT_EQ((*row)[u"num"].text(), u"3.5"_s);
    EXPECT_TRUE((*row)[u"REALNAME"].isNull());
    // A record turned into a row serves as named values: :realname takes the field of that name,
    // and fields the statement does not mention do no harm.
    auto named = SqlRow::of(patients[0]);
    EXPECT_EQ(
        await(database.ExecuteScalarAsync<int>(u"SELECT peopleid FROM p WHERE realname=:realname"_s, named)),
        1);
}

TEST_F(Database, GivesNothingWhereThereAreNoRows) {
    EXPECT_TRUE(await(database.QueryAsync(u"SELECT * FROM p"_s)).isEmpty());
    EXPECT_FALSE(await(database.QuerySingleAsync<Patient>(u"SELECT * FROM p"_s)).has_value());
    EXPECT_EQ(await(database.ExecuteScalarAsync<int>(u"SELECT peopleid FROM p"_s)), 0);
    EXPECT_EQ(await(database.ExecuteAsync(u"UPDATE p SET trainnum=?"_s, 1)), 0);
}

TEST_F(Database, AFailedStatementEndsItsRoutineAlone) {
    EXPECT_FALSE(runs(executes(u"UPDATE nowhere SET a=1"_s)));
    EXPECT_TRUE(runs(catches(u"UPDATE nowhere SET a=1"_s)));
    EXPECT_TRUE(runs(counts()));
    EXPECT_THAT(steps, ElementsAre(u"SQL logic error"_s, u"0"_s));
    EXPECT_THAT(log(), HasSubstr("[Error]SQL logic error: UPDATE nowhere"));
}

TEST_F(Database, ATransactionIsStoredWholeOrNotAtAll) {
    EXPECT_TRUE(runs(addsTwo(false)));
    EXPECT_FALSE(runs(addsTwo(true)));
    EXPECT_TRUE(runs(counts()));
    // The first 1 is the id of the inserted row, the second the number of rows. The failed
    // transaction added neither a step nor a row.
    EXPECT_THAT(steps, ElementsAre(u"1"_s, u"1"_s));
}

TEST_F(Database, TheLogHasNoValues) {
    database.ExecuteAsync(u"INSERT INTO p (realname, trainnum) VALUES ('secret', 4711)"_s);
    // This statement and the next are malformed, so their error lines must keep the values out as
    // well. A statement with placeholders may be logged whole.
    database.ExecuteAsync(u"UPDATE `p` SET realname='secret' 'secret'"_s);
    database.ExecuteAsync(u"UPDATE p SET realname='secret"_s);
    database.QueryAsync(u"SELECT 'from secret', 4711 FROM p"_s);
    database.ExecuteAsync(u"UPDATE p SET realname=? WHERE peopleid=?"_s, u"secret"_s, 4711);
    EXPECT_TRUE(runs(counts()));
    auto lines = log();
    EXPECT_THAT(lines, Not(HasSubstr("secret")));
    EXPECT_THAT(lines, Not(HasSubstr("4711")));
    EXPECT_THAT(lines, HasSubstr("INSERT p"));
    EXPECT_THAT(lines, HasSubstr("UPDATE p SET realname=? WHERE peopleid=?"));
}

TEST_F(Database, WorksAgainAfterItWasClosed) {
    database.ExecuteAsync(u"INSERT INTO p (realname) VALUES (?)"_s, u"a"_s);
    database.UnInit();
    // Closing has merged the write-ahead log into the main file and left no companion files
    // behind.
    EXPECT_THAT(QDir(testFolder()).entryList({u"test.db*"_s}), ElementsAre(u"test.db"_s));
    EXPECT_FALSE(runs(counts()));
    EXPECT_THAT(log(), HasSubstr("[Error]the database is closed: SELECT p"));
    database.Init({}, false, false);
    EXPECT_TRUE(runs(counts()));
    EXPECT_THAT(steps, ElementsAre(u"1"_s));
}

TEST_F(Database, KeepsItsCommitsThroughACrashAndLeavesNothingThatSpoilsARestore) {
    const QString file = testFolder() + u"/test.db"_s, crashed = testFolder() + u"/crashed.db"_s;
    database.ExecuteAsync(u"INSERT INTO p (realname) VALUES ('a')"_s);
    EXPECT_TRUE(runs(counts()));
    // Copying the open file with its write-ahead log gives what a crash would leave. The count
    // before it makes sure that the insert has been committed.
    for (const QString& part : {u""_s, u"-wal"_s}) QFile::copy(file + part, crashed + part);
    {
        SqlConnection next(crashed);
        EXPECT_EQ(next.scalar<int>(u"SELECT count(*) FROM p"_s), 1);
        EXPECT_EQ(next.scalar<int>(u"PRAGMA synchronous"_s), 2);  // at every commit
    }

    database.ExecuteAsync(u"INSERT INTO p (realname) VALUES ('b')"_s);
    database.UnInit();
    // The block above closed its connection, which brought the log into the crashed file, so this
    // one file is whole. Had UnInit left a log of its own, row b could reappear or damage the
    // restored file; the count of 1 rules that out.
    writeWhole(file, contentOf(crashed));
    database.Init({}, false, false);
    EXPECT_TRUE(runs(counts()));
    EXPECT_THAT(steps, ElementsAre(u"1"_s, u"1"_s));
}

TEST_F(Database, SetsItselfUpAndCallsTheNewestCallbackBack) {
    database.Init([&] { steps += u"first"_s; }, false, true);
    // Replaces the callback of the set-up still under way, so "first" never appears. Once set up,
    // Init calls back before it returns, as "third" shows.
    database.Init([&] { steps += u"second"_s; }, false, true);
    EXPECT_TRUE(steps.isEmpty());
    EXPECT_TRUE(pumpUntil([&] { return !steps.isEmpty(); }));
    database.Init([&] { steps += u"third"_s; }, false, false);
    EXPECT_THAT(steps, ElementsAre(u"second"_s, u"third"_s));
    EXPECT_TRUE(runs(executes(u"UPDATE kd_people SET sex=''"_s)));
}

TEST_F(Database, CallsBackAlsoWhenTheSetUpFails) {
    // /dev/null is a device and not a folder, so no file can be made below it.
    SQLiteAsyncHelper impossible(u"/dev/null/test.db"_s);
    impossible.Init([&] { steps += u"done"_s; }, false, true);
    EXPECT_TRUE(pumpUntil([&] { return !steps.isEmpty(); }));
}

TEST_F(Database, ASecondStatementRunsOnlyWhereItIsExpected) {
    SqlConnection connection(testFolder() + u"/several.db"_s);
    connection.execute(u"CREATE TABLE t (a TEXT); -- one; statement\n ;"_s);
    const QString two = u"INSERT INTO t VALUES ('a;b'); /* ; */ INSERT INTO t VALUES ('it''s;')"_s;
    EXPECT_THROW(connection.execute(two), SqlFailed);
    EXPECT_THROW(connection.query(u"SELECT 1; DELETE FROM t"_s), SqlFailed);
    // The four values come from the first two rounds; the last has nothing to run. Semicolons
    // inside quotes and comments do not separate statements.
    for (const QString& text : {two, two + u";\n"_s, u" ; "_s}) connection.executeAll(text);
    EXPECT_EQ(connection.scalar<QString>(u"SELECT group_concat(a, ' ') FROM t;"_s), u"a;b it's; a;b it's;"_s);
}

TEST_F(Database, NamesThePlacesThatGotNoValue) {
    SqlConnection connection(testFolder() + u"/places.db"_s);
    SqlRow named;
    named.set(u"b"_s, 2);
    // The quoted :b is plain text, and the missing names are reported together. Places without a
    // name are reported by number, as ?2 below.
    EXPECT_THROW(connection.query(u"SELECT ':b', :a, :b, :c"_s, named), SqlFailed);
    EXPECT_THAT(log(), HasSubstr("no value for :a, :c: SELECT"));
    EXPECT_THROW(connection.query(u"SELECT ?, ?"_s, 1), SqlFailed);
    EXPECT_THAT(log(), HasSubstr("no value for ?2: SELECT"));
}

TEST_F(Database, CopiesItselfWhileItIsOpen) {
    auto finish = [&](bool good) { steps += good ? u"good"_s : u"bad"_s; };
    // A large value, so that there is much to copy. The copy contains it although nobody waited
    // for the insert.
    database.ExecuteAsync(u"INSERT INTO p (realname) VALUES (?)"_s, QString(5'000'000, u'x'));
    QString copy = testFolder() + u"/copy.db"_s;
    database.BackupAsync(
        copy, u"main"_s, [&] { steps += u"start"_s; }, {}, finish);
    EXPECT_TRUE(pumpUntil([&] { return steps.size() == 2; }));
    database.BackupAsync(u"/dev/null/copy.db"_s, u"main"_s, {}, {}, finish);
    EXPECT_TRUE(pumpUntil([&] { return steps.size() == 3; }));
    EXPECT_THAT(steps, ElementsAre(u"start"_s, u"good"_s, u"bad"_s));
    EXPECT_THAT(log(), HasSubstr("[Error]Backup failed: "));
    SqlConnection connection(copy);
    EXPECT_EQ(connection.scalar<int>(u"SELECT LENGTH(realname) FROM p"_s), 5'000'000);
}

}  // namespace
