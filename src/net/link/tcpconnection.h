#pragma once

#include <QByteArray>
#include <QString>
#include <atomic>
#include <functional>
#include <thread>

#include "net/dataholder.h"
#include "net/link/handover.h"
#include "platform/socket.h"

// One TCP connection from the first attempt to its end, on a thread of its own: whoever uses it never waits.
// It doesn't tell when its state changes; look at it once a frame.
class TcpConnection {
public:
    enum State { Opening, Open, Ended };

    // The bodies that arrive are given to the function, on the connection's thread.
    TcpConnection(const QString& host, int port, std::function<void(const QByteArray&)> receive);
    // Writes what the network takes at once, then closes. The system goes on sending that for minutes, but
    // not when the connection was given up or has failed.
    ~TcpConnection();

    State state() const { return m_state; }
    void send(const QByteArray& frame);
    // Before its end, when another connection follows. A login that arrived after that one's would push the
    // operator off.
    void giveUp();

private:
    static constexpr int patience = 5000;  // ms, for the attempt and for each frame

    void open(const QString& host, int port);
    QString addressOf(const QString& host);
    void serve();
    void read();
    Watch wait(bool wantsWrite, int milliseconds);

    const std::function<void(const QByteArray&)> m_receive;
    DataHolder mDataHolder;
    std::atomic<State> m_state = Opening;
    std::atomic<bool> isStopReceive = false;
    std::optional<Socket> m_socket;
    const std::shared_ptr<Wake> m_wake = std::make_shared<Wake>();
    HandOver<QByteArray> m_frames;

    std::thread m_thread;  // last: it uses the others
};
