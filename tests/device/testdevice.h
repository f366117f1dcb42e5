#pragma once

#include <QTcpSocket>

#include "net/dataholder.h"
#include "net/datastream.h"
#include "platform/text.h"
#include "support/support.h"

// The other side: a training device with an address of its own.
class TestDevice {
public:
    TestDevice(int number, int port) : mac(format(u"00:00:00:00:00:{0}", number + 10)) {
        QObject::connect(&socket, &QTcpSocket::readyRead, [this] {
            QByteArray bytes = socket.readAll();
            m_holder.PushData(bytes, bytes.size());
            for (; m_holder.IsFinished(); m_holder.RemoveFromHead()) heard += m_holder.mRecvData;
        });
        socket.bind(QHostAddress(format(u"127.0.0.{0}", number + 2)));
        socket.connectToHost(QHostAddress::LocalHost, static_cast<quint16>(port));
    }

    // With its length, and without CR LF.
    void send(const QByteArray& body) {
        DataStream frame;
        frame.WriteInt32(static_cast<quint32>(4 + body.size()));
        frame.WriteBytes(body);
        socket.write(frame.ToByteArray());
    }
    void sayHello() { send("\x4e\x1d" + mac.toUtf8()); }
    bool isGreeted() {
        sayHello();
        return pumpUntil([this] { return heard.contains("\x61\xa5" + mac.toUtf8()); });
    }
    bool isClosed() const { return socket.state() == QTcpSocket::UnconnectedState; }

    const QString mac;
    QTcpSocket socket;
    QList<QByteArray> heard;  // bodies

private:
    DataHolder m_holder;
};
