#pragma once

#include <gmock/gmock.h>

#include "device/devicedatamanager.h"
#include "device/messages/catalogue.h"
#include "device/messages/trainings.h"
#include "device/records/gamerecords.h"
#include "device/subgamedatamanager.h"
#include "patients/usermanager.h"
#include "platform/sound.h"
#include "support/screentest.h"
#include "views/drawings.h"
#include "views/livehost.h"
#include "views/livepopup.h"

// A device without a link, its patient, and the live view of what it runs. The fixture of a subsystem adds
// its views to the TypeBaseViewFactory.
//
//     open(GAME_TYPE_ENUM::ADJUST_CHECK_PRE);
//     report(R"({"CurESignDir":3,"CurPositive":true})");
//     press("bt/dir/up");
//     EXPECT_EQ(sent(), "25012 3");
//     savePicture("guide");
struct LiveViewTest : ScreenTest {
    static constexpr quint32 pid = 7;

    explicit LiveViewTest(const QList<const Screen*>& more = {})
        : ScreenTest(QList{&TrainingPanelScreen, &GameItemScreen} + more) {
        usualMac = device->Mac;
        addDeviceMessages();
        addViewDrawings();
        Sound::set([](Sound::Source, const QString&) { ++sounds; });
        patient->Name = u"李明轩"_s;
        patient->Pupillarydis = 58;
        patient->SetMac(device->Mac);
        UserManager::AddPlayerDic(patient);
        DeviceDataManager::Instance().AddBluetoothConnectedData(device);
        device->Pid = pid;
    }

    // The device runs this game and has reported nothing of it yet.
    void open(quint32 type, quint32 id = 0) {
        sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
        device->GameType = static_cast<quint16>(type);
        device->GameId = static_cast<quint16>(id);
        device->State = DEVICE_STATE::GAME_PLAYING;
        device->SysData = nullptr;
        sendCommand(PanelEvents::PANEL_TRAINING_OPEN, device);
    }

    // The device tells its live state, or the parameters that it runs with.
    void report(const char* json) {
        device->SysData = readLiveState(device->GameType, device->GameId, QString::fromUtf8(json));
        sendCommand(PanelEvents::CHANGE_GAME_SYS_INFO, std::as_const(device->Mac));
    }
    void runsWith(quint32 type, const char* json) {
        auto model = std::make_shared<Model_cmd_resp_bt_sys_cur_param>();
        model->GameParam = readGameParam(type, QString::fromUtf8(json));
        model->GameParam->PeopleId = pid;
        model->GameParam->GameType = model->GameType = static_cast<quint16>(type);
        SubGameDataManager::Instance().SetCurTrainingUseBTParam(device->Mac, model);
    }

    static SceneObject view() { return Scene::find(u"Canvas/TrainingPanel"_s).children().value(1); }
    static SceneObject popup() { return Scene::find(u"TopCanvas/GameItem"_s); }

    // By their paths in the view, or in something else.
    template <class Widget = SceneObject>
    static Widget at(const char* path, const SceneObject& in = view()) {
        return ScreenTest::at<Widget>(path, in);
    }
    static bool shows(const char* path, const SceneObject& in = view()) {
        return at(path, in).activeInHierarchy();
    }
    static std::string textAt(const char* path, const SceneObject& in = view()) {
        return at<Text>(path, in).text().toStdString();
    }
    static std::string pictureAt(const char* path) { return at<Image>(path).picture().toStdString(); }

    static void press(const char* path, const SceneObject& in = view()) { ScreenTest::press(path, in); }

    static void savePicture(const QString& name) { saveWindow(u"views/"_s + name); }

    std::shared_ptr<ConnectedDeviceData> device =
        std::make_shared<ConnectedDeviceData>(u"00:00:00:00:00:01"_s, u"诊室 1 号机"_s, u"host"_s);
    std::shared_ptr<PlayerUnit> patient = std::make_shared<PlayerUnit>(pid);
    static inline int sounds = 0;  // played so far
};
