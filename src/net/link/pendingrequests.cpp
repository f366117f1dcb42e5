// The requests that wait for an answer of the clinic server.

#include "core/events.h"
#include "core/gametool.h"
#include "core/panelmanager.h"
#include "net/link/clientserverproxy.h"
#include "net/link/netsockethelper.h"
#include "net/netconfig.h"

static constexpr int mostRepeats = 3;

static quint32 keyOf(const TcpRequest& request) {
    return GameTool::CombineUshortToInt(request.GetProtocol(), request.TcpIndex);
}

void NetSocketHelper::AddReqDelayTm(const std::shared_ptr<TcpRequest>& request) {
    double now = Frames::instance().time();
    if (request->GetProtocol() == cmd_login_req) {
        m_loginSince = now;
        return Logger::Log(u"cmd_login_req don't need add to delay tm"_s);
    }
    quint32 key = keyOf(*request);
    // An upload that the server never answers isn't worth a new link each time: it comes again anyway.
    if (mReqCacheRepeatSendTimesDict.value(key) > mostRepeats) return;
    auto known = find(key);
    if (known != m_pending.end()) {
        if (known->since) return;
        m_pending.erase(known);
    }
    m_pending.push_back({key, request, now});
}

void NetSocketHelper::RemoveReqDelayTm(quint16 protocol, quint16 tcpIndex, quint16 code) {
    Logger::Log(format(u"RemoveReqDelayTm protocol:{0},needDelRepeatSend:{1}", protocol, true));
    if (protocol == cmd_login_req) return Logger::Log(u"cmd_login_req don't need add to delay tm"_s);
    GetCacheRequestAndRemove(protocol, tcpIndex);
    ClientServerProxy::Current().DealCache(protocol, tcpIndex, code);
}

std::shared_ptr<TcpRequest> NetSocketHelper::GetCacheRequestAndRemove(quint16 protocol, quint16 tcpIndex) {
    quint32 key = GameTool::CombineUshortToInt(protocol, tcpIndex);
    mReqCacheRepeatSendTimesDict.remove(key);
    auto pending = find(key);
    if (pending == m_pending.end()) return nullptr;
    auto request = pending->request;
    m_pending.erase(pending);
    return request;
}

void NetSocketHelper::CheckReqDelayState() {
    auto oldest =
        std::find_if(m_pending.begin(), m_pending.end(), [](auto& request) { return request.since; });
    if (oldest == m_pending.end()) return;
    // A new link and a login get their own time: the login sends the request again.
    double begin = std::max(*oldest->since, m_loginSince);
    if (m_isOpen) begin = std::max(begin, m_openSince);
    if (Frames::instance().time() - begin < REQ_ERRO_OVER_TIME + 1) return;

    Logger::LogError(
        format(u"CheckReqDelayState Error protocol:{0} no back", oldest->request->GetProtocol()));
    if (UIPanelManager::IsOpen(UI_PANEL_NAME::PANEL_TIP_VIEW)) sendCommand(PanelEvents::PANEL_TIP_CLOSE);
    oldest->since.reset();
    ClientServerProxy::Current().AddCacheReq(*oldest->request);
    Logger::Log(format(u"ReConnectAndLogin 3 mErroCount:{0}", ++mErroCount));
    ReConnectAndLogin();
}

void NetSocketHelper::DealCacheRequest() {
    auto& server = ClientServerProxy::Current();
    const auto pending = std::exchange(m_pending, {});
    Logger::Log(format(u"DealCacheRequest mReqCacheDict:{0}", pending.size()));
    if (pending.empty()) server.SendCacheReq();

    for (const auto& [key, request, since] : pending) {
        Logger::Log(
            format(u"DealCacheRequest protocol:{0} tcpIndex:{1}", request->GetProtocol(), request->TcpIndex));
        NetConfig::numberBehind(request->TcpIndex);
        if (since > m_loginSince || (since && server.isAnsweredHere(*request))) {
            m_pending.push_back({key, request, since});  // its answer is on the way
            continue;
        }
        int repeats = ++mReqCacheRepeatSendTimesDict[key];
        if (server.willUpload(*request)) continue;
        if (repeats <= mostRepeats) {
            request->Send();
        } else {
            mReqCacheRepeatSendTimesDict.remove(key);
            Logger::LogError(format(u"tcpProtocol:{0},已经重发过3次了，不重发了", request->GetProtocol()));
        }
    }
    server.SendCacheDelayUSendReq(0);
}
