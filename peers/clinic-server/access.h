#pragma once

#include <QDateTime>
#include <QHash>

#include "localdb/handlers/answering.h"

// Who may ask the clinic server what.

// Whoever is at the other end of one link, as far as the server's answers have shown it.
class Visitor {
public:
    explicit Visitor(bool mayRegister) : m_mayRegister(mayRegister) {}

    quint32 userid() const { return m_userid; }  // who is logged in; 0: nobody
    void logOut() { m_userid = 0; }
    void learnFrom(const QByteArray& reply);

    // Wraps what the response has as `around`. A request that this visitor may not make is refused, and
    // changes nothing.
    OfflineResp::Around guard(const OfflineResp& resp);

private:
    quint16 admitNewPassword(const OfflineResp& resp);

    bool m_mayRegister;
    quint32 m_userid = 0;
    QHash<quint32, QDateTime> m_codes;  // when an operator's phone was sent a verification code
};

// The answer to a request that isn't carried out. Nothing when no message answers it.
Bodies refusalOf(const TcpRequest& request, quint16 code);
