// The requests that the online request server keeps until the clinic server has answered them.

#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "core/records/json.h"
#include "engine/onlineserver.h"
#include "engine/relays.h"
#include "net/ask.h"
#include "net/link/netsockethelper.h"
#include "net/netconfig.h"
#include "net/requestkinds.h"
#include "net/trace.h"
#include "patients/usermanager.h"
#include "platform/clock.h"

static const QString uploads = u"cached_delayUSend_request"_s;  // answered here, the server gets them later
static const QString unanswered = u"cached_noback_request"_s;

RECORD(DB_Cached_request, Record, (SInt32, id, protocol), (QString, request_data), (Int16, tcp_index),
       (SInt64, create_time), (SInt32, send_count), (SInt64, last_send_time), (SInt32, status));

static std::shared_ptr<TcpRequest> DeserializeToTcpRequest(const DB_Cached_request& row) {
    const MessageType* type = messageType(row.protocol);
    if (!type || type->kind != MessageKind::Request) return nullptr;
    std::shared_ptr<TcpRequest> request(dynamic_cast<TcpRequest*>(type->record()->make().release()));
    return request && fromJsonText(*request, row.request_data.toUtf8()) ? request : nullptr;
}

static SqlRow rowOf(const TcpRequest& request) {
    SqlRow row;
    row.set(u"protocol"_s, request.GetProtocol());
    row.set(u"request_data"_s, QString::fromUtf8(toJsonText(request)));
    row.set(u"tcp_index"_s, request.TcpIndex);
    row.set(u"create_time"_s, Clock::now());
    return row;
}

// A request that the table has already isn't stored again. The same index comes again some day, so only the
// same content is the same request.
static void store(SqlConnection& database, const QString& table, const SqlRow& row) {
    QStringList columns;
    for (qsizetype i = 0; i < row.size(); ++i) columns += row.name(i);
    QString sql = format(
        u"INSERT INTO {0} ({1}) SELECT :{2} WHERE NOT EXISTS (SELECT 1 FROM {0} WHERE protocol = :protocol"
        u" AND tcp_index = :tcp_index AND request_data = :request_data)",
        table, columns.join(u", "_s), columns.join(u", :"_s));
    Logger::Log(format(u"rowsAffected:{0}", database.execute(sql, row)));
}

// A result and its copy for the server are stored together. When the handler fails, the server gets it all
// the same.
OfflineResp::Around OnlineServer::AddCacheDelayUSendReq(const TcpRequest& request) {
    Logger::Log(u"AddCacheDelayUSendReq cmd req:"_s + dataText(request));
    SqlRow row = rowOf(request);
    row.set(u"peopleid"_s, patientOf(request));
    return [row](SqlConnection& database, const std::function<Bodies()>& answer) {
        store(database, uploads, row);
        database.execute(u"SAVEPOINT answer"_s);
        try {
            return answer();
        } catch (const SqlFailed& failure) {
            if (failure.cause == SqlFailed::Storage) throw;
        } catch (const std::exception& error) {
            Logger::LogException(error);
        }
        database.execute(u"ROLLBACK TO answer"_s);
        return Bodies();
    };
}

Task<bool> OnlineServer::hasUploads(quint32 peopleid) {
    const auto rows =
        co_await Helper.QueryAsync(format(u"SELECT 1 FROM {0} WHERE ? IN (0, peopleid)", uploads), peopleid);
    co_return !rows.isEmpty();
}

static const QString noteRepeats =
    format(u"UPDATE {0} SET status = ? WHERE protocol = ? AND tcp_index = ?", unanswered);

void OnlineServer::AddCacheReq(const TcpRequest& request) {
    int protocol = request.GetProtocol();
    bool isMadeAgain = request.Sign == NetConfig::SEND_TO_SERVER_SIGN && isLastingChange(protocol);
    if (request.recordType().hasSecret() || isMadeAgain) return;
    Logger::Log(u"CacheReq cmd req:"_s + dataText(request));
    Helper.RunAsync(store, unanswered, rowOf(request));
    if (int repeats = NetSocketHelper::GetInstance().repeatsOf(request))
        Helper.ExecuteAsync(noteRepeats, repeats, protocol, request.TcpIndex);
}

void OnlineServer::DealCache(quint16 protocol, quint16 tcpIndex, quint16 code) {
    // A server that asks to send again or to log in first hasn't taken the request yet. A change stays
    // stored, and goes out again after the next login that succeeds.
    if (code & Error::SendAgain) return;
    auto change = newestChange<TcpRequest>(
        [&](const TcpRequest& sent) { return sent.TcpIndex == tcpIndex && sent.GetProtocol() == protocol; });
    if (change && code & Error::MessageNumber) restoreDistance(*change);
    if (code & Error::LogIn && isLastingChange(protocol))
        Helper.ExecuteAsync(noteRepeats, 0, protocol, tcpIndex);
    else
        start(*this, remove(unanswered, protocol, tcpIndex));
    if (IsNeedCacheUSendReq(protocol) && !(code & (Error::AnsweredHere | Error::LogIn | Error::Quit)))
        start(*this, remove(uploads, protocol, tcpIndex));
}

Routine OnlineServer::remove(QString table, quint16 protocol, quint16 tcpIndex) {
    QString sql = format(u"DELETE FROM {0} WHERE protocol = ? AND tcp_index = ?", table);
    int rows = co_await Helper.ExecuteAsync(sql, protocol, tcpIndex);
    Logger::Log(format(u"deleteSql:{0},delEffectCount:{1}", sql, rows));
}

// An answer finds its request by protocol and index alone, so a new request must not have those of one that
// is kept from an earlier run.
Routine OnlineServer::numberBehindKept() {
    const auto kept = co_await Helper.QueryAsync(
        format(u"SELECT tcp_index FROM {0} UNION SELECT tcp_index FROM {1} ORDER BY tcp_index DESC", uploads,
               unanswered));
    for (const SqlRow& row : kept) NetConfig::numberBehind(row.at(0).to<quint16>());
}

// Must the result wait for an older change of the plan? An examination's must: it makes a new plan, which the
// older change would then alter. A training's waits for a lock alone: behind any other change it would bring
// back the values that the change has replaced.
bool OnlineServer::isBehindAChange(const TcpRequest& result) {
    const int protocol = result.GetProtocol();
    const bool isOfTraining = protocol == cmd_peopletrainup_req || protocol == cmd_peopleendtrain_req;
    return newestChange<TcpRequest>([&](const TcpRequest& change) {
               return NetConfig::isOlder(change.TcpIndex, result.TcpIndex) &&
                      changesPlanOf(patientOf(result), change) &&
                      (!isOfTraining || change.GetProtocol() == cmd_peoplelockscheme_req);
           }) != nullptr;
}

void OnlineServer::SendCacheDelayUSendReq(quint32 peopleid, std::function<void()> callback) {
    start(*this, upload(peopleid, std::move(callback)));
}

Routine OnlineServer::upload(quint32 peopleid, std::function<void()> callback) {
    QString sql = format(u"SELECT * FROM {0} WHERE ? IN (0, peopleid) ORDER BY id", uploads);
    QList<DB_Cached_request> rows;
    try {
        co_await numberBehindKept();
        rows = co_await Helper.QueryAsync<DB_Cached_request>(sql, peopleid);
    } catch (const SqlFailed&) {  // whoever waits for the uploads is called back all the same
    }
    Logger::Log(format(u"SendCacheDelayUSendReq count:{0}", rows.size()));
    if (rows.isEmpty())
        Logger::Log(
            format(u"SendCacheDelayUSendReq where peopleid={0} no cache data.selectSql:{1}", peopleid, sql));
    for (const auto& row : rows) {
        auto request = DeserializeToTcpRequest(row);
        if (!request) continue;
        Logger::Log(u"SendCacheDelayUSendReq:"_s + dataText(*request));
        request->SetSign(row.tcp_index, NetConfig::SEND_TO_SERVER_SIGN);
        if (isBehindAChange(*request)) continue;
        bool isToSend = row.protocol != cmd_peopleendtrain_req;
        if (!isToSend) isToSend = co_await isStillDue(request);
        if (isToSend) request->Send();
    }
    Logger::Log(u"SendCacheDelayUSendReq complete"_s);
    if (callback) callback();
}

bool OnlineServer::willUpload(const TcpRequest& request) const {
    return request.Sign == NetConfig::SEND_TO_SERVER_SIGN && IsNeedCacheUSendReq(request.GetProtocol());
}

Routine OnlineServer::SendCacheReq() {
    QList<DB_Cached_request> rows;
    try {
        co_await numberBehindKept();
        rows = co_await Helper.QueryAsync<DB_Cached_request>(
            format(u"SELECT * FROM {0} ORDER BY id DESC", unanswered));
    } catch (const SqlFailed&) {
    }
    for (const auto& row : rows) {
        auto request = DeserializeToTcpRequest(row);
        // A start that nobody waits for any more would leave its patient marked as busy.
        if (request && !startsRun(row.protocol)) {
            Logger::Log(u"SendCacheReq:"_s + dataText(*request));
            NetSocketHelper::GetInstance().putFirst(request, row.status);
        } else {
            Helper.ExecuteAsync(format(u"DELETE FROM {0} WHERE id = ?", unanswered), row.id);
        }
    }
}

static QString subjectOfChange(int protocol) {
    switch (protocol) {
        case cmd_peoplerecharge_req: return u"充值"_s;
        case cmd_peopletrainchange_req:
        case cmd_peopletraindel_req:
        case cmd_peoplelockscheme_req: return u"训练方案"_s;
        case cmd_newpeople_req:
        case cmd_peopleupdate_req:
        case cmd_peoplesomebind_req:
        case cmd_peopledel_req: return u"用户信息"_s;
        case cmd_manualentry_req: return u"录入的检查数据"_s;
        default: return u"设置"_s;
    }
}

void OnlineServer::giveUp(const TcpRequest& request) {
    if (!isLastingChange(request.GetProtocol())) return;
    restoreDistance(request);
    auto* change = dynamic_cast<const TcpUserRequest*>(&request);
    QString subject = subjectOfChange(request.GetProtocol()), name;
    if (change && change->OperatorId == UserManager::UserId) {
        const PlayerUnit* patient = UserManager::GetPlayerUnit(patientOf(request));
        name = patient ? patient->Name : SqlRow::of(request)[u"realname"].text();  // for a new patient
    }
    m_lostChanges += name.isEmpty() ? subject : format(u"{0}（{1}）", subject, name);
    if (m_lostChanges.size() == 1) start(*this, tellOfLostChanges());
}

// One login may give up several changes, and one dialog names them all. It comes again until it is read:
// another dialog may take its place, or a live view whose game ends may close it.
Routine OnlineServer::tellOfLostChanges() {
    co_await nextFrame();
    m_lostChanges.removeDuplicates();
    const QString text =
        format(u"以下修改可能没有生效，请核对后重新操作：{0}", std::exchange(m_lostChanges, {}).join(u'、'));
    const quint32 operatorId = UserManager::UserId;
    sendCommand(PanelEvents::PANEL_USERMAIN_REFRESH);  // shows whether the changes were made after all
    for (bool isRead = false; !isRead;) {
        while (UserManager::hasLeft || UserManager::UserId != operatorId || CommonTools::isDialogOpen())
            co_await nextFrame();
        isRead = co_await CommonTools::show(text);
        co_await nextFrame();
    }
}
