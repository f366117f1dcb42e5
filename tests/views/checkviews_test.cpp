/*
 * Opens the check views one after another, feeds them the device's reports as JSON, and compares
 * pictures, places and texts with what is expected, and presses with the messages sent. sent()
 * hands over what has gathered and empties it, so a test calls it once before a press to drop what
 * opening caused. Several tests guard one rule from different sides: an answer belongs to the
 * picture, eye or question it was given to, and a late yes, a second click or an unreachable
 * device must not turn it into an answer to something else.
 */
#include "views/checks.h"
#include "views/optotypes.h"

namespace {

struct CheckViews : CheckViewTest {
    // Gives the dot texture in full but just the file name of the arrow texture, the part after
    // the last slash.
    static std::string dotsAt(const char* path) {
        return (at(path).property("subTex").toString() + u' ' +
                at(path).property("arrowTex").toString().section(u'/', -1))
            .toStdString();
    }
};

TEST_F(CheckViews, ButtonsSendWhatTheyStandFor) {
    struct Row {
        quint32 type;
        const char *state, *button, *message;
        bool clicks = true;
        const char* question = "";
    };
    const char *skippable = R"({"IsSkip":1})", *skips = "是否确定跳过该项检查？", *blind = "是否确定看不清？";
    const char *es = R"({"mIsStet":true})", *titmus = R"({"IsSelectDiffculty":true,"CurLevel":1})";
    // Each row names a check, a report, a button and the message it must cause. On the four dots
    // one toggle sends different numbers as the steps go on: FiveToggle sends 2 at step 0, 4 at
    // step 1 and 1 at step 2.
    QList<Row> rows = {
        {NEAR_VISION_CHECK, "{}", "bt/kanbuqing", "25006 3", true, blind},
        {NEAR_VISION_CHECK, "{}", "bt/reset", "25042", false},
        {NRA_CHECK, "{}", "UpButton", "25033 1"},
        {PRA_CHECK, "{}", "DownButton", "25033 0"},
        {BCC_CHECK, "{}", "colBtn", "25033 0"},
        {BCC_CHECK, "{}", "rowBtn", "25033 1"},
        {BCC_CHECK, "{}", "sameBtn", "25033 2"},
        {ADJUST_CHECK, R"({"CurPositive":true})", "bt/kanbuqing", "25033 0"},
        {ADJUST_CHECK, R"({"CurPositive":false})", "bt/kanbuqing", "25033 1"},
        {AMP_CHECK, "{}", "bt/kanbuqing", "25006 3", true, blind},
        {AMP_CHECK, "{}", "bt/TwoPicBtn", "25033 999", false, "是否确定重影？"},
        {SIMULTANEOUSVISION_CHECK, R"({"Step":0})", "DownItem/Toggles/TwoToggle", "25012 3", false},
        {SIMULTANEOUSVISION_CHECK, R"({"Step":0})", "DownItem/Toggles/ThreeToggle", "25012 4", false},
        {SIMULTANEOUSVISION_CHECK, R"({"Step":0})", "DownItem/Toggles/FourToggle", "25012 1", false},
        {SIMULTANEOUSVISION_CHECK, R"({"Step":0})", "DownItem/Toggles/FiveToggle", "25012 2", false},
        {SIMULTANEOUSVISION_CHECK, R"({"Step":1})", "DownItem/Toggles/TwoToggle", "25012 1", false},
        {SIMULTANEOUSVISION_CHECK, R"({"Step":1})", "DownItem/Toggles/ThreeToggle", "25012 2", false},
        {SIMULTANEOUSVISION_CHECK, R"({"Step":1})", "DownItem/Toggles/FourToggle", "25012 3", false},
        {SIMULTANEOUSVISION_CHECK, R"({"Step":1})", "DownItem/Toggles/FiveToggle", "25012 4", false},
        {SIMULTANEOUSVISION_CHECK, R"({"Step":2})", "DownItem/Toggles/FiveToggle", "25012 1", false},
        {EYE_POS_CHECK, "{}", "bt/confirm", "25025"},
        {ACA_CHECK, "{}", "bt/sure", "25025; 25012 3"},
        {ACA_CHECK, skippable, "bt/SkipButton", "25033 999", false, skips},
        {STEREO_CHECK, es, "bt/endBtn", "25026"},
        {STEREO_CHECK, "{}", "Answer/one", "25033 1"},
        {STEREO_CHECK, "{}", "Answer/two", "25033 2"},
        {STEREO_CHECK, "{}", "Answer/three", "25033 3"},
        {STEREO_CHECK, "{}", "Answer/four", "25033 4"},
        {STEREO_CHECK, "{}", "Answer/NoClear", "25033 5"},
        {TITMUSCHECK, titmus, "bt/kanbuqing", "25006 3", true, blind},
    };
    for (quint32 type : {ADJUST_CHECK_PRE, NEAR_VISION_CHECK, ADJUST_CHECK, AMP_CHECK, EYE_POS_CHECK,
                         ACA_CHECK, STEREO_CHECK, TITMUSCHECK}) {
        // These two checks take directions only in the right mode, so they get a report that
        // brings them there; for the others an empty one is enough.
        const char* state = type == STEREO_CHECK ? es : type == TITMUSCHECK ? titmus : "{}";
        rows += {{type, state, "bt/dir/up", "25012 3"},
                 {type, state, "bt/dir/down", "25012 4"},
                 {type, state, "bt/dir/left", "25012 1"},
                 {type, state, "bt/dir/right", "25012 2"}};
    }
    for (quint32 type : {EYE_POS_CHECK, STEREO_CHECK, POLYACID_SENSITIVITY_CHECK, TITMUSCHECK})
        rows += Row{type, skippable, "SkipButton", "25033 999", false, skips};

    // None of them waits for a paused device.
    for (DEVICE_STATE state : {DEVICE_STATE::GAME_PLAYING, DEVICE_STATE::GAME_PAUSE}) {
        for (const Row& row : rows) {
            SCOPED_TRACE(format(u"{0} {1} {2}", row.type, row.button, state).toStdString());
            open(row.type);
            report(row.state);
            device->State = state;
            sent();
            sounds = 0;
            press(row.button);
            // clicks counts as 0 or 1 here, so a button with a click must sound exactly once, and
            // the others not at all.
            EXPECT_EQ(sounds, row.clicks);
            EXPECT_EQ(dialogText(), row.question);
            // No must send nothing and leave the button usable, so it is pressed again before the
            // yes.
            if (dialogIsOpen()) {
                sayNo();
                EXPECT_EQ(sent(), "");
                press(row.button);
                sayYes();
            }
            // Looked at before sent() is called, since that takes away what has gathered.
            // static_pointer_cast checks nothing at run time, so the requests here have to be
            // BluetoothRequests.
            for (const auto& request : requests)
                EXPECT_TRUE(std::static_pointer_cast<BluetoothRequest>(request)->isForNow);
            EXPECT_EQ(sent(), row.message);
        }
    }
    EXPECT_EQ(complaints(), "");
}

TEST_F(CheckViews, TakeNoLateYesForTheNextEyeOrLevel) {
    open(NEAR_VISION_CHECK);
    press("bt/kanbuqing");
    // The question was asked about the eye before. The change needs no report to count, so the eye
    // has to be compared again when the yes comes.
    device->SysOtherInfo = u"2"_s;  // the patient's own answers have led on
    sayYes();
    EXPECT_EQ(sent(), "");

    open(TITMUSCHECK);
    report(R"({"IsSelectDiffculty":true,"CurLevel":1})");
    press("bt/kanbuqing");
    report(R"({"IsSelectDiffculty":true,"CurLevel":2})");
    sayYes();
    EXPECT_EQ(sent(), "");
}

TEST_F(CheckViews, TakeNoSecondAnswerToAPictureThatStandsStill) {
    open(NEAR_VISION_CHECK);
    // With the device out of earshot neither a direction nor a confirmed "cannot see" is sent, but
    // spreadBt, which only concerns the tablet, still opens its popup.
    netLink.isOutOfEarshot = [](const QString& mac) { return mac == usualMac; };
    press("bt/dir/up");
    press("bt/kanbuqing");
    sayYes();
    EXPECT_EQ(sent(), "");
    press("spreadBt");
    EXPECT_TRUE(popup());

    sendCommand(PanelEvents::PANEL_GAMEITEM_CLOSE);
    netLink.isOutOfEarshot = [](const QString&) { return false; };
    // The press refused before has not used up the picture's one answer: the same button works
    // once the device can be reached.
    press("bt/dir/up");
    EXPECT_EQ(sent(), "25012 3");
}

TEST_F(CheckViews, OfferToSkipOnlyWhenTheDeviceSaysSo) {
    open(TITMUSCHECK);
    EXPECT_FALSE(shows("SkipButton"));
    report(R"({"IsSkip":1})");
    EXPECT_TRUE(shows("SkipButton"));
    // Only 1 offers the skip; 2 takes the button away again, so the value must not be read as a
    // plain yes or no.
    report(R"({"IsSkip":2})");
    EXPECT_FALSE(shows("SkipButton"));
}

TEST_F(CheckViews, ShowOneOptotypeWithItsLens) {
    open(ADJUST_CHECK_PRE);
    EXPECT_FALSE(shows("ESign"));
    // Directions count from 1 and are not in the order of the turns. The 9 is outside the range
    // and leaves the sign upright instead of failing.
    for (auto [direction, turn] : {std::pair{1, 180}, {2, 0}, {3, 90}, {4, 270}, {9, 0}}) {
        report(format(uR"({"CurESignDir":{0},"CurESignSpriteIndex":6})", direction).toUtf8());
        EXPECT_EQ(at("ESign").turn(), turn);
    }
    report(R"({"CurESignDir":3,"CurESignSpriteIndex":11,"CurPositive":true})");
    EXPECT_EQ(pictureAt("ESign"), "Texture/Common/E/0_25");
    EXPECT_EQ(pictureAt("PositiveSign"), "Texture/Common/zhengjing");
    savePicture(u"2000-guide"_s);

    device->SysOtherInfo = u"0"_s;
    open(ADJUST_CHECK);
    // A report without CurPositive counts as the negative lens, in the picture as well as in the
    // button's text.
    report(R"({"CurESignDir":1,"CurESignSpriteIndex":0})");
    EXPECT_EQ(pictureAt("ESign"), "Texture/Common/E/0_1");
    EXPECT_EQ(pictureAt("PositiveSign"), "Texture/Common/fujing");
    EXPECT_EQ(textAt("bt/kanbuqing/Text"), "负镜看不清");
    EXPECT_EQ(textAt("TitleText"), "调节灵敏度(Flipper) 左眼");
    savePicture(u"2005-facility"_s);

    open(AMP_CHECK);
    // The button stays hidden until the device has reported for the first time.
    EXPECT_FALSE(shows("bt/kanbuqing"));
    report(R"({"CurESignDir":4})");
    EXPECT_EQ(at("e").turn(), 270);
    savePicture(u"2006-amplitude"_s);

    open(BCC_CHECK);
    savePicture(u"2003-response"_s);
    EXPECT_EQ(complaints(), "");
}

TEST_F(CheckViews, LoadEachPictureOnce) {
    // Static, so that the lambda in the static table can count without a capture.
    static int loads = 0;
    static const Drawing counted[] = {{"Texture/Common/E/side_(..)", [](const QStringList& parts) -> Drawn {
                                           ++loads;
                                           return {{parts[0].toDouble(), parts[0].toDouble()}, u"<g/>"_s};
                                       }}};
    addDrawings(counted);
    open(ADJUST_CHECK_PRE);
    // Switches between two pictures six times and ends on the second, i = 5 giving side_40, hence
    // the size of 40. Two loads for six calls show that a picture seen before is used again.
    for (int i = 0; i < 6; ++i) showE(at<Image>("ESign"), {u"side_20"_s, u"side_40"_s}, i % 2, 0);
    EXPECT_EQ(at("ESign").size(), QSizeF(40, 40));
    EXPECT_EQ(loads, 2);
}

TEST_F(CheckViews, ShowRowsOfOptotypes) {
    // The same 0 means the right eye in this title and the left eye in that of ADJUST_CHECK, so
    // one reading cannot serve both checks.
    device->SysOtherInfo = u"0"_s;
    open(NEAR_VISION_CHECK);
    EXPECT_FALSE(shows("E"));
    report(R"({"curIndex":0,"curAnswerE":4,"dirs":[0,1,2,3,0]})");
    EXPECT_TRUE(shows("E/e0") && shows("E/e4"));
    // In these rows a direction is a number of quarter turns from 0, so 3 gives 270, unlike
    // CurESignDir, where 4 does.
    EXPECT_EQ(at("E/e3").turn(), 270);
    EXPECT_EQ(textAt("TitleText"), "近视力检查 右眼");
    savePicture(u"2001-acuity-finest"_s);
    report(R"({"curIndex":7,"curAnswerE":2,"dirs":[0,3,2,1,0]})");
    EXPECT_FALSE(shows("E/e0") || shows("E/e4"));
    savePicture(u"2001-acuity"_s);
    // A list shorter than the row changes only the signs it covers. e1 takes the new 1 and turns
    // to 90, while e2 keeps the 2 of the report before and stays at 180. The hand needs a definite
    // place even for an answer of -3.
    report(R"({"curIndex":12,"curAnswerE":-3,"dirs":[0,1]})");
    EXPECT_EQ(textAt("SizeText"), "视标大小：0.25");
    EXPECT_EQ(at("handImg").position(), QPointF(-22, -74));
    EXPECT_EQ(at("E/e1").turn(), 90);
    EXPECT_EQ(at("E/e2").turn(), 180);

    open(NRA_CHECK);
    report(R"({"dirs":[2,0,3]})");
    savePicture(u"2002-relative"_s);
    // Again just the first sign changes; the third keeps its 270 from the 3 reported before.
    report(R"({"dirs":[1]})");
    EXPECT_EQ(at("ESign").turn(), 90);
    EXPECT_EQ(at("ESign (2)").turn(), 270);
    EXPECT_EQ(pictureAt("ESign (1)"), "Texture/Common/E/0_1");
    EXPECT_EQ(complaints(), "");
}

TEST_F(CheckViews, FollowTheLineThroughItsGroups) {
    // Cuts off the first 19 characters, the folder, and leaves names such as red_point. substr
    // throws if the path is shorter than that.
    auto group = [] { return pictureAt("point").substr(19) + ' ' + pictureAt("line").substr(19); };
    open(EYE_POS_CHECK);
    EXPECT_EQ(sent(), "25024");
    report(R"({"IsFar":0,"IsSkip":1})");
    receive(cmd_resp_bt_eye_pos, R"({"CheckCount":2,"PosX":-120})");
    // Meant for another device: neither its count nor its place may reach this view.
    receive(cmd_resp_bt_eye_pos, R"({"Mac":"another","CheckCount":9,"PosX":50})");
    EXPECT_EQ(textAt("titleTx"), "近眼位(pn)");
    EXPECT_EQ(group(), "red_point blue_line");
    EXPECT_EQ(xOf("line"), -120);
    savePicture(u"2008-position"_s);
    device->State = DEVICE_STATE::GAME_PAUSE;
    // While the device is paused the press leaves the colours as they are. Once it plays, the
    // colours change at the press itself, before the device reports a new count.
    press("bt/confirm");
    EXPECT_EQ(group(), "red_point blue_line");
    device->State = DEVICE_STATE::GAME_PLAYING;
    press("bt/confirm");
    EXPECT_EQ(group(), "blue_point red_line");
    report(R"({"IsFar":2,"IsSkip":1})");
    receive(cmd_resp_bt_eye_pos, R"({"CheckCount":9,"PosY":90})");
    EXPECT_EQ(at("line").turn(), 90);
    savePicture(u"2008-position-far-vertical"_s);
    // PosX is left out here, and the line stands at 0 across instead of keeping an older value.
    receive(cmd_resp_bt_eye_pos, R"({"CheckCount":12,"PosY":30})");
    EXPECT_EQ(group(), "blue_point red_line");
    EXPECT_EQ(at("line").position(), QPointF(0, 30));

    open(ACA_CHECK);
    receive(cmd_resp_bt_eye_pos, R"({"CheckCount":4,"PosX":90})");
    savePicture(u"2009-aca"_s);
    receive(cmd_resp_bt_eye_pos, R"({"CheckCount":6})");
    EXPECT_EQ(group(), "blue_point red_line");
    EXPECT_EQ(at("line").turn(), 0);
    EXPECT_EQ(complaints(), "");
}

TEST_F(CheckViews, TakeOneAnswerToEachQuestionOnTheFourDots) {
    const char* five = "DownItem/Toggles/FiveToggle";
    open(SIMULTANEOUSVISION_CHECK);
    report(R"({"Step":0})");
    // The second press answers a question already answered, so one message goes out.
    press(five);
    press(five);
    EXPECT_EQ(sent(), "25012 2");
    savePicture(u"2007-worth"_s);
    // A pause and the return from it open the question again, so the same toggle may send a second
    // time.
    for (DEVICE_STATE state : {DEVICE_STATE::GAME_PAUSE, DEVICE_STATE::GAME_PLAYING}) {
        device->State = state;
        tick();
    }
    press(five);
    EXPECT_EQ(sent(), "25012 2");
    // An answer that cannot reach the device must not stay on the screen: after the tick the
    // toggle chosen before is on again.
    netLink.isOutOfEarshot = [](const QString&) { return true; };
    press("DownItem/Toggles/TwoToggle");
    tick();
    EXPECT_TRUE(at<Toggle>(five).isOn());
    report(R"({"Step":1})");
    savePicture(u"2007-worth-where"_s);
    // A new step clears the choice and gives the toggle a new label, and doing so must not send
    // anything by itself.
    report(R"({"Step":2})");
    EXPECT_FALSE(at<Toggle>(five).isOn());
    EXPECT_EQ(textAt("Label", at(five)), "蓝灯在红灯下方(向下)");
    EXPECT_EQ(sent(), "");
}

// Some click twice by habit, and mean what they saw.
TEST_F(CheckViews, TakeNoSecondClickForTheNextEyePositionOrQuestion) {
    struct Row {
        quint32 type;
        const char *state, *button, *message;
        // What happens between the two clicks: the device leads on, repeats itself or says
        // nothing. In each of these cases the second click must be lost.
        std::function<void()> leadOn;
    };
    const Row rows[] = {
        {ADJUST_CHECK, "{}", "bt/dir/up", "25012 3",
         [this] {
             device->SysOtherInfo = u"1"_s;
             report("{}");
         }},
        {SIMULTANEOUSVISION_CHECK, R"({"Step":0})", "DownItem/Toggles/FiveToggle", "25012 2",
         [this] { report(R"({"Step":1})"); }},
        {EYE_POS_CHECK, "{}", "bt/confirm", "25025", [] {}},
        // The device may be slow to tell, or repeat what it showed before.
        {SIMULTANEOUSVISION_CHECK, R"({"Step":0})", "DownItem/Toggles/FiveToggle", "25012 2",
         [this] { report(R"({"Step":0})"); }},
        {ADJUST_CHECK, "{}", "bt/kanbuqing", "25033 1", [] {}},
        {NRA_CHECK, "{}", "UpButton", "25033 1", [] {}},
        {NRA_CHECK, "{}", "DownButton", "25033 0", [] {}},
        {BCC_CHECK, "{}", "rowBtn", "25033 1", [] {}},
        {EYE_POS_CHECK, "{}", "bt/dir/up", "25012 3", [] {}},
        {EYE_POS_CHECK, "{}", "bt/confirm", "25025",
         [this] { receive(cmd_resp_bt_eye_pos, R"({"CheckCount":0})"); }},
        {TITMUSCHECK, R"({"IsSelectDiffculty":true,"CurLevel":1})", "bt/dir/up", "25012 3", [] {}},
        {TITMUSCHECK, R"({"IsSelectDiffculty":true,"CurLevel":2})", "bt/dir/up", "25012 3", [] {}},
        {TITMUSCHECK, R"({"IsSelectDiffculty":true,"CurLevel":3})", "bt/dir/up", "25012 3", [] {}},
        {STEREO_CHECK, R"({"mIsStet":true})", "bt/dir/up", "25012 3", [] {}},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(row.button);
        // Set anew for each row, because the first one moves on to the other eye.
        device->SysOtherInfo = u"0"_s;
        open(row.type);
        report(row.state);
        layOut();
        // The place is taken before the first tap, so the second lands on the same spot whatever
        // the view shows there by then.
        const QPoint place = middleOf(at(row.button));
        sent();
        tapAt(place, false);
        EXPECT_EQ(sent(), row.message);
        row.leadOn();
        tapAt(place);
        EXPECT_EQ(sent(), "");
    }
}

// But the patient may answer as quickly as he likes.
TEST_F(CheckViews, TakeEachQuickAnswerToTheSameEye) {
    open(ADJUST_CHECK);
    layOut();
    const QPoint up = middleOf(at("bt/dir/up"));
    // Each report brings another direction and so a new picture for the same eye, which may be
    // answered at once; that is what sets these taps apart from the double clicks above.
    for (int direction : {1, 2, 3}) {
        report(format(uR"({"CurESignDir":{0}})", direction).toUtf8());
        tapAt(up);
    }
    EXPECT_EQ(sent(), "25012 3; 25012 3; 25012 3");
}

TEST_F(CheckViews, KeepTheFirstModeOfRandomDots) {
    open(STEREO_CHECK);
    report(R"({"mIsStet":false,"CurESignDir":4})");
    savePicture(u"2011-dots-shape"_s);
    // The first report after opening has settled the mode as shapes, so mIsStet no longer turns
    // the view to the E signs. Only the red half is shifted, by -0.02 for an offset of 15.
    report(R"({"mIsStet":true,"CurESignDir":3,"Offset":15})");
    report(R"({"mIsStet":true,"CurESignDir":0,"Offset":15})");
    EXPECT_TRUE(shows("Answer") && !shows("bt"));
    EXPECT_EQ(dotsAt("ImageRed"), "Texture/Stereo/RandomPoint/fangkuai_red fangkuai");
    EXPECT_DOUBLE_EQ(at("ImageRed").property("offset").toDouble(), -0.02);
    EXPECT_EQ(at("ImageBlue").property("offset").toDouble(), 0);

    // Opening again forgets the mode, and this time the first report chooses the E signs.
    open(STEREO_CHECK);
    report(R"({"mIsStet":true,"CurESignDir":3,"Offset":15,"IsSkip":1})");
    EXPECT_EQ(dotsAt("ImageBlue"), "Texture/Stereo/CheckStereoRandomPoint/E3_blue E3_black");
    savePicture(u"2011-dots"_s);
    press("bt/endBtn");
    press("bt/endBtn");
    EXPECT_EQ(sent(), "25026");
    EXPECT_EQ(complaints(), "");
}

TEST_F(CheckViews, PlaceTheHalvesOfVergenceFacility) {
    open(POLYACID_SENSITIVITY_CHECK);
    report(R"({"IsGragy":true,"IsSeparateState":true,"CurESignDir":3})");
    EXPECT_TRUE(shows("bg") && !shows("bg2"));
    EXPECT_EQ(xOf("bg/ImageRed"), -108);
    EXPECT_EQ(xOf("bg/ImageBlue"), 108);
    EXPECT_EQ(at("bg/ImageBlue/EBlue").turn(), 90);
    savePicture(u"2012-vergence"_s);
    // IsGragy picks the background and IsSeparateState the places. Apart, red stands at -108;
    // together it crosses to the other side and twice as far out, to 216.
    report(R"({"IsGragy":false,"IsSeparateState":false,"CurESignDir":1})");
    EXPECT_TRUE(!shows("bg") && shows("bg2"));
    EXPECT_EQ(xOf("bg2/ImageRed"), 216);
    EXPECT_EQ(dotsAt("bg2/ImageRed"), "Texture/Sensitivity/RandomPoint/E1_red E1_black");
    savePicture(u"2012-vergence-dots"_s);
    EXPECT_EQ(complaints(), "");
}

TEST_F(CheckViews, ShowTheLevelsOfTitmus) {
    auto level = [this](const char* state) {
        report(format(uR"({"IsSelectDiffculty":true,{0}})", state).toUtf8());
    };
    open(TITMUSCHECK);
    // Without IsSelectDiffculty the level alone shows nothing, which is why level() below puts it
    // into every report.
    report(R"({"CurLevel":1})");
    EXPECT_FALSE(shows("bt") || shows("Level1"));
    level(R"("CurLevel":1)");
    savePicture(u"2013-titmus-1"_s);

    level(R"("CurLevel":2,"ArrayRans":[4,3,2,1,0],"RanNum":1,"TwoLevelNum":2,"MoveNum":4)");
    savePicture(u"2013-titmus-2"_s);
    // ArrayRans names the animal at each place, 5 the squirrel and 0 the cat, and RanNum the place
    // that stands out: the blue half of place 1 is shifted by -4, while place 2 stays at 0.
    level(R"("CurLevel":2,"ArrayRans":[5,0],"RanNum":1,"TwoLevelNum":0,"MoveNum":7)");
    EXPECT_EQ(pictureAt("Level2/animal/0/blue"), "Texture/Titmus/squirrel_blue");
    EXPECT_EQ(pictureAt("Level2/animal/1/red"), "Texture/Titmus/cat_red");
    EXPECT_EQ(xOf("Level2/animal/1/blue"), -4);
    EXPECT_EQ(xOf("Level2/animal/2/red"), 0);
    EXPECT_EQ(at("Level2/kuang").position(), QPointF(330, -181));

    level(R"("CurLevel":3,"ThreeNum":1,"ThreeRanNum":2)");
    savePicture(u"2013-titmus-3"_s);
    level(R"("CurLevel":3,"ThreeNum":10,"ThreeRanNum":2)");
    EXPECT_EQ(xOf("Level3/cube/right1/red"), 13);
    // ThreeRanNum picks the shifted cube, with 2 for the right and 4 for the lower one, as the
    // direction buttons count. The right cube shifted by the report before has to go back to 0.
    level(R"("CurLevel":3,"ThreeNum":9,"ThreeRanNum":4)");
    EXPECT_EQ(xOf("Level3/cube/right1/red"), 0);
    // A calculated fraction, so it is compared with a small tolerance where whole pixels are
    // compared exactly.
    EXPECT_NEAR(xOf("Level3/cube/down1/blue"), -0.65, 1e-9);
    EXPECT_EQ(complaints(), "");
}

}  // namespace
