/*
 * Ends a TcpConnection in three ways while its receiver reads nothing, and checks that data
 * already sent arrives only if the end was orderly, that is, without giveUp() and without an
 * earlier failure.
 */
#include "net/link/tcpconnection.h"

#include <QTcpServer>
#include <QTcpSocket>

#include "platform/text.h"
#include "support/deaf.h"
#include "support/support.h"

namespace {

// The other side is out of reach until after the end.
TEST(TcpConnection, WhatIsOnTheWayArrivesOnlyAfterAnOrderlyEnd) {
    enum End { Orderly, GivenUp, Failed };
    for (End end : {Orderly, GivenUp, Failed}) {
        QTcpServer server;
        ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
        std::optional<TcpConnection> connection(std::in_place, u"127.0.0.1"_s, server.serverPort(),
                                                [](const QByteArray&) {});
        auto isInState = [&](auto state) { return pumpUntil([&] { return connection->state() == state; }); };
        ASSERT_TRUE(isInState(TcpConnection::Open));
        ASSERT_TRUE(pumpUntil([&] { return server.hasPendingConnections(); }));
        QTcpSocket& receiver = *server.nextPendingConnection();

        setDeaf(receiver, true);
        connection->send(QByteArray(end == Failed ? 10'000'000 : 100, 'x'));
        auto isSent = [] { return !takeLog().filter(u"send success"_s).isEmpty(); };
        // The small text is reported as sent though the receiver hasn't read it. The 10 MB are
        // there to bring the connection to its end before it is destroyed.
        ASSERT_TRUE(end == Failed ? isInState(TcpConnection::Ended) : pumpUntil(isSent));
        if (end == GivenUp) connection->giveUp();
        connection.reset();
        setDeaf(receiver, false);
        // The two other ends must stay silent for the whole 2 seconds.
        EXPECT_EQ(pumpUntil([&] { return receiver.bytesAvailable() > 0; }, 2000), end == Orderly) << end;
    }
}

}  // namespace
