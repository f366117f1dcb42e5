/*
 * Moves the frame loop by hand with ticks and watches what the control does in each. It covers
 * three duties: restarting the device server when the hotspot changes, running queued actions one
 * per frame, and keeping a single routine for each key. Effects are gathered as letters in
 * strings, so a wrong order or an extra run shows up at once.
 */
#include "core/gamecontrol.h"

#include <gtest/gtest.h>

#include "core/deviceserver.h"
#include "core/gametool.h"
#include "platform/frames.h"
#include "platform/network.h"
#include "support/support.h"

namespace {

// Registers itself as the current server and notes, at its start, whether the hotspot was up.
struct Server : DeviceServer {
    Server() { current = this; }
    bool IsStart() const override { return running; }
    bool IsHotConnectStart() const override { return onHotspot; }
    void StartServer() override { running = true, onHotspot = GameTool::IsHotspotConnectd(); }
    void StopServer() override { running = onHotspot = false; }
    bool running = false, onHotspot = false;
};

TEST(GameControl, TheDeviceServerFollowsTheHotspot) {
    static bool hotspot = false;
    setNetworkInterfaces([] {
        return hotspot ? QList<NetworkInterface>{{u"wlan1"_s, NetworkInterface::Wifi, true, {u"10.0.0.1"_s}}}
                       : QList<NetworkInterface>{};
    });
    Server server;
    GameControl::Instance();
    // Each look lasts 180 ticks and adds one letter: a dash for stopped, h for started on the
    // hotspot, a for started without it.
    auto states = [&](int looks) {
        std::string states;
        while (looks--) {
            tick(180);
            states += !server.running ? '-' : server.onHotspot ? 'h' : 'a';
        }
        return states;
    };
    EXPECT_EQ(states(1), "-");
    server.StartServer();
    EXPECT_EQ(states(1), "a");
    hotspot = true;
    // The change takes two looks: the first finds the server stopped, the next finds it running on
    // the hotspot.
    EXPECT_EQ(states(3), "-hh");
    hotspot = false;
    EXPECT_EQ(states(2), "--");
}

TEST(GameControl, RunsOneActionAFrame) {
    auto& control = GameControl::Instance();
    std::string done;
    control.AddActionToMainThread([&] { done += 'a'; });
    control.AddActionToMainThread([] { throw std::runtime_error("bad"); });
    control.AddActionToMainThread(nullptr);
    control.AddActionToMainThread([&] { done += 'b'; });
    for (int i = 0; i < 5; ++i) tick(), done += '.';
    // Frame 1 runs a, frame 2 throws, frame 3 takes the null action, frame 4 runs b and frame 5
    // has nothing left.
    EXPECT_EQ(done, "a...b..");
    EXPECT_TRUE(takeLog().contains(u"[Error]A frame handler failed: bad"_s));
}

struct Worker : Owner {
    Routine count(char name) {
        for (;;) {
            co_await nextFrame();
            steps += name;
        }
    }
    std::string steps;
};

TEST(GameControl, KeepsOneRoutineForEachKey) {
    auto& control = GameControl::Instance();
    Worker worker;
    auto passing = std::make_unique<Worker>();
    control.UIStartCoroutine(u"key"_s, worker.count('a'));
    control.UIStartCoroutine(u"other"_s, passing->count('x'), *passing);
    tick();
    // The routine belongs to this worker and must end with it, or the next tick would write to a
    // destroyed string.
    passing.reset();
    // Reusing the key replaces the first routine, so the second tick adds only b.
    control.UIStartCoroutine(u"key"_s, worker.count('b'));
    tick();
    control.UIStopCoroutine(u"key"_s);
    control.UIStopCoroutine(u"key"_s);
    tick();
    EXPECT_EQ(worker.steps, "ab");
}

}  // namespace
