/*
 * Times requests to the server and turns the results into a warning level for the subscribers. A
 * loop starts check after check. Each one feeds its latency or its failure into the measures,
 * which keep a short history, a smoothed latency and a count of failures, and give back what is to
 * be reported. A failure is reported at once, a good check only when its level has held.
 * lossRate() and jitter() divide by the size of their lists, so a check has to be stored before
 * they are called.
 */
#include "net/link/networkquality.h"

#include <QElapsedTimer>
#include <algorithm>
#include <span>

#include "core/gametool.h"
#include "platform/http.h"
#include "platform/network.h"
#include "platform/text.h"

// 0 when none was good.
static float meanOfGood(std::span<const float> latencies) {
    float sum = 0;
    int good = 0;
    for (float latency : latencies) {
        if (latency <= 0) continue;
        sum += latency;
        ++good;
    }
    return good > 0 ? sum / static_cast<float>(good) : 0;
}

std::optional<NetworkQualityInfo> NetworkMeasures::succeed(float latency) {
    recentLatencies.append(latency);
    if (recentLatencies.size() > std::max(1, jitterWindow)) recentLatencies.removeFirst();
    remember(latency);
    // A negative emaLatency means that there is none yet. With the default weight, 200 ms after a
    // smoothed 100 ms gives 0.3 * 200 + 0.7 * 100 = 130 ms.
    emaLatency = emaLatency < 0 ? latency : emaAlpha * latency + (1 - emaAlpha) * emaLatency;
    consecutiveFailures = 0;

    auto current = level();
    // With a stabilityCount of 2, the first good check at a new level counts 1 and stays silent.
    // The second one is reported, and so are those after it while the level holds.
    lastReportedLevelCount = current == lastReportedLevel ? lastReportedLevelCount + 1 : 1;
    lastReportedLevel = current;
    if (lastReportedLevelCount < stabilityCount) return {};
    auto fixed = [](float number, int decimals) { return QString::number(number, 'f', decimals); };
    QString message = format(u"延迟:{0}ms(EMA:{1}) 抖动:{2}ms 丢包率:{3}%", fixed(latency, 0),
                             fixed(emaLatency, 0), fixed(jitter(), 0), fixed(lossRate() * 100, 1));
    return NetworkQualityInfo{current, latency, jitter(), lossRate(), true, message};
}

NetworkQualityInfo NetworkMeasures::fail() {
    remember(-1);
    if (++consecutiveFailures < consecutiveFailuresForRed)
        return {NetworkWarningLevel::Yellow, -1, -1, lossRate(), false, u"网络波动"_s};
    return {NetworkWarningLevel::Red, -1, -1, lossRate(), false, u"即将断线"_s};
}

NetworkQualityInfo NetworkMeasures::failWithoutNetwork() {
    // Nothing was measured, so the history stays as it is. It may even be empty, which is why the
    // loss is given as 1 without lossRate().
    ++consecutiveFailures;
    return {NetworkWarningLevel::Red, -1, -1, 1, false, u"网络不可用"_s};
}

void NetworkMeasures::remember(float latency) {
    latencyHistory.append(latency);
    if (latencyHistory.size() > historySize) latencyHistory.removeFirst();
}

float NetworkMeasures::lossRate() const {
    auto failures = std::ranges::count(latencyHistory, -1.0f);
    return static_cast<float>(failures) / static_cast<float>(latencyHistory.size());
}

float NetworkMeasures::jitter() const {
    float middle = meanOfGood(recentLatencies);
    float deviation = 0;
    for (float latency : recentLatencies) deviation += std::abs(latency - middle);
    return deviation / static_cast<float>(recentLatencies.size());
}

NetworkWarningLevel NetworkMeasures::level() const {
    std::span<const float> history(latencyHistory);
    if (history.size() > 2) {
        // With a history of 60, 60, 100 and 110 ms, earlier is 60 and recent is 105: above the
        // harmless 50 and above 1.5 * 60 = 90, hence Orange. Failed checks are left out of both
        // means.
        float earlier = meanOfGood(history.first(history.size() - 2));
        float recent = meanOfGood(history.last(2));
        if (earlier > 0 && recent >= harmlessLatency && recent > trendFactor * earlier)
            return NetworkWarningLevel::Orange;
    }
    // In a full history of 5, one failure is a loss of 0.2. That exceeds the default threshold of
    // 0.1, so the level can't be None until the failure has left the history.
    bool poor = emaLatency > highLatencyThreshold || lossRate() > packetLossThreshold;
    return poor ? NetworkWarningLevel::Yellow : NetworkWarningLevel::None;
}

NetworkQualityMonitor& NetworkQualityMonitor::Init(const QString& url) {
    if (m_loop) m_loop->stop();
    OnNetworkQualityChanged.clear();
    httpPingUrl = url;
    if (!url.isEmpty()) m_loop = start(*this, checkAgainAndAgain());
    return *this;
}

void NetworkQualityMonitor::CheckNow() {
    if (!m_check || !m_check->running()) m_check = start(*this, check());
}

Routine NetworkQualityMonitor::checkAgainAndAgain() {
    // Puts the first check into a later frame, so the caller of Init() can add its subscribers
    // before.
    co_await nextFrame();
    for (;;) {
        CheckNow();
        while (m_check->running()) co_await nextFrame();
        co_await seconds(checkInterval);
    }
}

Routine NetworkQualityMonitor::check() {
    if (!GameTool::IsInternetValidated()) {
        report(failWithoutNetwork());
        co_return;
    }
    auto time = co_await latency();
    if (!time) {
        report(fail());
    } else if (auto info = succeed(*time)) {
        report(*info);
    }
}

Task<std::optional<float>> NetworkQualityMonitor::latency() {
    // pingTimeout is in milliseconds, the echo takes seconds.
    if (!useHttpPing) co_return co_await echo(pingAddress, pingTimeout / 1'000);
    QElapsedTimer clock;
    clock.start();
    HttpReply reply =
        co_await httpHead(QUrl::fromUserInput(httpPingUrl), {std::max(1.0, httpTimeoutSeconds)});
    if (!reply.ok()) co_return std::nullopt;
    co_return static_cast<float>(clock.nsecsElapsed()) / 1e6f;
}

void NetworkQualityMonitor::report(const NetworkQualityInfo& info) {
    // A subscriber may call Init(), which clears the list, so the loop walks a copy.
    const auto subscribers = OnNetworkQualityChanged;
    for (const auto& subscriber : subscribers) subscriber(info);
}
