/*
 * Turns typed text into the form's values: an acuity into the index of an option, a lens power
 * into signed text, a decimal into two places. Text that is no number gives the blank option or an
 * empty string.
 */
#include "patients/screens/formrules.h"

#include <QRegularExpression>

#include "platform/text.h"

const QStringList& acuityOptions() {
    // The space at the end makes split() add an empty 17th entry, the blank one at index 16.
    static const QStringList options =
        u"0.1 0.12 0.15 0.2 0.25 0.3 0.4 0.5 0.6 0.7 0.8 0.9 1.0 1.2 1.5 2.0 "_s.split(u' ');
    return options;
}

int acuityOption(const QString& acuity) {
    bool isNumber = false;
    double value = acuity.toDouble(&isNumber);
    if (!isNumber || !qIsFinite(value)) return DEFAULT_SIGHT;
    // Stops at index 15, so 3.0 becomes 2.0 and not blank; 0.35 becomes 0.4, index 6.
    int option = 0;
    while (option < DEFAULT_SIGHT - 1 && value > acuityOptions()[option].toDouble()) ++option;
    return option;
}

// Rounds the typed digits: as a binary number, 1.015 would lie below the half and be rounded down.
QString lensPower(const QString& typed) {
    static const QRegularExpression decimal(uR"(^([+-]?)\s*(?=\.?[0-9])([0-9]{0,15})(?:\.([0-9]*))?$)"_s);
    QRegularExpressionMatch match = decimal.match(asciiNumber(typed));
    if (!match.hasMatch()) return {};
    QString decimals = match.captured(3).leftJustified(3, u'0');
    // At most 15 + 2 digits, which fit a qint64. "1.015" gives 101 and the rest "5", a half after
    // an odd number, so 102; "1.025" stays 102.
    qint64 hundredths = QString(match.captured(2) + decimals.first(2)).toLongLong();
    QString rest = decimals.sliced(2), half = u"5"_s.leftJustified(rest.size(), u'0');
    if (rest > half || (rest == half && hundredths % 2)) ++hundredths;
    return format(u"{0}{1}.{2}{3}", match.captured(1) == u"-"_s ? "-" : "+", hundredths / 100,
                  hundredths / 10 % 10, hundredths % 10);
}

void EndInputDecimal(const InputField& input) {
    bool isNumber = false;
    double number = input.text().toDouble(&isNumber);
    input.setText(isNumber && qIsFinite(number) ? QString::number(number, 'f', 2) : QString());
}
