#pragma once

#include <QDateTime>

#include "platform/routine.h"
#include "platform/sftpsession.h"

// The SFTP server for the main thread. Each operation runs on a worker, one at a time, and a routine awaits
// what it gives or the TransferError that it throws. An operation that is cancelled while it runs cuts the
// link for good.
class SFTPAsyncHelper {
public:
    using Entry = SftpSession::Entry;
    using Progress = std::function<void(float)>;  // from 0 to 1, on the worker
    using Token = std::stop_token;

    SFTPAsyncHelper(const QString& host, int port, const QString& username, const QString& password);
    SFTPAsyncHelper(const SFTPAsyncHelper&) = delete;
    ~SFTPAsyncHelper();
    void Dispose();  // what runs fails, and the link closes

    // The link stays as long as somebody holds it; each operation holds it for itself. A failure to connect
    // is only logged: the next call fails, with its cause.
    bool IsConnected() const;
    Answer<bool> ConnectAsync(Token token = {});
    Answer<bool> DisconnectAsync(Token token = {});

    // Both make the folders that are missing.
    Answer<bool> UploadFileAsync(const QString& localPath, const QString& remotePath,
                                 const Progress& progress = {}, Token token = {});
    Answer<bool> DownloadFileAsync(const QString& remotePath, const QString& localPath,
                                   const Progress& progress = {}, Token token = {});

    // From the root. A failure is only logged.
    Answer<bool> EnsureRemoteDirectoryExistsAsync(const QString& remoteDirectory, Token token = {});
    Answer<Entry> GetFileInfoAsync(const QString& remotePath, Token token = {});  // goes on holding the link

    // The names of the files that end with this suffix.
    Answer<QStringList> ListDirectoryAsync(const QString& remotePath, const QString& fileSuffix,
                                           Token token = {});
    // The paths of the files with that extension which aren't hidden, and which the filter takes.
    Answer<QStringList> ListDirectoryAsync(const QString& remotePath, const QString& fileSuffix,
                                           const std::function<bool(const Entry&)>& customFilter,
                                           Token token = {});
    // The names of the backups, the newest first; none without the folder.
    Answer<QStringList> GetDatabaseFilesAsync(const QString& remotePath, Token token = {});

    static QString GetRemoteDirectory(const QString& remotePath);
    static QDateTime ExtractDateTimeFromFileName(const QString& fileName);  // not valid: it has none

private:
    class Client;
    template <class Operation>
    auto run(Token token, Operation operation);

    const std::shared_ptr<Client> m_client;  // shared with the operation that runs
    bool _disposed = false;
};
