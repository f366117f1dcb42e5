#include "device/wifiserverhandler.h"

#include <gmock/gmock.h>

#include "device/testdevice.h"
#include "net/messages/devicelink.h"
#include "platform/network.h"

using testing::ElementsAre;

namespace {

struct Server : testing::Test {
    Server() {
        setNetworkInterfaces([] {
            return QList<NetworkInterface>{{u"wlan1"_s, NetworkInterface::Wifi, true, {u"127.0.0.1"_s}}};
        });
        server.port = 0;
        server.Init();
        server.StartServer();
        takeLog();
    }
    WifiServerHandler& server = WifiServerHandler::Instance();
};

TEST_F(Server, SpeaksToADeviceThatHasSaidHello) {
    TestDevice device(0, server.port), other(1, server.port);
    server.SendPrivateMessage(device.mac, "too early");
    EXPECT_THAT(takeLog(), testing::Contains(format(u"[Log]未找到客户端 {0}，无法发送消息！", device.mac)));
    ASSERT_TRUE(device.isGreeted() && other.isGreeted());
    deviceLink.SendPrivateMessage(device.mac, frameOf("order"));
    ASSERT_TRUE(pumpUntil([&] { return device.heard.size() == 2; }));
    EXPECT_EQ(device.heard.last(), "order\r\n");
    EXPECT_EQ(other.heard.size(), 1);
}

TEST_F(Server, EndsItsConnectionsWhenItStops) {
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    EXPECT_TRUE(server.IsStart() && server.IsHotConnectStart());
    server.StartServer();
    EXPECT_TRUE(pumpUntil([&] { return device.isClosed(); }));
    server.StopServer();
    EXPECT_FALSE(server.IsStart() || server.IsHotConnectStart());
}

}  // namespace
