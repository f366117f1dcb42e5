#pragma once

#include <QTcpServer>

// Serves the files of one folder over HTTP, to programs on this machine.
class FileServer {
public:
    explicit FileServer(const QString& folder);
    bool listen(quint16 port) { return m_server.listen(QHostAddress::LocalHost, port); }
    quint16 port() const { return m_server.serverPort(); }

private:
    void receive(QTcpSocket* client) const;
    QString fileAt(const QByteArray& address) const;

    QString m_folder;
    QTcpServer m_server;
};
