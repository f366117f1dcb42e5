#pragma once

#include "core/timer.h"
#include "engine/onlineserver.h"
#include "net/link/sockethelper.h"

// The message pump as the application has it, ticked by hand.
struct Pump : Owner {
    Pump() {
        static const bool started = (SocketHelper::Instance().Init(), true);
        Q_UNUSED(started);
        ClientServerProxy::online = []() -> AServer* { return &OnlineServer::Instance(); };
        ClientServerProxy::Init({});
    }
    ~Pump() override { ClientServerProxy::Current().UnInit(); }
    static void frame() { GlobalFunction::GTimer.Tick(1e-6f); }
};
