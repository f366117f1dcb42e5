#include "platform/socket.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <cerrno>

SocketError::SocketError(int code) : std::runtime_error(qt_error_string(code).toStdString()), code(code) {}

std::optional<sockaddr_in> ipv4Address(const QString& ip, int port) {
    sockaddr_in address{AF_INET, htons(static_cast<quint16>(port)), {}, {}};
    if (inet_pton(AF_INET, ip.toLatin1(), &address.sin_addr) != 1) return {};
    return address;
}

Socket::Socket() : Socket(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {}

Socket::Socket(int descriptor) : m_descriptor(descriptor) {
    if (descriptor < 0) throw SocketError(errno);
    int atOnce = 1;  // small frames don't wait for the answer to the one before
    setsockopt(descriptor, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
}

Socket::~Socket() {
    shutdown(m_descriptor, SHUT_RDWR);
    close(m_descriptor);
}

void Socket::endWithout(int seconds) {
    int ask = 1, pause = std::max(1, seconds / 3), milliseconds = seconds * 1000;
    setsockopt(m_descriptor, SOL_SOCKET, SO_KEEPALIVE, &ask, sizeof ask);
    setsockopt(m_descriptor, IPPROTO_TCP, TCP_KEEPIDLE, &pause, sizeof pause);
    setsockopt(m_descriptor, IPPROTO_TCP, TCP_KEEPINTVL, &pause, sizeof pause);
    setsockopt(m_descriptor, IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds, sizeof milliseconds);
}

static bool isPassing(int error) { return error == EAGAIN || error == EINTR; }

qsizetype Socket::write(QByteArrayView bytes) {
    ssize_t count = send(m_descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
    if (count >= 0) return count;
    if (isPassing(errno)) return 0;
    throw SocketError(errno);
}

std::optional<qsizetype> Socket::read(char* to, qsizetype n) {
    ssize_t count = recv(m_descriptor, to, n, MSG_DONTWAIT);
    if (count >= 0) return count;
    if (isPassing(errno)) return {};
    throw SocketError(errno);
}

Wake::Wake() : m_descriptor(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {}
Wake::~Wake() { close(m_descriptor); }
void Wake::call() { eventfd_write(m_descriptor, 1); }
void Wake::answer() {
    eventfd_t calls;
    eventfd_read(m_descriptor, &calls);
}
