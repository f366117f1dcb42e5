#pragma once

#include <QByteArray>
#include <QString>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>

// TCP over IPv4, for threads that serve connections themselves.

struct SocketError : std::runtime_error {
    explicit SocketError(int code);
    const int code;
    QString text() const { return QString::fromUtf8(what()); }
};

bool isIpv4Address(const QString& ip);

// A socket that never lets its thread wait. What fails throws a SocketError.
class Socket {
public:
    Socket();
    ~Socket();
    Socket(const Socket&) = delete;

    // False: the attempt is under way. The socket gets writable at its end, and takeError() says how it went.
    bool connect(const QString& ip, int port);
    int takeError();

    struct Caller {
        std::unique_ptr<Socket> socket;
        QString ip;
        int port;
    };
    void listen(const QString& ip, int port);  // 0: any free one
    int port() const;
    std::optional<Caller> accept();  // nothing: nobody calls

    // Breaks the connection after so long without a sign of life. When this socket ends before, the system
    // goes on for that time to tell the other side what was written, and then of the end.
    void endWithout(int seconds);
    void loseUnheard();         // at its end, this socket takes along what the other side hasn't acknowledged
    int silence() const;        // ms since the last sign of life, which may be an acknowledgement
    qsizetype unheard() const;  // how many bytes the other side hasn't acknowledged
    int hearingTime() const;    // ms that an acknowledgement may take, as the system has measured the network
    qsizetype write(QByteArrayView bytes);                 // as many as the network takes now
    std::optional<qsizetype> read(char* to, qsizetype n);  // nothing: not now; 0: the other side has closed

private:
    friend class Wake;
    explicit Socket(int descriptor);

    const int m_descriptor;
};

// What a thread waits for at one socket, and afterwards what it found. A broken socket is always readable.
struct Watch {
    const Socket* socket = nullptr;  // none: passed over
    bool wantsRead = false;
    bool wantsWrite = false;
    bool isReadable = false;
    bool isWritable = false;
};

// A thread's wait for its sockets, which another thread can end.
class Wake {
public:
    Wake();
    ~Wake();
    Wake(const Wake&) = delete;

    void wait(std::span<Watch> watches, int milliseconds);  // -1: however long it takes
    void call();

private:
    const int m_descriptor;
};
