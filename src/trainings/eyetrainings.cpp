// After-image, fixation and saccades.

#include <numbers>

#include "device/records/trainingparams.h"
#include "device/records/trainingstates.h"
#include "platform/frames.h"
#include "trainings/optotypeviews.h"
#include "trainings/pictures/gamepictures.h"
#include "trainings/score.h"
#include "views/answers.h"
#include "views/optotypes.h"

namespace {

// Only the first eleven sizes count: index 10 is the last that gives one.
QString chartSize(quint32 index) { return smallestFirst.first(11).value(index); }  // empty: there is none

class AfterImageTrain : public LiveView<SubGameSysAfterImageData> {
public:
    using LiveView::LiveView;

    // Each level has its own group and its own field for the picture. A level other than 1 and 2
    // takes the last branch, but its group is visible at level 3 alone.
    void show(const SubGameSysAfterImageData& now) override {
        firstGo.setActive(now.Level == 1);
        twoGo.setActive(now.Level == 2);
        threeGo.setActive(now.Level == 3);
        if (now.Level == 1)
            showInItsSize(circleImg, afterImageCircles.path(now.Model));
        else if (now.Level == 2)
            showInItsSize(twoImg, afterImageAnimals.path(now.TwoRan1));
        else
            showInItsSize(threeImg, afterImageThings.path(now.ThreeRan));
    }

private:
    Child<> firstGo{this, "first"}, twoGo{this, "two"}, threeGo{this, "three"};
    Child<Image> circleImg{this, "first/circle"}, twoImg{this, "two/Img"}, threeImg{this, "three/Img"};
};

// States set the sign, the scores and the circle; between them OnUpdate turns the circle that is
// shown, and shrinkRings scales the rings inside the third circle. Both go on without new states.
class WatchTrain : public LiveView<SubGameSysWatchData> {
public:
    using LiveView::LiveView;

    void OnShow() override {
        LiveView::OnShow();
        start(whileShown, shrinkRings());
    }

    void show(const SubGameSysWatchData& now) override {
        // The sign itself keeps turn 0, because the direction is set on its parent picE. That lets
        // OnTrainParams change the size without knowing the direction.
        showE(m_sign, chartSize(now.PicSize), 0);
        picE.setTurn(turnOfDirection(now.CurESignDir));
        picE.setActive(true);
        leve = now.curLeve;
        // An index beyond the four circles leaves the former circle visible and turning.
        if (now.CircleIndex < Circles.size()) {
            CircleIndex = now.CircleIndex;
            for (quint32 i = 0; i < Circles.size(); ++i) Circles[i].setActive(i == CircleIndex);
        }
        CorrectCountText.setText(format(u"答对数：{0}", now.CorrectNumber));
        WrongCountText.setText(format(u"错误数：{0}", now.WrongCount));
        AccuracyText.setText(u"正确率："_s + (now.Accuracy.isEmpty() ? u"0.0"_s : now.Accuracy));
    }

    void OnUpdate(double seconds) override {
        // Until a state has named a valid circle there is nothing to turn.
        if (!CircleIndex) return;
        // Whole-number division: level 1 adds 0, levels 2 and 3 add 1, level 4 adds 2.
        quint32 faster = leve / 2;
        // In degrees, for the time since the last update. At level 1 a circle turns 108 degrees a
        // second, and the one with index 1 only 54. At level 4 these become 288 and 234, since the
        // addition isn't halved.
        double degrees = 90 * ((CircleIndex == 1 ? Speed / 2 : Speed) + faster) * seconds;
        const SceneObject& circle = Circles[*CircleIndex];
        // The circle with index 3 turns against the others. The remainder keeps the turn from
        // growing without end.
        circle.setTurn(std::fmod(circle.turn() + (CircleIndex == 3 ? degrees : -degrees), 360));
    }

    // A changed size shows before the device has reported it.
    void OnTrainParams(const QString& mac) {
        // Messages about other devices are ignored, and so is one that comes while no watch
        // parameters are running.
        auto* param = runningParam<SubGameWatchTrainingParam>(*device);
        if (mac == device->Mac && param) showE(m_sign, chartSize(param->PicSize), 0);
    }

private:
    static constexpr double Speed = 1.2;
    static constexpr int ringCount = 10;

    // Each second another ring begins to shrink, which takes as many seconds as there are rings. A pause
    // doesn't stop the rings.
    Routine shrinkRings() {
        QList<SceneObject> rings;
        // The first ring has no number in its name; the others run from CircleKid1 to CircleKid9.
        for (int i = 0; i < ringCount; ++i)
            rings += Circles[2].find(u"CircleKid"_s + (i ? QString::number(i) : QString()));
        // The loop has no end of its own: it relies on being started with whileShown. The time of
        // the start is kept, so the scales follow from the clock and don't add up errors from
        // frame to frame.
        for (double begin = Frames::instance().time();;) {
            co_await nextFrame();
            double passed = Frames::instance().time() - begin;
            // Ring i stays untouched for its first i seconds, then goes from full size towards
            // nothing and starts again. After 12.5 seconds ring 0 is 2.5 seconds into its second
            // round, at scale 0.75, and ring 3 is 9.5 seconds into its first, at 0.05.
            for (int i = 0; i < ringCount && i < passed; ++i)
                rings[i].setScale(1 - std::fmod(passed - i, ringCount) / ringCount);
        }
    }

    Children<SceneObject, 4> Circles{this, "CircleGroup/Circle{0}", 1};
    Child<> picE{this, "picE"};
    Child<Image> m_sign{this, "picE/E"};
    Child<Text> CorrectCountText{this, "result/CorrectCount"};
    Child<Text> WrongCountText{this, "result/WrongCount"};
    Child<Text> AccuracyText{this, "result/Accuracy"};
    // Empty until the first valid index, which keeps OnUpdate idle.
    std::optional<quint32> CircleIndex;  // of the one that is shown
    quint32 leve = 1;
};

class Train_ScanView : public LiveView<SubGameSysScanTrainingData> {
public:
    using LiveView::LiveView;

    // The first target stands on the right, and the others follow counter-clockwise.
    void Init() override {
        // The targets stand 30 degrees apart. Their order in gos is the order of the angles, and
        // CurBallIndex picks from it: index 3 is at 90 degrees, straight above the centre.
        constexpr double radius = Scene::size.height() / 3.5 * scaleRatio;
        for (int i = 0; i < BallCount; ++i) {
            double angle = 2 * std::numbers::pi * i / BallCount;
            gos += Root.clone(u"Item"_s, mContent);
            gos.last().setPosition(QPointF(std::cos(angle), std::sin(angle)) * radius);
        }
    }

    void show(const SubGameSysScanTrainingData& now) override {
        m_score.show(now.CorrectNumber, now.WrongTx);
        // An index without a size keeps the last good one, which showE below then uses again.
        if (QString size = chartSize(now.PicSize); !size.isEmpty()) m_size = size;
        mItem.setActive(now.mIsNewMod);
        mContent.setActive(!now.mIsNewMod);
        // An index beyond the twelve targets gives an empty object. The block is then skipped, and
        // the sign of the former target takes the new direction.
        if (SceneObject ball = now.mIsNewMod ? SceneObject(mItem) : gos.value(now.CurBallIndex)) {
            // The old sign is hidden before m_sign moves on; otherwise a former target would keep
            // its E.
            m_sign.setActive(false);
            m_sign = ball.find<Image>(u"ESign"_s);
        }
        showE(m_sign, m_size, turnOfDirection(now.CurESignDir));
    }

private:
    static constexpr int BallCount = 12;
    static constexpr double scaleRatio = 0.75;

    Child<> mContent{this, "Game/Content"};
    Child<> mItem{this, "Game/Item"};  // the one target of the newer mode
    Score m_score{this};
    QList<SceneObject> gos;
    Image m_sign;  // of the current target
    QString m_size;
};

}  // namespace

const Screen AfterImageTrainScreen =
    liveView<AfterImageTrain>("Games/AfterImageTrain/AfterImageTrain", {spread()});

// The view hears the parameter event to apply a new size at once; the other buttons and states
// don't pass through OnTrainParams.
const Screen WatchTrainScreen =
    liveView<WatchTrain>("Games/WatchTrain/WatchTrain",
                         pad("DirBt/Up", "DirBt/under", "DirBt/left", "DirBt/right", Clicks) << spread(),
                         {hears(PanelEvents::EVENT_RECEIVE_TRAIN_PARAMS, &WatchTrain::OnTrainParams)});

const Screen ScanTrainScreen =
    liveView<Train_ScanView>("Games/Game_ScanView/Prefabs/Game_ScanView",
                             trainingPad() + QList{numbered("AllBtn/NoClear", Held, 5), spread()});
