#pragma once

#include <QString>
#include <optional>

// The numbers in what devices have reported, for those who judge them and those who show them.

inline std::optional<double> decimal(const QString& text) {  // "+2.50"
    bool isNumber = false;
    double value = text.toDouble(&isNumber);
    return isNumber && qIsFinite(value) ? std::optional(value) : std::nullopt;
}

// The least amplitude of accommodation that is normal at this age, in dioptres.
constexpr double leastAmplitude(int age) { return 15 - 0.25 * age; }
