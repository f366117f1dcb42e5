#pragma once

#include <QStringList>

// An examination has three lists of check numbers, joined by ",": those that are planned ("sortarg"), those
// that are over, with or without a result ("temparg"), and those whose result was taken ("realsortarg").

QStringList SplitString(const QString& list);
QString FindLastCommaNumber(const QString& list);  // "0" for an empty list

// The planned entry behind the last one of `passed`, "0" when there is none. An entry that only repeats the
// check which has just ended is left out.
QString FindNextNumber(const QString& planned, const QString& passed, const QString& currentNumber = {});
