// The session and its two fronts, against the real server.

#include <QTcpServer>

#include "backup/places.h"
#include "backup/sftpasynchelper.h"
#include "backup/sftphelper.h"
#include "backup/sftpproxy.h"
#include "backup/transfers.h"
#include "core/gamecontrol.h"
#include "core/timer.h"
#include "patients/usermanager.h"

namespace {

using namespace std::chrono_literals;

// Gives each test a running server over its own folder, with its details deployed and the clock
// set. address() carries the host key itself; the two helpers are given none, so they depend on
// the key in the deployed settings.
struct Sftp : testing::Test {
    explicit Sftp(const QStringList& options = {}) : server(testFolder() + u"/server"_s, options) {
        server.deploy();
        setTheClock();
    }

    SftpSession::Server address() const {
        return {u"127.0.0.1"_s, server.port, u"root"_s, server.password, server.hostKey};
    }
    SFTPHelper blocking() const {
        return {u"127.0.0.1"_s, QString::number(server.port), u"root"_s, server.password};
    }
    SFTPAsyncHelper awaited() const { return {u"127.0.0.1"_s, server.port, u"root"_s, server.password}; }

    // Pumps events until the answer has settled, then resumes its awaiter by hand, which throws a
    // stored failure outside of any coroutine. The result is the failure's text, or "" if there
    // was none.
    template <class T>
    static std::string failureIn(const Answer<T>& answer) {
        EXPECT_TRUE(pumpUntil([&] { return answer.settled(); }));
        return failureOf([&] { answer.operator co_await().await_resume(); });
    }

    SftpServer server;
};

struct SftpWatched : Sftp {
    // The server has to be this talkative to log the login attempts that passwordsSeen() counts.
    SftpWatched() : Sftp({u"-vv"_s}) {}
    qsizetype passwordsSeen() const { return server.log().count(u"Password login attempt"_s); }
};

TEST_F(Sftp, CarriesFilesOfAnySizeBothWaysOverOlderOnes) {
    auto helper = awaited();
    const QString back = testFolder() + u"/new/folder/back"_s;
    // From large to small, so that each round writes over a longer file. If the one byte of the
    // third round left the rest of the 65,536 in place, the comparison of contents would fail.
    for (qsizetype size : {3'000'001, 65'536, 1, 0}) {
        const QByteArray content = noise(size);
        QList<float> up, down;
        EXPECT_EQ(failureIn(helper.UploadFileAsync(fileWith(u"out"_s, content), u"/a/王/c.db"_s,
                                                   [&](float part) { up += part; })),
                  "");
        EXPECT_EQ(
            failureIn(helper.DownloadFileAsync(u"/a/王/c.db"_s, back, [&](float part) { down += part; })),
            "");
        EXPECT_TRUE(contentOf(server.pathOf(u"/a/王/c.db"_s)) == content && contentOf(back) == content)
            << size;
        // Progress may not fall and has to end at exactly 1. For the empty file nothing is asked
        // of it.
        for (const auto& parts : {up, down})
            EXPECT_TRUE(size == 0 || (std::ranges::is_sorted(parts) && parts.endsWith(1)));
    }
    // Four uploads leave a single file, so no unfinished one stays behind under another name.
    EXPECT_EQ(server.files(), QStringList(u"/a/王/c.db"_s));
    // The transfers opened the link themselves, and closed it too.
    EXPECT_FALSE(helper.IsConnected());
}

// Three unsuitable keys are tried in three ways: the blocking helper, the awaited one and the
// static DownloadFtp. All have to name the same cause.
TEST_F(SftpWatched, SendsThePasswordOnlyToTheServerWithTheKey) {
    const QString otherKey = SftpServer(testFolder() + u"/other"_s).hostKey, file = fileWith(u"out"_s, "x");
    for (auto [key, cause] : {std::pair{otherKey, "服务器密钥与设置的不符"},
                              {QString(), "未设置有效的服务器密钥"},
                              {u"ssh-ed25519 AAAA"_s, "未设置有效的服务器密钥"}}) {
        Deployment::set("sftpHostKey", key);
        EXPECT_EQ(failureOf([&] { blocking().Connect(); }), "连接SFTP失败，原因：" + std::string(cause));
        auto helper = awaited();
        EXPECT_EQ(failureIn(helper.UploadFileAsync(file, u"/a/b"_s)), "SFTP未连接：" + std::string(cause));
        EXPECT_THAT(failureOf([&] {
                        SFTPHelper::DownloadFtp({}, testFolder(), u"b"_s, u"127.0.0.1"_s,
                                                QString::number(server.port), u"root"_s, server.password);
                    }),
                    HasSubstr(cause));
    }
    // After nine attempts the server has seen no password, so the key is compared before the login
    // begins.
    EXPECT_EQ(passwordsSeen(), 0);

    // With the right key deployed again, a wrong password does reach the server, and the count
    // goes from 0 to 1.
    server.deploy();
    SFTPAsyncHelper mistaken(u"127.0.0.1"_s, server.port, u"root"_s, u"not-the-password"_s);
    EXPECT_EQ(failureIn(mistaken.UploadFileAsync(file, u"/a/b"_s)), "SFTP未连接：账号或密码错误");
    EXPECT_EQ(passwordsSeen(), 1);
    server.dies();
    auto helper = awaited();
    EXPECT_THAT(failureIn(helper.GetDatabaseFilesAsync(u"/"_s)), StartsWith("SFTP未连接：无法连接服务器"));
    const QString log = takeLog().join(u'\n');
    EXPECT_TRUE(log.contains(u"[Error]ConnectAsync e:账号或密码错误"_s));
    // The failures are logged, but neither the right password nor the wrong one may stand there.
    EXPECT_FALSE(log.contains(server.password) || log.contains(u"not-the-password"_s));
}

// The server has several host keys and shows one per connection. Unless the session asks for the
// kind of key that it was given, it would be shown another and refuse a server that is the right
// one.
TEST(SftpKeys, OfEachKindAreAskedForByThemselves) {
    QStringList options;
    for (const QString& kind : {u"rsa"_s, u"ecdsa"_s}) {
        options << u"--key"_s << testFolder() + u'/' + kind;
        // options.last() is the path just added, so the server is given the file that ssh-keygen
        // writes; the public half gets the ending ".pub".
        ASSERT_EQ(QProcess::execute(u"ssh-keygen"_s,
                                    {u"-q"_s, u"-t"_s, kind, u"-N"_s, {}, u"-f"_s, options.last()}),
                  0);
    }
    SftpServer server(testFolder(), options);
    for (const char* key : {"/rsa.pub", "/ecdsa.pub", "/key.pub"}) {
        SftpSession session({u"localhost"_s, server.port, u"root"_s, server.password,
                             QString::fromUtf8(contentOf(testFolder() + QLatin1StringView(key)))});
        EXPECT_EQ(failureOf([&] { session.connect(); }), "") << key;
    }
}

TEST_F(SftpWatched, KeepsOneLinkForAllWhoHoldIt) {
    auto helper = awaited();
    // The local file is looked for before the link is opened, so no password has gone out yet.
    EXPECT_EQ(failureIn(helper.UploadFileAsync(u"/no/such/file"_s, u"/a"_s)), "本地文件未找到");
    EXPECT_EQ(passwordsSeen(), 0);
    for (int i = 0; i < 2; ++i) failureIn(helper.ConnectAsync());
    // Two connects make two holders. The first disconnect leaves one, the second closes the link,
    // and a third changes nothing.
    for (bool isHeld : {true, false, false}) {
        failureIn(helper.DisconnectAsync());
        EXPECT_EQ(helper.IsConnected(), isHeld);
    }
    // Both connects shared one login.
    EXPECT_EQ(passwordsSeen(), 1);

    server.holds(u"/a"_s, "12345");
    EXPECT_EQ(await(helper.GetFileInfoAsync(u"/a"_s)).size, 5);
    // Unlike the transfers of the first test, asking for a file's details leaves the link open.
    EXPECT_TRUE(helper.IsConnected());
    helper.Dispose();
    EXPECT_FALSE(helper.IsConnected());
    // A disposed helper doesn't connect again by itself.
    EXPECT_NE(failureIn(helper.GetFileInfoAsync(u"/a"_s)), "");
}

TEST_F(Sftp, GivesUpOnAServerThatSaysNothing) {
    // The system completes the connection for a listening socket, but no greeting follows, so only
    // the limit toConnect can end the attempt.
    QTcpServer silent;
    silent.listen(QHostAddress::LocalHost);
    auto nobody = address();
    nobody.port = silent.serverPort();
    nobody.toConnect = 50ms;
    EXPECT_EQ(failureOf([&] { SftpSession(nobody).connect(); }), "无法连接服务器（服务器没有响应）");

    auto slow = address();
    slow.toProgress = 300ms;
    // Both connect while the server still answers. Once it is frozen, connect() itself would fail
    // and the transfers would go untested.
    SftpSession up(slow), down(slow);
    up.connect();
    down.connect();
    server.holds(u"/in"_s, noise(8'000'000));
    const QString old = fileWith(u"in"_s, "old");
    SourceFile out(fileWith(u"out"_s, noise(100'000)));
    // The first report of progress freezes the server, so the download stops on its way. The file
    // is large enough not to have arrived by then.
    EXPECT_THAT(failureOf([&] { down.download(u"/in"_s, old, [&](auto...) { server.freezes(); }); }),
                HasSubstr("服务器没有响应"));
    server.freezes();  // a busy machine may have been too slow before that
    EXPECT_THAT(failureOf([&] { up.upload(out, u"/out"_s); }), HasSubstr("服务器没有响应"));
    // The file that was there before survives a download that fails.
    EXPECT_EQ(contentOf(old), "old");
    // A time-out ends the session too, not just the transfer.
    EXPECT_FALSE(up.isConnected() || down.isConnected());
}

TEST_F(Sftp, StopsWhatIsCancelledOrDisposed) {
    auto cancelled = awaited(), disposed = awaited();
    // One helper is connected before the freeze and the other isn't, so the token stops a listing
    // on an open link, and Dispose a connection that is still being made.
    failureIn(cancelled.ConnectAsync());
    server.freezes();
    std::stop_source stop;
    auto listed = cancelled.ListDirectoryAsync(u"/"_s, {}, stop.get_token());
    auto connected = disposed.GetFileInfoAsync(u"/"_s);
    stop.request_stop();
    disposed.Dispose();
    for (const std::string& failure : {failureIn(listed), failureIn(connected)}) {
        EXPECT_NE(failure, "");
        // The time limit would end both calls as well, so its message would mean that stopping
        // them had no effect.
        EXPECT_THAT(failure, testing::Not(HasSubstr("服务器没有响应")));
    }
}

TEST_F(Sftp, ListsFilesAndOrdersBackups) {
    // Each file holds its own name, so its size is the name's length: "x.db" has 4 bytes.
    for (const char* name : {"Tolvane_20240101_080000.db", "x.db", "Tolvane_20240301_080000.DB",
                             "Tolvane_2024.db", "Another_20250101_080000.db",
                             "Tolvane_20250101_080000.db.part", ".hidden.db", "folder.db/y.db", "..\\z.db"})
        server.holds(u"/d/"_s + QLatin1StringView(name), name);
    auto helper = awaited();
    // Names with the full stamp come first, newest before oldest, and the others follow by name.
    // "Another_20250101_080000.db" is among these in spite of its stamp. The ".part" file, the
    // folder "folder.db" and the name with a backslash are left out.
    const QStringList backups = await(helper.GetDatabaseFilesAsync(u"/d/"_s));
    EXPECT_EQ(
        backups.join(u' '),
        u"Tolvane_20240301_080000.DB Tolvane_20240101_080000.db .hidden.db Another_20250101_080000.db Tolvane_2024.db x.db"_s);
    auto isShort = [](const SftpSession::Entry& file) {
        // A filter that throws costs only the file that it was asked about; the listing goes on.
        if (file.name.startsWith(u'A')) throw std::runtime_error("unreadable");
        return file.size < 20;
    };
    // The ending matches in either case. Of the stamped names, 26 bytes is too long for the
    // filter; ".hidden.db" has only 10, but this listing leaves it out, unlike the one above.
    EXPECT_EQ(await(helper.ListDirectoryAsync(u"/d"_s, u".DB"_s, isShort)).join(u' '),
              u"/d/Tolvane_2024.db /d/x.db"_s);

    // A missing folder means no backups to the one call, and is a failure to the other.
    auto missing = helper.GetDatabaseFilesAsync(u"/none/"_s);
    EXPECT_EQ(failureIn(missing), "");
    EXPECT_EQ(await(missing), QStringList());
    EXPECT_EQ(failureIn(helper.ListDirectoryAsync(u"/none/"_s, {})), "服务器上没有 /none/");
}

TEST_F(Sftp, MovesFetchesAndDeletesForAWorker) {
    for (const char* name : {"X_20240104.log", "X_20240103.log", "X_20240104.LOG", "log.txt", "a_2024"})
        server.holds(u"/logs/"_s + QLatin1StringView(name), name);
    auto helper = blocking();
    // MakeDir needs a link that Connect has opened. The calls below manage without one, and leave
    // none open.
    EXPECT_EQ(failureOf([&] { helper.MakeDir(u"/a"_s); }), "SFTP文件夹创建失败，原因：SFTP未连接");
    // The clock stands at 2024-01-05. The file of the day before is listed; the older one and the
    // one ending in ".LOG" aren't.
    EXPECT_EQ(helper.GetFileList(u"/logs"_s, u".log"_s), QStringList(u"X_20240104.log"_s));
    helper.Move(u"/logs/log.txt"_s, u"/logs/a_2024.log"_s);
    // The move has put a ".log" file without a full date into the folder, and that one name makes
    // the whole list fail.
    EXPECT_THAT(failureOf([&] { helper.GetFileList(u"/logs"_s, u".log"_s); }),
                StartsWith("SFTP文件列表获取失败，原因："));
    helper.Get(u"/logs/a_2024.log"_s, testFolder() + u"/got"_s);
    EXPECT_EQ(contentOf(testFolder() + u"/got"_s), "log.txt");
    helper.Delete(u"/logs/a_2024.log"_s);
    EXPECT_FALSE(helper.Connected());
    EXPECT_EQ(failureOf([&] { helper.Get(u"/logs/a_2024.log"_s, testFolder() + u"/got"_s); }),
              "SFTP文件获取失败，原因：服务器上没有 /logs/a_2024.log");
    SFTPHelper::DownloadFtp(u"/logs"_s, testFolder(), u"a_2024"_s, u"127.0.0.1"_s,
                            QString::number(server.port), u"root"_s, server.password);
    EXPECT_EQ(contentOf(testFolder() + u"/a_2024"_s), "a_2024");
}

// Most servers refuse to make a folder that is there; this one only when it may change nothing.
struct SftpRefusing : Sftp {
    SftpRefusing() : Sftp({u"--read-only"_s}) {}
};

TEST_F(SftpRefusing, AFolderThatAnotherUploadHasJustMadeWillDo) {
    server.holds(u"/made/file"_s, "x");
    auto helper = blocking();
    helper.Connect();
    // The server refuses, but the folder is there, which is all that the caller needs. Where a
    // file has that name, or nothing does, the refusal stands.
    EXPECT_EQ(failureOf([&] { helper.MakeDir(u"/made"_s); }), "");
    for (const QString& path : {u"/made/file"_s, u"/missing"_s})
        EXPECT_THAT(failureOf([&] { helper.MakeDir(path); }), StartsWith("SFTP文件夹创建失败，原因："));
}

TEST(Places, KeepANameWithinItsFolder) {
    // "." and ".." would lead out of the folder and are encoded whole, while "..." is a name like
    // any other. The percent sign is encoded too; otherwise the names "." and "%2E" would both
    // become "%2E".
    for (auto [name, piece] : {std::pair{u"王医生 a.b..", u"王医生 a.b.."},
                               {u"..", u"%2E%2E"},
                               {u".", u"%2E"},
                               {u"...", u"..."},
                               {u"../a\\b", u"..%2Fa%5Cb"},
                               {u"%2E", u"%252E"},
                               {u"a\n\x7f\x85", u"a%0A%7F%C2%85"}})
        EXPECT_EQ(pathPiece(QString::fromUtf16(name)), QString::fromUtf16(piece));
}

struct LogUpload : Sftp {
    LogUpload() { GameControl::Instance(); }
    // Lets frames pass, but not the timer's time, until so many actions have run.
    static void handOver(int actions) {
        // Each pass takes the new "mIsHadAction" lines off the number still awaited. This uses up
        // the log, so a test can't look for earlier lines afterwards.
        EXPECT_TRUE(tickUntil([&] { return (actions -= takeLog().filter(u"mIsHadAction"_s).size()) <= 0; }));
    }
};

TEST_F(LogUpload, ArrivesInTheOperatorsFolderAndSaysSoASecondLater) {
    const QByteArray log = noise(100'000);
    const QString file = fileWith(u"log"_s, log);
    QList<Answer<bool>> sent;
    for (const QString& name : {u"op01"_s, u"../../x"_s}) {  // at the same time, to a server without folders
        // The name changes between the two calls, so each upload has to keep the one that was set
        // when it was called.
        UserManager::UserName = name;
        sent += SFTPProxy::sendForOperator(file, u"Tolvane_log.log"_s);
    }
    handOver(2);
    const QString folder = u"/data/download/Log_Software/Tolvane2/"_s;
    // The slashes of "../../x" are encoded in the folder and in the file name, so both uploads
    // stay below the common folder.
    ASSERT_EQ(server.files(),
              QStringList({folder + u"..%2F..%2Fx/..%2F..%2Fx_20240105_08_30_00_123_Tolvane_log.log"_s,
                           folder + u"op01/op01_20240105_08_30_00_123_Tolvane_log.log"_s}));
    EXPECT_TRUE(contentOf(server.pathOf(server.files().last())) == log);
    // 0.9 seconds is too early; with the next 0.2 it is 1.1, and the answers arrive.
    GlobalFunction::GTimer.Tick(0.9f);
    EXPECT_FALSE(sent[0].settled());
    GlobalFunction::GTimer.Tick(0.2f);
    EXPECT_TRUE(await(sent[0]) && await(sent[1]));
}

TEST_F(LogUpload, ThatFailsSaysSoAtOnceAndLogsWhy) {
    UserManager::UserName = u"op01"_s;
    // In the first round the server runs and the local file is missing. The server dies at the end
    // of that round, so the second fails at the connection.
    for (const QString& cause : {u"[Error]SFTP文件上传失败，原因："_s, u"[Error]连接SFTP失败，原因："_s}) {
        auto sent = SFTPProxy::sendForOperator(testFolder() + u"/none"_s, u"a.log"_s);
        ASSERT_TRUE(tickUntil([&] { return sent.settled(); }));
        EXPECT_FALSE(await(sent));
        EXPECT_EQ(takeLog().filter(cause).size(), 1);
        server.dies();
    }
}

}  // namespace
