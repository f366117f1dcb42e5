#pragma once

#include <netinet/in.h>

#include <QByteArray>
#include <QString>
#include <optional>
#include <stdexcept>

struct SocketError : std::runtime_error {
    explicit SocketError(int code);
    const int code;
    QString text() const { return QString::fromUtf8(what()); }
};

std::optional<sockaddr_in> ipv4Address(const QString& ip, int port);  // nothing: it is no IPv4 address

// A TCP socket that never lets its thread wait. What fails throws a SocketError.
class Socket {
public:
    Socket();
    explicit Socket(int descriptor);  // of an accepted connection
    ~Socket();
    Socket(const Socket&) = delete;

    int descriptor() const { return m_descriptor; }
    void endWithout(int seconds);  // of any sign of life from the other side, which may have lost its power
    qsizetype write(QByteArrayView bytes);                 // as many as the network takes now
    std::optional<qsizetype> read(char* to, qsizetype n);  // nothing: not now; 0: the other side has closed

private:
    const int m_descriptor;
};

// Ends the poll of another thread.
class Wake {
public:
    Wake();
    ~Wake();
    Wake(const Wake&) = delete;

    int descriptor() const { return m_descriptor; }
    void call();
    void answer();

private:
    const int m_descriptor;
};
