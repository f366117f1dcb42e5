/*
 * Checks what the live views of four kinds of training draw from a device's messages, and what
 * their buttons send back. The fixture plays the device: parameters come from runsWith or lenses,
 * the live state from report, and the cube game's layout from tell. A test opens a view, feeds it
 * messages, lets frames pass by hand, and then reads widgets by their paths. The views remember
 * earlier messages, so the order of the reports is part of many expectations. Whether the device
 * is paused is written straight into it.
 */
#include "core/overlays/loadingpanel.h"
#include "device/messages/control.h"
#include "device/records/trainingparams.h"
#include "patients/gametypes.h"
#include "patients/lenses.h"
#include "platform/pictures.h"
#include "support/liveviews.h"
#include "trainings/pictures/figures.h"
#include "trainings/pictures/gamepictures.h"
#include "trainings/trainingviews.h"

using testing::HasSubstr;
using Type = GAME_TYPE_ENUM;
using Id = TRAINING_GAME_ID;

namespace {

// Each test starts with a training of code 12 and with parameters for the adjusting games, so it
// needs to set these only where it wants others. The loading screen is added because the cube game
// covers the tablet with it while it waits.
struct OptotypeViews : LiveViewTest {
    OptotypeViews() : LiveViewTest({&LoadingScreen}) {
        declareTrainingViews();
        trains(12);
        lenses(1);
    }

    void trains(quint32 code) const {
        Model_cmd_peopletrainchange_suc item;
        item.traintype = code;
        item.sumtime = 252;
        patient->CurTrain = trainKind(code)->make(item);
    }

    // Left +1.00 and -1.50, right +1.50 and -2.00.
    void lenses(int eye) {
        // The parameters hold what the lens table gives for a text, not the text itself, so each
        // lens is looked up first.
        auto word = [](const char* lens) {
            return SubGameConfig::GetGlassIndexInt(QString::fromLatin1(lens));
        };
        runsWith(Type::ADJUST,
                 format(uR"({"EyeNMT":{0},"LefteyePositive":{1},"LefteyeNegative":{2},"RighteyePositive":{3},
                             "RighteyeNegative":{4},"PSightingMarkSize":4,"NSightingMarkSize":5})",
                        eye, word("+1.00"), word("-1.50"), word("+1.50"), word("-2.0"))
                     .toUtf8());
    }

    // Goes through the Bluetooth notifier and leaves the live state of the device alone, unlike
    // report().
    void tell(const QString& otherInfo) {
        Model_cmd_resp_bt_sys_b_other_info message;
        message.Mac = device->Mac;
        message.OtherInfo = otherInfo;
        Bluetooth_Event::sNotifier.DispatchCmd(Bluetooth_Event::BLUETOOTH_RECEIVE_B_OTHER_INFO, message);
    }

    // An optotype as its size and its turn: "0_6 90"; "-" when it can't be seen.
    static std::string sign(const Image& e) {
        // The size is the last part of the picture's path and the turn is rounded to whole
        // degrees. In these tests direction 1 gives 180, 3 gives 90 and 4 gives 270.
        if (!e.activeInHierarchy() || e.picture().isEmpty()) return "-";
        return format(u"{0} {1}", e.picture().section(u'/', -1), qRound(e.turn())).toStdString();
    }
    static std::string sign(const char* path) { return sign(at<Image>(path)); }

    static std::string value(const char* name) {
        return textAt(format(u"BasePanel/DownGray/{0}/CorrectCount", name).toUtf8());
    }

    // Lists the bombs of one group in their order. An answered one stays in the list as "-", so
    // places can be compared.
    static std::string bombs(const char* rank) {
        std::string all;
        for (const SceneObject& bomb : at(rank).find(u"BombsBox"_s).children())
            if (auto e = bomb.find<Image>(u"ESign"_s)) all += (all.empty() ? "" : ", ") + sign(e);
        return all;
    }

    // The bottom row, by the first letters of the colours: "rr.r".
    static std::string landed() {
        // A hidden cube counts as a dot, so the length of the text is the number of columns. It is
        // empty as long as no row has been laid.
        std::string row;
        for (const SceneObject& cube : at("mDownParent").children())
            row += cube.activeInHierarchy()
                       ? cube.find<Image>(u"Cube_1"_s).picture().section(u'/', -1)[0].toLatin1()
                       : '.';
        return row;
    }

    static bool isBlocked() { return Scene::find(u"Canvas/LoadingPanel"_s).activeInHierarchy(); }
    // Frames of a hundredth of a second: pass(0.32) is 32 of them. Animations advance only by
    // these frames, so the results don't depend on the speed of the machine.
    static void pass(double seconds) { tick(qRound(seconds * 100), 0.01); }
};

}  // namespace

// Goes through the views twice each, playing and paused, and presses each listed button. Then the
// spread button must open the popup.
TEST_F(OptotypeViews, ButtonsAnswerForThePatient) {
    // `clicks` tells whether the press makes a sound, `isHeld` whether the button does nothing
    // during a pause.
    struct Press {
        const char *path, *sends;
        bool clicks, isHeld;
    };
    const QList<Press> overlay = {{"BasePanel/AllBtn/UpButton", "25012 3", false, true},
                                  {"BasePanel/AllBtn/DownButton", "25012 4", false, true},
                                  {"BasePanel/AllBtn/LeftButton", "25012 1", false, true},
                                  {"BasePanel/AllBtn/RightButton", "25012 2", false, true}};
    struct View {
        quint32 type, id;
        const char* spread;
        QList<Press> buttons;
    };
    QList<View> views = {
        {Type::AFTERIMAGE_TRAIN, 0, "spreadBt", {}},
        {Type::WATCH_TRAIN,
         0,
         "spreadBt",
         {{"DirBt/Up", "25012 3", true, false},
          {"DirBt/under", "25012 4", true, false},
          {"DirBt/left", "25012 1", true, false},
          {"DirBt/right", "25012 2", true, false}}},
        {Type::SCAN_TRAIN,
         0,
         "spreadBt",
         {{"AllBtn/UpButton", "25012 3", true, true},
          {"AllBtn/DownButton", "25012 4", true, true},
          {"AllBtn/LeftButton", "25012 1", true, true},
          {"AllBtn/RightButton", "25012 2", true, true},
          {"AllBtn/NoClear", "25033 5", false, true}}},
    };
    for (quint32 id : {0, 1, 2, 3, 4, 6, 7, 8, 9}) views += {Type::ADJUST, id, "BasePanel/SpreadBt", overlay};

    for (const View& view : views) {
        open(view.type, view.id);
        // press() clicks at a place in the window, so a loading panel left open would catch the
        // click.
        sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
        for (bool isPaused : {false, true}) {
            device->State = isPaused ? DEVICE_STATE::GAME_PAUSE : DEVICE_STATE::GAME_PLAYING;
            for (const Press& button : view.buttons) {
                SCOPED_TRACE(format(u"{0}/{1} {2} paused: {3}", view.type, view.id, button.path, isPaused)
                                 .toStdString());
                // In a pause the buttons of WATCH_TRAIN still work, while the held ones neither
                // send nor sound.
                bool works = !isPaused || !button.isHeld;
                sounds = 0;
                press(button.path);
                // sent() empties its list, so each button answers for its own message alone.
                EXPECT_EQ(sent(), works ? button.sends : "");
                EXPECT_EQ(sounds, works && button.clicks);
            }
        }
        // The device is still paused here, so the popup must open in a pause too. It is closed
        // again before the next view opens.
        press(view.spread);
        EXPECT_TRUE(popup().activeInHierarchy()) << view.type << '/' << view.id;
        sendCommand(PanelEvents::PANEL_GAMEITEM_CLOSE);
    }
    EXPECT_EQ(complaints(), "");
}

TEST_F(OptotypeViews, TheOverlayHasTheStartAndWhatIsNow) {
    // The view opens with both eyes, and this remains its start. The change to eye 0 further down
    // must not alter it: StartPositive still reads "L:1.00 R:1.50".
    lenses(2);
    open(Type::ADJUST, Id::RINGTOSS);
    report("{}");
    // With no answers at all the rate is 0.0 and nothing is divided by zero.
    EXPECT_EQ(value("CorrectRate"), "0.0");
    EXPECT_EQ(pictureAt("BasePanel/PositiveSign"), "Texture/Common/fujing");

    lenses(0);
    report(R"({"CorrectNumber":4,"PosCorrectNumber":3,"NegCorrectNumber":1,"WrongNumber":2,"NegWrongNumber":2,
               "CurPositive":true,"CurPositiveTx":"2.00","CurNegativeTx":"-2.50","EPosSizeIndex":1,"ENegSizeIndex":40})");
    // The rate is 4 right of 4 + 2 answers, 0.67. PosWrongNumber isn't reported and counts as 0,
    // and the size index 40 lies outside the list, so it reads as unknown.
    const std::pair<const char*, const char*> texts[] = {{"StartPositive", "L:1.00 R:1.50"},
                                                         {"StartNegative", "L:-1.50 R:-2.00"},
                                                         {"StartIcon", "P:0.4(20/50)/N:0.3"},
                                                         {"CurPositive", "2.00"},
                                                         {"CurNegative", "-2.50"},
                                                         {"CurIcon", "P:0.8/N:未知"},
                                                         {"Correct", "4 P:(3)/N:(1)"},
                                                         {"Wrong", "2 P:(0)/N:(2)"},
                                                         {"CorrectRate", "0.67"}};
    for (auto [name, text] : texts) EXPECT_EQ(value(name), text);
    EXPECT_EQ(pictureAt("BasePanel/PositiveSign"), "Texture/Common/zhengjing");
    EXPECT_EQ(textAt("BasePanel/ProgramText"), "调节训练(右眼)");

    // With one eye the start has no letters: eye 0 shows the left lens, eye 1 the right one.
    for (auto [eye, plus] : {std::pair{0, "1.00"}, {1, "1.50"}}) {
        lenses(eye);
        open(Type::ADJUST, Id::E);
        report("{}");
        EXPECT_EQ(value("StartPositive"), plus);
    }
}

TEST_F(OptotypeViews, WithoutParametersTheSceneIsDrawnAndTheStartComesLater) {
    // Parameters of another type take the place of the usual ones, so the adjusting game has none
    // of its own. The E is drawn all the same, but the counts stay empty until parameters have
    // come and a further report fills the overlay.
    runsWith(Type::WATCH_TRAIN, "{}");
    open(Type::ADJUST, Id::E);
    report(R"({"CorrectNumber":4,"CurESignDir":4})");
    EXPECT_EQ(sign("ESign"), "0_1 270");
    EXPECT_EQ(value("Correct"), "");
    lenses(0);
    report("{}");
    EXPECT_EQ(value("StartNegative"), "-1.50");
}

TEST_F(OptotypeViews, TheSizeOfTheEFollowsTheLensInTheOrderOfItsGame) {
    struct Case {
        quint32 id;
        QList<const char*> states;
        const char* shown;
    };
    // ENegSizeIndex counts only while CurPositive isn't true: in RINGTOSS index 2 gives 0_6, but
    // 1_0 with a positive lens. Picsizetype 1 picks another list, which E and RINGTOSS read in
    // opposite directions: index 0 is 0_4 in one and 0_8 in the other. The first report after
    // opening settles the list, so a Picsizetype that comes later changes nothing. An index
    // outside the list hides the E until a valid one comes.
    const Case cases[] = {
        {Id::E, {R"({"CurPositive":true,"ENegSizeIndex":2,"CurESignDir":3})"}, "0_1 90"},
        {Id::E, {R"({"ENegSizeIndex":10,"CurESignDir":1})"}, "1_0 180"},
        {Id::E, {R"({"ENegSizeIndex":12,"CurESignDir":5})"}, "0_0_1 0"},
        {Id::E, {R"({"Picsizetype":1})"}, "0_4 0"},
        {Id::E, {R"({"Picsizetype":1})", R"({"ENegSizeIndex":3,"CurESignDir":4})"}, "0_8 270"},
        {Id::E, {R"({"Picsizetype":1})", R"({"ENegSizeIndex":10})"}, "-"},
        {Id::E, {R"({"SightingMarkType":1})", "{}"}, "-"},
        {Id::RINGTOSS, {R"({"CurPositive":true,"ENegSizeIndex":2})"}, "1_0 0"},
        {Id::RINGTOSS, {R"({"ENegSizeIndex":2})"}, "0_6 0"},
        {Id::RINGTOSS, {R"({"Picsizetype":1})"}, "0_8 0"},
        {Id::RINGTOSS, {R"({"Picsizetype":1,"ENegSizeIndex":3})"}, "0_4 0"},
        {Id::SHOOT_TARGET, {"{}", R"({"Picsizetype":1,"ENegSizeIndex":12})"}, "0_0_1 0"},
        {Id::SHOOT_TARGET, {R"({"ENegSizeIndex":5})", R"({"ENegSizeIndex":13})"}, "-"},
        {Id::SHOOT_TARGET, {"{}", R"({"ENegSizeIndex":13})", R"({"CurESignDir":3})"}, "1_0 90"},
    };
    for (const Case& each : cases) {
        // Opening again makes the view forget the list that the last case settled.
        open(Type::ADJUST, each.id);
        for (const char* state : each.states) report(state);
        EXPECT_EQ(sign(each.id == Id::E ? "ESign" : "EBg_f/ESign"), each.shown) << each.states.last();
    }
}

TEST_F(OptotypeViews, AFinerAcuityNeverLooksLarger) {
    for (quint32 id : {Id::E, Id::RINGTOSS}) {
        open(Type::ADJUST, id);
        // The exchange returns the width at the previous index and keeps the present one. From
        // index to index the width may stay or grow, but not shrink.
        double finer = 1;
        for (int index = 0; index < 13; ++index) {
            report(format(uR"({"ENegSizeIndex":{0}})", index).toUtf8());
            double side = at(id == Id::E ? "ESign" : "EBg_f/ESign").size().width();
            EXPECT_GE(side, std::exchange(finer, side)) << value("CurIcon");
        }
    }
}

TEST_F(OptotypeViews, PicturesAreThoseThatTheDeviceNames) {
    struct Case {
        quint32 type, id;
        const char *state, *path, *picture;
    };
    // Those of one game follow each other in one view.
    const Case cases[] = {
        {Type::ADJUST, 1, R"({"FoodName":"binggan_2"})", "Food_f",
         "Texture/Games/Game_MiceEatCookies/binggan_2"},
        {Type::ADJUST, 1, R"({"FoodName":"../../Common/fujing"})", "Food_f",
         "Texture/Games/Game_MiceEatCookies/binggan_2"},
        {Type::ADJUST, 1, R"({"FoodName":""})", "Food_f", "Texture/Games/Game_MiceEatCookies/binggan_2"},
        {Type::ADJUST, 2, R"({"B_AIndex":24})", "Model", "Games/Game_Ringtoss/Prefabs/models/redapple"},
        {Type::ADJUST, 2, R"({"B_AIndex":-1})", "Model", ""},
        {Type::ADJUST, 2, R"({"B_AIndex":34})", "Model", "Games/Game_Ringtoss/Prefabs/models/zhishengji"},
        {Type::ADJUST, 2, R"({"B_AIndex":35})", "Model", ""},
        {Type::ADJUST, 3, R"({"B_Aindex":2})", "Model",
         "Games/Game_ShootTarget/Prefabs/Models/Target_xj_new"},
        {Type::ADJUST, 4, R"({"BgImgIdx":1})", "goods", "Texture/Games/Game_Shopping/fruit/boluo"},
        {Type::ADJUST, 4, R"({"BgImgIdx":2,"FoodIdx":14})", "goods",
         "Texture/Games/Game_Shopping/fruit/boluo"},
        {Type::ADJUST, 4, R"({"BgImgIdx":3})", "bg", "Texture/Games/Game_Shopping/bg_2"},
        {Type::ADJUST, 4, R"({"FoodIdx":23})", "goods", "Texture/Games/Game_Shopping/snack/yinliao"},
        {Type::AFTERIMAGE_TRAIN, 0, R"({"Level":1,"Model":2})", "first/circle",
         "Texture/Games/AfterImageTrain/circle/big"},
        {Type::AFTERIMAGE_TRAIN, 0, R"({"Level":1,"Model":3})", "first/circle",
         "Texture/Games/AfterImageTrain/circle/big"},
        {Type::AFTERIMAGE_TRAIN, 0, R"({"Level":2,"TwoRan1":5})", "two/Img",
         "Texture/Games/AfterImageTrain/huanxiongpaobu/1"},
        {Type::AFTERIMAGE_TRAIN, 0, R"({"Level":2,"TwoRan1":18})", "two/Img",
         "Texture/Games/AfterImageTrain/kaola/1"},
        {Type::AFTERIMAGE_TRAIN, 0, R"({"Level":2,"TwoRan1":4294967295})", "two/Img",
         "Texture/Games/AfterImageTrain/kaola/1"},
        {Type::AFTERIMAGE_TRAIN, 0, R"({"Level":3,"ThreeRan":8})", "three/Img",
         "Texture/Games/AfterImageTrain/three/9"},
    };
    for (const Case& each : cases) {
        // The view stays open between cases of one game, since several of them expect the picture
        // before to remain: after "binggan_2", neither a name that leads to another folder nor an
        // empty one changes the food.
        if (device->GameType != each.type || device->GameId != each.id) open(each.type, each.id);
        report(each.state);
        EXPECT_EQ(pictureAt(each.path), each.picture) << each.state;
        // The widget stays visible even where the expected picture is empty, as for B_AIndex -1
        // and 35.
        EXPECT_TRUE(shows(each.path)) << each.state;
    }
    // The last case was level 3, so the groups of the levels 1 and 2 must be hidden. Level 0 then
    // hides the third as well.
    EXPECT_FALSE(shows("first") || shows("two"));
    report(R"({"Level":0})");
    EXPECT_FALSE(shows("three"));
    EXPECT_EQ(complaints(), "");
}

TEST_F(OptotypeViews, EveryPictureOfAListIsDrawn) {
    // Each entry needs both a drawing of its own and a size under its path. A failure names the
    // entry.
    for (const Pictures* pictures :
         {&ringtossPrizes, &shootingTargets, &cubeColours, &shopGoods[0], &shopGoods[1], &shopGoods[2],
          &afterImageCircles, &afterImageAnimals, &afterImageThings})
        for (int i = 0; i < pictures->list.size(); ++i) {
            EXPECT_FALSE(figure(QString::fromLatin1(pictures->list[i].figure)).isEmpty())
                << pictures->list[i].figure;
            EXPECT_FALSE(pictureSizeOf(pictures->path(i)).isEmpty()) << pictures->list[i].name;
        }
}

TEST(AfterImages, ComeInSeries) {
    QStringList all;
    // The keys run from one below the list to one past its end, so both sides out of range are
    // asked too.
    for (int key = -1; key <= afterImageAnimals.list.size(); ++key) all += afterImageSeries(key);
    EXPECT_EQ(all.size(), 103);
    EXPECT_EQ(afterImageSeries(5).last(), u"Texture/Games/AfterImageTrain/huanxiongpaobu/6"_s);
    EXPECT_EQ(all.last(), u"Texture/Games/AfterImageTrain/circle/big"_s);
}

TEST_F(OptotypeViews, TheGridFollowsTheNumberOfDirections) {
    // The first direction is 1 and the others are 3, so the first sign is turned by 180 degrees
    // and the rest by 90.
    auto grid = [this](int directions, int asked) {
        report(
            format(uR"({"CurNeedSignEIndex":{0},"DirList":[1{1}]})", asked, u",3"_s.repeated(directions - 1))
                .toUtf8());
    };
    open(Type::ADJUST, Id::MULE_SIMPLE_GAME);
    // 25 directions would make a grid of 5, which is refused with a warning. Nothing was drawn
    // before, so nothing is shown.
    grid(25, 0);
    EXPECT_THAT(complaints(), HasSubstr("网格大小只能为 4 或 6"));
    EXPECT_FALSE(shows("ESignContainer") || shows("HandSign"));

    // 20 directions make a grid of 4, and the surplus is dropped. The cells are named in rows of
    // six whatever the grid: index 6 is ESign_2_1, and index 15, the last one here, is ESign_3_4.
    // So ESign_3_5 must be hidden.
    grid(20, 6);
    EXPECT_EQ(sign("ESignContainer/ESign_1_1"), "0_4 180");
    EXPECT_EQ(sign("ESignContainer/ESign_3_4"), "0_4 90");
    EXPECT_EQ(sign("ESignContainer/ESign_3_5"), "-");
    EXPECT_EQ(at("ESignContainer/ESign_3_4").position(), QPointF(367, -352));
    EXPECT_EQ(at("HandSign").position(), QPointF(137, 108));
    EXPECT_EQ(at("HandSign").worldPosition(), at("ESignContainer/ESign_2_1").worldPosition());

    // Numbers that make neither grid leave the hand and the signs as they were.
    for (auto [directions, asked] : {std::pair{2, -1}, {25, 16}}) {
        grid(directions, asked);
        EXPECT_EQ(at("HandSign").position(), QPointF(137, 108));
        EXPECT_EQ(sign("ESignContainer/ESign_3_4"), "0_4 90");
    }

    // The patient goes on to the difficult game, and back.
    device->GameId = Id::MULE_DIFFICULT_GAME;
    // The id was written straight into the device without opening the view again, so a frame
    // passes before the next report.
    tick();
    grid(36, 35);
    EXPECT_EQ(at("HandSign").position(), QPointF(427, -412));
    EXPECT_EQ(sign("ESignContainer/ESign_6_6"), "0_4 90");
    // The grid shrinks to 4 though the id is still that of the difficult game: the number of
    // directions decides. The cells beyond it must vanish.
    grid(16, 15);
    EXPECT_EQ(at("HandSign").position(), QPointF(367, -352));
    EXPECT_EQ(sign("ESignContainer/ESign_6_6"), "-");
}

TEST_F(OptotypeViews, GoodsFallBetweenTwoStates) {
    auto height = [] { return at("goods").position().y(); };
    open(Type::ADJUST, Id::SHOPPING);
    // From 300 at a speed of 100 the goods are at 200 after one second. The paused second that
    // follows must not move them.
    report(R"({"GameState":1,"FoodPos":300,"FoodSpeed":100})");
    pass(1);
    EXPECT_NEAR(height(), 200, 0.01);
    device->State = DEVICE_STATE::GAME_PAUSE;
    pass(1);
    EXPECT_NEAR(height(), 200, 0.01);
    device->State = DEVICE_STATE::GAME_PLAYING;
    // These numbers are too large to be a place, so the goods go on falling from where they are,
    // from 200 to 100.
    report(R"({"GameState":1,"FoodPos":1e38,"FoodSpeed":1e38})");
    pass(1);
    EXPECT_NEAR(height(), 100, 0.01);
    // In the states 0 and 3 the goods stay where the device puts them, whatever the speed.
    for (int resting : {0, 3}) {
        report(format(uR"({"GameState":{0},"FoodPos":50,"FoodSpeed":100})", resting).toUtf8());
        pass(1);
        EXPECT_NEAR(height(), 50, 0.01);
    }
}

TEST_F(OptotypeViews, AnsweredGoodsFlyToTheCartOrTheBin) {
    auto wayTo = [](const char* path) {
        return (at("goods").worldPosition() - at(path).worldPosition()).manhattanLength();
    };
    open(Type::ADJUST, Id::SHOPPING);
    // A right answer goes to the cart, which shakes as the goods arrive. After 0.7 seconds they
    // are back at the top and the success picture has shrunk to nothing.
    report(R"({"GameState":2,"Result":true})");
    pass(0.5);
    EXPECT_LT(wayTo("shoppingCart/point"), 10);
    EXPECT_NEAR(at("successImg").scale(), 0.5, 0.05);
    EXPECT_NE(at("shoppingCart").turn(), 0);
    pass(0.2);
    EXPECT_LT(wayTo("topPoint"), 1);
    EXPECT_EQ(at("successImg").scale(), 0);

    // Without a result the answer counts as wrong: the way to the bin is shorter, and the goods
    // are back after 0.35 seconds.
    report(R"({"GameState":2})");
    pass(0.32);
    EXPECT_LT(wayTo("ashcan/point"), 25);
    pass(0.03);
    EXPECT_LT(wayTo("topPoint"), 1);
    EXPECT_EQ(at("successImg").scale(), 0);

    // The flight of the last item doesn't take the next one with it.
    report(R"({"GameState":2,"Result":true})");
    // The flight is broken off after a tenth of a second. If it went on, the new item would not
    // rest at 120 a second later.
    pass(0.1);
    report(R"({"GameState":1,"FoodPos":120})");
    pass(1);
    EXPECT_EQ(at("goods").position(), QPointF(0, 120));
}

TEST_F(OptotypeViews, BombsGoAsTheyAreAnswered) {
    open(Type::ADJUST, Id::BOMB_DISPOSAL_EXPERT);
    // The steps build on each other. With two answers the first two bombs are gone, and direction
    // 7 is unknown and gives no turn. Without B_AStr the directions remain, as do those whose
    // entry can't be read or is missing, so "x" leaves the third bomb at 270. A count of 5 or -1
    // is ignored and the first bomb stays gone; entries beyond the fourth are dropped. A count of
    // 4 clears the group.
    const std::pair<const char*, const char*> steps[] = {
        {R"({"mCurRank":3,"mAnswerCount":2,"B_AStr":"[\"3\",\"1\",\"4\",\"7\"]"})", "-, -, 1_0 270, 1_0 0"},
        {R"({"mCurRank":3,"ENegSizeIndex":1})", "0_8 90, 0_8 180, 0_8 270, 0_8 0"},
        {R"({"mCurRank":3,"mAnswerCount":1,"B_AStr":"[\"1\",\"1\",\"x\"]"})", "-, 1_0 180, 1_0 270, 1_0 0"},
        {R"({"mCurRank":3,"mAnswerCount":5,"B_AStr":"[1,"})", "-, 1_0 180, 1_0 270, 1_0 0"},
        {R"({"mCurRank":3,"mAnswerCount":-1,"B_AStr":"[3,3,3,3,3,3]"})", "-, 1_0 90, 1_0 90, 1_0 90"},
        {R"({"mCurRank":3,"mAnswerCount":4})", "-, -, -, -"},
    };
    for (auto [state, shown] : steps) {
        report(state);
        EXPECT_EQ(bombs("ThirdRank"), shown) << state;
    }
    // The ranks 1 to 4 show exactly their own group, 0 and 5 show none.
    for (int rank = 0; rank <= 5; ++rank) {
        report(format(uR"({"mCurRank":{0}})", rank).toUtf8());
        int number = 0;
        for (const char* group : {"FirstRank", "SecondRank", "ThirdRank", "FourthRank"})
            EXPECT_EQ(shows(group), ++number == rank) << rank;
    }
}

TEST_F(OptotypeViews, CubesFallAndLand) {
    open(Type::ADJUST, Id::CUBE);
    report(R"({"pos_x":41,"pos_y":200,"ENegSizeIndex":2,"CurESignDir":1})");
    // None of these may lay a row: they are no object, have no column count or one out of range,
    // or name the empty places by a text.
    for (const char* nothing :
         {" ", "0", "{", R"({"misCreatCube":true})", R"({"mColCount":21,"misCreatCube":true})",
          R"({"mColCount":-4})", R"({"mColCount":4,"mEmptyPostion":"none"})"})
        tell(QString::fromLatin1(nothing));
    EXPECT_EQ(landed(), "");
    EXPECT_EQ(sign("Item_1/Cube_1/ESign"), "-");

    // Columns 0 to 3 are filled, but 1 is listed as empty and 2 is where the cube is falling,
    // which leaves "r..r". The places 4, -1 and 77 don't exist and are ignored. The direction
    // comes from the first entry of the list here, the size from the report before.
    tell(
        uR"({"mColCount":4,"CubeColorIndex":2,"misCreatCube":true,"mDownCubeIndexlist":[0,1,2,3,4,-1],
              "mEmptyPostion":[1,77],"mcurEsignPostion":2,"mESigndirlist":[3,1]})"_s);
    EXPECT_EQ(landed(), "r..r");
    EXPECT_EQ(sign("Item_1/Cube_1/ESign"), "0_6 90");
    EXPECT_EQ(at("Item_1").position(), QPointF(41, 200));
    // Four columns stand 82 apart around the middle, at -123, -41, 41 and 123. The third lies
    // right below the falling cube at 41.
    EXPECT_EQ(at("mDownParent").children()[0].position(), QPointF(-123, at("rightPoint").position().y()));
    EXPECT_EQ(at("mDownParent").children()[2].position().x(), 41);

    // The falling cube lands in column 2 and its own picture disappears. The column count of 9
    // comes without a new cube, so the row keeps its four places.
    tell(
        uR"({"mColCount":9,"CubeColorIndex":3,"mDownCubeIndexlist":[2],"mcurEsignPostion":1,"misDestroyCube":true})"_s);
    EXPECT_EQ(landed(), "r.rr");
    EXPECT_FALSE(shows("Item_1"));
    // Without a new cube the empty places are left alone too, while the colour of the falling cube
    // changes at once.
    tell(uR"({"mColCount":4,"CubeColorIndex":4,"mEmptyPostion":[0]})"_s);
    EXPECT_EQ(landed(), "r.rr");
    EXPECT_EQ(pictureAt("Item_1/Cube_1"), "Texture/Games/Game_CubeGame/green");

    // Clearing the columns wins over making a cube: the row is emptied and no cube falls.
    tell(uR"({"mColCount":4,"misCreatCube":true,"misDestorycol":true})"_s);
    EXPECT_EQ(landed(), "....");
    EXPECT_FALSE(shows("Item_1"));
}

TEST_F(OptotypeViews, WaitingForACubeNeverBlocksTheTabletForGood) {
    // The wait ends when a cube is made, when the training closes, or by itself: it still blocks
    // after 9 seconds, but no longer after 10.1.
    const std::function<void()> ends[] = {
        [this] { tell(uR"({"mColCount":5,"misCreatCube":true})"_s); },
        [] { sendCommand(PanelEvents::PANEL_TRAINING_CLOSE); },
        [] { pass(1.1); },
    };
    for (const auto& end : ends) {
        open(Type::ADJUST, Id::CUBE);
        tell(uR"({"mColCount":5})"_s);
        pass(9);
        EXPECT_TRUE(isBlocked());
        end();
        EXPECT_FALSE(isBlocked());
    }

    // open() would set the device to playing, so the view is opened by hand here: with a paused
    // device it must not wait.
    sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
    device->State = DEVICE_STATE::GAME_PAUSE;
    sendCommand(PanelEvents::PANEL_TRAINING_OPEN, device);
    EXPECT_FALSE(isBlocked());
}

TEST_F(OptotypeViews, OneTargetOfTheRingHasTheE) {
    auto signs = [] {
        std::string all;
        // The target in the middle is added behind those of the ring and so has the number 12. If
        // two targets showed an E, both would be in the text and the comparison would fail.
        QList<SceneObject> targets = at("Game/Content").children() + QList{at("Game/Item")};
        for (int i = 0; i < targets.size(); ++i)
            if (std::string e = sign(targets[i].find<Image>(u"ESign"_s)); e != "-")
                all += std::to_string(i) + ": " + e;
        return all;
    };
    open(Type::SCAN_TRAIN);
    // Index 12 is beyond the ring, so no target has the E. Later an impossible index leaves it at
    // target 5, and PicSize 11 leaves the size at 0_1. In the new mode the E moves to the middle,
    // and without it the ring returns.
    const std::pair<const char*, const char*> steps[] = {
        {R"({"CurBallIndex":12})", ""},
        {R"({"CurBallIndex":3,"CurESignDir":3})", "3: 1_0 90"},
        {R"({"CurBallIndex":4,"PicSize":10})", "4: 0_1 0"},
        {R"({"CurBallIndex":5,"PicSize":11})", "5: 0_1 0"},
        {R"({"CurBallIndex":4294967295,"PicSize":2,"CurESignDir":1})", "5: 0_6 180"},
        {R"({"mIsNewMod":true,"CurESignDir":4})", "12: 1_0 270"},
        {R"({"CorrectNumber":1,"WrongTx":1})", "0: 1_0 0"},
    };
    for (auto [state, shown] : steps) {
        report(state);
        EXPECT_EQ(signs(), shown) << state;
        EXPECT_NE(shows("Game/Content"), shows("Game/Item"));
    }
    // One right and one wrong answer in the last report give 0.50.
    EXPECT_EQ(textAt("DownGray/AnswerRate/CorrectRate"), "0.50");
    EXPECT_EQ(at("Game/Content").children()[3].position().toPoint(), QPoint(0, 231));
}

TEST_F(OptotypeViews, TheCircleOfFixationTurnsByItsLevel) {
    struct Case {
        int circle, level;
        double degrees;
    };
    for (auto [circle, level, degrees] :
         {Case{0, 1, -108}, {1, 0, -54}, {1, 4, -234}, {2, 2, -198}, {3, 3, 198}}) {
        // Opening anew starts the turn at 0 for each case.
        open(Type::WATCH_TRAIN);
        report(format(uR"({"CircleIndex":{0},"curLeve":{1}})", circle, level).toUtf8());
        // There is no circle 4, so the one shown before must stay and keep turning.
        report(format(uR"({"CircleIndex":4,"curLeve":{0}})", level).toUtf8());
        pass(1);
        // The paused second adds nothing: the expected degrees are those of the first second
        // alone, such as -54 at level 0 and -234 at level 4.
        device->State = DEVICE_STATE::GAME_PAUSE;
        pass(1);
        for (int i = 0; i < 4; ++i) {
            SceneObject each = at(format(u"CircleGroup/Circle{0}", i + 1).toUtf8());
            EXPECT_EQ(each.activeInHierarchy(), i == circle);
            EXPECT_NEAR(each.turn(), i == circle ? degrees : 0, 0.01);
        }
    }
}

TEST_F(OptotypeViews, TheRingsOfFixationShrinkASecondApartAlsoInAPause) {
    auto ring = [](const char* name) { return at(name, at("CircleGroup/Circle3")).scale(); };
    open(Type::WATCH_TRAIN);
    device->State = DEVICE_STATE::GAME_PAUSE;
    // A ring shrinks by a tenth each second, and each starts a second after the one before. After
    // 4.5 seconds the first is at 0.55, CircleKid4 has shrunk for half a second to 0.95, and
    // CircleKid5 hasn't begun.
    pass(4.5);
    EXPECT_NEAR(ring("CircleKid"), 0.55, 0.01);
    EXPECT_NEAR(ring("CircleKid4"), 0.95, 0.01);
    EXPECT_EQ(ring("CircleKid5"), 1);
    // After 10.5 seconds in all the first ring has started over at 10 and is at 0.95 again.
    // CircleKid9 began at 9 and is at 0.85.
    pass(6);
    EXPECT_NEAR(ring("CircleKid"), 0.95, 0.01);
    EXPECT_NEAR(ring("CircleKid9"), 0.85, 0.01);
}

TEST_F(OptotypeViews, FixationShowsTheDevicesCountsAndAChangedSizeAtOnce) {
    open(Type::WATCH_TRAIN);
    // Three right and one wrong would be 0.75, but the view shows the accuracy that the device
    // sends, and here it sends none.
    report(R"({"CorrectNumber":3,"WrongCount":1,"PicSize":1,"CurESignDir":3})");
    EXPECT_EQ(textAt("result/CorrectCount"), "答对数：3");
    EXPECT_EQ(textAt("result/WrongCount"), "错误数：1");
    EXPECT_EQ(textAt("result/Accuracy"), "正确率：0.0");
    EXPECT_EQ(at("picE").turn(), 90);

    runsWith(Type::WATCH_TRAIN, R"({"PicSize":5})");
    const QString another = u"00:00:00:00:00:02"_s;
    // The new parameters are already stored, but an event for another device must not make this
    // view read them. The event with its own address does, without waiting for a report.
    sendCommand(PanelEvents::EVENT_RECEIVE_TRAIN_PARAMS, another);
    EXPECT_EQ(sign("picE/E"), "0_8 0");
    sendCommand(PanelEvents::EVENT_RECEIVE_TRAIN_PARAMS, std::as_const(device->Mac));
    EXPECT_EQ(sign("picE/E"), "0_3 0");
    // PicSize 11 is out of range and leaves the last size in place.
    report(R"({"PicSize":11,"Accuracy":"75%"})");
    EXPECT_EQ(sign("picE/E"), "0_3 0");
    EXPECT_EQ(textAt("result/Accuracy"), "正确率：75%");
}

// The pictures are there to be looked at; what fails here is a template or a drawing.
TEST_F(OptotypeViews, EachIsDrawnWithoutAComplaint) {
    struct Case {
        const char* name;
        quint32 item, id;
        const char* state;
    };
    const Case cases[] = {
        {"accommodation", 12, Id::E, R"("CurPositive":true)"},
        {"mice", 12, Id::MICE_EAT_COOKIES, R"("FoodName":"food_1")"},
        {"ringtoss", 12, Id::RINGTOSS, R"("B_AIndex":34,"CurPositive":true)"},
        {"target", 12, Id::SHOOT_TARGET, R"("B_Aindex":0)"},
        {"shopping", 12, Id::SHOPPING, R"("BgImgIdx":1,"FoodIdx":1,"FoodPos":60)"},
        {"bombs", 12, Id::BOMB_DISPOSAL_EXPERT, R"("mCurRank":4,"mAnswerCount":2,"B_AStr":"[1,2,3,4,1,2]")"},
        {"bomb", 12, Id::BOMB_DISPOSAL_EXPERT, R"("mCurRank":1,"B_AStr":"[4]")"},
        {"cubes", 12, Id::CUBE, R"("pos_x":-164,"pos_y":90)"},
        {"grid-4", 12, Id::MULE_SIMPLE_GAME,
         R"("CurNeedSignEIndex":6,"DirList":[1,3,2,4,4,1,3,2,2,4,1,3,1,2,4,3])"},
        {"grid-6", 12, Id::MULE_DIFFICULT_GAME, R"("CurNeedSignEIndex":33,
             "DirList":[1,3,2,4,4,1,3,2,2,4,1,3,1,2,4,3,2,1,4,4,2,3,1,2,3,1,1,4,2,3,4,2,3,1,2,4])"},
        {"afterimage-1", 112, 0, R"("Level":1,"Model":1)"},
        {"afterimage-2", 112, 0, R"("Level":2,"TwoRan1":9)"},
        {"fixation-1", 121, 0, R"("CircleIndex":0)"},
        {"fixation-2", 121, 0, R"("CircleIndex":1)"},
        {"fixation-3", 121, 0, R"("CircleIndex":2)"},
        {"fixation-4", 121, 0, R"("CircleIndex":3)"},
        {"saccades", 131, 0, R"("CurBallIndex":2)"},
        {"saccades-middle", 131, 0, R"("mIsNewMod":true)"},
    };
    for (const Case& each : cases) {
        trains(each.item);
        // The type follows from the code of the item: 12 gives 1001, 112 gives 1011, 121 gives
        // 1012 and 131 gives 1013.
        open(1000 + each.item / 10, each.id);
        // The case's own fields come first, without braces, and the common ones follow. Each view
        // gets the same counts, also where it has no use for them.
        report(
            format(
                uR"({{0},"CurESignDir":3,"EPosSizeIndex":3,"ENegSizeIndex":4,"PicSize":4,"CurPositiveTx":"2.00",
                           "CurNegativeTx":"-2.50","CorrectNumber":18,"PosCorrectNumber":10,"NegCorrectNumber":8,
                           "WrongNumber":3,"PosWrongNumber":1,"NegWrongNumber":2,"WrongTx":3,"WrongCount":3,
                           "Accuracy":"0.86"})",
                each.state)
                .toUtf8());
        // Goes to each view. For the cube game it also ends the wait that would otherwise cover
        // the picture.
        tell(
            uR"({"mColCount":9,"CubeColorIndex":1,"misCreatCube":true,"mDownCubeIndexlist":[0,1,3,4,6,7],
                  "mcurEsignPostion":2,"mESigndirlist":[3]})"_s);
        // 9.5 seconds in coarse frames, so each run saves its pictures at the same moment of the
        // animations.
        tick(19, 0.5);
        savePicture(u"training-"_s + QLatin1StringView(each.name));
        // This empties the log as well, so a complaint counts for the view that caused it.
        EXPECT_EQ(complaints(), "") << each.name;
    }
}
