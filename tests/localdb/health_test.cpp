/*
 * Checks that a damaged SQLite file is moved aside together with its write-ahead log, and that one
 * that just can't be opened is left alone. setAsideIfDamaged gives the new file name, or an empty
 * string when it moved nothing.
 */
#include "localdb/sql/health.h"

#include <gtest/gtest.h>

#include <QDir>

#include "platform/folders.h"
#include "support/support.h"

namespace {

struct Health : testing::Test {
    const QDir folder{testFolder() + u"/database"_s};
    const QString path = folder.filePath(u"a.db"_s);
    SqlConnection database{path};
};

TEST_F(Health, ADamagedFileIsSetAsideWithItsLogAsTheyAre) {
    // The blob needs several pages, which the checkpoint writes into the main file. The last table
    // is created after it, so the log has something in it.
    database.executeAll(
        uR"(CREATE TABLE old (a); INSERT INTO old VALUES (zeroblob(20000));
                            PRAGMA wal_checkpoint(TRUNCATE); CREATE TABLE newer (a))"_s);
    // The log has to outlive this, whereas SQLite's ordinary close of a last connection would
    // merge and delete it.
    database.abandon();
    EXPECT_EQ(setAsideIfDamaged(database), QString());
    database.abandon();

    // Spoils bytes 4096 to 8191 and leaves the file's header as it was.
    const QByteArray damaged = contentOf(path).replace(4096, 4096, QByteArray(4096, 'x')),
                     log = contentOf(path + u"-wal"_s);
    ASSERT_TRUE(writeWhole(path, damaged) && !log.isEmpty());
    QString aside = folder.filePath(setAsideIfDamaged(database));
    EXPECT_TRUE(contentOf(aside) == damaged && contentOf(aside + u"-wal"_s) == log);
    EXPECT_TRUE(canStore(database));
    EXPECT_EQ(database.scalar<int>(u"SELECT count(*) FROM sqlite_master"_s), 0);
}

TEST_F(Health, AFileThatIsOnlyOutOfReachStays) {
    // A folder in the file's place keeps SQLite from opening it, without any damage.
    folder.mkpath(path);
    EXPECT_EQ(setAsideIfDamaged(database), QString());
    EXPECT_FALSE(canStore(database));
    ASSERT_TRUE(folder.rmdir(path));
    EXPECT_TRUE(canStore(database));
}

}  // namespace
