#pragma once

#include <QList>
#include <QString>

// The host's network interfaces, in its own order.
struct NetworkInterface {
    enum Kind { Other, Loopback, Wifi, Ethernet };

    QString name;
    Kind kind = Other;
    bool up = false;
    QStringList ipv4 = {};
};

QList<NetworkInterface> networkInterfaces();

// The first IPv4 address of an interface that is up, isn't the loopback, and fits; empty when there is none.
QString firstIPv4(bool (*fits)(const NetworkInterface&));

// Puts others in place of the host's.
void setNetworkInterfaces(QList<NetworkInterface> (*source)());
