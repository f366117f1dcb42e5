#include "engine/requestserver.h"

#include "core/events.h"
#include "core/overlays/dialogs.h"
#include "device/subgamedatamanager.h"
#include "localdb/sql/health.h"
#include "localdb/sql/setup.h"
#include "net/ask.h"
#include "net/innernetbridge.h"
#include "net/link/netsockethelper.h"
#include "net/link/sockethelper.h"

static bool isEndOfWork(int protocol) {
    return protocol == cmd_peoplecheckend_req || protocol == cmd_peopleendtrain_req;
}

bool RequestServer::isResult(int protocol) {
    return protocol == cmd_peoplecheckmsgup_req || protocol == cmd_peopletrainup_req || isEndOfWork(protocol);
}

quint32 RequestServer::patientOf(const TcpRequest& request) {
    return SqlRow::of(request)[u"peopleid"].to<quint32>();
}

// The database

namespace {

struct PreparedDatabase {
    QString setAside;
    bool isRead = false;
    bool isWritable = false;
    QList<WorkOperator> operators;
    QList<OwedEnd> owed;
};

PreparedDatabase prepareDatabase(SqlConnection& database, bool isFirstTime, void (*furnish)(SqlConnection&)) {
    PreparedDatabase prepared;
    if (isFirstTime) prepared.setAside = setAsideIfDamaged(database);
    try {
        setUpDatabase(database);
        if (furnish) database.transaction(furnish);
        prepared.operators = database.query<WorkOperator>(u"SELECT * FROM work_operators"_s);
        prepared.owed = database.query<OwedEnd>(u"SELECT * FROM owed_ends"_s);
        prepared.isRead = true;
    } catch (const SqlFailed&) {
    }
    prepared.isWritable = canStore(database);
    return prepared;
}

}  // namespace

// This is one job of the database's thread, so requests that come meanwhile wait until it is done.
Task<bool> RequestServer::prepare() {
    PreparedDatabase prepared = co_await Helper.RunAsync(prepareDatabase, !m_isLoaded, furnishing());
    if (prepared.isRead && !std::exchange(m_isLoaded, true)) {
        workOperators().load(prepared.operators);
        owedEnds().load(prepared.owed);
    }
    if (!prepared.setAside.isEmpty()) {
        OnDatabaseSetAside();
        CommonTools::tell(
            format(u"平板的数据库已损坏，现已改用新的数据库。\n{0}仍在旧文件中，请联系客服人员：\n{1}",
                   lostWithDatabase(), prepared.setAside));
    }
    co_return m_isReady = prepared.isRead && prepared.isWritable;
}

void RequestServer::tellThatNothingIsStored() {
    CommonTools::tell(u"平板无法保存数据，暂时不能开始检查或训练。请检查存储空间是否已满或不可写入。"_s);
}

Routine RequestServer::open(std::function<void()> callback) {
    Helper.Init({}, false, false);
    m_isOpen = true;
    bool isReady = co_await prepare();
    if (callback) callback();
    if (isReady) co_return;
    co_await CommonTools::untilRead();  // the operator may first read where a damaged database has gone
    tellThatNothingIsStored();
}

void RequestServer::UnInit() {
    m_isOpen = false;
    Helper.UnInit();
}

void RequestServer::runStatements(SqlConnection& database, const QStringList& statements) {
    for (const QString& statement : statements) database.executeAll(statement);
}

Task<bool> RequestServer::hasExamination(quint32 peopleid, quint32 checkIndex) {
    const auto rows = co_await Helper.QueryAsync(
        u"SELECT id FROM kdvex_peoplecheckhis WHERE peopleid = ? AND id = ?"_s, peopleid, checkIndex);
    co_return !rows.isEmpty();
}

Task<bool> RequestServer::hasResult(QString mac, QString sign) {
    try {
        const auto rows = co_await Helper.QueryAsync(
            u"SELECT 1 FROM last_training_result WHERE mac = ? AND sign = ?"_s, mac, sign);
        co_return !rows.isEmpty();
    } catch (const SqlFailed&) {
        co_return false;
    }
}

// Answering

void RequestServer::neverSendAgain(const TcpRequest& request) {
    NetSocketHelper::GetInstance().GetCacheRequestAndRemove(request.GetProtocol(), request.TcpIndex);
}

static void receiveLocally(const QByteArray& body) { SocketHelper::Instance().AddToReceiveQueue(body); }

void RequestServer::answerHere(const std::shared_ptr<TcpRequest>& request) {
    int protocol = request->GetProtocol();
    if (m_isOpen && hasHandler(protocol))
        start(*this, isResult(protocol) ? storeResult(request) : answerOnce(request));
    else
        Logger::LogError(format(u"no register protocol : {0}!please reg to RegisterResp.", protocol));
}

Routine RequestServer::answerOnce(std::shared_ptr<TcpRequest> request) {
    const int protocol = request->GetProtocol();
    Bodies replies;
    bool isLost = false;
    // The disk may have room again by now, and the login needs the notes of what earlier runs owe the server.
    if (protocol == cmd_login_req && !m_isReady) co_await prepare();
    try {
        auto answered = offlineReplies({request, Helper, Error::AnsweredHere, {}});
        replies = co_await answered;
    } catch (const SqlFailed& failure) {
        isLost = changesData(protocol) && (failure.cause != SqlFailed::Statement || !m_isReady);
    }
    for (const QByteArray& body : replies) receiveLocally(body);
    if (!replies.isEmpty()) co_return;

    Logger::LogWarning(format(u"Not answered: request {0}", protocol));
    answered(protocol, {.Index = request->TcpIndex, .model = nullptr});
    if (!isLost) co_return;
    if (protocol == cmd_login_req) sendCommand(PanelEvents::LOGIN_FAILED);
    CommonTools::tell(u"平板无法保存数据，本次操作没有生效。请检查存储空间是否已满或不可写入。"_s);
    co_await prepare();
}

// Marks a result or an end as made, in the transaction that stores it: otherwise it could be made twice.
static OfflineResp::Around markedAsMade(const TcpRequest& request, OfflineResp::Around inner) {
    return [protocol = request.GetProtocol(), values = SqlRow::of(request), inner](
               SqlConnection& database, const std::function<Bodies()>& answer) {
        if (!values[u"RandOnlyOneSign"].text().isEmpty())
            database.execute(
                u"REPLACE INTO last_training_result (mac, sign) VALUES (:mac, :RandOnlyOneSign)"_s, values);
        quint32 pid = values[u"peopleid"].to<quint32>();
        if (protocol == cmd_peopleendtrain_req) OwedEnds::erase(database, pid);
        if (isEndOfWork(protocol)) WorkOperators::markAsOver(database, pid);
        return inner ? inner(database, answer) : answer();
    };
}

// The dialog comes again until the operator has read it: another one may take its place.
Routine RequestServer::tellOfStuckResults() {
    if (std::exchange(m_tellsOfStuck, true)) co_return;
    while (m_stuck > 0) {
        const bool isRead = co_await CommonTools::show(
            u"结果暂时无法保存，请检查平板的存储空间。恢复后会自动保存，并继续进行。"_s);
        if (isRead) break;
        co_await nextFrame();
        co_await CommonTools::untilRead();
    }
    m_tellsOfStuck = false;
}

// Tries until the request is stored: nobody would repeat an end, nor an old device's result.
Routine RequestServer::storeResult(std::shared_ptr<TcpRequest> request) {
    constexpr double pause = 2;  // seconds
    const quint16 protocol = request->GetProtocol();
    const quint32 pid = patientOf(*request);
    const OfflineResp resp{
        request, Helper, Error::AnsweredHere, {}, markedAsMade(*request, keptWithResult(*request))};
    Bodies replies;
    for (bool isStuck = false;;) {
        try {
            auto stored = offlineReplies(resp);
            replies = co_await stored;
            m_stuck -= isStuck;
            break;
        } catch (const SqlFailed&) {
        }
        neverSendAgain(*request);  // a new link wouldn't help
        if (!std::exchange(isStuck, true) && m_stuck++ == 0) start(*this, tellOfStuckResults());
        co_await seconds(pause);
        co_await prepare();
    }
    if (protocol == cmd_peopleendtrain_req) owedEnds().forget(pid);
    if (isEndOfWork(protocol)) workOperators().close(pid);

    for (const QByteArray& body : replies) receiveLocally(body);
    if (!replies.isEmpty()) co_return;
    // The database has no reply, as when the examination began on another tablet. Whoever awaits one learns
    // that the result is kept.
    constexpr int toReply = cmd_peopletrainup_suc - cmd_peopletrainup_req;
    InnerNetBridge::Instance().Invoke({.type = messageType(protocol + toReply),
                                       .Index = request->TcpIndex,
                                       .Code = Error::AnsweredHere,
                                       .model = nullptr});
    SendCacheDelayUSendReq(pid);
}

// Settles the ends that the tablet still owes the server, from this run or an earlier one.
void RequestServer::LoginSuccess(quint32 userid) {
    // The link forgets the last operator's questions, and freePatient would wait for its answer for ever.
    if (std::exchange(m_operator, userid) != userid)
        for (const auto& run : std::exchange(m_takeBacks, {})) run->stop();
    for (const OwedEnd& owed : owedEnds().all()) {
        if (owed.isOfStart() && !isStarting(owed.peopleid))
            takeBack(owed.peopleid);
        else if (!owed.isOfStart() && games().dayEnd(owed.peopleid) == DayEnd::None)
            endDay(owed.peopleid, owed.mac, EndedBy::Operator);
    }
}
