/*
 * Runs one TCP connection on a thread of its own: it connects, then sends queued frames and
 * receives until it is stopped or fails. Other threads only queue frames under m_lock or set the
 * stop flag, and wake the thread through an eventfd that it polls together with the socket.
 * Failures are thrown as an Ending, logged at the top of the thread, and leave the state at Ended.
 * Received frames go to the callback on this same thread.
 */
#include "net/tcpconnection.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <QDeadlineTimer>

#include "core/logger.h"

namespace {

// Why a connection ended. Who closes it needs no reason.
struct Ending {
    QString why;
};

Ending failed(QStringView pattern) {
    // Copied first, because the calls that build the text may change errno.
    int error = errno;
    return {format(pattern, qt_error_string(error), error)};
}

}  // namespace

TcpConnection::TcpConnection(const QString& ip, int port, std::function<void(const QByteArray&)> receive)
    : m_receive(std::move(receive)), m_wake(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {
    // Started in the body, when the callback and the eventfd it uses are already set.
    m_thread = std::thread([this, ip, port] {
        try {
            open(ip, port);
            m_state = Open;
            serve();
            Logger::Log(u"ReceiveSocket: isStopReceive is true, exiting loop"_s);
        } catch (const Ending& ending) {
            Logger::LogError(ending.why);
        }
        m_state = Ended;
    });
}

TcpConnection::~TcpConnection() {
    // The flag comes before the wake-up, so that the woken thread sees it. The descriptors are
    // closed only after the join, as the thread uses them until then.
    isStopReceive = true;
    eventfd_write(m_wake, 1);
    m_thread.join();
    if (m_socket >= 0) {
        shutdown(m_socket, SHUT_RDWR);
        close(m_socket);
    }
    close(m_wake);
}

void TcpConnection::send(const QByteArray& frame) {
    {
        std::lock_guard guard(m_lock);
        m_frames.push_back(frame);
    }
    // After the queueing: a thread woken earlier could find no frame and go back to sleep.
    eventfd_write(m_wake, 1);
}

void TcpConnection::open(const QString& ip, int port) {
    sockaddr_in server{};
    server.sin_family = AF_INET;
    server.sin_port = htons(static_cast<quint16>(port));
    if (inet_pton(AF_INET, ip.toLatin1(), &server.sin_addr) != 1)
        throw Ending{u"Invalid server IP: "_s + ip + u", ex: An invalid IP address was specified."_s};

    m_socket = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    int atOnce = 1;  // small frames don't wait for the answer to the one before
    setsockopt(m_socket, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
    // connect leaves errno alone when it succeeds, so an old value would look like a failure.
    errno = 0;
    connect(m_socket, reinterpret_cast<sockaddr*>(&server), sizeof server);
    if (errno == EINPROGRESS) {
        bool answered = wait(POLLOUT, patience);
        if (isStopReceive) return;
        if (!answered) throw Ending{u"Connect timeout."_s};
        // A connect that ends in the background reports its result through the socket, not through
        // errno.
        errno = takeError();
    }
    if (errno) throw failed(u"EndConnect SocketException: {0}, ErrorCode: {1}");
    Logger::Log(u"Connect succeeded."_s);
}

int TcpConnection::takeError() const {
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(m_socket, SOL_SOCKET, SO_ERROR, &error, &size);
    return error;
}

void TcpConnection::serve() {
    QByteArray frame;
    QByteArrayView unsent;
    QDeadlineTimer deadline(QDeadlineTimer::Forever);
    for (;;) {
        // The next frame is taken only when the last is out, because unsent points into frame. The
        // deadline covers a whole frame, however many writes it needs.
        if (unsent.isEmpty() && takeFrame(frame)) {
            Logger::Log(format(u"SocketError errorCode:{0}", takeError()));
            unsent = frame;
            deadline.setRemainingTime(patience);
        }
        if (isStopReceive && unsent.isEmpty()) return;

        short events = unsent.isEmpty() ? POLLIN : POLLIN | POLLOUT;
        // A deadline of Forever gives -1, with which poll waits without limit. After a stop the
        // wait is 0, so queued frames still go out only as long as the socket takes them at once.
        short ready = wait(events, isStopReceive ? 0 : static_cast<int>(deadline.remainingTime()));
        if (ready & POLLOUT) {
            unsent = unsent.sliced(write(unsent));
            if (unsent.isEmpty()) {
                Logger::Log(format(u"SendCallback: send success, bytesSent={0}", frame.size()));
                deadline = QDeadlineTimer(QDeadlineTimer::Forever);
            }
        } else if (isStopReceive) {
            return;
        } else if (deadline.hasExpired()) {
            throw Ending{u"asyncSend.AsyncWaitHandle.WaitOne success==false closed"_s};
        }
        // Errors and hang-ups count as well as data: recv then tells what happened.
        if (ready & ~POLLOUT) read();
    }
}

bool TcpConnection::takeFrame(QByteArray& frame) {
    std::lock_guard guard(m_lock);
    if (m_frames.empty()) return false;
    frame = std::move(m_frames.front());
    m_frames.pop_front();
    return true;
}

qsizetype TcpConnection::write(QByteArrayView bytes) {
    // MSG_NOSIGNAL turns a write to a closed connection into an error instead of a SIGPIPE, which
    // would end the process.
    ssize_t count = ::send(m_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (count >= 0) return count;
    // Nothing was written; serve keeps the bytes and polls again.
    if (errno == EAGAIN || errno == EINTR) return 0;
    throw failed(u"SendCallback: SocketException when EndSend: {0}, ErrorCode:{1}");
}

void TcpConnection::read() {
    char bytes[4096];
    ssize_t count = recv(m_socket, bytes, sizeof bytes, 0);
    if (count == 0) throw Ending{u"ReceiveSocket: Received 0 bytes, connection closed by peer"_s};
    if (count < 0) {
        if (errno == EAGAIN || errno == EINTR) return;
        throw failed(u"SocketException in ReceiveSocket: {0}, ErrorCode: {1}");
    }
    mDataHolder.PushData(bytes, count);
    // One read may complete several frames or none.
    for (; mDataHolder.IsFinished(); mDataHolder.RemoveFromHead()) m_receive(mDataHolder.mRecvData);
    if (mDataHolder.isBroken()) throw Ending{u"ReceiveSocket: the stream has lost its place"_s};
}

// Returns the socket's events, and 0 when the time ran out or only a wake-up came.
short TcpConnection::wait(short events, int milliseconds) {
    pollfd waits[] = {{m_socket, events, 0}, {m_wake, POLLIN, 0}};
    int ready;
    do ready = poll(waits, 2, milliseconds);
    while (ready < 0 && errno == EINTR);
    eventfd_t calls;
    // Resets the eventfd's counter; otherwise each later poll would return at once.
    if (waits[1].revents) eventfd_read(m_wake, &calls);
    return waits[0].revents;
}
