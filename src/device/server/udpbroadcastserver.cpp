/*
 * Sends a JSON datagram with the tablet's name, address, port and the time, to each host of a
 * network, to all at once, or to all again and again. Each of these ways makes a new udpClient
 * first, which send() relies on. The loop runs as a routine, and takes its pace from an interval
 * that other threads may set.
 */
#include "device/server/udpbroadcastserver.h"

#include "core/gametool.h"
#include "core/logger.h"
#include "core/records/json.h"
#include "platform/clock.h"
#include "platform/frames.h"
#include "platform/worker.h"

static QByteArray discoveryMessage(const QString& tcpIp, int tcpPort, const QString& deviceName) {
    LanDiscoveryMessage message;
    message.set(deviceName, tcpIp, tcpPort, Clock::now().toMSecsSinceEpoch());
    return toJsonText(message);
}

bool UdpBroadcastServer::send(const QByteArray& message, const QString& ip) {
    return udpClient->writeDatagram(message, QHostAddress(ip), BroadcastPort) == message.size();
}

// Sends from the tablet's own address: without a gateway, the system finds no other way to all hosts.
bool UdpBroadcastServer::sendToAll(const QByteArray& message, const QString& tcpIp) {
    udpClient = std::make_unique<QUdpSocket>();
    udpClient->bind(QHostAddress(tcpIp));
    return send(message, allHosts);
}

void UdpBroadcastServer::BroadcastByHotIp(const QString& ip, const QString& tcpIp, int tcpPort,
                                          const QString& deviceName) {
    if (ip.count(u'.') != 3) return;
    QByteArray message = discoveryMessage(tcpIp, tcpPort, deviceName);
    QString prefix = ip.section(u'.', 0, 2);
    udpClient = std::make_unique<QUdpSocket>();
    // Leaves out 0 and 255, the network itself and its broadcast address. A host that fails is
    // logged, and the rest still get theirs.
    for (int host = 1; host <= 254; ++host) {
        QString address = format(u"{0}.{1}", prefix, host);
        if (!send(message, address))
            Logger::LogError(format(u"Send {0} Error: {1}", address, udpClient->errorString()));
    }
    Logger::Log(format(u"BroadcastByHotIp Finish : {0}.x", prefix));
}

void UdpBroadcastServer::BroadcastByGatWayIp(const QString& tcpIp, int tcpPort, const QString& deviceName) {
    if (!sendToAll(discoveryMessage(tcpIp, tcpPort, deviceName), tcpIp))
        Logger::LogError(udpClient->errorString());
}

void UdpBroadcastServer::StartBroadcast(const QString& ip, int tcpPort, const QString& deviceName) {
    if (IsRunning()) return;
    paused = false;
    Logger::Log(u"UDP Broadcast Started"_s);
    m_loop = start(*this, BroadcastLoop(ip, tcpPort, deviceName));
}

// Takes its strings by value, since it goes on after StartBroadcast() has returned.
Routine UdpBroadcastServer::BroadcastLoop(QString tcpIp, int tcpPort, QString deviceName) {
    for (;;) {
        if (!paused) {
            // An address found here replaces the routine's own copy, so the search ends with the
            // first real one.
            if (tcpIp == u"127.0.0.1") tcpIp = co_await waitingWork(GameTool::GetHotspotIPv4);
            QByteArray message = discoveryMessage(tcpIp, tcpPort, deviceName);
            if (sendToAll(message, tcpIp))
                Logger::Log(u"UDP Broadcast: "_s + QString::fromUtf8(message));
            else
                Logger::LogError(u"UDP Broadcast Error: "_s + udpClient->errorString());
        }
        // Read anew in each round, so a change counts from the next wait on: going from 10,000 to
        // 2000 doesn't shorten a wait of 10 s that has begun.
        co_await seconds(intervalMs / 1000.0);
    }
}

void UdpBroadcastServer::PauseBroadcast() {
    // The loop goes on without sending and still counts as running, so it takes ResumeBroadcast()
    // to continue; StartBroadcast() would return at once.
    paused = true;
    Logger::Log(u"UDP Broadcast Paused"_s);
}

void UdpBroadcastServer::ResumeBroadcast() {
    paused = false;
    Logger::Log(u"UDP Broadcast Resumed"_s);
}

void UdpBroadcastServer::StopBroadcast() {
    if (m_loop) m_loop->stop();
    udpClient.reset();
    Logger::Log(u"UDP Broadcast Stopped"_s);
}
