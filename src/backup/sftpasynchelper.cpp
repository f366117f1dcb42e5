/*
 * Runs SFTP operations on a worker, one at a time, over a single link. Remote calls hand a lambda
 * to run, which takes the client's lock, honours the token and passes the Client in. The Client
 * counts who holds the link: the first hold connects, the last giveBack disconnects, and holds
 * nested between them only move the count. A failed connect is logged there and left for the next
 * session call to report. Dispose and a cancel reach the session from outside the lock.
 */
#include "backup/sftpasynchelper.h"

#include <QDir>
#include <QScopeGuard>
#include <mutex>

#include "backup/places.h"
#include "core/logger.h"
#include "platform/worker.h"

// The operations as the worker does them, under the lock.
class SFTPAsyncHelper::Client {
public:
    explicit Client(const SftpSession::Server& server) : _sftp(server) {}

    void hold() {
        Logger::Log(u"ConnectAsync _connectionLock:True,_sftp:True"_s);
        try {
            // Only the first holder connects. If that throws, the count stays at 0 and the
            // matching giveBack does nothing.
            if (_connectionCount == 0) _sftp.connect();
            ++_connectionCount;
        } catch (const TransferError& error) {
            Logger::LogError(u"ConnectAsync e:"_s + textOf(error));
        }
    }
    void giveBack() {
        Logger::Log_Yellow(u"DisconnectAsync"_s);
        if (_connectionCount > 0 && --_connectionCount == 0) _sftp.disconnect();
    }
    // The guard gives back on a return and on a throw alike. Inside another hold the count goes 1,
    // 2, 1 and the link stays up.
    [[nodiscard]] auto held() {
        hold();
        return qScopeGuard([this] { giveBack(); });
    }

    void makeFolders(const QString& remoteDirectory) {
        Logger::Log_Yellow(u"EnsureRemoteDirectoryExistsAsync remoteDirectory:"_s + remoteDirectory);
        if (remoteDirectory.isEmpty())
            return Logger::LogError(
                u"EnsureRemoteDirectoryExistsAsync IsNullOrEmpty remoteDirectory: return"_s);
        auto link = held();
        try {
            QString current;
            // Goes down one level at a time, since a folder needs its parent first: "a//b/" checks
            // "/a", then "/a/b".
            for (const QString& piece : remoteDirectory.split(u'/', Qt::SkipEmptyParts))
                if (!_sftp.exists(current += u'/' + piece)) _sftp.makeFolder(current);
        } catch (const TransferError& error) {
            Logger::LogError(u"EnsureRemoteDirectoryExistsAsync e:"_s + textOf(error));
        }
    }

    QList<Entry> filesIn(const QString& remotePath) {
        auto link = held();
        QList<Entry> entries = _sftp.list(remotePath);
        entries.removeIf([](const Entry& entry) { return entry.isFolder; });
        return entries;
    }
    QStringList namesIn(const QString& remotePath, const QString& fileSuffix) {
        QStringList names;
        for (const Entry& file : filesIn(remotePath))
            if (file.name.endsWith(fileSuffix, Qt::CaseInsensitive)) names += file.name;
        return names;
    }

    // Held by run for a whole operation. The methods above don't lock it themselves: they run
    // under it already, and a std::mutex must not be locked twice by one thread.
    std::mutex _connectionLock;
    SftpSession _sftp;

private:
    int _connectionCount = 0;
};

// An empty callback stays empty, as a wrapper around it would throw when called. The casts keep
// the fraction: 256 of 1024 bytes is 0.25, where integers would give 0.
static SftpSession::Progress inFractions(const SFTPAsyncHelper::Progress& progress) {
    if (!progress) return {};
    return [progress](qint64 bytes, qint64 total) {
        progress(static_cast<float>(bytes) / static_cast<float>(total));
    };
}

template <class Operation>
auto SFTPAsyncHelper::run(Token token, Operation operation) {
    // The worker has its own share of the client, which therefore outlives a helper destroyed
    // during an operation.
    return waitingWork([client = m_client, token, operation] {
        std::lock_guard guard(client->_connectionLock);
        // Checked after the wait for the lock, so an operation cancelled in the queue doesn't
        // touch the link.
        if (token.stop_requested()) throw TransferError(u"操作已取消"_s);
        // Abandons on the thread that asks for the stop, without the lock, which this operation
        // holds until it ends. It is destroyed before the guard, so a late stop can't hit the next
        // operation.
        std::stop_callback cancel(token, [&] { client->_sftp.abandon(); });
        return operation(*client);
    });
}

SFTPAsyncHelper::SFTPAsyncHelper(const QString& host, int port, const QString& username,
                                 const QString& password)
    : m_client(std::make_shared<Client>(SftpServerSettings::trusted(host, port, username, password))) {
    Logger::Log(u"SFTPAsyncHelper new SftpClient _sftp:True"_s);
}

SFTPAsyncHelper::~SFTPAsyncHelper() {
    if (!_disposed) Dispose();
}

void SFTPAsyncHelper::Dispose() {
    Logger::Log_Yellow(format(u"Dispose disposing:True,_disposed:{0}", _disposed ? "True" : "False"));
    _disposed = true;
    // Disconnects only if the lock is free. If an operation has it, there is no waiting: the
    // abandon below makes that operation fail.
    if (std::unique_lock idle{m_client->_connectionLock, std::try_to_lock}) m_client->_sftp.disconnect();
    m_client->_sftp.abandon();
}

bool SFTPAsyncHelper::IsConnected() const { return m_client->_sftp.isConnected(); }

Answer<bool> SFTPAsyncHelper::ConnectAsync(Token token) {
    return run(token, [](Client& client) { client.hold(); });
}

Answer<bool> SFTPAsyncHelper::DisconnectAsync(Token token) {
    return run(token, [](Client& client) { client.giveBack(); });
}

Answer<bool> SFTPAsyncHelper::UploadFileAsync(const QString& localPath, const QString& remotePath,
                                              const Progress& progress, Token token) {
    return run(token, [=](Client& client) {
        if (!QFileInfo(localPath).isFile()) {
            Logger::LogError(u"本地文件未找到: "_s + localPath);
            throw TransferError(u"本地文件未找到"_s);
        }
        SourceFile file(localPath);
        auto link = client.held();
        client._sftp.requireConnection();  // or a silent server would be waited for twice
        client.makeFolders(GetRemoteDirectory(remotePath));
        client._sftp.upload(file, remotePath, inFractions(progress));
    });
}

Answer<bool> SFTPAsyncHelper::DownloadFileAsync(const QString& remotePath, const QString& localPath,
                                                const Progress& progress, Token token) {
    return run(token, [=](Client& client) {
        QDir().mkpath(QFileInfo(localPath).path());
        auto link = client.held();
        client._sftp.download(remotePath, localPath, inFractions(progress));
    });
}

Answer<bool> SFTPAsyncHelper::EnsureRemoteDirectoryExistsAsync(const QString& remoteDirectory, Token token) {
    return run(token, [=](Client& client) { client.makeFolders(remoteDirectory); });
}

Answer<SFTPAsyncHelper::Entry> SFTPAsyncHelper::GetFileInfoAsync(const QString& remotePath, Token token) {
    return run(token, [=](Client& client) {
        // There is no guard here, so the count stays one up until a DisconnectAsync takes it back.
        client.hold();
        return client._sftp.entry(remotePath);
    });
}

Answer<QStringList> SFTPAsyncHelper::ListDirectoryAsync(const QString& remotePath, const QString& fileSuffix,
                                                        Token token) {
    return run(token, [=](Client& client) { return client.namesIn(remotePath, fileSuffix); });
}

Answer<QStringList> SFTPAsyncHelper::ListDirectoryAsync(const QString& remotePath, const QString& fileSuffix,
                                                        const std::function<bool(const Entry&)>& customFilter,
                                                        Token token) {
    return run(token, [=](Client& client) {
        QStringList paths;
        for (const Entry& file : client.filesIn(remotePath)) {
            // Compares the last extension, dot included: for "a.tar.gz" that is ".gz", so neither
            // "gz" nor ".tar.gz" fits. An empty suffix skips this test.
            qsizetype dot = file.name.lastIndexOf(u'.');
            bool fits = fileSuffix.isEmpty() ||
                        (dot >= 0 && file.name.sliced(dot).compare(fileSuffix, Qt::CaseInsensitive) == 0);
            // The filter runs on the worker under the lock, so it must not wait for another
            // operation of this helper. If it throws, only that file is left out.
            try {
                if (fits && !file.name.startsWith(u'.') && (!customFilter || customFilter(file)))
                    paths += file.path;
            } catch (const std::exception& error) {
                Logger::Log(format(u"处理文件 {0} 时出错: {1}", file.name, error.what()));
            }
        }
        return paths;
    });
}

Answer<QStringList> SFTPAsyncHelper::GetDatabaseFilesAsync(const QString& remotePath, Token token) {
    return run(token, [=](Client& client) {
        try {
            return newestFirst(client.namesIn(remotePath, u".db"_s), ExtractDateTimeFromFileName);
        } catch (const SftpSession::PathNotFound&) {
            Logger::Log(u"目录不存在: "_s + remotePath);
            return QStringList();
        }
    });
}

QString SFTPAsyncHelper::GetRemoteDirectory(const QString& remotePath) {
    // "/logs/a.db" gives "/logs". Without a slash the index is -1, raised to 0, and the result is
    // empty, as for "/a.db"; makeFolders then logs that and makes nothing.
    return remotePath.first(std::max<qsizetype>(remotePath.lastIndexOf(u'/'), 0));
}

QDateTime SFTPAsyncHelper::ExtractDateTimeFromFileName(const QString& fileName) {
    return beginsLikeBackup(fileName) ? stampOf(fileName) : QDateTime();
}
