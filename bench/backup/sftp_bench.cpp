/*
 * Sends 40 MB to an SFTP server on this machine and fetches them, through the application's helper
 * and through the sftp command, then times the main thread's frames during a backup and a restore.
 * Each transfer benchmark builds its own FortyMegabytes, which starts the server and writes the
 * content before the timed loop begins. The goals find the results by the names of the benchmarks,
 * so a renamed function needs its goal changed too. The frame benchmark has a server of its own
 * and fills the database with a blob of the same size.
 */
#include <benchmark/benchmark.h>

#include <QEventLoop>
#include <QRandomGenerator>
#include <thread>

#include "../tests/support/sftpserver.h"
#include "backup/sftpasynchelper.h"
#include "backup/sqlitebackuphelper.h"
#include "goals.h"
#include "localdb/sql/sqliteasynchelper.h"
#include "platform/frames.h"

namespace {

// Each transfer makes its own link, as those of the application do.
struct FortyMegabytes {
    static constexpr qint64 size = 40'000'000;

    FortyMegabytes() {
        server.deploy();
        // 10,000,000 random numbers of 4 bytes each, which no compression can shorten. The
        // generator has its default seed, so the content is the same in each run.
        QList<quint32> noise(size / 4);
        QRandomGenerator().fillRange(noise.data(), noise.size());
        // Only points to the numbers without a copy, so noise must outlive its use.
        const auto content = QByteArray::fromRawData(reinterpret_cast<const char*>(noise.data()), size);
        writeWhole(local, content);
        server.holds(u"/down"_s, content);
    }

    void byUs(benchmark::State& state, bool isUpload) const {
        for (auto _ : state) {
            SFTPAsyncHelper helper(u"127.0.0.1"_s, server.port, u"root"_s, server.password);
            // A download overwrites the local file that the constructor wrote. The wait below
            // sleeps between events but lets the event loop run.
            auto done = isUpload ? helper.UploadFileAsync(local, u"/a/up"_s)
                                 : helper.DownloadFileAsync(u"/down"_s, local);
            while (!done.settled()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
            done.operator co_await().await_resume();  // throws what went wrong
        }
    }

    void byOpenSsh(benchmark::State& state, const QString& command) const {
        const QString hosts = folder + u"/hosts"_s, teller = folder + u"/tell"_s;
        // A known host on a port other than 22 is written as [host]:port. With its key listed, the
        // client has nothing to confirm.
        writeWhole(hosts, format(u"[127.0.0.1]:{0} {1}", server.port, server.hostKey).toUtf8());
        // ssh runs this script to get the password and reads what it prints, so its owner needs
        // the right to execute it.
        writeWhole(teller, format(u"#!/bin/sh\ncat '{0}/password'\n", folder).toUtf8());
        QFile::setPermissions(teller, QFile::ReadOwner | QFile::ExeOwner);
        for (auto _ : state) {
            QProcess client;
            // The sftp option -b turns on batch mode, in which ssh asks for no password. ssh keeps
            // the first value it gets for an option, so BatchMode=no must stand before it. The
            // dash after -b reads the commands from the standard input.
            client.start(u"env"_s, {u"SSH_ASKPASS_REQUIRE=force"_s, u"SSH_ASKPASS="_s + teller, u"sftp"_s,
                                    u"-Fnone"_s, u"-oBatchMode=no"_s, u"-oPubkeyAuthentication=no"_s,
                                    u"-oUserKnownHostsFile="_s + hosts, format(u"-P{0}", server.port),
                                    u"-b-"_s, u"root@127.0.0.1"_s});
            client.write(format(command, local).toUtf8());
            // The end of the input is what makes the client finish after its one command.
            client.closeWriteChannel();
            client.waitForFinished(-1);
            if (client.exitCode() != 0) return state.SkipWithError(client.readAllStandardError());
        }
    }

    // Must stay above the server, which is built from the folder: members are made in the order of
    // their declaration.
    const QString folder = Folders::temporary() + u"/sftp"_s, local = folder + u"/local"_s;
    SftpServer server{folder};
};

void sftpUpload(benchmark::State& state) { FortyMegabytes().byUs(state, true); }
void sftpDownload(benchmark::State& state) { FortyMegabytes().byUs(state, false); }
void openSshUpload(benchmark::State& state) { FortyMegabytes().byOpenSsh(state, u"put '{0}' /up\n"_s); }
// With -f it also waits for the disk.
void openSshDownload(benchmark::State& state) {
    FortyMegabytes().byOpenSsh(state, u"get -f /down '{0}'\n"_s);
}
BENCHMARK(sftpUpload)->Iterations(5)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(openSshUpload)->Iterations(5)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(sftpDownload)->Iterations(5)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(openSshDownload)->Iterations(5)->Unit(benchmark::kMillisecond)->UseRealTime();
AddGoal uploadGoal({"40 MB to the SFTP server, to OpenSSH's sftp", "sftpUpload", "openSshUpload", 0, 1.5});
AddGoal downloadGoal({"40 MB from it, to the same", "sftpDownload", "openSshDownload", 0, 1.5});

// All that the main thread does from one frame to the next, while a database goes to the server and back.
void sftpBackupFrames(benchmark::State& state) {
    SftpServer server(Folders::temporary() + u"/sftp"_s);
    server.deploy();
    auto& database = SQLiteAsyncHelper::Instance();
    database.Init({}, false, true);
    database.ExecuteAsync(u"CREATE TABLE ballast AS SELECT randomblob(?)"_s, FortyMegabytes::size);

    using Time = std::chrono::steady_clock;
    std::chrono::duration<double> longest{};
    // Starts a job with a callback that fills hasSucceeded, and runs frames until it does. The
    // first frame also contains the start of the job.
    auto framesUntilTheEnd = [&](auto begin) {
        std::optional<bool> hasSucceeded;
        auto frame = Time::now();
        begin([&](bool success, const QString&) { hasSucceeded = success; });
        while (!hasSucceeded) {
            QCoreApplication::processEvents();
            Frames::instance().tick(1.0 / 60);
            // Taken before the sleep, so only the work of a frame counts. After 20 ms of work the
            // deadline has passed and the next frame starts at once.
            longest = std::max<std::chrono::duration<double>>(longest, Time::now() - frame);
            std::this_thread::sleep_until(frame + std::chrono::microseconds(16'667));
            frame = Time::now();
        }
        if (!*hasSucceeded) state.SkipWithError("The job has failed");
    };
    auto& helper = SQLiteBackupHelper::Instance();
    for (auto _ : state) {
        // The backup has to end first, as the restore looks in the folder that it writes to.
        framesUntilTheEnd([&](auto end) {
            helper.BackupDatabaseNet(SQLiteAsyncHelper::OFFLINE_DB_PATH(), u"/backups/a.db"_s, {}, {}, end);
        });
        framesUntilTheEnd([&](auto end) { helper.RecoverDatabaseNetAsync(u"/backups/"_s, {}, {}, end); });
    }
    database.ExecuteAsync(u"DROP TABLE ballast"_s);
    database.UnInit();
    state.counters["longest"] = longest.count();
}
BENCHMARK(sftpBackupFrames)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();
AddGoal backupFrameGoal({"the longest frame of a backup and its restore, of 16 ms",
                         "sftpBackupFrames:longest", nullptr, 0.016, 1});

}  // namespace
