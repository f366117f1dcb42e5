#include "device/devicedatamanager.h"
#include "device/messages/trainings.h"
#include "device/subgamedatamanager.h"
#include "liveviews.h"
#include "patients/gametypes.h"

namespace {

using Type = GAME_TYPE_ENUM;
using Id = TRAINING_GAME_ID;

// Each for the first time, with its template to load and its pictures to draw.
void openVisionGames(benchmark::State& state) {
    QString field = format(uR"({"mImageName_b":["1_cat"{0}]})", uR"(,"2_snail","1_key")"_s.repeated(12));
    QString lines = format(uR"({"CurState":1,"QuestionIdxList":[0,1,2,3,4],"LinePos":[[]{0}]})",
                           u",[-400,280,0,-280,400,140]"_s.repeated(5));
    const std::tuple<quint32, quint32, QString> games[] = {
        {Type::SIMULTANEOUSVISION, Id::SIMULTANEOUSTRAINING, uR"({"isFlickerBg":1})"_s},
        {Type::SIMULTANEOUSVISION, Id::RBDEINHIBITION, uR"({"mSelectState":2})"_s},
        {Type::SIMULTANEOUSVISION, Id::SCANDOCOTOR, field},
        {Type::BLEND, Id::IMAGEBLEND, u"{}"_s},
        {Type::BLEND, Id::REDBLUE, u"{}"_s},
        {Type::STEREO, 0, uR"({"Sightingmarktype":1})"_s},
        {Type::FOLLOW_TRAIN, Id::FOLLOW_TRAIN, uR"({"ShowE":1})"_s},
        {Type::FOLLOW_TRAIN, Id::EYE_FOLLOW_TRAIN, lines},
        {Type::PN_READING_TRAIN, 0, uR"({"dirs":[0,1,2]})"_s}};
    OpenView(Type::ADJUST_CHECK_PRE, 0, u"{}"_s);  // the window and its fonts are there before any training
    double slowest = 0;
    for (auto _ : state)
        for (const auto& game : games)
            slowest = std::max(slowest, secondsOf([&] { std::make_from_tuple<OpenView>(game); }));
    state.counters["slowest"] = slowest;
}
BENCHMARK(openVisionGames)->Iterations(1)->Unit(benchmark::kMillisecond);
AddGoal openGoal({"the slowest view of fusion, pursuit and their like to its first frame, of 100 ms",
                  "openVisionGames:slowest", nullptr, 0.1, 1});

// The 160 pictures of a set and the 80 marks, none of them drawn before: six new ones at the most in a state.
void fusionPictures(benchmark::State& state) {
    OpenView view(Type::BLEND, Id::IMAGEBLEND, u"{}"_s);
    DeviceDataManager::Instance().AddBluetoothConnectedData(view.device);
    auto running = std::make_shared<Model_cmd_resp_bt_sys_cur_param>();
    running->GameParam = std::make_shared<SubGameExamTrainingParam>();
    running->GameParam->PeopleId = view.device->Pid;
    running->GameParam->GameType = running->GameType = Type::BLEND;
    SubGameDataManager::Instance().SetCurTrainingUseBTParam(view.device->Mac, running);
    double slowest = 0;
    for (auto _ : state)
        for (int i = 0; i < 80; ++i) {
            int blue = i / 4 * 8 + i % 4;
            QString live = format(
                uR"({"BlueEIndex":{0},"RedEIndex":{1},"mBlackImageRnd":{2},"mBlackImageRnd1":{3},
                                       "rTemp":1,"dTemp":2,"lTemp":3,"difficult":2})",
                blue, blue + 4, i / 4, i % 4);
            slowest = std::max(slowest, secondsOf([&] {
                                   view.report(live);
                                   view.frame();
                               }));
        }
    state.counters["slowest"] = slowest;
    if (!Scene::find(u"Canvas/TrainingPanel/TrainingBlendItem/ResultImg"_s).activeInHierarchy())
        state.SkipWithError("the pictures weren't shown");
}
BENCHMARK(fusionPictures)->Iterations(1)->Unit(benchmark::kMillisecond);
AddGoal picturesGoal({"the slowest frame with fusion's 240 pictures, of 16 ms", "fusionPictures:slowest",
                      nullptr, 16e-3, 1});

// Most of the stage changes at every frame.
void turningPatternFrame(benchmark::State& state) {
    OpenView view(Type::SIMULTANEOUSVISION, Id::SIMULTANEOUSTRAINING, uR"({"isFlickerBg":1,"IsFlash":1})"_s);
    for (auto _ : state) view.frame();
}
BENCHMARK(turningPatternFrame)->Unit(benchmark::kMillisecond);
AddGoal patternGoal({"a frame of the turning pattern, of 4 ms", "turningPatternFrame", nullptr, 4e-3, 1});

}  // namespace
