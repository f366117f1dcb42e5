#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <memory>
#include <stop_token>

#include "platform/wholefile.h"

// The link to an SFTP server. Its calls wait for the server, on one thread at a time, and throw a
// TransferError. They give up when the server takes too long, and at the application's end.
class SftpSession {
public:
    struct Server {
        QString host;
        int port = 0;
        QString account;
        QString password;  // is sent only to a server that has shown this key...
        QString hostKey;   // ...as a ".pub" file has it
        std::chrono::milliseconds toConnect{15'000};
        std::chrono::milliseconds toProgress{30'000};
    };
    struct Entry {
        QString name;
        QString path;
        bool isFolder = false;
        qint64 size = 0;
    };
    struct PathNotFound : TransferError {
        using TransferError::TransferError;
    };
    using Progress = std::function<void(qint64 bytes, qint64 total)>;

    explicit SftpSession(const Server& server);
    ~SftpSession();

    void connect();
    void disconnect();                                  // doesn't wait
    bool isConnected() const { return m_isConnected; }  // from any thread
    void abandon() { m_abandoned.request_stop(); }      // from any thread: what runs fails, and all after it
    void requireConnection() const;                     // else throws, with the reason why there is none

    bool exists(const QString& path);
    Entry entry(const QString& path);
    QList<Entry> list(const QString& folder);  // only what is a file's name: no "..", nothing with a "/"
    void makeFolder(const QString& path);      // or finds it: another upload may have been quicker
    void remove(const QString& path);
    void rename(const QString& from, const QString& to);

    // Both replace a file of that name, once the new one is whole.
    void upload(SourceFile& file, const QString& path, const Progress& progress = {});
    void download(const QString& path, const QString& file, const Progress& progress = {});

private:
    struct Link;

    void logIn();
    template <class Call>
    auto ask(const QString& path, Call call);
    [[noreturn]] void fail(const QString& path);
    void send(SourceFile& file, const QString& path, const Progress& progress);

    const Server m_server;
    std::stop_source m_abandoned;
    std::unique_ptr<Link> m_link;
    std::atomic<bool> m_isConnected = false;
    QString m_whyNot;
};
