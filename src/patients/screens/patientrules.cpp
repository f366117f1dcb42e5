/*
 * Turns a patient's record and the state of the bound device into the look of the training button
 * and the outcome of a press. The press functions judge by what is known already. The Check and
 * Train steps they give ask the server first, and the answer functions then judge the patient
 * again, since a check or a training may have begun meanwhile. Nothing here opens a dialog or
 * changes the patient; the outcome is plain data for the caller.
 */
#include "patients/screens/patientrules.h"

#include "platform/text.h"

using enum PatientStep;

// Also a marker: trainPress compares the button's text with it, so the label and the comparison
// have to share this constant.
static const QString boundText = u"已绑定设备"_s;

static Outcome refusal(const QString& text) { return {None, u"错误"_s, text, u"退出"_s}; }

static const Outcome planIsMissing = {ShowPlan, u"提示"_s, u"请先配置训练方案！！"_s, u"确认"_s};

TrainButton trainButton(const PlayerUnit& p, const BoundDevice& device) {
    bool rests = p.NeedBreakTime() > 0, isChecked = p.SvrCheckState() == ServerCheck::Running,
         isTraining = p.IsTraining();
    QString text = rests                                    ? u"休息中"_s
                   : isChecked                              ? u"检查中"_s
                   : isTraining                             ? u"训练中"_s
                   : p.SvrTrainState == ServerDay::Training ? u"继续训练"_s
                   : device                                 ? boundText
                   : p.SvrTrainState == ServerDay::None     ? u"开始训练"_s
                                                            : u"继续训练"_s;  // it is paused
    // A bound patient whose day is paused gets a lit button with the text 已绑定设备, so that the press
    // reaches trainPress and its hint. With ServerDay::None the same label is dimmed.
    bool isDim = rests || isChecked || isTraining || (device && p.SvrTrainState == ServerDay::None);
    return {text, !isDim};
}

Outcome checkPress(const PlayerUnit& p, const BoundDevice& device) {
    if (p.CheckDays) return refusal(format(u"请再过{0}天后进行检查", p.CheckDays));
    if (device && device.isBusy)
        return refusal(p.IsTraining() ? u"当前正在训练中，请耐心等待训练完成再检查"_s
                                      : u"当前正在检查，请勿重复检查"_s);
    return {Check};
}

Outcome checkAnswer(const PlayerUnit& p) {
    if (p.TrainState() != DayState::Idle) return refusal(u"当前正在训练中，请耐心等待训练完成再检查"_s);
    if (p.SvrCheckState() || p.SvrTrainState) return refusal(u"当前正在检查，请勿重复检查"_s);
    return {ChooseDevice};
}

Outcome trainPress(const PlayerUnit& p, const BoundDevice& device, const QString& buttonText) {
    if (p.SvrCheckState() == ServerCheck::Running) return refusal(u"当前正在检查，请耐心等待检查完成"_s);
    if (p.IsTraining()) return refusal(u"当前正在训练，请勿重复训练"_s);
    if (buttonText == boundText) return {None, u"提示"_s, u"已绑定设备，请去控制界面操作！"_s, u"退出"_s};
    if (!p.TraiNnum) return {TopUp, u"提示"_s, u"训练次数不足，请添加训练次数！！"_s, u"确认"_s};
    if (float rest = p.NeedBreakTime(); rest > 0)
        return {None, u"温馨提示"_s,
                format(u"训练间隔时间剩余{0}分钟。如需调整，请在用户信息中修改训练间隔时间。",
                       QString::number(rest, 'f', 2)),
                u"返回"_s};
    // A plan that is not known yet passes, because the Train step asks the server first;
    // trainPlanAnswer then catches an empty one.
    if (device && p.TrainPlan.exists && p.TrainPlan.isEmpty()) return planIsMissing;
    return {Train};
}

Outcome trainAnswer(const PlayerUnit& p, const BoundDevice& device) {
    if (p.TrainState() != DayState::Idle || p.SvrCheckState() || p.SvrTrainState)
        return refusal(p.NeedBreakTime() > 0 ? u"当前正在休息中，请稍后"_s
                       : p.SvrCheckState() ? u"当前正在检查中，请耐心等待训练完成再检查"_s
                                           : u"当前正在训练，请勿重复训练"_s);
    return {device && !p.TrainPlan.isEmpty() ? StartOnDevice : ChooseDevice};
}

Outcome trainPlanAnswer(const PlayerUnit& p) {
    return p.TrainPlan.isEmpty() ? planIsMissing : Outcome{ChooseDevice};
}
