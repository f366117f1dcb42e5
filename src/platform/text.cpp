/*
 * Fills numbered places such as {0} in a pattern, and turns numbers into text and typed numbers
 * into plain ASCII, so that "－５" becomes "-5".
 */
#include "platform/text.h"

#include <QLocale>
#include <QRegularExpression>

QString detail::asText(double value) { return QString::number(value, 'g', QLocale::FloatingPointShortest); }

QString detail::fill(QStringView pattern, std::initializer_list<QString> arguments) {
    QString text;
    text.reserve(pattern.size() + 32);
    while (!pattern.isEmpty()) {
        qsizetype open = pattern.indexOf(u'{');
        if (open < 0) break;
        text += pattern.first(open);
        pattern = pattern.sliced(open);
        qsizetype close = pattern.indexOf(u'}');
        bool number = false;
        size_t place = close > 0 ? pattern.sliced(1, close - 1).toUInt(&number) : 0;
        // An inserted argument isn't searched for places itself. Braces without a usable number,
        // such as "{x}", or "{5}" with two arguments, stay as text: the "{" is copied and the
        // search goes on behind it.
        if (number && place < arguments.size()) {
            text += arguments.begin()[place];
            pattern = pattern.sliced(close + 1);
        } else {
            text += u'{';
            pattern = pattern.sliced(1);
        }
    }
    return text += pattern;
}

QString asciiNumber(const QString& typed) {
    static const QRegularExpression minus(u"[‐–—−]"_s);
    return typed.normalized(QString::NormalizationForm_KC).replace(minus, u"-"_s).trimmed();
}
