/*
 * Plays the device's part towards the fusion view and checks what the operator sees and what is
 * sent back. Two inputs steer the view: the live state from stands(), with direction, step and
 * measured points, and the confirmations from confirms(), which start, mark, pause or rest the
 * picture. A press alone moves nothing in these tests; the picture follows once the confirmation
 * arrives. comesTo() opens the view in the middle of a run, from a confirmation stored beforehand.
 * Movement is checked in pixels and in Δ, with 18 pixels to 1Δ.
 */
#include "device/messages/examinations.h"
#include "device/subgamecheckdatamanager.h"
#include "views/checks.h"

using testing::HasSubstr;

namespace {

constexpr double rate = 13.935484;  // pixels a second

struct NearFusion : CheckViewTest {
    // The device's live state, with all three points unless the JSON says otherwise.
    void stands(bool converges, int step, const char* more = R"("CheckMode":7)") {
        // A point of 999 is shown as a dash: BreakPointFucou becomes "破裂 -" further down.
        report(format(uR"({"curstate":{0},"CurCheckStep":{1},"RecoveryResumeTime":2,"BlurPointFenkai":12.5,
                           "BreakPointFenkai":20.75,"RecoveryPointFenkai":13,"BlurPointFucou":16.25,
                           "BreakPointFucou":999,"RecoveryPointFucou":999,{2}})",
                      int(converges), step, more)
                   .toUtf8());
    }
    void keeps(int state, bool converges) {  // as the engine does
        auto last = std::make_shared<Model_cmd_resp_bt_blend_confirm>();
        last->set(state, converges, 0, 0);
        SubGameCheckDataManager::Instance().SetBendConfirmParam(device->Mac, last);
    }
    void confirms(int state, bool converges) {
        keeps(state, converges);
        receive(cmd_resp_bt_blend_confirm,
                format(uR"({"State":{0},"CurState":{1}})", state, int(converges)).toUtf8());
    }

    // The operator comes to a run of which the tablet has kept this confirmation.
    void comesTo(int state, bool converges, int step) {
        auto param = std::make_shared<Model_cmd_resp_bt_sys_blend_init_param>();
        SubGameCheckDataManager::Instance().SetCurBlendInitParam(device->Mac, param);
        keeps(state, converges);
        open(BLEND_CHECK);
        stands(converges, step);
        // Drops what opening has sent, so that the next sent() shows what PANEL_TRAINING_OPEN
        // alone causes.
        sent();
        sendCommand(PanelEvents::PANEL_TRAINING_OPEN, device);
    }

    static std::string buttons() {
        std::string captions;
        for (auto name : {"BeginButton", "SignButton", "PauseButton"})
            if (shows(name, at("model1/Down"))) captions += textAt(name, at("model1/Down")) + ' ';
        return captions;
    }
    std::string pressed(const char* button) {
        press(button, at("model1/Down"));
        return sent();
    }
    static double red() { return xOf("model1/Center/Red"); }
    static std::string angle() { return textAt("RongHeTitalText/RongHeValueText"); }
};

TEST_F(NearFusion, GoesThroughBothPhases) {
    open(BLEND_CHECK);
    EXPECT_EQ(buttons(), "开始 ");
    savePicture(u"2010-fusion-idle"_s);
    Model_cmd_resp_bt_sys_blend_init_param param;
    // Both rounds go through the same notifier, yet one request goes out: parameters for another
    // device are passed over.
    for (const QString& mac : {u"another"_s, device->Mac}) {
        param.Mac = mac;
        E_GameEvent::sNotifier.DispatchCmd(E_GameEvent::EVENT_SYS_BLEND_CURRENT_PARAMS, param);
    }
    EXPECT_EQ(sent(), "25015 0 0 0 0 0 0");

    stands(false, 1);
    // The first two numbers after 25015 are the state asked for and the direction, the same pair
    // that confirms() then brings back.
    EXPECT_EQ(pressed("BeginButton"), "25015 1 0 0 0 0 0");
    receive(cmd_resp_bt_blend_confirm, R"({"Mac":"another","State":1})");
    tick(1, 5);
    EXPECT_EQ(red(), 0);
    confirms(1, false);
    EXPECT_EQ(buttons(), "标记模糊点 暂停 ");
    tick(10, 1);
    // Ten seconds make 139.35 pixels, and 139.35 / 18 = 7.74Δ, negative while the red half goes
    // left.
    EXPECT_NEAR(red(), -10 * rate, 1e-3);
    EXPECT_NEAR(xOf("model1/Center/Blue"), 10 * rate, 1e-3);
    EXPECT_EQ(angle(), "-7.74Δ");

    EXPECT_EQ(pressed("PauseButton"), "25033 0");
    confirms(4, false);
    tick(3, 1);
    EXPECT_EQ(angle(), "-7.74Δ");
    EXPECT_EQ(pressed("SignButton"), "25015 2 0 0 0 0 0");
    EXPECT_EQ(pressed("PauseButton"), "25033 1");
    confirms(5, false);

    // For recovery they go on for two seconds, and turn back.
    stands(false, 3);
    // The picture stood ten seconds out; two more take it to 12 and three back to 9.
    tick(5, 1);
    EXPECT_NEAR(red(), -9 * rate, 1e-3);

    stands(true, 1);
    confirms(6, true);
    // The rest still holds after ten full seconds, with no button shown; the tick after that ends
    // it.
    tick(10, 1);
    EXPECT_EQ(buttons() + angle(), "0Δ");
    savePicture(u"2010-fusion-rest"_s);
    tick();
    EXPECT_EQ(buttons(), "开始 标记模糊点 ");
    EXPECT_EQ(pressed("BeginButton"), "25015 1 1 0 0 0 0");
    confirms(1, true);
    stands(true, 2, R"("CheckMode":7,"IsSkip":1)");
    confirms(2, true);
    tick(24, 1);
    EXPECT_EQ(angle(), "18.58Δ");
    EXPECT_EQ(textAt("model1/SignTitalText/mohu"), "模糊 12.50Δ");
    EXPECT_EQ(textAt("model1/SignTitalText1/fenlie"), "破裂 -");
    savePicture(u"2010-fusion"_s);
    // Together with the 24 seconds before, this makes 61 * 13.935 / 18 = 47.23Δ, just past the
    // limit, and the halves return to the middle.
    tick(37, 1);  // beyond 47Δ
    EXPECT_EQ(red(), 0);

    EXPECT_EQ(pressed("ResetButton"), "25015 3 0 0 0 0 0");
    confirms(3, false);
    EXPECT_EQ(buttons() + textAt("model1/SignTitalText/mohu"), "开始 模糊 0Δ");
    EXPECT_EQ(complaints(), "");
}

TEST_F(NearFusion, TakesUpARunWhereTheDeviceStands) {
    struct Row {
        int state;
        bool converges;
        int step;
        const char* buttons;
        bool moves;
    };
    // State, direction and step decide together: state 2 moves on at step 2 while diverging, but
    // waits for the operator at step 1 while converging.
    for (auto row : {Row{1, false, 1, "标记模糊点 暂停 ", true},
                     {2, false, 2, "标记破裂点 暂停 ", true},
                     {6, true, 2, "标记破裂点 暂停 ", true},
                     {5, true, 1, "标记模糊点 暂停 ", true},
                     {4, true, 3, "标记恢复点 继续 ", false},
                     {3, false, 1, "开始 ", false},
                     {2, true, 1, "开始 标记模糊点 ", false}}) {
        SCOPED_TRACE(row.state);
        comesTo(row.state, row.converges, row.step);
        EXPECT_EQ(sent(), "25016");
        tick(11, 1);  // a rest would be over
        EXPECT_EQ(buttons(), row.buttons);
        EXPECT_EQ(red() != 0, row.moves);
    }

    comesTo(4, true, 2);
    auto response = std::make_shared<Model_cmd_resp_bt_response_training_param>();
    response->Mac = device->Mac;
    // The message shares the response's pointer, so filling in GameParam below changes what the
    // second Invoke delivers.
    Resp message{.type = messageType(cmd_resp_bt_response_training_param), .model = response};
    InnerNetBridge::Instance().Invoke(message);
    EXPECT_THAT(complaints(), HasSubstr("从B端获取到的数据有问题"));
    response->GameParam = readJson<SubGameSysARequestBlendData>(uR"({"RedX":270,"BlueX":-270})"_s);
    InnerNetBridge::Instance().Invoke(message);
    EXPECT_EQ(angle(), "15.00Δ");
}

TEST_F(NearFusion, StaysPausedWhenAPointWasMarkedInThePause) {
    // The pause is stored first and the marked point over it. The same point without the pause
    // before it, as in the second row of the test above, finds the picture moving.
    keeps(4, false);
    comesTo(2, false, 2);
    tick(3, 1);
    EXPECT_EQ(buttons(), "标记破裂点 继续 ");
    EXPECT_EQ(red(), 0);
}

TEST_F(NearFusion, StandsStillWithAPausedDevice) {
    comesTo(1, false, 1);
    device->State = DEVICE_STATE::GAME_PAUSE;
    sent();
    tick(3, 1);
    EXPECT_EQ(red(), 0);
    EXPECT_EQ(pressed("SignButton") + pressed("ResetButton"), "");
    device->State = DEVICE_STATE::GAME_PLAYING;
    // One second's way and not four: the time spent paused is not made up for.
    tick(1, 1);
    EXPECT_NEAR(red(), -rate, 1e-3);
}

TEST_F(NearFusion, ShowsOnlyTheBreakPointsWithoutBlur) {
    open(BLEND_CHECK);
    stands(false, 2, R"("CheckMode":2)");
    EXPECT_TRUE(shows("model1/SignTitalText/fenlie"));
    EXPECT_FALSE(shows("model1/SignTitalText/mohu") || shows("model1/SignTitalText1/huifu"));
    savePicture(u"2010-fusion-break-only"_s);
    confirms(1, false);
    stands(true, 2, R"("CheckMode":2)");
    // The same confirmation means a rest here and the end below; what differs is the start in the
    // converging direction that came in between.
    confirms(2, true);
    EXPECT_EQ(buttons(), "");
    EXPECT_FALSE(shows("model1/Down/LeftTipText"));
    EXPECT_THAT(textAt("model1/Down/WaitText"), HasSubstr("休息"));

    // The last point is confirmed just as the one before the rest.
    confirms(1, true);
    EXPECT_FALSE(shows("model1/Down/WaitText"));
    confirms(2, true);
    EXPECT_THAT(textAt("model1/Down/WaitText"), testing::Not(HasSubstr("休息")));
}

TEST_F(NearFusion, PlacesRandomDotsByTheirStep) {
    open(BLEND_CHECK);
    stands(true, 2, R"("model":1,"speed":10,"CurESignDir":1)");
    savePicture(u"2010-fusion-dots"_s);
    // The direction flag is false in both reports, yet step 26 gives a positive angle and step 1 a
    // negative one, so the sign comes with the step. 270 / 18 = 15.00Δ, the scale of the moving
    // lines.
    stands(false, 2, R"("model":1,"speed":26)");
    EXPECT_FALSE(shows("model1"));
    EXPECT_EQ(xOf("model2/bg/ImageBlue"), -270);
    EXPECT_EQ(angle(), "15.00Δ");
    stands(false, 2, R"("model":1,"speed":1)");
    EXPECT_EQ(angle(), "-1.50Δ");
    EXPECT_EQ(complaints(), "");
}

}  // namespace
