// A form's change of a patient's record. Hours may pass until it goes out, and others work with him
// meanwhile.

#include <algorithm>

#include "core/records/fields.h"
#include "engine/requestserver.h"
#include "net/ask.h"
#include "net/dataholder.h"
#include "net/link/netsockethelper.h"
#include "net/netconfig.h"
#include "patients/newestrecord.h"
#include "patients/usermanager.h"
#include "platform/frames.h"

bool RequestServer::completes(const std::shared_ptr<TcpRequest>& request) {
    auto change = std::dynamic_pointer_cast<REQ_cmd_peopleupdate_req>(request);
    if (!change || change->touched.isEmpty()) return false;
    if (auto earlier = m_completions.take(change->TcpIndex)) earlier->stop();
    NetSocketHelper::GetInstance().stopTime(*change);
    m_completions.insert(change->TcpIndex, start(*this, complete(change)));
    return true;
}

Routine RequestServer::complete(std::shared_ptr<REQ_cmd_peopleupdate_req> change) {
    const quint32 pid = change->peopleid;
    auto& link = NetSocketHelper::GetInstance();
    // A newer change may be answered before the question is: what both have touched is as that one has it.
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
    if (std::ranges::find(unansweredChanges(), change) == unansweredChanges().end()) co_return;  // given up

    auto* patient = reply.as<Model_cmd_peopleinfo_suc>();
    if (!patient) {
        // After his own login it is asked again. Another operator may not know the patient.
        if (change->OperatorId != UserManager::UserId && reply.Code) {
            link.RemoveReqDelayTm(change->GetProtocol(), change->TcpIndex, Error::LogIn);
            answered(change->GetProtocol(),
                     {.Index = change->TcpIndex, .Code = Error::LogIn, .model = nullptr});
        } else if (!(reply.Code & Error::LogIn)) {
            link.abandon(change);
        }
        co_return;
    }
    Model_cmd_peopleinfo_suc newest = *patient;
    auto isUpload = [pid](const TcpUserRequest& sent) {
        return sent.Sign == NetConfig::SEND_TO_SERVER_SIGN && patientOf(sent) == pid;
    };
    if (workOperators().isOver(pid) && newestChange<TcpUserRequest>(isUpload)) {  // his end is on its way
        if (newest.trainstatus == ServerDay::Training) newest.trainstatus = ServerDay::None;
        newest.checkstatus = ServerCheck::None;
    }
    layUnanswered(newest, pid, change.get());

    auto whole = std::make_shared<REQ_cmd_peopleupdate_req>(*change);
    copyFields(newest, *whole);
    whole->touched.clear();
    whole->Sign = NetConfig::SEND_TO_SERVER_SIGN;  // what is kept is the change
    DataStream body;
    whole->Serialize(body);
    link.AddReqDelayTm(change);
    SendMessage(whole, frameOf(body.ToByteArray()));
    SendRequest<REQ_cmd_peopleinfo_req>(pid);  // the answer doesn't bring what was changed
}
