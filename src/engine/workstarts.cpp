// The start of an examination or a training day. It marks the patient as busy on the server. If the work
// doesn't begin here, the tablet has to take that mark back.

#include <QScopeGuard>

#include "device/devicedatamanager.h"
#include "engine/requestserver.h"
#include "net/ask.h"
#include "net/messages/examinations.h"
#include "net/messages/plans.h"
#include "net/messages/trainings.h"
#include "net/netconfig.h"
#include "patients/newestrecord.h"
#include "patients/patientdialogs.h"
#include "patients/usermanager.h"

static bool isRunning(const std::shared_ptr<Run>& run) { return run && run->running(); }

static OwedEnd startOf(quint32 pid, OwedEnd::Kind kind) {
    OwedEnd owed;
    owed.set(pid, UserManager::UserId, kind, devices().BoundBluetoothDeviceMac(pid));
    return owed;
}

// The operator who pressed is still logged in, and the patient still has the device.
static bool isWanted(const OwedEnd& owed) {
    return owed.userid == UserManager::UserId && owed.mac == devices().BoundBluetoothDeviceMac(owed.peopleid);
}

bool RequestServer::isStarting(quint32 pid) const {
    Start known = m_starts.value(pid);
    return known.isNoted && isRunning(known.run);
}

void RequestServer::startRun(const std::shared_ptr<TcpUserRequest>& request, Answer<Resp> answer) {
    quint32 pid = patientOf(*request);
    if (isStarting(pid)) return answer.give({});  // pressed twice
    cancelStart(pid);
    bool isDay = request->GetProtocol() == cmd_peoplestarttrainpre_req;
    OwedEnd owed = startOf(pid, isDay ? OwedEnd::OfDayStart : OwedEnd::OfCheckStart);
    auto run = start(*this, begin(request, owed, answer));
    m_starts[pid].run = run;
    m_starts[pid].request = request;
}

void RequestServer::cancelStart(quint32 pid) {
    const Start former = m_starts.take(pid);
    if (former.run) former.run->stop();
    if (former.request) neverSendAgain(*former.request);
    takeBack(pid);
}

Routine RequestServer::begin(std::shared_ptr<TcpUserRequest> request, OwedEnd owed, Answer<Resp> answer) {
    auto isOver = qScopeGuard([&answer] { answer.give({}); });
    const quint32 pid = owed.peopleid;
    auto isSettling = [&] {
        auto known = owedEnds().of(pid);
        return isRunning(m_takeBacks.value(pid)) || (known && !known->isOfStart());
    };
    // The server makes the day from the plan, which must first have the operator's changes.
    while (isWanted(owed) && (!isReachable() || isSettling() || isPlanChanging(pid))) co_await nextFrame();
    if (!isWanted(owed)) co_return;
    if (owedEnds().of(pid)) co_return tellAbout(pid, u"该用户上一次的检查或训练尚未结束，请稍后。"_s);

    m_starts[pid].isNoted = true;
    bool isNoted = co_await noteStart(owed);
    if (!isNoted) co_return tellThatNothingIsStored();

    // Another tablet may have changed the pupillary distance or the plan, or trained it. These replies come
    // before the start's.
    SendRequest<REQ_cmd_peopleinfo_req>(pid);
    if (owed.kind == OwedEnd::OfDayStart) SendRequest<REQ_cmd_peopletraininfo_req>(pid);
    auto sending = start(*this, sendStart(request, answer));
    while (sending->running() && isWanted(owed)) co_await nextFrame();
    // A start that was accepted in time doesn't come here.
    neverSendAgain(*request);
    takeBack(pid);
}

// Where not even this note can be stored, no result could, so nothing is started.
Task<bool> RequestServer::noteStart(OwedEnd owed) {
    if (!m_isReady) co_await prepare();
    try {
        co_await owedEnds().note(owed);
    } catch (const SqlFailed&) {
        owedEnds().forget(owed.peopleid);
        co_return m_isReady = false;
    }
    // The end of the patient's last work goes first.
    bool hasOlder = co_await hasUploads(owed.peopleid);
    Answer<bool> sent;
    if (hasOlder) SendCacheDelayUSendReq(owed.peopleid, [sent] { sent.give(true); });
    if (hasOlder) co_await sent;
    co_return true;
}

Routine RequestServer::sendStart(std::shared_ptr<TcpUserRequest> request, Answer<Resp> answer) {
    Resp reply = co_await ask(request);
    bool isRefused = reply.type ? reply.type->kind != MessageKind::Final : reply.Code != 0;
    if (isRefused) owedEnds().forget(patientOf(*request));
    answer.give(reply);
}

// The server's answer

bool RequestServer::StartCheckOver(const Model_cmd_peoplechecksql_over* model) {
    if (!model) {
        Logger::LogError(u"StartCheckOver model==null"_s);
        return false;
    }
    QStringList statements;
    for (const auto& item : model->itemList) statements += item.sql_statements;
    // Without this mark the examination would end with its first result. The server's statements may lack it.
    statements += format(u"UPDATE kd_people SET checkstatuspro = 1 WHERE peopleid = {0}", model->peopleid);
    return accept(model->peopleid, OwedEnd::OfCheckStart, statements,
                  [pid = model->peopleid, check = model->checkIndex](bool isStored) {
                      if (isStored) return SendRequest<REQ_cmd_peoplenextcheckarg_req>(pid, check);
                      if (PlayerUnit* player = UserManager::GetPlayerUnit(pid))
                          sendCommand(PanelEvents::PANEL_CHECK_CHOISE_OPEN, player);
                      CommonTools::tell(u"数据异常"_s);
                  });
}

void RequestServer::StartTrainOver(const Model_cmd_peoplestarttrainpre_over* model,
                                   std::function<void(bool)> callback) {
    if (!model) return callback(true);
    QStringList statements;
    for (const auto& item : model->itemList) statements += item.sql_statements;
    accept(model->Pid, OwedEnd::OfDayStart, statements, std::move(callback));
}

bool RequestServer::accept(quint32 pid, OwedEnd::Kind kind, QStringList statements,
                           std::function<void(bool)> callback) {
    if (isRunning(m_takeBacks.value(pid))) return false;  // too late: the start is being taken back
    if (auto waiting = m_starts.take(pid).run) waiting->stop();
    OwedEnd accepted = owedEnds().of(pid).value_or(startOf(pid, kind));
    auto run = start(*this, storeStart(accepted, std::move(statements), std::move(callback)));
    m_starts.insert(pid, {run, true});
    return true;
}

Routine RequestServer::storeStart(OwedEnd owed, QStringList statements, std::function<void(bool)> callback) {
    auto storeAll = [](SqlConnection& database, const QStringList& sent, const WorkOperator& work) {
        runStatements(database, sent);
        WorkOperators::store(database, work);
        OwedEnds::erase(database, work.peopleid);
    };
    const WorkOperator work = WorkOperators::begun(owed.peopleid, owed.userid);
    std::optional<SqlFailed> failure;
    try {
        co_await Helper.TransactionAsync(storeAll, statements, work);
        workOperators().load({work});
        owedEnds().forget(owed.peopleid);
    } catch (const SqlFailed& failed) {
        failure = failed;
    }
    if (failure || !isWanted(owed)) {
        owedEnds().note(owed);
        takeBack(owed.peopleid);
    }
    if (isWanted(owed)) callback(!failure);
    if (failure && failure->cause != SqlFailed::Statement) tellThatNothingIsStored();
}

// Taking a start back

// Frees the device. The start's routine notices that, and takes the start back.
bool RequestServer::withdrawStart(quint32 pid) {
    if (!isRunning(m_starts.value(pid).run) && !owedEnds().hasStart(pid)) return false;
    devices().unbind(devices().BoundBluetoothDeviceMac(pid));
    return true;
}

void RequestServer::takeBack(quint32 pid) {
    if (owedEnds().hasStart(pid) && !isRunning(m_takeBacks.value(pid)))
        m_takeBacks.insert(pid, start(*this, freePatient(*owedEnds().of(pid))));
}

// Changes the patient's record, since the end of a day would cost a session.
Routine RequestServer::freePatient(OwedEnd owed) {
    const quint32 pid = owed.peopleid;
    while (!isReachable()) co_await nextFrame();
    Answer<Resp> answer = ask(NewRequest<REQ_cmd_peopleinfo_req>(pid));
    Resp reply = co_await answer;
    if (!owedEnds().hasStart(pid)) co_return;  // the start was refused after all

    auto* patient = toldOf<Model_cmd_peopleinfo_suc>(reply, pid);
    if (!patient && reply.isAccepted()) co_return;  // no answer: it stays owed
    bool isDay = owed.kind == OwedEnd::OfDayStart;
    if (patient && (isDay ? patient->trainstatus == ServerDay::Training
                          : patient->checkstatus == ServerCheck::Running)) {
        auto change = NewRequest<REQ_cmd_peopleupdate_req>();
        Model_cmd_peopleinfo_suc newest = *patient;
        layUnanswered(newest, pid);
        SqlRow::of(newest).fill(*change);
        (isDay ? change->trainstatus : change->checkstatus) = 0;
        change->OperatorId = owed.userid;
        // With this sign the change isn't stored: after a restart its values would be out of date.
        change->Sign = NetConfig::SEND_TO_SERVER_SIGN;
        answer = ask(change);
        reply = co_await answer;
        SendRequest<REQ_cmd_peopleinfo_req>(pid);
        sendCommand(PanelEvents::PANEL_USERMAIN_REFRESH);
        if (reply.is(cmd_peopleupdate_err)) co_return;  // refused for a waiting form's value: it stays owed
    }
    bool isRefused = reply.Code & ~Error::AnsweredHere;
    if (reply.Code & Error::LogIn || (isRefused && owed.userid != UserManager::UserId))
        co_return;  // until its operator is back
    owedEnds().forget(pid);
    workOperators().close(pid);
}
