#include "device/server/udpbroadcastserver.h"

#include "core/logger.h"
#include "core/records/json.h"
#include "platform/clock.h"

static QByteArray discoveryMessage(const QString& tcpIp, int tcpPort, const QString& deviceName) {
    LanDiscoveryMessage message;
    message.set(deviceName, tcpIp, tcpPort, Clock::now().toMSecsSinceEpoch());
    return toJsonText(message);
}

bool UdpBroadcastServer::send(const QByteArray& message, const QString& ip) {
    if (!udpClient) udpClient = std::make_unique<QUdpSocket>();
    return udpClient->writeDatagram(message, QHostAddress(ip), BroadcastPort) == message.size();
}

void UdpBroadcastServer::BroadcastByHotIp(const QString& ip, const QString& tcpIp, int tcpPort,
                                          const QString& deviceName) {
    if (ip.count(u'.') != 3) return;
    QByteArray message = discoveryMessage(tcpIp, tcpPort, deviceName);
    QString prefix = ip.section(u'.', 0, 2);
    for (int host = 1; host <= 254; ++host) {
        QString address = format(u"{0}.{1}", prefix, host);
        if (!send(message, address))
            Logger::LogError(format(u"Send {0} Error: {1}", address, udpClient->errorString()));
    }
    Logger::Log(format(u"BroadcastByHotIp Finish : {0}.x", prefix));
}

void UdpBroadcastServer::BroadcastByGatWayIp(const QString& tcpIp, int tcpPort, const QString& deviceName) {
    if (!send(discoveryMessage(tcpIp, tcpPort, deviceName), u"255.255.255.255"_s))
        Logger::LogError(udpClient->errorString());
}

void UdpBroadcastServer::StopBroadcast() {
    udpClient.reset();
    Logger::Log(u"UDP Broadcast Stopped"_s);
}
