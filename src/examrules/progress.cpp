/*
 * Finds entries in lists of check numbers that are joined by commas, passing over empty entries.
 */
#include "examrules/progress.h"

#include "platform/text.h"

static const QString none = u"0"_s;

QStringList SplitString(const QString& list) { return list.split(u',', Qt::SkipEmptyParts); }

QString FindLastCommaNumber(const QString& list) {
    QStringList entries = SplitString(list);
    return entries.isEmpty() ? none : entries.last();
}

QString FindNextNumber(const QString& planned, const QString& passed, const QString& currentNumber) {
    QStringList entries = SplitString(planned), done = SplitString(passed);
    qsizetype place = 0;
    if (!done.isEmpty()) {
        // With "1,2,2,5" planned, "1,2" passed and "2" current, the place is 2; the repeated "2"
        // there is left out and "5" returned.
        place = entries.indexOf(done.last()) + 1;
        if (place == 0) return none;
    }
    if (entries.value(place) == currentNumber) ++place;
    return entries.value(place, none);
}
