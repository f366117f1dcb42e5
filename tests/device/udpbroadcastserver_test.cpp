/*
 * Listens on loopback addresses to what the tablet tells devices about itself. One way sends to
 * each host of a network in turn, the other to the single address allHosts, which the tests
 * replace by one they can bind. StartBroadcast repeats the message over time, and the last test
 * counts that in the log. The server is a singleton, so the tests stop it or set what they need
 * themselves.
 */
#include "device/server/udpbroadcastserver.h"

#include <gtest/gtest.h>

#include <QNetworkDatagram>

#include "platform/clock.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

TEST(UdpBroadcastServer, TellsEachHostOfTheNetwork) {
    Clock::set([] { return QDateTime::fromMSecsSinceEpoch(1'700'000'000'123); });
    QUdpSocket first, last, self;
    // The first and last host of the network, and the address that the tablet itself claims to
    // have.
    for (auto [socket, ip] : {std::pair{&first, "127.0.0.1"}, {&self, "127.0.0.77"}, {&last, "127.0.0.254"}})
        ASSERT_TRUE(socket->bind(QHostAddress(QString::fromLatin1(ip)), UdpBroadcastServer::BroadcastPort));

    auto& server = UdpBroadcastServer::Instance();
    // Three parts, five parts and no text are no addresses. They send nothing and log nothing,
    // since the log below has a single line.
    for (const QString& ip : {u"127.0.0"_s, u"127.0.0.1.1"_s, QString()})
        server.BroadcastByHotIp(ip, u"127.0.0.77"_s, 8888, u"no"_s);
    server.BroadcastByHotIp(u"127.0.0.77"_s, u"127.0.0.77"_s, 8888, u"诊室 \"2\""_s);
    EXPECT_EQ(takeLog(), QStringList{u"[Log]BroadcastByHotIp Finish : 127.0.0.x"_s});
    // Other tests may speak there, too.
    const QByteArray expected =
        "{\"device\":\"诊室 \\\"2\\\"\",\"ip\":\"127.0.0.77\",\"port\":8888,\"time\":1700000000123}";
    // The tablet's own address is told as well. Quotes in the name have to arrive escaped, or the
    // JSON would break.
    for (auto* socket : {&first, &self, &last}) {
        QByteArray heard(200, 0);
        EXPECT_TRUE(pumpUntil([&] {
            // The buffer is larger than the message; only the part that was received is compared.
            return socket->hasPendingDatagrams() &&
                   heard.first(socket->readDatagram(heard.data(), heard.size())) == expected;
        }));
    }
    server.StopBroadcast();
}

TEST(UdpBroadcastServer, TellsAllHostsFromTheAddressThatItNames) {
    auto& server = UdpBroadcastServer::Instance();
    server.allHosts = u"127.0.0.201"_s;
    QUdpSocket device;
    ASSERT_TRUE(device.bind(QHostAddress(server.allHosts), UdpBroadcastServer::BroadcastPort));
    // The second round shows that the socket moves to the new address instead of keeping that of
    // the first call.
    for (const QString& ip : {u"127.0.0.78"_s, u"127.0.0.79"_s}) {
        server.BroadcastByGatWayIp(ip, 8888, u"one"_s);
        // Other tests may speak there, too.
        EXPECT_TRUE(pumpUntil([&] {
            return device.hasPendingDatagrams() &&
                   device.receiveDatagram().senderAddress() == QHostAddress(ip);
        }));
    }

    // The tablet has changed its network since, and no longer has that address.
    server.BroadcastByHotIp(u"127.0.0.80"_s, u"127.0.0.80"_s, 8888, u"two"_s);
    QNetworkDatagram heard;
    EXPECT_TRUE(pumpUntil([&] {
        // Reads past messages of the loop above that may still wait here.
        if (device.hasPendingDatagrams()) heard = device.receiveDatagram();
        return heard.data().contains("two");
    }));
    EXPECT_EQ(heard.senderAddress(), QHostAddress(QHostAddress::LocalHost));
}

TEST(UdpBroadcastServer, RepeatsItselfUnlessItIsPausedOrStopped) {
    auto& server = UdpBroadcastServer::Instance();
    server.allHosts = u"127.0.0.200"_s;
    // Counts the messages of so many frames of one second each. takeLog empties the log, so each
    // call counts its own span; the text stops before the time, which changes.
    auto sentWithin = [](int seconds) {
        tick(seconds, 1);
        return takeLog().filter(u"UDP Broadcast: {\"device\":\"one\",\"ip\":\"10.0.0.1\""_s).size();
    };
    UdpBroadcastServer::SetInterval(1);
    server.StartBroadcast(u"10.0.0.1"_s, 8888, u"one"_s);
    // A second start must not add a second round of messages, which would raise the count below.
    server.StartBroadcast(u"10.0.0.1"_s, 8888, u"one"_s);
    EXPECT_EQ(sentWithin(5), 3);
    server.PauseBroadcast();
    EXPECT_EQ(sentWithin(6), 0);
    server.ResumeBroadcast();
    // The interval can change while the broadcast runs, without a new start.
    UdpBroadcastServer::SetInterval(UdpBroadcastServer::calmInterval);
    EXPECT_EQ(sentWithin(15), 2);
    server.StopBroadcast();
    EXPECT_EQ(sentWithin(30), 0);
    EXPECT_FALSE(server.IsRunning());
}

}  // namespace
