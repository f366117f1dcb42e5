#pragma once

#include <QDateTime>

// The one source of dates and times of day. Tests put another in its place.
struct Clock {
    static QDateTime now();                  // local time
    static void set(QDateTime (*source)());  // nullptr: the system's clock
};
