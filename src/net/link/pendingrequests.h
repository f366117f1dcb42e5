#pragma once

#include <QHash>
#include <optional>

#include "net/request.h"
#include "net/resp.h"

// The requests that wait for an answer from the clinic server, or from the tablet itself.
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
    bool mayTry(const TcpRequest& planChange);  // counts the try; false: no tries are left
    void abandon(const std::shared_ptr<TcpRequest>& request);  // the operator is told
    void forget(int protocol);
    bool awaits(int protocol) const;  // an answer to such a request
    // While a list arrives, neither its request nor those behind it are overdue.
    void notePage(const Resp& reply);

    // When another operator logs in, the questions and starts of the last one are forgotten. His changes are
    // made all the same, and their answers are heard when they are about a patient, whose work goes on.
    // Registration and password recovery need no login: their answers are always heard, and they are never
    // sent again.
    static bool isObsolete(const TcpRequest& request);
    bool isForAnother(const Resp& reply) const;

protected:
    // The oldest request, once, when it has waited too long. No time before the given one counts.
    std::shared_ptr<TcpRequest> takeOverdue(double notBefore);
    void DealCacheRequest();  // after a login: sends them again

    // A login isn't among the waiting requests, so a missing reply to it has to be noticed apart.
    bool awaitsLoginReply() const { return m_awaitsLoginReply; }
    bool isLoginOverdue(double notBefore) const;

private:
    struct Pending {
        quint32 key;
        std::shared_ptr<TcpRequest> request;
        std::optional<double> since;  // frame time; none: it can't become overdue
    };
    auto find(quint32 key) { return std::ranges::find(m_pending, key, &Pending::key); }
    void noteAsker(const TcpRequest& request);

    std::vector<Pending> m_pending;  // in the order in which they were sent
    QHash<quint32, int> mReqCacheRepeatSendTimesDict;
    QHash<quint32, quint32> m_others;  // who asked, where that was another operator
    double m_loginSince = 0;           // frame time at which the last login was sent
    bool m_awaitsLoginReply = false;
};
