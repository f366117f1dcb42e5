/*
 * Drives the live view of a running game, the popup opened over it and the two device settings
 * panels, with a test standing in for device, server and operator. Input goes in as commands,
 * received messages, clock ticks and button presses; results are read from the message log, dialog
 * texts, logged complaints and the scene. The fixtures build on each other: Host registers a
 * recording view, Popup opens the game popup over it, and DeviceSettings opens a panel from that
 * popup. Message checks depend on order, because a test reads the log once to drop what the setup
 * sent and again to see what one action caused.
 */
#include "core/overlays/dialogs.h"
#include "core/sounds.h"
#include "device/messages/control.h"
#include "device/records/checkparams.h"
#include "patients/patients.h"
#include "views/checks.h"

using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;

namespace {

// Notes what reaches it.
struct Probe : LiveView<SubGameSysBaseData> {
    using LiveView::LiveView;
    // Static because the factory makes the view and the tests never hold the instance. The words
    // are appended in order of arrival, so one string comparison checks both what came and in
    // which order.
    static inline std::string heard;

    void show(const SubGameSysBaseData&) override { heard += "state "; }
    void ReceiveBOtherInfo(const QString&) override { heard += "info "; }
    void ReceiveBeginConfirmed() override { heard += "begun "; }
    void SysSpeechRecognize(const Model_cmd_resp_bt_e_identify_results&) override { heard += "speech "; }
    void OnUpdateSecond(int second) override { heard += std::to_string(second) + "s "; }
};
const Screen ProbeScreen = liveView<Probe>("UI/M_Prefabs/CheckAdjustPreItem", {spread("spreadBt")});

// Game types other than the two given to Probe get their usual views, so tests about real buttons
// open those types instead.
struct Host : CheckViewTest {
    Host() {
        static const GameView probes[] = {{ADJUST, 0, &ProbeScreen}, {AFTERIMAGE_TRAIN, 0, &ProbeScreen}};
        TypeBaseViewFactory::Instance().add(probes);
    }
    // Reading also empties the record, so each check sees just what came since the one before.
    static std::string heard() { return std::exchange(Probe::heard, {}); }
    static bool isOpen() { return UIPanelManager::IsOpen(UI_PANEL_NAME::PANEL_TRAINING_VIEW); }
    static QString openMac() { return SubGameDataManager::Instance().CurOpenTrainViewMac; }
};

TEST_F(Host, PassesOnOnlyWhatItsDeviceSays) {
    open(ADJUST);
    report("{}");
    // Drops what opening and the first report caused, so that the loop starts from an empty
    // record.
    heard();
    // The foreign address comes first and must leave nothing behind. The same four inputs with the
    // device's own address then give four words in the order in which they were sent.
    for (const QString& mac : {u"another"_s, device->Mac}) {
        Model_cmd_resp_bt_sys_b_other_info info;
        info.Mac = mac;
        sendCommand(PanelEvents::CHANGE_GAME_SYS_INFO, mac);
        sendCommand(PanelEvents::RECEIVE_B_BEGIN_CONFIRMED, mac);
        DeviceDataManager::Instance().DispatachReceiveOtherInfo(info);
        receive(cmd_resp_bt_e_identify_results, format(uR"({"Mac":"{0}"})", mac).toUtf8());
        EXPECT_EQ(heard(), mac == device->Mac ? "state begun info speech " : "");
    }
}

// One tick hands on at most one second. Two halves give nothing yet, a further 1.5 gives "1s", and
// the second still owed comes out as "2s" in the next tick although no time passes in it.
TEST_F(Host, CountsSecondsWhileTheDeviceIsNotPaused) {
    open(ADJUST);
    tick(2, 0.5);
    EXPECT_EQ(heard(), "");
    tick(1, 1.5);
    EXPECT_EQ(heard(), "1s ");
    tick(1, 0);
    EXPECT_EQ(heard(), "2s ");

    // The state is set on the device without a message, so the chip has to follow by itself. The
    // five paused seconds are not made up later: after the reopening the count starts at "1s"
    // again.
    device->State = DEVICE_STATE::GAME_PAUSE;
    sendCommand(PanelEvents::PANEL_TRAINING_OPEN, device);
    tick(5, 1);
    EXPECT_EQ(heard(), "");
    EXPECT_EQ(textAt("StateChip"), "暂停中");
    device->State = DEVICE_STATE::GAME_PLAYING;
    tick(1, 1.25);
    EXPECT_EQ(heard(), "1s ");
    EXPECT_EQ(textAt("StateChip"), "训练中");
}

TEST_F(Host, SaysSoWhenAGameHasNoView) {
    // Covers a type without a view, no game at all, and a known type with an unknown id: ADJUST is
    // registered for id 0 but not for 5.
    for (auto [type, id] : {std::pair<quint32, quint32>{RDSCHECK, 0}, {NONE, 0}, {ADJUST, 5}}) {
        open(type, id);
        tick();
        EXPECT_THAT(dialogText(), HasSubstr("内容暂时无法正常显示"));
        // The address is given up as soon as the dialog shows, while the view itself stays until
        // the operator confirms.
        EXPECT_EQ(openMac(), QString());
        sayYes();
        EXPECT_FALSE(isOpen());
    }
    EXPECT_THAT(complaints(), HasSubstr("GameViewFactory CreateAdjust return Error gameID:5"));

    // An unrelated tip raised before the view's tick must not leave the view stuck open: once it
    // is answered, the next tick has to end with the view closed.
    open(RDSCHECK);
    CommonTools::OneBtnTip(u"another"_s);
    tick();
    sayYes();
    tick();
    EXPECT_FALSE(isOpen());
}

TEST_F(Host, FollowsTheDeviceToItsNextGameWithoutWhatWasOpen) {
    open(NEAR_VISION_CHECK);
    press("bt/kanbuqing");
    // Keeps the callback of a dialog that is about to vanish, to play an answer that arrives after
    // the device has moved on. It must then send nothing, or it would act on the next game.
    auto lateYes = UIPanelManager::panel(UI_PANEL_NAME::PANEL_TIP_VIEW)->params<TipPanelParam>()->OnSure;
    sendCommand(PanelEvents::PANEL_GAMEITEM_OPEN, device);
    device->GameType = BCC_CHECK;
    tick();
    EXPECT_TRUE(shows("colBtn"));
    EXPECT_FALSE(dialogIsOpen() || popup());
    lateYes();
    EXPECT_EQ(sent(), "");

    // NONE while a view is shown keeps the last game on screen, unlike opening with NONE, which
    // brings up the dialog. A real type without a view still brings it up.
    device->GameType = NONE;
    tick();
    EXPECT_TRUE(shows("colBtn"));
    device->GameType = RDSCHECK;
    report("{}");
    EXPECT_THAT(dialogText(), HasSubstr("内容暂时无法正常显示"));
}

TEST_F(Host, LeavesAnotherPatientsReportAboveItAlone) {
    static const Screen report = {.logic = E_LogicName::CheckRecordInfoLogic,
                                  .panel = "REPORT"_L1,
                                  .prefab = "UI/M_Prefabs/TrainingPanel"_L1,
                                  .level = PanelLevel::Fourth,
                                  .open = "OPEN_REPORT"_L1,
                                  .close = "CLOSE_REPORT"_L1};
    // The report sits on the fourth level, above the live view, and the tip "saved" is raised
    // while it is open, so that tip is not the live view's to replace or close.
    static const Screen* const screens[] = {&TipPanelScreen, &TrainingPanelScreen, &report};
    openScreens(screens);
    open(ADJUST);
    sendCommand(report.open);
    CommonTools::OneBtnTip(u"saved"_s);
    tick();
    device->GameType = RDSCHECK;  // for which the live view would open a dialog
    sendCommand(PanelEvents::CHANGE_GAME_SYS_INFO, std::as_const(device->Mac));
    tick();
    EXPECT_EQ(dialogText(), "saved");
    // With the report gone the live view takes up the game that the device has now, BCC_CHECK, and
    // not the RDSCHECK that it met while covered.
    sendCommand(report.close);
    device->GameType = BCC_CHECK;
    tick();
    EXPECT_TRUE(shows("colBtn"));

    sendCommand(report.open);
    CommonTools::OneBtnTip(u"saved"_s);
    tick();
    // Closing the live view from below may take away its own dialogs, but the report and its tip
    // have to survive.
    sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
    EXPECT_FALSE(isOpen());
    EXPECT_TRUE(UIPanelManager::IsOpen(report.panel));
    EXPECT_EQ(dialogText(), "saved");
}

// The dialog that tells an operator that he is thrown out takes the live view along in this way.
TEST_F(Host, ShowsNoNextGameWhenItsDialogTakesItAlong) {
    open(NEAR_VISION_CHECK);
    auto dialog = TipPanelParam::Get();
    // Changing the game closes the open dialog, and this callback then closes the live view in the
    // middle of the change. The change has to stop there, or a view would be shown again after the
    // close.
    dialog->OnLeave = [] { sendCommand(PanelEvents::PANEL_TRAINING_CLOSE); };
    sendCommand(PanelEvents::PANEL_TIP_OPEN, dialog);
    device->GameType = BCC_CHECK;
    tick();
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(openMac(), QString());
}

TEST_F(Host, ClosesAtAnyLoginAndWhenItsPatientHasGone) {
    open(NEAR_VISION_CHECK);
    EXPECT_EQ(openMac(), device->Mac);
    press("bt/kanbuqing");
    // A login closes the view and its dialog at once, without a tick, whereas the loss of the
    // patient further down is noticed at the next tick.
    Bluetooth_Event::sNotifier.DispatchCmd(Bluetooth_Event::BLUETOOTH_CONNECTEDME);
    EXPECT_FALSE(isOpen() || dialogIsOpen());
    EXPECT_EQ(openMac(), QString());

    open(NEAR_VISION_CHECK);
    device->SetPid(0);
    tick();
    EXPECT_FALSE(isOpen());
}

TEST_F(Host, RelaysNewArgumentsToThePatientAndCheckThatTheyAreFor) {
    // The server's check type is the game type less 2000, so the reply has to be built with that
    // offset to match a running check.
    auto reply = [this](quint32 patient, quint32 type) {
        receive(cmd_peoplecheckargup_suc,
                format(uR"({"Peopleid":{0},"checktype":{1},"arg":"6","leftpicsize":3,"rightpicsize":4,
                            "bothpicsize":5,"checktime":30,"isload":1})",
                       patient, type - 2000)
                    .toUtf8());
    };
    // Each row gives the message to the device and a part of the parameters stored for it. The
    // sizes 3, 4 and 5 differ so that a mix-up shows: NRA_CHECK and PRA_CHECK take the 5 for both
    // eyes, while ACA_CHECK sends nothing and still has its parameters stored.
    const std::tuple<quint32, const char*, const char*> rows[] = {
        {NRA_CHECK, R"(25040 {"picSize":5})", R"("Picsize":5)"},
        {PRA_CHECK, R"(25040 {"picSize":5})", R"("Picsize":5)"},
        {ADJUST_CHECK, "25027 6 3 4 5 30 1", R"("LeftPicsize":3,"RightPicsize":4,"BothPicsize":5)"},
        {AMP_CHECK, "25031 6 3 4 5", R"("LeftPicsize":3,"RightPicsize":4,"BothPicsize":5)"},
        {EYE_POS_CHECK, "25032 6", R"("Sort":"6")"},
        {ACA_CHECK, "", R"("Horizontal":"")"},
    };
    for (auto [type, message, cached] : rows) {
        SCOPED_TRACE(type);
        open(type);
        sent();
        // Three replies must be dropped: one while the device runs another check, one for another
        // patient and one for another check type. For the last, NRA_CHECK is swapped for PRA_CHECK
        // when it is itself the type under test.
        runsWith(TITMUSCHECK, "{}");
        reply(pid, type);
        runsWith(type, "{}");
        reply(pid + 1, type);
        reply(pid, type == NRA_CHECK ? PRA_CHECK : NRA_CHECK);
        // The view is closed before the matching reply, which shows that the relay works without
        // an open view.
        sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
        EXPECT_EQ(sent(), "");
        reply(pid, type);
        EXPECT_EQ(sent(), message);
        EXPECT_THAT(toJsonText(*runningParam(*device)).toStdString(), HasSubstr(cached));
    }
}

struct Popup : Host {
    // Ends by dropping the messages that opening caused, so a test's next reading holds just the
    // effect of its own button.
    void openOver(quint32 type) {
        open(type);
        sendCommand(PanelEvents::PANEL_GAMEITEM_OPEN, device);
        sent();
    }
    static void use(const char* button) { press(QByteArray("GameItemGo/") + button, popup()); }
    static bool isUp() { return popup().activeInHierarchy(); }
};

TEST_F(Popup, ChangesTheDirectionsOfTheEyePositionAndKeepsTheFarTest) {
    runsWith(EYE_POS_CHECK, R"({"Sort":"2","BothPicsize":2,"GameTotalSecond":65535})");
    open(EYE_POS_CHECK);
    press("spreadBt");
    sent();
    savePicture(u"popup-eye-position"_s);
    use("Content/yanwei/vtg");
    use("ConfirmBt");
    // Pressing vtg turns the running Sort of 2 into 6, and htg then turns 6 into 4. The second
    // change thus builds on the 6 just requested, although the device still reports 2. The picture
    // size 2 and the 65535 seconds pass through unchanged.
    EXPECT_EQ(sent(), "10471 7 8 6 0 0 2 65535 0");
    EXPECT_FALSE(isUp());
    press("spreadBt");
    use("Content/yanwei/htg");
    use("ConfirmBt");
    EXPECT_EQ(sent(), "10471 7 8 4 0 0 2 65535 0");  // the first one isn't answered yet

    openOver(ACA_CHECK);
    // A check without directions has no such part in its popup, and confirming there is a silent
    // no-op.
    EXPECT_FALSE(popup().find(u"GameItemGo/Content/yanwei"_s));
    savePicture(u"popup"_s);
    use("ConfirmBt");
    EXPECT_EQ(sent() + complaints(), "");
}

TEST_F(Popup, WarnsBeforeLeavingTheFirstTwelveExaminations) {
    // These types close straight away, popup included. The next group asks first: No closes just
    // the popup and keeps the examination, so the popup has to be opened again before Yes can
    // close both.
    for (quint32 type : {ADJUST, POLYACID_SENSITIVITY_CHECK, TITMUSCHECK}) {
        openOver(type);
        use("backFullScreenBt");
        EXPECT_FALSE(isOpen() || isUp() || dialogIsOpen()) << type;
    }
    for (quint32 type : {ADJUST_CHECK_PRE, STEREO_CHECK}) {
        openOver(type);
        use("backFullScreenBt");
        EXPECT_EQ(dialogText(), "检查过程中请勿退出");
        sayNo();
        EXPECT_TRUE(isOpen() && !isUp());
        press("spreadBt");
        use("backFullScreenBt");
        sayYes();
        EXPECT_FALSE(isOpen() || isUp());
    }
}

TEST_F(Popup, RestartsTheLensesAtMostEverySixSeconds) {
    // With the clock held, time moves just by what pass adds. The second press comes after 5.9
    // seconds and is swallowed; 0.1 later the full six are reached and it works, so a swallowed
    // press does not start the wait anew. The popup is reopened each round, so the limit outlives
    // it.
    holdClock();
    for (auto [after, message] : {std::pair{0.0, "25035 58 52"}, {5.9, ""}, {0.1, "25035 58 52"}}) {
        pass(after);
        openOver(BCC_CHECK);
        use("Content/restartBt");
        EXPECT_EQ(sent(), message);
    }
    // Waits out the limit first, so that the silence of the restart button comes from the unknown
    // patient and not from the wait.
    pass(6);
    device->Pid = 99;
    for (auto button : {"Content/restartBt", "Content/soundBt", "Content/settingBt"}) {
        use(button);
        EXPECT_THAT(complaints(), EndsWith("OnSetting no pid PlayerUnit pid:99"));
    }
    EXPECT_EQ(sent(), "");
}

TEST_F(Popup, RestartsWithADistanceThatTheServerStillHasToAnswer) {
    openOver(BCC_CHECK);
    // The request stays unanswered, yet the restart must use its 64 rather than the 58 that the
    // patient still has.
    SendRequest<REQ_cmd_peoplechangejp_req>(7u, 64);
    sent();
    use("Content/restartBt");
    EXPECT_EQ(sent(), "25035 64 52");
}

TEST_F(Popup, ExplainsWhatRuns) {
    auto help = [this](quint32 type, const char* param) {
        // The parameters are set before the popup opens because the help depends on them: the same
        // STEREO_CHECK gets the E paragraph with Sort 2 but not with Sort 4.
        runsWith(type, param);
        openOver(type);
        use("Content/describeBt");
        return dialogText();
    };
    EXPECT_THAT(help(AFTERIMAGE_TRAIN, "{}"), Not(HasSubstr("注意事项")));
    EXPECT_THAT(help(STEREO_CHECK, R"({"Sort":"4"})"), Not(HasSubstr("E视标：")));
    EXPECT_THAT(help(STEREO_CHECK, R"({"Sort":"2"})"),
                testing::AllOf(HasSubstr("E视标："), HasSubstr("注意事项")));
    savePicture(u"popup-help"_s);
}

struct DeviceSettings : Popup {
    void openFor(const char* button) {
        openOver(BCC_CHECK);
        use(button);
    }
    // Looked up afresh at each call, as the distances panel is gone from the scene after closing;
    // the tests then expect an empty object. The sound panel is checked for being inactive
    // instead.
    static SceneObject distances() { return Scene::find(u"TopCanvas/PupillarydisJawdisSettingPanel"_s); }
    static SceneObject sound() { return Scene::find(u"TopCanvas/SoundSettingPanel"_s); }
    // Setting the value is followed by raising the event by hand, to run what a drag by the
    // operator would run.
    static void slide(const SceneObject& slider, double to) {
        slider.as<Slider>().setValue(to);
        raise(slider, "moved");
    }
};

TEST_F(DeviceSettings, ResumeOnlyWhatTheyPausedAndCanBeLeftWhileTheyWait) {
    openFor("Content/soundBt");
    // Opening pauses the running game with "25006 0" and then asks for the sound settings. Until
    // they arrive the confirm button does nothing, and cancelling sends just the resume, "25006
    // 1".
    EXPECT_EQ(sent(), "25006 0; 25019");
    savePicture(u"sound-waiting"_s);
    press("SureButton", sound());
    press("CancleButton", sound());
    EXPECT_EQ(sent(), "25006 1");

    // The game is already paused now, so neither a pause nor a resume may be sent; a resume here
    // would restart a game that someone else had paused.
    device->State = DEVICE_STATE::GAME_PAUSE;
    use("Content/settingBt");
    press("SureButton", distances());
    press("CloseButton", distances());
    EXPECT_FALSE(distances());
    EXPECT_EQ(sent(), "10371 7 58");
    EXPECT_EQ(dialog(), "瞳距的修改已经提交，正在进行，不能取消。");

    openFor("Content/settingBt");
    // Closing the live view takes the panel along, and the pause that the panel caused still has
    // to be undone.
    sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
    EXPECT_FALSE(distances());
    EXPECT_EQ(sent() + complaints(), "25006 0; 25006 1");
}

TEST_F(DeviceSettings, StayAwayFromAPatientWithoutADevice) {
    patient->SetMac({});
    // Without a device address the panel must not appear, and a success event that finds no open
    // panel must do no harm.
    sendCommand(PanelEvents::PANEL_PJSETTING_OPEN, patient);
    sendCommand(PanelEvents::EVENT_CHANGE_JP_SUCC, device->Mac);
    EXPECT_FALSE(distances().activeInHierarchy());
    EXPECT_EQ(sent(), "");
}

TEST_F(DeviceSettings, KeepTheDistancesInTheirSteps) {
    openFor("Content/settingBt");
    savePicture(u"distances"_s);
    auto type = [](const char* which, const char* text) {
        auto field = at<InputField>("Input", at(which, distances()));
        field.setText(QString::fromUtf8(text));
        raise(field, "editingFinished");
        return textAt("Slider/Text", at(which, distances()));
    };
    // Typed values are held within 52 to 76 for the eyes and 84 to 123 for the jaw, and those
    // between steps go up: 100.2 becomes 100.5.
    EXPECT_EQ(type("EyeDistance", "50"), "52mm");
    EXPECT_EQ(type("EyeDistance", "80"), "76mm");
    EXPECT_EQ(type("JawDistance", "130"), "123mm");
    EXPECT_EQ(type("JawDistance", "100.2"), "100.5mm");
    sent();
    press("JawDistance/Input", distances());
    // "nan" can be read as a number, and comparisons with it are false, so a plain check for too
    // small or too large would let it pass. It has to be refused, with nothing sent and the last
    // good value kept.
    for (char key : std::string_view("nan")) QTest::keyClick(Scene::window(), key);
    press("SureButton", distances());
    EXPECT_EQ(dialog() + sent(), "请输入84至123之间的数字");
    EXPECT_EQ(textAt("JawDistance/Slider/Text", distances()), "100.5mm");
    // The slider runs from 0 to 1 over the range: 84 + 0.3 * 39 is 95.7, shown as 96. For the eyes
    // 52 + 0.51 * 24 is 64.24, which is sent as 65.
    slide(at("JawDistance/Slider", distances()), 0.3);
    EXPECT_EQ(textAt("JawDistance/Input", distances()), "96");
    slide(at("EyeDistance/Slider", distances()), 0.51);
    press("SureButton", distances());
    EXPECT_EQ(sent(), "10371 7 65");

    patient->Pupillarydis = 65;  // as the server has answered
    // Success for another device leaves the panel waiting; its own closes the panel and resumes
    // the game.
    sendCommand(PanelEvents::EVENT_CHANGE_JP_SUCC, u"another"_s);
    EXPECT_TRUE(shows("DarkBg", distances()));
    sendCommand(PanelEvents::EVENT_CHANGE_JP_SUCC, device->Mac);
    EXPECT_FALSE(distances());
    EXPECT_EQ(sent(), "25006 1");
}

TEST_F(DeviceSettings, BeginWithWhatWasSetLastAndWaitForItAlone) {
    openFor("Content/settingBt");
    slide(at("EyeDistance/Slider", distances()), 0.5);
    press("SureButton", distances());
    press("CancleButton", distances());
    sayYes();
    tick();
    use("Content/settingBt");
    // The patient's record is unchanged, so the 64 comes from the request sent before the panel
    // was left.
    EXPECT_EQ(textAt("EyeDistance/Slider/Text", distances()), "64mm");
    slide(at("EyeDistance/Slider", distances()), 1);
    press("SureButton", distances());
    // This answers the request for 64 while the panel waits for 76, so it must go on waiting.
    // After eleven seconds without the right answer the controls come back.
    sendCommand(PanelEvents::EVENT_CHANGE_JP_SUCC, device->Mac);  // the first one
    EXPECT_TRUE(shows("DarkBg", distances()));
    tick(11, 1);
    EXPECT_TRUE(shows("EyeDistance", distances()));

    openFor("Content/soundBt");
    // In the first round the panel is left and reopened while its change is under way. The old
    // answer is then still announced, under a longer title, but must not close the new panel. In
    // the second round the answer belongs to the open panel and closes it.
    for (bool isLate : {true, false}) {
        receive(cmd_resp_bt_get_sound_complete, R"({"soundValue":7})");
        press("SureButton", sound());
        EXPECT_TRUE(shows("DarkBg", sound()));
        tick();
        if (isLate) {
            press("CancleButton", sound());
            use("Content/soundBt");
        }
        receive(cmd_resp_bt_change_sound_complete, R"({"State":0})");
        EXPECT_EQ(dialogTitle(), isLate ? "提示 李明轩" : "提示");
        EXPECT_EQ(dialog(), "声音设置成功！");
        EXPECT_EQ(sound().activeInHierarchy(), isLate);
    }
}

TEST_F(DeviceSettings, StayOpenOverWhatIsTickedWhileAnAnswerIsLate) {
    openFor("Content/soundBt");
    receive(cmd_resp_bt_get_sound_complete, R"({"soundValue":7,"effectSound":1})");
    press("SureButton", sound());
    tick(11, 1);
    // The wait has run out and the operator has changed a setting since. The late success is for
    // the old settings, so closing now would lose the new tick.
    press("Toggle", sound());
    receive(cmd_resp_bt_change_sound_complete, R"({"State":0})");
    EXPECT_EQ(dialog(), "声音设置成功！");
    EXPECT_TRUE(sound().activeInHierarchy());
}

TEST_F(DeviceSettings, SendTheSoundThatTheyShow) {
    openFor("Content/soundBt");
    receive(cmd_resp_bt_get_sound_complete, R"({"Mac":"another","soundValue":2})");
    EXPECT_TRUE(shows("DarkBg", sound()));
    receive(cmd_resp_bt_get_sound_complete, R"({"soundValue":7,"effectSound":1})");
    savePicture(u"sound"_s);
    press("Slider/AddBtn", sound());
    EXPECT_EQ(textAt("Slider/Text", sound()), "0.8");
    // Tenths are rounded with halves going to the even neighbour: 2.5 gives 2, 3.5 gives 4, 8.5
    // gives 8 and 9.5 gives 10, shown as 1.
    for (auto [to, shown] : {std::pair{0.25, "0.2"}, {0.35, "0.4"}, {0.85, "0.8"}, {0.95, "1"}}) {
        slide(at("Slider", sound()), to);
        EXPECT_EQ(textAt("Slider/Text", sound()), shown);
    }
    // The volume already stands at 10, so adding must stop there. Reducing then gives 9; had it
    // gone on to 11, a 10 would be sent.
    press("Slider/AddBtn", sound());
    press("Slider/ReduceBtn", sound());
    sent();
    press("SureButton", sound());
    EXPECT_EQ(sent(), "25018 9 1");

    receive(cmd_resp_bt_change_sound_complete, R"({"Mac":"another"})");
    EXPECT_FALSE(dialogIsOpen());
    // After a failure the panel stays open, so the same settings can be sent again; the success
    // that follows closes it and resumes the game.
    receive(cmd_resp_bt_change_sound_complete, R"({"State":1})");
    EXPECT_EQ(dialogText(), "声音设置失败！");
    sayYes();
    tick();
    press("SureButton", sound());
    sent();
    receive(cmd_resp_bt_change_sound_complete, R"({"State":0})");
    sayYes();
    EXPECT_FALSE(sound().activeInHierarchy());
    EXPECT_EQ(sent(), "25006 1");

    use("Content/soundBt");
    // A reported volume of 30 lies beyond the scale and is sent back as 10.
    receive(cmd_resp_bt_get_sound_complete, R"({"soundValue":30,"effectSound":0})");
    sent();
    press("SureButton", sound());
    EXPECT_EQ(sent(), "25018 10 0");
}

}  // namespace
