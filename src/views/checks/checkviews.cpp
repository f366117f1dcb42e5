/*
 * Ties the checks to their screens and builds the buttons that several of them share.
 * declareCheckViews hands over both tables and then starts the relay of stored arguments. The
 * button helpers only describe a button; the screens put the result into their own lists.
 */
#include "views/checks/checkviews.h"

#include "patients/gametypes.h"
#include "views/checks/checkarguments.h"
#include "views/livehost.h"
#include "views/livepopup.h"

using Type = GAME_TYPE_ENUM;
constexpr quint32 anyId = GameView::anyId;

// NRA_CHECK and PRA_CHECK lead to the same screen, so that view must suit both.
static const GameView views[] = {
    {Type::ADJUST_CHECK_PRE, anyId, &AdjustCheckPreScreen},
    {Type::NEAR_VISION_CHECK, anyId, &VisualExaminationScreen},
    {Type::NRA_CHECK, anyId, &NRAPRANewCheckScreen},
    {Type::BCC_CHECK, anyId, &BCCCheckScreen},
    {Type::PRA_CHECK, anyId, &NRAPRANewCheckScreen},
    {Type::ADJUST_CHECK, anyId, &AdjustCheckScreen},
    {Type::AMP_CHECK, anyId, &AmpCheckScreen},
    {Type::SIMULTANEOUSVISION_CHECK, anyId, &SimultaneousCheckScreen},
    {Type::EYE_POS_CHECK, anyId, &EyePosCheckScreen},
    {Type::ACA_CHECK, anyId, &AcaCheckScreen},
    {Type::BLEND_CHECK, anyId, &BlendCheckScreen},
    {Type::STEREO_CHECK, anyId, &StereoCheckScreen},
    {Type::POLYACID_SENSITIVITY_CHECK, anyId, &SensitivityCheckScreen},
    {Type::TITMUSCHECK, anyId, &TitmusCheckScreen},
};

static const GameView sections[] = {{Type::EYE_POS_CHECK, anyId, &EyePosSectionScreen}};

void declareCheckViews() {
    TypeBaseViewFactory::Instance().add(views);
    GameItemSections::Instance().add(sections);
    relayCheckArguments();
}

QList<ButtonPress> checkPad() { return pad("bt/dir", Clicks) << spread(); }

// Ends the step with the running state OVER_STEP, whereas skip sends the numbered answer 999.
ButtonPress cannotSee() {
    return asking(u"是否确定看不清？"_s,
                  sends<REQ_cmd_req_bt_running_state>("bt/kanbuqing", Clicks, RUNNING_STATE::OVER_STEP),
                  Scope::Part);
}

// The path has to be the one that the view gives to SkippableView, or the button that is shown and
// hidden isn't the one that answers.
ButtonPress skip(const char* path) {
    return asking(u"是否确定跳过该项检查？"_s, numbered(path, Plain, endingAnswer), Scope::Check);
}
