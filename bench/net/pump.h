#pragma once

#include "net/sockethelper.h"

// Once for all measurements of a run.
inline void startPump() {
    static const bool started = (SocketHelper::Instance().Init(), true);
    Q_UNUSED(started);
}
