// What an idle frame, a command and a line of the log cost.

#include <benchmark/benchmark.h>

#include <cstdio>

#include "allocations.h"
#include "core/events.h"
#include "core/gamecontrol.h"
#include "core/logger.h"
#include "core/timer.h"
#include "goals.h"
#include "platform/frames.h"
#include "platform/network.h"

namespace {

struct Idle : Owner {
    bool update(float seconds) { return seconds < 0; }
    void tick(double seconds) { GlobalFunction::GTimer.Tick(static_cast<float>(seconds)); }
};

// A frame in which no timer is due and no screen has work. It must not allocate.
void idleTick(benchmark::State& state) {
    std::vector<Idle> screens(60);
    for (Idle& screen : screens) GlobalFunction::GTimer.AddUpdateHandler({&screen, &Idle::update});
    for (int i = 0; i < 20; ++i) GlobalFunction::GTimer.SetTimeout([](TimeoutInfo*) {}, 1e9f);
    GameControl::Instance();
    setNetworkInterfaces([] { return QList<NetworkInterface>(); });  // asking the host allocates
    Idle root;
    Frames::instance().add({&root, &Idle::tick});
    Frames::instance().tick(0.016);

    long before = allocations;
    for (auto _ : state) Frames::instance().tick(0.016);
    if (allocations != before) state.SkipWithError("an idle tick allocates");
}
BENCHMARK(idleTick);
AddGoal tickGoal({"an idle frame, of 50 µs", "idleTick", nullptr, 50e-6, 1});

// A command to five screens.
void dispatch(benchmark::State& state) {
    struct Screen : Owner {
        void hear(const EventArguments& arguments) { sum += *arguments.param.as<IntValue>(); }
        int sum = 0;
    };
    std::vector<Screen> screens(5);
    auto& bus = PanelEventsCenter::sNotifier;
    for (Screen& screen : screens) bus.Regist(PanelEvents::CHANGE_HEAD, {&screen, &Screen::hear});
    bus.DispatchCmdInt(PanelEvents::CHANGE_HEAD, 1);

    long before = allocations;
    for (auto _ : state) bus.DispatchCmdInt(PanelEvents::CHANGE_HEAD, 1);
    if (allocations != before) state.SkipWithError("a dispatch allocates");
}
BENCHMARK(dispatch);

// What a line costs the thread that logs it, with the writer at work.
void logCall(benchmark::State& state) {
    LoggerTool::Open();
    for (auto _ : state) Logger::Log(u"OnPeopleStartTrainSuc pid:1024,mac:00:1B:44:11:3A:B7"_s);
    LoggerTool::Close();
}
BENCHMARK(logCall)->Iterations(200'000);
AddGoal logGoal({"a logging call, of 5 µs", "logCall", nullptr, 5e-6, 1});

void logErrorCall(benchmark::State& state) {
    LoggerTool::Open();
    std::freopen("/dev/null", "w", stderr);
    for (auto _ : state) Logger::LogError(u"SocketHelper send failed mac:00:1B:44:11:3A:B7"_s);
    LoggerTool::Close();
}
BENCHMARK(logErrorCall)->Iterations(20'000);

}  // namespace
