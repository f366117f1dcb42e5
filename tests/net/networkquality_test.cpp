/*
 * Tests how the outcomes of single checks become warning levels and figures, first on
 * NetworkMeasures alone and then through NetworkQualityMonitor. The first part needs no server,
 * since latencies are passed in directly. The monitor is a shared instance, so its tests put their
 * own listener on it and ask a local HTTP server or replace the internet check.
 */
#include "net/link/networkquality.h"

#include <gmock/gmock.h>

#include "platform/network.h"
#include "support/httpserver.h"
#include "support/support.h"

namespace {

TEST(NetworkQuality, JudgesByTheLatestChecks) {
    struct Case {
        const char* name;
        std::vector<float> latencies;  // -1 fails
        std::vector<int> levels;       // of the reports, -1 where there is none
    };
    // Level i belongs to check i. In the case that gets slower, the first 40 brings no report and
    // the next two bring 0; the first 100 brings none either, and the second brings 2.
    for (const Case& c : {
             Case{"steady", {40, 40, 40}, {-1, 0, 0}},
             Case{"slow", {300, 300, 300}, {-1, 1, 1}},
             Case{"getting slower", {40, 40, 40, 100, 100}, {-1, 0, 0, -1, 2}},
             Case{"fast all the same", {1, 1, 1, 30, 49}, {-1, 0, 0, 0, 0}},
             Case{"getting slower between failures", {40, -1, 40, -1, 100, 100}, {-1, 1, -1, 1, -1, 2}},
             Case{"lost for a moment", {40, 40, -1, 40, 40, 40, 40, 40, 40}, {-1, 0, 1, -1, 1, 1, 1, -1, 0}},
             Case{"lost", {40, 40, -1, -1, -1, -1, 40, -1}, {-1, 0, 1, 1, 3, 3, -1, 1}},
         }) {
        NetworkMeasures measures;
        std::vector<int> levels;
        for (float latency : c.latencies) {
            auto info = latency < 0 ? measures.fail() : measures.succeed(latency);
            levels.push_back(info ? static_cast<int>(info->warningLevel) : -1);
        }
        EXPECT_THAT(levels, testing::ElementsAreArray(c.levels)) << c.name;
    }
}

TEST(NetworkQuality, ReportsLatencyJitterAndLoss) {
    NetworkMeasures measures;
    measures.fail();
    for (float latency : {20.0f, 30.0f}) measures.succeed(latency);
    auto info = measures.succeed(10).value();
    EXPECT_EQ(info.latency, 10);
    // The latencies 20, 30 and 10 have a mean of 20 and lie 0, 10 and 10 away from it, which gives
    // 20/3. One failure in four checks gives the loss of 0.25.
    EXPECT_FLOAT_EQ(info.jitter, 20 / 3.0f);
    EXPECT_FLOAT_EQ(info.packetLossRate, 0.25f);
    EXPECT_EQ(info.message, u"延迟:10ms(EMA:19) 抖动:7ms 丢包率:25.0%"_s);

    info = measures.failWithoutNetwork();
    EXPECT_EQ(info.packetLossRate, 1);
    EXPECT_EQ(measures.latencyHistory.size(), 4);
    EXPECT_EQ(measures.fail().message, u"网络波动"_s);
    EXPECT_EQ(measures.fail().message, u"即将断线"_s);
}

struct QualityListener : Owner {
    void hear(const NetworkQualityInfo& info) { reports.push_back(info); }
    std::vector<NetworkQualityInfo> reports;
};

TEST(NetworkQuality, AsksTheServerAgainAndAgain) {
    auto& monitor = NetworkQualityMonitor::Instance();
    HttpServer server(httpAnswer("500 Internal Server Error", 0, ""));
    auto asked = [&] { return server.request.count("HEAD "); };
    QualityListener earlier, listener;
    monitor.Init(server.url().toString()).OnNetworkQualityChanged += {&earlier, &QualityListener::hear};
    monitor.Init(server.url().toString()).OnNetworkQualityChanged += {&listener, &QualityListener::hear};
    tick();
    ASSERT_TRUE(pumpUntil([&] { return listener.reports.size() == 1; }));
    EXPECT_EQ(listener.reports[0].warningLevel, NetworkWarningLevel::Yellow);
    EXPECT_FALSE(listener.reports[0].isReachable);
    // The second Init has put the earlier listener out of hearing.
    EXPECT_TRUE(earlier.reports.empty());

    tick();
    tick(1, 2.9);
    EXPECT_EQ(asked(), 1);
    server.answer = httpAnswer("200 OK", 0, "");
    tick(1, 0.2);
    // A first success after a failure brings no report, as in the table above, so the check is
    // repeated until a later one does. That makes three requests at least.
    EXPECT_TRUE(pumpUntil([&] {
        monitor.CheckNow();
        return listener.reports.size() == 2;
    }));
    EXPECT_GE(asked(), 3);
    EXPECT_TRUE(listener.reports[1].isReachable);
    EXPECT_GT(listener.reports[1].latency, 0);
}

TEST(NetworkQuality, ReportsAtOnceWhenThereIsNoNetwork) {
    setInternetCheck([] { return false; });
    QualityListener listener;
    auto& monitor = NetworkQualityMonitor::Instance();
    monitor.OnNetworkQualityChanged += {&listener, &QualityListener::hear};
    monitor.CheckNow();
    // Nothing is pumped or ticked before this, so the report has to come from within CheckNow.
    ASSERT_EQ(listener.reports.size(), 1u);
    EXPECT_EQ(listener.reports[0].warningLevel, NetworkWarningLevel::Red);
    EXPECT_EQ(listener.reports[0].message, u"网络不可用"_s);
}

}  // namespace
