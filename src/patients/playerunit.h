#pragma once

#include <QDateTime>
#include <functional>

#include "net/messages/patients.h"
#include "patients/placemap.h"
#include "patients/trainparamunit.h"

// A patient's record, and the states that it can be in.

// What a patient's record asks about running examinations. The examination engine fills it.
struct ExaminationData {
    std::function<void(quint32 pid)> ClearCheck = [](quint32) {};
    std::function<void(quint32 pid)> ReconnectRequestCheckData = [](quint32) {};
    std::function<bool(quint32 pid)> HadCheckParam = [](quint32) { return false; };
};

inline ExaminationData examinationData;

// Does the patient's training day run at a device of this tablet? Then it goes on with what is left, even
// when another tablet has ended it. The engine fills this.
inline std::function<bool(quint32 pid)> trainsHere = [](quint32) { return false; };

// Where a patient's training day stands on this tablet. Started: the device has an item, but doesn't run it
// yet.
enum class DayState { Idle, Paused, Running, Started };

// What the operator has sent a patient to do.
enum class Errand { None, Training, Examination };

// A patient's trainstatus and checkstatus, as the server has them.
struct ServerDay {
    enum : quint32 { None, Training, Paused };
};
struct ServerCheck {
    enum : quint32 { None, Running };
};

using PlanUnit = std::shared_ptr<TrainParamUnit>;

// The items of a plan by their code. A plan that hasn't come yet isn't the same as an empty one.
struct Plan : PlaceMap<quint32, PlanUnit> {
    bool exists = false;

    void renew() {
        clear();
        exists = true;
    }
    PlanUnit inPlaceOf(quint32 trainType) const;  // see codesOfPlace
    bool put(const PlanUnit& item);               // false: it takes the place of another
};

// One patient: what the server keeps, the training plan, and the training day with its working copy of the
// plan. Main thread only.
struct PlayerUnit : std::enable_shared_from_this<PlayerUnit> {
    quint32 Pid = 0;
    FILLED_FROM(Model_cmd_peopleinfo_suc, (Name, realname), (Telphone, telphone), (Sex, sex),
                (Birthday, birthday), (Lrighteye, lrighteye), (Llefteye, llefteye), (Jrighteye, jrighteye),
                (Jlefteye, jlefteye), (Ldc, ldc), (Lds, lds), (Lquguang, lquguang), (Rquguang, rquguang),
                (Rdc, rdc), (Rds, rds), (TongShiShi, exam_tongshishi), (Fucou, exam_rh_fucou),
                (Divide, exam_rh_divide), (Stere, exam_stere), (Pupillarydis, pupillarydis),
                (TraiNnum, trainnum), (CheckDays, checkdays), (Intervalbreaktime, intervalbreaktime),
                (Is_lockscheme, is_lockscheme), (SvrTrainState, trainstatus),
                (OSSightParam, exam_leftSightParam), (ODSightParam, exam_rightSightParam),
                (OUSightParam, exam_eyeSightParam), (Dominanteye, dominanteye), (LevelPos, levelpos),
                (VerticalPos, verticalpos), (RightSort, rightsort), (LeftSort, leftsort), (EyeSort, eyesort),
                (IsHorizontal, is_horizontal), (IsVertical, is_vertical), (NraPraPicsize, nra_pra_picsize),
                (HospitalId, people_number))
    quint32 Lasttraintime = 0;

    Plan TrainPlan;
    Plan TrainingPlan;  // the day's working copy
    PlanUnit CurTrain;
    QDateTime BeginTime;        // when the running span of training began
    quint32 CompletedTime = 0;  // seconds of the current item before that span

    QString Mac;  // of the device that the patient is bound to
    Errand ToWorking = Errand::None;

    explicit PlayerUnit(quint32 id);
    explicit PlayerUnit(const Model_cmd_peoplelist_sucItem& row);
    explicit PlayerUnit(const Model_cmd_peopleinfo_suc& reply);

    QString nameAndPhone() const;  // for the bar over the screens of one patient

    quint32 Comtimees() const;
    void SetComtimees(quint32 count);
    quint32 SvrCheckState() const { return mSvrCheckState; }
    void SetSvrCheckState(quint32 state);
    DayState TrainState() const { return mTrainState; }
    void SetTrainState(DayState state);

    void Init(const Model_cmd_peopleinfo_suc& reply);
    void Reset(const PlayerUnit& fresh);  // takes over what a row of the patient list has
    void RequestTrainingDay();
    void UpdateCheckState(quint32 checkstate, quint32 checkdays, quint32 exam_leftSightParam,
                          quint32 exam_rightSightParam, quint32 exam_eyeSightParam);
    void UpdateCheckState(quint32 checkstate, quint32 checkdays);
    bool IsHaveCheck() const { return examinationData.HadCheckParam(Pid); }
    void InitParam(quint32 exam_tongshishi, quint32 exam_rh_fucou, quint32 exam_rh_divide, quint32 exam_stere,
                   const QString& levelpos, const QString& verticalpos);
    void SetIsLockscheme(quint32 is_lockscheme) { Is_lockscheme = is_lockscheme; }
    void ChangePeopleLockScheme(quint32 isLock) { Is_lockscheme = isLock; }
    void ChangeTraiNnum(quint32 traiNnum) { TraiNnum = traiNnum; }
    void UpdatePJ(quint32 pupillarydis) { Pupillarydis = pupillarydis; }
    void SetMac(const QString& mac) { Mac = mac; }
    void SetToWorking(Errand toWorking) { ToWorking = toWorking; }

    // The plan with the operator's changes that the server hasn't answered yet: they are newer than all that
    // it has told. Code that shows a plan, or sends an item of it, starts from this plan.
    Plan planAsLeft() const;
    bool isPlanLocked() const;  // also with unanswered changes

    // The plan as the server has it. Adding says whether the code was new.
    void InitTrainPlan(const Model_cmd_peopletraininfo_over& reply);
    bool AddChangeTrainPlan(const PlanUnit& it);
    bool AddChangeTrainPlan(const Model_cmd_peopletrainchange_suc& reply);
    void DelTrainPlan(quint32 trainType) { TrainPlan.remove(trainType); }
    PlanUnit GetTrainPlanByType(quint32 trainType) const { return TrainPlan.value(trainType); }

    // The training day

    // Gives the day's items the parameters of planAsLeft(). Their place and their remaining time stay.
    void trainAsPlanned();
    bool IsHaveTraining() const;  // is anything left of it?
    bool IsTraining() const { return TrainPlan.exists && mTrainState != DayState::Idle; }
    void CopyTrainPlanToTrainingPlan();
    void InitTrainingPlan(const Model_cmd_peopletrainoldinfo_over& reply);
    PlanUnit FindCurFirstTrain();  // to run next
    PlanUnit currentItem() { return CurTrain ? CurTrain : FindCurFirstTrain(); }
    QString currentItemName();  // empty without one
    void StartTrain();
    void ResetTime();
    void PauseCurTrain();
    void EndTrain();
    void EndAllTrain();
    void leaveTrainingDay();  // without an end of his own: it has ended already
    void ReSetTrainState(DayState state, int trainType,
                         quint32 tm);  // follows the state that a device reports
    quint32 GetCurTrainedTime() const;
    int GetCurTrainPec() const;
    QString GetCurTrainedTimeLeftStr() const;
    QString GetCurTrainName() const;
    void ReduceTrainNum(quint32 num);
    float NeedBreakTime() const;  // minutes of rest that are left

private:
    quint32 mComtimees = 0;
    quint32 mSvrCheckState = ServerCheck::None;
    DayState mTrainState = DayState::Idle;
};
