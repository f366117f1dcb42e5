// The end of an examination or a training day, as the request server makes it.

#include "core/gamecontrol.h"
#include "device/subgamedatamanager.h"
#include "engine/requestserver.h"
#include "engine/runends.h"
#include "net/ask.h"
#include "net/link/pendingrequests.h"
#include "net/messages/trainings.h"
#include "patients/usermanager.h"

static Routine soon(std::function<void()> action) {
    co_await endOfFrame();
    co_await seconds(0.3);
    action();
}

// The upload and the callback follow when the local answer is there.
void RequestServer::sendEnd(const std::shared_ptr<TcpUserRequest>& request, std::function<void()> callback) {
    quint32 pid = patientOf(*request);
    request->OperatorId = workOperators().of(pid);
    request->Send();
    GameControl::Instance().UIStartCoroutine(format(u"DELAY_ONE_FRAME{0}", pid),
                                             soon([=, this] { SendCacheDelayUSendReq(pid, callback); }));
}

void RequestServer::EndCheck(quint32 peopleid) {
    if (!withdrawStart(peopleid)) sendEnd(NewRequest<REQ_cmd_peoplecheckend_req>(peopleid));
}

void RequestServer::PeopleCheckMsgUpSucEnd(const Model_cmd_peoplecheckmsgup_suc& model) {
    SendCacheDelayUSendReq(model.peopleid);
    endExamination(model);
}

void RequestServer::EndTraining(quint32 peopleid, const QString& mac, quint32 state) {
    QString device = mac.trimmed();  // a copy: the caller's own text may be cleared below
    if (withdrawStart(peopleid)) return;
    if (state == EndedBy::LastItem) return endDay(peopleid, device, state);

    workOperators().takeOn(peopleid);
    OwedEnd owed;
    owed.set(peopleid, workOperators().of(peopleid), OwedEnd::OfDay, device);
    owedEnds().note(owed);
    if (!device.isEmpty() && forceTrainingEnd(peopleid, device))
        start(*this, endDayWithoutResult(peopleid, device, state));
    else
        endDay(peopleid, device, state);
}

// The day's end waits for the device's result, but not for a device that has gone.
Routine RequestServer::endDayWithoutResult(quint32 peopleid, QString mac, quint32 state) {
    constexpr double patience = 10;  // seconds
    games().setDayEnd(peopleid, DayEnd::AwaitsResult);
    co_await seconds(patience);
    if (games().dayEnd(peopleid) == DayEnd::AwaitsResult) endDay(peopleid, mac, state);
}

void RequestServer::endDay(quint32 peopleid, const QString& mac, quint32 state) {
    games().setDayEnd(peopleid, DayEnd::Requested);
    sendEnd(NewRequest<REQ_cmd_peopleendtrain_req>(peopleid, mac, state), [=] {
        if (state == EndedBy::LastItem && !mac.isEmpty()) offerTrainingReport(peopleid);
    });
}

Routine RequestServer::uploadLater(quint32 peopleid) {
    co_await seconds(60);
    SendCacheDelayUSendReq(peopleid);
}

// Must the server still hear of this end? Not when an end on another tablet has cost the day's session: by
// now the patient may be at his next day. Without an answer the end waits, and is asked about again.
Task<bool> RequestServer::isStillDue(std::shared_ptr<TcpRequest> dayEnd) {
    if (!isReachable()) co_return false;
    const quint32 pid = patientOf(*dayEnd);
    auto question = NewRequest<REQ_cmd_peopleinfo_req>(pid);
    auto answer = askWithin(PendingRequests::REQ_ERRO_OVER_TIME, question);
    Resp reply = co_await answer;
    neverSendAgain(*question);  // or the next login would send it again, beside a new one
    auto* patient = toldOf<Model_cmd_peopleinfo_suc>(reply, pid);
    if (!patient && !reply.Code)
        GameControl::Instance().UIStartCoroutine(format(u"DAY_END{0}", pid), uploadLater(pid));
    if (!patient) co_return reply.Code != 0;  // refused: the operator may not ask about this patient
    if (!workOperators().isCharged(pid, patient->comtimees)) co_return true;
    // Each clinic counts for itself, and another operator may be of another clinic. The day that he began is
    // surely over only when the patient has none under way.
    bool isOwn = static_cast<const TcpUserRequest&>(*dayEnd).OperatorId == UserManager::UserId;
    if (!isOwn && patient->trainstatus != ServerDay::None) co_return false;
    DealCache(dayEnd->GetProtocol(), dayEnd->TcpIndex, 0);
    afterDayEnd(pid);
    co_return false;
}
