/*
 * Fills a patient's object from server messages and keeps the local examination and training day
 * in step with the states they report. Init takes a full reply and Reset a fresher object. Both
 * end a local day when the server has none, unless it runs at a device of this tablet, and Reset
 * also requests a day of which nothing is left here. The check state goes through its setter,
 * because that tells the examination engine.
 */
#include "patients/playerunit.h"

#include "core/gametool.h"
#include "core/logger.h"

PlayerUnit::PlayerUnit(quint32 id) : Pid(id) {
    // Pid is set in the initialiser list, before the body, since SetSvrCheckState passes it to
    // ClearCheck.
    SetComtimees(0);
    SetSvrCheckState(ServerCheck::None);
}

PlayerUnit::PlayerUnit(const Model_cmd_peoplelist_sucItem& row) : Pid(row.peopleid) {
    Logger::Log(
        format(u"PlayerUnit id:{0},name:{1},tel:{2},traiNnum:{3},comtimees:{4},svrTrainState:{5},"
               u"checkState:{6},checkDays:{7},checkstatus:{8},intervalbreaktime:{9},lasttraintime:{10}",
               row.peopleid, row.realname, row.telphone, row.traiNnum, row.comtimees, row.trainstatus,
               row.checkstatus, row.checkdays, row.trainstatus, row.intervalbreaktime, row.lasttraintime));
    TraiNnum = row.traiNnum;
    Name = row.realname;
    Telphone = row.telphone;
    SetComtimees(row.comtimees);
    SvrTrainState = row.trainstatus;
    SetSvrCheckState(row.checkstatus);
    CheckDays = row.checkdays;
    Intervalbreaktime = row.intervalbreaktime;
    Lasttraintime = row.lasttraintime;
    // Comes last, so that the fields are filled when the engine is called. The other two
    // constructors don't request check data.
    if (mSvrCheckState == ServerCheck::Running) examinationData.ReconnectRequestCheckData(Pid);
}

PlayerUnit::PlayerUnit(const Model_cmd_peopleinfo_suc& reply) : Pid(reply.peopleid) {
    fill(reply);
    SetComtimees(reply.comtimees);
    SetSvrCheckState(reply.checkstatus);
}

QString PlayerUnit::nameAndPhone() const {
    return Telphone.isEmpty() ? Name : format(u"{0} · {1}", Name, Tool::MaskPhoneNumber(Telphone));
}

quint32 PlayerUnit::Comtimees() const {
    Logger::Log(format(u"Comtimees get:{0}", mComtimees));
    return mComtimees;
}

void PlayerUnit::SetComtimees(quint32 count) {
    Logger::Log(format(u"Comtimees set old value:{0},new:{1}", mComtimees, count));
    mComtimees = count;
}

void PlayerUnit::SetSvrCheckState(quint32 state) {
    mSvrCheckState = state;
    // Fires on every None, also when the state was None before, so ClearCheck must bear a patient
    // without a running examination.
    if (state == ServerCheck::None) examinationData.ClearCheck(Pid);
}

void PlayerUnit::SetTrainState(DayState state) {
    Logger::Log(format(u"TrainState set old:{0},new:{1},Pid:{2}", mTrainState, state, Pid));
    mTrainState = state;
}

void PlayerUnit::Init(const Model_cmd_peopleinfo_suc& reply) {
    if (reply.peopleid != Pid) return;
    fill(reply);
    SetComtimees(reply.comtimees);
    SetSvrCheckState(reply.checkstatus);
    // fill() has just replaced SvrTrainState, so this tests the new state. Training and Paused
    // leave the local day alone.
    if (SvrTrainState != ServerDay::None || trainsHere(Pid)) return;
    Logger::Log(u"Init svrTrainState == 0  so TrainingPlan?.Clear()"_s);
    leaveTrainingDay();
}

void PlayerUnit::Reset(const PlayerUnit& fresh) {
    Name = fresh.Name;
    Telphone = fresh.Telphone;
    TraiNnum = fresh.TraiNnum;
    SetComtimees(fresh.Comtimees());
    SvrTrainState = fresh.SvrTrainState;
    SetSvrCheckState(fresh.SvrCheckState());
    CheckDays = fresh.CheckDays;
    TongShiShi = fresh.TongShiShi;
    Fucou = fresh.Fucou;
    Divide = fresh.Divide;
    Stere = fresh.Stere;
    Lasttraintime = fresh.Lasttraintime;
    NraPraPicsize = fresh.NraPraPicsize;

    bool isHaveTraining = IsHaveTraining();
    if (SvrTrainState == ServerDay::Training && !isHaveTraining) RequestTrainingDay();
    // A state other than Idle is enough, even without items: RequestTrainingDay sets Running
    // before the answers have come, and that too must end when the server reports None.
    if (SvrTrainState == ServerDay::None && (isHaveTraining || mTrainState != DayState::Idle) &&
        !trainsHere(Pid)) {
        Logger::Log(u"Reset svrTrainState == 0 && IsHaveTraining() so TrainingPlan?.Clear()"_s);
        leaveTrainingDay();
    }
}

void PlayerUnit::RequestTrainingDay() {
    SendRequest<REQ_cmd_peopleinfo_req>(Pid);
    // A plan that is already here isn't requested again. One that came empty is, since isEmpty()
    // doesn't look at `exists`.
    if (TrainPlan.isEmpty()) SendRequest<REQ_cmd_peopletraininfo_req>(Pid);
    SendRequest<REQ_cmd_peopletrainoldinfo_req>(Pid);
    SetTrainState(DayState::Running);
    BeginTime = {};  // the time counts from the answer on
}

void PlayerUnit::leaveTrainingDay() {
    CompletedTime = 0;
    Logger::Log(format(u"Reset pid:{0}", Pid));
    SetTrainState(DayState::Idle);
    // currentItem() prefers CurTrain when it is set, so a pointer left here would carry an item of
    // the ended day into the next.
    CurTrain = nullptr;
    // This empties the items but leaves the plan's `exists` as it was. TrainPlan isn't touched.
    TrainingPlan.clear();
}

void PlayerUnit::UpdateCheckState(quint32 checkstate, quint32 checkdays, quint32 exam_leftSightParam,
                                  quint32 exam_rightSightParam, quint32 exam_eyeSightParam) {
    Logger::Log(
        format(u"UpdateCheckState checkstate:{0},checkdays:{1},exam_leftSightParam:{2},"
               u"exam_rightSightParam:{3},exam_eyeSightParam:{4}",
               checkstate, checkdays, exam_leftSightParam, exam_rightSightParam, exam_eyeSightParam));
    SetSvrCheckState(checkstate);
    CheckDays = checkdays;
    // OS is the left eye, OD the right one and OU both together.
    OSSightParam = exam_leftSightParam;
    ODSightParam = exam_rightSightParam;
    OUSightParam = exam_eyeSightParam;
}

void PlayerUnit::UpdateCheckState(quint32 checkstate, quint32 checkdays) {
    Logger::Log(format(u"UpdateCheckState checkstate:{0},checkdays:{1}", checkstate, checkdays));
    SetSvrCheckState(checkstate);
}

void PlayerUnit::InitParam(quint32 exam_tongshishi, quint32 exam_rh_fucou, quint32 exam_rh_divide,
                           quint32 exam_stere, const QString& levelpos, const QString& verticalpos) {
    // All six are overwritten, so an empty position text replaces an earlier one.
    TongShiShi = exam_tongshishi;
    Fucou = exam_rh_fucou;
    Divide = exam_rh_divide;
    Stere = exam_stere;
    LevelPos = levelpos;
    VerticalPos = verticalpos;
}
