#pragma once

#include "core/records/record.h"

// How messages look in the log. Passwords and codes never reach it, and of a list of statements from the
// server only its length does. Nobody writes the bytes of a message whose record has secrets. Of
// a long one the beginning is enough.
QString dataText(const Record& record);
QString hexText(const QByteArray& bytes);  // " 0a 1b"
