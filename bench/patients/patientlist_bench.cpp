// The frames of the patient list, against those of an empty screen.

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QQuickWindow>

#include "goals.h"
#include "net/innernetbridge.h"
#include "net/messages/patients.h"
#include "platform/frames.h"
#include "screens.h"

namespace {

void showList() {
    prepareScreens();
    sendCommand(PanelEvents::PANEL_USERMAIN_OPEN);
}

void showPage(quint32 page) {
    auto reply = std::make_shared<Model_cmd_peoplelist_over>();
    reply->totalnum = 37;
    for (quint32 i = 1; i <= 5; ++i) {
        Model_cmd_peoplelist_sucItem row;
        row.peopleid = page * 5 + i;
        row.realname = format(u"用户{0}", row.peopleid);
        row.telphone = format(u"1380013{0}", 2000 + row.peopleid);
        reply->itemList += row;
    }
    InnerNetBridge::Instance().Invoke({.type = messageType(cmd_peoplelist_over), .model = reply});
}

// From the server's answer to the picture of the next page.
void listFrame(benchmark::State& state) {
    showList();
    quint32 page = 0;
    for (auto _ : state) {
        showPage(++page % 7);
        benchmark::DoNotOptimize(Scene::window()->grabWindow());
    }
    sendCommand(PanelEvents::PANEL_USERMAIN_CLOSE);
}
BENCHMARK(listFrame)->Unit(benchmark::kMillisecond);

void emptyFrame(benchmark::State& state) {
    showList();
    sendCommand(PanelEvents::PANEL_USERMAIN_CLOSE);
    for (auto _ : state) benchmark::DoNotOptimize(Scene::window()->grabWindow());
}
BENCHMARK(emptyFrame)->Unit(benchmark::kMillisecond);
AddGoal listFrameGoal({"another page of patients on screen, against an empty page", "listFrame", "emptyFrame",
                       0, 5});

// Half a second with the list open, in which nothing happens: 30 frames, and a look at how the patients are.
void listHalfSecond(benchmark::State& state) {
    showList();
    showPage(0);
    QCoreApplication::processEvents();  // those of earlier measurements, which each frame would go through
    for (auto _ : state)
        for (int i = 0; i < 30; ++i) Frames::instance().tick(1.0 / 60);
    sendCommand(PanelEvents::PANEL_USERMAIN_CLOSE);
}
BENCHMARK(listHalfSecond)->Unit(benchmark::kMicrosecond);
AddGoal listTickGoal({"half a second of the open list, of 500 µs", "listHalfSecond", nullptr, 500e-6, 1});

}  // namespace
