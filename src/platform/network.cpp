/*
 * Tells what the network of the host looks like, looks up names and measures how long an address
 * takes to answer. Questions about interfaces go through one replaceable source, so a replacement
 * changes firstIPv4 and isNetworkReachable as well, and isInternetValidated while no check of its
 * own is set. Name lookups block their thread, whereas echo waits from frame to frame.
 */
#include "platform/network.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <QElapsedTimer>
#include <QHostInfo>
#include <QNetworkInterface>
#include <QUdpSocket>
#include <algorithm>

#include "platform/frames.h"
#include "platform/socket.h"

static QList<NetworkInterface> hostInterfaces() {
    QList<NetworkInterface> interfaces;
    for (const auto& host : QNetworkInterface::allInterfaces()) {
        NetworkInterface interface { host.name() };
        // Newer drivers no longer tell Qt what they are. Their names do.
        bool isWifi = host.type() == QNetworkInterface::Wifi || host.name().startsWith(u"wl");
        auto flags = host.flags();
        // Both flags are needed: a port that is enabled but has no cable is up without running.
        interface.up = flags.testFlags(QNetworkInterface::IsUp | QNetworkInterface::IsRunning);
        // The first case that fits decides, and what fits none, such as a tunnel, stays Other.
        if (flags.testFlag(QNetworkInterface::IsLoopBack))
            interface.kind = NetworkInterface::Loopback;
        else if (isWifi)
            interface.kind = NetworkInterface::Wifi;
        else if (host.type() == QNetworkInterface::Ethernet)
            interface.kind = NetworkInterface::Ethernet;
        // IPv6 addresses are left out, so an interface that has nothing else ends with an empty
        // list and firstIPv4 passes over it.
        for (const auto& entry : host.addressEntries()) {
            if (entry.ip().protocol() == QAbstractSocket::IPv4Protocol)
                interface.ipv4 += entry.ip().toString();
        }
        interfaces += interface;
    }
    return interfaces;
}

static QList<NetworkInterface> (*interfaceSource)() = hostInterfaces;

QList<NetworkInterface> networkInterfaces() { return interfaceSource(); }

QString firstIPv4(bool (*fits)(const NetworkInterface&)) {
    for (const auto& interface : networkInterfaces()) {
        bool counts =
            interface.up && interface.kind != NetworkInterface::Loopback && !interface.ipv4.isEmpty();
        // `fits` sees only interfaces that have an address to give, so it needn't check that
        // itself.
        if (counts && fits(interface)) return interface.ipv4.first();
    }
    return {};
}

void setNetworkInterfaces(QList<NetworkInterface> (*replacement)()) { interfaceSource = replacement; }

static bool (*internetCheck)() = nullptr;

bool isNetworkReachable() { return std::ranges::any_of(networkInterfaces(), &NetworkInterface::up); }

bool isInternetValidated() { return internetCheck ? internetCheck() : isNetworkReachable(); }

void setInternetCheck(bool (*check)()) { internetCheck = check; }

HostAddresses lookUpHost(const QString& name) {
    QHostInfo host = QHostInfo::fromName(name);
    HostAddresses found;
    // A failed lookup gives an empty list and the reason in `error`; nothing is thrown.
    for (const auto& address : host.addresses()) found.addresses += address.toString();
    if (host.error() != QHostInfo::NoError) found.error = host.errorString();
    return found;
}

HostAddresses lookUpThisHost() { return lookUpHost(QHostInfo::localHostName()); }

QString HostAddresses::ipv4() const {
    auto found = std::ranges::find_if(addresses, isIpv4Address);
    return found == addresses.end() ? QString() : *found;
}

Task<std::optional<double>> echo(QString address, double timeout) {
    // A datagram socket for ICMP needs no rights of root. The system adds an identifier and the checksum to
    // what it sends, and hands over only the answers to it.
    int descriptor = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, IPPROTO_ICMP);
    QUdpSocket socket;
    // From here on the socket owns the descriptor and closes it at every later end of the routine.
    // Only when it wasn't taken over does it have to be closed by hand.
    if (descriptor < 0 || !socket.setSocketDescriptor(descriptor, QUdpSocket::BoundState)) {
        close(descriptor);
        co_return std::nullopt;
    }
    std::optional<double> answered;
    QElapsedTimer clock;
    // Runs from the event loop while the routine waits for a frame. The time is taken here and not
    // after the wait, so it isn't rounded up to whole frames: 2,500,000 ns become 2.5 ms.
    QObject::connect(&socket, &QUdpSocket::readyRead,
                     [&] { answered = static_cast<double>(clock.nsecsElapsed()) / 1e6; });
    clock.start();
    // A bare ICMP header without data: type 8 asks for an echo, and the other bytes are zero.
    constexpr char request[8] = {8};
    constexpr quint16 anyPort = 1;  // ICMP has none, but Qt leaves out an address without one
    socket.writeDatagram(request, sizeof request, QHostAddress(address), anyPort);
    // The timeout counts in seconds, unlike the result in milliseconds. An answer that is already
    // there wins over a time that has run out.
    double end = Frames::instance().time() + timeout;
    while (!answered && Frames::instance().time() < end) co_await nextFrame();
    co_return answered;
}
