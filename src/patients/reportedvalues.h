#pragma once

#include <QString>
#include <optional>

#include "patients/gametypes.h"

// The numbers in what devices have reported, for the code that judges them and the code that shows them.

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

// What is normal. If you change a number, also change the text beside the values, in
// examrules/conclusions.cpp.

// The least amplitude of accommodation at this age, in dioptres
constexpr double leastAmplitude(int age) { return 15 - 0.25 * age; }

// Relative accommodation, in dioptres
constexpr bool isLowNRA(double power) { return power <= 1.5; }
constexpr bool isHighNRA(double power) { return power > 2.5; }
constexpr bool isLowPRA(double power) { return power >= -1.5; }

struct NormalRange {
    double least, most;
    constexpr bool isLow(double value) const { return value < least; }
    constexpr bool isHigh(double value) const { return value > most; }
    constexpr bool has(double value) const { return !isLow(value) && !isHigh(value); }
};
constexpr NormalRange normalBCC = {0.25, 0.75}, normalACA = {3, 5};

// The eyes' position, in prism dioptres: across, and up or down
constexpr NormalRange normalAcross = {-6, 3}, normalUpwards = {-1, 1};

struct FacilityLimits {
    quint32 leastCycles;  // a minute
    double longestTime;   // through a lens or a prism, in seconds
};
constexpr FacilityLimits facilityOfOneEye = {11, 2.72}, facilityOfBothEyes = {8, 3.75},
                         facilityOfVergence = {13, 2.3};

// The least points of near fusion, in prism dioptres
struct FusionLimits {
    double blur, breaks, recovery;
};
constexpr FusionLimits leastDivergence = {9, 17, 8}, leastConvergence = {12, 15, 4};

// The coarsest stereo vision, and that for the animals of Titmus, in seconds of arc
constexpr int coarsestStereopsis = 60, coarsestAnimals = 100;
