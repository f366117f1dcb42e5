/*
 * Measures a report for one card and the longest frame of a control board on which 20 patients
 * train. FullBoard makes the patients, their plans and their devices, opens the board and stands
 * in for the current DeviceServer as long as it lives. Both benchmarks build it before their loop,
 * so the opening isn't timed. One then hands a report straight to the device manager without
 * drawing a frame, while the other changes the devices and lets OpenView draw.
 */
#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <chrono>

#include "core/deviceserver.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/records/gamerecords.h"
#include "device/records/livestates.h"
#include "liveviews.h"
#include "patients/usermanager.h"

namespace {

// The open board with 20 devices, on each of which a patient trains.
struct FullBoard : DeviceServer {
    static constexpr quint32 count = 20;

    FullBoard() {
        prepareScreens();
        // From here on, whoever asks the current server gets this one, which calls every device
        // connected. The former one is kept for the destructor.
        m_real = std::exchange(DeviceServer::current, this);
        PlanItem item;
        item.traintype = 11;
        item.sumtime = 600;
        // Pids 1001 to 1020. As text the pid also goes to the device as its first argument, so no
        // two devices are alike.
        for (quint32 pid = 1001; pid <= 1000 + count; ++pid) {
            auto p = std::make_shared<PlayerUnit>(pid);
            p->Name = format(u"用户{0}", pid);
            p->AddChangeTrainPlan(trainKind(item.traintype)->make(item));
            p->StartTrain();
            UserManager::AddPlayerDic(p);
            devices += std::make_shared<ConnectedDeviceData>(QString::number(pid), p->Name, u"host"_s);
            devices.last()->Pid = pid;
            devices.last()->GameType = 1001;
            devices.last()->State = DEVICE_STATE::GAME_PLAYING;
            DeviceDataManager::Instance().AddBluetoothConnectedData(devices.last());
        }
        sendCommand(PanelEvents::PANEL_USERCONTROL_OPEN);
        // The window has to be shown before anything is drawn. The frame after it draws the board
        // once, ahead of the measurement.
        QCoreApplication::processEvents();
        OpenView::frame();
    }
    ~FullBoard() override {
        // The former server returns last, so whatever the closing board and the removals ask still
        // goes to this one.
        sendCommand(PanelEvents::PANEL_USERCONTROL_CLOSE);
        for (auto& device : devices) DeviceDataManager::Instance().RemoveBluetoothConnectedData(device->Mac);
        DeviceServer::current = m_real;
    }
    bool isConnected(const QString&) const override { return true; }

    QList<DeviceDataManager::ConnectedDevice> devices;

private:
    DeviceServer* m_real;
};

void cardRedraw(benchmark::State& state) {
    FullBoard board;
    Model_cmd_resp_bt_sys_b_other_info report;
    report.Mac = board.devices[0]->Mac;
    for (auto _ : state) DeviceDataManager::Instance().DispatachReceiveOtherInfo(report);
}
BENCHMARK(cardRedraw)->Unit(benchmark::kMicrosecond);
AddGoal cardGoal({"a card's redraw, of 100 µs", "cardRedraw", nullptr, 100e-6, 1});

// Ten seconds in which all devices report at the same moments, ten times a second. Each second their times
// jump, and the whole board is refreshed.
void boardFrames(benchmark::State& state) {
    FullBoard board;
    double longest = 0;
    for (auto _ : state) {
        for (int frame = 0; frame < 600; ++frame) {
            auto start = std::chrono::steady_clock::now();
            // Whole division makes the time jump: frames 0 to 59 say 0, frames 60 to 119 say 20,
            // and the last second says 180.
            QString live = format(uR"({"GameEnum":11,"CostTime":{0}})", frame / 60 * 20);
            if (frame % 6 == 0)
                for (auto& device : board.devices) device->SetOrientation(readLiveState(1001, 0, live));
            // A multiple of 60 is also one of 6, so the refresh falls into a frame in which all
            // devices report. That is the heaviest case.
            if (frame % 60 == 0) sendCommand(PanelEvents::PANEL_USERCONTROL_REFRESH);
            OpenView::frame();
            std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
            // No sleep stands between the frames: the ten seconds are only counted, and each frame
            // is timed by its work.
            longest = std::max(longest, taken.count());
        }
    }
    state.counters["longest"] = longest;
}
BENCHMARK(boardFrames)->Iterations(1)->Unit(benchmark::kMillisecond);
AddGoal frameGoal({"the board's longest frame while 20 devices report, of 16 ms", "boardFrames:longest",
                   nullptr, 0.016, 1});

}  // namespace
