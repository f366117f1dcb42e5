#pragma once

#include "core/records/record.h"

// How messages look in the log. Passwords and codes never reach it, and of a list of statements from the
// server only its length does. The bytes of a message are written only when its record has no secrets, and of
// a long message only the beginning.
QString dataText(const Record& record);
QString hexText(const QByteArray& bytes);  // " 0a 1b"
