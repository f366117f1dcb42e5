#pragma once

#include <QList>
#include <QString>
#include <optional>

#include "platform/routine.h"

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

// Any interface is up. The loopback counts: on a desktop the other side may run on the same machine.
bool isNetworkReachable();

// Whether the host has found that the internet answers; throws when the host can't say. A desktop knows no
// more than isNetworkReachable.
bool isInternetValidated();
void setInternetCheck(bool (*check)());  // nullptr: the host's own

// The addresses of a host, or why it has none. It may wait for a name server: not for the main thread.
struct HostAddresses {
    QStringList addresses;
    QString error;

    QString ipv4() const;  // the first one; empty when there is none
};
HostAddresses lookUpHost(const QString& name);
HostAddresses lookUpThisHost();  // by its own name

// Milliseconds until the address answers an ICMP echo; nothing when it doesn't within these seconds, or when
// the system doesn't let the application ask.
Task<std::optional<double>> echo(QString address, double timeout);
