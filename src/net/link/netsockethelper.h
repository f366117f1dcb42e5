#pragma once

#include "core/singleton.h"
#include "core/timer.h"
#include "net/link/pendingrequests.h"
#include "platform/routine.h"

class TcpConnection;

// The link to the clinic server. A lost link comes back by itself: it logs the operator in again, which sends
// the waiting requests once more. Requests that need a login wait until one is accepted. After a logout the
// link serves on as long as it lasts, and then only a screen opens it again.
//
// Nothing here waits for the network. The connection has a thread of its own, and is looked at once a frame.
class NetSocketHelper : public VQSingleton<NetSocketHelper>, public PendingRequests {
public:
    using ConnectCallback = Handler<void()>;

    static NetSocketHelper& GetInstance() { return Instance(); }
    NetSocketHelper();
    ~NetSocketHelper() override;

    // One of the two is called in a later frame. When the link is open already, onConnected is called at
    // once. A call during an attempt joins that attempt.
    void Connect(const QString& serverIp, int serverPort, const ConnectCallback& onConnected,
                 const ConnectCallback& onFailed);
    bool isConnect() const;
    bool isLoggedIn() const { return isConnect() && !m_awaitsLogin; }
    void SendMessage(const QByteArray& frame);
    void ReConnectAndLogin();
    void Closed();
    bool isWarning() const { return mErroReConnectCount > 1; }  // the operator sees that the link is gone

    // Is this the reply to a login that the link made by itself? It is outdated when its operator has left.
    bool isOwnLogin(const Resp& loginReply) const { return loginReply.Index == m_ownLogin; }
    bool isOutdated(const Resp& loginReply) const;
    void OnLoggedIn();

private:
    struct Caller {
        ConnectCallback onConnected;
        ConnectCallback onFailed;
        friend bool operator==(const Caller&, const Caller&) = default;
    };

    bool OnUpdate(float);
    void followConnection();
    bool holds() const;  // has the connection been open long enough to rely on it?
    void answer(ConnectCallback Caller::*which);
    void HandleDisconnect();
    void logIn();
    void awaitLogin();
    Routine catchUp();
    void retryLater();
    void CheckReqDelayState();

    std::unique_ptr<TcpConnection> mSocket;
    bool m_isOpen = false;                 // the connection is open, and its callers know
    double m_openSince = 0;                // frame time
    int m_connection = 0, m_read = 0;      // numbers of the latest one, and of the one that is being read
    QList<Caller> m_callers;               // of the running attempt
    std::shared_ptr<TimeoutInfo> m_pause;  // until the next attempt
    int mErroReConnectCount = 0;           // attempts that failed since the last success
    std::optional<quint16> m_ownLogin;     // index of the last login that the link made
    bool m_awaitsLogin = false;
    std::shared_ptr<Run> m_catchingUp;
    int mErroCount = 0;
};
