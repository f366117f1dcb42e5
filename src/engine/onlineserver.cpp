#include "engine/onlineserver.h"

#include <algorithm>

#include "core/overlays/dialogs.h"
#include "core/versionconfig.h"
#include "engine/runends.h"
#include "localdb/handlers/answering.h"
#include "net/link/netsockethelper.h"
#include "net/link/networkquality.h"
#include "net/link/sockethelper.h"
#include "net/netconfig.h"
#include "net/requestkinds.h"

namespace {

// The requests that are answered here.
struct LocalRequest {
    int protocol;
    bool upload;  // it changes clinical results: the server gets it too
};
constexpr LocalRequest localRequests[] = {
    {cmd_peoplenextcheckarg_req, false}, {cmd_peoplecheckmsgup_req, true}, {cmd_peoplecheckid_req, false},
    {cmd_peopletraininginfo_req, false}, {cmd_peopletrainlist_req, false}, {cmd_peoplecheckend_req, true},
    {cmd_peopletrainup_req, true},       {cmd_peopleendtrain_req, true},
};

const LocalRequest* localRequest(int protocol) {
    auto* found = std::ranges::find(localRequests, protocol, &LocalRequest::protocol);
    return found == std::end(localRequests) ? nullptr : found;
}

}  // namespace

OnlineServer& OnlineServer::Instance() {
    static auto& instance = *new OnlineServer;
    return instance;
}

bool OnlineServer::IsNeedCacheUSendReq(int protocol) {
    auto* local = localRequest(protocol);
    return local && local->upload;
}

void OnlineServer::Init(std::function<void()> callback) {
    NetworkQualityMonitor::Instance()
        .Init(VersionCtr::OutVersionConfig.Url)
        .OnNetworkQualityChanged.append({this, &OnlineServer::OnNetworkQualityChanged});
    Helper.Init(std::move(callback), false, true);
}

bool OnlineServer::isAnsweredHere(const TcpRequest& request) const {
    return localRequest(request.GetProtocol()) && request.Sign != NetConfig::SEND_TO_SERVER_SIGN;
}

void OnlineServer::SendMessage(const std::shared_ptr<TcpRequest>& request, const QByteArray& frame) {
    int protocol = request->GetProtocol();
    if (!isAnsweredHere(*request)) {
        if (isLastingChange(protocol)) AddCacheReq(*request);  // the tablet may end before it is overdue
        return NetSocketHelper::GetInstance().SendMessage(frame);
    }
    auto receive = [](const QByteArray& body) { SocketHelper::Instance().AddToReceiveQueue(body); };
    OfflineResp resp{request, Helper, Error::AnsweredHere, receive};
    if (IsNeedCacheUSendReq(protocol)) resp.around = AddCacheDelayUSendReq(*request);
    if (!answerOffline(*this, resp))
        Logger::LogError(format(u"no register protocol : {0}!please reg to RegisterResp.", protocol));
}

bool OnlineServer::InvokeCmd(const Resp& message) {
    if (message.isLocal() || !IsNeedCacheUSendReq(message.type->answers)) return true;
    Logger::Log(
        u"接收到来自服务端的IsNeedCacheUSendReq中的数据，不需要执行Rigist，因为这个纯属同步给服务端。相关的Rigist已经在本地被执行好了。"_s);
    afterUpload(message);
    return false;
}

void OnlineServer::OnNetworkQualityChanged(const NetworkQualityInfo& info) {
    auto show = [&](QStringView text) {
        CommonTools::NetWarnTipShow(format(text, qRound(info.latency), qRound(info.jitter)), info);
    };
    switch (info.warningLevel) {
        case NetworkWarningLevel::None:
        case NetworkWarningLevel::Yellow:
            if (!NetSocketHelper::GetInstance().isWarning()) CommonTools::NetWarnTipHide();
            break;
        case NetworkWarningLevel::Orange: show(u"网络出现较大波动，请注意(延迟:{0},抖动:{1})"); break;
        case NetworkWarningLevel::Red: show(u"网络连接不稳定，存在断开风险(延迟:{0},抖动:{1})"); break;
        case NetworkWarningLevel::ReConnect: break;
    }
}
