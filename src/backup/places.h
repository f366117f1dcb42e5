#pragma once

#include <QDateTime>
#include <QStringList>

#include "platform/sftpsession.h"
#include "platform/text.h"

// Where logs and backups are kept, and under which names.

// The one SFTP server, as the clinic's settings name it.
struct SftpServerSettings {
    QString Host;
    int Port;
    QString Account;
    QString Password;
    QString HostKey;

    static SftpServerSettings read();

    // Wherever a link leads, only the key of the settings is trusted.
    static SftpSession::Server trusted(const QString& host, int port, const QString& account,
                                       const QString& password);
};

// A tablet without a clinic server has other patients under the same numbers, and keeps its backups apart.
QString BACKUP_FOLDER();  // on a USB drive
inline const QString backupNames = u"Tolvane_{0}.db"_s;

// On the server; each ends with "/".
QString logFolderOf(const QString& userName);
QString backupFolderOf(const QString& account);

// A name from outside as one piece of a path. Two names never give the same.
QString pathPiece(const QString& name);

QString stampedNow(const QString& pattern);  // its {0} becomes the time

// The time in the name of a backup. It follows a beginning as long as that of backupNames. An invalid time
// means that the name has none.
QDateTime stampOf(const QString& path);
bool beginsLikeBackup(const QString& path);

// Those without a time come last; equal ones keep their order.
QStringList newestFirst(QStringList files, QDateTime (*timeOf)(const QString&));
