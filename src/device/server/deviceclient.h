#pragma once

#include <QDateTime>
#include <QDeadlineTimer>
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

    bool isSilent() const;  // it may have lost its power
    Watch awaited(bool mayRead) const;

    bool read();   // false: the device has closed
    void write();  // as much as it takes now
    void send(const QByteArray& frame) { m_frames.push_back(frame); }
    void SendApk(qint32 kind);  // after those that it asked for before

    bool isTakingAll() const { return m_frames.empty(); }
    bool isTransferring() const { return log.isOpen() || !m_packages.empty(); }

private:
    void continuePackage();

    const std::unique_ptr<Socket> m_socket;
    const QDeadlineTimer m_firstSign;  // until then it isn't silent: it may have waited long for its place
    std::deque<QByteArray> m_frames;
    qsizetype m_sent = 0;  // of the first one
    std::deque<PackageSender> m_packages;
};
