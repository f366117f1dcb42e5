#include "device/messages/catalogue.h"
#include "device/messages/examinations.h"
#include "liveviews.h"
#include "net/innernetbridge.h"
#include "patients/gametypes.h"

namespace {

// From the command to the first picture with the device's state. Each view is new to the application.
void checkViewsOpen(benchmark::State& state) {
    const QString everything =
        uR"({"CurESignDir":1,"dirs":[0,1,2,3,0],"mIsStet":true,"IsSkip":1,
                                    "IsSelectDiffculty":true,"CurLevel":2,"ArrayRans":[4,3,2,1,0]})"_s;
    OpenView(GAME_TYPE_ENUM::ADJUST, 0, u"{}"_s);  // the window, the kit and the font are there by then
    double slowest = 0;
    for (auto _ : state) {
        for (quint32 type = GAME_TYPE_ENUM::ADJUST_CHECK_PRE; type <= GAME_TYPE_ENUM::TITMUSCHECK; ++type) {
            slowest = std::max(slowest, secondsOf([&] { OpenView(type, 0, everything); }));
        }
    }
    state.counters["slowest"] = slowest;
}
BENCHMARK(checkViewsOpen)->Iterations(1)->Unit(benchmark::kMillisecond);
AddGoal checkOpenGoal({"the slowest examination's view to its first frame, of 100 ms",
                       "checkViewsOpen:slowest", nullptr, 0.1, 1});

template <class Change>
void frames(benchmark::State& state, Change change) {
    int painted = 0, frame = 0;
    QObject counting;
    QObject::connect(Scene::window(), &QQuickWindow::frameSwapped, &counting, [&] { ++painted; });
    for (auto _ : state) {
        change(frame++);
        OpenView::frame();
    }
    if (painted < frame) state.SkipWithError("not every frame was painted");
}

// The one view that moves at every frame.
void fusionFrame(benchmark::State& state) {
    OpenView view(GAME_TYPE_ENUM::BLEND_CHECK, 0, uR"({"CheckMode":7,"CurCheckStep":1})"_s);
    auto begun = std::make_shared<Model_cmd_resp_bt_blend_confirm>();
    begun->Mac = view.device->Mac;
    begun->State = 1;
    addDeviceMessages();
    InnerNetBridge::Instance().Invoke({.type = messageType(cmd_resp_bt_blend_confirm), .model = begun});
    frames(state, [](int) {});
}
BENCHMARK(fusionFrame)->Unit(benchmark::kMillisecond);
AddGoal fusionGoal({"a frame of near fusion in motion, of 4 ms", "fusionFrame", nullptr, 4e-3, 1});

// The largest pictures, all of them changed at every frame.
void randomDotsFrame(benchmark::State& state) {
    OpenView view(GAME_TYPE_ENUM::STEREO_CHECK, 0, uR"({"mIsStet":true})"_s);
    frames(state, [&](int frame) {
        view.report(format(uR"({"mIsStet":true,"CurESignDir":{0},"Offset":{1}})", frame % 4 + 1, frame % 30));
    });
}
BENCHMARK(randomDotsFrame)->Unit(benchmark::kMillisecond);
AddGoal dotsGoal({"a frame with new random dots, of 4 ms", "randomDotsFrame", nullptr, 4e-3, 1});

}  // namespace
