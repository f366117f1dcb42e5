// A form's change of a patient's record, and the changes of his plan. Hours may pass until they go out, and
// other operators may work with the patient meanwhile.

#include <algorithm>

#include "core/records/fields.h"
#include "core/records/json.h"
#include "engine/requestserver.h"
#include "net/ask.h"
#include "net/dataholder.h"
#include "net/link/netsockethelper.h"
#include "net/messages/plans.h"
#include "net/netconfig.h"
#include "net/requestkinds.h"
#include "patients/newestrecord.h"
#include "patients/usermanager.h"
#include "platform/frames.h"

bool RequestServer::holdBack(const std::shared_ptr<TcpRequest>& request) {
    if (request->Sign == NetConfig::SEND_TO_SERVER_SIGN) return false;  // the request is complete already
    auto form = std::dynamic_pointer_cast<REQ_cmd_peopleupdate_req>(request);
    bool isForm = form && !form->touched.isEmpty();
    if (!isForm && !changesPlan(request->GetProtocol())) return false;
    if (auto earlier = m_completions.take(request->TcpIndex)) earlier->stop();
    NetSocketHelper::GetInstance().stopTime(*request);
    auto run =
        start(*this, isForm ? complete(form) : prescribe(std::static_pointer_cast<TcpUserRequest>(request)));
    m_completions.insert(request->TcpIndex, run);
    return true;
}

bool RequestServer::changesPlanOf(quint32 pid, const TcpRequest& request) {
    return changesPlan(request.GetProtocol()) && patientOf(request) == pid;
}

bool RequestServer::isPlanChanging(quint32 pid) {
    return newestChange<TcpRequest>([pid](const auto& sent) { return changesPlanOf(pid, sent); }) != nullptr;
}

static bool isUnanswered(const std::shared_ptr<TcpUserRequest>& change) {
    return std::ranges::find(unansweredChanges(), change) != unansweredChanges().end();
}

// The tablet keeps only the change itself, and completes it anew whenever it goes out.
void RequestServer::sendComplete(const std::shared_ptr<TcpUserRequest>& change,
                                 const std::shared_ptr<TcpUserRequest>& whole) {
    whole->Sign = NetConfig::SEND_TO_SERVER_SIGN;
    DataStream body;
    whole->Serialize(body);
    NetSocketHelper::GetInstance().AddReqDelayTm(change);
    SendMessage(whole, frameOf(body.ToByteArray()));
}

// The operator who is logged in may not be allowed to see another one's patient. Then the change waits until
// its own operator logs in.
void RequestServer::leaveIncomplete(const std::shared_ptr<TcpUserRequest>& change, const Resp& refusal) {
    auto& link = NetSocketHelper::GetInstance();
    if (change->OperatorId != UserManager::UserId && refusal.Code) {
        link.RemoveReqDelayTm(change->GetProtocol(), change->TcpIndex, Error::LogIn);
        answered(change->GetProtocol(), {.Index = change->TcpIndex, .Code = Error::LogIn, .model = nullptr});
    } else if (!(refusal.Code & Error::LogIn)) {
        link.abandon(change);
    }
}

// The change, completed with its item's present values. nullptr: the item that it deletes or moves is gone.
static std::shared_ptr<TcpUserRequest> wholeChange(const TcpUserRequest& change,
                                                   const QList<PlanItem>& plan) {
    std::shared_ptr<TcpUserRequest> whole(static_cast<TcpUserRequest*>(change.recordType().make().release()));
    fromJsonText(*whole, toJsonText(change));
    auto* item = dynamic_cast<const REQ_cmd_peopletrainchange_req*>(&change);
    const bool isDeletion = change.GetProtocol() == cmd_peopletraindel_req;
    if (!isDeletion && (!item || item->touched.isEmpty())) return whole;

    auto planned = std::ranges::find(plan, fieldNumber(change, "traintype"), &PlanItem::traintype);
    if (planned == plan.end()) return isDeletion || item->isMove() ? nullptr : whole;
    copyFields(*planned, *whole);
    if (item) copyFields(*item, *whole, item->touched);
    return whole;
}

// The changes of a plan go out one after the other, and in turn with the results that wait for the server.
Routine RequestServer::prescribe(std::shared_ptr<TcpUserRequest> change) {
    co_await changePlan(change);
    while (isUnanswered(change)) co_await nextFrame();
    SendCacheDelayUSendReq(patientOf(*change));  // the results that came behind the change
}

Routine RequestServer::changePlan(std::shared_ptr<TcpUserRequest> change) {
    const quint32 pid = patientOf(*change);
    auto isOfThisPlan = [pid](const auto& sent) { return changesPlanOf(pid, *sent); };
    while (isUnanswered(change) && *std::ranges::find_if(unansweredChanges(), isOfThisPlan) != change)
        co_await nextFrame();
    if (!isUnanswered(change)) co_return;  // given up
    auto& link = NetSocketHelper::GetInstance();
    if (!link.mayTry(*change)) co_return link.abandon(change);
    Answer<bool> sent;
    SendCacheDelayUSendReq(pid, [sent] { sent.give(true); });
    co_await sent;
    if (!isUnanswered(change)) co_return;  // given up

    // The results may still be queued. The question goes out behind them, and so the answer includes them.
    Answer<Resp> answer = ask(NewRequest<REQ_cmd_peopletraininfo_req>(pid));
    Resp reply = co_await answer;
    if (!isUnanswered(change)) co_return;  // given up
    auto* plan = toldOf<Model_cmd_peopletraininfo_over>(reply, pid);
    if (!plan) co_return leaveIncomplete(change, reply);
    if (auto whole = wholeChange(*change, plan->itemList)) co_return sendComplete(change, whole);
    link.RemoveReqDelayTm(change->GetProtocol(), change->TcpIndex, 0);
    answered(change->GetProtocol(), {.Index = change->TcpIndex, .model = nullptr});
}

Routine RequestServer::complete(std::shared_ptr<REQ_cmd_peopleupdate_req> change) {
    const quint32 pid = change->peopleid;
    // A newer change may be answered before this one is sent, which must not undo it: in fields that both
    // touched, the newer value counts.
    REQ_cmd_peopleupdate_req newer = *change;
    layUnanswered(newer, pid);
    for (const QString& field : std::as_const(change->touched))
        setFieldText(*change, field, fieldText(newer, field));
    Resp reply;
    do {
        while (isStarting(pid)) co_await nextFrame();
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peopleinfo_req>(pid));
        reply = co_await answer;
    } while (isStarting(pid));
    if (!isUnanswered(change)) co_return;  // given up
    auto* patient = toldOf<Model_cmd_peopleinfo_suc>(reply, pid);
    if (!patient) co_return leaveIncomplete(change, reply);

    Model_cmd_peopleinfo_suc newest = *patient;
    auto isUpload = [pid](const TcpUserRequest& sent) {
        return sent.Sign == NetConfig::SEND_TO_SERVER_SIGN && patientOf(sent) == pid;
    };
    if (workOperators().isOver(pid) && newestChange<TcpUserRequest>(isUpload)) {  // the end is on its way
        if (newest.trainstatus == ServerDay::Training) newest.trainstatus = ServerDay::None;
        newest.checkstatus = ServerCheck::None;
    }
    layUnanswered(newest, pid, change.get());

    auto whole = std::make_shared<REQ_cmd_peopleupdate_req>(*change);
    copyFields(newest, *whole);
    whole->touched.clear();
    sendComplete(change, whole);
    SendRequest<REQ_cmd_peopleinfo_req>(pid);  // the reply to the change doesn't bring the new values
}
