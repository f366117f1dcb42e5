/*
 * Reads the system's local time unless a replacement function is set.
 */
#include "platform/clock.h"

static QDateTime (*source)() = nullptr;

QDateTime Clock::now() { return source ? source() : QDateTime::currentDateTime(); }

void Clock::set(QDateTime (*replacement)()) { source = replacement; }
