// The live view of reading through lenses.

#include "device/records/trainingstates.h"
#include "patients/optiontables.h"
#include "trainings/score.h"
#include "trainings/visionviews.h"
#include "views/optotypes.h"

namespace {

// The patient reads through plus and minus lenses: a row of optotypes, or a story.
class Train_PNLensReading : public LiveView<SubGameSysPNReadingTrainingData> {
public:
    using LiveView::LiveView;

    // Sets each text and visibility from the record on every call, so switching between story and
    // optotypes needs no reset. RefreshE is left out for a story, whose optotypes are hidden
    // anyway.
    void show(const SubGameSysPNReadingTrainingData& now) override {
        bool isStory = now.CurModel != 0;
        eParent.setActive(!isStory);
        mAllBtn.setActive(!isStory);
        mContent.setActive(isStory);
        // The hand points at one optotype of a row, so it is hidden for a single one as well as
        // for a story.
        hangImg.setActive(!isStory && now.CountOfE != 1);
        if (isStory)
            mContent.setText(now.CurTextContent);
        else
            RefreshE(now);

        // 黑 means black; in place of a lens power it is shown as a slash. Other texts pass
        // unchanged.
        auto lens = [](const QString& text) { return text == u"黑" ? u"/"_s : text; };
        mStartPositive.setText(lens(now.StartPositiveTx));
        mCurPositive.setText(lens(now.CurPositiveTx));
        mStartNegative.setText(lens(now.StartNegativeTx));
        mCurNegative.setText(lens(now.CurNegativeTx));
        mStartIcon.setText(GameConfig::GetVisionCardStr_New(now.StartIconTx));
        mCurIcon.setText(GameConfig::GetVisionCardStr_New(now.CurIconTx));
        mCorrect.setText(QString::number(now.CorrectNumber));
        mWrong.setText(QString::number(now.WrongTx));
        mCorrectRate.setText(correctRate(now.CorrectNumber, now.WrongTx));
    }

private:
    // Always in one size, whichever the patient sees.
    void RefreshE(const SubGameSysPNReadingTrainingData& now) const {
        // A single optotype uses the middle image, which is why that one is not switched here and
        // the outer two are.
        bool isRow = now.CountOfE != 1;
        eImgs[0].setActive(isRow);
        eImgs[2].setActive(isRow);
        // The bound takes the shorter of the list and the images: two directions leave the third
        // image as it was, and surplus ones are ignored. For a single optotype, dirs[0] goes to
        // image 1.
        for (qsizetype i = 0; i < std::min<qsizetype>(now.dirs.size(), isRow ? 3 : 1); ++i)
            showE(eImgs[isRow ? i : 1], u"0_1"_s, turnOfQuarters(now.dirs[i]));
        // Answers 0, 1 and 2 put the hand at x = -422, -222 and -22. Any other value leaves it
        // where it was.
        if (now.curAnswerE >= 0 && now.curAnswerE < 3)
            hangImg.setPosition({now.curAnswerE * 200.0 - 422, -74});
    }

    Child<> eParent{this, "E"}, hangImg{this, "handImg"}, mAllBtn{this, "AllBtn"};
    Children<Image, 3> eImgs{this, "E/e{0}", 1};
    Child<Text> mContent{this, "Content"};
    Child<Text> mStartPositive{this, "DownGray/StartPositive/CorrectCount"};
    Child<Text> mCurPositive{this, "DownGray/CurPositive/CorrectCount"};
    Child<Text> mStartNegative{this, "DownGray/StartNegative/CorrectCount"};
    Child<Text> mCurNegative{this, "DownGray/CurNegative/CorrectCount"};
    Child<Text> mStartIcon{this, "DownGray/StartIcon/CorrectCount"};
    Child<Text> mCurIcon{this, "DownGray/CurIcon/CorrectCount"};
    Child<Text> mCorrect{this, "DownGray/Correct/CorrectCount"}, mWrong{this, "DownGray/Wrong/CorrectCount"};
    Child<Text> mCorrectRate{this, "DownGray/CorrectRate/CorrectCount"};
};

}  // namespace

const Screen PNLensReadingScreen = liveView<Train_PNLensReading>(
    "Games/Game_PNLensReading/Prefabs/Game_PNLensReading",
    trainingPad() << direction("Content/skipPage", Clicks | Held, E_SIGN_DIR::RIGHT)
                  << numbered("AllBtn/NoClear", Held, 5) << spread());
