#pragma once

#include <QList>
#include <optional>

#include "core/deployment.h"
#include "core/networkqualityinfo.h"
#include "core/singleton.h"
#include "platform/handler.h"
#include "platform/routine.h"

// The probe that measures the way to the clinic server.

// Judges the connection by the latest checks. Latencies are milliseconds.
struct NetworkMeasures {
    float highLatencyThreshold = 200;
    float packetLossThreshold = 0.1f;
    int consecutiveFailuresForRed = 3;
    float trendFactor = 1.5f;    // a latency that has grown by this factor is a warning
    float harmlessLatency = 50;  // unless it is still below this
    int historySize = 5;
    int jitterWindow = 5;
    float emaAlpha = 0.3f;   // weight of the newest latency in the smoothed one
    int stabilityCount = 2;  // equal levels in a row before a good check is reported

    QList<float> latencyHistory;   // -1 for a failed check
    QList<float> recentLatencies;  // of good checks only
    float emaLatency = -1;
    int consecutiveFailures = 0;
    NetworkWarningLevel lastReportedLevel = NetworkWarningLevel::None;
    int lastReportedLevelCount = 0;

    std::optional<NetworkQualityInfo> succeed(float latency);
    NetworkQualityInfo fail();
    NetworkQualityInfo failWithoutNetwork();

private:
    void remember(float latency);
    float lossRate() const;
    float jitter() const;
    NetworkWarningLevel level() const;
};

// The probe: times one request after the other, and reports how well the tablet reaches the network.
class NetworkQualityMonitor : public VQSingleton<NetworkQualityMonitor>, public NetworkMeasures {
public:
    double checkInterval = 3;  // seconds after each check
    bool useHttpPing = true;   // else an ICMP echo
    QString httpPingUrl;
    double httpTimeoutSeconds = 2;
    QString pingAddress = Deployment::text("pingAddress");
    double pingTimeout = 1'000;  // ms

    QList<Handler<void(const NetworkQualityInfo&)>> OnNetworkQualityChanged;

    // Starts anew, without the earlier subscribers. The probe rests when there is no address.
    NetworkQualityMonitor& Init(const QString& url);
    void CheckNow();  // unless a check is running

private:
    Routine checkAgainAndAgain();
    Routine check();
    Task<std::optional<float>> latency();
    void report(const NetworkQualityInfo& info);

    std::shared_ptr<Run> m_loop;
    std::shared_ptr<Run> m_check;
};
