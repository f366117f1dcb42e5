/*
 * Turns the signals of a QWebSocket into a state, an error and a first message that can be read at
 * any time. The handlers are connected before the socket opens, so none of its signals comes too
 * early for them.
 */
#include "platform/websocket.h"

#include <QWebSocket>

#include "platform/text.h"

WebSocket::WebSocket(const QUrl& url, quint64 longestMessage) : m_socket(std::make_unique<QWebSocket>()) {
    QWebSocket* socket = m_socket.get();
    socket->setMaxAllowedIncomingFrameSize(longestMessage);
    socket->setMaxAllowedIncomingMessageSize(longestMessage);

    // Text and binary messages end up here alike; once one is kept, later ones are dropped.
    auto take = [this](const QString& text) {
        if (!m_message) m_message = text;
    };
    QObject::connect(socket, &QWebSocket::textMessageReceived, take);
    QObject::connect(socket, &QWebSocket::binaryMessageReceived,
                     [take](const QByteArray& bytes) { take(QString::fromUtf8(bytes)); });
    QObject::connect(socket, &QWebSocket::connected, [this] { m_state = Open; });
    QObject::connect(socket, &QWebSocket::disconnected, [=, this] {
        if (socket->closeCode() == QWebSocketProtocol::CloseCodeTooMuchData)
            m_error = format(u"A message may have {0} bytes at the most.", longestMessage);
        m_state = Closed;
    });
    // Once connected, the other side's hanging up is an ordinary end and leaves no error.
    QObject::connect(socket, qOverload<QAbstractSocket::SocketError>(&QWebSocket::error),
                     [=, this](auto error) {
                         if (m_state == Connecting || error != QAbstractSocket::RemoteHostClosedError)
                             m_error = socket->errorString();
                         m_state = Closed;
                     });
    socket->open(url);
}

// The handlers write to members that go before m_socket does, so they are cut off first.
WebSocket::~WebSocket() {
    m_socket->disconnect();
    m_socket->abort();
}

void WebSocket::send(const QString& text) { m_socket->sendTextMessage(text); }

void WebSocket::close(const QString& reason) { m_socket->close(QWebSocketProtocol::CloseCodeNormal, reason); }
