#pragma once

#include <QTcpSocket>

#include "net/dataholder.h"
#include "net/messages/devicelink.h"
#include "platform/text.h"
#include "support/support.h"

// The other side: a training device with an address of its own.
class TestDevice {
public:
    TestDevice(int number, int port) : mac(format(u"00:00:00:00:00:{0}", number + 10)) {
        QObject::connect(&m_socket, &QTcpSocket::readyRead, [this] { read(); });
        m_socket.bind(QHostAddress(format(u"127.0.0.{0}", number + 2)));
        m_socket.connectToHost(QHostAddress::LocalHost, static_cast<quint16>(port));
    }

    // With its length; the messages of the link itself have no CR LF.
    void send(const QByteArray& body) {
        DataStream frame;
        frame.WriteInt32(static_cast<quint32>(4 + body.size()));
        frame.WriteBytes(body);
        m_socket.write(frame.ToByteArray());
    }
    void send(int protocol, const BluetoothIModelCmd& model) {
        send(writeDeviceMessage(protocol, 1, 0, model) + "\r\n");
    }
    void sayHello() {
        DataStream body;
        body.WriteInt16(cmd_resp_bt_connect);
        body.WriteBytes(mac.toUtf8());
        send(body.ToByteArray());
    }
    bool isGreeted() {
        sayHello();
        return pumpUntil([this] { return !heard.isEmpty(); });
    }
    void askForPackage(qint32 kind) {
        DataStream body;
        body.WriteInt16(cmd_resp_bt_update);
        body.SetBigEndian(false);
        body.WriteSInt32(kind);
        body.WriteBytes(mac.toUtf8());
        send(body.ToByteArray());
    }
    void sendLog(qint64 total, const QByteArray& piece) {
        DataStream body;
        body.WriteInt16(cmd_resp_bt_send_b_log);
        body.SetBigEndian(false);
        body.WriteSInt32(0);
        body.WriteSInt32(static_cast<qint32>(mac.size()));
        body.WriteBytes(mac.toUtf8());
        body.WriteSInt64(total);
        body.WriteBytes(piece);
        send(body.ToByteArray());
    }

    void takeNothing(bool nothing) {
        m_takesNothing = nothing;
        m_socket.setReadBufferSize(nothing);  // 0: any size
        if (!nothing) read();
    }
    void leave() { m_socket.abort(); }
    bool hasLeft() const { return m_socket.state() == QTcpSocket::UnconnectedState; }

    QString mac;
    QList<QByteArray> heard;  // bodies

private:
    void read() {
        if (m_takesNothing) return;
        QByteArray bytes = m_socket.readAll();
        m_holder.PushData(bytes, bytes.size());
        for (; m_holder.IsFinished(); m_holder.RemoveFromHead()) heard += m_holder.mRecvData;
    }

    QTcpSocket m_socket;
    DataHolder m_holder;
    bool m_takesNothing = false;
};
