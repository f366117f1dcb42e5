/*
 * Measures the views of the vision trainings: how long each takes to open, and how long its
 * slowest frame takes when new pictures appear. A table pairs each training with a function that
 * makes its state number n as JSON. visionGames opens a view with state 0, reports the other
 * states one by one and lets the pictures finish loading after each. The last benchmark instead
 * times steady frames of one view whose pictures are already loaded.
 */
#include <QThread>

#include "liveviews.h"
#include "patients/gametypes.h"
#include "platform/pictures.h"
#include "trainings/pictures/silhouettes.h"

namespace {

using Type = GAME_TYPE_ENUM;
using Id = TRAINING_GAME_ID;

// Lets frames pass until all pictures are there, and gives the time of the slowest.
double slowestUntilShown() {
    double slowest = 0;
    while (picturesAreLoading()) {
        // The pause gives the loading time to go on and isn't part of the measured frame. If
        // nothing is loading, the loop is skipped and the result is 0.
        QThread::msleep(8);
        slowest = std::max(slowest, secondsOf([] {
                               QCoreApplication::processEvents();
                               OpenView::frame();
                           }));
    }
    return slowest;
}

// The states of each game by their number, with pictures that the earlier ones didn't have.

// The 160 pictures of a set and the 80 marks in 80 states.
QString fusion(int n) {
    // Picture numbers come in blocks of eight, four blue and then four red. State 5 has blue 9 and
    // red 13; state 79 has 155 and 159, so the 80 states use each of 0 to 159 once. The marks pair
    // n / 4 with n % 4.
    int blue = n / 4 * 8 + n % 4;
    return format(
        uR"({"BlueEIndex":{0},"RedEIndex":{1},"mBlackImageRnd":{2},"mBlackImageRnd1":{3},"rTemp":1,
                       "dTemp":2,"lTemp":3,"difficult":2})",
        blue, blue + 4, n / 4, n % 4);
}

QString search(int n) {
    QStringList names;
    for (const Silhouette& thing : Silhouette::all().first(24))
        names += format(uR"("{0}_{1}")", n, thing.name);
    return format(uR"({"mDomoIndex":{0},"mImageName_b":[{1}]})", n, names.join(u','));
}

// The number becomes the last digit: state 3 shows 3, 13, 23 and 33. Ten states thus cover 0 to 39
// without a repeat, and n has to stay a single digit.
QString deinhibition(int n) {
    return format(
        uR"({"mSelectState":2,"mCurKind":2,"mAnswerIndex":[{0},1{0},2{0},3{0}],
                       "mImageName_b":"Texture/Games/Game_RBDeinhibition/Item/Gra_{0}"})",
        n);
}

// Here too n is one digit: state 3 gives 3, 13 and 23, and a line with a point at -283.
QString tracing(int n) {
    QString line = format(u"[-400,280,-200,-280,0,280,200,-28{0},400,140]", n);
    return format(uR"({"CurState":1,"QuestionIdxList":[{0},1{0},2{0},0,1],"LinePos":[{1}]})", n,
                  QStringList(5, line).join(u','));
}

// Keeps the pointer and not a copy of the text, so it is meant for string literals.
std::function<QString(int)> numbered(const char* state) {
    return [state](int n) { return format(QString::fromUtf8(state), n); };
}

const struct {
    quint32 type, id;
    int states;
    std::function<QString(int)> state;
} games[] = {
    {Type::SIMULTANEOUSVISION, Id::SIMULTANEOUSTRAINING, 4,
     numbered(R"({"isFlickerBg":1,"imageBIndex":{0}})")},
    {Type::SIMULTANEOUSVISION, Id::RBDEINHIBITION, 10, deinhibition},
    {Type::SIMULTANEOUSVISION, Id::SCANDOCOTOR, 10, search},
    {Type::BLEND, Id::IMAGEBLEND, 80, fusion},
    {Type::BLEND, Id::REDBLUE, 6, numbered(R"({"difficult":{0}})")},
    {Type::STEREO, 0, 4, numbered(R"({"Sightingmarktype":1,"CurESignDir":1,"index":4,"ranDir":{0}})")},
    {Type::STEREO, 0, 8, numbered(R"({"CurESignDir":1,"index":4,"ranDir":{0}})")},
    {Type::FOLLOW_TRAIN, Id::FOLLOW_TRAIN, 11, numbered(R"({"ShowE":1,"EIndex":{0}})")},
    {Type::FOLLOW_TRAIN, Id::EYE_FOLLOW_TRAIN, 10, tracing},
    {Type::PN_READING_TRAIN, 0, 4, numbered(R"({"dirs":[{0},1,2]})")},
};

// Each for the first time, with its template to load and its pictures to draw.
void visionGames(benchmark::State& state) {
    OpenView(Type::ADJUST_CHECK_PRE, 0, u"{}"_s);  // the window and its fonts are there before any training
    double opening = 0, frame = 0;
    for (auto _ : state)
        for (const auto& game : games) {
            // Lets the construction be timed inside the lambda while the view lives on for the
            // other states. It is destroyed before the next game opens.
            std::optional<OpenView> view;
            opening = std::max(opening, secondsOf([&] { view.emplace(game.type, game.id, game.state(0)); }));
            frame = std::max(frame, slowestUntilShown());
            for (int n = 1; n < game.states; ++n) {
                // Made outside the timed part, so formatting doesn't count as frame time.
                QString live = game.state(n);
                frame = std::max(frame, secondsOf([&] {
                                     view->report(live);
                                     view->frame();
                                 }));
                frame = std::max(frame, slowestUntilShown());
            }
        }
    state.counters["opening"] = opening;
    state.counters["frame"] = frame;
}
// One iteration, since a second would no longer open anything for the first time.
BENCHMARK(visionGames)->Iterations(1)->Unit(benchmark::kMillisecond);
AddGoal visionOpenGoal({"the slowest view of fusion, pursuit and their like to its first frame, of 100 ms",
                        "visionGames:opening", nullptr, 0.1, 1});
AddGoal picturesGoal({"their slowest frame with new pictures, 240 in fusion, of 16 ms", "visionGames:frame",
                      nullptr, 16e-3, 1});

// Most of the stage changes at every frame.
void turningPatternFrame(benchmark::State& state) {
    OpenView view(Type::SIMULTANEOUSVISION, Id::SIMULTANEOUSTRAINING, uR"({"isFlickerBg":1,"IsFlash":1})"_s);
    // Waits for the pictures and drops the time, so that loading stays out of the loop.
    slowestUntilShown();
    for (auto _ : state) view.frame();
}
BENCHMARK(turningPatternFrame)->Unit(benchmark::kMillisecond);
AddGoal patternGoal({"a frame of the turning pattern, of 4 ms", "turningPatternFrame", nullptr, 4e-3, 1});

}  // namespace
