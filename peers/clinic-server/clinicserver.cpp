/*
 * Takes the links of tablets, cuts their bytes into requests and answers each from the database. A
 * request goes from receive() through answer() to responseTo(), which wraps the handler in the
 * checks and side effects around it. The reply comes back through send(), which lets the link's
 * Visitor learn from it before it is written. A login stops the reading of its link until its
 * answer is out, and send() then calls receive() again for what waited.
 */
#include "clinic-server/clinicserver.h"

#include <QTimer>

#include "clinic-server/keptanswers.h"
#include "core/logger.h"
#include "examrules/examinationhandlers.h"
#include "net/requestkinds.h"

ClinicServer::ClinicServer(SQLiteAsyncHelper& database, const Trouble& trouble, bool takesRegistrations)
    : m_database(database), m_trouble(trouble), m_takesRegistrations(takesRegistrations) {
    addHandlers(examinationHandlers());
    addHandlers(serverHandlers());
    QObject::connect(&m_server, &QTcpServer::pendingConnectionAvailable,
                     [this] { accept(m_server.nextPendingConnection()); });
}

void ClinicServer::accept(QTcpSocket* socket) {
    // Connected before the refusal below, so that a socket aborted there is freed too.
    QObject::connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
    if (m_trouble.refuses) return socket->abort();
    auto client = std::make_shared<Client>(Client{socket, Visitor(m_takesRegistrations)});
    m_clients += client;
    // These connections hold the client by shared pointer, so it lives until its socket is
    // deleted, even after leaving m_clients.
    QObject::connect(socket, &QTcpSocket::disconnected, [=, this] { m_clients.removeOne(client); });
    QObject::connect(socket, &QTcpSocket::readyRead, [=, this] { receive(client); });
}

void ClinicServer::receive(const std::shared_ptr<Client>& client) {
    QByteArray bytes = client->socket->readAll();
    client->received.PushData(bytes.constData(), bytes.size());
    // Both flags are checked again for each request, since answer() may abort the link or begin a
    // login.
    while (client->isConnected() && !client->isLoggingIn && client->received.IsFinished()) {
        QByteArray body = client->received.mRecvData;
        client->received.RemoveFromHead();
        answer(client, body);
    }
    if (client->received.isBroken()) client->socket->abort();
}

void ClinicServer::answer(const std::shared_ptr<Client>& client, const QByteArray& body) {
    // The count starts at 1: with lose = 3 the third request closes its link, and the default 0
    // loses none.
    if (++m_requests == m_trouble.lose) return client->socket->abort();
    std::shared_ptr<TcpRequest> request;
    try {
        // A body that ends too early or is no TcpRequest leaves this null, and is logged below.
        request = std::dynamic_pointer_cast<TcpRequest>(readRequest(body));
    } catch (const EndOfData&) {
    }
    if (!request || !answer(client, request))
        Logger::LogWarning(format(u"Not answered: request {0}", qFromBigEndian<quint16>(body.constData())));
}

bool ClinicServer::answer(const std::shared_ptr<Client>& client, const std::shared_ptr<TcpRequest>& request) {
    client->index = request->TcpIndex;
    if (request->GetProtocol() == cmd_login_req) {
        // After a failed login nobody is logged in here, since only a success sets the id again.
        client->visitor.logOut();
        client->isLoggingIn = true;
    }
    if (client->visitor.userid() || !needsLogin(request->GetProtocol()))
        return answerOffline(*this, responseTo(client, request)) != nullptr;
    const Bodies refusal = refusalOf(*request, Error::LogIn);
    for (const QByteArray& body : refusal) send(client, body);
    return !refusal.isEmpty();
}

OfflineResp ClinicServer::responseTo(const std::shared_ptr<Client>& client,
                                     const std::shared_ptr<const TcpRequest>& request) {
    // Filled while the database answers and emptied by the first reply, so further replies don't
    // push again. The asker is held weakly: colleagues get their messages even if its link has
    // gone.
    auto push = std::make_shared<Push>();
    auto reply = [this, push, asker = std::weak_ptr(client)](const QByteArray& body) {
        sendToClinic(std::exchange(*push, {}));
        if (auto client = asker.lock()) send(client, body);
    };
    OfflineResp resp{request, m_database, 0, reply};
    resp.around = [push, protocol = request->GetProtocol(), values = resp.values()](
                      SqlConnection& database, const std::function<Bodies()>& answer) {
        return answerAndPush(database, protocol, values, answer, *push);
    };
    resp.around = onlyOnce(resp);
    // The last wrapper runs first, so a refused request reaches none of the inner ones.
    resp.around = client->visitor.guard(resp);
    return resp;
}

void ClinicServer::sendToClinic(const Push& push) {
    for (const auto& client : std::as_const(m_clients))
        if (push.operators.contains(client->visitor.userid()))
            for (const QByteArray& body : push.messages) send(client, body);
}

void ClinicServer::send(const std::shared_ptr<Client>& client, const QByteArray& body) {
    int protocol = qFromBigEndian<quint16>(body.constData());
    // Has to come before pushOthersOff(), which compares the id learned here.
    client->visitor.learnFrom(body);
    if (protocol == cmd_login_scuess) pushOthersOff(client);
    // Even without a delay this runs later from the event loop, not inside the loop of receive().
    // With the socket as context, it is dropped once the socket is deleted.
    QTimer::singleShot(m_trouble.delay, Qt::PreciseTimer, client->socket, [=, this] {
        if (client->isConnected()) client->socket->write(frameOf(body));
        if (protocol != cmd_login_scuess && protocol != cmd_login_fialed) return;
        client->isLoggingIn = false;
        receive(client);
    });
}

// An operator is logged in on one link only.
void ClinicServer::pushOthersOff(const std::shared_ptr<Client>& client) {
    // A copy, because disconnecting may remove a client from m_clients during the loop.
    const auto clients = m_clients;
    for (const auto& other : clients) {
        if (other == client || other->visitor.userid() != client->visitor.userid()) continue;
        // Written directly: what send() puts off would find the link already closing, while
        // disconnectFromHost() still lets written bytes out.
        other->socket->write(frameOf(writeReply(cmd_logoned_squeeze, other->index, 0)));
        other->socket->disconnectFromHost();
    }
}
