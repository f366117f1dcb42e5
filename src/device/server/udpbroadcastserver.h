#pragma once

#include <QUdpSocket>
#include <atomic>
#include <memory>

#include "core/records/record.h"
#include "core/singleton.h"
#include "platform/routine.h"
#include "platform/text.h"

// The datagram by which devices find the tablet.

// Travels as JSON.
RECORD(LanDiscoveryMessage, Record, (QString, device, ip), (SInt32, port), (SInt64, time));

// Tells the training devices where the tablet's server is. They listen on a port of their own. Main thread
// only.
class UdpBroadcastServer : public VQSingleton<UdpBroadcastServer> {
public:
    static constexpr int BroadcastPort = 9999;
    static constexpr int shortestInterval = 2000, calmInterval = 10'000;  // ms; calm once a device has come

    QString allHosts = u"255.255.255.255"_s;

    // Each host in the /24 network of the address; none when it is no IPv4 address.
    void BroadcastByHotIp(const QString& ip, const QString& tcpIp, int tcpPort, const QString& deviceName);
    // All hosts at once, where the network lets broadcasts pass
    void BroadcastByGatWayIp(const QString& tcpIp, int tcpPort, const QString& deviceName);

    // Without a caller: the same, repeated. For "127.0.0.1" it names the hotspot, as soon as there is one.
    void StartBroadcast(const QString& ip, int tcpPort, const QString& deviceName);
    void PauseBroadcast();
    void ResumeBroadcast();
    void StopBroadcast();
    bool IsRunning() const { return m_loop && m_loop->running(); }
    static void SetInterval(int ms) { intervalMs = std::max(ms, shortestInterval); }  // from any thread

private:
    Routine BroadcastLoop(QString tcpIp, int tcpPort, QString deviceName);
    bool send(const QByteArray& message, const QString& ip);
    bool sendToAll(const QByteArray& message, const QString& tcpIp);

    std::unique_ptr<QUdpSocket> udpClient;
    std::shared_ptr<Run> m_loop;
    bool paused = false;
    static inline std::atomic<int> intervalMs = shortestInterval;
};
