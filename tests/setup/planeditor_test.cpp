/*
 * Works the panel that adds or changes training items through its widgets and compares the
 * requests that leave it, as text. `add` opens it for new items of one kind, `change` puts a
 * single item into the plan and opens the panel on that. A test then sets widgets by their paths
 * with `fillIn` and mostly ends in `confirmed`, which presses the button and hands over what was
 * sent. The table of prescriptions serves in both directions: from widgets to values, and from
 * stored values back to the same values.
 */
#include <QQuickWindow>

#include "core/records/json.h"
#include "setup/planfixture.h"

namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

struct PlanEditor : PlanScreens {
    static SceneObject editor() { return Scene::find(u"Canvas/AddProjectPanel"_s); }
    static SceneObject in(const char* group) {
        return editor().find<ScrollList>(QString::fromLatin1(group)).content();
    }
    // With no child under ChangeRoot, `value(0)` gives an empty object instead of failing; the
    // test of code 14 relies on that.
    static SceneObject copy() { return in("ChangeRoot").children().value(0); }
    static bool isOpen() { return UIPanelManager::IsOpen(UI_PANEL_NAME::PANEL_ADDPROJECT_VIEW); }

    void add(const char* kind = "调节训练") {
        sendCommand(PanelEvents::PANEL_ADDPROJECT_OPEN, UserAddProjectViewMod{patient.get()});
        fillIn(editor(), QByteArray("WhiteBgImg/KindDropdown=") + kind);
    }
    // The item becomes the whole plan before the panel opens, so the plan and the panel start from
    // equal values. Fields that `values` doesn't name stay 0, the patient's number included, which
    // is why some expected texts have no peopleid.
    void change(const std::string& values) {
        PlanItem item = itemWith(values);
        patient->InitTrainPlan(plan({item}));
        sendCommand(PanelEvents::PANEL_ADDPROJECT_OPEN,
                    UserAddProjectViewMod{patient.get(), false, trainKind(item.traintype)->make(item)});
    }
    void press(const char* button) {
        tick();  // a press of its own
        raise(editor().find(QString::fromLatin1(button)), "clicked");
    }
    // What the server gets, and never answers.
    std::vector<std::string> confirmed() {
        press("ConfirmBt");
        const auto all = sent();
        // Giving up can make the program ask for the plan again, so the requests are taken before
        // it and cleared after it. Otherwise the next call would return that question as well.
        giveUp();
        requests.clear();
        return all;
    }
};

// Every widget of every section on an option of its own; the values that aren't named are 0.
const struct {
    // Steps are separated by spaces: "path=choice" picks from a list or sets a slider, a path
    // alone clicks the widget. They are relative to the section, which lies in the group's scroll
    // list.
    const char *kind, *group, *section, *steps;
    // Minutes become seconds: 20 gives sumtime=1200. Lens powers become places in steps of 0.5
    // from 1.0: -6.0D gives 2 * 6 - 1 = 11. The slider is multiplied by ten and a half goes to the
    // even number: 1.25 gives 12, 1.75 gives 18. DivideDropdown loses its sign: -40△ gives 40.
    std::string values;
} prescriptions[] = {
    // clang-format off
    {"调节训练", "TiaoJieView", "Left",
     "TimeDropdown=20 PositiveDropdown=+3.0D NegativeDropdown=-6.0D PTargetSizeDropdown=0.01(仅限单纯字母) "
     "NTargetSizeDropdown=0.2 ResponseDropdown=10s SyncSizeDropdown=锁定正镜视标大小 SyncTargetDropdown=锁定负镜镜片 SpanDropdown=100度",
     "traintype=11 sumtime=1200 ppicsize=12 lefteyepositive=5 lefteyenegative=11 tj_responsetime=10 "
     "tj_locksightingmarksize=2 tj_lockglass=3 stepspan=1 npicsize=7"},
    {"调节训练", "TiaoJieView", "Right", "TimeDropdown=1 PositiveDropdown=+1.50D NegativeDropdown=-3.0D ResponseDropdown=0s",
     "traintype=12 sumtime=60 eyeNMT=1 ppicsize=3 righteyepositive=2 righteyenegative=5 npicsize=3"},
    {"调节训练", "TiaoJieView", "Eyes",
     "LeftPositiveDropdown=+1.00D LeftNegativeDropdown=-1.50D RightPositiveDropdown=+2.5D RightNegativeDropdown=-4.0D "
     "PTargetSizeDropdown=0.3 NTargetSizeDropdown=0.25 ResponseDropdown=9s SyncSizeDropdown=锁定负镜视标大小 "
     "SyncTargetDropdown=锁定正镜镜片 SpanDropdown=100度",
     "traintype=13 sumtime=900 eyeNMT=2 ppicsize=5 lefteyepositive=1 lefteyenegative=2 righteyepositive=4 "
     "righteyenegative=7 tj_responsetime=9 tj_locksightingmarksize=3 tj_lockglass=2 stepspan=1 npicsize=6"},
    {"同时视训练", "TongShiShiView", "Left", "IsAddCJBGToggleGroup/ToggleYes IsFlashToggleGroup/ToggleNo GoodEyeDropdown=9阶",
     "traintype=21 sumtime=600 stimulatebackground=1 tss_alternateflashingtime=2 iinhibitionarg=9"},
    {"同时视训练", "TongShiShiView", "Right", "TimeDropdown=3 AlternatelyTimeDropdown=中度 GoodEyeDropdown=4阶",
     "traintype=22 sumtime=180 eyeNMT=1 tss_alternateflashingtime=1 isFlash=1 iinhibitionarg=4"},
    {"同时视训练", "TongShiShiView", "Alternately", "AlternatelyTimeDropdown=轻度",
     "traintype=23 sumtime=600 eyeNMT=2 isFlash=1"},
    {"融合训练", "RongheView", "Near1", "DivideDropdown=-40△ FuCouDropdown=46△ TargetSizeDropdown=3度 JSLMDSlider=1.25",
     "traintype=31 sumtime=600 ppicsize=1 speed=12 fusiondivide=40 fusionconverge=46"},
    {"融合训练", "RongheView", "Near2", "DivideDropdown=-1△ FuCouDropdown=4△ RongHeModeDropdown=手动模式 JSLMDSlider=1.75",
     "traintype=32 sumtime=600 fusiontype=1 speed=18 fusiondivide=1 fusionconverge=4 fusiontraintype=1"},
    {"融合训练", "RongheView", "Near3", "JSLMDSlider=1.3",
     "traintype=33 sumtime=600 fusiontype=2 speed=13 fusiondivide=18 fusionconverge=21"},
    {"融合训练", "RongheView", "Far1", "TimeDropdown=7",
     "traintype=34 sumtime=420 eyeNMT=1 speed=8 fusiondivide=18 fusionconverge=21"},
    {"融合训练", "RongheView", "Far2", "JSLMDSlider=3",
     "traintype=35 sumtime=600 eyeNMT=1 fusiontype=1 speed=30 fusiondivide=18 fusionconverge=21"},
    {"融合训练", "RongheView", "Far3", "JSLMDSlider=0.1",
     "traintype=36 sumtime=600 eyeNMT=1 fusiontype=2 speed=1 fusiondivide=18 fusionconverge=21"},
    {"立体视训练", "LiTiView", "Near", "TargetKindDropdown=随机点 SpeedDropdown=1200''",
     "traintype=41 sumtime=600 sightingmarktype=1 stere=1200"},
    {"后像训练", "AfterimageView", "Left", "TrainKindDropdown=周边注视", "traintype=111 sumtime=600 fusiontype=2"},
    {"后像训练", "AfterimageView", "Right", "TimeDropdown=2 TrainKindDropdown=旁黄斑注视",
     "traintype=112 sumtime=120 eyeNMT=1 fusiontype=1"},
    {"注视训练", "YanDongView", "Param", "TimeDropdown=4 TargetSizeDropdown=0.1", "traintype=121 sumtime=240 ppicsize=10"},
    {"扫视训练", "YanDongView", "Param", "", "traintype=131 sumtime=600"},
    {"跟随训练", "YanDongView", "Param", "TargetSizeDropdown=0.8", "traintype=141 sumtime=600 ppicsize=1"},
    {"镜片阅读训练", "ReadView", "LeftPositive", "DegreeDropdown=+2.5D SignKindDropdown=三个：一行三个E字符 LevelCountDropdown=15个",
     "traintype=211 sumtime=300 ppicsize=2 sightingmarktype=1 lefteyepositive=4"},
    {"镜片阅读训练", "ReadView", "LeftNegative", "DegreeDropdown=-8.5D LevelDegreeDropdown=1.00D",
     "traintype=212 sumtime=300 eyeNMT=1 ppicsize=2 lefteyenegative=16 fusiontype=1 stepspan=1 fusiontraintype=2"},
    {"镜片阅读训练", "ReadView", "RightPositive", "TargetSizeDropdown=0.03(仅限一个E字符) TrainModeDropdown=故事模式",
     "traintype=213 sumtime=300 eyeNMT=2 ppicsize=11 righteyepositive=2 iinhibitionarg=1 fusiontraintype=2"},
    {"镜片阅读训练", "ReadView", "RightNegative", "DegreeDropdown=-3.0D LockGlassDropdown=锁定 LevelCountDropdown=30个",
     "traintype=214 sumtime=300 eyeNMT=3 ppicsize=2 righteyenegative=5 tj_lockglass=1 fusiontraintype=1"},
    // clang-format on
};

// The order of the rows matters: 扫视训练 has no steps and shares YanDongView/Param with the row
// before it, which chose 4 minutes. Its expected 600 therefore also shows that the 240 isn't
// carried over to another kind.
TEST_F(PlanEditor, AddsEachItemWithTheValuesOfItsSection) {
    for (const auto& [kind, group, section, steps, values] : prescriptions) {
        add(kind);
        // A kind can begin with several sections ticked, so each one is set explicitly. A section
        // left on would send a second request, and `ElementsAre` accepts exactly one.
        for (const SceneObject& card : in(group).children())
            card.find<Toggle>(u"Toggle"_s).setOn(card.name() == QLatin1StringView(section));
        fillIn(in(group).find(QString::fromLatin1(section)), steps);
        EXPECT_THAT(confirmed(), ElementsAre("peopleid=7 " + values));
    }
}

TEST_F(PlanEditor, SendsAnUntouchedItemAsItIsStored) {
    // Two items beside the table's: code 42, which has no row there, and a 212 whose ppicsize is 0
    // where the preset is 2. A stored 0 must not turn into the preset.
    std::vector<std::string> items = {"traintype=42 sumtime=600 eyeNMT=1 stere=200",
                                      "traintype=212 sumtime=300 eyeNMT=1 lefteyenegative=13"};
    for (const auto& prescription : prescriptions) items.push_back(prescription.values);
    for (const std::string& values : items) {
        // No step in the table sets sort, so the 5 can only come back if the panel takes it over
        // from the stored item.
        change("peopleid=7 sort=5 " + values);
        EXPECT_THAT(confirmed(), ElementsAre("peopleid=7 sort=5 " + values));
    }
}

TEST_F(PlanEditor, BeginsWithItsPresets) {
    const std::string fusion = " speed=8 fusiondivide=18 fusionconverge=21";
    // Each text starts at the code; the loop puts the patient and the field name in front, so "41
    // sumtime=600 stere=400" becomes "peopleid=7 traintype=41 sumtime=600 stere=400". Kinds with
    // several texts begin with that many sections ticked, and one press sends them in this order.
    const std::pair<const char*, std::vector<std::string>> kinds[] = {
        {"调节训练",
         {"11 sumtime=900 ppicsize=3 lefteyepositive=3 lefteyenegative=1 tj_responsetime=4 npicsize=3"}},
        {"同时视训练", {"21 sumtime=600 tss_alternateflashingtime=2 isFlash=1"}},
        {"融合训练",
         {"31 sumtime=600" + fusion, "32 sumtime=600 fusiontype=1" + fusion,
          "33 sumtime=600 fusiontype=2" + fusion}},
        {"立体视训练", {"41 sumtime=600 stere=400"}},
        {"后像训练", {"111 sumtime=600"}},
        {"镜片阅读训练",
         {"211 sumtime=300 ppicsize=2 lefteyepositive=2 fusiontraintype=2",
          "212 sumtime=300 eyeNMT=1 ppicsize=2 lefteyenegative=2 fusiontype=1 fusiontraintype=2",
          "213 sumtime=300 eyeNMT=2 ppicsize=2 righteyepositive=2 fusiontraintype=2",
          "214 sumtime=300 eyeNMT=3 ppicsize=2 righteyenegative=2 fusiontype=1 fusiontraintype=2"}},
    };
    // Taken by value, because the strings are changed in the loop and the array is const.
    for (auto [kind, items] : kinds) {
        for (std::string& item : items) item.insert(0, "peopleid=7 traintype=");
        add(kind);
        EXPECT_THAT(confirmed(), ElementsAreArray(items));
    }
}

TEST_F(PlanEditor, BringsStoredValuesOntoItsLists) {
    // Times come down to a whole minute within 1 to 20: 90 gives 60, 1500 gives 1200, 30 gives 60.
    // Fusion values are held between the ends of their lists, so 0 and 0 become 1 and 4, and 50
    // becomes 46. Code 11 drops righteyenegative, which belongs to another section, while 13 keeps
    // it. Fields that follow from the code are filled in, such as eyeNMT=2 for 13.
    const std::pair<const char*, const char*> cases[] = {
        {"traintype=121 sumtime=90 ppicsize=12", "traintype=121 sumtime=60 ppicsize=10"},
        {"traintype=131 sumtime=1500", "traintype=131 sumtime=1200"},
        {"traintype=32 sumtime=30 speed=8",
         "traintype=32 sumtime=60 fusiontype=1 speed=8 fusiondivide=1 fusionconverge=4"},
        {"traintype=31 sumtime=60 fusiondivide=18 fusionconverge=50",
         "traintype=31 sumtime=60 fusiondivide=18 fusionconverge=46"},
        {"traintype=11 sumtime=60 righteyenegative=6 picsizetype=1", "traintype=11 sumtime=60"},
        {"traintype=13 sumtime=60 righteyenegative=6",
         "traintype=13 sumtime=60 eyeNMT=2 righteyenegative=6 tj_locksightingmarksize=1 tj_lockglass=1"},
    };
    for (auto [stored, expected] : cases) {
        change(stored);
        EXPECT_THAT(confirmed(), ElementsAre(expected));
    }
    // Code 14 gets no section, so there is nothing to show and confirming sends nothing.
    change("traintype=14");
    EXPECT_FALSE(copy());
    EXPECT_THAT(confirmed(), IsEmpty());
}

// The server takes only what is named as changed.
TEST_F(PlanEditor, ChangesThePlanToWhatItShows) {
    const std::pair<const char*, const char*> cases[] = {
        {"traintype=11 sumtime=60 lefteyenegative=6",
         "traintype=11 sumtime=60 lefteyenegative=6 tj_locksightingmarksize=1 tj_lockglass=1"},
        {"traintype=131 sumtime=1500 ppicsize=12", "traintype=131 sumtime=1200 ppicsize=10"},
        {"traintype=41 sumtime=600 stere=61", "traintype=41 sumtime=600 stere=61"},
    };
    for (auto [stored, expected] : cases) {
        change(std::string("peopleid=7 sort=1 ") + stored);
        // Not `confirmed`, which would give the change up. `planAsLeft` is read while the request
        // has no answer, so it has to show the plan with the change already in it.
        press("ConfirmBt");
        const PlanItem item = itemWith(std::string("peopleid=7 sort=1 ") + expected);
        const PlanItem left = patient->planAsLeft().value(item.traintype)->item();
        // Compared as JSON text, so that a difference in a field that the case doesn't name also
        // fails, and the message shows both items.
        EXPECT_EQ(toJsonText(left).toStdString(), toJsonText(item).toStdString());
        // Drops the unanswered change, which would otherwise still lie over the plan in the next
        // case.
        giveUp();
    }
}

TEST_F(PlanEditor, KeepsTheDisparityThatAnExaminationFound) {
    // The 1200'' is chosen in the section for adding first, to show that it doesn't reach the item
    // that is changed afterwards.
    add("立体视训练");
    fillIn(in("LiTiView"), "Near/SpeedDropdown=1200''");
    change("traintype=41 sumtime=600 stere=61");
    EXPECT_EQ(chosen(copy(), "SpeedDropdown"), "61''");
    fillIn(copy(), "TimeDropdown=5");
    EXPECT_THAT(confirmed(), ElementsAre("traintype=41 sumtime=300 stere=61"));
    // The panel is still open after the request was given up and keeps its 5 minutes, so this
    // request has sumtime=300 too.
    fillIn(copy(), "SpeedDropdown=40''");
    EXPECT_THAT(confirmed(), ElementsAre("traintype=41 sumtime=300 stere=40"));
}

TEST_F(PlanEditor, KeepsAFusionValueThatWasNotMeasured) {
    // 999 is shown as "未测量" and isn't brought down to the end of the list as 50 is. Choosing one
    // of the two values leaves the other at 999.
    change("traintype=31 sumtime=60 fusiondivide=999 fusionconverge=999");
    EXPECT_EQ(chosen(copy(), "FuCouDropdown"), "未测量");
    fillIn(copy(), "DivideDropdown=-40△");
    EXPECT_THAT(confirmed(), ElementsAre("traintype=31 sumtime=60 fusiondivide=40 fusionconverge=999"));
}

TEST_F(PlanEditor, SendsNothingWhenADeviceRunsTheItem) {
    PlanChanges::Instance().isRunning = [](const PlanItem& item) { return item.traintype == 212; };
    change("traintype=212 sumtime=60");
    EXPECT_THAT(confirmed(), IsEmpty());
    EXPECT_THAT(dialog(), HasSubstr("正在训练中"));
    // This kind begins with 211 to 214 ticked. Only 212 is running, yet the other three aren't
    // sent either.
    add("镜片阅读训练");
    EXPECT_THAT(confirmed(), IsEmpty());
}

TEST_F(PlanEditor, KeepsTheLocksOfAStoredMinus350) {
    // 6 stands for -3.50D (2 * 3.5 - 1). It sets both locks to 1 and disables their list, and they
    // stay at 1 after the change to -1.50D, which is sent as 2.
    change("traintype=11 sumtime=60 lefteyenegative=6");
    EXPECT_FALSE(copy().find(u"SyncSizeDropdown"_s).item()->isEnabled());
    fillIn(copy(), "NegativeDropdown=-1.50D");
    EXPECT_THAT(
        confirmed(),
        ElementsAre("traintype=11 sumtime=60 lefteyenegative=2 tj_locksightingmarksize=1 tj_lockglass=1"));
}

TEST_F(PlanEditor, CouplesTheReadingLensAndItsMaximum) {
    change("traintype=214 sumtime=60 righteyenegative=2");
    // A step, then the lens and the maximum expected after it. Each row goes on from the one
    // before. A maximum of -6.00D pulls the lens back from -7.0D to -6.0D, while -8.00D leaves it
    // there. Choosing the -6.0D that is already shown changes nothing, but a move to -3.0D brings
    // the maximum to -6.00D.
    const char* const steps[][3] = {
        {"DegreeDropdown=-7.0D", "-7.0D", "-8.00D"},    {"LevelMaxDropdown=-6.00D", "-6.0D", "-6.00D"},
        {"LevelMaxDropdown=-8.00D", "-6.0D", "-8.00D"}, {"DegreeDropdown=-6.0D", "-6.0D", "-8.00D"},
        {"DegreeDropdown=-3.0D", "-3.0D", "-6.00D"},
    };
    for (auto [step, degree, maximum] : steps) {
        fillIn(copy(), step);
        EXPECT_EQ(chosen(copy(), "DegreeDropdown"), degree) << step;
        EXPECT_EQ(chosen(copy(), "LevelMaxDropdown"), maximum) << step;
    }
}

TEST_F(PlanEditor, AddsOneItemOfSimultaneousVisionAndNothingUnticked) {
    add("同时视训练");
    // Left is ticked from the start. Ticking Right has to untick it, since only 22 is sent; a
    // second click unticks Right as well and leaves nothing to send.
    fillIn(in("TongShiShiView"), "Right/Toggle");
    EXPECT_THAT(confirmed(), ElementsAre(HasSubstr("traintype=22")));
    fillIn(in("TongShiShiView"), "Right/Toggle");
    EXPECT_THAT(confirmed(), IsEmpty());
}

TEST_F(PlanEditor, BringsASectionIntoSightWhenItIsTicked) {
    add("融合训练");
    // Positions are compared below, so the rows need their places before the click that scrolls.
    layOut();
    fillIn(in("RongheView"), "Far3/Toggle");
    QCoreApplication::processEvents();
    EXPECT_TRUE(
        editor().find(u"RongheView"_s).covers(in("RongheView").find(u"Far3/JSLMDSlider"_s).worldPosition()));
    // From the tick box, Tab has to lead to a list of choices.
    in("RongheView").find(u"Far3/Toggle"_s).takeFocus();
    QTest::keyClick(Scene::window(), Qt::Key_Tab);
    EXPECT_EQ(Scene::window()->activeFocusItem()->objectName(), u"TimeDropdown"_s);
}

TEST_F(PlanEditor, RemembersChoicesUntilItIsLeftByItsBackButton) {
    add();
    fillIn(in("TiaoJieView"),
           "Left/PositiveDropdown=+3.0D Left/NegativeDropdown=-6.0D Left/SyncTargetDropdown=锁定负镜镜片");
    sendCommand(PanelEvents::PANEL_ADDPROJECT_CLOSE);
    add();
    // The space after "lefteyenegative=1" matters: without it, the 11 of the -6.0D chosen above
    // would match too. The positive lens is remembered, while the negative one is back at its
    // preset and the lock is gone.
    EXPECT_THAT(confirmed(), ElementsAre(AllOf(HasSubstr("lefteyepositive=5 lefteyenegative=1 "),
                                               Not(HasSubstr("lock")))));
    press("TitleImg/BackBt");
    add();
    // 3 is the preset, so the back button has dropped the 5.
    EXPECT_THAT(confirmed(), ElementsAre(HasSubstr("lefteyepositive=3")));
}

TEST_F(PlanEditor, KeepsWhatWasSetAndFollowsTheRest) {
    change("peopleid=7 sort=1 traintype=11 sumtime=300 lefteyenegative=1");
    fillIn(copy(), "TimeDropdown=7");
    // The server's plan differs in place, time and lens. Only the time was set by hand, so it
    // stays at 7 minutes (420) while the lens follows to 3, shown as -2.0D, and the place to 2.
    told({itemWith("peopleid=7 sort=2 traintype=11 sumtime=600 lefteyenegative=3")});
    EXPECT_EQ(chosen(copy(), "NegativeDropdown"), "-2.0D");
    EXPECT_THAT(confirmed(), ElementsAre("peopleid=7 sort=2 traintype=11 sumtime=420 lefteyenegative=3"));
}

TEST_F(PlanEditor, WaitsForItsOwnAnswersAndClosesWhenTheyAreRead) {
    add();
    // Left is ticked already, so the press sends two requests, 11 and 12.
    fillIn(in("TiaoJieView"), "Right/Toggle");
    press("ConfirmBt");
    EXPECT_TRUE(editor().find(u"Saving"_s).activeSelf());
    // Patient 8 has no request waiting, so this goes out with index 0. It enters that patient's
    // plan but counts as no answer for this panel.
    stored(itemWith("peopleid=8 traintype=12"));
    EXPECT_TRUE(other->GetTrainPlanByType(12));
    EXPECT_FALSE(dialogIsOpen());

    // With this code, item 11 stays out of the plan. The dialog still waits, because 12 has no
    // answer yet.
    stored(planItem(11), 0x0081);
    EXPECT_FALSE(patient->GetTrainPlanByType(11));
    EXPECT_FALSE(dialogIsOpen());
    stored(planItem(12));
    EXPECT_EQ(dialogText(), "训练项目添加成功!!");
    tick();
    EXPECT_FALSE(editor().find(u"Saving"_s).activeSelf()) << "it is stored, though not read yet";
    EXPECT_TRUE(isOpen());
    pressInDialog("group/SureButton");
    EXPECT_FALSE(isOpen());

    change("peopleid=7 traintype=11 sumtime=60");
    press("ConfirmBt");
    // No answer has come, yet the sign of saving goes away. The request still counts as
    // unanswered, so `stored` finds its index and the late answer is told.
    tick(11, 1);
    EXPECT_FALSE(editor().find(u"Saving"_s).activeSelf());
    stored(planItem(11));
    EXPECT_EQ(dialogText(), "训练项目修改成功!!");
}

TEST_F(PlanEditor, StaysWhenALateAnswerIsToldInTheNextOne) {
    add();
    press("ConfirmBt");
    press("TitleImg/BackBt");
    add();
    // Answers the request of the first visit; the second has sent nothing. The title has the
    // patient's name, and closing the dialog must not close the panel that was opened since.
    stored(planItem(11));
    EXPECT_EQ(dialogTitle(), "提示 周雨桐");
    pressInDialog("group/SureButton");
    EXPECT_TRUE(isOpen());
}

}  // namespace
