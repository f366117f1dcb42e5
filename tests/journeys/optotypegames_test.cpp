/*
 * Opens the live view of each optotype training and answers it as an operator would, once rightly
 * and once wrongly, then checks that both answers arrive in the clinic's results. A table of games
 * supplies the view, the device's game number, the prescription and the button layout, and one
 * parameterized test runs over it. Watched does the common start, from prescribing to the open
 * view, and reads from the device's log which direction is asked for. Two further tests cover the
 * after-image levels and a device that dies while loading.
 */
#include <QRegularExpression>

#include "journeys/journey.h"

namespace {

const QString stateLine = u"> RESP_cmd_resp_bt_e_orientation"_s, loading = u"Canvas/LoadingPanel"_s;
const QString accommodation =
    u"traintype=12 eyeNMT=1 picsize=3 negpicsize=4 righteyepositive=2 righteyenegative=4"_s;

// Where a view has the buttons for left, right, up and down, and what it shows after a right and a wrong
// answer.
struct Layout {
    // The order is fixed: direction() returns the index into this list, with 0 for left, 1 for
    // right, 2 for up and 3 for down.
    QStringList pad;
    QString oneRight, oneWrong;
};
const Layout overlay = {{u"BasePanel/AllBtn/LeftButton"_s, u"BasePanel/AllBtn/RightButton"_s,
                         u"BasePanel/AllBtn/UpButton"_s, u"BasePanel/AllBtn/DownButton"_s},
                        u"BasePanel/DownGray/Correct/CorrectCount 1 P:(1)/N:(0)"_s,
                        u"BasePanel/DownGray/Wrong/CorrectCount 1 P:(0)/N:(1)"_s};
const Layout fixation = {{u"DirBt/left"_s, u"DirBt/right"_s, u"DirBt/Up"_s, u"DirBt/under"_s},
                         u"result/CorrectCount 答对数：1"_s,
                         u"result/Accuracy 正确率：0.50"_s};
const Layout saccades = {
    {u"AllBtn/LeftButton"_s, u"AllBtn/RightButton"_s, u"AllBtn/UpButton"_s, u"AllBtn/DownButton"_s},
    u"DownGray/AnswerCorrect/CorrectCount 1"_s,
    u"DownGray/AnswerWrong/WrongCount 1"_s};

// The first patient's day of one item, with the live view open.
struct Watched {
    Clinic clinic;
    Operator wang{clinic};
    Device device;
    QString card, view;

    Watched(const QString& item, int game, const QString& name, double speed = 3)
        : device(clinic, format(u"--hold --speed {0} --game {1}", speed, game)),
          view(u"Canvas/TrainingPanel/"_s + name + u'/') {
        // The prescription must be in the clinic before the login and the start that follow. The
        // long sumtime is added to each item, whatever game is played.
        clinic.prescribe(1, {item + u" sumtime=3000"_s});
        wang.logsIn();
        card = wang.startsTraining(1, device);
        wang.opensLiveView(card);
    }

    // Of the E that the patient is asked for, from 0: left, right, up, down.
    int direction() const {
        // The newest state line counts, and there must be one. The log numbers directions from 1,
        // so a 3 becomes 2, up. Without a match the result is -1, for which pad.value() gives an
        // empty path.
        QString line = device.all(stateLine).last();
        return QRegularExpression(u"CurESignDir\\D+(\\d)"_s).match(line).captured(1).toInt() - 1;
    }
};

struct Game {
    const char* name;
    QString view;
    int id;
    QString shown;  // something of its scene that only a state of the device brings up
    QString item = accommodation;
    const Layout* layout = &overlay;
};
// GoogleTest finds this by argument lookup and prints the name in its messages instead of the
// bytes of the struct.
void PrintTo(const Game& game, std::ostream* out) { *out << game.name; }

// SmallGrid and LargeGrid share one view and differ in game number and in what is shown. The last
// two rows override the default item and layout, as their views have other buttons and counters.
const Game games[] = {
    {"E", u"TrainingAdjustItem"_s, 0, u"ESign"_s},
    {"Mice", u"Game_MiceEatCookies"_s, 1, u"Food_f"_s},
    {"Ringtoss", u"Game_Ringtoss"_s, 2, u"Model"_s},
    {"Target", u"Game_ShootTarget"_s, 3, u"Model"_s},
    {"Shopping", u"Game_Shopping"_s, 4, u"goods"_s},
    {"Bombs", u"Game_BombDisposalExpert"_s, 6, u"FirstRank"_s},
    {"Cubes", u"Game_CubeGame"_s, 7, u"Item_1"_s},
    {"SmallGrid", u"Game_MulEGame"_s, 8, u"HandSign"_s},
    {"LargeGrid", u"Game_MulEGame"_s, 9, u"ESignContainer/ESign_6_6"_s},
    {"Fixation", u"WatchTrain"_s, 0, u"picE"_s, u"traintype=121 picsize=4"_s, &fixation},
    {"Saccades", u"Game_ScanView"_s, 0, u"Game/Content"_s, u"traintype=131 picsize=4"_s, &saccades},
};

struct OptotypeGame : testing::TestWithParam<Game> {};

TEST_P(OptotypeGame, IsFollowedAndAnswered) {
    const Game& game = GetParam();
    Watched day(game.item, game.id, game.view);
    day.wang.does(format(u"wait {0}{1} 30\ngone {2}", day.view, game.shown, loading));
    auto answer = [&](int direction, const QString& shown) {
        day.wang.does(
            format(u"press {0}{1}\nexpect {0}{2}", day.view, game.layout->pad.value(direction), shown));
    };
    // The direction is read anew for each answer, because a new E may follow the first. Adding 1
    // modulo 4 always gives a wrong one: from 3, down, it goes to 0, left.
    answer(day.direction(), game.layout->oneRight);
    answer((day.direction() + 1) % 4, game.layout->oneWrong);
    day.wang.does(u"shot view.png\nsize 1280 800\nshot small.png"_s);

    day.device.finishes();
    day.wang.does(u"gone Canvas/TrainingPanel 20"_s);
    // Asks repeatedly, since the closed panel does not mean that the result has reached the
    // clinic. One right and one wrong answer read as "1 1".
    day.wang.waitsUntil(u"the result"_s, [&] {
        return day.clinic.ask(
                   u"SELECT correctcount, wrongcount FROM kdvex_peopletrainlist WHERE peopleid = 1"_s) ==
               u"1 1";
    });
}
INSTANTIATE_TEST_SUITE_P(Each, OptotypeGame, testing::ValuesIn(games));

TEST(OptotypeGames, AnAfterImageGoesThroughItsLevels) {
    Watched day(u"traintype=112 eyeNMT=1 picsize=1"_s, 0, u"AfterImageTrain"_s);
    day.wang.does(format(u"expect {0}ProgramText 后像训练(右眼)", day.view));
    // The order is part of the test: each level is awaited only after the one before it has been
    // seen.
    for (const char* level : {"two", "three", "first"})
        day.wang.does(format(u"wait {0}{1} 30\nshot {1}.png", day.view, level));
}

TEST(OptotypeGames, ADeviceThatDiesBeforeItsNextCubeLeavesTheTabletUsable) {
    // A speed of 0.3, a tenth of the default, keeps the loading panel up long enough for the
    // device to die behind it.
    Watched day(accommodation, 7, u"Game_CubeGame"_s, 0.3);
    day.wang.does(u"wait "_s + loading);
    day.device.dies();
    day.wang.does(
        format(u"gone {0} 15\nexpect {1}BasePanel/StateChip 已断开\nshot lost.png", loading, day.view));
}

}  // namespace
