#pragma once

#include <gtest/gtest.h>

#include "core/gamecontrol.h"
#include "core/timer.h"
#include "device/server/wifiserverhandler.h"
#include "net/link/sockethelper.h"
#include "net/netlink.h"
#include "platform/network.h"
#include "platform/text.h"

// The tablet serves devices on this machine, at any free port, and its timer keeps step with the frames.
struct LanTest : testing::Test, Owner {
    LanTest() {
        setNetworkInterfaces([] {
            return QList<NetworkInterface>{{u"wlan1"_s, NetworkInterface::Wifi, true, {u"127.0.0.1"_s}}};
        });
        Frames::instance().add({this, &LanTest::tickTimer});
        GameControl::Instance();
        SocketHelper::Instance().Init();
        netLink.release = [](auto&) { return true; };  // there is no clinic
        server.port = 0;
        server.Init();
    }
    // A fixture sets what the server's thread reads in its constructor, before the thread runs.
    void SetUp() override { server.StartServer(); }
    ~LanTest() override { server.StopServer(); }
    void tickTimer(double seconds) { GlobalFunction::GTimer.Tick(static_cast<float>(seconds)); }

    WifiServerHandler& server = WifiServerHandler::Instance();
};
