#pragma once

#include <QStringList>

#include "core/singleton.h"

// Backs the local database up and restores it, on a USB drive or on the SFTP server. The database stays in
// use meanwhile. Main thread only.
//
// One job runs at a time: another is refused. Each ends once, through its onEnd.
class SQLiteBackupHelper : public VQSingleton<SQLiteBackupHelper> {
public:
    using OnBegin = std::function<void(const QString& source, const QString& destination)>;
    using OnDuring = std::function<void(float)>;  // from 0 to 1; over the network it is called on a worker
    using OnEnd = std::function<void(bool success, const QString& message)>;  // the message says why not

    static void Init();  // drives are watched from now on
    static void OnUSBConnected();
    static void OnUSBDisconnected();

    // On the first drive. The {0} of the name becomes the time. False: it has ended already.
    bool BackupDatabase(const QString& sourceDBPath, const QString& destFolder, const QString& backupFileName,
                        OnBegin onBegin, OnDuring onDuring, OnEnd onEnd);
    void RecoverDatabase(OnBegin onBegin, OnDuring onDuring, OnEnd onEnd);  // the newest
    void RecoverDatabase(const QString& sourceDBPath);  // with the callbacks of the job before
    static Answer<QStringList> GetAllDbFiles();         // paths, the newest first
    static QStringList SortFilesByDateTimeDescending(const QStringList& files);

    // The same on the server.
    void BackupDatabaseNet(const QString& sourceDBPath, const QString& desFilePath, OnBegin onBegin,
                           OnDuring onDuring, OnEnd onEnd);
    void RecoverDatabaseNetAsync(const QString& desDirPath, OnBegin onBegin, OnDuring onDuring, OnEnd onEnd);
    void RecoverDatabaseNet(const QString& srcFilePath);
    static Task<QStringList> GetAllDbFilesNetAsync(QString desFilePath);  // names

private:
    // Carries a file, and gives it its name when it is whole.
    using Transport = Routine (SQLiteBackupHelper::*)(QString source, QString target);
    Routine CopyFileWithProgress(QString src, QString dest);
    Routine upload(QString source, QString target);
    Routine download(QString source, QString target);
    OnDuring loggedProgress(const char* what) const;

    bool begin(const char* name, Routine job, OnBegin onBegin, OnDuring onDuring, OnEnd onEnd);
    Routine runToItsEnd(const char* name, Routine job);
    Routine backUp(QString source, QString target, Transport transport);
    Routine restore(Task<QString> findSource, Transport transport);

    OnBegin mOnBegin;
    OnDuring mOnDuring;
    OnEnd mOnEnd;
    bool m_isBusy = false;
};
