/*
 * Keeps the requests that still lack an answer, in the order in which they were sent, so that they
 * can be noticed when overdue and sent again after a login. Sending adds a request and its answer
 * removes it. In between, takeOverdue() reports it once, and DealCacheRequest() sorts all that
 * wait into those to drop, to leave alone, to send again or to give up. Protocol and index
 * together form the key that the waiting list, the repeat counts and the notes about other
 * operators share. A login is only noted by its time and a flag.
 */
#include "net/link/pendingrequests.h"

#include "core/gametool.h"
#include "core/logger.h"
#include "net/ask.h"
#include "net/link/clientserverproxy.h"
#include "net/link/sockethelper.h"
#include "net/netconfig.h"
#include "net/requestkinds.h"
#include "platform/frames.h"

static constexpr int mostRepeats = 3;

static quint32 keyOf(const TcpRequest& request) {
    return GameTool::CombineUshortToInt(request.GetProtocol(), request.TcpIndex);
}

// The operator of the request when it isn't the one who logged in last, else 0.
static quint32 otherAskerOf(const TcpRequest& request) {
    // 0 also stands for a request that needs no login or carries no operator, so such requests are
    // never taken for another's.
    if (!needsLogin(request.GetProtocol())) return 0;
    auto* asked = dynamic_cast<const TcpUserRequest*>(&request);
    return asked && asked->OperatorId != TcpUserRequest::UserId ? asked->OperatorId : 0;
}

bool PendingRequests::isObsolete(const TcpRequest& request) {
    if (!needsLogin(request.GetProtocol())) return true;
    return otherAskerOf(request) && !isLastingChange(request.GetProtocol());
}

// Called when a request is sent and again after each login. If the operator who asked is the
// present one again, his note goes, and the answers count as his.
void PendingRequests::noteAsker(const TcpRequest& request) {
    if (quint32 other = otherAskerOf(request))
        m_others.insert(keyOf(request), other);
    else
        m_others.remove(keyOf(request));
}

// A page names no request: the message that completes the list does.
static quint32 keyOf(const Resp& reply) {
    const MessageType* type = reply.type;
    if (type->kind == MessageKind::Page) type = messageType(type->completeProtocol);
    return GameTool::CombineUshortToInt(type->answers, reply.Index);
}

bool PendingRequests::isForAnother(const Resp& reply) const {
    if (reply.isFromDevice() || reply.isLocal()) return false;
    // Without a note the present operator's id is the default, so the reply passes as his own.
    return m_others.value(keyOf(reply), TcpUserRequest::UserId) != TcpUserRequest::UserId;
}

void PendingRequests::notePage(const Resp& reply) {
    if (reply.type->kind != MessageKind::Page || reply.isLocal()) return;
    // The list is in sending order, so the loop reaches the page's request and those sent after
    // it. Where the time is stopped, it stays stopped.
    for (auto pending = find(keyOf(reply)); pending != m_pending.end(); ++pending)
        if (pending->since) pending->since = Frames::instance().time();
}

void PendingRequests::AddReqDelayTm(const std::shared_ptr<TcpRequest>& request) {
    double now = Frames::instance().time();
    if (request->GetProtocol() == cmd_login_req) {
        m_loginSince = now;
        m_awaitsLoginReply = true;
        return Logger::Log(u"cmd_login_req don't need add to delay tm"_s);
    }
    noteAsker(*request);
    // A request that already waits with its time running is left untouched: sending it again
    // doesn't extend its time.
    quint32 key = keyOf(*request);
    // The link isn't renewed for an upload that the server never answers: the upload comes again anyway.
    if (mReqCacheRepeatSendTimesDict.value(key) > mostRepeats) return;
    auto known = find(key);
    if (known == m_pending.end())
        m_pending.push_back({key, request, now});
    else if (!known->since)
        *known = {key, request, now};  // it keeps its place: a new link sends it before later ones
}

void PendingRequests::RemoveReqDelayTm(quint16 protocol, quint16 tcpIndex, quint16 code) {
    Logger::Log(format(u"RemoveReqDelayTm protocol:{0},needDelRepeatSend:true", protocol));
    if (protocol == cmd_login_req) {
        m_awaitsLoginReply = false;
        return Logger::Log(u"cmd_login_req don't need add to delay tm"_s);
    }
    GetCacheRequestAndRemove(protocol, tcpIndex);
    ClientServerProxy::Current().DealCache(protocol, tcpIndex, code);
}

std::shared_ptr<TcpRequest> PendingRequests::GetCacheRequestAndRemove(quint16 protocol, quint16 tcpIndex) {
    quint32 key = GameTool::CombineUshortToInt(protocol, tcpIndex);
    // The count goes even when the request isn't waiting, so a later request with the same key
    // starts from none.
    mReqCacheRepeatSendTimesDict.remove(key);
    auto pending = find(key);
    if (pending == m_pending.end()) return nullptr;
    auto request = pending->request;
    m_pending.erase(pending);
    return request;
}

void PendingRequests::putFirst(const std::shared_ptr<TcpRequest>& request, int repeats) {
    quint32 key = keyOf(*request);
    if (find(key) != m_pending.end()) return;
    // Without a time it can't become overdue before it is really sent. When several are put first,
    // the last one put is in front.
    m_pending.insert(m_pending.begin(), {key, request, {}});
    mReqCacheRepeatSendTimesDict.insert(key, repeats);
    noteUnanswered(request, true);
}

int PendingRequests::repeatsOf(const TcpRequest& request) const {
    return mReqCacheRepeatSendTimesDict.value(keyOf(request));
}

void PendingRequests::stopTime(const TcpRequest& request) {
    if (auto pending = find(keyOf(request)); pending != m_pending.end()) pending->since.reset();
}

bool PendingRequests::mayTry(const TcpRequest& planChange) {
    const quint32 key = keyOf(planChange);
    // The first try counts 0 and the repeats 1, 2 and 3. The next call arrives at 4 and is
    // refused, so a change gets one try and three repeats, unless putFirst() has set a higher
    // start.
    const int repeats = mReqCacheRepeatSendTimesDict.value(key, -1) + 1;
    mReqCacheRepeatSendTimesDict.insert(key, repeats);
    return repeats <= mostRepeats;
}

// The request mustn't be a reference into m_pending, since its entry is erased before the request
// is used again. Where the tablet doesn't answer the request itself, whoever asked gets a reply
// without a model.
void PendingRequests::abandon(const std::shared_ptr<TcpRequest>& request) {
    auto& server = ClientServerProxy::Current();
    RemoveReqDelayTm(request->GetProtocol(), request->TcpIndex, 0);
    server.giveUp(*request);
    if (!server.isAnsweredHere(*request))
        answered(request->GetProtocol(), {.Index = request->TcpIndex, .model = nullptr});
}

void PendingRequests::forget(int protocol) {
    std::erase_if(m_pending,
                  [=](const Pending& pending) { return pending.request->GetProtocol() == protocol; });
}

bool PendingRequests::awaits(int protocol) const {
    return std::ranges::any_of(
        m_pending, [=](const Pending& pending) { return pending.request->GetProtocol() == protocol; });
}

static bool isOverdue(double since) {
    // With the limit of 10, a request is overdue from 11 seconds on: 10.9 are still 10 whole ones.
    return Frames::instance().time() - since >= PendingRequests::REQ_ERRO_OVER_TIME + 1;
}

bool PendingRequests::isLoginOverdue(double notBefore) const {
    return m_awaitsLoginReply && isOverdue(std::max(m_loginSince, notBefore));
}

std::shared_ptr<TcpRequest> PendingRequests::takeOverdue(double notBefore) {
    // The time begins anew with a login, since that sends the request again.
    auto overdue = std::ranges::find_if(m_pending, [&](const Pending& pending) {
        // Sent at 100, with a login at 105 and notBefore at 98, it is overdue from 116 on.
        return pending.since && isOverdue(std::max({*pending.since, m_loginSince, notBefore}));
    });
    if (overdue == m_pending.end()) return nullptr;
    // Stopping the time is what makes it be reported once. It goes on waiting, and AddReqDelayTm()
    // starts the time anew when it is sent again.
    overdue->since.reset();
    return overdue->request;
}

void PendingRequests::DealCacheRequest() {
    auto& server = ClientServerProxy::Current();
    // The list is taken out first, because RemoveReqDelayTm() and abandon() change m_pending while
    // it is being walked. What is sent again gets back in through AddReqDelayTm().
    auto pending = std::exchange(m_pending, {});
    std::erase_if(pending, [this](const Pending& left) {
        // The notes have to be renewed for the operator who has just logged in before the requests
        // are judged.
        noteAsker(*left.request);
        if (!isObsolete(*left.request)) return false;
        RemoveReqDelayTm(left.request->GetProtocol(), left.request->TcpIndex, 0);
        return true;
    });
    Logger::Log(format(u"DealCacheRequest mReqCacheDict:{0}", pending.size()));

    std::vector<std::shared_ptr<Request>> again;
    for (const auto& [key, request, since] : pending) {
        Logger::Log(
            format(u"DealCacheRequest protocol:{0} tcpIndex:{1}", request->GetProtocol(), request->TcpIndex));
        NetConfig::numberBehind(request->TcpIndex);
        if (since && server.isAnsweredHere(*request)) {
            m_pending.push_back({key, request, since});  // its answer is on the way
            continue;
        }
        // A change of a plan may have to wait for others: its tries are counted when its turn comes (mayTry).
        int repeats = changesPlan(request->GetProtocol()) ? 0 : ++mReqCacheRepeatSendTimesDict[key];
        if (server.willUpload(*request)) continue;
        if (repeats <= mostRepeats) {
            again.push_back(request);
        } else {
            Logger::LogError(format(u"tcpProtocol:{0},已经重发过3次了，不重发了", request->GetProtocol()));
            abandon(request);
        }
    }
    // They are handed over together and in their old order, ahead of what is queued already.
    SocketHelper::Instance().sendFirst(again);
    server.SendCacheDelayUSendReq(0);
}
