/*
 * Plays a training device over a real TCP connection to the server under test. What arrives goes
 * through a DataHolder, which joins pieces and splits them into frames, and the bodies gather in
 * heard until a test clears them. The socket works only while the event loop runs, so a test pumps
 * or ticks after each step. Further methods let the device stall, leave or fall silent.
 */
#pragma once

#include <QTcpSocket>

#include "net/dataholder.h"
#include "net/messages/devicelink.h"
#include "platform/text.h"
#include "support/deaf.h"
#include "support/support.h"

// The other side: a training device with an address of its own.
class TestDevice {
public:
    // Number 0 gets the MAC ending in 10 and the address 127.0.0.2. Adding 10 keeps the last part
    // of the MAC at two digits. The socket is bound before it connects, since otherwise all
    // devices would come from the same address, by which the server tells connections apart.
    TestDevice(int number, int port) : mac(format(u"00:00:00:00:00:{0}", number + 10)) {
        QObject::connect(&m_socket, &QTcpSocket::readyRead, [this] { read(); });
        m_socket.bind(QHostAddress(format(u"127.0.0.{0}", number + 2)));
        m_socket.connectToHost(QHostAddress::LocalHost, static_cast<quint16>(port));
    }

    void send(const QByteArray& body) { m_socket.write(bareFrameOf(body)); }
    void send(int protocol, const BluetoothIModelCmd& model) {
        m_socket.write(frameOf(writeDeviceMessage(protocol, 1, 0, model)));
    }
    void sayHello() { send(writeDeviceHello(mac)); }
    // Any body in heard counts as the greeting, so clear heard first if an earlier one is still
    // there.
    bool isGreeted() {
        sayHello();
        return pumpUntil([this] { return !heard.isEmpty(); });
    }
    void askForPackage(qint32 kind) { send(writePackageRequest(mac, kind)); }
    void sendLog(qint64 total, const QByteArray& piece) { send(writeLogPiece(mac, total, piece)); }

    // With a buffer of one byte Qt stops reading, the system's buffers fill up, and the server
    // can't get rid of its data. Afterwards read is called by hand, because bytes that have
    // already been announced may bring no new signal.
    void takeNothing(bool nothing) {
        m_takesNothing = nothing;
        m_socket.setReadBufferSize(nothing);  // 0: any size
        if (!nothing) read();
    }
    void leave() { m_socket.abort(); }
    void losePower() { setDeaf(m_socket, true); }
    void isReachedAgain() { setDeaf(m_socket, false); }
    bool hasLeft() const { return m_socket.state() == QTcpSocket::UnconnectedState; }

    QString mac;
    QList<QByteArray> heard;  // bodies
    // Just the latest portion. A broadcast has no frame and can be recognized only here.
    QByteArray lastBytes;     // as they came

private:
    void read() {
        if (m_takesNothing) return;
        QByteArray bytes = m_socket.readAll();
        lastBytes = bytes;
        m_holder.PushData(bytes, bytes.size());
        // One portion may hold several frames, or end within one; the rest stays in m_holder for
        // the next.
        for (; m_holder.IsFinished(); m_holder.RemoveFromHead()) heard += m_holder.mRecvData;
    }

    QTcpSocket m_socket;
    DataHolder m_holder;
    bool m_takesNothing = false;
};
