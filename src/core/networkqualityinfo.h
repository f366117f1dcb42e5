#pragma once

#include <QString>

// What the probe of the server link reports.

enum class NetworkWarningLevel { None = 0, Yellow = 1, Orange = 2, Red = 3, ReConnect = 4 };

// One report about the quality of the connection to the clinic server.
struct NetworkQualityInfo {
    NetworkWarningLevel warningLevel = NetworkWarningLevel::None;
    float latency = 0;         // ms
    float jitter = 0;          // ms
    float packetLossRate = 0;  // 0 to 1
    bool isReachable = false;
    QString message = {};
};
