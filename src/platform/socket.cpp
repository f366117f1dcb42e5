/*
 * Wraps non-blocking TCP sockets and the poll() that serves several of them from one thread.
 * Reads, writes and accepts return at once, and "not now" is an ordinary result, while real
 * failures throw. A thread therefore fills a list of watches, waits in Wake::wait() and then uses
 * the sockets that were found ready. Another thread ends that wait through an eventfd, which is
 * polled along with the sockets.
 */
#include "platform/socket.h"

#include <arpa/inet.h>
#include <linux/sockios.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/ioctl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <vector>

SocketError::SocketError(int code) : std::runtime_error(qt_error_string(code).toStdString()), code(code) {}

namespace {

struct SocketAddress : sockaddr_in {
    SocketAddress() : sockaddr_in{} {}
    SocketAddress(const QString& ip, int port)
        : sockaddr_in{AF_INET, htons(static_cast<quint16>(port)), {}, {}} {
        // Takes dotted numbers only: a host name such as "localhost" throws EINVAL.
        if (inet_pton(AF_INET, ip.toLatin1(), &sin_addr) != 1) throw SocketError(EINVAL);
    }
    sockaddr* raw() { return reinterpret_cast<sockaddr*>(static_cast<sockaddr_in*>(this)); }

    socklen_t size = sizeof(sockaddr_in);
};

bool isPassing(int error) { return error == EAGAIN || error == EINTR; }

}  // namespace

bool isIpv4Address(const QString& ip) {
    in_addr address;
    return inet_pton(AF_INET, ip.toLatin1(), &address) == 1;
}

Socket::Socket() : Socket(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {}

Socket::Socket(int descriptor) : m_descriptor(descriptor) {
    // A throw here skips the destructor, so nothing tries to close a negative number. accept()
    // leaves its own failures to this check too.
    if (descriptor < 0) throw SocketError(errno);
    int atOnce = 1;  // small frames don't wait for the answer to the one before
    setsockopt(descriptor, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
}

Socket::~Socket() {
    shutdown(m_descriptor, SHUT_RDWR);
    close(m_descriptor);
}

bool Socket::connect(const QString& ip, int port) {
    SocketAddress server(ip, port);
    if (::connect(m_descriptor, server.raw(), server.size) == 0) return true;
    if (errno == EINPROGRESS) return false;
    throw SocketError(errno);
}

int Socket::takeError() {
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(m_descriptor, SOL_SOCKET, SO_ERROR, &error, &size);
    return error;
}

void Socket::listen(const QString& ip, int port) {
    int again = 1;  // though connections of an earlier listener are still ending
    setsockopt(m_descriptor, SOL_SOCKET, SO_REUSEADDR, &again, sizeof again);
    SocketAddress own(ip, port);
    if (bind(m_descriptor, own.raw(), own.size) || ::listen(m_descriptor, SOMAXCONN))
        throw SocketError(errno);
}

int Socket::port() const {
    SocketAddress own;
    getsockname(m_descriptor, own.raw(), &own.size);
    return ntohs(own.sin_port);
}

std::optional<Socket::Caller> Socket::accept() {
    SocketAddress caller;
    int descriptor = accept4(m_descriptor, caller.raw(), &caller.size, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (descriptor < 0 && isPassing(errno)) return {};
    std::unique_ptr<Socket> socket(new Socket(descriptor));
    char ip[INET_ADDRSTRLEN];
    inet_ntop(AF_INET, &caller.sin_addr, ip, sizeof ip);
    return Caller{std::move(socket), QString::fromLatin1(ip), ntohs(caller.sin_port)};
}

void Socket::endWithout(int seconds) {
    // The system repeats what isn't acknowledged, after ever longer pauses. The other side would hear nothing
    // for a while when it is back. Older systems don't know this option, nor do the headers.
    constexpr int TCP_RTO_MAX_MS = 44;
    // With 30 seconds, probes start after 10 s of quiet and follow every 10 s, and the limit is
    // 30,000 ms. With 1 or 2 seconds the division gives 0, which the system refuses as a pause,
    // hence the least of 1.
    int longestPause = 2000, ask = 1, pause = std::max(1, seconds / 3), milliseconds = seconds * 1000;
    setsockopt(m_descriptor, IPPROTO_TCP, TCP_RTO_MAX_MS, &longestPause, sizeof longestPause);
    setsockopt(m_descriptor, SOL_SOCKET, SO_KEEPALIVE, &ask, sizeof ask);
    setsockopt(m_descriptor, IPPROTO_TCP, TCP_KEEPIDLE, &pause, sizeof pause);
    setsockopt(m_descriptor, IPPROTO_TCP, TCP_KEEPINTVL, &pause, sizeof pause);
    setsockopt(m_descriptor, IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds, sizeof milliseconds);
}

void Socket::loseUnheard() {
    // Lingering for 0 seconds makes close() throw away what is still queued and reset the
    // connection.
    linger atOnce{1, 0};
    setsockopt(m_descriptor, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
}

static tcp_info infoOf(int descriptor) {
    tcp_info info{};
    socklen_t size = sizeof info;
    getsockopt(descriptor, IPPROTO_TCP, TCP_INFO, &info, &size);
    return info;
}

int Socket::silence() const {
    const tcp_info info = infoOf(m_descriptor);
    // The smaller one is the more recent: 400 ms since an acknowledgement and 120 ms since data
    // make 120.
    return static_cast<int>(std::min(info.tcpi_last_ack_recv, info.tcpi_last_data_recv));
}

// The time after which the system repeats something. It would tell that itself, but doubles it with each
// repetition, and a heartbeat may have been lost already.
int Socket::hearingTime() const {
    constexpr unsigned least = 200'000;  // µs
    const tcp_info info = infoOf(m_descriptor);
    // A round trip of 50,000 µs that varies by 10,000 gives 50,000 + 200,000, so 250 ms. A
    // variation of 80,000 outweighs the least: 50,000 + 320,000, so 370 ms.
    return static_cast<int>((info.tcpi_rtt + std::max(least, 4 * info.tcpi_rttvar)) / 1000);
}

qsizetype Socket::unheard() const {
    int bytes = 0;
    ioctl(m_descriptor, SIOCOUTQ, &bytes);
    return bytes;
}

qsizetype Socket::write(QByteArrayView bytes) {
    ssize_t count = send(m_descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
    if (count >= 0) return count;
    if (isPassing(errno)) return 0;
    throw SocketError(errno);
}

// n must be above 0, or the 0 that comes back looks as if the other side had closed.
std::optional<qsizetype> Socket::read(char* to, qsizetype n) {
    ssize_t count = recv(m_descriptor, to, n, MSG_DONTWAIT);
    if (count >= 0) return count;
    if (isPassing(errno)) return {};
    throw SocketError(errno);
}

Wake::Wake() : m_descriptor(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {}
Wake::~Wake() { close(m_descriptor); }
void Wake::call() { eventfd_write(m_descriptor, 1); }

void Wake::wait(std::span<Watch> watches, int milliseconds) {
    std::vector<pollfd> waits;
    for (const Watch& watch : watches) {
        auto events = static_cast<short>((watch.wantsRead ? POLLIN : 0) | (watch.wantsWrite ? POLLOUT : 0));
        // poll() skips a negative number, and the entry keeps both lists in step.
        waits.push_back({watch.socket ? watch.socket->m_descriptor : -1, events, 0});
    }
    waits.push_back({m_descriptor, POLLIN, 0});
    while (poll(waits.data(), waits.size(), milliseconds) < 0 && errno == EINTR) continue;

    for (size_t i = 0; i < watches.size(); ++i) {
        // Errors and hang-ups are reported even when nobody asked for them. Counting them as
        // readable sends the thread to read(), where they come to light.
        watches[i].isReadable = waits[i].revents & ~POLLOUT;
        watches[i].isWritable = waits[i].revents & POLLOUT;
    }
    // Reading sets the counter back to 0, so several calls end just one wait. A call() made before
    // the wait isn't lost.
    if (eventfd_t calls; waits.back().revents) eventfd_read(m_descriptor, &calls);
}
