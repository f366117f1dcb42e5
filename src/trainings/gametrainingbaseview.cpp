/*
 * Turns the latest state of the device into the texts of the shared panel and into the E. Current
 * values come from SysData, the values of the start from the running parameters.
 * AdjustGameView::SysGameInfo() calls showOverlay() before the game's own show(), so when a record
 * is missing showOverlay() logs it and returns, and the game's scene is still attempted.
 * showSign() is left to the games, which pass it the image to fill.
 */
#include "trainings/gametrainingbaseview.h"

#include "core/logger.h"
#include "device/records/trainingparams.h"
#include "patients/lenses.h"
#include "patients/optiontables.h"
#include "trainings/score.h"

// Eye 0 shows only the left lens and 1 only the right; from 2 on both appear, as "L:… R:…".
static QString lensText(quint32 eye, quint32 left, quint32 right) {
    if (eye < 2) return SubGameConfig::GetGlassDegree(eye == 0 ? left : right);
    return format(u"L:{0} R:{1}", SubGameConfig::GetGlassDegree(left), SubGameConfig::GetGlassDegree(right));
}

static QString sizesText(quint32 plus, quint32 minus) {
    return format(u"P:{0}/N:{1}", GameConfig::GetVisionCardStr_New(plus),
                  GameConfig::GetVisionCardStr_New(minus));
}

static QString countText(int all, int plus, int minus) {
    return format(u"{0} P:({1})/N:({2})", all, plus, minus);
}

// Only the exact numbers 1 to 4 are directions: 2.0 gives turnOfDirection(2), while 2.5 and 0 give
// no turn.
double turnOfNumber(double direction) {
    for (int whole = 1; whole <= 4; ++whole)
        if (direction == whole) return turnOfDirection(whole);
    return 0;
}

void GameTrainingBaseView::showOverlay() {
    auto lacks = [](const char* what) {
        Logger::Log(format(u"SysGameInfo GameTrainingBaseView {0}==null", what));
    };
    auto* now = dynamic_cast<const SubGameSysAdjustTrainingData*>(device->SysData.get());
    if (!now) return lacks("SubGameSysAdjustTrainingData");
    mPositiveSign.show(now->CurPositive);

    if (!runningParam(*device)) return lacks("Model_cmd_resp_bt_sys_cur_param");
    auto* param = runningParam<SubGameAdjustTrainingParam>(*device);
    if (!param) return lacks("SubGameAdjustTrainingParam");
    // The exchange yields the old flag, so the start texts are written once. It stands after the
    // checks above, so a state that comes without parameters doesn't use up that one time.
    if (!std::exchange(mIsFirst, true)) {
        mStartPositiveTx.setText(lensText(param->EyeNMT, param->LefteyePositive, param->RighteyePositive));
        mStartNegativeTx.setText(lensText(param->EyeNMT, param->LefteyeNegative, param->RighteyeNegative));
        mStartIconTx.setText(sizesText(param->PSightingMarkSize, param->NSightingMarkSize));
    }
    mCurPositiveTx.setText(now->CurPositiveTx);
    mCurNegativeTx.setText(now->CurNegativeTx);
    mCurIconTx.setText(sizesText(now->EPosSizeIndex, now->ENegSizeIndex));
    mCorrectTx.setText(countText(now->CorrectNumber, now->PosCorrectNumber, now->NegCorrectNumber));
    mWrongTx.setText(countText(now->WrongNumber, now->PosWrongNumber, now->NegWrongNumber));
    mCorrectRateTx.setText(correctRate(now->CorrectNumber, now->WrongNumber));
}

// The optional is tested, not the list in it: an empty list for another mark also counts as
// chosen, and a later change of Picsizetype has no effect on this view.
void GameTrainingBaseView::showSign(const Image& e, const SubGameSysAdjustTrainingData& now, double turn) {
    // There are no pictures of other marks than the E.
    if (!mESpriteList) mESpriteList = now.SightingMarkType == 0 ? sizes(now.Picsizetype != 0) : QStringList();
    int index = now.CurPositive ? now.EPosSizeIndex : now.ENegSizeIndex;
    if (index >= mESpriteList->size()) {
        Logger::LogError(format(u"GetSprite mESpriteList==null:{0},mESpriteList.Count：{1},eSizeIndex:{2}",
                                false, mESpriteList->size(), index));
        e.setPicture({});
    }
    showE(e, *mESpriteList, index, turn);
}
