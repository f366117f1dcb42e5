/*
 * Decides which requests the local database answers and which go to the clinic server, and whether
 * a reply still has to reach the tablet's handlers. SendMessage asks isAnsweredHere first. A
 * request that has to go out is noted if it is a lasting change, may be held back until it is
 * completed, and otherwise goes to the socket. On the way back, InvokeCmd lets the server's reply
 * to a result settle the upload only. Init starts the watch over the link's quality and opens the
 * database.
 */
#include "engine/onlineserver.h"

#include "core/overlays/dialogs.h"
#include "core/versionconfig.h"
#include "engine/runends.h"
#include "net/link/netsockethelper.h"
#include "net/link/networkquality.h"
#include "net/messages/account.h"
#include "net/netconfig.h"
#include "net/requestkinds.h"
#include "patients/usermanager.h"

// The instance is never deleted, so coroutines and callbacks that still refer to it at exit don't
// meet a destroyed object.
OnlineServer& OnlineServer::Instance() {
    static auto& instance = *new OnlineServer;
    return instance;
}

void OnlineServer::Init(std::function<void()> callback) {
    NetworkQualityMonitor::Instance()
        .Init(VersionCtr::OutVersionConfig.Url)
        .OnNetworkQualityChanged.append({this, &OnlineServer::OnNetworkQualityChanged});
    start(*this, open(std::move(callback)));
}

bool OnlineServer::isReachable() const { return NetSocketHelper::GetInstance().isLoggedIn(); }

// A request with SEND_TO_SERVER_SIGN must pass before the protocol is looked at: as a result it
// would otherwise be answered here again and never reach the server.
bool OnlineServer::isAnsweredHere(const TcpRequest& request) const {
    if (request.Sign == NetConfig::SEND_TO_SERVER_SIGN) return false;
    switch (int protocol = request.GetProtocol()) {
        case cmd_peoplenextcheckarg_req:
        case cmd_peoplecheckid_req:
        case cmd_peopletraininginfo_req:
        case cmd_peopletrainlist_req: return true;
        // The server answers no question in another operator's name, but the tablet's database does.
        case cmd_peopleinfo_req:
        case cmd_peopletraininfo_req:
        case cmd_peopletrainoldinfo_req:
        case cmd_peoplechecking_req: {
            // Say operator 7 began the patient's last work and 9 is logged in. A question in the
            // name of 7 is answered here, one in the name of 9 goes to the server.
            quint32 asker = static_cast<const TcpUserRequest&>(request).OperatorId;
            return asker != UserManager::UserId && asker == workOperators().ofLast(patientOf(request));
        }
        default: return IsNeedCacheUSendReq(protocol);
    }
}

// holdBack is asked only while logged in, since it completes a change with values that it first
// has to request. Without a login the frame goes straight to the socket helper.
void OnlineServer::SendMessage(const std::shared_ptr<TcpRequest>& request, const QByteArray& frame) {
    if (isAnsweredHere(*request)) return answerHere(request);
    if (isLastingChange(request->GetProtocol()))
        AddCacheReq(*request);  // at once: the tablet may end before the answer is overdue
    // A request that has to wait for a link or a login comes here again.
    if (!isReachable() || !holdBack(request)) NetSocketHelper::GetInstance().SendMessage(frame);
}

// True lets the handlers run. They have already run for a result when it was answered here, so the
// server's reply to it must not start them a second time.
bool OnlineServer::InvokeCmd(const Resp& message) {
    if (message.isLocal() || !IsNeedCacheUSendReq(message.type->answers)) return true;
    Logger::Log(
        u"接收到来自服务端的IsNeedCacheUSendReq中的数据，不需要执行Rigist，因为这个纯属同步给服务端。相关的Rigist已经在本地被执行好了。"_s);
    afterUpload(message);
    return false;
}

void OnlineServer::UpdateLocalSql(const Model_cmd_sqlupdate_over* model) {
    if (!model) return Logger::LogError(u"model==null"_s);
    if (model->itemList.isEmpty()) return Logger::LogError(u"itemList == null || itemList.Count == 0"_s);
    QStringList statements;
    for (const auto& item : model->itemList) statements += item.sql_statement;
    start(*this, updateLocalSql(statements));
}

Routine OnlineServer::updateLocalSql(QStringList statements) {
    co_await Helper.TransactionAsync(runStatements, statements);
    Logger::Log(format(u"UpdateLocalSql over index:{0},itemList.Count:{0}", statements.size()));
}

// Latency and jitter are shown as whole numbers: 182.6 becomes 183.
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
