#pragma once

#include "net/request.h"
#include "net/resp.h"
#include "platform/routine.h"

// The usual way to wait for an answer:
//
//     Answer<Resp> answer = ask(NewRequest<REQ_cmd_peopleinfo_req>(pid));
//     Resp reply = co_await answer;
//     if (auto* patient = reply.as<Model_cmd_peopleinfo_suc>()) ...
//
// It is the reply to this very request, and comes when the engine and the screens have heard it: what they
// keep is up to date. A request that was refused by its status code, or given up after several tries, has a
// reply without type and record.
Answer<Resp> ask(const std::shared_ptr<TcpRequest>& request);

// The same, but after that many seconds it goes on with such an empty reply.
Task<Resp> askWithin(double seconds, std::shared_ptr<TcpRequest> request);

// For whoever brings the answers: the last word on the request of this protocol that the reply names.
void answered(int protocol, const Resp& reply);

// What the operator has changed and nobody has answered yet. It is newer than anything that the server has
// told so far: whoever shows such values, or sends them with others, starts from it.
void noteUnanswered(const std::shared_ptr<TcpRequest>& request, bool isOldest = false);  // if it is one
const std::vector<std::shared_ptr<TcpRequest>>& unansweredChanges();  // the newest comes last

template <class Change, class Test>
std::shared_ptr<const Change> newestChange(Test fits) {
    const auto& changes = unansweredChanges();
    for (auto change = changes.rbegin(); change != changes.rend(); ++change)
        if (auto found = std::dynamic_pointer_cast<const Change>(*change); found && fits(*found))
            return found;
    return nullptr;
}
