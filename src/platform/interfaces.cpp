/*
 * Lists the host's network interfaces and finds an IPv4 address among them. Both queries go
 * through the pointer `source`, so a replacement counts for either from the next call on. Nothing
 * is kept between calls.
 */
#include "platform/interfaces.h"

#include <QNetworkInterface>

static QList<NetworkInterface> hostInterfaces() {
    QList<NetworkInterface> interfaces;
    for (const auto& host : QNetworkInterface::allInterfaces()) {
        NetworkInterface interface { host.name() };
        auto flags = host.flags();
        interface.up = flags.testFlag(QNetworkInterface::IsUp);
        // The flag goes before the type; what matches no branch stays Other.
        if (flags.testFlag(QNetworkInterface::IsLoopBack))
            interface.kind = NetworkInterface::Loopback;
        else if (host.type() == QNetworkInterface::Wifi)
            interface.kind = NetworkInterface::Wifi;
        else if (host.type() == QNetworkInterface::Ethernet)
            interface.kind = NetworkInterface::Ethernet;
        for (const auto& entry : host.addressEntries()) {
            if (entry.ip().protocol() == QAbstractSocket::IPv4Protocol)
                interface.ipv4 += entry.ip().toString();
        }
        interfaces += interface;
    }
    return interfaces;
}

static QList<NetworkInterface> (*source)() = hostInterfaces;

QList<NetworkInterface> networkInterfaces() { return source(); }

QString firstIPv4(bool (*fits)(const NetworkInterface&)) {
    for (const auto& interface : networkInterfaces()) {
        bool counts =
            interface.up && interface.kind != NetworkInterface::Loopback && !interface.ipv4.isEmpty();
        // `fits` is asked last, so it sees only interfaces that have an address.
        if (counts && fits(interface)) return interface.ipv4.first();
    }
    return {};
}

// The pointer is called without a check, so it must not be null.
void setNetworkInterfaces(QList<NetworkInterface> (*replacement)()) { source = replacement; }
