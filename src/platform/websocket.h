#pragma once

#include <QString>
#include <QUrl>
#include <memory>
#include <optional>

class QWebSocket;

// One connection to a WebSocket server, for a routine to look at frame by frame. It is cut when this object
// goes.
class WebSocket {
public:
    WebSocket(const QUrl& url, quint64 longestMessage);  // begins to connect
    ~WebSocket();

    enum State { Connecting, Open, Closed };
    State state() const { return m_state; }
    QString error() const { return m_error; }  // why it is closed; empty when one side has just closed it

    void send(const QString& text);
    const std::optional<QString>& firstMessage() const { return m_message; }
    void close(const QString& reason);

private:
    std::unique_ptr<QWebSocket> m_socket;
    State m_state = Connecting;
    QString m_error;
    std::optional<QString> m_message;
};
