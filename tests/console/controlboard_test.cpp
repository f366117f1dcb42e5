/*
 * Tests the board of device cards on two levels. The CardRules tests hand made-up facts to the
 * press rules and compare the step and text that come back. The Board tests run the screens, with
 * devices and patients in global managers, and check card texts, dialogs and the messages that
 * sent() has gathered since its last call. Board is also the device server, so a test breaks a
 * link by adding to `cut`. TrainingTime starts from the same board with the view of a patient's
 * times already opened.
 */
#include "console/board/controlboard.h"

#include <gmock/gmock.h>

#include <QTcpServer>

#include "console/board/bindpopup.h"
#include "console/board/controlcard.h"
#include "console/board/trainingtime.h"
#include "core/deviceserver.h"
#include "core/timer.h"
#include "device/bindings.h"
#include "device/devicedatamanager.h"
#include "device/messages/catalogue.h"
#include "device/messages/control.h"
#include "device/messages/trainings.h"
#include "device/records/livestates.h"
#include "device/server/wifiserverhandler.h"
#include "device/subgamedatamanager.h"
#include "engine/openwork.h"
#include "patients/patients.h"
#include "platform/network.h"
#include "support/screentest.h"

namespace {

using enum DEVICE_STATE;
using enum CardStep;

// A card's rules: an idle device with a patient who has a plan and trainings left, and what differs from
// that.
struct Situation {
    DEVICE_STATE state = PARAMING;
    quint16 gameType = 0;
    DayState trainState = DayState::Idle;
    Errand toWorking = Errand::Training;
    quint32 svrTrainState = 0;
    quint32 trainings = 5;
    bool hasPlan = true, rests = false, hasCheck = false;
    // isBound gives the device a patient number, while isRegistered decides whether the rule also
    // gets the patient. With only the second one false, the device names a patient nobody knows.
    bool isBound = true, isRegistered = true, isListed = true, isLinked = true, hasLiveState = true;
    bool isElsewhere = false;  // the day, if one is under way
};
struct Case {
    Situation situation;
    CardStep step;
    // Left empty, the rule is expected to say nothing: the text is compared in every row.
    std::string text = {};
};

// Builds a new device and patient for each row, so rows can't influence each other through them.
// The rule gets pointers to these locals and may use them only during the call. The work list and
// the check hook live outside, so each row sets them again.
void expectOutcomes(const std::function<CardOutcome(const CardFacts&)>& rule,
                    const std::vector<Case>& cases) {
    for (int row = 0; const auto& [is, step, text] : cases) {
        ConnectedDeviceData device(u"A"_s, u"A"_s, u"host"_s);
        device.State = is.state;
        device.GameType = is.gameType;
        device.Pid = is.isBound ? 7 : 0;
        if (is.hasLiveState) device.SysData = std::make_shared<SubGameSysBaseData>();
        PlayerUnit p(7);
        p.SetTrainState(is.trainState);
        p.ToWorking = is.toWorking;
        p.SvrTrainState = is.svrTrainState;
        p.TraiNnum = is.trainings;
        p.InitTrainPlan(plan(is.hasPlan ? QList{planItem(11)} : QList<PlanItem>()));
        // A training that ended just now, with a break of 600 seconds, leaves the patient resting.
        // The clock must not advance by the length of the break before the rule looks.
        if (is.rests) p.Lasttraintime = static_cast<quint32>(Clock::now().toSecsSinceEpoch());
        p.Intervalbreaktime = 600;
        WorkOperator work;
        work.set(7, 1, is.isElsewhere, 0, 0);
        workOperators().load({work});
        // The hook outlives the row, so it keeps a copy of the flag and no reference to it.
        examinationData.HadCheckParam = [has = is.hasCheck](quint32) { return has; };

        CardOutcome outcome =
            rule({&device, is.isBound && is.isRegistered ? &p : nullptr, is.isListed, is.isLinked});
        SCOPED_TRACE(testing::Message() << "row " << row++);
        EXPECT_EQ(outcome.step, step);
        EXPECT_EQ(outcome.text.toStdString(), text);
    }
}

TEST(CardRules, Play) {
    // Without a device there is nothing to act on, and the rule must not reach for one.
    EXPECT_EQ(playPress({}).step, Quit);
    const std::string gone = "蓝牙设备断开链接，请确保设备运行正常", pause = "确认要暂停仪器工作吗？";
    // The rows show which check wins. A lost device comes before a missing patient, and only an
    // unlisted one is removed. Rest holds up even a paused training. A check needs no trainings
    // left. A day already under way, by its own state or the server's, continues without
    // preparation. When trainings and plan are both missing, the trainings are asked for first.
    // Pausing a training asks for confirmation, pausing a check doesn't.
    expectOutcomes(
        playPress,
        {
            {{.state = CONNECTED, .isListed = false}, RemoveDevice, gone},
            {{.state = GAME_PLAYING, .trainState = DayState::Running, .isLinked = false}, None, gone},
            {{.state = CONNECTED, .isBound = false}, None, "设备准备中，请稍后"},
            {{.isRegistered = false}, None, "请确认训练用户是否正确"},
            {{.state = GAME_PLAYING, .gameType = 2001, .rests = true}, None, "休息中，请稍后"},
            {{.state = GAME_PAUSE, .trainState = DayState::Paused, .rests = true}, None, "休息中，请稍后"},
            {{.state = GAME_CHECKING, .gameType = 2001, .toWorking = Errand::Examination, .hasCheck = true},
             Pause},
            {{.state = GAME_PAUSE, .gameType = 2014, .toWorking = Errand::Examination, .hasCheck = true},
             Resume},
            {{.state = GAME_PAUSE, .toWorking = Errand::Examination, .hasCheck = true}, Resume},
            {{.toWorking = Errand::Examination, .hasCheck = true}, BeginCheck},
            {{.state = GAME_RESULT, .toWorking = Errand::Examination, .hasCheck = true},
             None,
             "设备准备中，请稍后"},
            {{.toWorking = Errand::Examination, .trainings = 0}, ChooseChecks},
            {{.trainState = DayState::Paused}, BeginTraining},
            {{.trainState = DayState::Running}, BeginTraining},
            {{.svrTrainState = 1}, BeginTraining},
            {{.state = GAME_PAUSE, .gameType = 1001, .trainState = DayState::Paused}, Resume},
            {{.state = GAME_PLAYING, .gameType = 1001, .trainState = DayState::Running}, Pause, pause},
            {{.state = GAME_RESULT, .trainState = DayState::Running}, Pause, pause},
            {{.state = GAME_CHOISE, .trainState = DayState::Started}, Pause, pause},
            {{}, PrepareTraining},
            {{.hasPlan = false}, AddPlanItem, "该用户暂无训练项目，请前往添加"},
            {{.trainings = 0, .hasPlan = false}, TopUp, "训练次数不足，请添加训练次数！！"},
        });
}

TEST(CardRules, Stop) {
    // A check ends as a check if either the patient's errand or the game running on the device
    // says so. When the day runs on another tablet and this device is idle, only the binding is
    // dissolved; if this device is playing, the training itself is ended, whatever the other
    // tablet does.
    expectOutcomes(
        stopPress,
        {
            {{.isRegistered = false}, Redraw},
            {{.trainState = DayState::Running, .toWorking = Errand::Examination},
             EndCheck,
             "确认要结束当前检查吗？"},
            {{.state = GAME_PLAYING, .gameType = 2001, .toWorking = Errand::None},
             EndCheck,
             "确认要结束当前检查吗？"},
            {{}, Release, "确认要结束当前训练吗？"},
            {{.trainState = DayState::Paused, .isLinked = false}, EndTraining, "确认要结束训练吗？"},
            {{.trainState = DayState::Running, .isElsewhere = true},
             Release,
             "该用户正在另一台平板上训练，是否只解除与此设备的绑定？"},
            {{.state = GAME_PLAYING, .trainState = DayState::Running, .isElsewhere = true},
             EndTraining,
             "确认要结束训练吗？"},
        });
}

TEST(CardRules, Enlarge) {
    // A device that is working shows its live view even when its patient is unknown, but not
    // before live data has come. Without any patient, a playing device leads to the patient list
    // instead. While a game is being chosen, the patient's times are shown.
    expectOutcomes(enlargePress,
                   {
                       {{.state = GAME_CHECK_ONE_FINISH, .isRegistered = false}, ShowLiveView},
                       {{.state = GAME_PAUSE, .hasLiveState = false}, None, "参数正在设置中，请稍后"},
                       {{.state = GAME_PLAYING, .isBound = false}, ListPatients, "请先添加训练用户"},
                       {{.state = GAME_CHOISE}, ShowTimes},
                       {{.state = GAME_CHOISE, .isBound = false}, None, "设备准备中，请稍后"},
                       {{.state = GAME_RESULT}, None, "设备准备中，请稍后"},
                   });
}

TEST(CardRules, Add) {
    // The flag says whether a patient was handed over to the board: then a free device is bound to
    // that one, otherwise a search begins. An unknown patient still occupies the device, because
    // its Pid is set.
    expectOutcomes([](auto& card) { return addPress(card, true); },
                   {
                       {{.state = GAME_UPDATE}, None, "设备更新中，请稍后"},
                       {{.state = CONNECTED}, None, "设备准备中，请稍后"},
                       {{.isListed = false}, None, "蓝牙设备断开链接，请确保设备运行正常"},
                       {{.isRegistered = false}, None, "已添加用户，请勿重复添加"},
                       {{.isBound = false}, BindHandedOver},
                   });
    expectOutcomes([](auto& card) { return addPress(card, false); }, {{{.isBound = false}, FindPatient}});
}

TEST(CardRules, MovingAPatient) {
    // An idle device gives its patient up, and so does one whose link is cut, even in the middle
    // of a training. Otherwise a day that has started or a device that is busy holds the patient,
    // and the errand decides the wording.
    expectOutcomes(
        movePatient,
        {
            {{}, Release},
            {{.state = GAME_PLAYING, .trainState = DayState::Running, .isLinked = false}, Release},
            {{.trainState = DayState::Started}, None, "当前正在训练，请勿重复训练"},
            {{.state = GAME_CHOISE}, None, "当前正在训练，请勿重复训练"},
            {{.state = GAME_RESULT, .toWorking = Errand::Examination}, None, "当前正在检查，请勿重复检查"},
        });
}

// The board in its shell, with devices "A", "B", … whose links stand unless they are cut.
struct Board : ScreenTest, DeviceServer {
    Board()
        : ScreenTest(
              {&ControlCommonScreen, &ControlBoardScreen, &BindScreen, &TrainingTimeScreen, &OpreteScreen}) {
        // Time moves only when a test lets it, so trained seconds can be compared exactly.
        holdClock();
        addDeviceMessages();
        // The cards ask DeviceServer::current whether a link stands. The destructor puts the
        // default back, as the pointer would otherwise outlive this fixture.
        DeviceServer::current = this;
        UserManager::UserId = 1;
        // These two panels belong to screens the fixture doesn't load, so noting the command is
        // how a test learns that the board wanted them.
        for (auto command : {PanelEvents::PANEL_TRAINING_OPEN, PanelEvents::PANEL_RECHARGENUM_OPEN})
            PanelEventsCenter::sNotifier.Regist(command, {this, &Board::note});
    }
    ~Board() override { DeviceServer::current = &noDeviceServer; }
    bool isConnected(const QString& mac) const override { return !cut.contains(mac); }
    void note(const EventArguments& arguments) { opened += arguments.type.data(); }

    // Without a handed-over patient the cards offer a search instead of binding at once.
    static void open(PlayerUnit* handedOver = nullptr) {
        sendCommand(PanelEvents::PANEL_CONTROLCOMMON_OPEN,
                    ControlCommonParame{CONTROL_ENUM::ControlUI, ControlBaseParame{handedOver}});
    }
    // One sixtieth of a second on the global timer. Tests call it after changing a device or link
    // by hand, since such changes reach the card with the next frame.
    static void frame() { GlobalFunction::GTimer.Tick(1.0f / 60); }

    // State and patient are set before the manager hears of the device, so the board finds both at
    // its first look. The reference is good only while the manager holds the device, because the
    // local pointer ends here.
    static ConnectedDeviceData& connect(const QString& mac, DEVICE_STATE state = PARAMING, quint32 pid = 0) {
        auto device = std::make_shared<ConnectedDeviceData>(mac, format(u"诊室 {0} 号机", mac), u"host"_s);
        device->State = state;
        device->SetPid(pid);
        DeviceDataManager::Instance().AddBluetoothConnectedData(device);
        return *device;
    }
    static PlayerUnit& patient(quint32 pid, const QString& name = u"李明轩"_s) {
        UserManager::AddPlayerDic(std::make_shared<PlayerUnit>(pid));
        // Takes the patient from the manager, so that a test changes the very object the screens
        // read.
        PlayerUnit& p = *UserManager::GetPlayerUnit(pid);
        p.Name = name;
        p.TraiNnum = 5;
        // Returns as the last number of "25013 to A 58" when a device's training is caught up
        // with.
        p.Pupillarydis = 58;
        p.InitTrainPlan(plan({planItem(11, 0), planItem(31, 1)}));
        return p;
    }
    // Makes the device run a game, with its type and parameters in agreement. The parameters take
    // their patient from device.Pid, so bind the patient first.
    static void runs(ConnectedDeviceData& device, quint16 gameType) {
        auto param = std::make_shared<Model_cmd_resp_bt_sys_cur_param>();
        param->GameType = device.GameType = gameType;
        param->GameParam = std::make_shared<SubGameBaseTrainingParam>();
        param->GameParam->PeopleId = device.Pid;
        device.SetCurGameTypeParam(gameType);
        SubGameDataManager::Instance().SetCurTrainingUseBTParam(device.Mac, param);
    }

    static QList<SceneObject> cards() {
        QList<SceneObject> shown = at("Content", viewOf(ControlBoardScreen)).children();
        // Cards without a device stay in the scene switched off; left in, they would spoil counts
        // and places.
        shown.removeIf([](const SceneObject& card) { return !card.activeSelf(); });
        return shown;
    }
    static SceneObject card(int place = 0) { return cards().value(place); }
    static std::string stateOf(int place) { return textAt("WorkStateingTx", card(place)); }

    static SceneObject popup() { return viewOf(BindScreen).find(u"BindImg"_s); }
    // Counts switched-off rows too: after a shorter page the unused rows are still there, only
    // inactive.
    static SceneObject found(int row) { return at("UserContent", popup()).children().value(row); }
    static void search(const QString& text) {
        at<InputField>("Bindnput", popup()).setText(text);
        press("Bindnput/FindBt", popup());
    }
    // Plays the server's answer to a patient search. `total` counts the hits on all pages, `pids`
    // are those on this page; names and phone numbers are made from the pid, which should
    // therefore be a single digit to keep the number's length.
    static void list(int total, const QList<int>& pids, int trainings = 5) {
        QStringList rows;
        for (int pid : pids)
            rows +=
                format(uR"({"peopleid":{0},"realname":"李{0}","telphone":"1380013200{0}","traiNnum":{1}})",
                       pid, trainings);
        receive(cmd_peoplelist_over, format(uR"({"totalnum":{0},"itemList":[{1}]})", total, rows.join(u',')));
    }
    // Binds the only patient found, who needs no tap to be chosen. Messages up to the answer are
    // thrown away, so sent() then holds just what the binding causes. If the move is refused, the
    // popup stays open with its result.
    void bindByPopup(int place, int pid) {
        press("StateOffGo/AddUserBt", card(place));
        search(u"李"_s);
        list(1, {pid});
        sent();
        press("BindBt", popup());
    }

    QSet<QString> cut;
    std::string opened;
};

TEST_F(Board, HasACardForEachDeviceInTheOrderOfTheModel) {
    open();
    EXPECT_TRUE(shows("NoFindTx", viewOf(ControlBoardScreen)));
    savePicture(u"board/none"_s);
    for (auto mac : {u"A"_s, u"B"_s, u"C"_s}) connect(mac);
    EXPECT_FALSE(shows("NoFindTx", viewOf(ControlBoardScreen)));
    const auto before = cards();
    DeviceDataManager::Instance().RemoveBluetoothConnectedData(u"A"_s);
    // The last card takes the removed one's place: A, B, C becomes C, B. When A returns, it gets
    // its old card object again, now at the end.
    EXPECT_EQ(cards(), (QList{before[2], before[1]}));
    connect(u"A"_s);
    EXPECT_EQ(cards(), (QList{before[2], before[1], before[0]}));
}

TEST_F(Board, SaysWhenTheTabletCantBeReached) {
    setNetworkInterfaces([] {
        return QList<NetworkInterface>{{u"wlan1"_s, NetworkInterface::Wifi, true, {u"127.0.0.1"_s}}};
    });
    QTcpServer other;
    ASSERT_TRUE(other.listen(QHostAddress::LocalHost));
    WifiServerHandler& server = WifiServerHandler::Instance();
    // Another listener holds this port, so the first StartServer() can't have it and the hint must
    // name it.
    server.port = other.serverPort();
    auto hint = [] { return frame(), textAt("NoFindTx/HintTx", viewOf(ControlBoardScreen)); };
    open();
    std::string usual = hint();
    server.StartServer();
    EXPECT_THAT(hint(), testing::HasSubstr(std::to_string(server.port)));
    savePicture(u"board/closed-port"_s);
    other.close();
    server.StartServer();
    EXPECT_EQ(hint(), usual);
    // The handler is a singleton and would go on listening during later tests.
    server.StopServer();
}

TEST_F(Board, ARefreshLeavesAFingerOnItsButton) {
    patient(7);
    connect(u"A"_s, PARAMING, 7);
    open();
    // Positions are known only after layout, and the press needs the button's real middle.
    layOut();
    QPoint play = middleOf(at("StateingGo/PlayChangeBt", card()));
    QTest::mousePress(Scene::window(), Qt::LeftButton, {}, play);
    // The report is about a device without a card, and it comes between press and release. Were
    // the cards rebuilt by it, the release would meet a new button and nothing would be sent.
    receive(cmd_resp_bt_running_state, uR"({"Mac":"B","State":2})"_s);
    QTest::mouseRelease(Scene::window(), Qt::LeftButton, {}, play);
    EXPECT_EQ(sent(), "10235 7 A");
}

TEST_F(Board, FollowsATrainingAndItsLink) {
    PlayerUnit& p = patient(7);
    auto& device = connect(u"A"_s, PARAMING, 7);
    open();
    EXPECT_EQ(textAt("StateingGo/TrainGo/AlikeEyeTx", card()),
              p.GetTrainPlanByType(11)->GetTrainKindName().toStdString());
    EXPECT_EQ(p.Mac, u"A"_s);
    EXPECT_FALSE(shows("StateingGo/TrainGo/AlikeEyeTx/SliderValueTx", card()));
    device.State = GAME_PLAYING;
    p.StartTrain();
    // 75 seconds of a 300-second item leave 225, shown as 3 minutes 45 seconds, and put the slider
    // at 75 / 300 = 0.25.
    pass(75);
    frame();
    EXPECT_EQ(stateOf(0), "工作中");
    EXPECT_EQ(textAt("StateingGo/TrainGo/AlikeEyeTx/SliderValueTx", card()), "≈03分45秒");
    EXPECT_TRUE(shows("StateingGo/TrainGo/AlikeEyeTx/SliderValueTx", card()));
    EXPECT_EQ(at<Slider>("StateingGo/TrainGo/Slider", card()).value(), 0.25);
    EXPECT_EQ(at<Image>("StateingGo/PlayChangeBt", card()).picture(), u"Texture/ControlItem/pause"_s);
    savePicture(u"board/one"_s);

    press("StateingGo/PlayChangeBt", card());
    EXPECT_EQ(inDialog("Title").as<Text>().text(), u"操作 李明轩"_s);
    // Cancelling must send nothing. Only the second press, which is confirmed, sends the pause to
    // the device.
    dialog("group/CancelButton");
    EXPECT_EQ(sent(), "");
    press("StateingGo/PlayChangeBt", card());
    dialog();
    EXPECT_EQ(sent(), "25006 to A 0");

    // A cut link changes what the card says, not the device's state, so the state is still there
    // once the link returns.
    cut += u"A"_s;
    frame();
    EXPECT_EQ(stateOf(0), "已断开");
    EXPECT_EQ(at<Image>("WorkStateingImg", card()).picture(), u"Texture/ControlItem/yuan_1"_s);
    EXPECT_EQ(device.State, GAME_PLAYING);
    device.SetPid(0);  // by whomever
    frame();
    EXPECT_TRUE(shows("StateOffGo", card()));
}

TEST_F(Board, NamesTheCheckAndItsEye) {
    patient(7).SetToWorking(Errand::Examination);
    auto& device = connect(u"A"_s, PARAMING, 7);
    open();
    EXPECT_EQ(textAt("StateingGo/CheckText", card()), "未开始");
    EXPECT_FALSE(shows("StateingGo/TrainGo", card()));
    device.State = GAME_PLAYING;  // since before the tablet started
    // The type alone is enough for the name of the check. The eye comes from a separate message,
    // and the card takes it up at once, without a frame in between.
    device.GameType = 2003;
    frame();
    EXPECT_EQ(textAt("StateingGo/CheckText", card()), "调节反应(BCC)");
    runs(device, 2001);
    Model_cmd_resp_bt_sys_b_other_info eye;
    eye.Mac = u"A"_s;
    eye.OtherInfo = u"0"_s;
    DeviceDataManager::Instance().DispatachReceiveOtherInfo(eye);
    EXPECT_EQ(textAt("StateingGo/CheckText", card()), "近视力检查 右眼");
}

TEST_F(Board, CatchesUpWithADeviceThatIsMoreThanThreeSecondsAhead) {
    PlayerUnit& p = patient(7);
    auto& device = connect(u"A"_s, GAME_PLAYING, 7);
    p.StartTrain();
    open();
    // Puts a live report into the device and announces it. Returns the day's state, the patient's
    // trained seconds and the messages sent, so "2 4 25013 to A 58" means running, 4 seconds, one
    // message.
    auto reports = [&](DEVICE_STATE state, quint16 seconds, int message) {
        auto live = std::make_shared<SubGameSysTrainingBaseData>();
        live->GameEnum = 11;
        live->CostTime = seconds;
        device.GameType = 1001;
        device.SysData = live;
        device.State = state;
        receive(cmd_resp_bt_running_state, format(uR"({"Mac":"A","State":{0}})", message));
        return format(u"{0} {1} ", p.TrainState(), p.GetCurTrainedTime()).toStdString() + sent();
    };
    // The clock is held, so the patient's own count stays 0. Three seconds ahead are tolerated;
    // with four the count jumps to 4 and the device gets a message. A paused device brings the day
    // to a pause as well, at its 60 seconds, and nothing is sent.
    EXPECT_EQ(reports(GAME_PLAYING, 3, 2), "2 0 ");
    EXPECT_EQ(reports(GAME_PLAYING, 4, 3), "2 0 ");  // a result is no reason to look
    EXPECT_EQ(reports(GAME_PLAYING, 4, 2), "2 4 25013 to A 58");
    EXPECT_EQ(reports(GAME_PAUSE, 60, 4), "1 60 ");
}

TEST_F(Board, BindsTheHandedOverPatientOnce) {
    auto &a = connect(u"A"_s), &b = connect(u"B"_s);
    open(&patient(7));
    EXPECT_EQ(textAt("StateOffGo/AddUserBt", card(0)), "＋ 绑定 李明轩");
    // Binds without the popup, and the pair is also stored for the next start of the board.
    press("StateOffGo/AddUserBt", card(1));
    EXPECT_EQ(b.Pid, 7u);
    EXPECT_EQ(CacheUtil::GetPidByMac(u"B"_s), 7u);
    EXPECT_FALSE(viewOf(BindScreen));
    savePicture(u"board/bound"_s);

    press("StateingGo/PauseBt", card(1));
    dialog();
    EXPECT_EQ(CacheUtil::GetPidByMac(u"B"_s), 0u);
    EXPECT_EQ(UserManager::GetPlayerUnit(7)->Mac, QString());
    // The handed-over patient was used up by the first binding. After the release the same button
    // opens the search and binds nobody.
    press("StateOffGo/AddUserBt", card(1));
    EXPECT_TRUE(viewOf(BindScreen));
    EXPECT_EQ(a.Pid + b.Pid, 0u);
}

TEST_F(Board, AnAnswerCountsOnlyForThePatientItWasAskedAbout) {
    patient(7);
    patient(8);
    auto& device = connect(u"A"_s, PARAMING, 7);
    open();
    press("StateingGo/PauseBt", card());
    // The question was about patient 7. By the time it is confirmed the device has patient 8, who
    // must not be released by that answer.
    device.SetPid(8);
    dialog();
    EXPECT_EQ(device.Pid, 8u);
}

TEST_F(Board, AnotherOperatorKeepsOnlyThePatientsWhoAreAtWork) {
    patient(7);
    // Patient 8 is kept for a paused training and patient 9 for a check known from the server;
    // patient 7 has nothing under way and is released when the board opens.
    patient(8).SetTrainState(DayState::Paused);
    patient(9).SetSvrCheckState(1);
    auto &idle = connect(u"A"_s, PARAMING, 7), &training = connect(u"B"_s, GAME_RESULT, 8),
         &examining = connect(u"C"_s, GAME_CHECK_OVER, 9), &own = connect(u"D"_s);
    UserManager::UserId = 2;
    // Device D has no patient of its own, but a pair stored under the new operator's id. The board
    // restores it and requests patient 10, who isn't registered yet, together with the plan.
    CacheUtil::SaveMacAndPid(u"D"_s, 10);
    open();
    EXPECT_EQ((QList{idle.Pid, training.Pid, examining.Pid, own.Pid}), (QList{0u, 8u, 9u, 10u}));
    EXPECT_EQ(CacheUtil::GetPidByMac(u"B"_s), 8u);
    EXPECT_EQ(sent(), "10121 10; 10141 10 1 10");

    // The news that the patient has come is believed only if the patient is really registered;
    // otherwise a dialog says so and no plan is requested.
    PanelEventsCenter::sNotifier.DispatchCmdUInt(PanelEvents::EVENT_GET_PEOPLE_INFO, 10);
    EXPECT_EQ(dialog(), "数据异常");
    UserManager::AddPlayerDic(std::make_shared<PlayerUnit>(10));
    PanelEventsCenter::sNotifier.DispatchCmdUInt(PanelEvents::EVENT_GET_PEOPLE_INFO, 10);
    EXPECT_EQ(sent(), "10141 10 1 10");
}

TEST_F(Board, TheFifthTapAsksToChangeTheUsbRole) {
    connect(u"A"_s);
    open();
    for (int tap = 1; tap <= 5; ++tap) {
        // Looks at the dialog left by the tap before: the third and fourth taps announce how many
        // remain, the earlier ones say nothing. The fifth asks, and confirming it sends the new
        // role.
        EXPECT_EQ(dialog().starts_with("还有"), tap > 3);
        press("WorkPatternButton", card());
    }
    EXPECT_EQ(dialog(), "是否将设备OTG模式切换为:peripheral？");
    EXPECT_EQ(sent(), "25041 to A peripheral");
}

TEST_F(Board, ShowsEveryStateOnSixAndOnTwentyCards) {
    const QStringList names = u"李明轩 周雨桐 阿依古丽·买买提江·艾力 孙浩然 王梓涵"_s.split(u' ');
    open();
    for (quint32 n = 1; n <= 20; ++n) {
        // Twenty cards go through all eleven values from 0 to 10: n = 1 gives 2, n = 10 gives 0
        // and n = 11 gives 1.
        auto state = static_cast<DEVICE_STATE>((n + 1) % 11);
        bool isFree = state == CONNECTED || state == GAME_UPDATE || n == 11 || n == 2;
        PlayerUnit& p = patient(n, names[n % 5]);
        auto& device = connect(QString::number(n), state, isFree ? 0 : n);
        if (state >= GAME_CHECKING && state <= GAME_CHECK_OVER) {
            p.SetToWorking(Errand::Examination);
            // The parameters are set after connect(), as runs() copies the patient number from the
            // device.
            device.SetOtherInfo(u"1"_s);
            runs(device, static_cast<quint16>(2000 + n % 13));
        } else if (state != PARAMING) {
            p.ReSetTrainState(state == GAME_PAUSE ? DayState::Paused : DayState::Running, 31, 14 * n);
            runs(device, 1003);
        }
        if (n == 4) cut += device.Mac;
        if (n == 2) device.SetOTGPattern(u"peripheral"_s);
        DeviceDataManager::Instance().SetUpdateProgress(device.Mac, 2, 5);
        frame();
        if (n == 6) savePicture(u"board/six"_s);
    }
    savePicture(u"board/twenty"_s);
    ASSERT_EQ(cards().size(), 20);
    EXPECT_EQ(stateOf(5), "本项完成");
    // Two of five parts are done, hence 0.4. Progress is set for every device, but this is a card
    // that shows it.
    EXPECT_FLOAT_EQ(at<Slider>("StateOffGo/UpdateGo/Slider", card(7)).value(), 0.4f);

    // The last ones are reached by scrolling.
    double top = card(0).worldPosition().y();
    // Dragging from the sixth card to the second pulls the content upwards, which raises the first
    // card.
    drag(card(5), card(1));
    EXPECT_GT(card(0).worldPosition().y(), top);
    at("Content", viewOf(ControlBoardScreen)).parent().parent().setProperty("contentY", 728);
    savePicture(u"board/twenty-scrolled"_s);
    // Messages that name a .qml file would point to broken bindings in some state of the cards;
    // there must be none.
    EXPECT_EQ(takeLog().filter(u".qml"_s), QStringList());
}

TEST_F(Board, ThePopupFindsAndBindsAPatient) {
    auto& device = connect(u"A"_s);
    open();
    press("StateOffGo/AddUserBt", card());
    list(1, {1});  // nobody asked
    savePicture(u"board/popup"_s);
    press("BindBt", popup());
    EXPECT_EQ(dialog(), "请先选择绑定对象！！！");
    search(u"  "_s);
    EXPECT_EQ(dialog(), "搜索内容不能为空！！");
    search(u"王"_s);
    list(0, {});
    EXPECT_TRUE(shows("NoFindTx", popup()));
    EXPECT_FALSE(shows("HeadImg", popup()));
    search(u"李"_s);
    list(7, {1, 2, 3});
    // Choosing the second patient takes the choice from the first. The plan of patient 2 isn't
    // known yet, so the bind button requests it ("10141 2 1 10") and binds nobody for now.
    press("Tg", found(1));
    EXPECT_FALSE(at<Toggle>("Tg", found(0)).isOn());
    press("BindBt", popup());
    savePicture(u"board/popup-found"_s);
    EXPECT_FALSE(shows("PageSet/Container/InputField", viewOf(BindScreen)));
    // Seven hits at three a page make 3 + 3 + 1, so page three holds a single patient. The last
    // search request names the text, page 3 and size 3.
    press("PageSet/Container/Item/ThreeBt", viewOf(BindScreen));
    list(7, {7}, 0);
    EXPECT_FALSE(found(1).activeSelf());
    EXPECT_EQ(sent(), "10091 王 1 3; 10091 李 1 3; 10141 2 1 10; 10091 李 3 3");

    // Patient 7 has no trainings left, so the device stays free and the panel for topping up is
    // opened. With one training and a known plan the same press binds and closes the popup.
    press("BindBt", popup());
    EXPECT_EQ(dialog(), "训练次数不足，请先添加训练次数！！");
    EXPECT_EQ(opened, "PANEL_RECHARGENUM_OPEN");
    UserManager::GetPlayerUnit(7)->TraiNnum = 1;
    UserManager::GetPlayerUnit(7)->InitTrainPlan({});  // an empty plan will do
    press("BindBt", popup());
    EXPECT_EQ(device.Pid, 7u);
    EXPECT_EQ(sent(), "10121 7");
    EXPECT_FALSE(viewOf(BindScreen));

    // The popup opens empty each time, and without a device to bind to it stays open.
    sendCommand(PanelEvents::PANEL_CONTROLBIND_OPEN);
    EXPECT_EQ(at<InputField>("Bindnput", popup()).text(), QString());
    EXPECT_TRUE(at<InputField>("Bindnput", popup()).item()->hasActiveFocus());
    EXPECT_FALSE(shows("UserContent", popup()));
    search(u"李"_s);
    list(1, {7});
    press("BindBt", popup());
    EXPECT_TRUE(viewOf(BindScreen));
}

// Not a patient whom the last search has found, nor one whom another screen looks for.
TEST_F(Board, ThePopupBindsOnlyWhomItsPresentSearchFinds) {
    auto& device = connect(u"A"_s);
    open();
    press("StateOffGo/AddUserBt", card());
    search(u"王"_s);
    list(1, {1});
    // With the plan known, nothing but the new search can stand in the way of binding.
    UserManager::GetPlayerUnit(1)->InitTrainPlan({});
    search(u"李"_s);
    for (bool isAnswered : {false, true}) {
        if (isAnswered) {
            // Another screen's search, with its own page size, is answered with the same patient.
            // The popup still waits for its own answer and must not take this one.
            SendRequest<REQ_cmd_peoplelist_req>(QString(), 1, 5);
            list(1, {1});
        }
        press("BindBt", popup());
        EXPECT_EQ(dialog(), "请先选择绑定对象！！！");
    }
    savePicture(u"board/popup-searching"_s);
    EXPECT_EQ(device.Pid, 0u);
}

TEST_F(Board, APatientIsAtOneDeviceOnly) {
    PlayerUnit& p = patient(7);
    CacheUtil::SaveMacAndPid(u"away"_s, 7);
    auto &a = connect(u"A"_s, PARAMING, 7), &b = connect(u"B"_s);
    // Connecting a device that has patient 7 clears the pair stored for the other device, before
    // any board is open.
    EXPECT_EQ(CacheUtil::GetPidByMac(u"away"_s), 0u);
    open();
    // A is idle, so the patient moves to B without a question.
    bindByPopup(1, 7);
    EXPECT_EQ((QList{a.Pid, b.Pid}), (QList{0u, 7u}));
    EXPECT_EQ(p.Mac, u"B"_s);

    b.State = GAME_PLAYING;
    bindByPopup(0, 7);
    EXPECT_EQ(dialog(), "当前正在训练，请勿重复训练");
    cut += u"B"_s;
    // The popup kept its result after the refusal. With the link to B cut, the same press now
    // moves the patient, though B still counts as playing.
    press("BindBt", popup());
    EXPECT_EQ((QList{a.Pid, b.Pid}), (QList{7u, 0u}));
}

TEST_F(Board, BothButtonsCloseTheOperationPopup) {
    // Both buttons close the popup, so each round has to open it again.
    for (const char* button : {"OpreteImg/ConfrimBt", "OpreteImg/CloseBt"}) {
        sendCommand(PanelEvents::PANEL_CONTROLOPRETE_OPEN);
        savePicture(u"board/operation"_s);
        press(button, viewOf(OpreteScreen));
        EXPECT_FALSE(viewOf(OpreteScreen));
    }
}

struct TrainingTime : Board {
    void SetUp() override {
        patient(7);
        // In this state the enlarge button leads to the patient's times. The request it causes is
        // left for the first test to check.
        connect(u"A"_s, GAME_CHOISE, 7);
        open();
        press("ChangeSizeBt", card());
    }
    // Each item is a training type, the planned seconds and the played seconds.
    static void day(int pid, const QList<std::array<int, 3>>& items) {
        QStringList rows;
        for (auto [type, planned, played] : items)
            rows += format(uR"({"traintype":{0},"sumtime":{1},"playtime":{2}})", type, planned, played);
        receive(cmd_peopletraininginfo_over,
                format(uR"({"peopleid":{0},"itemList":[{1}]})", pid, rows.join(u',')));
    }
    static SceneObject view() { return viewOf(TrainingTimeScreen); }
    static QList<SceneObject> groups() {
        return at("content/Scroll View/Viewport/trainProject", view()).children();
    }
    static SceneObject row(int group, int index) {
        return at("grid", groups().value(group)).children().value(index);
    }
    // Planned, trained and remaining minutes of the whole day, in this order.
    static std::string sums() {
        return textAt("content/time/minute", view()) + ' ' + textAt("content/time/TrainTm/minute", view()) +
               ' ' + textAt("content/time/TrainTmLeft/minute", view());
    }
};

TEST_F(TrainingTime, ShowsThePatientsDayByKind) {
    EXPECT_EQ(sent(), "10451 7");
    EXPECT_EQ(sums(), "0 0 0");
    // Types 11 and 12 share the first group although 31 comes between them, so five items make
    // four groups; 51 ends up under the title for unknown kinds.
    day(7, {{11, 600, 900}, {31, 300, 0}, {12, 300, 20}, {211, 450, 225}, {51, 0, 0}});
    savePicture(u"board/times"_s);
    ASSERT_EQ(groups().size(), 4);
    EXPECT_EQ(textAt("Title", groups()[1]), "融合训练");
    EXPECT_EQ(textAt("Title", groups()[3]), "未知");
    EXPECT_EQ(groups()[2].size().height(), 310);
    EXPECT_EQ(at("grid", groups()[0]).children().size(), 2);
    // 900 seconds were played of 600 planned, and the row stops at the planned 10 minutes. The 20
    // seconds in the next row appear as an unrounded fraction of a minute.
    EXPECT_EQ(textAt("Text", row(0, 0)), "已训练10分钟");
    EXPECT_EQ(textAt("Text", row(0, 1)), "已训练0.3333333分钟");
    EXPECT_EQ(textAt("Text", row(1, 0)), "未开始");
    EXPECT_TRUE(textAt("type", row(2, 0)).ends_with("(7.5分钟)"));
    auto fill = [](int group) { return at("Fill", row(group, 0)).size().width(); };
    // A full bar is 250 wide. 900 of 600 seconds is cut off at 250, and 225 of 450 gives half,
    // 125.
    EXPECT_EQ((QList{fill(0), fill(1), fill(2), fill(3)}), (QList{250.0, 0.0, 125.0, 0.0}));
    EXPECT_TRUE(shows("content/time/Text", view()));

    press("TitleImg/BackBt", view());
    press("ChangeSizeBt", card());
    day(7, {{211, 600, 900}});
    // The totals aren't cut off as the rows are: 600 planned and 900 played seconds give 10, 15
    // and -5 minutes. Only the slider stops at 1.
    EXPECT_EQ(sums(), "10 15 -5");
    EXPECT_EQ(at<Slider>("content/time/bg/slider", view()).value(), 1);
    EXPECT_FALSE(shows("content/time/Text", view()));
    // The same single item had a group 310 high among the four above. Alone it must come out
    // lower, so the height doesn't stick from the last visit.
    EXPECT_LT(groups()[0].size().height(), 310);
}

TEST_F(TrainingTime, GivesWayToTheLiveViewOfItsOwnDevice) {
    auto reports = [](const char* mac, DEVICE_STATE state) {
        receive(cmd_resp_bt_running_state,
                format(uR"({"Mac":"{0}","State":{1}})", mac, static_cast<int>(state)));
        tick();
    };
    // Neither another device's playing nor a pause of its own device takes the view away.
    reports("B", GAME_PLAYING);
    reports("A", GAME_PAUSE);
    EXPECT_TRUE(view());
    sendCommand(PanelEvents::PANEL_CONTROLOPRETE_OPEN);  // over it, as another patient's report may be
    reports("A", GAME_PLAYING);
    EXPECT_TRUE(view());
    EXPECT_EQ(opened, "");
    // The change was held back while the popup lay on top. Once that has gone, the next tick
    // closes the view and opens the live one, without a further report.
    sendCommand(PanelEvents::PANEL_CONTROLOPRETE_CLOSE);
    tick();
    EXPECT_FALSE(view());
    EXPECT_EQ(opened, "PANEL_TRAINING_OPEN");
    // The report has done its work: opened again, the view outlasts a tick and isn't replaced a
    // second time.
    press("ChangeSizeBt", card());
    tick();
    EXPECT_TRUE(view());
}

}  // namespace
