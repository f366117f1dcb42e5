/*
 * Plays a web server on the local machine with prepared answers. A new connection becomes
 * `client`, what it sends is added to `request`, and once the text ends with a blank line one
 * answer goes out. The answers are read at that moment, so a test may change them between
 * requests.
 */
#pragma once

#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QUrl>
#include <memory>

#include "platform/text.h"

// Gives its answer to every request, and then hangs up unless told to stay.
class HttpServer {
public:
    // Takes over a given server, which may be of a derived class, or makes a plain one.
    explicit HttpServer(const QByteArray& itsAnswer, bool stays = false,
                        std::unique_ptr<QTcpServer> server = nullptr)
        : answer(itsAnswer), m_server(server ? std::move(server) : std::make_unique<QTcpServer>()) {
        // No port is named, so the system picks a free one, which url() reads back.
        m_server->listen(QHostAddress::LocalHost);
        QObject::connect(m_server.get(), &QTcpServer::pendingConnectionAvailable, [=, this] {
            client = m_server->nextPendingConnection();
            if (!client) return;  // its handshake isn't over
            QObject::connect(client, &QTcpSocket::readyRead, [=, this] {
                request += client->readAll();
                if (!request.endsWith("\r\n\r\n")) return;
                client->write(answersFirst.isEmpty() ? answer : answersFirst.takeFirst());
                if (!stays) client->disconnectFromHost();
            });
        });
    }
    QUrl url(const QString& scheme = u"http"_s) const {
        return QUrl(format(u"{0}://localhost:{1}/file", scheme, m_server->serverPort()));
    }
    // False before the first client comes, and again when its socket has been deleted.
    bool isLeft() const { return client && client->state() != QTcpSocket::ConnectedState; }

    QByteArray answer;
    QList<QByteArray> answersFirst;  // to the first requests, in place of `answer`
    QByteArray request;              // all that came
    QPointer<QTcpSocket> client;

private:
    std::unique_ptr<QTcpServer> m_server;
};

// The length is given apart from the content, so an answer can promise more bytes than it has.
inline QByteArray httpAnswer(const QByteArray& status, int length, const QByteArray& content) {
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + QByteArray::number(length) + "\r\n\r\n" + content;
}
