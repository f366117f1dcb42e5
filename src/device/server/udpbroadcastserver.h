#pragma once

#include <QUdpSocket>
#include <memory>

#include "core/records/record.h"
#include "core/singleton.h"

// The datagram by which devices find the tablet.

// Travels as JSON.
RECORD(LanDiscoveryMessage, Record, (QString, device, ip), (SInt32, port), (SInt64, time));

// Tells the training devices where the tablet's server is. They listen on a port of their own. Main thread
// only.
class UdpBroadcastServer : public VQSingleton<UdpBroadcastServer> {
public:
    static constexpr int BroadcastPort = 9999;

    // Each host in the /24 network of the address; none when it is no IPv4 address.
    void BroadcastByHotIp(const QString& ip, const QString& tcpIp, int tcpPort, const QString& deviceName);
    // All hosts at once, where the network lets broadcasts pass
    void BroadcastByGatWayIp(const QString& tcpIp, int tcpPort, const QString& deviceName);
    void StopBroadcast();

private:
    bool send(const QByteArray& message, const QString& ip);

    std::unique_ptr<QUdpSocket> udpClient;
};
