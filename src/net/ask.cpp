/*
 * Matches replies with the requests that wait for them, by protocol and index, and keeps the
 * operator's unanswered changes in order. A final reply ends both the wait and the change's place
 * in the list.
 */
#include "net/ask.h"

#include <QHash>

#include "core/gametool.h"
#include "net/requestkinds.h"
#include "platform/frames.h"

static QHash<quint32, Answer<Resp>> awaited;  // by protocol and index
static std::vector<std::shared_ptr<TcpRequest>> changes;

Answer<Resp> ask(const std::shared_ptr<TcpRequest>& request) {
    Answer<Resp> answer;
    // Filed before sending, so that even an immediate reply finds its answer.
    awaited.insert(GameTool::CombineUshortToInt(request->GetProtocol(), request->TcpIndex), answer);
    request->Send();
    return answer;
}

Task<Resp> askWithin(double seconds, std::shared_ptr<TcpRequest> request) {
    Answer<Resp> answer = ask(request);
    const double until = Frames::instance().time() + seconds;
    while (!answer.settled() && Frames::instance().time() < until) co_await nextFrame();
    // The entry stays in awaited, and a late reply still removes it.
    if (!answer.settled()) co_return Resp();
    co_return co_await answer;
}

void answered(int protocol, const Resp& reply) {
    if (reply.Code & Error::SendAgain) return;  // the request goes out again
    // A refusal removes the change as well.
    std::erase_if(changes, [&](const auto& change) {
        return change->TcpIndex == reply.Index && change->GetProtocol() == protocol;
    });
    // For a reply that nobody awaits, take gives a new Answer without a listener.
    awaited.take(GameTool::CombineUshortToInt(protocol, reply.Index))
        .give(reply.isAccepted() ? reply : Resp{.Index = reply.Index, .Code = reply.Code, .model = nullptr});
}

void noteUnanswered(const std::shared_ptr<TcpRequest>& request, bool isOldest) {
    bool isChange = isLastingChange(request->GetProtocol()) && !request->recordType().hasSecret();
    // A change that is sent again keeps its place.
    if (!isChange || std::ranges::find(changes, request) != changes.end()) return;
    changes.insert(isOldest ? changes.begin() : changes.end(), request);
}

const std::vector<std::shared_ptr<TcpRequest>>& unansweredChanges() { return changes; }
