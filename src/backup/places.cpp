/*
 * Builds the folders and file names for logs and backups and reads the time back out of a backup's
 * name. stampedNow and stampOf are a pair that share backupStamp and the beginning of backupNames,
 * so a change to either affects which existing files are still recognised.
 */
#include "backup/places.h"

#include <QFileInfo>

#include "core/deployment.h"
#include "platform/clock.h"

static const QString backupStamp = u"yyyyMMdd_HHmmss"_s;

// Takes what stands before the brace: "Tolvane_{0}.db" gives "Tolvane_".
static QString backupPrefix() { return backupNames.section(u'{', 0, 0); }

SftpServerSettings SftpServerSettings::read() {
    // The values fill the fields by position, so their order must follow the struct; swapped texts
    // would still compile.
    return {Deployment::text("sftpHost"), Deployment::integer("sftpPort"), Deployment::text("sftpAccount"),
            Deployment::text("sftpPassword"), Deployment::text("sftpHostKey")};
}

SftpSession::Server SftpServerSettings::trusted(const QString& host, int port, const QString& account,
                                                const QString& password) {
    return {host, port, account, password, read().HostKey};
}

QString logFolderOf(const QString& userName) {
    return u"/data/download/Log_Software/Tolvane2/"_s + pathPiece(userName) + u'/';
}

static QString kindOfBackups() { return Deployment::flag("offline") ? u"_Offline"_s : QString(); }

QString BACKUP_FOLDER() { return u"VQ_DB_Backup"_s + kindOfBackups(); }

QString backupFolderOf(const QString& account) {
    return format(u"/data/download/DB_Software/Tolvane2{0}/{1}/", kindOfBackups(), pathPiece(account));
}

// Encodes what could change the path: "a/b" becomes "a%2Fb" and ".." becomes "%2E%2E". The percent
// sign is encoded too, so a name that is already "a%2Fb" becomes "a%252Fb" and stays distinct.
QString pathPiece(const QString& name) {
    bool isDots = name == u"." || name == u"..";
    QString piece;
    for (QChar each : name) {
        if (isDots || u"/\\%"_s.contains(each) || each.category() == QChar::Other_Control)
            piece += QString::fromLatin1(QString(each).toUtf8().toPercentEncoding({}, "."));
        else
            piece += each;
    }
    return piece;
}

QString stampedNow(const QString& pattern) { return format(pattern, Clock::now().toString(backupStamp)); }

QDateTime stampOf(const QString& path) {
    // Cuts by length without comparing the beginning; beginsLikeBackup is the test for that.
    QString stamp = QFileInfo(path).completeBaseName().mid(backupPrefix().size());
    QDateTime time = QDateTime::fromString(stamp, backupStamp);
    // Writing the time back and comparing accepts only the exact form that stampedNow produces.
    return time.toString(backupStamp) == stamp ? time : QDateTime();
}

bool beginsLikeBackup(const QString& path) { return QFileInfo(path).fileName().startsWith(backupPrefix()); }

QStringList newestFirst(QStringList files, QDateTime (*timeOf)(const QString&)) {
    QHash<QString, qint64> times;
    for (const QString& file : files) {
        QDateTime time = timeOf(file);
        times[file] = time.isValid() ? time.toSecsSinceEpoch() : std::numeric_limits<qint64>::min();
    }
    // Sorting by falling time puts the smallest value, given to files without a time, at the end.
    // Times of 300, none, 500 and 300 come out as 500, the first 300, the second 300, none.
    std::ranges::stable_sort(files, std::greater(), [&](const QString& file) { return times.value(file); });
    return files;
}
