#pragma once

#include <QStringList>

// An examination has three lists of check numbers, joined by ",": those that are planned ("sortarg"), those
// that were passed in any way ("temparg") and those whose result was taken ("realsortarg").

QStringList SplitString(const QString& list);
QString FindLastCommaNumber(const QString& list);  // "0" for an empty list

// The planned entry behind the one passed last, "0" when there is none. One that only repeats the check which
// has just ended is left out.
QString FindNextNumber(const QString& planned, const QString& passed, const QString& currentNumber = {});
