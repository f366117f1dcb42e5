#include <benchmark/benchmark.h>

#include "allocations.h"
#include "core/gamecontrol.h"
#include "core/logger.h"
#include "core/timer.h"
#include "platform/frames.h"

namespace {

struct Idle : Owner {
    bool update(float seconds) { return seconds < 0; }
    void tick(double seconds) { GlobalFunction::GTimer.Tick(static_cast<float>(seconds)); }
};

// A frame in which no timer is due and no screen has work. It has to stay under 50 µs and must not allocate.
void idleTick(benchmark::State& state) {
    std::vector<Idle> screens(60);
    for (Idle& screen : screens) GlobalFunction::GTimer.AddUpdateHandler({&screen, &Idle::update});
    for (int i = 0; i < 20; ++i) GlobalFunction::GTimer.SetTimeout([](TimeoutInfo*) {}, 1e9f);
    GameControl::Instance();
    Idle root;
    Frames::instance().add({&root, &Idle::tick});
    Frames::instance().tick(0.016);

    long before = allocations;
    for (auto _ : state) Frames::instance().tick(0.016);
    if (allocations != before) state.SkipWithError("an idle tick allocates");
}
BENCHMARK(idleTick);

// What a line costs the thread that logs it, with the writer at work. It has to stay under 5 µs.
void logCall(benchmark::State& state) {
    LoggerTool::Open();
    for (auto _ : state) Logger::Log(u"OnPeopleStartTrainSuc pid:1024,mac:00:1B:44:11:3A:B7"_s);
    LoggerTool::Close();
}
BENCHMARK(logCall)->Iterations(200'000);

void logErrorCall(benchmark::State& state) {
    LoggerTool::Open();
    for (auto _ : state) Logger::LogError(u"SocketHelper send failed mac:00:1B:44:11:3A:B7"_s);
    LoggerTool::Close();
}
BENCHMARK(logErrorCall)->Iterations(20'000);

}  // namespace
