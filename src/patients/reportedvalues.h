#pragma once

#include <QString>
#include <optional>

#include "patients/gametypes.h"

// The numbers in what devices have reported, for those who judge them and those who show them.

inline std::optional<double> decimal(const QString& text) {  // "+2.50"
    bool isNumber = false;
    double value = text.toDouble(&isNumber);
    return isNumber && qIsFinite(value) ? std::optional(value) : std::nullopt;
}

inline bool saysNotMeasured(const QString& text) {
    return text.trimmed() == u"-" || decimal(text) == notMeasured;
}
inline bool hasValue(const QString& text) { return !text.trimmed().isEmpty() && !saysNotMeasured(text); }

constexpr quint32 secondsForNoStereopsis = 1400;

// The operator's Fuzzypoint with which near fusion has its blur, break and recovery points.
constexpr quint32 allFusionPoints = 7;

// The least amplitude of accommodation that is normal at this age, in dioptres.
constexpr double leastAmplitude(int age) { return 15 - 0.25 * age; }
