/*
 * Checks, without screen or server, the rules that decide what the training button says and what
 * follows a press or a server answer. Each table row names what sets its patient apart from one
 * who is free to train, converts that to a `PlayerUnit` and compares the resulting step and
 * message. Rows with several obstacles at once fix which one wins, so reordering checks in the
 * rules shows up here.
 */
#include "patients/screens/patientrules.h"

#include <gtest/gtest.h>

#include "patients/patients.h"

namespace {

using enum PatientStep;

// A patient who may train and be examined, but for what a case says.
struct Patient {
    float rest = 0;                   // minutes
    quint32 check = 0, training = 0;  // as the server has it
    // Kept apart from `training`, since the state on this side and the server's can differ.
    DayState trainState = DayState::Idle;
    int items = 2;  // of the plan; below 0: it hasn't come yet
    quint32 trainings = 10, checkDays = 0;

    // Being implicit, this lets the tables hold a short `Patient` and pass it straight to the
    // rules.
    operator PlayerUnit() const {
        PlayerUnit p(7);
        // 0 gives a plan that has come but is empty, while below 0 none is set at all. Two items
        // are the most that `first` can take here.
        if (items >= 0) p.InitTrainPlan(plan(QList{planItem(11), planItem(12)}.first(items)));
        // The last training ended at the held time, so the whole of `rest` is still ahead: 5.5
        // minutes become 330 seconds and are shown as 5.50.
        p.Lasttraintime = static_cast<quint32>(now.toSecsSinceEpoch());
        p.Intervalbreaktime = static_cast<quint32>(rest * 60);
        p.SetSvrCheckState(check);
        p.SvrTrainState = training;
        p.SetTrainState(trainState);
        p.TraiNnum = trainings;
        p.CheckDays = checkDays;
        return p;
    }
};

const BoundDevice none, bound{u"A1"_s}, busy{u"A1"_s, true};

struct PatientRules : testing::Test {
    // With a running clock the remaining rest would shrink between building the patient and asking
    // the rule, and the exact text would fail.
    void SetUp() override { holdClock(); }

    static void expect(const Outcome& outcome, PatientStep step, const QString& text) {
        EXPECT_EQ(outcome.step, step) << text.toStdString();
        EXPECT_EQ(outcome.text, text);
        // A message needs both a title and a button; without a message at least one of them must
        // be empty.
        EXPECT_EQ(outcome.title.isEmpty() || outcome.button.isEmpty(), text.isEmpty());
    }
};

TEST_F(PatientRules, TheTrainingButtonSaysHowThePatientIs) {
    // Rest wins over an examination, and an examination over paused training. The text alone
    // doesn't tell whether the button is lit: a bound device shows the same words dark for
    // `training` 0 and lit for 2.
    struct {
        Patient patient;
        BoundDevice device;
        QString text;
        bool isLit;
    } cases[] = {
        {{}, none, u"开始训练"_s, true},
        {{}, bound, u"已绑定设备"_s, false},
        {{.training = 1}, none, u"继续训练"_s, true},
        {{.training = 1}, bound, u"继续训练"_s, true},
        {{.training = 2}, bound, u"已绑定设备"_s, true},
        {{.training = 2}, none, u"继续训练"_s, true},
        {{.training = 1, .trainState = DayState::Paused}, bound, u"训练中"_s, false},
        {{.trainState = DayState::Paused, .items = -1}, none, u"开始训练"_s, true},
        {{.check = 1, .trainState = DayState::Paused}, none, u"检查中"_s, false},
        {{.rest = 5.5, .check = 1}, none, u"休息中"_s, false},
    };
    for (const auto& [patient, device, text, isLit] : cases) {
        TrainButton button = trainButton(patient, device);
        EXPECT_EQ(button.text, text);
        EXPECT_EQ(button.isLit, isLit) << text.toStdString();
    }
}

TEST_F(PatientRules, APressOnTraining) {
    // A plan that hasn't come doesn't stop the press, as the server is still to be asked; a plan
    // known to be empty does once a device is bound. Rest is named before the missing plan. The
    // button text counts too: if it says that a device is bound, that is the answer even with no
    // trainings left.
    struct {
        Patient patient;
        BoundDevice device;
        QString buttonText;
        PatientStep step;
        QString text;
    } cases[] = {
        {{}, none, u"开始训练"_s, Train, {}},
        {{.items = -1}, bound, u"继续训练"_s, Train, {}},
        {{.items = 0}, none, {}, Train, {}},
        {{.items = 0}, bound, {}, ShowPlan, u"请先配置训练方案！！"_s},
        {{.rest = 5.5, .items = 0},
         bound,
         {},
         None,
         u"训练间隔时间剩余5.50分钟。如需调整，请在用户信息中修改训练间隔时间。"_s},
        {{.rest = 5, .trainings = 0}, none, {}, TopUp, u"训练次数不足，请添加训练次数！！"_s},
        {{.trainings = 0}, bound, u"已绑定设备"_s, None, u"已绑定设备，请去控制界面操作！"_s},
        {{.trainState = DayState::Running}, bound, u"已绑定设备"_s, None, u"当前正在训练，请勿重复训练"_s},
        {{.check = 1, .trainState = DayState::Running},
         none,
         {},
         None,
         u"当前正在检查，请耐心等待检查完成"_s},
    };
    for (const auto& [patient, device, buttonText, step, text] : cases)
        expect(trainPress(patient, device, buttonText), step, text);
}

TEST_F(PatientRules, APressOnExamination) {
    // An examination noted by the server doesn't stop the press; that is left to the answer. Days
    // still to wait and paused training are both named before a busy device.
    struct {
        Patient patient;
        BoundDevice device;
        PatientStep step;
        QString text;
    } cases[] = {
        {{.check = 1}, bound, Check, {}},
        {{}, busy, None, u"当前正在检查，请勿重复检查"_s},
        {{.trainState = DayState::Paused}, busy, None, u"当前正在训练中，请耐心等待训练完成再检查"_s},
        {{.checkDays = 3}, busy, None, u"请再过3天后进行检查"_s},
    };
    for (const auto& [patient, device, step, text] : cases) expect(checkPress(patient, device), step, text);
}

TEST_F(PatientRules, TheServersAnswerDecides) {
    const QString trains = u"当前正在训练中，请耐心等待训练完成再检查"_s,
                  isChecked = u"当前正在检查，请勿重复检查"_s;
    // A bound device is used directly if there is a plan, but an empty plan leads to the choice of
    // device instead. In the last row the two buttons differ: training is refused for the rest,
    // the examination for the paused training, though `check` is set as well.
    struct {
        Patient patient;
        BoundDevice device;
        PatientStep train;
        QString noTraining;
        QString noCheck;
    } cases[] = {
        {{}, none, ChooseDevice, {}, {}},
        {{}, bound, StartOnDevice, {}, {}},
        {{.items = 0}, bound, ChooseDevice, {}, {}},
        {{.training = 1}, bound, None, u"当前正在训练，请勿重复训练"_s, isChecked},
        {{.check = 1}, none, None, u"当前正在检查中，请耐心等待训练完成再检查"_s, isChecked},
        {{.rest = 1, .check = 1, .trainState = DayState::Paused},
         none,
         None,
         u"当前正在休息中，请稍后"_s,
         trains},
    };
    for (const auto& [patient, device, train, noTraining, noCheck] : cases) {
        expect(trainAnswer(patient, device), train, noTraining);
        // An empty `noCheck` means that the examination may go ahead, and its next step is then
        // the choice of a device.
        expect(checkAnswer(patient), noCheck.isEmpty() ? ChooseDevice : None, noCheck);
    }
    // Here the plan itself has just come, so an empty one now ends in the message and the plan
    // screen.
    expect(trainPlanAnswer(Patient{}), ChooseDevice, {});
    expect(trainPlanAnswer(Patient{.items = 0}), ShowPlan, u"请先配置训练方案！！"_s);
}

}  // namespace
