/*
 * Turns reported texts into numbers, cutting off what follows the number where a format allows
 * more.
 */
#include "examrules/values.h"

std::optional<double> ExtractNumber(const QString& text) {
    auto end = std::ranges::find_if_not(text, [](QChar c) { return c.isDigit() || c == u'.' || c == u'-'; });
    return decimal(text.first(end - text.begin()));
}

std::optional<double> ParseFirstValue(const QString& text) { return decimal(text.section(u',', 0, 0)); }

std::optional<int> arcSeconds(QString text) {
    bool isNumber = false;
    int value = text.remove(u'"').toInt(&isNumber);
    return isNumber ? std::optional(value) : std::nullopt;
}

quint32 fusionPoint(const SqlValue& value) {
    // The sign is dropped, and the cap is applied before the cast, which cuts off decimals:
    // "-12.5" gives 12.
    return static_cast<quint32>(
        std::min<double>(qAbs(decimal(value.text()).value_or(notMeasured)), notMeasured));
}
