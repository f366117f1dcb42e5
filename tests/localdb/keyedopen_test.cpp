// The two ways to open a database that may be enciphered. The installed SQLite is a plain one.

#include <gmock/gmock.h>

#include <QFile>

#include "core/deployment.h"
#include "localdb/sql/queryrecords.h"
#include "localdb/sql/sqliteasynchelper.h"
#include "localdb/sql/sqlitehelper.h"
#include "support/support.h"

namespace {

TEST(KeyedOpen, APlainFileNeverPassesForAKeyedOne) {
    SQLiteAsyncHelper database(testFolder() + u"/test.db"_s);
    auto opens = [&] {
        bool isDone = false;
        database.InitDatabase([&] { isDone = true; }, false, true);
        EXPECT_TRUE(pumpUntil([&] { return isDone; }));
        return takeLog().join(u'\n').toStdString();
    };
    Deployment::set("databaseKey", u"0123456789abcdef"_s);
    EXPECT_THAT(opens(), testing::HasSubstr("已按【明文库】创建"));
    std::string log = opens();
    EXPECT_THAT(
        log, testing::HasSubstr("加密打开也失败：a key is set, but the installed SQLite doesn't encipher"));
    EXPECT_THAT(log, testing::HasSubstr("数据库初始化失败"));
    EXPECT_THAT(log, testing::Not(testing::HasSubstr("0123456789abcdef")));
    Deployment::set("databaseKey", QString());
    EXPECT_THAT(opens(), testing::HasSubstr("打开成功。rowCount:1"));
}

TEST(KeyedOpen, TheOlderDatabaseHasItsOperatorOnce) {
    auto& database = SQLiteHelper::Instance();
    Deployment::set("olderDatabaseKey", u"0123456789abcdef"_s);
    EXPECT_THROW(database.Init(), SqlFailed);
    EXPECT_FALSE(QFile::exists(SQLiteHelper::path()));

    Deployment::set("olderDatabaseKey", QString());
    database.Init();
    database.Init();
    auto users = database.Query<DB_User>(u"SELECT * FROM kd_users"_s);
    ASSERT_EQ(users.size(), 1);
    EXPECT_EQ(users[0].oldpassword, Deployment::text("operatorPassword"));
    database.UnInit();
    EXPECT_THROW(database.ExecuteScalar<int>(u"SELECT 1"_s), SqlFailed);
}

}  // namespace
