#pragma once

#include "core/singleton.h"
#include "core/timer.h"
#include "net/request.h"
#include "net/resp.h"

class TcpConnection;

// The link to the clinic server, and the requests that wait for an answer. A lost link comes back by itself:
// it logs the operator in again, which sends the waiting requests once more.
//
// Nothing here waits for the network. The connection has a thread of its own, and is looked at once a frame.
class NetSocketHelper : public VQSingleton<NetSocketHelper> {
public:
    using ConnectCallback = Handler<void()>;

    static constexpr int REQ_ERRO_OVER_TIME = 10;  // whole seconds without an answer that are still all right

    static NetSocketHelper& GetInstance() { return Instance(); }
    NetSocketHelper();
    ~NetSocketHelper() override;

    // One of the two is called in a later frame; on an open link onConnected at once. Who asks during an
    // attempt joins it.
    void Connect(const QString& serverIp, int serverPort, const ConnectCallback& onConnected,
                 const ConnectCallback& onFailed);
    bool isConnect() const;
    void SendMessage(const QByteArray& frame);
    void ReConnectAndLogin();
    void Closed();
    bool isOutdated(const Resp& loginReply) const;  // a login that the link made for who has left since
    bool isWarning() const { return mErroReConnectCount > 1; }  // the operator sees that the link is gone

    void AddReqDelayTm(const std::shared_ptr<TcpRequest>& request);
    void RemoveReqDelayTm(quint16 protocol, quint16 tcpIndex, quint16 code);  // answered, with this code
    std::shared_ptr<TcpRequest> GetCacheRequestAndRemove(quint16 protocol, quint16 tcpIndex);
    void DealCacheRequest();  // after a login

private:
    struct Caller {
        ConnectCallback onConnected;
        ConnectCallback onFailed;
        friend bool operator==(const Caller&, const Caller&) = default;
    };
    struct Pending {
        quint32 key;
        std::shared_ptr<TcpRequest> request;
        std::optional<double> since;  // frame time; none: it has waited too long already
    };

    bool OnUpdate(float);
    void followConnection();
    bool holds() const;  // the open connection, long enough to rely on it
    void answer(ConnectCallback Caller::*which);
    void HandleDisconnect();
    void logIn();
    void retryLater();
    void CheckReqDelayState();
    auto find(quint32 key) {
        return std::find_if(m_pending.begin(), m_pending.end(), [key](auto& p) { return p.key == key; });
    }

    std::unique_ptr<TcpConnection> mSocket;
    bool m_isOpen = false;                 // and its callers know
    double m_openSince = 0;                // frame time
    QList<Caller> m_callers;               // of the running attempt
    std::shared_ptr<TimeoutInfo> m_pause;  // until the next attempt
    int mErroReConnectCount = 0;           // attempts that failed since the last success
    std::optional<quint16> m_ownLogin;     // index of the last login that the link made

    std::vector<Pending> m_pending;  // in the order in which they were sent
    QHash<quint32, int> mReqCacheRepeatSendTimesDict;
    double m_loginSince = 0;  // frame time at which the last login was sent
    int mErroCount = 0;
};
