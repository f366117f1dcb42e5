#pragma once

#include "platform/sftpsession.h"

// The SFTP server for one worker thread. Each call waits, and throws a TransferError that names the operation
// and carries the cause.
class SFTPHelper {
public:
    SFTPHelper(const QString& ip, const QString& port, const QString& user, const QString& pwd);

    bool Connected() const { return sftp.isConnected(); }
    bool Connect();
    void Disconnect() { sftp.disconnect(); }  // doesn't wait

    // After Connect.
    void Put(const QString& localPath, const QString& remotePath);
    bool DirectoryIsExist(const QString& path);
    void MakeDir(const QString& path);

    // These connect and disconnect by themselves.
    void Get(const QString& remotePath, const QString& localPath);
    void Delete(const QString& remoteFile);
    QStringList GetFileList(const QString& remotePath, const QString& fileSuffix);  // those of yesterday
    void Move(const QString& oldRemotePath, const QString& newRemotePath);
    static void DownloadFtp(const QString& filePath, const QString& localPath, const QString& fileName,
                            const QString& ftpServerIP, const QString& ftpPort, const QString& ftpUserID,
                            const QString& ftpPassword);

    static int day(const QString& name);  // days since the date after the first "_" of a log's name

private:
    void connected(const std::function<void()>& operation);

    SftpSession sftp;
};
