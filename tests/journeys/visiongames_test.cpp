/*
 * Plays a training for each row of a table, from the prescription to the question about the
 * report. The row's item is prescribed to patient 1, the operator logs in, starts it on a device
 * and opens the live view. The direction that the device reports is then put into the row's steps,
 * which answer in the game and check the counters. At the end the device finishes, and the
 * training panel must give way to the dialog.
 */
#include <QRegularExpression>

#include "journeys/journey.h"

namespace {

// In the steps "@" stands for the view, "{0}" for the direction that the device asks for first, and "{1}" for
// the same in small letters. A text that they print must not be empty.
struct VisionGame {
    // Becomes the last part of the test's name, so it must be unique and consist of letters,
    // digits or underscores.
    const char* name;
    // The prescription's fields as name=value pairs; the test appends sumtime=300 to them.
    const char* item;
    int game;
    // The view's name below Canvas/TrainingPanel. With TrainingBlendItem, "@ResultImg" becomes
    // Canvas/TrainingPanel/TrainingBlendItem/ResultImg.
    const char* view;
    const char* steps;
};

// GoogleTest finds this function by the type of its argument, so it has to stay in the namespace
// of VisionGame. PrintToStringParamName takes the test names from it.
void PrintTo(const VisionGame& game, std::ostream* out) { *out << game.name; }

// The expected values follow from the presses in the same row. Stereo answers once in the asked
// direction and once with NoClear, one right of two, so its rate is 0.50. VariableVector goes one
// step to +1.64, back to 0.00 and on to -1.64.
const VisionGame visionGames[] = {
    {"Simultaneous", "traintype=21 tss_stimulatebackground=1 inhibitionarg=3", 1001,
     "TrainingSimultaneousItem",
     "wait @FlickerBG\npress @AllBtn/UpButton\nexpect @DownGray/AnswerWrong/WrongCount 1"},
    {"Deinhibition", "traintype=21", 1002, "Game_RBDeinhibition",
     "press @ImageType/Gra\npress @Game/GraphyAnswer/1\nexpect @DownGray/AnswerRate/CorrectRate 0.00"},
    {"PictureSearch", "traintype=21", 1003, "Game_ScanDocotor",
     "press @Game/Content/0\nexpect @DownGray/AnswerWrong/WrongCount 1"},
    {"Fusion", "traintype=32 fusiontype=1 fusionconverge=25 fusiondivide=8", 2001, "TrainingBlendItem",
     "expect @DownGray/FuCou/WrongCount +4△\nexpect @DownGray/FenKai/CorrectCount /\nwait @ResultImg"},
    {"VariableVector", "traintype=32 fusiontype=1 fusiontraintype=1", 2002, "VariableVectorTrain",
     "press @bg/right\nexpect @DownGray/tx_angle +1.64\npress @bg/SignBt\nexpect @DownGray/tx_angle 0.00\n"
     "press @bg/overBt\nexpect @DownGray/tx_angle -1.64"},
    {"Stereo", "traintype=41 stere=200 sightingmarktype=1", 0, "TrainingStereoItem",
     "wait @RandomPointGo\nexpect @DownGray/setero/CorrectCount 200\"\npress @AllBtn/{0}Button\n"
     "press @AllBtn/NoClear\nexpect @DownGray/AnswerRate/CorrectRate 0.50"},
    {"Pursuit", "traintype=141 picsize=8", 14001, "TheFollowTrain",
     "wait @baiyuan\npress @bt/dir/{1}\nexpect @bg/result/Accuracy 正确率：1.00"},
    {"LineTracing", "traintype=141", 14002, "TheFollowTrain2",
     "press @TipPanel/Bg/ModeToggle/2\npress @TipPanel/Bg/SureButton\ngone @TipPanel\nwait @Left/0/Text\n"
     "press @Answer/Down/2/btn\nexpect @Right/0/Text 甲"},
    {"Reading", "traintype=211 lefteyepositive=2 picsize=3 sightingmarktype=1", 0, "Game_PNLensReading",
     "wait @handImg\nexpect @DownGray/CurPositive/CorrectCount 1.50\npress @AllBtn/{0}Button\n"
     "expect @DownGray/Correct/CorrectCount 1"},
    {"Story", "traintype=211 inhibitionarg=1", 0, "Game_PNLensReading",
     "press @Content/skipPage\nexpect @DownGray/Correct/CorrectCount 1\ntext @Content"},
};

}  // namespace

struct VisionGames : testing::TestWithParam<VisionGame> {};

TEST_P(VisionGames, RunsAndIsAnswered) {
    const VisionGame& game = GetParam();
    // The clinic comes first because the operator and the device are built on it; being declared
    // later, they are also destroyed before it.
    Clinic clinic;
    clinic.prescribe(1, {format(u"{0} sumtime=300", game.item)});
    Operator wang(clinic);
    Device device(clinic, format(u"--hold --game {0}", game.game));
    wang.logsIn();
    wang.opensLiveView(wang.startsTraining(1, device));

    // The pattern wants a backslash before the closing quote, as the field stands in JSON that is
    // itself quoted inside a string.
    static const QRegularExpression direction(uR"(CurESignDir\\":(\d))"_s);
    // The steps can't be put together before this message has come, since it tells which button is
    // the right answer.
    QString state = wang.waitsFor(device, u"> RESP_cmd_resp_bt_e_orientation"_s);
    // The digit is the place in the list: 1 gives Left and 4 gives Down. Without a match toInt()
    // yields 0 and the direction becomes "-", for which the steps name no button.
    QString asked = u"- Left Right Up Down"_s.split(u' ').value(direction.match(state).captured(1).toInt());
    QString view = format(u"Canvas/TrainingPanel/{0}/", game.view);
    // The directions are filled in first and "@" is replaced in the result. The loop goes over the
    // texts that the steps printed, such as the page in the Story row.
    for (const QString& text :
         wang.does(format(QString::fromUtf8(game.steps), asked, asked.toLower()).replace(u'@', view)))
        EXPECT_FALSE(text.isEmpty());
    wang.does(u"frames 90\nshot view.png\nsize 1280 800\nshot small.png"_s);

    device.finishes();
    wang.does(
        format(u"gone Canvas/TrainingPanel\nexpect {0}ContentText 训练已结束，是否查看训练报告", dialog));
}

// The empty first argument leaves out the prefix, so a test is called
// VisionGames.RunsAndIsAnswered/Fusion, for example.
INSTANTIATE_TEST_SUITE_P(, VisionGames, testing::ValuesIn(visionGames), testing::PrintToStringParamName());
