// The live views of simultaneous vision, de-inhibition and picture search.

#include "core/ui/restool.h"
#include "device/records/trainingstates.h"
#include "trainings/score.h"
#include "trainings/visionviews.h"

namespace {

// Two parts of a figure, of which one may flicker and the other is dimmed for the dominant eye.
class SimultaneousTrainingView : public LiveView<SubGameSysSimultaneousData> {
public:
    using LiveView::LiveView;

    void show(const SubGameSysSimultaneousData& now) override {
        m_score.show(now.CorrectNumber, now.WrongTx);
        bool isLeft = now.IsLeft == 1;
        FlickerBgTf.setActive(now.isFlickerBg == 1);
        FlickerBgTf.setPicture(isLeft ? u"Texture/Simultaneous/bg_red"_s : u"Texture/Simultaneous/bg_blue"_s);

        auto showPart = [&](const Image& part, const char* mark, double opacity) {
            // With IsLeft 1 and imageRIndex 3, the flickering part gets "3_r" and the other one
            // "3_1_r".
            part.setPicture(ResTool::LoadNoInstantiate(format(u"Texture/Simultaneous/300/{0}{1}_{2}",
                                                              isLeft ? now.imageRIndex : now.imageBIndex,
                                                              mark, isLeft ? "r" : "b")));
            part.setProperty("opacity", opacity);
            // Each new state shows both parts again. A part that the flicker had just hidden would
            // otherwise stay hidden when IsFlash ends or the side changes.
            part.setActive(true);
        };
        showPart(flickering(now), "", 1);
        // Each step of Dominanteye takes a tenth away: 3 gives 0.7, and from 10 on the part is
        // fully transparent.
        showPart(isLeft ? mEsTwo : mEsOne, "_1", std::max(1 - now.Dominanteye * 0.1, 0.0));

        // The parts share one height and move together: if one of the three numbers is no place,
        // both stay where they are.
        if (!isPlace(now.oneX) || !isPlace(now.twoX) || !isPlace(now.yPos)) return;
        mEsOne.setPosition({now.oneX, now.yPos});
        mEsTwo.setPosition({now.twoX, now.yPos});
    }

    void OnUpdate(double seconds) override {
        // There may be no state yet, and then there is nothing to turn or to flicker.
        const SubGameSysSimultaneousData* now = state();
        if (!now) return;
        if (now->isFlickerBg == 1) FlickerBgTf.setTurn(FlickerBgTf.turn() + degreesASecond * seconds);
        if (now->IsFlash != 1) return;
        mCurFlickerTime += seconds;
        // The time between two switches, so a whole flicker takes twice as long. FlickerTime 4
        // gives 1 / (5 * 2) = 0.1 seconds, which is five flickers a second. The added 1 keeps
        // FlickerTime 0 from dividing by zero, and gives 0.5 seconds.
        if (mCurFlickerTime < 1 / ((now->FlickerTime + 1.0) * 2)) return;
        // Time beyond the interval is dropped, so one update switches the part at most once,
        // however long it took.
        mCurFlickerTime = 0;
        flickering(*now).setActive(!flickering(*now).activeSelf());
    }

private:
    static constexpr double degreesASecond = 10;

    // Both show() and OnUpdate() choose through this method, so the part that is switched on and
    // off is the one at full opacity, and the dimmed one stays visible.
    const Image& flickering(const SubGameSysSimultaneousData& now) const {
        return now.IsLeft == 1 ? mEsOne : mEsTwo;
    }

    Child<Image> mEsOne{this, "ESignOne"}, mEsTwo{this, "ESignTwo"}, FlickerBgTf{this, "FlickerBG"};
    Score m_score{this};
    double mCurFlickerTime = 0;
};

// The patient chooses a kind of symbols, and then says which of them stands in the frame.
class Train_RBDeinhibition : public LiveView<SubGameSysRBDeinhibitionData> {
public:
    using LiveView::LiveView;
    static constexpr int answers = 4;

    void show(const SubGameSysRBDeinhibitionData& now) override {
        m_score.show(now.CorrectNumber, now.WrongTx);
        bool isChoosing = now.mSelectState == 0;
        mImageType.setActive(isChoosing);
        mDownGray.setActive(!isChoosing);
        // The answers of the last round are taken away here, because the code below touches these
        // two folders only in state 2.
        if (isChoosing) {
            mEAnswer.setActive(false);
            mGraphyAnswer.setActive(false);
        }
        // Item and answers are filled only in state 2, once the kind is settled. Until then they
        // keep their former content.
        if (now.mIsSelectImageType || now.mSelectState != 2) return;

        static const QStringList directions = {u"向上"_s, u"向下"_s, u"向左"_s, u"向右"_s};
        bool isE = now.mCurKind == 0, isNumber = now.mCurKind == 1;
        mEAnswer.setActive(isE || isNumber);
        mGraphyAnswer.setActive(!isE && !isNumber);
        // The directions are fixed and need no list. Numbers and pictures stop at the end of
        // mAnswerIndex: with kind 1 and the list 7, 3 the first two texts change and the last two
        // keep what they had.
        for (int i = 0; i < answers && (isE || i < now.mAnswerIndex.size()); ++i) {
            // The symbols E and the numbers share the four texts. Every kind other than 0 and 1 is
            // shown as pictures.
            if (isE || isNumber)
                m_texts[i].setText(isE ? directions[i] : QString::number(now.mAnswerIndex[i]));
            else
                m_graphics[i].setPicture(ResTool::LoadNoInstantiate(
                    format(u"Texture/Games/Game_RBDeinhibition/AnswerGraphy/daan_{0}", now.mAnswerIndex[i])));
        }
        mItem.setPicture(ResTool::LoadNoInstantiate(now.mImageName_b));
    }

private:
    Child<Image> mItem{this, "Game/Item"};
    Child<> mEAnswer{this, "Game/EAnswer"}, mGraphyAnswer{this, "Game/GraphyAnswer"};
    Children<Text, answers> m_texts{this, "Game/EAnswer/{0}"};
    Children<Image, answers> m_graphics{this, "Game/GraphyAnswer/{0}"};
    Child<> mImageType{this, "ImageType"}, mDownGray{this, "DownGray"};
    Score m_score{this};
};

// The patient looks for the pictures that are like the one above them. A picture that is found disappears.
class Train_ScanDocotor : public LiveView<SubGameSysScanDocotorData> {
public:
    using LiveView::LiveView;
    static constexpr int answers = 24;

    void show(const SubGameSysScanDocotorData& now) override {
        // mDomoIndex counts in this order, so 0 is the bicycle and 4 the car. Moving a name would
        // show the wrong picture.
        static const QStringList mImgName =
            u"bicycle bird bow butterfly car cat crocodile crown dog dog_bone dog_paw dy eagle fish five key "
            u"leaf note phone rabbit scissors snail umbrella"_s.split(u' ');

        m_score.show(now.CorrectNumber, now.WrongTx);
        // value() gives an empty text for an index outside the list, and the picture above then
        // stays as it was.
        if (QString name = mImgName.value(now.mDomoIndex); !name.isEmpty())
            mItem.setPicture(picture(u"demo"_s, name));
        for (int i = 0; i < answers; ++i) {
            // The part before the first underscore is the folder and all the rest is the name,
            // which may have underscores itself: "a_dog_bone" becomes "a" and "dog_bone". A name
            // without an underscore leaves its place unchanged.
            if (QString name = now.mImageName_b.value(i); name.contains(u'_')) {
                mAnserImg[i].setPicture(picture(name.section(u'_', 0, 0), name.section(u'_', 1)));
                mAnserImg[i].setActive(true);
            }
            // This has to come after the place was shown above. A found picture stays hidden
            // through each new state, and a place comes back as soon as a state with a name for it
            // no longer lists it.
            if (now.mAnswerIndex_b.contains(i)) mAnserImg[i].setActive(false);
        }
    }

private:
    static QString picture(const QString& set, const QString& name) {
        return ResTool::LoadNoInstantiate(format(u"Texture/Games/Game_ScanDocotor/{0}/{1}", set, name));
    }

    Child<Image> mItem{this, "Game/Item"};
    Children<Image, answers> mAnserImg{this, "Game/Content/{0}"};
    Score m_score{this};
};

// The buttons "0", "1" and so on in a folder.
QList<ButtonPress> choices(const char* folder, int count) {
    QList<ButtonPress> buttons;
    // The number is both the name of the button in its folder and the answer it stands for, so it
    // agrees with the index that show() uses for the same place.
    for (int i = 0; i < count; ++i) buttons += numbered(format(u"{0}/{1}", folder, i).toUtf8(), Held, i);
    return buttons;
}

}  // namespace

const Screen SimultaneousTrainingScreen =
    liveView<SimultaneousTrainingView>("UI/M_Prefabs/TrainingSimultaneousItem", trainingPad() << spread());

// The numbers overlap: 0 is the first kind as well as the first answer. That works because show()
// never has the choice of kinds and the answers active together.
const Screen RBDeinhibitionScreen =
    liveView<Train_RBDeinhibition>("Games/Game_RBDeinhibition/Prefabs/Game_RBDeinhibition",
                                   QList{numbered("ImageType/E", Held, 0), numbered("ImageType/Num", Held, 1),
                                         numbered("ImageType/Gra", Held, 2), spread()} +
                                       choices("Game/EAnswer", Train_RBDeinhibition::answers) +
                                       choices("Game/GraphyAnswer", Train_RBDeinhibition::answers));

const Screen ScanDocotorScreen =
    liveView<Train_ScanDocotor>("Games/Game_ScanDocotor/Prefabs/Game_ScanDocotor",
                                choices("Game/Content", Train_ScanDocotor::answers) << spread());
