#include "platform/network.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "platform/text.h"
#include "support/support.h"

namespace {

TEST(Network, FindsTheLoopback) {
    auto interfaces = networkInterfaces();
    auto loopback = std::ranges::find(interfaces, NetworkInterface::Loopback, &NetworkInterface::kind);
    ASSERT_NE(loopback, interfaces.end());
    EXPECT_TRUE(loopback->up);
    EXPECT_EQ(loopback->ipv4, QStringList(u"127.0.0.1"_s));
}

TEST(Network, CountsAsOnlineWhileAnyInterfaceIsUpUnlessToldOtherwise) {
    setNetworkInterfaces([] {
        return QList<NetworkInterface>{{u"eth0"_s}, {u"lo"_s, NetworkInterface::Loopback, true}};
    });
    EXPECT_TRUE(isInternetValidated());
    setInternetCheck([] { return false; });
    EXPECT_FALSE(isInternetValidated());
    EXPECT_TRUE(isNetworkReachable());
    setInternetCheck(nullptr);
    setNetworkInterfaces([] { return QList<NetworkInterface>{{u"eth0"_s}}; });
    EXPECT_FALSE(isInternetValidated());
}

struct Pinger : Owner {
    Routine ask() {
        time = co_await echo(u"127.0.0.1"_s, 1'000);
        done = true;
    }
    std::optional<double> time;
    bool done = false;
};

TEST(Network, EchoesWhereTheSystemLetsIt) {
    int descriptor = socket(AF_INET, SOCK_DGRAM, IPPROTO_ICMP);
    close(descriptor);
    Pinger pinger;
    start(pinger, pinger.ask());
    ASSERT_TRUE(tickUntil([&] { return pinger.done; }));
    EXPECT_EQ(pinger.time.has_value(), descriptor >= 0);
}

}  // namespace
