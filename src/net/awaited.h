#pragma once

#include <QSet>

#include "net/request.h"
#include "net/resp.h"

// The requests that a screen waits for. A late reply to another one, perhaps about another patient, isn't its
// answer.
class Awaited {
public:
    void send(const std::shared_ptr<TcpRequest>& request) {
        m_indexes += request->TcpIndex;
        request->Send();
    }
    bool isAnswer(const Resp& reply) { return m_indexes.remove(reply.Index); }  // once for each
    bool any() const { return !m_indexes.isEmpty(); }
    void clear() { m_indexes.clear(); }

private:
    QSet<quint16> m_indexes;
};
