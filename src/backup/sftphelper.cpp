/*
 * Wraps one SFTP session in blocking calls whose errors say which operation failed. Connect, Put,
 * DirectoryIsExist and MakeDir work on a link that the caller opens and closes, while the others
 * go through connected, which opens and closes it around a single operation. Both kinds share the
 * same session, so after a call of the second kind the first needs a new Connect.
 */
#include "backup/sftphelper.h"

#include "backup/places.h"
#include "core/logger.h"
#include "platform/clock.h"

// Puts the operation's name before the cause, and keeps the result, or none for a void operation.
// Exceptions other than TransferError pass unchanged.
template <class Operation>
static auto failingAs(QStringView failure, Operation operation) {
    try {
        return operation();
    } catch (const TransferError& cause) {
        throw TransferError(format(u"{0}，原因：{1}", failure, cause.what()));
    }
}

SFTPHelper::SFTPHelper(const QString& ip, const QString& port, const QString& user, const QString& pwd)
    : sftp(SftpServerSettings::trusted(ip, port.toInt(), user, pwd)) {}

// The result is true or a throw, never false.
bool SFTPHelper::Connect() {
    failingAs(u"连接SFTP失败", [&] { sftp.connect(); });
    return true;
}

void SFTPHelper::Put(const QString& localPath, const QString& remotePath) {
    failingAs(u"SFTP文件上传失败", [&] {
        SourceFile file(localPath);
        sftp.upload(file, remotePath);
    });
}

bool SFTPHelper::DirectoryIsExist(const QString& path) {
    return failingAs(u"SFTP文件夹判断存在失败", [&] { return sftp.exists(path); });
}

void SFTPHelper::MakeDir(const QString& path) {
    failingAs(u"SFTP文件夹创建失败", [&] { sftp.makeFolder(path); });
}

// Call it inside failingAs, so that a failure to connect is also reported under the operation's
// name.
void SFTPHelper::connected(const std::function<void()>& operation) {
    sftp.connect();
    operation();
    Disconnect();
}

void SFTPHelper::Get(const QString& remotePath, const QString& localPath) {
    failingAs(u"SFTP文件获取失败", [&] { connected([&] { sftp.download(remotePath, localPath); }); });
}

void SFTPHelper::Delete(const QString& remoteFile) {
    failingAs(u"SFTP文件删除失败", [&] { connected([&] { sftp.remove(remoteFile); }); });
}

QStringList SFTPHelper::GetFileList(const QString& remotePath, const QString& fileSuffix) {
    return failingAs(u"SFTP文件列表获取失败", [&] {
        QList<SftpSession::Entry> entries;
        // Only the listing needs the link; the names are sorted out after it is closed.
        connected([&] { entries = sftp.list(remotePath); });
        QStringList names;
        for (const auto& entry : entries) {
            const QString& name = entry.name;
            if (day(name) == 1 && name.size() > fileSuffix.size() + 1 && name.endsWith(fileSuffix))
                names += name;
        }
        return names;
    });
}

void SFTPHelper::Move(const QString& oldRemotePath, const QString& newRemotePath) {
    failingAs(u"SFTP文件移动失败", [&] { connected([&] { sftp.rename(oldRemotePath, newRemotePath); }); });
}

void SFTPHelper::DownloadFtp(const QString& filePath, const QString& localPath, const QString& fileName,
                             const QString& ftpServerIP, const QString& ftpPort, const QString& ftpUserID,
                             const QString& ftpPassword) {
    const QString local = localPath + u'/' + fileName;
    // A session of its own, since this is static and the server comes with the call.
    SFTPHelper own(ftpServerIP, ftpPort, ftpUserID, ftpPassword);
    failingAs(u"SFTP文件下载失败",
              [&] { own.connected([&] { own.sftp.download(filePath + u'/' + fileName, local); }); });
    Logger::Log(u"下载文件成功,文件路径："_s + local);
}

int SFTPHelper::day(const QString& name) {
    // On 10 March 2024, "op_20240309_a.log" has the piece "20240309" and gives 1. A shorter piece,
    // or no "_" at all, gives 0, the same as today's date; a later date gives a negative number.
    const QString pattern = u"yyyyMMdd"_s, piece = name.section(u'_', 1, 1);
    if (piece.size() < pattern.size()) return 0;
    QDate date = QDate::fromString(piece.first(pattern.size()), pattern);
    if (!date.isValid()) throw TransferError(u"文件名中的日期无效："_s + name);
    return static_cast<int>(date.daysTo(Clock::now().date()));
}
