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
// It is the reply to this very request. The engine and the screens hear the reply first, so what they keep is
// up to date by then. A request that was refused by its status code, or given up after several tries, has a
// reply without type and record.
Answer<Resp> ask(const std::shared_ptr<TcpRequest>& request);

// The same, but gives such an empty reply when none has come after that many seconds.
Task<Resp> askWithin(double seconds, std::shared_ptr<TcpRequest> request);

// Ends the wait for the request that has this protocol and the index of the reply. Called with the last reply
// to it, or with an empty one when none comes.
void answered(int protocol, const Resp& reply);

// The operator's changes that nobody has answered yet. They are newer than anything that the server has told
// so far: code that shows such values, or sends them with others, starts from these changes.
void noteUnanswered(const std::shared_ptr<TcpRequest>& request, bool isOldest = false);  // if it is a change
const std::vector<std::shared_ptr<TcpRequest>>& unansweredChanges();  // the newest comes last

template <class Change, class Test>
std::shared_ptr<const Change> newestChange(Test fits) {
    const auto& changes = unansweredChanges();
    for (auto change = changes.rbegin(); change != changes.rend(); ++change)
        if (auto found = std::dynamic_pointer_cast<const Change>(*change); found && fits(*found))
            return found;
    return nullptr;
}
