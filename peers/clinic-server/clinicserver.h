#pragma once

#include <QTcpServer>
#include <QTcpSocket>

#include "clinic-server/access.h"
#include "clinic-server/serverhandlers.h"
#include "net/dataholder.h"

// The clinic server: it takes the links of tablets and answers them from its database.

// What can go wrong on the way to a clinic server.
struct Trouble {
    int lose = 0;          // closes the link at this request, counted over all links
    int delay = 0;         // milliseconds before each reply
    bool refuses = false;  // closes every new connection
};

// The clinic server's side of the tablet's link, for this machine only. It answers from a database, by the
// handlers that the tablet has for itself.
class ClinicServer : public Owner {
public:
    ClinicServer(SQLiteAsyncHelper& database, const Trouble& trouble, bool takesRegistrations = false);
    bool listen(quint16 port) { return m_server.listen(QHostAddress::LocalHost, port); }
    quint16 port() const { return m_server.serverPort(); }

private:
    struct Client {
        QTcpSocket* socket;
        Visitor visitor;
        DataHolder received = {};
        quint16 index = 0;         // of the last request
        bool isLoggingIn = false;  // what comes behind a login waits for its answer

        bool isConnected() const { return socket->state() == QTcpSocket::ConnectedState; }
    };

    void accept(QTcpSocket* socket);
    void receive(const std::shared_ptr<Client>& client);
    void answer(const std::shared_ptr<Client>& client, const QByteArray& body);
    bool answer(const std::shared_ptr<Client>& client, const std::shared_ptr<TcpRequest>& request);
    OfflineResp responseTo(const std::shared_ptr<Client>& client,
                           const std::shared_ptr<const TcpRequest>& request);
    void sendToClinic(const Push& push);
    void send(const std::shared_ptr<Client>& client, const QByteArray& body);
    void pushOthersOff(const std::shared_ptr<Client>& client);

    SQLiteAsyncHelper& m_database;
    Trouble m_trouble;
    bool m_takesRegistrations;
    int m_requests = 0;
    QList<std::shared_ptr<Client>> m_clients;
    QTcpServer m_server;
};
