/*
 * Answers GET and HEAD requests for the files of one folder, one request for each connection.
 * receive() waits until the request's header is complete, has fileAt() find the file, and writes
 * the status and length. The content follows piece by piece, driven by the socket's own
 * bytesWritten signal.
 */
#include "clinic-server/fileserver.h"

#include <QDir>
#include <QFile>
#include <QTcpSocket>
#include <QUrl>

FileServer::FileServer(const QString& folder) {
    QDir().mkpath(folder);
    // The folder must exist by now, since a missing path has an empty canonical form.
    m_folder = QFileInfo(folder).canonicalFilePath();
    QObject::connect(&m_server, &QTcpServer::pendingConnectionAvailable, [this] {
        QTcpSocket* client = m_server.nextPendingConnection();
        QObject::connect(client, &QTcpSocket::disconnected, client, &QObject::deleteLater);
        QObject::connect(client, &QTcpSocket::readyRead, [this, client] { receive(client); });
    });
}

// The file that an address names. Neither ".." nor a link leads out of the folder.
QString FileServer::fileAt(const QByteArray& address) const {
    QString path = QUrl::fromEncoded(address).path(QUrl::FullyDecoded);
    QString file = QFileInfo(m_folder + path).canonicalFilePath();
    // The slash keeps out neighbours: for the folder /srv/a, the file /srv/ab/x doesn't match. A
    // missing file has an empty path and fails here too.
    return file.startsWith(m_folder + u'/') && QFileInfo(file).isFile() ? file : QString();
}

void FileServer::receive(QTcpSocket* client) const {
    constexpr qint64 longest = 16 * 1024;
    // Peeking leaves the bytes in the socket, so the next readyRead sees the request from its
    // beginning. One that fills 16 KiB without ending its header is cut off.
    QByteArray request = client->peek(longest);
    if (!request.contains("\r\n\r\n")) {
        if (request.size() == longest) client->abort();
        return;
    }
    client->readAll();

    QList<QByteArray> line = request.first(request.indexOf("\r\n")).split(' ');
    bool known = line[0] == "GET" || line[0] == "HEAD";
    auto* file = new QFile(fileAt(line.value(1)), client);
    bool found = known && !file->fileName().isEmpty() && file->open(QIODevice::ReadOnly);
    client->write(QByteArray("HTTP/1.1 ") +
                  (found   ? "200 OK"
                   : known ? "404 Not Found"
                           : "405 Method Not Allowed") +
                  "\r\nConnection: close\r\nContent-Length: " + QByteArray::number(found ? file->size() : 0) +
                  "\r\n\r\n");
    if (!found || line[0] == "HEAD") return client->disconnectFromHost();

    // Piece by piece: a package is larger than memory should hold.
    QObject::connect(client, &QTcpSocket::bytesWritten, file, [client, file] {
        // Writing the header above brings the first signal. A piece is added only while less than
        // one is waiting, so under 512 KiB is queued.
        constexpr qint64 piece = 256 * 1024;
        if (client->bytesToWrite() < piece) client->write(file->read(piece));
        if (file->atEnd()) client->disconnectFromHost();
    });
}
