/*
 * Plays a device against DeviceController and checks what the controller sends, shows and
 * remembers. A test calls receive, which queues a framed message from device A and ticks the pump.
 * What the controller sends comes to SendPrivateMessage, because the fixture makes itself the
 * current DeviceServer, and ends up in sent and last. Panel commands collect in commands and clips
 * in sounds, while dialogs are read with dialog() and answered with press(). The tests log A in
 * before its other messages; Packages does so in its constructor, after putting two packages on
 * disk.
 */
#include "device/devicecontroller.h"

#include "core/crc32tool.h"
#include "core/deviceserver.h"
#include "core/gamecontrol.h"
#include "core/logserver.h"
#include "core/overlays/dialogs.h"
#include "core/overlays/loadingpanel.h"
#include "device/devicedatamanager.h"
#include "device/devicelog.h"
#include "device/messages/catalogue.h"
#include "device/messages/control.h"
#include "device/messages/packages.h"
#include "device/subgamedatamanager.h"
#include "net/link.h"
#include "patients/patientdialogs.h"
#include "patients/patients.h"
#include "platform/folders.h"
#include "platform/sound.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Lies outside the fixture so that the captureless lambda given to Sound::set can reach it.
QStringList sounds;

// Devices whose messages arrive through the pump, and what they are sent.
struct Controller : LinkTest, DeviceServer {
    Controller() {
        // Held first, so that the year and hour in the answer to a login are known.
        holdClock();
        UserManager::UserId = 42;
        addDeviceMessages();
        DeviceController::Instance().InitDeviceController();
        Sound::set([](Sound::Source, const QString& clip) { sounds += clip; });
        DeviceServer::current = this;
        for (auto command : {PanelEvents::PANEL_TRAINING_OPEN, PanelEvents::PANEL_LOADING_OPEN,
                             PanelEvents::PANEL_LOADING_CLOSE, PanelEvents::PANEL_CHANGE_OTG_PATTERN})
            PanelEventsCenter::sNotifier.Regist(command, {this, &Controller::note});
    }
    bool isConnected(const QString&) const override { return isThere; }
    void SendPrivateMessage(const QString& mac, const QByteArray& frame) override {
        // Strips the 4 bytes before the request and the 2 after it, then decodes the rest. sliced
        // and chopped need a frame of at least 6 bytes.
        last = readRequest(frame.sliced(4).chopped(2));
        sent += format(u"{0} {1}", mac, last->GetProtocol());
    }

    template <class Model, class... Values>
    static void receive(int protocol, const Values&... values) {
        Model model;
        model.set(values...);
        // Set after the values, so that the message comes from A whatever they were. The line end
        // closes the frame, and the ticks let the message be handled before this returns, so
        // callers can check the outcome at once.
        model.Mac = u"A"_s;
        SocketHelper::Instance().AddToReceiveQueue(writeDeviceMessage(protocol, 1, 0, model) + "\r\n");
        tick(2);
    }
    static void logIn(const QString& name = u"Lamp"_s) {
        receive<Model_cmd_resp_bt_connected_confirmed>(cmd_resp_bt_login, name, u"peripheral"_s);
    }
    static ConnectedDeviceData& device() {
        return *DeviceDataManager::Instance().GetBluetoothConnectedData(u"A"_s);
    }
    // Throws std::bad_cast when the newest message is of another type. Something must have been
    // sent before, and the reference is good just until the next message replaces last.
    template <class T>
    const T& lastAs() const {
        return dynamic_cast<const T&>(*last);
    }

    bool isThere = true;
    QStringList sent;  // "A 25008": mac and protocol
    std::shared_ptr<Request> last;
};

TEST_F(Controller, ALoginIsAnsweredWithTheTime) {
    logIn();
    EXPECT_THAT(sent, ElementsAre(u"A 25000"_s));
    auto& answer = lastAs<REQ_cmd_req_bt_connected_confirmed>();
    EXPECT_EQ(answer.year, 2039u);
    EXPECT_EQ(answer.hourOfDay, 9u);
    EXPECT_EQ(device().Name, u"Lamp"_s);
    EXPECT_EQ(device().OTGPattern, u"peripheral"_s);
    EXPECT_EQ(device().State, DEVICE_STATE::CONNECTED);

    // A device that logs in again while connected gets the time again and can bring a new name,
    // but the clip isn't played a second time.
    pass(60);
    logIn(u"Lamp 2"_s);
    EXPECT_EQ(sent.size(), 2);
    EXPECT_THAT(sounds, ElementsAre(u"Video/ConnectSuceed"_s));
    EXPECT_EQ(DeviceDataManager::Instance().GetBluetoothDeviceName(u"A"_s), u"Lamp 2"_s);
}

// The name is sent when the one told at login differs from the operator's: Lamp against Room 1
// brings 25007 after the time. A login as Room 1 brings the time alone, which makes three
// messages.
TEST_F(Controller, ADeviceHearsItsNewNameWhenItComesBack) {
    logIn();
    devices().ChangePairedDeviceSelfName(u"A"_s, u"Room 1"_s);
    sent.clear();
    logIn();
    EXPECT_THAT(sent, ElementsAre(u"A 25000"_s, u"A 25007"_s));
    EXPECT_EQ(lastAs<REQ_cmd_req_bt_change_devicename>().Name, u"Room 1"_s);
    logIn(u"Room 1"_s);
    EXPECT_EQ(sent.size(), 3);
}

TEST_F(Controller, ADeviceTellsWhatItDoes) {
    logIn();
    receive<Model_cmd_resp_bt_running_state>(cmd_resp_bt_running_state, 4);
    receive<Model_cmd_resp_bt_change_gametype>(cmd_resp_bt_change_gametype, 2001, 0, u"0"_s);
    // Replaces the 0 that came with the game type. With that 0, game type 2001 would read 右眼.
    receive<Model_cmd_resp_bt_sys_b_other_info>(cmd_resp_bt_sys_b_other_info, u"1"_s);
    receive<Model_cmd_resp_bt_notice_otg_pattern>(cmd_resp_bt_notice_otg_pattern, u"host"_s);
    EXPECT_EQ(device().State, DEVICE_STATE::GAME_PAUSE);
    EXPECT_EQ(device().GetOtherNameInfo(), u"左眼"_s);
    EXPECT_EQ(device().OTGPattern, u"host"_s);
    EXPECT_THAT(commands, ElementsAre(u"PANEL_CHANGE_OTG_PATTERN"_s));

    takeLog();
    // Level 0 is logged as [Log] with an L and level 1 as [Error] with an E. Another level is an
    // error too and shows its number, as in R_B_7.
    receive<Model_cmd_resp_bt_sys_b_log>(cmd_resp_bt_sys_b_log, u"lens"_s, 0);
    receive<Model_cmd_resp_bt_sys_b_log>(cmd_resp_bt_sys_b_log, u"lens"_s, 1);
    receive<Model_cmd_resp_bt_sys_b_log>(cmd_resp_bt_sys_b_log, u"lens"_s, 7);
    EXPECT_THAT(takeLog().filter(u"lens"_s).filter(u"R_B"_s),
                ElementsAre(u"[Log][R_B_L]:A,Log:lens"_s, u"[Error][R_B_E]:A,Log:lens"_s,
                            u"[Error][R_B_7]:A,Log:lens"_s));
    receive<Model_cmd_resp_bt_serial_error>(cmd_resp_bt_serial_error, u"<b>7</b>"_s);
    EXPECT_EQ(dialog(), u"提示/串口数据异常<b>7</b>,请联系客服人员/确定"_s);
}

// Game type 2010 with sort 2 or 6 asks for help, unless the open training view is the caller's
// own, here A; a view of B doesn't prevent it. The sort has to match as a whole, so x2 doesn't
// ask.
TEST_F(Controller, APatientAtTheFusionExaminationCallsForHelp) {
    struct {
        quint16 gameType;
        const char* sort;
        const char* openView;
        bool asks;
    } cases[] = {
        {2010, "2", "", true},   {2010, "6", "B", true}, {2010, "5", "", false},
        {2010, "x2", "", false}, {2011, "2", "", false}, {2010, "2", "A", false},
    };
    logIn();
    for (auto& [gameType, sort, openView, asks] : cases) {
        SubGameDataManager::Instance().CurOpenTrainViewMac = QString::fromLatin1(openView);
        receive<Model_cmd_resp_bt_change_gametype>(cmd_resp_bt_change_gametype, gameType, 0,
                                                   QString::fromLatin1(sort));
        EXPECT_EQ(dialog(), asks ? u"提示/当前机器Lamp需要您的协助,是否前往?/是"_s : QString()) << sort;
        // Clears the dialog for the next row, which may expect none.
        if (asks) press();
    }
    // No patient is bound to the device yet, so answering the calls has opened no training. With
    // patient 7 the same answer does.
    EXPECT_THAT(commands, IsEmpty());
    SubGameDataManager::Instance().CurOpenTrainViewMac.clear();
    device().SetPid(7);
    receive<Model_cmd_resp_bt_change_gametype>(cmd_resp_bt_change_gametype, 2010, 0, u"2"_s);
    press();
    EXPECT_THAT(commands, ElementsAre(u"PANEL_TRAINING_OPEN"_s));

    UserManager::ForgetPassword();  // a logout
    // A call that arrives after the logout isn't lost: it stays hidden while hasLeft is set and is
    // shown to the next operator.
    receive<Model_cmd_resp_bt_change_gametype>(cmd_resp_bt_change_gametype, 2010, 0, u"2"_s);
    EXPECT_EQ(dialog(), QString());
    UserManager::hasLeft = false;  // the next operator
    tick(2);
    EXPECT_EQ(dialog(), u"提示/当前机器Lamp需要您的协助,是否前往?/是"_s);
}

// Each call is heard in the end, also when something else has taken its place.
TEST_F(Controller, ACallForHelpComesAgainUntilItIsAnswered) {
    logIn();
    receive<Model_cmd_resp_bt_change_gametype>(cmd_resp_bt_change_gametype, 2010, 0, u"2"_s);
    const QString call = dialog();
    CommonTools::tell(u"检查已结束"_s);
    // The repeat neither pushes the notice aside nor adds a second call: once the call has been
    // shown again and answered, nothing is left.
    receive<Model_cmd_resp_bt_change_gametype>(cmd_resp_bt_change_gametype, 2010, 0, u"2"_s);  // repeated
    EXPECT_EQ(dialog(), u"提示/检查已结束/确认"_s);
    press();
    tick(2);
    EXPECT_EQ(dialog(), call);
    press();
    tick(2);
    EXPECT_EQ(dialog(), QString());
}

// A displaced call stays back while a live view is open, as the empty dialog shows. When the
// device calls anew, that view is closed and the call appears.
TEST_F(Controller, ACallThatComesAgainClosesTheViewOfAnotherPatient) {
    static const Screen liveView = {
        .logic = E_LogicName::TrainingPanelLogic,
        .panel = UI_PANEL_NAME::PANEL_TRAINING_VIEW,
        .prefab = "UI/Prefabs/TipPanel"_L1,
        .open = PanelEvents::PANEL_TRAINING_OPEN,
        .close = PanelEvents::PANEL_TRAINING_CLOSE,
    };
    static const Screen report = {.logic = E_LogicName::CheckRecordInfoLogic,
                                  .panel = "REPORT"_L1,
                                  .prefab = "UI/Prefabs/TipPanel"_L1,
                                  .open = "OPEN_REPORT"_L1};
    static const Screen* const screens[] = {&TipPanelScreen, &liveView, &report};
    openScreens(screens);
    logIn();
    auto calls = [] {
        receive<Model_cmd_resp_bt_change_gametype>(cmd_resp_bt_change_gametype, 2010, 0, u"2"_s);
    };
    calls();
    const QString call = dialog();
    CommonTools::tell(u"检查已结束"_s);
    press();
    sendCommand(liveView.open);
    tick(2);
    EXPECT_EQ(dialog(), QString());
    calls();
    EXPECT_EQ(dialog(), call);
    EXPECT_FALSE(UIPanelManager::IsOpen(liveView.panel));

    press();
    // Forgets the mac of the open view on the close command, so that the mac doesn't outlast the
    // view in this test.
    struct Host : Owner {
        void onClose(const EventArguments&) { games().SetCurOpenTrainViewMac({}); }
    } host;
    PanelEventsCenter::sNotifier.Regist(liveView.close, {&host, &Host::onClose});
    for (const Screen* screen : {&liveView, &report}) sendCommand(screen->open);
    // On its own, this view would keep A's call back, like the row with view A in the table of the
    // fusion test. With a report on top of it, the call is shown.
    games().SetCurOpenTrainViewMac(device().Mac);  // the caller's own view, below another patient's report
    calls();
    EXPECT_EQ(dialog(), call);
}

TEST_F(Controller, ACallForHelpHidesNoMessageThatHasWaitedForTheNextOperatorToo) {
    logIn();
    UserManager::ForgetPassword();
    receive<Model_cmd_resp_bt_change_gametype>(cmd_resp_bt_change_gametype, 2010, 0, u"2"_s);
    // Starts a second dialog from the main thread's queue, so that it and the call both wait while
    // the operator is away.
    GameControl::Instance().AddActionToMainThread(
        [this] { start(*this, tell({.text = u"数据异常"_s}, std::nullopt, {})); });
    tick(2);
    UserManager::hasLeft = false;
    QStringList texts;
    // Either dialog may come first, so the texts are compared without order. Pressing one makes
    // room for the other, and section cuts out the text between title and button.
    for (int i = 0; i < 2; ++i) {
        tick(2);
        texts += dialog().section(u'/', 1, 1);
        press();
    }
    EXPECT_THAT(texts, testing::UnorderedElementsAre(u"数据异常"_s, u"当前机器Lamp需要您的协助,是否前往?"_s));
}

// Offers two packages whose checksums match, then clears the message and clip of the login, so
// that the tests see just what concerns the packages.
struct Packages : Controller {
    Packages() {
        offer(VersionCtr::OutVersionConfig.Config.ApkB, VersionCtr::verifiedCrcB, VersionCtr::GetAPKBPath());
        offer(VersionCtr::OutVersionConfig.Config.ApkC, VersionCtr::verifiedCrcC, VersionCtr::GetAPKCPath());
        logIn();
        pass(60);
        sent.clear();
        sounds.clear();
    }
    // The file holds its own path, so the two packages differ in content. B gets version 2.0 and C
    // version 7. Crc and verifiedCrc must agree, or the package wouldn't be offered. Being a void
    // function, this can use ASSERT_TRUE, which a constructor can't.
    static void offer(VersionConfig::Apk& package, QString& verifiedCrc, const QString& path) {
        QDir().mkpath(VersionCtr::baseDataPath());
        ASSERT_TRUE(writeWhole(path, path.toUtf8()));
        package.AppVersionCode = path.endsWith(u'B') ? u"2.0"_s : u"7"_s;
        package.UpdateMsg = u"news"_s;
        package.Crc = verifiedCrc = CRC32Tool::GetFileCRC32(path);
    }
    // Waits, because a package message may take several ticks to come. Older entries in sent count
    // too, so clear it before waiting for a message that was sent before.
    bool hasSent(const QString& message) {
        return tickUntil([&] { return sent.contains(message); });
    }
    static void receiveAll() { receive<Model_cmd_resp_bt_b_receive_over>(cmd_resp_bt_b_receive_over); }
};

TEST_F(Packages, ADeviceGetsWhatItLacks) {
    // Version 1.0 is behind the configured 2.0 while C is current at 7, so B is offered: 25008
    // gives the decision and 25009 begins the transfer.
    receive<Model_cmd_resp_bt_is_need_update>(cmd_resp_bt_is_need_update, u"1.0"_s, 7, 1);
    ASSERT_TRUE(hasSent(u"A 25009"_s));
    EXPECT_EQ(sent.value(0), u"A 25008"_s);
    auto& begin = lastAs<REQ_cmd_req_bt_update_apk_begin>();
    EXPECT_EQ(begin.UpdateType, 1);
    EXPECT_EQ(begin.APKName, u"apkB"_s);
    EXPECT_EQ(begin.APKLength, QFileInfo(VersionCtr::GetAPKBPath()).size());
    EXPECT_EQ(begin.Crc, VersionCtr::verifiedCrcB);
    EXPECT_THAT(sounds, ElementsAre(u"Video/WillBeUpdate"_s));

    // The device couldn't use the package, and lacks the firmware, too.
    for (quint16 kind : {1, 2}) {
        sent.clear();
        // Gives the device some progress, so that the 0 below proves that the transfer has started
        // over.
        DeviceDataManager::Instance().SetUpdateProgress(u"A"_s, 1, 1);
        receive<Model_cmd_resp_bt_update_apk_errorcrc32>(cmd_resp_bt_update_apk_errorcrc32, kind, u"0"_s);
        ASSERT_TRUE(hasSent(u"A 25009"_s));
        EXPECT_EQ(lastAs<REQ_cmd_req_bt_update_apk_begin>().UpdateType, kind);
        EXPECT_EQ(DeviceDataManager::Instance().GetUpdateProgress(u"A"_s), 0);
    }
    receiveAll();
    ASSERT_TRUE(hasSent(u"A 25011"_s));
    // The end carries the checksum of C, because C was the package sent last.
    EXPECT_EQ(lastAs<REQ_cmd_req_bt_update_apk_end>().Crc32, VersionCtr::verifiedCrcC);
}

TEST_F(Packages, TheEndIsRepeatedUntilTheDeviceAgrees) {
    // Without a transfer, this receipt must bring no end message. That is checked after the next
    // transfer has begun, when a wrong 25011 would already be in sent.
    receiveAll();  // of what nobody sent
    receive<Model_cmd_resp_bt_update_apk_errorcrc32>(cmd_resp_bt_update_apk_errorcrc32, 1, u"0"_s);
    ASSERT_TRUE(hasSent(u"A 25009"_s));
    EXPECT_FALSE(sent.contains(u"A 25011"_s));

    receiveAll();
    ASSERT_TRUE(hasSent(u"A 25011"_s));
    sent.clear();
    // Seven ticks bring three repeats, about one for two ticks. The six silent ticks further down
    // are therefore long enough to show that the repeats have stopped.
    tick(7, 1);
    EXPECT_EQ(sent.size(), 3);
    receive<Model_cmd_resp_bt_confirm_update_apk>(cmd_resp_bt_confirm_update_apk);
    sent.clear();
    tick(6, 1);
    EXPECT_THAT(sent, IsEmpty());

    // One that has started again with all that it needs isn't waited for,
    receiveAll();
    ASSERT_TRUE(hasSent(u"A 25011"_s));
    // Reports 2.0 and 7, which are the configured versions, so this question ends the repeats just
    // as a confirmation does. The clear that follows removes whatever was sent up to then.
    receive<Model_cmd_resp_bt_is_need_update>(cmd_resp_bt_is_need_update, u"2.0"_s, 7, 1);
    sent.clear();
    tick(6, 1);
    EXPECT_THAT(sent, IsEmpty());

    // and one that has gone isn't told for ever.
    receiveAll();
    ASSERT_TRUE(hasSent(u"A 25011"_s));
    isThere = false;
    // Long enough for the controller to give up. The device is back before the last check, so
    // silence then means that the end was dropped, not just held back during the absence.
    tick(40, 1);
    isThere = true;
    sent.clear();
    tick(10, 1);
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(Packages, WithADamagedPackageTheDeviceWorksOn) {
    QStringList resumed;
    DeviceController::Instance().resumeWork = [&](auto& mac) { resumed += mac; };
    // A refusal resumes the device's work once, sends 25008 with Update 0 and logs one line about
    // the checksum. std::exchange empties the lists, so the second refusal is counted afresh.
    auto isRefused = [&] {
        EXPECT_TRUE(tickUntil([&] { return !resumed.isEmpty(); }));
        EXPECT_THAT(std::exchange(resumed, {}), ElementsAre(u"A"_s));
        EXPECT_THAT(std::exchange(sent, {}), ElementsAre(u"A 25008"_s));
        EXPECT_EQ(lastAs<REQ_cmd_req_bt_is_need_update>().Update, 0);
        EXPECT_EQ(takeLog().filter(u" is damaged, its checksum is "_s).size(), 1);
    };
    takeLog();
    // The checksums in memory still agree, so the version check alone would offer B. The damage
    // can be noticed just by reading the file again before it is sent.
    writeWhole(VersionCtr::GetAPKBPath(), "damaged after the start");
    receive<Model_cmd_resp_bt_is_need_update>(cmd_resp_bt_is_need_update, u"1.0"_s, 7, 1);
    isRefused();
    // A file that is gone is refused in the same way as one with other content.
    QFile::remove(VersionCtr::GetAPKCPath());  // while the device was getting it
    receive<Model_cmd_resp_bt_update_apk_errorcrc32>(cmd_resp_bt_update_apk_errorcrc32, 2, u"0"_s);
    isRefused();
}

TEST_F(Controller, ADevicesLogGoesOnToTheServer) {
    logIn();
    auto state = [](quint16 state) {
        receive<Model_cmd_resp_bt_send_b_log_state>(cmd_resp_bt_send_b_log_state, state);
    };
    // State 0 opens the loading panel, state 2 changes nothing about it, and state 1 starts
    // handing the log to the server, which fails until SendFile is set below.
    state(0);
    EXPECT_THAT(commands, ElementsAre(u"PANEL_LOADING_OPEN"_s));
    state(2);
    EXPECT_EQ(commands.size(), 1);
    state(1);
    EXPECT_EQ(dialog(), u"提示/日志提交失败/确认"_s);

    Answer<bool> answer;
    QStringList files;
    logServer.SendFile = [&](auto& file, auto& name) {
        files = {file, name};
        // The returned copy shares its state with the local answer, so the loading panel stays
        // open until give is called here, and the dialog with the outcome comes after that.
        return answer;
    };
    commands.clear();
    state(1);
    EXPECT_THAT(files, ElementsAre(DeviceLog::path(u"A"_s), u"MacA_TolvaneB_log.log"_s));
    EXPECT_THAT(commands, ElementsAre(u"PANEL_LOADING_OPEN"_s));
    answer.give(true);
    EXPECT_THAT(commands, ElementsAre(u"PANEL_LOADING_OPEN"_s, u"PANEL_LOADING_CLOSE"_s));
    EXPECT_EQ(dialog(), u"提示/日志提交成功/确认"_s);
}

}  // namespace
