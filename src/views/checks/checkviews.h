#pragma once

#include "device/messages/control.h"
#include "device/records/checkstates.h"
#include "views/answers.h"

// The live views of the examinations, and what they share.

// Tells which examination has which view and which section in the parameter popup. From then on, a device
// also gets the settings that the server stores for the check that it runs.
void declareCheckViews();

extern const Screen AdjustCheckPreScreen, AdjustCheckScreen, AmpCheckScreen, BCCCheckScreen;
extern const Screen VisualExaminationScreen, NRAPRANewCheckScreen;
extern const Screen EyePosCheckScreen, AcaCheckScreen, EyePosSectionScreen;
extern const Screen SimultaneousCheckScreen, StereoCheckScreen, SensitivityCheckScreen, TitmusCheckScreen;
extern const Screen BlendCheckScreen;

inline const QString checkE = u"0_1"_s;  // the operator gets the same E, however small the patient's is

constexpr int endingAnswer = 999;  // the numbered answer that ends a step

QList<ButtonPress> checkPad();  // the four directions, and the parameter popup
ButtonPress cannotSee();        // asks, and ends the step

// An examination that may be skipped when its device says so.
template <class State>
class SkippableView : public LiveView<State> {
public:
    explicit SkippableView(const Screen& screen, const char* skipButton = "SkipButton")
        : LiveView<State>(screen), mSkipBtn(this, skipButton) {}

    virtual void draw(const State&) {}
    void show(const State& now) final {
        mSkipBtn.setActive(now.IsSkip == 1);
        draw(now);
    }

private:
    Child<> mSkipBtn;
};
ButtonPress skip(const char* path = "SkipButton");
