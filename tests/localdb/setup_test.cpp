/*
 * Runs the set-up of the local database on new, older, half-finished and clashing files, and its
 * steps (converting a dump, default rows, migrations, conditions) on small inputs. The tests look
 * at the resulting tables, at the log or at the bytes of the file. What they have in common is
 * that a set-up may be repeated at any time and must then add what is lacking without touching
 * what is there.
 */
#include "localdb/sql/setup.h"

#include <gmock/gmock.h>

#include <QFile>

#include "platform/log.h"
#include "support/support.h"

namespace {

using testing::ExitedWithCode;
using testing::HasSubstr;
using testing::Not;

QString databasePath() { return testFolder() + u"/new/folder/test.db"_s; }

// All tables with their definitions and rows, and the indexes.
QString dump(SqlConnection& database) {
    // Sorting by name makes two databases comparable even if their tables were made in a different
    // order. A cell ends with a bar and a row with a line break, which is the form the test of the
    // older file searches for.
    QString text;
    for (const SqlRow& part : database.query(u"SELECT name, type, sql FROM sqlite_master ORDER BY name"_s)) {
        text += part.at(0).text() + part.at(2).text() + u'\n';
        if (part.at(1).text() != u"table") continue;
        for (const SqlRow& row : database.query(u"SELECT * FROM "_s + part.at(0).text())) {
            for (int i = 0; i < row.size(); ++i) text += row.at(i).text() + u'|';
            text += u'\n';
        }
    }
    return text;
}

TEST(Setup, MakesTheTablesWithTheirDefaultRows) {
    SqlConnection database(databasePath());
    setUpDatabase(database);
    // A failing statement does not make setUpDatabase throw, so the log is where it shows.
    EXPECT_THAT(takeLog().join(u'\n').toStdString(), Not(HasSubstr("[Error]")));

    auto count = [&](const QString& from) { return database.scalar<int>(u"SELECT COUNT(*) FROM "_s + from); };
    EXPECT_EQ(count(u"sqlite_master WHERE type='table'"_s), 51);
    EXPECT_EQ(count(u"kdvex_gameinfo"_s), 21);
    EXPECT_EQ(count(u"kdvex_gameinfo WHERE type=1"_s), 9);
    EXPECT_EQ(count(u"(SELECT DISTINCT checktype FROM kdvex_peoplecheckargnormal WHERE checktype<=14)"_s),
              15);
    EXPECT_EQ(count(u"kd_peoplecheckarg"_s), 1);
    EXPECT_EQ(count(u"kd_hospital WHERE ho_id=1"_s), 1);
}

TEST(Setup, NumbersKeysAndKeepsWhatResultsSay) {
    SqlConnection database(databasePath());
    setUpDatabase(database);

    database.execute(u"INSERT INTO kd_peoplerelation (peopleid) VALUES (?)"_s, 7);
    database.execute(u"INSERT INTO kd_peoplerelation (peopleid) VALUES (?)"_s, 8);
    EXPECT_EQ(database.insertedId(), 2);
    auto relation = database.querySingle(u"SELECT * FROM kd_peoplerelation WHERE id=?"_s, 2);
    EXPECT_EQ((*relation)[u"state"].integer(), 1);
    EXPECT_FALSE((*relation)[u"trainnum"].isNull());

    // The sign and the last zero survive only in a text column; a numeric one would give back 2.5.
    database.execute(u"INSERT INTO kdvex_peoplecheckbcc (result) VALUES (?)"_s, u"+2.50"_s);
    EXPECT_EQ(database.scalar<QString>(u"SELECT result FROM kdvex_peoplecheckbcc"_s), u"+2.50"_s);
}

TEST(Setup, ASecondStartChangesNothing) {
    {
        SqlConnection database(databasePath());
        setUpDatabase(database);
        // The deleted rows must not come back at the second start. Each connection lives in a
        // block of its own, so that it is closed and the file complete when its bytes are read.
        database.execute(u"DELETE FROM kdvex_gameinfo WHERE gameid>?"_s, 5);
    }
    QByteArray before = contentOf(databasePath());
    {
        SqlConnection database(databasePath());
        setUpDatabase(database);
    }
    EXPECT_EQ(contentOf(databasePath()), before);
}

TEST(Setup, AnOlderFileLearnsThatItsWorkIsNotPausedAndWasNeverCounted) {
    SqlConnection database(databasePath());
    database.execute(u"CREATE TABLE work_operators (peopleid INTEGER, userid INTEGER, is_over INTEGER)"_s);
    database.execute(u"INSERT INTO work_operators VALUES (5, 7, 0)"_s);
    setUpDatabase(database);
    EXPECT_THAT(dump(database).toStdString(), HasSubstr("\n5|7|0|-1|0|\n"));
}

// Ends the process with the given number of lines of the log still to come.
int linesLeft;
void setUpAndDie(int lines) {
    linesLeft = lines;
    // Counts down at each log line: given 3, it reaches 0 at the third and ends there. _exit runs
    // no destructors, so the connection is left open as by a kill, and code 9 tells this from a
    // set-up that reached its end.
    setLogHook([](const QString&, const StackTrace&, LogKind) {
        if (--linesLeft == 0) _exit(9);
    });
    SqlConnection database(databasePath());
    setUpDatabase(database);
    _exit(0);
}

TEST(Setup, GoesOnAfterTheProcessWasKilled) {
    SqlConnection whole(testFolder() + u"/whole.db"_s);
    setUpDatabase(whole);
    int lines = static_cast<int>(takeLog().size());
    auto expected = dump(whole).toStdString();
    // Kills near the start, in the middle and near the end. EXPECT_EXIT runs the function in a
    // child process, so hook and counter here stay untouched, while the half-made file remains for
    // the second set-up.
    for (int line : {5, lines / 2, lines - 5}) {
        QFile::remove(databasePath());
        EXPECT_EXIT(setUpAndDie(line), ExitedWithCode(9), "");
        SqlConnection database(databasePath());
        setUpDatabase(database);
        EXPECT_EQ(dump(database).toStdString(), expected) << "killed at line " << line << " of " << lines;
    }
}

TEST(Setup, KeepsWhatWasDoneBeforeAFailure) {
    {
        SqlConnection database(databasePath());
        // This table is in the way with a column of another name. The rows of kd_hospital are kept
        // nevertheless, but no index is there afterwards; the condition on sql leaves out the
        // indexes SQLite makes by itself for keys.
        database.execute(u"CREATE TABLE kdvex_gameinfo (other TEXT)"_s);
        setUpDatabase(database);
    }
    SqlConnection database(databasePath());
    EXPECT_EQ(database.scalar<int>(u"SELECT COUNT(*) FROM kd_hospital"_s), 1);
    EXPECT_EQ(
        database.scalar<int>(u"SELECT COUNT(*) FROM sqlite_master WHERE type='index' AND sql NOT NULL"_s), 0);
}

TEST(Setup, FillsATableFromItsFirstStatementOnly) {
    SqlConnection database(databasePath());
    createTables(database, u"CREATE TABLE a (\nid int(11));"_s);
    insertDefaultRows(database, u"insert into a (id) values (1);INSERT INTO `a`\n(id) VALUES\n(2),(3);"_s);
    // The sum is 1 and not 1 + 2 + 3 = 6, since the second insert is skipped although it is
    // written differently.
    EXPECT_EQ(database.scalar<int>(u"SELECT SUM(id) FROM a"_s), 1);
}

TEST(Setup, RunsTheMigrationsWhoseConditionHolds) {
    SqlConnection database(databasePath());
    database.execute(u"CREATE TABLE a (id INTEGER)"_s);
    // The first entry adds b, so the second finds 1 instead of 0 and must not run, or SQLite would
    // report a duplicate column. An empty condition never holds, which saves the table from the
    // last entry.
    runMigrations(database, R"({"addcolumns":[
        {"checksql":"SELECT COUNT(*) FROM pragma_table_info('a') WHERE name='b'","condition":"==0",
         "runsql":"ALTER TABLE a ADD COLUMN b TEXT"},
        {"checksql":"SELECT COUNT(*) FROM pragma_table_info('a') WHERE name='b'","condition":"==0",
         "runsql":"ALTER TABLE a ADD COLUMN b TEXT"},
        {"condition":"","runsql":"DROP TABLE a"}]})");
    EXPECT_EQ(database.scalar<int>(u"SELECT COUNT(*) FROM pragma_table_info('a')"_s), 2);
    EXPECT_THROW(runMigrations(database, "nothing"), std::exception);
}

TEST(Setup, ConvertsATableOfADump) {
    QStringList statements = ExtractCreateTableStatements(
        uR"(
/*!40101 SET NAMES utf8 */;
DROP TABLE IF EXISTS `kd_test`;
create table `kd_test` (
  `id` int(11) NOT NULL AUTO_INCREMENT COMMENT 'the key, (of all)',
  -- a remark
  `on` tinyint(1) DEFAULT '0',
  `name` varchar(50) COLLATE utf8_bin,
  PRIMARY KEY (`id`),
  UNIQUE KEY `u_name` (`name`),
  KEY `k_on` (`on`,`name`)
) ENGINE=InnoDB AUTO_INCREMENT=5 DEFAULT CHARSET=utf8;
)"_s);
    ASSERT_EQ(statements.size(), 1);
    // The comma and the brackets inside the COMMENT text must not be taken for the end of a
    // column. The primary key stays in the table, the other two keys are left out.
    EXPECT_EQ(statements.first().simplified().toStdString(),
              "create table kd_test ( id INTEGER NOT NULL , on INTEGER DEFAULT '0', "
              "name TEXT COLLATE utf8_bin, PRIMARY KEY (id) );");
}

TEST(Setup, EvaluatesConditions) {
    struct {
        int value;
        QString condition;
        bool holds;
    } cases[] = {{0, u"==0"_s, true},    {1, u">= 1"_s, true}, {5, u"<3"_s, false}, {5, u" >3 "_s, true},
                 {-2, u"<=-2"_s, true},  {3, u"=3"_s, true},   {1, u""_s, false},   {0, u"true"_s, true},
                 {0, u" true"_s, false}, {1, u"!=0"_s, false}};
    // Blanks are allowed around an operator and its number, but the word true must stand alone:
    // with a blank before it, it does not hold.
    for (const auto& [value, condition, holds] : cases)
        EXPECT_EQ(EvalCondition(value, condition), holds) << value << condition.toStdString();
    EXPECT_THROW(EvalCondition(0, u">99999999999"_s), std::out_of_range);
}

}  // namespace
