/*
 * Checks the backup and the restoring of the open patient database, on a drive and over SFTP. A
 * test typically backs up the patient "old", renames him to "new", restores, and reads the name to
 * learn which database it now has. Jobs report through the callbacks for begin, during and end,
 * and tests use the first two to interfere at a chosen moment. The database and the helper are
 * single instances shared by the tests, so a job has to end within the test that began it.
 */
#include "backup/sqlitebackuphelper.h"

#include "backup/databasefile.h"
#include "backup/places.h"
#include "backup/transfers.h"
#include "core/deployment.h"
#include "device/bindings.h"
#include "localdb/sql/setup.h"
#include "localdb/sql/sqliteasynchelper.h"
#include "patients/usermanager.h"
#include "platform/native.h"

namespace {

enum Road { Drive, Network };
// GoogleTest finds this by argument-dependent lookup and prints the name of the road instead of a
// number.
void PrintTo(Road road, std::ostream* out) { *out << (road == Drive ? "Drive" : "Network"); }

// The open database has one patient, whose name tells which database it is.
struct BackupJobs : testing::Test {
    explicit BackupJobs(Road road = Drive, const QStringList& serverOptions = {}) : road(road) {
        setTheClock();
        QDir().mkpath(drive);
        CommonService::replace(&host);
        if (road == Network) server.emplace(testFolder() + u"/server"_s, serverOptions).deploy();
        database.Init({}, false, true);
        sql(u"INSERT INTO kd_people (peopleid, realname) VALUES (7, 'old')"_s);
    }
    // The instance outlives the fixture, so it has to be closed for the next test's Init.
    ~BackupJobs() override { database.UnInit(); }

    QString sql(const QString& statement) { return await(database.ExecuteScalarAsync<QString>(statement)); }
    QString patient() { return sql(u"SELECT realname FROM kd_people"_s); }
    void rename(const QString& name) { sql(format(u"UPDATE kd_people SET realname = '{0}'", name)); }
    // Random bytes can't be stored any shorter: the file grows by about 610 pages of 4096 bytes,
    // enough to cut and overwrite.
    void grow() { sql(u"CREATE TABLE ballast AS SELECT randomblob(2500000)"_s); }

    QString folder() const {
        return road == Drive ? drive + u"/VQ_DB_Backup/"_s : server->pathOf(u"/a01/"_s);
    }
    // QDir::System lists device files as well, so a forgotten link to /dev/full would show up.
    QStringList backups() const { return QDir(folder()).entryList(QDir::Files | QDir::System); }
    // The stamp is that of the set clock, 2024-01-05 08:30:00, so a test knows the name before the
    // backup is made.
    QString newest() const { return folder() + u"Tolvane_20240105_083000.db"_s; }

    void beginBackup() {
        const QString source = SQLiteAsyncHelper::OFFLINE_DB_PATH();
        if (road == Drive)
            helper.BackupDatabase(source, BACKUP_FOLDER(), backupNames, onBegin, onDuring, onEnd);
        else
            helper.BackupDatabaseNet(source, u"/a01/"_s + stampedNow(backupNames), onBegin, onDuring, onEnd);
    }
    void beginRestore() {
        if (road == Drive)
            helper.RecoverDatabase(onBegin, onDuring, onEnd);
        else
            helper.RecoverDatabaseNetAsync(u"/a01/"_s, onBegin, onDuring, onEnd);
    }
    // Waits for the job to end, and checks that it ended once and left no working copy beside the
    // database. The message is taken out, so that the next job starts with an empty list. "" means
    // success, as onEnd checks; "no end" means that the wait ran out.
    std::string end() {
        EXPECT_TRUE(pumpUntil([&] { return !ends.isEmpty(); }));
        EXPECT_EQ(ends.size(), 1);
        EXPECT_EQ(QDir(SQLiteAsyncHelper::DB_FOLDER_PATH()).entryList({u"*.copy*"_s}), QStringList());
        return std::exchange(ends, {}).value(0, u"no end"_s).toStdString();
    }
    std::string backUp() { return beginBackup(), end(); }
    std::string restore() { return beginRestore(), end(); }

    const Road road;
    const QString drive = testFolder() + u"/usb"_s;
    FolderDrive host{drive};
    // Empty on the road Drive; only what runs for Network may use it.
    std::optional<SftpServer> server;
    SQLiteAsyncHelper& database = SQLiteAsyncHelper::Instance();
    SQLiteBackupHelper& helper = SQLiteBackupHelper::Instance();

    QStringList ends;
    // Stays empty unless a test sets it, and jobs have to run without it.
    SQLiteBackupHelper::OnBegin onBegin;
    SQLiteBackupHelper::OnDuring onDuring;
    SQLiteBackupHelper::OnEnd onEnd = [this](bool success, const QString& message) {
        EXPECT_EQ(success, message.isEmpty());
        ends += message;
    };
};

struct BackupRoads : BackupJobs, testing::WithParamInterface<Road> {
    BackupRoads() : BackupJobs(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(On, BackupRoads, testing::Values(Drive, Network));

TEST_P(BackupRoads, BringTheNewestBackAndKeepWhatIsOwed) {
    // Puts one row for the mark into each of five tables. Mark 1 goes into the backup, and mark 2
    // into the open database while the restore begins.
    auto owe = [&](int mark) {
        sql(format(u"REPLACE INTO cached_delayUSend_request (id, request_data) VALUES ({0}, '王{0}')", mark));
        sql(format(u"REPLACE INTO cached_noback_request (id, protocol) VALUES ({0}, {0})", mark));
        sql(format(u"REPLACE INTO last_training_result VALUES ('{0}', 'sign{0}')", mark));
        for (const char* table : {"owed_ends", "work_operators"})
            sql(format(u"REPLACE INTO {0} (peopleid) VALUES ({1})", table, mark));
    };
    owe(1);
    ASSERT_EQ(backUp(), "");  // all of it stands in the log beside the file
    EXPECT_EQ(backups(), QStringList(u"Tolvane_20240105_083000.db"_s));
    // None of these may be chosen: one is older, one has no stamp, and one has the latest stamp
    // but is unfinished.
    for (const char* other : {"Tolvane_20231231_235959.db", "notes.db", "Tolvane_20250101_000000.db.part"})
        writeWhole(folder() + QLatin1StringView(other), "older, or no backup");
    // From here on the rows of mark 1 exist only in the backup. What was settled since then
    // mustn't be owed again after the restore.
    for (const char* table : {"cached_delayUSend_request", "cached_noback_request", "last_training_result",
                              "owed_ends", "work_operators"})
        sql(format(u"DELETE FROM {0}", table));
    // The table now has a column that the backup's lacks, so rows can't be carried over by
    // position and number of columns alone.
    sql(u"ALTER TABLE owed_ends ADD COLUMN later"_s);  // by a later version
    rename(u"new"_s);
    // These rows arrive after the job has begun, and still have to be carried over.
    onBegin = [&](auto...) { owe(2); };

    ASSERT_EQ(restore(), "");
    // Opened anew, to read what the file on the disk holds.
    database.UnInit();
    database.Init({}, false, false);
    EXPECT_EQ(patient(), u"old"_s);
    // Mark 2 alone: id 2 with "王2", protocol 2, "sign2", and 2 from each of the last two tables. A
    // row of mark 1 would add "1王1" to the first group.
    EXPECT_EQ(
        sql(uR"(SELECT (SELECT group_concat(id || request_data) FROM cached_delayUSend_request) || ' ' ||
                             (SELECT group_concat(protocol) FROM cached_noback_request) || ' ' ||
                             (SELECT group_concat(sign) FROM last_training_result) || ' ' ||
                             (SELECT group_concat(o.peopleid || w.peopleid) FROM owed_ends o, work_operators w))"_s),
        u"2王2 2 sign2 22"_s);
}

TEST_P(BackupRoads, RefuseABadFileAndChangeNothing) {
    grow();
    ASSERT_EQ(backUp(), "");
    rename(u"new"_s);
    const QByteArray good = contentOf(newest());
    auto changed = [&](const QByteArray& content, const QString& statement) {
        const QString file = fileWith(u"changed"_s, content);
        // The temporary connection closes at the end of this statement, so the file is complete
        // when it is read. From empty content SQLite makes a new database.
        SqlConnection(file).execute(statement);
        return contentOf(file);
    };
    const char *damaged = "恢复失败: 备份文件已损坏", *foreign = "恢复失败: 备份文件不是本软件的数据库";
    // In order: cut in half, 100 bytes short, one page overwritten with noise, noise throughout,
    // and empty. The last two are sound databases, but one has none of our tables and the other
    // lacks a column of kd_people.
    const std::pair<QByteArray, const char*> files[] = {
        {good.first(good.size() / 2), damaged},
        {good.chopped(100), damaged},
        {QByteArray(good).replace(20 * 4096, 4096, noise(4096)), damaged},
        {noise(50'000), damaged},
        {{}, damaged},
        {changed({}, u"CREATE TABLE songs (title)"_s), foreign},
        {changed(good, u"ALTER TABLE kd_people DROP COLUMN birthday"_s), foreign},
    };
    for (const auto& [content, text] : files) {
        writeWhole(newest(), content);
        EXPECT_EQ(restore(), text) << content.size();
        // The refusal has to come before the swap, so the open database still answers.
        EXPECT_EQ(patient(), u"new"_s);
    }
    // A missing table is accepted here, while a missing column of kd_people was refused above.
    writeWhole(newest(), changed(good, u"DROP TABLE last_training_result"_s));  // of an older version
    EXPECT_EQ(restore(), "");
    EXPECT_EQ(patient(), u"old"_s);
}

TEST_P(BackupRoads, TakeOneJobAtATime) {
    beginBackup();
    beginRestore();
    // The refusal is there before any event was pumped. Taking it out leaves the list to the first
    // job, which goes on undisturbed.
    EXPECT_EQ(std::exchange(ends, {}), QStringList(u"正在备份或恢复数据，请稍后再试"_s));
    EXPECT_EQ(end(), "");
    EXPECT_EQ(backups().size(), 1);
}

TEST_P(BackupRoads, SayWhenThereIsNoBackup) {
    EXPECT_EQ(restore(), road == Drive ? "失败，未检测到需要恢复的备份数据" : "未找到备份文件");
}

TEST_F(BackupJobs, RestoreNothingUnderAPatientAtWork) {
    const char* refusal = "有检查或训练正在进行，请结束后再恢复";
    ASSERT_EQ(backUp(), "");
    rename(u"new"_s);
    // The device is bound under one user and the restore is asked for by another: a patient at
    // work counts, whoever is logged in.
    UserManager::UserId = 1;
    CacheUtil::SaveMacAndPid(u"A"_s, 7);
    UserManager::UserId = 2;

    int begins = 0;
    // The patient gets to work only after the check at the start has passed, so the first refusal
    // has to come from a second check before the swap.
    onBegin = [&](auto...) {
        ++begins;
        database.ExecuteAsync(u"UPDATE kd_people SET checkstatuspro = 1"_s);
    };
    EXPECT_EQ(restore(), refusal);  // at the swap
    sql(u"UPDATE kd_people SET checkstatuspro = 0, trainstatuspro = 2"_s);
    EXPECT_EQ(restore(), refusal);  // at the start
    // The second refusal came before onBegin was called.
    EXPECT_EQ(begins, 1);
    EXPECT_EQ(patient(), u"new"_s);

    // The patient's status still says that he is in training. Without a device bound to him, that
    // alone doesn't hold up a restore.
    CacheUtil::SaveMacAndPid(u"A"_s, 8);  // patient 7 has no device here any more
    EXPECT_EQ(restore(), "");
    EXPECT_EQ(patient(), u"old"_s);
}

TEST_F(BackupJobs, OfATabletWithoutAServerStandApartAndAreNoUseToTheOtherKind) {
    const QString online = newest(), offline = newest().replace(u"_Backup"_s, u"_Backup_Offline"_s);
    ASSERT_EQ(backUp(), "");
    const QString onServer = backupFolderOf(u"wang"_s);
    Deployment::set("offline", true);
    EXPECT_FALSE(backupFolderOf(u"wang"_s).startsWith(onServer));
    // The mark is kept in the database, so the next backup carries it along.
    await(database.RunAsync(markAsOffline));
    sql(u"UPDATE kd_people SET checkstatuspro = 1"_s);
    ASSERT_EQ(backUp(), "");
    EXPECT_EQ(restore(), "");
    EXPECT_EQ(sql(u"SELECT checkstatuspro FROM kd_people"_s), u"0"_s) << "no device would go on with it";

    // The two files have changed places.
    const QByteArray ofOffline = contentOf(offline);
    // Each file now lies where the other kind is looked for, so the refusal has to rest on what
    // the file holds and not on its folder.
    ASSERT_TRUE(writeWhole(offline, contentOf(online)) && writeWhole(online, ofOffline));
    rename(u"new"_s);
    EXPECT_EQ(restore(), "恢复失败: 这是联网模式的备份，不能用于单机模式");
    Deployment::set("offline", false);
    EXPECT_EQ(restore(), "恢复失败: 这是单机模式的备份，不能用于联网模式");
    EXPECT_EQ(patient(), u"new"_s);
}

TEST_F(BackupJobs, LoseNoStatementToTheSwap) {
    ASSERT_EQ(backUp(), "");
    beginRestore();
    int stored = 0;
    // Inserts run one after the other for as long as the restore does. A row stored before the
    // swap has to be carried over, and a later one lands in the new database; either way, the
    // count at the end equals the sum of rows reported as stored.
    while (ends.isEmpty())
        stored += await(database.ExecuteAsync(u"INSERT INTO cached_noback_request (protocol) VALUES (1)"_s));
    EXPECT_EQ(end(), "");
    EXPECT_EQ(sql(u"SELECT count(*) FROM cached_noback_request"_s).toInt(), stored);
    EXPECT_EQ(takeLog().filter(u"[Error]"_s), QStringList());
}

TEST_F(BackupJobs, ReportEachMegabyteOnADrive) {
    QList<float> parts;
    // 5 << 19 is 2,621,440 bytes, or 2.5 megabytes: after one megabyte the share is 0.4, after two
    // 0.8, and the rest makes it 1.
    const QString file = fileWith(u"other.db"_s, noise(5 << 19));
    EXPECT_TRUE(helper.BackupDatabase(
        file, BACKUP_FOLDER(), backupNames, {}, [&](float part) { parts += part; }, onEnd));
    EXPECT_EQ(end(), "");
    EXPECT_EQ(parts, QList<float>({0.4f, 0.8f, 1}));
}

TEST_F(BackupJobs, LeaveNothingOnADriveThatIsFullOrGone) {
    QDir().mkpath(folder());
    // Every write to /dev/full fails for lack of space. The link stands where the backup will
    // write its unfinished file, and has to be gone afterwards too.
    QFile::link(u"/dev/full"_s, newest() + unfinishedEnding);
    EXPECT_EQ(backUp(), "存储空间不足");
    EXPECT_EQ(backups(), QStringList());

    // The drive disappears after the job has found it, so the failure comes from the writing. The
    // next two jobs already miss it at the start.
    onBegin = [&](auto...) { QDir(drive).removeRecursively(); };
    EXPECT_THAT(backUp(), StartsWith("文件写入失败"));
    EXPECT_EQ(backUp(), "失败，未检测到硬件设备");
    EXPECT_EQ(restore(), "失败，未检测到需要恢复的备份数据");
}

TEST_F(BackupJobs, RestoreNothingOnAFullTablet) {
    ASSERT_EQ(backUp(), "");
    rename(u"new"_s);
    // The restore first writes a copy beside the database. With that name leading to /dev/full, it
    // fails before the swap.
    onBegin = [](auto, const QString& target) { QFile::link(u"/dev/full"_s, target + u".copy.part"_s); };
    EXPECT_EQ(restore(), "存储空间不足");
    EXPECT_EQ(patient(), u"new"_s);
}

TEST_F(BackupJobs, PutNoDamagedDatabaseBeforeTheGoodOnes) {
    sql(u"PRAGMA writable_schema = ON"_s);
    // The pages stay readable, but the definition of people_phone now names another column than
    // its stored data was made from. Copying the file wouldn't reveal that, so the backup has to
    // examine the database.
    sql(u"UPDATE sqlite_master SET sql = replace(sql, 'realname', 'sex') WHERE name = 'people_phone'"_s);
    EXPECT_EQ(backUp(), "备份失败: 本地数据库已损坏");
    EXPECT_EQ(backups(), QStringList());
}

struct BackupsOnAServerThatDies : BackupJobs {
    BackupsOnAServerThatDies() : BackupJobs(Network) {
        grow();
        sql(u"CREATE TABLE more AS SELECT randomblob(8000000)"_s);  // more than a download asks for at once
    }
    // The transfer stands still meanwhile.
    void killsTheServerOnTheWay() {
        // Lets the transfer begin, and kills the server at the first report of 0.1 or more. The
        // flag is shared by the callback, its copies and the posted function; once it is set,
        // later reports return at once.
        onDuring = [this, isDead = std::make_shared<std::atomic<bool>>()](float part) {
            if (part < 0.1 || *isDead) return;
            postToMain([=, this] {
                server->dies();
                *isDead = true;
                isDead->notify_one();
            });
            // Blocks the thread that transfers until the main thread has killed the server. On the
            // main thread itself this would wait forever, as the posted function couldn't run.
            isDead->wait(false);
        };
    }
};

TEST_F(BackupsOnAServerThatDies, HaveNoNameThatCounts) {
    killsTheServerOnTheWay();
    EXPECT_THAT(backUp(), StartsWith("与服务器的连接已中断"));
    // With the server gone, nobody can remove the rest. It keeps the ending ".part", which a
    // restore passes over.
    EXPECT_EQ(backups(), QStringList(u"Tolvane_20240105_083000.db.part"_s));
}

TEST_F(BackupsOnAServerThatDies, AreNotRestored) {
    ASSERT_EQ(backUp(), "");
    rename(u"new"_s);
    killsTheServerOnTheWay();
    // The first restore loses the server during the download, the second can't even connect.
    // Neither touches the open database.
    EXPECT_THAT(restore(), StartsWith("与服务器的连接已中断"));
    EXPECT_THAT(restore(), StartsWith("恢复失败: SFTP未连接：无法连接服务器"));
    EXPECT_EQ(patient(), u"new"_s);
}

}  // namespace
