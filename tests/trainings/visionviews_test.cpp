/*
 * Drives the views of the vision trainings as a device and an operator would: a state arrives as
 * JSON text, buttons are pressed, and the tests read scene objects by path, the messages sent, the
 * log and rendered pictures. The constants hold one usual state for each layout; see() opens the
 * view for such a state and reports it, and change() reports it again with some members replaced.
 * Because change() starts from what the device holds, it can only follow a report. Views are
 * declared and fusion's parameters stored before anything is opened, and time moves through
 * tick().
 */
#include "platform/clock.h"
#include "platform/pictures.h"
#include "support/liveviews.h"
#include "trainings/trainingviews.h"

using testing::EndsWith;

namespace {

// One view in a usual state. The name labels the traces and becomes the name of the saved picture,
// so it must be unique and fit for a file name.
struct Typical {
    const char* name;
    // Passed to open() as they are. Entries with the same pair share one view and differ only in
    // the state reported to it, as the four deinhibition entries do.
    quint32 type, id;
    const char* state;
};

const Typical fusion = {"fusion", 1003, 2001, R"({"BlueEIndex":8,"RedEIndex":12,"mBlackImageRnd":1,"rTemp":0,
    "dTemp":1,"lTemp":2,"uTemp":3,"difficult":2,"fenkai":6,"fucou":12})"};
const Typical vector = {"vector", 1003, 2002, R"({"Pos_x_red":96,"Pos_x_blue":-96})"};
// Same type and id as vector; Fusiontraintype 1 in the state is what makes the view offer
// bg/right.
const Typical vectorByHand = {"vector-by-hand", 1003, 2002,
                              R"({"Fusiontraintype":1,"difficult":3,"Pos_x_red":674,"Pos_x_blue":-674})"};
const Typical stereo = {"stereo", 1004, 0, R"({"CurESignDir":2,"index":10,"elseIndex":1,"elseIndex1":2,
    "elseIndex2":3,"ranDir":1,"result":200,"CorrectNumber":12,"wrongNumber":4})"};
const Typical stereoDots = {"stereo-dots", 1004, 0, R"({"Sightingmarktype":1,"CurESignDir":1,"index":4,
    "elseIndex":1,"ranDir":1,"result":40,"CorrectNumber":1,"wrongNumber":2})"};
const Typical simultaneous = {"simultaneous", 1002, 1001, R"({"IsLeft":1,"imageRIndex":2,"imageBIndex":3,
    "oneX":-120,"twoX":40,"yPos":10,"isFlickerBg":1,"IsFlash":1,"Dominanteye":3,"CorrectNumber":3,"WrongTx":1})"};
const Typical kinds = {"deinhibition-kinds", 1002, 1002, R"({"mIsSelectImageType":true})"};
const Typical deinhibition = {"deinhibition", 1002, 1002, R"({"mSelectState":2,"CorrectNumber":7,"WrongTx":2,
    "mImageName_b":"Texture/Games/Game_RBDeinhibition/Item/E_3"})"};
const Typical numbers = {"deinhibition-numbers", 1002, 1002, R"({"mSelectState":2,"mCurKind":1,
    "mAnswerIndex":[5,8,0,3],"mImageName_b":"Texture/Games/Game_RBDeinhibition/Item/Num_8"})"};
const Typical graphics = {"deinhibition-graphics", 1002, 1002, R"({"mSelectState":2,"mCurKind":-1,
    "mAnswerIndex":[4,7,10,12],"mImageName_b":"Texture/Games/Game_RBDeinhibition/Item/Gra_7"})"};
const Typical search = {"search", 1002, 1003, R"({"mDomoIndex":5,"mAnswerIndex_b":[8],"CorrectNumber":9,
    "WrongTx":1,"mImageName_b":["1_cat","1_dog_bone","2_bicycle","1_bird","2_bow","2_butterfly","2_car",
    "1_crocodile","1_cat","2_crown","1_dog","2_dog_paw","1_dy","2_eagle","1_fish","2_five","1_key","2_leaf",
    "2_note","1_phone","2_rabbit","1_scissors","2_snail","1_umbrella"]})"};
const Typical reading = {"reading", 1021, 0, R"({"CountOfE":3,"curAnswerE":2,"dirs":[0,1,3],"CurIconTx":3,
    "StartIconTx":6,"StartPositiveTx":"+1.00","CurPositiveTx":"+1.50","StartNegativeTx":"黑","CurNegativeTx":"黑",
    "CorrectNumber":2,"WrongTx":1})"};
const Typical story = {"reading-story", 1021, 0, R"({"CurModel":1,"StartPositiveTx":"黑","CurPositiveTx":"黑",
    "StartNegativeTx":"-1.00","CurNegativeTx":"-2.00","CurTextContent":"春天来了，小河里的冰化了。柳树长出了嫩绿的新芽，燕子从南方飞了回来，在屋檐下忙着做窝。"})"};
const Typical pursuit = {"pursuit", 1014, 14001, R"({"ShowE":1,"EIndex":5,"CurESignDir":3,"CorrectNumber":18,
    "WrongCount":3,"Accuracy":"0.86"})"};
const Typical modes = {"tracing-modes", 1014, 14002, "{}"};
const Typical tracing = {"tracing", 1014, 14002, R"({"CurState":1,"QuestionIdxList":[0,4,9,29,17],
    "AnswerContentList":["1","2","3","4","5"],"AnswerIdxList":[3,0,4,1,2],"AnswerSelectIdxList":[2,0,1,4,3],
    "CurrentAnswerIdx":2,"CurrentSelectIdx":1,"LinePos":[[-400,280,-130,-140,130,140,400,-140],
    [-400,140,-130,-280,130,0,400,280],[-400,0,-130,280,130,-140,400,-280],[-400,-140,-130,0,130,-280,400,140],
    [-400,-280,-130,140,130,280,400,0,7]]})"};

}  // namespace

struct VisionViews : LiveViewTest {
    // Views have to be declared before the first open(). The parameters stored for 1003 let fusion
    // draw its first state; without them it shows no result until another state comes.
    VisionViews() {
        declareTrainingViews();
        runsWith(1003, R"({"ExamRH":2})");
    }

    // The patient's training is set before open(), and the state is reported last, once there is a
    // view to receive it.
    void see(const Typical& typical) {
        Model_cmd_peopletrainchange_suc item;
        item.traintype = typical.type % 1000 * 10 + 1;
        // Turns the device's type into a train type: 1003 % 1000 * 10 + 1 is 31, and 1021 gives
        // 211. trainKind() must know the result, since it is dereferenced unchecked.
        item.sumtime = 252;
        patient->CurTrain = trainKind(item.traintype)->make(item);
        open(typical.type, typical.id);
        report(typical.state);
    }

    // The state reported last, with these members in place of its own.
    void change(const QString& members) {
        // The state goes through text into a second object, so the one the device holds is not
        // edited in place and the view gets the change as a fresh report.
        QByteArray before = toJsonText(*device->SysData);
        auto next = readLiveState(device->GameType, device->GameId, QString::fromUtf8(before));
        // Parsing into the filled object overwrites just the members named. In the pattern the
        // outer braces are plain characters around the placeholder, so the members become a whole
        // JSON object. A failed assertion leaves only change(), before anything is reported; the
        // calling test goes on.
        ASSERT_TRUE(fromJsonText(*next, format(u"{{0}}", members).toUtf8())) << members.toStdString();
        report(toJsonText(*next));
    }
    void change(const char* members) { change(QString::fromUtf8(members)); }

    static double xOf(const char* path) { return at(path).position().x(); }
};

// Presses each button twice, first while playing and then while paused, and checks the message and
// the click sound both times.
TEST_F(VisionViews, ButtonsTellTheDevice) {
    // The values matter: Silent is 0 and Clicks is 1, the number of sounds one accepted press
    // makes.
    enum { Silent, Clicks };
    // Held buttons do nothing during a pause; the others send the same message again.
    enum { Held, AlsoPaused };
    struct Row {
        // A reference is enough because the states are constants at namespace scope and outlive
        // the rows.
        const Typical& view;
        QByteArray path;
        std::string message;
        int sounds, whilePaused;
    };
    // The number after the command is usually the index of the button, as Content/23 sends 23.
    // Tracing adds 10 to its answers, so button 0 sends 10 and button 4 sends 14, which keeps them
    // apart from the mode numbers sent under the same 25036.
    std::vector<Row> rows = {
        {vector, "bg/SignBt", "25012 3", Clicks, AlsoPaused},
        {vector, "bg/overBt", "25012 1", Clicks, AlsoPaused},
        {vectorByHand, "bg/right", "25012 2", Clicks, AlsoPaused},
        {stereo, "AllBtn/NoClear", "25033 5", Silent, Held},
        {kinds, "ImageType/E", "25033 0", Silent, Held},
        {kinds, "ImageType/Num", "25033 1", Silent, Held},
        {kinds, "ImageType/Gra", "25033 2", Silent, Held},
        {deinhibition, "Game/EAnswer/1", "25033 1", Silent, Held},
        {graphics, "Game/GraphyAnswer/3", "25033 3", Silent, Held},
        {search, "Game/Content/23", "25033 23", Silent, Held},
        {reading, "AllBtn/NoClear", "25033 5", Silent, Held},
        {story, "Content/skipPage", "25012 2", Clicks, Held},
        {modes, "TipPanel/Bg/SureButton", "25036 0", Silent, AlsoPaused},
        {tracing, "Answer/Down/0/btn", "25036 10", Silent, AlsoPaused},
        {tracing, "Answer/Down/4/btn", "25036 14", Silent, AlsoPaused},
    };
    // The four arrows send the same numbers in every view that has them, so their rows are
    // generated: twelve for the three views with AllBtn and four for pursuit.
    const std::pair<QByteArray, const char*> directions[] = {
        {"Up", "25012 3"}, {"Down", "25012 4"}, {"Left", "25012 1"}, {"Right", "25012 2"}};
    for (const Typical* view : {&stereo, &simultaneous, &reading})
        for (const auto& [name, message] : directions)
            rows.push_back({*view, "AllBtn/" + name + "Button", message, Clicks, Held});
    // Pursuit names its arrows in lower case and, unlike the other three views, takes them during
    // a pause too.
    for (const auto& [name, message] : directions)
        rows.push_back({pursuit, "bt/dir/" + name.toLower(), message, Clicks, AlsoPaused});

    for (const Row& row : rows) {
        SCOPED_TRACE(row.view.name + (' ' + row.path.toStdString()));
        see(row.view);
        // Reset after see(), so that sounds made while opening the view don't count.
        sounds = 0;
        press(row.path);
        EXPECT_EQ(sent(), row.message);
        EXPECT_EQ(sounds, row.sounds);
        // The view isn't told of the pause by a new report; the state is set on the device, and
        // the second press has to respect it.
        device->State = DEVICE_STATE::GAME_PAUSE;
        press(row.path);
        // An empty text also shows that sent() hands over a message once: the first press is not
        // reported again.
        EXPECT_EQ(sent(), row.whilePaused == Held ? "" : row.message);
        // The counter runs on over both presses, so a clicking button ends at 2 if it works during
        // a pause and at 1 if it is held.
        EXPECT_EQ(sounds, row.sounds * (row.whilePaused == Held ? 1 : 2));
    }
}

// Runs through all the usual states, leaves a picture of each, and checks that the settings button
// works even during a pause.
TEST_F(VisionViews, EachIsDrawnWithoutComplaintAndLeadsToTheSettings) {
    for (const Typical& typical :
         {fusion, vector, vectorByHand, stereo, stereoDots, simultaneous, kinds, deinhibition, numbers,
          graphics, search, reading, story, pursuit, modes, tracing}) {
        SCOPED_TRACE(typical.name);
        see(typical);
        tick();
        savePicture(QLatin1StringView(typical.name));
        EXPECT_EQ(complaints(), "");
        device->State = DEVICE_STATE::GAME_PAUSE;
        press("spreadBt");
        EXPECT_TRUE(popup().activeInHierarchy());
        // The popup is closed and the log emptied, so that neither reaches into the next view's
        // turn.
        sendCommand(PanelEvents::PANEL_GAMEITEM_CLOSE);
        takeLog();
    }
}

// A prism is shown only if it isn't 0 and the plan trains it; otherwise a slash stands in its
// place. ExamRH 0 leaves out convergence, so fucou 9 is not shown, and ExamRH 1 leaves out
// divergence, so fenkai 6 is not shown. The third row gets two slashes, one for each reason.
TEST_F(VisionViews, FusionShowsThePrismsThatThePlanTrains) {
    struct Row {
        const char *param, *state, *divergence, *convergence;
    };
    see(fusion);
    for (Row row : {Row{R"({"ExamRH":2})", R"("fenkai":0,"fucou":5)", "/", "+5△"},
                    Row{R"({"ExamRH":0})", R"("fenkai":6,"fucou":9)", "-6△", "/"},
                    Row{R"({"ExamRH":1})", R"("fenkai":6,"fucou":0)", "/", "/"},
                    Row{R"({"ExamRH":1})", R"("fenkai":6,"fucou":12)", "/", "+12△"}}) {
        // Parameters first, then the state: the open view takes up new parameters with the next
        // report.
        runsWith(1003, row.param);
        change(row.state);
        EXPECT_EQ(textAt("DownGray/FenKai/CorrectCount"), row.divergence);
        EXPECT_EQ(textAt("DownGray/FuCou/WrongCount"), row.convergence);
    }
}

TEST_F(VisionViews, FusionWithoutParametersWaitsForTheNextState) {
    see(fusion);
    // Removes what the constructor stored. Closing and opening again then makes the view start
    // without parameters, though the device still holds its last state.
    SubGameDataManager::Instance().SetCurTrainingUseBTParam(device->Mac, nullptr);
    sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
    sendCommand(PanelEvents::PANEL_TRAINING_OPEN, device);
    EXPECT_FALSE(shows("ResultImg"));
    // From here the view shows the same as for a plan with ExamRH 1: no divergence, and the fucou
    // 12 of the usual state.
    change(R"("ExamRH":1)");
    EXPECT_TRUE(shows("ResultImg"));
    EXPECT_EQ(textAt("DownGray/FenKai/CorrectCount"), "/");
    EXPECT_EQ(textAt("DownGray/FuCou/WrongCount"), "+12△");
}

// Picture paths are worked out from indexes, while the choice between the sets five and three is
// made when the view gets its first state and holds until it is opened again.
TEST_F(VisionViews, FusionFindsItsPicturesAndKeepsTheirSet) {
    see(fusion);
    EXPECT_EQ(pictureAt("LeftImg"), "Texture/blend/five/2/blue_1");
    EXPECT_EQ(pictureAt("RightImg"), "Texture/blend/five/2/red_1");
    // ESize 1 would mean the set three, but the open view stays with five. The expected path fits
    // 159 / 8 + 1 = 20 for the folder and 159 % 4 + 1 = 4 for the picture. The black ones count
    // from 1 as well: 3 leads to folder 4, 2 to black_3, and uTemp 3 to black_4.
    change(R"("ESize":1,"RedEIndex":159,"mBlackImageRnd":3,"mBlackImageRnd1":2)");
    EXPECT_EQ(pictureAt("RightImg"), "Texture/blend/five/20/red_4");
    EXPECT_EQ(pictureAt("ResultImg/CorrectImg"), "Texture/blend/black/4/black_3");
    EXPECT_EQ(pictureAt("ResultImg/content/Up"), "Texture/blend/black/4/black_4");
    // Level 0 shows neither of the two, level 1 adds Up, and level 2 adds Down as well.
    for (int difficult : {0, 1, 2}) {
        change(format(uR"("difficult":{0})", difficult));
        EXPECT_EQ(shows("ResultImg/content/Up"), difficult >= 1);
        EXPECT_EQ(shows("ResultImg/content/Down"), difficult == 2);
    }

    // Opening anew lets ESize choose again, and the indexes left out of the state count as 0,
    // which gives folder 1 and picture 1.
    open(1003, 2001);
    report(R"({"ESize":1})");
    EXPECT_EQ(pictureAt("LeftImg"), "Texture/blend/three/1/blue_1");
    EXPECT_EQ(at("LeftImg").size(), at<Image>("LeftImg").pictureSize());
}

TEST_F(VisionViews, FusionCountsDownFromWhenTheTimeWasTold) {
    // The clock stands still, so the age of the message is exact and afterwards only tick() moves
    // the countdown.
    Clock::set([] { return QDateTime(QDate(2025, 3, 1), QTime(9, 0)); });
    auto openWith = [&](const QString& text, int millisecondsAgo) {
        // Text and time are set before see(), because the view takes up the countdown when it is
        // opened.
        device->SysOtherInfo = text;
        device->SysOtherInfoDateTime = Clock::now().addMSecs(-millisecondsAgo);
        see(fusion);
    };
    // The text shows the 30 as told until the first tick. Then the half second already gone and
    // the tick's quarter are both taken off: 30 - 0.5 - 0.25 = 29.25.
    openWith(u"30"_s, 500);
    EXPECT_EQ(textAt("TimeText"), "Time:30s");
    tick(1, 0.25);
    EXPECT_EQ(textAt("TimeText"), "Time:29.25s");
    device->State = DEVICE_STATE::GAME_PAUSE;
    tick(4, 0.25);
    EXPECT_EQ(textAt("TimeText"), "Time:29.25s");
    device->State = DEVICE_STATE::GAME_PLAYING;
    // 117 ticks of 0.25 s are exactly the 29.25 s left, so the text must be empty at zero and not
    // one tick later.
    tick(117, 0.25);
    EXPECT_EQ(textAt("TimeText"), "");

    // Told 13 s ago, a countdown of 12 s is over before the view opens. Text that is no number
    // hides the object altogether.
    openWith(u"12"_s, 13'000);
    EXPECT_EQ(textAt("TimeText"), "");
    openWith(u"soon"_s, 0);
    EXPECT_FALSE(shows("TimeText"));
}

// In modes 0 and 2 the expected angle is the red place divided by 12: 30 / 12 = 2.50 and -18 / 12
// = -1.50, whatever the blue place is. In mode 1 it follows the distance between the two, changes
// sign when they swap, and carries a plus when positive.
TEST_F(VisionViews, TheVectorsAngleFollowsFromThePlaces) {
    struct Row {
        int mode;
        double red, blue;
        const char* angle;
    };
    see(vectorByHand);
    EXPECT_THAT(pictureAt("bg/ImageBlue"), EndsWith("Sprite/blue_4"));
    // The last row rounds to zero from below and must not come out as -0.00.
    for (Row row : {Row{1, 100, 48.7, "+1.75"}, Row{1, 48.7, 100, "-1.75"}, Row{1, 0, 0, "0.00"},
                    Row{0, 30, 77, "2.50"}, Row{2, -18, 0, "-1.50"}, Row{0, -0.01, 0, "0.00"}}) {
        change(format(uR"("Fusiontraintype":{0},"Pos_x_red":{1},"Pos_x_blue":{2})", row.mode, row.red,
                      row.blue));
        // The pictures are at their new places only after a frame.
        tick();
        EXPECT_EQ(textAt("DownGray/tx_angle"), row.angle);
        EXPECT_NEAR(xOf("bg/ImageRed"), row.red, 0.01);
        EXPECT_NEAR(xOf("bg/ImageBlue"), row.blue, 0.01);
        EXPECT_EQ(shows("bg/right"), row.mode == 1);
    }
}

// The target named by CurESignDir (1 left, 2 right, 3 up, 4 down) gets index, here 10, and the
// others share elseIndex, elseIndex1 and elseIndex2, here 1, 2 and 3.
TEST_F(VisionViews, StereoGivesEachTargetItsDisparityInBothModes) {
    struct Row {
        int mode, nearest;
        QList<int> disparities;  // left, right, up, down
    };
    const QByteArray names[] = {"LeftE", "RightE", "UpE", "DownE"};
    see(stereo);
    EXPECT_EQ(textAt("PictureGo/content/righttx"), "右边（200''）");
    EXPECT_EQ(textAt("DownGray/setero/CorrectCount"), "200\"");
    // 12 right out of 12 + 4 answers.
    EXPECT_EQ(textAt("DownGray/AnswerRate/CorrectRate"), "0.75");
    EXPECT_EQ(pictureAt("PictureGo/content/UpE/red"), "Texture/Stereo/Picture/2_1");
    EXPECT_EQ(pictureAt("PictureGo/content/UpE/blue"), "Texture/Stereo/Picture/2_2");
    // The rest is dealt out in the order left, right, up, down, with one exception: if down is
    // nearest in mode 0, up comes before right, hence 1, 3, 2, 10 there and 1, 2, 3, 10 in mode 1.
    // The last row shows that an unknown mode counts as random points.
    for (const Row& row : {Row{0, 1, {10, 1, 2, 3}}, Row{0, 2, {1, 10, 2, 3}}, Row{0, 3, {1, 2, 10, 3}},
                           Row{0, 4, {1, 3, 2, 10}}, Row{1, 4, {1, 2, 3, 10}}, Row{7, 1, {10, 1, 2, 3}}}) {
        change(format(uR"("Sightingmarktype":{0},"CurESignDir":{1})", row.mode, row.nearest));
        EXPECT_EQ(shows("PictureGo"), row.mode == 0);
        EXPECT_EQ(shows("RandomPointGo"), row.mode != 0);
        for (int i = 0; i < 4; ++i) {
            SCOPED_TRACE(testing::Message() << row.mode << row.nearest << i);
            // Pictures are moved apart by 3 units per step to either side, so 10 puts red at 30
            // and blue at -30. Random points stay in place and shift the E inside the red texture
            // by -0.005 per step.
            if (row.mode == 0) {
                EXPECT_EQ(xOf(QByteArray("PictureGo/content/" + names[i] + "/red")), 3 * row.disparities[i]);
                EXPECT_EQ(xOf(QByteArray("PictureGo/content/" + names[i] + "/blue")),
                          -3 * row.disparities[i]);
            } else {
                // RightE lies directly under content, the other three under content/Red.
                QByteArray red =
                    (i == 1 ? "RandomPointGo/content/" : "RandomPointGo/content/Red/") + names[i] + "/red";
                EXPECT_NEAR(at(red).property("offset").toDouble(), -0.005 * row.disparities[i], 1e-6);
                EXPECT_EQ(at(red).property("subTex"), u"Texture/Stereo/RandomPoint/E1_red"_s);
            }
        }
    }
    // Only the nearest target's label carries the disparity; after the last row that is the left
    // one.
    EXPECT_EQ(textAt("RandomPointGo/content/lefttx"), "左边（200''）");
    EXPECT_EQ(textAt("RandomPointGo/content/downtx"), "下边");
}

// IsLeft decides which part flickers at full strength; the other keeps still at an opacity of 0.7.
// The flickering part here is ESignOne first and ESignTwo after the change.
TEST_F(VisionViews, OnePartOfTheEFlickersAndTheOtherIsDimmed) {
    auto opacity = [](const char* path) { return at(path).property("opacity").toDouble(); };
    see(simultaneous);
    EXPECT_EQ(pictureAt("ESignOne"), "Texture/Simultaneous/300/2_r");
    EXPECT_EQ(pictureAt("ESignTwo"), "Texture/Simultaneous/300/2_1_r");
    EXPECT_EQ(at("ESignOne").position(), QPointF(-120, 10));
    EXPECT_NEAR(opacity("ESignTwo"), 0.7, 1e-6);
    // Three ticks make 0.375 s, still short of the half second after which the part disappears;
    // the fourth reaches it.
    tick(3, 0.125);
    EXPECT_TRUE(shows("ESignOne"));
    tick(1, 0.125);
    EXPECT_FALSE(shows("ESignOne"));
    EXPECT_NEAR(at("FlickerBG").turn(), 5, 1e-6);

    change(R"("IsLeft":0,"FlickerTime":1,"isFlickerBg":0)");
    // The part was hidden a moment ago. Now that it is the dimmed one, it must be visible again at
    // once.
    EXPECT_TRUE(shows("ESignOne"));
    EXPECT_EQ(pictureAt("ESignOne"), "Texture/Simultaneous/300/3_1_b");
    EXPECT_EQ(pictureAt("FlickerBG"), "Texture/Simultaneous/bg_blue");
    EXPECT_NEAR(opacity("ESignOne"), 0.7, 1e-6);
    EXPECT_EQ(opacity("ESignTwo"), 1);
    // FlickerTime 1 halves the interval: two ticks, 0.25 s, are enough.
    tick(2, 0.125);
    EXPECT_FALSE(shows("ESignTwo"));
    EXPECT_FALSE(shows("FlickerBG"));
    // The same 5 degrees as before the two ticks: with isFlickerBg 0 the background has stopped
    // turning.
    EXPECT_NEAR(at("FlickerBG").turn(), 5, 1e-6);

    // The flash ends while ESignTwo is hidden, and the part must not stay that way.
    change(R"("IsFlash":0)");
    tick(2, 0.125);
    EXPECT_TRUE(shows("ESignTwo"));
}

// The four states go to one open view, so each report has to hide what the previous layout showed
// as well as fill its own.
TEST_F(VisionViews, DeinhibitionLaysOutTheAnswersOfItsKind) {
    see(deinhibition);
    EXPECT_EQ(textAt("Game/EAnswer/1/Text"), "向下");
    EXPECT_FALSE(shows("ImageType"));
    report(numbers.state);
    // The second entry of mAnswerIndex, [5,8,0,3]. With the E the same button names a direction
    // instead.
    EXPECT_EQ(textAt("Game/EAnswer/1/Text"), "8");
    change(R"("mSelectState":1,"mCurKind":2)");
    EXPECT_TRUE(shows("Game/EAnswer") && shows("DownGray"));
    report(graphics.state);
    EXPECT_THAT(pictureAt("Game/GraphyAnswer/2"), EndsWith("AnswerGraphy/daan_10"));
    EXPECT_FALSE(shows("Game/EAnswer"));
    report(kinds.state);
    EXPECT_TRUE(shows("ImageType"));
    EXPECT_FALSE(shows("DownGray") || shows("Game/GraphyAnswer"));
}

// The device's list is taken as a whole each time: a picture no longer listed comes back.
TEST_F(VisionViews, FoundPicturesAreGoneWhileTheDeviceListsThem) {
    see(search);
    // mDomoIndex 5 is no index into mImageName_b, whose entry 5 is the butterfly. The names there
    // are split at the first underscore, so 1_dog_bone is dog_bone in folder 1.
    EXPECT_EQ(pictureAt("Game/Item"), "Texture/Games/Game_ScanDocotor/demo/cat");
    EXPECT_EQ(pictureAt("Game/Content/1"), "Texture/Games/Game_ScanDocotor/1/dog_bone");
    EXPECT_FALSE(shows("Game/Content/8"));
    change(R"("mAnswerIndex_b":[1])");
    EXPECT_TRUE(shows("Game/Content/8"));
    EXPECT_FALSE(shows("Game/Content/1"));
}

TEST_F(VisionViews, ReadingChangesBetweenOptotypesAndStory) {
    see(story);
    EXPECT_FALSE(shows("E") || shows("handImg") || shows("AllBtn"));
    // Tags in the story must come out as characters, not as formatting. An icon of -1 is shown as
    // unknown.
    change(R"("CurTextContent":"<b>山</b>","StartIconTx":-1)");
    EXPECT_EQ(textAt("Content"), "<b>山</b>");
    EXPECT_EQ(textAt("DownGray/StartIcon/CorrectCount"), "未知");

    report(reading.state);
    EXPECT_FALSE(shows("Content"));
    // dirs counts quarter turns: 3 gives 270 degrees. curAnswerE 2 is the third E, so the hand is
    // placed under e3.
    EXPECT_EQ(at("E/e3").turn(), 270);
    EXPECT_EQ(at("handImg").position(), QPointF(-22, -74));
    EXPECT_EQ(at("handImg").worldPosition().x(), at("E/e3").worldPosition().x());
    // The start value that isn't a number becomes a slash.
    EXPECT_EQ(textAt("DownGray/StartNegative/CorrectCount"), "/");
    EXPECT_EQ(textAt("DownGray/CurPositive/CorrectCount"), "+1.50");
    // 2 right out of 2 + 1, rounded.
    EXPECT_EQ(textAt("DownGray/CorrectRate/CorrectCount"), "0.67");

    // A single E takes the middle place, e2, with the first direction: 2 gives 180 degrees.
    // curAnswerE is still 2 and now points past the only E, so the hand goes away.
    change(R"("CountOfE":1,"dirs":[2])");
    EXPECT_FALSE(shows("E/e1") || shows("E/e3") || shows("handImg"));
    EXPECT_EQ(at("E/e2").turn(), 180);
    EXPECT_EQ(pictureAt("E/e2"), "Texture/Common/E/0_1");
}

TEST_F(VisionViews, PursuitCountsAlsoWithoutItsE) {
    see(pursuit);
    EXPECT_EQ(pictureAt("baiyuan/e"), "Texture/Common/E/0_3");
    // Directions are numbered differently from dirs in reading: 3 is 90 degrees here and 270
    // there.
    EXPECT_EQ(at("baiyuan/e").turn(), 90);
    // The counts have to follow the state even when there is no E to draw, and an empty accuracy
    // reads as 0.0.
    change(R"("ShowE":0,"CorrectNumber":19,"Accuracy":"")");
    EXPECT_FALSE(shows("baiyuan"));
    EXPECT_EQ(textAt("bg/result/CorrectCount"), "答对数：19");
    EXPECT_EQ(textAt("bg/result/WrongCount"), "错误数：3");
    EXPECT_EQ(textAt("bg/result/Accuracy"), "正确率：0.0");
}

TEST_F(VisionViews, TracingMarksTheLineThatIsAskedAndItsAnswer) {
    see(modes);
    // While the mode panel is open, the answers behind it must not react to a press, to a tap with
    // a second finger on the panel, or to the keyboard.
    press("Answer/Down/0/btn");
    tapWithSecondAt(middleOf(at("Answer/Down/0/btn")), middleOf(at("TipPanel")));
    for (int stops = 0; stops < 12; ++stops) {
        QTest::keyClick(Scene::window(), Qt::Key_Tab);
        EXPECT_FALSE(at("Answer").item()->isAncestorOf(Scene::window()->activeFocusItem()));
    }
    press("TipPanel/Bg/ModeToggle/2");
    press("TipPanel/Bg/SureButton");
    // Just the chosen mode: had one of the earlier touches come through, its message would be here
    // too.
    EXPECT_EQ(sent(), "25036 2");

    report(tracing.state);
    // With the panel gone the keyboard reaches the answers: Tab goes from button 0 to button 1,
    // and Space presses it, 10 + 1.
    at("Answer/Down/0/btn").item()->forceActiveFocus();
    for (Qt::Key key : {Qt::Key_Tab, Qt::Key_Space}) QTest::keyClick(Scene::window(), key);
    EXPECT_EQ(sent(), "25036 11");
    // Picture files count from 1: question 29 is file 30, and the asked question, entry 2 with
    // index 9, is file 10.
    EXPECT_EQ(pictureAt("Left/3/Image"), "Texture/Games/TheFollowTrain2/30");
    EXPECT_EQ(pictureAt("Answer/AnserImage"), "Texture/Games/TheFollowTrain2/10");
    change(R"("CurrentSelectIdx":4)");
    // The line asked is CurrentAnswerIdx, 2. Its answer is AnswerIdxList[2] = 4, and 4 stands at
    // place 3 of AnswerSelectIdxList, so text 3 is red and reads entry 4 of the contents, "5". The
    // toggle that is on follows CurrentSelectIdx alone.
    for (int i = 0; i < 5; ++i) {
        auto in = [i](QStringView path) { return format(path, i).toUtf8(); };
        EXPECT_EQ(at<Curve>(in(u"Lines/{0}")).color(), i == 2 ? Qt::red : Qt::black);
        EXPECT_EQ(at<Text>(in(u"Answer/Down/{0}/Text")).color(), i == 3 ? Qt::red : Qt::black);
        EXPECT_EQ(at<Toggle>(in(u"Answer/Down/{0}")).isOn(), i == 4);
    }
    EXPECT_EQ(textAt("Answer/Down/3/Text"), "5");
    // The last line has nine numbers: four points and a 7 without a partner, which is dropped.
    EXPECT_EQ(at("Lines/4").property("points").value<QList<QPointF>>().last(), QPointF(400, 0));

    // TrainKind 1 asks with characters in place of pictures, and TrainLevel 1 with whole words;
    // the same index list then looks up text.
    change(R"("TrainKind":1,"QuestionIdxList":[0,1,2,3,326])");
    EXPECT_EQ(textAt("Answer/AnserText"), "耳");
    EXPECT_EQ(textAt("Left/4/Text"), "黎");
    EXPECT_FALSE(shows("Left/4/Image"));
    EXPECT_THAT(textAt("Answer/HitText"), testing::StartsWith("相对应的文字"));
    change(R"("TrainLevel":1,"QuestionIdxList":[0,1,121,3,263])");
    EXPECT_EQ(textAt("Answer/AnserText"), "西红柿");
    EXPECT_EQ(textAt("Left/4/Text"), "出发");
    savePicture(u"tracing-words"_s);
}

// Each damage is valid JSON with values out of range, too large for an integer, or in lists too
// short. The view has to keep its last good picture, to the pixel, and log no complaint.
TEST_F(VisionViews, DamagedStatesLeaveTheViewAsItIs) {
    // Some values sit right at an edge: index 160 follows the last usable 159, and 4294967295 is
    // the largest 32-bit number, where adding 1 wraps to 0.
    const std::pair<const Typical&, const char*> rows[] = {
        {fusion, R"("BlueEIndex":160,"RedEIndex":65535,"mBlackImageRnd":1073741824)"},
        {fusion, R"("mBlackImageRnd1":4294967295,"rTemp":80,"ESize":9)"},
        {vector, R"("Pos_x_red":1e30,"Pos_x_blue":-1e30)"},
        {stereo, R"("ranDir":8,"index":1e30)"},
        {stereoDots, R"("ranDir":4,"elseIndex":-1e30)"},
        {simultaneous, R"("oneX":1e30,"FlickerTime":4294967295)"},
        {numbers, R"("mAnswerIndex":[5])"},
        {graphics, R"("mAnswerIndex":[])"},
        {search, R"("mDomoIndex":23,"mAnswerIndex_b":[-1,8,24],"mImageName_b":["cat",""])"},
        {search, R"("mDomoIndex":-1)"},
        {reading, R"("dirs":[],"curAnswerE":2147483647,"CountOfE":-5)"},
        {pursuit, R"("EIndex":11)"},
        {tracing,
         R"("QuestionIdxList":[-1,30],"AnswerContentList":[],"CurrentSelectIdx":5,"LinePos":[[],[],[],[]])"},
        {tracing,
         R"("TrainKind":0,"AnswerSelectIdxList":[-1,99],"LinePos":[[0,0,2147483647,9],[9999,0],[9999,0],
                     [9999,0],[9999,0]])"},
    };
    for (const auto& [typical, damage] : rows) {
        SCOPED_TRACE(damage);
        see(typical);
        // A frame without time passing: flicker and movement stand still, so a difference between
        // the pictures can only come from the damage.
        tick(1, 0);
        QImage before = windowPicture();
        change(damage);
        tick(1, 0);
        EXPECT_TRUE(windowPicture() == before);
        EXPECT_EQ(complaints(), "");
    }
}

// Each line here is 40 points running between opposite corners, far beyond the card. If every one
// of the 39 segments had a picture of its own extent, the memory would grow with the number of
// points.
TEST_F(VisionViews, ALineTakesNoMoreMemoryThanItsCard) {
    see(tracing);
    QString zigzag = u'[' + QStringList(20, u"-2000,-2000,2000,2000"_s).join(u',') + u']';
    change(format(uR"("LinePos":[{0}])", QStringList(5, zigzag).join(u',')));
    layOut();
    SceneObject line = at("Lines/0");
    double pixels = 0;
    for (const SceneObject& picture : line.children())
        pixels += picture.size().width() * picture.size().height();
    // Without any picture the upper limit below would hold for no reason.
    EXPECT_GT(pixels, 0);
    EXPECT_LT(pixels, 1.2 * line.size().width() * line.size().height());
}

// A name that leaves the picture folder, carries markup or matches no file has to end as no
// picture.
TEST_F(VisionViews, NamesFromTheDeviceLeadToPicturesAlone) {
    see(deinhibition);
    for (const char* name :
         {"../packaged/Icon/up", "/etc/passwd", "Icon/up?red'/><image href='x", "nothing"}) {
        change(format(uR"("mImageName_b":"{0}")", name));
        EXPECT_EQ(pictureAt("Game/Item"), "") << name;
    }
    see(search);
    // Split at the underscore, this would be the file up in a folder three levels higher.
    change(R"("mImageName_b":["../../../Icon_up"])");
    EXPECT_EQ(pictureAt("Game/Content/0"), "");
    EXPECT_EQ(complaints(), "");
}

// A picture that can't be read is null, and two that look alike can't be told apart by the operator.
TEST_F(VisionViews, ThePicturesOfASetDiffer) {
    // Compares each rendered picture with all those before it in the set, pixel by pixel, at 48 by
    // 48.
    auto expectDifferent = [](QStringView pattern, int first, int last) {
        QList<QImage> seen;
        for (int i = first; i <= last; ++i) {
            QImage picture = pictureOf(format(pattern, i), {48, 48});
            EXPECT_FALSE(picture.isNull() || seen.contains(picture)) << format(pattern, i).toStdString();
            seen += picture;
        }
    };
    expectDifferent(u"Texture/Games/TheFollowTrain2/{0}", 1, 30);
    expectDifferent(u"Texture/Games/Game_RBDeinhibition/Item/Num_{0}", 0, 9);
    expectDifferent(u"Texture/Simultaneous/300/{0}_r", 1, 4);
    // The second placeholder is appended after format() has filled in the folder; inside the first
    // pattern it would be replaced by the folder number too.
    for (int folder = 1; folder <= 20; ++folder)
        expectDifferent(format(u"Texture/blend/black/{0}/black_", folder) + u"{0}"_s, 1, 4);
    EXPECT_EQ(complaints(), "");
}
