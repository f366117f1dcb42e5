/*
 * Follows examinations from both ends: buttons are pressed in the tablet's live views, and the
 * device's record shows which messages came of it. A test starts its checks with begins(), after
 * which the views follow one another as each check ends. The path in view is shared by the
 * helpers, so sees() has to be called for a new view before anything is pressed there. Waiting for
 * a message goes on from the one found before, so repeated waits for the same name find successive
 * messages. Results are read from the database at the end.
 */
#include <gmock/gmock.h>

#include "journeys/journey.h"

using testing::HasSubstr;

namespace {

const QString popup = u"TopCanvas/GameItem/GameItemGo/"_s;

// The operator follows an examination in its live views, and answers for the patient.
struct LiveExamination : testing::Test {
    Clinic clinic;
    Operator wang{clinic};
    Device device{clinic};
    QString view;  // its path

    // Checks run in the order given here, and the tests expect their views in that order.
    void begins(const QList<int>& checks) {
        wang.logsIn();
        card = wang.startsExamination(1, device, checks);
        wang.opensLiveView(card);
    }
    // Sets the path for later presses, then waits until the view shows a running examination.
    void sees(const char* name) {
        view = format(u"Canvas/TrainingPanel/{0}/", name);
        wang.does(format(u"expect {0}StateChip 检查中", view));
    }
    // Presses a button, and gives the fields of the message that the device got for it.
    std::string presses(const char* button, const char* message, bool isAsked = false) {
        wang.does(u"press "_s + view + QString::fromUtf8(button));
        // Some buttons ask for confirmation, and their message goes out only after it.
        if (isAsked) wang.does(format(u"press {0}group/SureButton", dialog));
        return got(message);
    }
    std::string got(const char* message) {
        // The blank after the name keeps it from matching the beginning of a longer one. For
        // bcc_check the search is for "< REQ_cmd_req_bt_bcc_check ".
        return wang.waitsFor(device, format(u"< REQ_cmd_req_bt_{0} ", message)).toStdString();
    }
    // Takes the picture in two sizes and goes back to the large one for the steps that follow.
    void shot(const char* name) {
        wang.does(
            format(u"frames 10\nshot {0}.png\nsize 1280 800\nshot {0}-small.png\nsize 1920 1080", name));
    }
    // Leaves the dialog open, so a test that goes on has to close it first.
    void isOver() { wang.does(format(u"expect {0}ContentText 检查已结束，是否查看检查报告", dialog)); }
    void cannotSee() {
        EXPECT_THAT(presses("bt/kanbuqing", "running_state", true), HasSubstr(R"("State":3)"));
    }
    void isAt(const char* title) { wang.does(format(u"expect {0}TitleText {1}", view, title)); }
    // The second argument completes the name of the table: "bcc" reads kdvex_peoplecheckbcc.
    // Columns come back in one string, separated by blanks.
    std::string found(const char* columns, const char* check) {
        return wang.ask(format(u"SELECT {0} FROM kdvex_peoplecheck{1} WHERE peopleid = 1", columns, check))
            .toStdString();
    }

    QString card;
};

TEST_F(LiveExamination, IsAnsweredWithOptotypes) {
    begins({1, 2, 3, 4, 5, 6});
    sees("VisualExamination");
    isAt("近视力检查 右眼");
    shot("acuity");
    EXPECT_THAT(presses("bt/dir/left", "A_recognition_result"), HasSubstr(R"("Orientation":1)"));
    presses("bt/reset", "check_reset");
    // Ends the right eye, after which the same view goes on with the left one.
    cannotSee();
    isAt("近视力检查 左眼");
    device.finishes();

    // NRA and PRA use the same view and differ in the title, so this sets the path itself and
    // checks the title instead of the state.
    auto blurs = [this](const char* title) {
        view = u"Canvas/TrainingPanel/CheckNRAPRA/"_s;
        isAt(title);
        EXPECT_THAT(presses("UpButton", "bcc_check"), HasSubstr(R"("arg":1)"));
        EXPECT_THAT(presses("DownButton", "bcc_check"), HasSubstr(R"("arg":0)"));
    };
    blurs("负相对调节(NRA) 双眼");
    sees("CheckBCC");
    EXPECT_THAT(presses("rowBtn", "bcc_check"), HasSubstr(R"("arg":1)"));
    presses("sameBtn", "bcc_check");
    blurs("PRA检查 双眼");

    // A view of its own comes before the flipper check, and the device has to finish it first.
    sees("CheckAdjustPreItem");
    EXPECT_THAT(presses("bt/dir/down", "A_recognition_result"), HasSubstr(R"("Orientation":4)"));
    device.finishes();
    sees("CheckAdjustItem");
    wang.does(format(u"expect {0}bt/kanbuqing 正镜看不清", view));
    presses("bt/dir/up", "A_recognition_result");
    // The answer has turned the flipper, and the label of the same button now names the other
    // lens.
    wang.does(format(u"expect {0}bt/kanbuqing 负镜看不清", view));
    shot("facility");
    EXPECT_THAT(presses("bt/kanbuqing", "bcc_check"), HasSubstr(R"("arg":1)"));
    device.finishes();

    sees("AmpCheckView");
    // Double vision is reported for the left eye, which puts the remark behind its value in the
    // result below. The right eye ends with the other button and has none.
    EXPECT_THAT(presses("bt/TwoPicBtn", "bcc_check", true), HasSubstr(R"("arg":999)"));
    isAt("调节幅度(AMP) 右眼");
    cannotSee();
    isAt("调节幅度(AMP) 双眼");
    device.finishes();
    isOver();

    EXPECT_EQ(found("`right`, `left`", "vision"), "0.4 0.8");
    EXPECT_EQ(found("result || `left` || `right`", "nrapra"), "0.75 -0.75");
    EXPECT_EQ(found("result", "bcc"), "0.25");
    EXPECT_EQ(found("`left`, `right`", "adjust"), "0 13");
    EXPECT_EQ(found("`left`, `right`", "amp"), "6.50(重影) 6.50");
}

TEST_F(LiveExamination, IsAnsweredWithRedAndBluePictures) {
    begins({7, 8, 9, 11, 12, 13});
    sees("CheckSimultaneousItem");
    presses("DownItem/Toggles/FiveToggle", "A_recognition_result");
    // Five lights lead to a second question in the same view, for which the toggles get new
    // labels. The toggle for two now tells where the blue light is.
    wang.does(format(u"expect {0}DownItem/Toggles/TwoToggle/Label 蓝灯在红灯左侧(向左)", view));
    EXPECT_THAT(presses("DownItem/Toggles/TwoToggle", "A_recognition_result"),
                HasSubstr(R"("Orientation":1)"));

    sees("CheckEyePosItem");
    // The line has to be there before the first answer can move it.
    wang.does(format(u"wait {0}line", view));
    presses("bt/dir/right", "A_recognition_result");
    presses("bt/confirm", "eye_pos_sure");
    shot("position");
    // Changes the direction in the popup while the check runs.
    wang.does(format(u"press {0}spreadBt\nshot popup.png\npress {1}Content/yanwei/vtg\npress {1}ConfirmBt",
                     view, popup));
    // Waits until the device has the change before it is told to finish.
    got("botheye_check");
    device.finishes();

    sees("ACACheckEye");
    // Six confirmations bring this check to its end; no direction is needed.
    for (int i = 0; i < 6; ++i) presses("bt/sure", "eye_pos_sure");

    sees("CheckStereoItem");
    presses("bt/dir/up", "A_recognition_result");
    shot("dots");
    presses("bt/endBtn", "stereo_ckeck_end");

    sees("SensitivityCheckView");
    shot("vergence");
    device.finishes();

    sees("TitmusCheck");
    presses("bt/dir/up", "A_recognition_result");
    // The levels change within one view, so sees() wouldn't notice. Each level is waited for by an
    // item of its own.
    wang.does(format(u"wait {0}Level2/kuang", view));
    presses("bt/dir/right", "A_recognition_result");
    shot("titmus");
    cannotSee();
    wang.does(format(u"wait {0}Level3/cube/num", view));
    cannotSee();
    isOver();

    EXPECT_EQ(found("result", "worth"), "3");
    EXPECT_EQ(found("horizontal, vertical", "eyepos"), "-2 999");
    EXPECT_EQ(found("flyresult, animalresult", "titmus"), "7200\"(+) 0");
}

TEST_F(LiveExamination, FindsThePhoriaOfAPatientWhoseWordIsFollowed) {
    wang.logsIn();
    // Written out because begins() takes the first patient, and this test needs the second.
    wang.opensLiveView(wang.startsExamination(2, device, {8}));
    sees("CheckEyePosItem");
    got("eye_pos_move");
    // The test answers what the patient says. A picture on the left is moved right and otherwise
    // left, until it is said to be on. The first, third and fifth time that is confirmed with the
    // button, the others with the direction up, so six such words end the loop.
    for (int confirmed = 0; confirmed < 6;) {
        QString words = wang.waitsFor(device, u"says:"_s);
        if (!words.contains(u" on "))
            presses(words.contains(u"left") ? "bt/dir/right" : "bt/dir/left", "A_recognition_result");
        else if (++confirmed % 2)
            presses("bt/confirm", "eye_pos_sure");
        else
            presses("bt/dir/up", "A_recognition_result");
    }
    wang.does(format(u"expect {0}bt/dir/left 确认", view));  // for a vertical position
    device.finishes();
    isOver();
    // The value also goes into the patient's own record, not only into the result.
    EXPECT_EQ(wang.ask(u"SELECT levelpos FROM kd_people WHERE peopleid = 2"_s), u"-8"_s);
}

TEST_F(LiveExamination, KeepsBothChangesThatAreAnsweredAfterItsViewWasLeft) {
    const QString stored = u"SELECT arg FROM kdvex_peoplecheckarg WHERE peopleid = 1 AND checktype = 8"_s;
    // Gives the setting a known start, so that the 4 at the end can only come from the changes
    // made here.
    clinic.change("UPDATE kdvex_peoplecheckarg SET arg = '2' WHERE checktype = 8");
    begins({8});
    sees("CheckEyePosItem");
    // With the server away neither change can be answered before the view is left.
    clinic.stop();
    for (const char* direction : {"vtg", "htg"})
        wang.does(format(u"press {0}spreadBt\npress {1}Content/yanwei/{2}\npress {1}ConfirmBt", view, popup,
                         direction));
    wang.does(format(u"press {0}spreadBt\npress {1}backFullScreenBt\npress {2}group/SureButton", view, popup,
                     dialog));
    clinic.start();
    got("botheye_check");
    // The first message belongs to the first change and this one to the second. The clinic must
    // end with the later value as well.
    EXPECT_THAT(got("botheye_check"), HasSubstr(R"("4")"));
    EXPECT_EQ(clinic.ask(stored), u"4"_s);
}

TEST_F(LiveExamination, MaySkipWhatNeedsBothEyesWhenOneIsSuppressed) {
    begins({7, 13});
    sees("CheckSimultaneousItem");
    // At the first question two lights mean that one eye is suppressed, which is what lets the
    // later check be skipped.
    presses("DownItem/Toggles/TwoToggle", "A_recognition_result");
    sees("TitmusCheck");
    EXPECT_THAT(presses("SkipButton", "bcc_check", true), HasSubstr(R"("arg":999)"));
    // A skipped check still reports a result; 2013 belongs to check 13, as 2001 does to check 1.
    EXPECT_THAT(wang.waitsFor(device, u"> RESP_cmd_resp_bt_sys_check_result"_s).toStdString(),
                HasSubstr("2013"));
    isOver();
}

TEST_F(LiveExamination, GoesTheRoadOfNearFusionAlsoWhenTheOperatorLeavesInBetween) {
    clinic.change("UPDATE kd_users_msg SET fuzzypoint = 7");
    begins({10});
    sees("CheckBlendItem");
    // The button names the point that is due, so the label proves the order of the marks and the
    // message that the device got each one.
    auto marks = [this](const char* point) {
        wang.does(format(u"expect {0}model1/Down/SignButton 标记{1}点", view, point));
        EXPECT_THAT(presses("model1/Down/SignButton", "blend_state_change"), HasSubstr(R"("State":2)"));
    };
    got("blend_state_change");  // the view tells that it is ready
    EXPECT_THAT(presses("model1/Down/BeginButton", "blend_state_change"), HasSubstr(R"("State":1)"));
    marks("模糊");
    // Pausing after the first of three points puts the break in the middle of a run.
    presses("model1/Down/PauseButton", "bcc_check");
    wang.does(
        format(u"expect {0}model1/Down/PauseButton 继续\npress {0}spreadBt\npress {1}backFullScreenBt\n"
               "press {2}group/SureButton\ngone Canvas/TrainingPanel",
               view, popup, dialog));
    wang.opensLiveView(card);
    // Coming back, the view asks for its state anew. It must still be paused, with the second
    // point due and not the first.
    got("request_training_param");
    wang.does(format(u"wait {0}model1/Down/PauseButton\nexpect {0}model1/Down/PauseButton 继续", view));
    shot("fusion");
    presses("model1/Down/PauseButton", "bcc_check");
    marks("破裂");
    marks("恢复");

    // The second run can begin only after a rest, and its message carries CurState 1.
    wang.does(format(u"gone {0}model1/Down/SignButton\npass 10\nwait {0}model1/Down/BeginButton", view));
    EXPECT_THAT(presses("model1/Down/BeginButton", "blend_state_change"), HasSubstr(R"("CurState":1)"));
    for (const char* point : {"模糊", "破裂", "恢复"}) marks(point);
    isOver();
}

TEST_F(LiveExamination, BeginsNearFusionAnewForTheNextPatient) {
    begins({10});
    sees("CheckBlendItem");
    got("blend_state_change");
    presses("model1/Down/BeginButton", "blend_state_change");
    // The mark button shows that the run is under way, so the first patient's check ends in the
    // middle.
    wang.does(format(u"wait {0}model1/Down/SignButton", view));
    device.finishes();
    isOver();
    wang.does(format(u"press {0}group/CancelButton", dialog));

    wang.opensLiveView(wang.startsExamination(2, device, {10}));
    // State 0 and the button to begin show that nothing of the first patient's run was taken over.
    EXPECT_THAT(got("blend_state_change"), HasSubstr(R"("State":0)"));
    wang.does(format(u"wait {0}model1/Down/BeginButton", view));
}

TEST_F(LiveExamination, GoesOnFromPicturesToRandomDotsInNearFusion) {
    // The argument is changed in the general settings and in those of the patients, so both agree.
    clinic.change("UPDATE kdvex_peoplecheckargnormal SET arg = '6' WHERE checktype = 10");
    clinic.change("UPDATE kdvex_peoplecheckarg SET arg = '6' WHERE checktype = 10");
    clinic.change("UPDATE kd_users_msg SET fuzzypoint = 2");
    begins({10});
    sees("CheckBlendItem");
    got("blend_state_change");
    // With fuzzypoint 2 a run takes a single mark, where 7 took three. Waiting for each button to
    // go keeps the next press from coming too early.
    auto runs = [this] {
        wang.does(
            format(u"press {0}model1/Down/BeginButton\ngone {0}model1/Down/BeginButton\n"
                   "press {0}model1/Down/SignButton\ngone {0}model1/Down/SignButton",
                   view));
    };
    runs();
    wang.does(u"pass 10"_s);  // the patient's rest
    runs();
    // The dots are in the second model, which appears only after two runs with pictures.
    wang.does(format(u"wait {0}model2/bg/ImageRed", view));
    shot("dots");
}

TEST_F(LiveExamination, PausesForSoundAndPupillaryDistance) {
    static const QString sound = u"TopCanvas/SoundSettingPanel/"_s,
                         distances = u"TopCanvas/PupillarydisJawdisSettingPanel/"_s;
    begins({3});
    sees("CheckBCC");
    // Opening the panel pauses the examination, and confirming it lets it go on. The popup stays
    // open, so the next step needn't open it again.
    wang.does(
        format(u"press {0}spreadBt\npress {1}Content/soundBt\nexpect {0}StateChip 暂停中\n"
               "drag {2}Slider 400 0\npress {2}SureButton\nexpect {3}ContentText 声音设置成功！\n"
               "press {3}group/SureButton\nexpect {0}StateChip 检查中",
               view, popup, sound, dialog));
    EXPECT_THAT(got("up_sound"), HasSubstr(R"("SoundValue":10)"));

    wang.does(
        format(u"press {1}Content/settingBt\nexpect {0}StateChip 暂停中\ntype {2}EyeDistance/Input 67\n"
               "press {2}SureButton\ngone {2}SureButton\nexpect {0}StateChip 检查中",
               view, popup, distances));
    // The new distance must reach both the device and the patient's record at the clinic.
    EXPECT_THAT(got("up_param"), HasSubstr(R"("Pupillarydis":67)"));
    EXPECT_EQ(clinic.ask(u"SELECT pupillarydispro FROM kd_people WHERE peopleid = 1"_s), u"67"_s);
}

TEST_F(LiveExamination, OutlastsItsDevice) {
    begins({3});
    sees("CheckBCC");
    device.dies();
    // Without its device the view stays usable: the sound panel still opens and can be cancelled.
    // The view closes only when the device is back.
    wang.does(
        format(u"expect {0}StateChip 已断开\npress {0}spreadBt\npress {1}Content/soundBt\n"
               "wait {2}DarkBg\npress {2}CancleButton\ngone {2}DarkBg",
               view, popup, "TopCanvas/SoundSettingPanel/"));
    device.start();
    wang.does(u"gone Canvas/TrainingPanel\ngone TopCanvas/GameItem"_s);
}

TEST_F(LiveExamination, IsNotTouchedByAnotherDevice) {
    Device other(clinic, u"--speed 20 --check-seconds 60000"_s, 2);
    wang.logsIn();
    // Several checks keep the other device sending while the watched one stays in its view.
    wang.startsExamination(2, other, {8, 11, 12});
    card = wang.startsExamination(1, device, {1});
    wang.opensLiveView(card);
    sees("VisualExamination");
    const QStringList before = wang.does(u"frames 10\ntree Canvas/TrainingPanel"_s);
    const QString state = u"> RESP_cmd_resp_bt_e_orientation"_s;
    qsizetype states = other.all(state).size();
    // More than twenty further states must have come from the other device, or an unchanged view
    // would prove nothing.
    wang.waitsUntil(u"the other's states"_s, [&] { return other.all(state).size() > states + 20; });
    EXPECT_EQ(wang.does(u"frames 10\ntree Canvas/TrainingPanel"_s), before);
}

}  // namespace
