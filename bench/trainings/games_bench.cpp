#include "liveviews.h"
#include "patients/gametypes.h"
#include "platform/pictures.h"

namespace {

using Type = GAME_TYPE_ENUM;
using Id = TRAINING_GAME_ID;

// Each for the first time, with its template to load and its pictures to draw.
void openGames(benchmark::State& state) {
    const std::pair<quint32, quint32> games[] = {
        {Type::ADJUST, Id::E},        {Type::ADJUST, Id::MICE_EAT_COOKIES},
        {Type::ADJUST, Id::RINGTOSS}, {Type::ADJUST, Id::SHOOT_TARGET},
        {Type::ADJUST, Id::SHOPPING}, {Type::ADJUST, Id::BOMB_DISPOSAL_EXPERT},
        {Type::ADJUST, Id::CUBE},     {Type::ADJUST, Id::MULE_DIFFICULT_GAME},
        {Type::AFTERIMAGE_TRAIN, 0},  {Type::WATCH_TRAIN, 0},
        {Type::SCAN_TRAIN, 0}};
    QString first =
        format(uR"({"FoodName":"a","mCurRank":4,"Level":2,"DirList":[1{0}]})", u",2"_s.repeated(35));
    OpenView(Type::ADJUST_CHECK_PRE, 0, u"{}"_s);  // the window and its fonts are there before any training
    double slowest = 0;
    for (auto _ : state)
        for (auto game : games)
            slowest = std::max(slowest, secondsOf([&] { OpenView(game.first, game.second, first); }));
    state.counters["slowest"] = slowest;
}
BENCHMARK(openGames)->Iterations(1)->Unit(benchmark::kMillisecond);
AddGoal openGoal({"the slowest game's view to its first frame, of 100 ms", "openGames:slowest", nullptr, 0.1,
                  1});

void frames(benchmark::State& state, quint32 type, quint32 id, const char* live) {
    OpenView view(type, id, QString::fromUtf8(live));
    while (picturesAreLoading()) QCoreApplication::processEvents();
    Frames::instance().tick(10);
    for (auto _ : state) view.frame();
}

// Qt spreads the turning of large pictures over threads: the CPU time is that of all of them.
void wheelFrame(benchmark::State& state) { frames(state, Type::WATCH_TRAIN, 0, R"({"CircleIndex":0})"); }
BENCHMARK(wheelFrame)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);
AddGoal wheelGoal({"a frame of the wheel of fixation, of 4 ms", "wheelFrame", nullptr, 4e-3, 1});

// Ten rings shrink in a circle that turns.
void fixationFrame(benchmark::State& state) { frames(state, Type::WATCH_TRAIN, 0, R"({"CircleIndex":2})"); }
BENCHMARK(fixationFrame)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);
AddGoal fixationGoal({"a frame of the rings of fixation, of 4 ms", "fixationFrame", nullptr, 4e-3, 1});

void shoppingFrame(benchmark::State& state) {
    frames(state, Type::ADJUST, Id::SHOPPING, R"({"GameState":1,"FoodPos":300,"FoodSpeed":1})");
}
BENCHMARK(shoppingFrame)->Unit(benchmark::kMillisecond);
AddGoal shoppingGoal({"a frame of falling goods, of 4 ms", "shoppingFrame", nullptr, 4e-3, 1});

// All goods of the three shops, and the shops, one after the other.
void newGoods(benchmark::State& state) {
    OpenView view(Type::ADJUST, Id::SHOPPING, u"{}"_s);
    double slowest = 0;
    for (auto _ : state)
        for (int i = 0; i < 3 * 24; ++i)
            slowest = std::max(slowest, secondsOf([&] {
                                   view.report(format(uR"({"BgImgIdx":{0},"FoodIdx":{1}})", i / 24, i % 24));
                                   view.frame();
                               }));
    state.counters["slowest"] = slowest;
}
BENCHMARK(newGoods)->Iterations(1)->Unit(benchmark::kMillisecond);
AddGoal goodsGoal({"the slowest frame with a new picture, of 16 ms", "newGoods:slowest", nullptr, 16e-3, 1});

}  // namespace
