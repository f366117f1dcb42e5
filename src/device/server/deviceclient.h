#pragma once

#include <QDateTime>
#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <deque>

#include "device/server/logreceiver.h"
#include "device/server/packagesender.h"
#include "net/dataholder.h"
#include "platform/socket.h"

// The connection of one training device, as the server's thread has it.
class DeviceClient {
public:
    inline static int goneTime = 30;  // seconds without a sign of life, also in mid-transfer

    DeviceClient(std::unique_ptr<Socket> socket, const QString& id);
    ~DeviceClient();

    const QString id;  // its address and port
    QString mac;       // from its hello
    QDateTime lastHeartbeat;
    DataHolder received;
    LogReceiver log;
    bool isDropped = false;

    bool isSilent();        // it may have lost its power
    bool isOutOfEarshot();  // has it not heard an order, although there was time for that?
    void giveUp();          // before the end of a silent one
    Watch awaited(bool mayRead);

    bool read();   // false: the device has closed
    void write();  // as much as it takes now
    void send(const QByteArray& frame);
    void SendApk(qint32 kind);  // after those that it asked for before

    bool isTakingAll() { return m_frames.empty() || isInDoubt(); }  // in doubt, isSilent() decides
    bool isTransferring() const { return log.isOpen() || !m_packages.empty(); }

private:
    // Where an order ends in all that the device is sent, and when it should have been heard.
    struct Order {
        qint64 end;
        QDeadlineTimer due;
    };

    bool isInDoubt();
    void continuePackage();

    const std::unique_ptr<Socket> m_socket;
    QElapsedTimer m_lastHeard;    // started anew whenever the device has acknowledged all
    QDeadlineTimer m_soundUntil;  // until then, the last sign of life is young enough
    std::deque<QByteArray> m_frames;
    qsizetype m_sent = 0;                // of the first one
    qint64 m_queued = 0, m_written = 0;  // bytes, since the connection began
    std::deque<Order> m_orders;          // that the device hasn't heard
    std::deque<PackageSender> m_packages;
};
