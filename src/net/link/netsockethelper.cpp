/*
 * Keeps one connection to the clinic server open and logged in. OnUpdate polls the socket; when it
 * opens, the waiting callers are called, among them logIn after a reconnect. OnLoggedIn then lets
 * the kept requests out before new ones. Lost links, failed attempts and overdue requests lead
 * back to ReConnectAndLogin, at once or through the pause in retryLater. m_isOpen is what the last
 * poll noticed and may lag behind the socket, while m_awaitsLogin holds back the requests that
 * need a login.
 */
#include "net/link/netsockethelper.h"

#include "core/gametool.h"
#include "core/overlays/dialogs.h"
#include "core/versionconfig.h"
#include "net/link/clientserverproxy.h"
#include "net/link/inbox.h"
#include "net/link/operatorlink.h"
#include "net/link/tcpconnection.h"
#include "net/protomanager.h"
#include "net/requestkinds.h"
#include "net/trace.h"

static double now() { return Frames::instance().time(); }

bool NetSocketHelper::holds() const { return now() - m_openSince >= 1; }

NetSocketHelper::NetSocketHelper() {
    GlobalFunction::GTimer.AddUpdateHandler({this, &NetSocketHelper::OnUpdate});
}

NetSocketHelper::~NetSocketHelper() = default;

void NetSocketHelper::Connect(const QString& serverIp, int serverPort, const ConnectCallback& onConnected,
                              const ConnectCallback& onFailed) {
    Logger::Log(format(u"Connect serverIp:{0},serverPort:{1}", serverIp, serverPort));
    if (isConnect()) {
        Logger::Log(u"Connect Had isConnect return"_s);
        onConnected();
        return;
    }
    Caller caller{onConnected, onFailed};
    // Whoever asks during an attempt joins it, and the same pair of callbacks is kept once.
    if (!m_callers.contains(caller)) m_callers.append(caller);
    if (mSocket && !m_isOpen) return;

    mSocket.reset();
    m_isOpen = false;
    // The event queues behind the bodies of the old link. m_read therefore reaches the new number
    // only when those have been taken, and until then OnLoggedIn can tell that a reply is an old
    // one.
    Inbox::instance().addEvent([this, next = ++m_connection] {
        ProtoManager::Instance().dropServerPages();
        m_read = next;
    });
    mSocket = std::make_unique<TcpConnection>(serverIp, serverPort,
                                              [](const QByteArray& body) { Inbox::instance().add(body); });
}

// m_isOpen is tested first because without it there may be no socket. The socket's own state shows
// an end that no poll has noticed yet.
bool NetSocketHelper::isConnect() const { return m_isOpen && mSocket->state() == TcpConnection::Open; }

void NetSocketHelper::Closed() {
    Logger::Log(u"Closed: Setting isStopReceive = true"_s);
    if (m_pause) m_pause->Cancel();
    m_pause = nullptr;
    // Callers still waiting are dropped without either callback.
    m_callers.clear();
    m_isOpen = false;
    mSocket.reset();
    Logger::Log(u"Socket closed successfully"_s);
}

bool NetSocketHelper::OnUpdate(float) {
    followConnection();
    CheckReqDelayState();
    return false;
}

void NetSocketHelper::CheckReqDelayState() {
    if (m_isOpen && isLoginOverdue(m_openSince) && !operatorLink.hasNobody()) {
        ++mErroReConnectCount;
        return ReConnectAndLogin();
    }
    auto request = takeOverdue(m_isOpen ? m_openSince : 0);  // the time before this link doesn't count
    if (!request) return;
    Logger::LogError(format(u"CheckReqDelayState Error protocol:{0} no back", request->GetProtocol()));
    // Handed over before the reconnect, which doesn't send the request again by itself.
    ClientServerProxy::Current().AddCacheReq(*request);
    if (operatorLink.hasNobody()) {
        if (m_awaitsLogin && needsLogin(request->GetProtocol())) return;  // it waits for the next operator
    } else if (m_isOpen && CommonTools::isDialogOpen()) {
        sendCommand(PanelEvents::PANEL_TIP_CLOSE);
    }
    Logger::Log(format(u"ReConnectAndLogin 3 mErroCount:{0}", ++mErroCount));
    ReConnectAndLogin();
}

void NetSocketHelper::followConnection() {
    if (!mSocket) return;
    auto state = mSocket->state();
    if (state == TcpConnection::Open && !m_isOpen) {
        // Set before the callers are answered: logIn sends from there, and SendMessage would
        // otherwise find no connection.
        m_isOpen = true;
        m_openSince = now();
        answer(&Caller::onConnected);
    } else if (state == TcpConnection::Open && mErroReConnectCount > 0 && holds() && !awaitsLoginReply()) {
        // A link that has merely opened doesn't end the count. It must have held for a second with
        // no login reply outstanding, or a server that accepts and soon closes would start the
        // count afresh each time.
        mErroReConnectCount = 0;
        CommonTools::NetWarnTipHide();
    } else if (state == TcpConnection::Ended) {
        // Released first, since both branches may lead to Connect, which would take the ended
        // socket for an attempt under way. An end after opening is a lost link; one before it is a
        // failed attempt.
        mSocket.reset();
        if (std::exchange(m_isOpen, false))
            HandleDisconnect();
        else
            answer(&Caller::onFailed);
    }
}

void NetSocketHelper::answer(ConnectCallback Caller::*which) {
    // Emptied before the calls, so a callback that connects again joins a new list and not the one
    // being run.
    const auto callers = std::exchange(m_callers, {});
    for (const Caller& caller : callers) (caller.*which)();
}

void NetSocketHelper::HandleDisconnect() {
    Logger::Log(u"HandleDisconnect: Connection disconnected, preparing for reconnection"_s);
    awaitLogin();
    // Otherwise the tablet would connect without a pause to a server that closes every connection at once.
    if (!holds()) return retryLater();
    Logger::Log(u"HandleDisconnect: Reconnecting on main thread"_s);
    ReConnectAndLogin();
}

void NetSocketHelper::ReConnectAndLogin() {
    Logger::Log(u"ReConnectAndLogin"_s);
    // The timer of retryLater comes back here, unless a link is open by then.
    if (m_pause) return;
    awaitLogin();
    // An attempt still under way is left alone, and Connect below joins it.
    if (m_isOpen) {
        mSocket->giveUp();
        Closed();
    }
    // With no operator there is nothing to log in with, so no new link is opened here.
    if (operatorLink.hasNobody()) {
        if (isWarning()) CommonTools::NetWarnTipHide();
        mErroReConnectCount = 0;
        return;
    }
    if (isWarning())
        CommonTools::NetWarnTipShow(mErroReConnectCount < 8 ? u"网络有点波动，正在尝试恢复连接…"_s
                                                            : u"网络连接较弱，正在持续尝试连接…"_s);
    const auto& server = VersionCtr::OutVersionConfig.Config;
    Connect(server.Host, server.Port, {this, &NetSocketHelper::logIn}, {this, &NetSocketHelper::retryLater});
}

void NetSocketHelper::logIn() {
    auto [account, password] = operatorLink.login();
    // The password may have been forgotten while the link was opening. The link then stays open
    // without a login.
    if (password.isEmpty()) return;
    auto request = NewRequest<REQ_cmd_login_req>(account, password, Tool::GetDeviceInfo());
    m_ownLogin = request->TcpIndex;
    request->Send();
}

// The operator may leave while the link's own login is under way. Its reply must not bring him
// back in.
bool NetSocketHelper::isOutdated(const Resp& loginReply) const {
    return isOwnLogin(loginReply) && operatorLink.hasNobody();
}

void NetSocketHelper::awaitLogin() {
    m_awaitsLogin = true;
    // A catchUp left running from the last login would clear m_awaitsLogin and let requests out
    // ahead of the next one.
    if (m_catchingUp) m_catchingUp->stop();
}

void NetSocketHelper::OnLoggedIn() {
    // The login may have been that of a lost link. If anything reached the server over the next one before
    // its own login, the server would ask for one, and the operator would lose his screen.
    const bool isOfThisLink = isConnect() && m_read == m_connection;
    // When link 3 has replaced link 2, a reply from link 2 is read while m_read is still 2 and is
    // ignored.
    if (m_connection && !isOfThisLink) return;  // a tablet without a clinic server has no link
    awaitLogin();
    m_catchingUp = start(*this, catchUp());
}

// New requests go out after the kept ones: an old change must not undo a newer one.
Routine NetSocketHelper::catchUp() {
    // m_awaitsLogin stays set during this wait, so SendMessage holds back newer requests until the
    // kept ones are with the link.
    co_await ClientServerProxy::Current().SendCacheReq();
    m_awaitsLogin = false;
    DealCacheRequest();
}

void NetSocketHelper::retryLater() {
    ++mErroReConnectCount;
    Logger::Log(format(u"mErroReConnectCount:{0}", mErroReConnectCount));
    if (m_pause) return;
    m_pause = GlobalFunction::GTimer.SetTimeout(
        [this](auto) {
            // Cleared first, because ReConnectAndLogin does nothing while a pause is set.
            m_pause = nullptr;
            Logger::Log(u"ReConnectAndLogin 1"_s);
            if (!isConnect()) ReConnectAndLogin();
        },
        1);
}

void NetSocketHelper::SendMessage(const QByteArray& frame) {
    if (frame.isEmpty()) return Logger::LogError(u"SendMessage data==null || data.Length <= 0"_s);
    int protocol = protocolOf(frame);
    // From here until the login is answered, requests that need one wait, even if an earlier login
    // had succeeded on this link.
    if (protocol == cmd_login_req) awaitLogin();
    if (isConnect() && m_awaitsLogin && needsLogin(protocol))
        return Logger::Log(format(u"SendMessage {0} waits for the login", protocol));
    // Frames whose record holds a secret stay out of the log.
    if (!messageType(protocol)->record()->hasSecret()) Logger::Log(u"==>"_s + hexText(frame));
    if (isConnect()) return mSocket->send(frame);
    Logger::LogError(
        u"SendMessage isConnect==false return not send data。 before ClosedWithReConnect SendMessage"_s);
    if (m_isOpen) return;  // the link has just ended: the next look at it decides when to connect again
    Logger::Log(u"ReConnectAndLogin 5"_s);
    ReConnectAndLogin();
}
