#pragma once

#include <QHash>
#include <optional>

#include "net/request.h"
#include "net/resp.h"

// The requests that wait for an answer, of the clinic server or of the tablet itself.
class PendingRequests {
public:
    static constexpr int REQ_ERRO_OVER_TIME = 10;  // whole seconds without an answer that are still all right

    void AddReqDelayTm(const std::shared_ptr<TcpRequest>& request);
    void RemoveReqDelayTm(quint16 protocol, quint16 tcpIndex, quint16 code);  // answered, with this code
    std::shared_ptr<TcpRequest> GetCacheRequestAndRemove(quint16 protocol, quint16 tcpIndex);
    // A kept request goes out with the next login, before the waiting ones. It may be among those already.
    void putFirst(const std::shared_ptr<TcpRequest>& request, int repeats);
    int repeatsOf(const TcpRequest& request) const;
    void stopTime(const TcpRequest& request);   // it only goes out later, and is added again then
    bool mayTry(const TcpRequest& planChange);  // counts the try; false: it has had them all
    void abandon(const std::shared_ptr<TcpRequest>& request);  // the operator is told
    void forget(int protocol);
    bool awaits(int protocol) const;  // an answer to such a request
    // While a list arrives, neither its request nor those behind it are overdue.
    void notePage(const Resp& reply);

    // What an operator has left behind is nothing to the next one. Questions and starts are forgotten.
    // Changes are made all the same, and heard when they are of a patient: his work goes on. Registration and
    // password recovery belong to no login: they are heard whomever they name, and never sent again.
    static bool isObsolete(const TcpRequest& request);
    bool isForAnother(const Resp& reply) const;

protected:
    // The oldest request, once, when it has waited too long. No time before the given one counts.
    std::shared_ptr<TcpRequest> takeOverdue(double notBefore);
    void DealCacheRequest();  // after a login: sends them again

    // No request waits for an answer while the login does, so nothing else would notice that none comes.
    bool awaitsLoginReply() const { return m_awaitsLoginReply; }
    bool isLoginOverdue(double notBefore) const;

private:
    struct Pending {
        quint32 key;
        std::shared_ptr<TcpRequest> request;
        std::optional<double> since;  // frame time; none: it has waited too long already
    };
    auto find(quint32 key) { return std::ranges::find(m_pending, key, &Pending::key); }
    void noteAsker(const TcpRequest& request);

    std::vector<Pending> m_pending;  // in the order in which they were sent
    QHash<quint32, int> mReqCacheRepeatSendTimesDict;
    QHash<quint32, quint32> m_others;  // who asked, where that was another operator
    double m_loginSince = 0;           // frame time at which the last login was sent
    bool m_awaitsLoginReply = false;
};
