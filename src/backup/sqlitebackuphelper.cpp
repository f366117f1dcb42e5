/*
 * Runs backup and restore jobs for the local database, with a USB drive or the SFTP server at the
 * other end. A public call builds a job from backUp or restore and a transport, and begin stores
 * the callbacks and starts it unless another is running. The live database is never sent or
 * overwritten directly by a transport: a backup sends a checked snapshot, and a restore fetches
 * into the working copy and swaps it in at the end. runToItsEnd clears that copy before and after,
 * turns exceptions into a message and calls onEnd.
 */
#include "backup/sqlitebackuphelper.h"

#include <QDir>

#include "backup/databasefile.h"
#include "backup/places.h"
#include "backup/sftpasynchelper.h"
#include "core/androidproxy.h"
#include "core/gamecontrol.h"
#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "device/bindings.h"
#include "device/devicedatamanager.h"
#include "localdb/sql/sqliteasynchelper.h"
#include "platform/worker.h"

namespace {

const QString noDrive = u"失败，未检测到硬件设备"_s;

// The snapshot on its way out, or the backup on its way in. Beside the database, which it may replace.
QString workingCopy() { return SQLiteAsyncHelper::OFFLINE_DB_PATH() + u".copy"_s; }

Answer<bool> discardWorkingCopy() {
    return waitingWork([file = workingCopy()] { discardDatabase(file); });
}

// Empty without a drive.
QString folderOnDrive(const char* caller, const QString& name) {
    const QStringList paths = AndroidCommonProxy::Instance().GetUSBPaths();
    for (const QString& path : paths) Logger::Log_Yellow(format(u"{0} p:{1}", caller, path));
    // Takes the first drive: "/mnt/usb" and "backup" give "/mnt/usb/backup". value(0) is an empty
    // string for an empty list, so first() is reached only when there is an entry.
    QString folder = paths.value(0).trimmed().isEmpty() ? QString() : QDir(paths.first()).filePath(name);
    Logger::Log_Yellow(format(u"{0} dbBackupPath:{1}", caller, folder));
    if (folder.isEmpty())
        Logger::Log_Yellow(format(u"{0} dbBackupPath IsNullOrWhiteSpace so return", caller));
    return folder;
}

SFTPAsyncHelper backupServer() {
    // The braces in the return build the helper in the caller's place, as it can't be copied.
    const auto settings = SftpServerSettings::read();
    return {settings.Host, settings.Port, settings.Account, settings.Password};
}

// The patients of this tablet's devices, also of those that are away. Refuses while a device works.
QList<quint32> patientsOfIdleDevices() {
    QList<quint32> patients = CacheUtil::boundPatients();
    for (const auto& [mac, device] : devices().BluetoothConnectedDeviceDataDict().GetList()) {
        if (device->HadPlayerUnit() && device->IsWorking()) refuseForWork();
        // One patient can be in the list twice, as bound and as connected.
        patients += device->Pid;
    }
    return patients;
}

// Makes a known path look like a search, so that restore takes both.
Task<QString> given(QString source) { co_return source; }

Task<QString> onDrive(QString source) {
    if (folderOnDrive("RecoverDatabase", BACKUP_FOLDER()).isEmpty()) throw TransferError(noDrive);
    co_return source;
}

Task<QString> newestOnDrive() {
    // The list is empty without a drive too, so that case ends with the same message. onDrive
    // looks once more, in case the drive was pulled out since.
    const QStringList files = co_await SQLiteBackupHelper::GetAllDbFiles();
    if (files.isEmpty()) throw TransferError(u"失败，未检测到需要恢复的备份数据"_s);
    co_return co_await onDrive(files.first());
}

Task<QString> newestOnServer(QString folder) {
    QStringList names;
    try {
        names = co_await SQLiteBackupHelper::GetAllDbFilesNetAsync(folder);
    } catch (const TransferError& error) {
        throw TransferError(u"恢复失败: "_s + textOf(error));
    }
    if (names.isEmpty()) throw TransferError(u"未找到备份文件"_s);
    // The server lists bare names, so the folder must end with "/": "/db/" and "x.db" give
    // "/db/x.db". The slashes that GetAllDbFilesNetAsync trims are those of its own copy.
    co_return folder + names.first();
}

Routine takeSnapshot(QString file) {
    // Turns the callback of BackupAsync into something this routine can await.
    Answer<bool> finished;
    SQLiteAsyncHelper::Instance().BackupAsync(file, u"main"_s, {}, {},
                                              [finished](bool isDone) { finished.give(isDone); });
    bool isTaken = co_await finished;
    if (!isTaken) throw TransferError(u"备份失败: 无法复制本地数据库，请检查存储空间"_s);
    // A restore takes the newest backup: a damaged one would stand before all the good ones.
    auto checked = waitingWork([file] { return isWholeDatabase(file); });
    bool isWhole = co_await checked;
    if (!isWhole) throw TransferError(u"备份失败: 本地数据库已损坏"_s);
}

}  // namespace

void SQLiteBackupHelper::Init() {
    Logger::Log_Yellow(format(u"isInitUSB:{0}", AndroidCommonProxy::Instance().InitUSB() ? "True" : "False"));
}

// The question before a backup asks for a drive. It must stay when the drive arrives, so this notice waits.
static Routine tellOfDrive(QString text) {
    co_await CommonTools::untilRead();
    AndroidCommonProxy::Instance().Toast(text);
}

// Only the last notice is still true by the time it can be shown.
static void tellLastOfDrive(const QString& text) {
    GameControl::Instance().UIStartCoroutine(u"tellOfDrive"_s, tellOfDrive(text));
}

void SQLiteBackupHelper::OnUSBConnected() { tellLastOfDrive(u"设备已经接入，请勿随意拔插设备"_s); }

void SQLiteBackupHelper::OnUSBDisconnected() { tellLastOfDrive(u"设备已经拔出"_s); }

bool SQLiteBackupHelper::BackupDatabase(const QString& sourceDBPath, const QString& destFolder,
                                        const QString& backupFileName, OnBegin onBegin, OnDuring onDuring,
                                        OnEnd onEnd) {
    const QString folder = folderOnDrive("BackupDatabase", destFolder);
    // This refusal, like the one in begin, calls onEnd before false is returned. True only says
    // that the job has started; its outcome comes through onEnd.
    if (folder.isEmpty()) {
        if (onEnd) onEnd(false, noDrive);
        return false;
    }
    const QString dest = folder + u'/' + stampedNow(backupFileName);
    Logger::Log_Yellow(format(u"BackupDatabase destPath:{0},{1},{0}", dest, sourceDBPath));
    return begin("BackupDatabase", backUp(sourceDBPath, dest, &SQLiteBackupHelper::CopyFileWithProgress),
                 onBegin, onDuring, onEnd);
}

void SQLiteBackupHelper::RecoverDatabase(OnBegin onBegin, OnDuring onDuring, OnEnd onEnd) {
    begin("RecoverDatabase", restore(newestOnDrive(), &SQLiteBackupHelper::CopyFileWithProgress), onBegin,
          onDuring, onEnd);
}

void SQLiteBackupHelper::RecoverDatabase(const QString& sourceDBPath) {
    // The callbacks are copied into the parameters of begin before it assigns the members again.
    begin("RecoverDatabase", restore(onDrive(sourceDBPath), &SQLiteBackupHelper::CopyFileWithProgress),
          mOnBegin, mOnDuring, mOnEnd);
}

Answer<QStringList> SQLiteBackupHelper::GetAllDbFiles() {
    // The drive is looked up on the calling thread; only the listing runs on the worker.
    return waitingWork([path = folderOnDrive("BackupDatabase", BACKUP_FOLDER())] {
        QStringList files;
        // Needed because a QDir with an empty path means the current directory, whose files would
        // be listed instead.
        if (path.isEmpty()) return files;
        const QDir folder(path);
        if (!folder.exists()) Logger::LogError(u"目录不存在："_s + path);
        for (const QString& name : folder.entryList({u"*.db"_s}, QDir::Files)) files += folder.filePath(name);
        return SortFilesByDateTimeDescending(files);
    });
}

QStringList SQLiteBackupHelper::SortFilesByDateTimeDescending(const QStringList& files) {
    return newestFirst(files, stampOf);
}

void SQLiteBackupHelper::BackupDatabaseNet(const QString& sourceDBPath, const QString& desFilePath,
                                           OnBegin onBegin, OnDuring onDuring, OnEnd onEnd) {
    // The target is used as it comes: unlike on the drive, no time is put into the name here.
    begin("BackupDatabaseNet", backUp(sourceDBPath, desFilePath, &SQLiteBackupHelper::upload), onBegin,
          onDuring, onEnd);
}

void SQLiteBackupHelper::RecoverDatabaseNetAsync(const QString& desDirPath, OnBegin onBegin,
                                                 OnDuring onDuring, OnEnd onEnd) {
    begin("RecoverDatabaseNet", restore(newestOnServer(desDirPath), &SQLiteBackupHelper::download), onBegin,
          onDuring, onEnd);
}

void SQLiteBackupHelper::RecoverDatabaseNet(const QString& srcFilePath) {
    begin("RecoverDatabaseNet", restore(given(srcFilePath), &SQLiteBackupHelper::download), mOnBegin,
          mOnDuring, mOnEnd);
}

Task<QStringList> SQLiteBackupHelper::GetAllDbFilesNetAsync(QString desFilePath) {
    // Ends up with exactly one slash at the end: "\db\\" becomes "/db", then "/db/". An empty path
    // becomes the root.
    QString folder = desFilePath.replace(u'\\', u'/');
    while (folder.endsWith(u'/')) folder.chop(1);
    // Must live until the answer is there, since its destructor cuts the link of a running
    // operation.
    SFTPAsyncHelper server = backupServer();
    auto listed = server.GetDatabaseFilesAsync(folder + u'/');
    co_return co_await listed;
}

// The job

bool SQLiteBackupHelper::begin(const char* name, Routine job, OnBegin onBegin, OnDuring onDuring,
                               OnEnd onEnd) {
    // The refusal goes to the new caller's onEnd; the stored callbacks still belong to the running
    // job.
    if (m_isBusy) {
        if (onEnd) onEnd(false, u"正在备份或恢复数据，请稍后再试"_s);
        return false;
    }
    m_isBusy = true;
    // Stored before the start, because the job reads them from the members as it runs.
    mOnBegin = std::move(onBegin);
    mOnDuring = std::move(onDuring);
    mOnEnd = std::move(onEnd);
    start(*this, runToItsEnd(name, std::move(job)));
    return true;
}

Routine SQLiteBackupHelper::runToItsEnd(const char* name, Routine job) {
    QString failure;
    co_await discardWorkingCopy();  // of a job that was killed
    try {
        co_await job;
    } catch (const SqlFailed& error) {
        failure = u"数据库操作失败: "_s + error.reason;
    } catch (const std::exception& error) {
        failure = textOf(error);
    }
    // Comes after success and failure alike, and before the busy flag falls: every job uses the
    // same path for its copy, and a new one must not lose its file to this.
    co_await discardWorkingCopy();
    if (!failure.isEmpty()) Logger::LogError(format(u"{0} Exception:{1}", name, failure));
    // Cleared before onEnd, so that the callback can begin the next job. It is called through a
    // copy, because that job would replace mOnEnd while it runs.
    m_isBusy = false;
    if (OnEnd end = mOnEnd) end(failure.isEmpty(), failure);
}

Routine SQLiteBackupHelper::backUp(QString source, QString target, Transport transport) {
    // The callback gets the path that was asked for, before the snapshot takes its place.
    if (mOnBegin) mOnBegin(source, target);
    // The live database can change while it is read, so a snapshot goes out instead. Other files
    // are sent as they are.
    if (source == SQLiteAsyncHelper::OFFLINE_DB_PATH()) {
        source = workingCopy();
        co_await takeSnapshot(source);
    }
    co_await (this->*transport)(source, target);
}

Routine SQLiteBackupHelper::restore(Task<QString> findSource, Transport transport) {
    auto& database = SQLiteAsyncHelper::Instance();
    const QString target = SQLiteAsyncHelper::OFFLINE_DB_PATH(), fetched = workingCopy();
    // An early check, so that a restore which can't be done now is refused before anything is
    // fetched.
    co_await database.RunAsync(refuseDuringWork, patientsOfIdleDevices());
    const QString source = co_await findSource;
    if (mOnBegin) mOnBegin(source, target);
    co_await (this->*transport)(source, fetched);
    auto prepared = waitingWork([fetched] { prepareForRestore(fetched); });
    co_await prepared;
    // The devices are looked at again, because one may have started to work during the transfer.
    // Until this step the database has not been replaced.
    co_await database.RunAsync(swapDatabase, target, fetched, patientsOfIdleDevices());
}

// The transports

Routine SQLiteBackupHelper::CopyFileWithProgress(QString src, QString dest) {
    constexpr qint64 pieceSize = 1 << 20;
    Logger::Log_Yellow(format(u"CopyFileWithProgress src:{0},dest:{1}", src, dest));
    // The callback is copied on the main thread, so the worker doesn't read the member.
    auto copied = waitingWork([src, dest, during = mOnDuring] {
        QDir().mkdir(QFileInfo(dest).path());  // not the folders above: the drive may be gone
        SourceFile source(src);
        WholeFile target(dest);
        Logger::Log_Yellow(format(u"CopyFileWithProgress totalBytes:{0}", source.size()));
        // Also the point where a copy stops when the application ends. The throw comes before
        // commit, so the target isn't completed.
        auto report = [&](float fraction) {
            if (applicationEnd().stop_requested()) throw TransferError(u"操作已取消"_s);
            Logger::Log_Yellow(format(u"CopyFileWithProgress Copying... {0}%", qRound(fraction * 100)));
            if (during) postToMain([=] { during(fraction); });
        };
        while (!source.atEnd()) {
            target.write(source.read(pieceSize));
            // Reports after whole pieces of 1 MiB. With full reads, a file of 2.5 MiB reports 0.4
            // and 0.8, and the call after the loop adds the 1. An empty file skips the loop, and
            // with it a division by zero.
            if (source.position() % pieceSize == 0)
                report(static_cast<float>(source.position()) / static_cast<float>(source.size()));
        }
        report(1);
        target.commit();
    });
    co_await copied;
}

SQLiteBackupHelper::OnDuring SQLiteBackupHelper::loggedProgress(const char* what) const {
    // Captures a copy of the callback and not this, since it is called on a worker. The text is
    // kept as a bare pointer, so pass a literal.
    return [what, during = mOnDuring](float fraction) {
        Logger::Log_Yellow(format(u"{0} percent:{1}", what, fraction));
        if (during) during(fraction);
    };
}

Routine SQLiteBackupHelper::upload(QString source, QString target) {
    // Kept in the routine until the upload has ended; its destructor then closes the link.
    SFTPAsyncHelper server = backupServer();
    auto sent = server.UploadFileAsync(source, target, loggedProgress("UploadFileAsync"));
    co_await sent;
}

Routine SQLiteBackupHelper::download(QString source, QString target) {
    Logger::Log_Yellow(u"RecoverDatabaseNet srcFilePath:"_s + source);
    SFTPAsyncHelper server = backupServer();
    // The target is the working copy that restore passes in, so a download that breaks off leaves
    // the database as it was.
    auto received = server.DownloadFileAsync(source, target, loggedProgress("RecoverDatabaseNet"));
    co_await received;
}
