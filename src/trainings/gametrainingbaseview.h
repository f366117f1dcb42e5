#pragma once

#include <optional>

#include "core/logger.h"
#include "device/records/trainingstates.h"
#include "views/answers.h"
#include "views/optotypes.h"

// What the accommodation training and its games have in common: beside their scene the template
// "Games/Common/BasePanel" with lenses, sizes, counters and the pad, and an E whose size follows the lens.
class GameTrainingBaseView : public TrainningTypeBaseView {
public:
    using TrainningTypeBaseView::TrainningTypeBaseView;

protected:
    void showOverlay();

    // The E in the size for the lens in front; blank for a size that has no picture.
    void showSign(const Image& e, const SubGameSysAdjustTrainingData& now, double turn);
    void showSign(const Image& e, const SubGameSysAdjustTrainingData& now) {
        showSign(e, now, turnOfDirection(now.CurESignDir));
    }

    // The E's pictures by size index: all of them, or the four of the short scale.
    virtual QStringList sizes(bool isShort) const {
        return isShort ? smallestFirst.mid(1, 4) : smallestFirst;
    }

private:
    LensSign mPositiveSign{this, "BasePanel/PositiveSign"};
    Child<Text> mStartPositiveTx{this, "BasePanel/DownGray/StartPositive/CorrectCount"};
    Child<Text> mStartNegativeTx{this, "BasePanel/DownGray/StartNegative/CorrectCount"};
    Child<Text> mStartIconTx{this, "BasePanel/DownGray/StartIcon/CorrectCount"};
    Child<Text> mCurPositiveTx{this, "BasePanel/DownGray/CurPositive/CorrectCount"};
    Child<Text> mCurNegativeTx{this, "BasePanel/DownGray/CurNegative/CorrectCount"};
    Child<Text> mCurIconTx{this, "BasePanel/DownGray/CurIcon/CorrectCount"};
    Child<Text> mCorrectTx{this, "BasePanel/DownGray/Correct/CorrectCount"};
    Child<Text> mWrongTx{this, "BasePanel/DownGray/Wrong/CorrectCount"};
    Child<Text> mCorrectRateTx{this, "BasePanel/DownGray/CorrectRate/CorrectCount"};
    std::optional<QStringList> mESpriteList;  // chosen by the first state
    bool mIsFirst = false;                    // the values of the start are shown
};

template <class State>
struct AdjustGameView : GameTrainingBaseView {
    using GameTrainingBaseView::GameTrainingBaseView;

    virtual void show(const State& now) = 0;

    void SysGameInfo() final {
        showOverlay();
        if (auto* now = dynamic_cast<const State*>(device->SysData.get()))
            show(*now);
        else
            Logger::Log(format(u"SysGameInfo {0}==null", State::staticType()->name()));
        showHead();
    }
};

template <class View>
Screen adjustGameView(const char* prefab) {
    return liveView<View>(prefab, pad("BasePanel/AllBtn/UpButton", "BasePanel/AllBtn/DownButton",
                                      "BasePanel/AllBtn/LeftButton", "BasePanel/AllBtn/RightButton", Held) +
                                      QList{spread("BasePanel/SpreadBt")});
}

// Some games tell an E_SIGN_DIR as a number with a fraction.
double turnOfNumber(double direction);

// Can a device mean this as a place on its screen, or as a speed?
inline bool isPlausible(float units) { return std::abs(units) < 1e5f; }
