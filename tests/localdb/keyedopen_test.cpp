// The two ways to open a database that may be enciphered. The installed SQLite is a plain one.

#include <gmock/gmock.h>

#include <QFile>

#include "core/deployment.h"
#include "localdb/sql/queryrecords.h"
#include "localdb/sql/sqliteasynchelper.h"
#include "localdb/sql/sqlitehelper.h"
#include "support/support.h"

namespace {

using testing::AllOf, testing::HasSubstr, testing::Not;

// Opens one path again and again, with and without a key, and judges each try by its log. With a
// key the compatible way must refuse, both before the file exists and when a plain one is there.
TEST(KeyedOpen, APlainFileNeverPassesForAKeyedOne) {
    const QString path = testFolder() + u"/test.db"_s, key = u"0123456789abcdef"_s;
    SQLiteAsyncHelper database(path);
    // Sets the key, runs the given way of opening until its callback comes, and closes the
    // database so that the next try starts afresh. Returns the log of this try.
    auto opensWith = [&](const QString& key, decltype(&SQLiteAsyncHelper::Init) open) {
        Deployment::set("databaseKey", key);
        bool isDone = false;
        (database.*open)([&] { isDone = true; }, false, true);
        EXPECT_TRUE(pumpUntil([&] { return isDone; }));
        database.UnInit();
        return takeLog().join(u'\n').toStdString();
    };
    const auto noCipher = HasSubstr("a key is set, but the installed SQLite doesn't encipher");
    // The refusal also has to keep the key itself out of the log.
    const auto refusal = AllOf(noCipher, HasSubstr("加密打开也失败："), HasSubstr("数据库初始化失败"),
                               Not(HasSubstr(key.toStdString())));
    const auto compat = &SQLiteAsyncHelper::InitDatabase;

    EXPECT_THAT(opensWith(key, compat), refusal);
    // A file left by the refused try would be taken for a database by the next one.
    EXPECT_FALSE(QFile::exists(path));
    EXPECT_THAT(opensWith({}, compat), HasSubstr("已按【明文库】创建"));
    EXPECT_THAT(opensWith(key, compat), refusal);
    // The one row is still there, so the refusal in between left the plain file as it was.
    EXPECT_THAT(opensWith({}, compat), HasSubstr("按【明文库】打开成功。rowCount:1"));

    // Init opens a plain file in spite of the key and says so, unless mNeedKey demands a cipher.
    EXPECT_THAT(opensWith(key, &SQLiteAsyncHelper::Init), AllOf(HasSubstr("is a plain one"), Not(noCipher)));
    database.mNeedKey = true;
    EXPECT_THAT(opensWith(key, &SQLiteAsyncHelper::Init), noCipher);
}

TEST(KeyedOpen, TheOlderDatabaseHasItsOperatorOnce) {
    auto& database = SQLiteHelper::Instance();
    Deployment::set("olderDatabaseKey", u"0123456789abcdef"_s);
    // With a key Init has to throw before it creates a file.
    EXPECT_THROW(database.Init(), SqlFailed);
    EXPECT_FALSE(QFile::exists(SQLiteHelper::path()));

    Deployment::set("olderDatabaseKey", QString());
    database.Init();
    // The second Init finds the operator of the first and must not add another.
    database.Init();
    auto users = database.Query<DB_User>(u"SELECT * FROM kd_users"_s);
    ASSERT_EQ(users.size(), 1);
    EXPECT_EQ(users[0].oldpassword, Deployment::text("operatorPassword"));
    database.UnInit();
    EXPECT_THROW(database.ExecuteScalar<int>(u"SELECT 1"_s), SqlFailed);
}

}  // namespace
