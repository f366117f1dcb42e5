/*
 * Runs a connection's whole life on one thread: look-up, connect, then a loop that sends queued
 * frames and hands on the bodies that arrive. Other threads reach it through the frame queue and
 * the stop flag, and each of them calls the wake afterwards, so a waiting thread looks again.
 * Socket errors become an Ending, which is logged and leads to giving the socket up; a requested
 * stop returns normally. Either way the state becomes Ended last.
 */
#include "net/link/tcpconnection.h"

#include <QDeadlineTimer>

#include "core/logger.h"
#include "platform/network.h"
#include "platform/worker.h"

namespace {

// Thrown with the reason why a connection ends. Nothing is thrown when this side closes it.
struct Ending {
    QString why;
};

Ending failed(QStringView pattern, const SocketError& error) {
    return {format(pattern, error.text(), error.code)};
}

// Turns a SocketError into an Ending, the one exception that the thread's function catches.
// Anything else that left that function would terminate the program.
template <class Operation>
auto orEnd(QStringView pattern, Operation operation) {
    try {
        return operation();
    } catch (const SocketError& error) {
        throw failed(pattern, error);
    }
}

}  // namespace

TcpConnection::TcpConnection(const QString& host, int port, std::function<void(const QByteArray&)> receive)
    : m_receive(std::move(receive)) {
    m_thread = std::thread([this, host, port] {
        try {
            open(host, port);
            m_state = Open;
            serve();
            Logger::Log(u"ReceiveSocket: isStopReceive is true, exiting loop"_s);
        } catch (const Ending& ending) {
            Logger::LogError(ending.why);
            giveUp();
        }
        m_state = Ended;
    });
}

TcpConnection::~TcpConnection() {
    // The flag is set before the wake, or the thread could wake, see no reason to stop and wait
    // again while join blocks.
    isStopReceive = true;
    m_wake->call();
    m_thread.join();
}

void TcpConnection::giveUp() {
    if (m_socket) m_socket->loseUnheard();
}

void TcpConnection::send(const QByteArray& frame) {
    m_frames.add(frame);
    m_wake->call();
}

// The look-up runs on a worker: a name server may be silent for long, and closing must not wait for it.
QString TcpConnection::addressOf(const QString& host) {
    if (isIpv4Address(host)) return host;
    // The worker shares the result holder and the wake, so a look-up that outlasts this connection
    // still has somewhere to put its answer.
    auto lookup = std::make_shared<HandOver<HostAddresses>>();
    runWaitingWork([=, wake = m_wake] {
        lookup->add(lookUpHost(host));
        wake->call();
    });
    QDeadlineTimer deadline(patience);
    std::optional<HostAddresses> found;
    while (!found) {
        if (isStopReceive) return {};
        if (deadline.hasExpired()) throw Ending{u"Connect timeout."_s};
        m_wake->wait({}, static_cast<int>(deadline.remainingTime()));
        found = lookup->take();
    }
    if (found->ipv4().isEmpty()) throw Ending{format(u"Invalid server IP: {0}, ex: {1}", host, found->error)};
    return found->ipv4();
}

void TcpConnection::open(const QString& host, int port) {
    constexpr auto failure = u"EndConnect SocketException: {0}, ErrorCode: {1}";
    orEnd(failure, [this] { m_socket.emplace(); });
    QString ip = addressOf(host);
    // A stop during the look-up yields an empty address, which must not reach connect.
    if (isStopReceive) return;
    // When connect doesn't finish at once, readiness alone doesn't mean success: the socket's
    // pending error tells how the attempt ended.
    if (!orEnd(failure, [&] { return m_socket->connect(ip, port); })) {
        Watch answer = wait(true, patience);
        if (isStopReceive) return;
        if (!answer.isReadable && !answer.isWritable) throw Ending{u"Connect timeout."_s};
        if (int error = m_socket->takeError()) throw failed(failure, SocketError(error));
    }
    Logger::Log(u"Connect succeeded."_s);
}

void TcpConnection::serve() {
    std::optional<QByteArray> frame;
    QByteArrayView unsent;
    QDeadlineTimer deadline(QDeadlineTimer::Forever);
    for (;;) {
        // The next frame is taken only when the last is written out, because unsent is a view into
        // frame. The deadline starts here and partial writes don't extend it.
        if (unsent.isEmpty() && (frame = m_frames.take())) {
            Logger::Log(format(u"SocketError errorCode:{0}", m_socket->takeError()));
            unsent = *frame;
            deadline.setRemainingTime(patience);
        }
        // The queue was asked just before, so a stop still lets waiting frames out while the
        // socket takes them.
        if (isStopReceive && unsent.isEmpty()) return;

        Watch found = wait(!unsent.isEmpty(), isStopReceive ? 0 : static_cast<int>(deadline.remainingTime()));
        if (found.isWritable) {
            // Of 10000 bytes a write may take 4096; the other 5904 stay in unsent for the next
            // round.
            unsent = unsent.sliced(orEnd(u"SendCallback: SocketException when EndSend: {0}, ErrorCode:{1}",
                                         [&] { return m_socket->write(unsent); }));
            if (unsent.isEmpty()) {
                Logger::Log(format(u"SendCallback: send success, bytesSent={0}", frame->size()));
                deadline = QDeadlineTimer(QDeadlineTimer::Forever);
            }
        } else if (isStopReceive) {
            return;
        } else if (deadline.hasExpired()) {
            throw Ending{u"asyncSend.AsyncWaitHandle.WaitOne success==false closed"_s};
        }
        if (found.isReadable) read();
    }
}

void TcpConnection::read() {
    char bytes[4096];
    auto count = orEnd(u"SocketException in ReceiveSocket: {0}, ErrorCode: {1}",
                       [&] { return m_socket->read(bytes, sizeof bytes); });
    if (!count) return;
    if (*count == 0) throw Ending{u"ReceiveSocket: Received 0 bytes, connection closed by peer"_s};
    mDataHolder.PushData(bytes, *count);
    // One read may complete several bodies or none, so this goes on until no finished body is
    // left.
    for (; mDataHolder.IsFinished(); mDataHolder.RemoveFromHead()) m_receive(mDataHolder.mRecvData);
    if (mDataHolder.isBroken()) throw Ending{u"ReceiveSocket: the stream has lost its place"_s};
}

Watch TcpConnection::wait(bool wantsWrite, int milliseconds) {
    Watch watch{&*m_socket, true, wantsWrite};
    m_wake->wait({&watch, 1}, milliseconds);
    return watch;
}
