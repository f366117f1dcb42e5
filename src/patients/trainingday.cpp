// The plan and the training day of a patient's record.

#include <algorithm>

#include "core/gametool.h"
#include "core/logger.h"
#include "core/records/fields.h"
#include "net/ask.h"
#include "patients/playerunit.h"
#include "patients/usermanager.h"
#include "platform/clock.h"

// Several codes can share one place in a plan. This gives the item that holds the place of
// trainType, under whichever of these codes, or null.
PlanUnit Plan::inPlaceOf(quint32 trainType) const {
    for (quint32 code : codesOfPlace(trainType))
        if (PlanUnit item = value(code)) return item;
    return nullptr;
}

// Keeps one item per place: an item with another code of the same place is removed first, as
// insert replaces just the same code. True means that the place was empty.
bool Plan::put(const PlanUnit& item) {
    PlanUnit old = inPlaceOf(item->TrainType);
    if (old && old->TrainType != item->TrainType) remove(old->TrainType);
    insert(item->TrainType, item);
    return !old;
}

static quint32 lastPlace(const Plan& plan) {
    quint32 last = 0;
    for (const auto& [code, item] : plan) last = std::max(last, item->Sort);
    return last;
}

// The item as it will be once the server has made the change
static PlanUnit changed(const Plan& plan, const REQ_cmd_peopletrainchange_req& change) {
    PlanUnit old = plan.inPlaceOf(change.traintype);
    PlanItem item = old ? old->item() : PlanItem();
    // A request that names its touched fields changes just those in an item of the same type. For
    // a new item, or one that replaces another type, all its fields count.
    if (old && old->TrainType == change.traintype && !change.touched.isEmpty())
        copyFields(change, item, change.touched);
    else
        copyFields(change, item);
    // A sort of 0 counts as not given: the item inherits the place of the one it replaces, or goes
    // to the end, after a highest Sort of 3 to 4.
    if (item.sort == 0) item.sort = old ? old->Sort : lastPlace(plan) + 1;
    return trainKind(item.traintype)->make(item);
}

// The stored plan with the unanswered changes and deletions of this patient applied in turn. put
// exchanges whole items, so the ones in TrainPlan stay as the server gave them.
Plan PlayerUnit::planAsLeft() const {
    Plan plan = TrainPlan;
    for (const auto& request : unansweredChanges()) {
        auto* change = dynamic_cast<const REQ_cmd_peopletrainchange_req*>(request.get());
        if (change && change->peopleid == Pid) plan.put(changed(plan, *change));
        auto* deletion = dynamic_cast<const REQ_cmd_peopletraindel_req*>(request.get());
        if (deletion && deletion->peopleid == Pid) plan.remove(deletion->traintype);
    }
    return plan;
}

bool PlayerUnit::isPlanLocked() const {
    auto change =
        newestChange<REQ_cmd_peoplelockscheme_req>([this](const auto& sent) { return sent.peopleid == Pid; });
    // An unanswered request to lock or unlock outweighs the record.
    return (change ? change->is_lockscheme : Is_lockscheme) == 1;
}

void PlayerUnit::InitTrainPlan(const Model_cmd_peopletraininfo_over& reply) {
    TrainPlan.renew();
    for (const PlanItem& item : reply.itemList)
        if (const TrainKind* kind = trainKind(item.traintype)) TrainPlan.put(kind->make(item));
    trainAsPlanned();
}

bool PlayerUnit::AddChangeTrainPlan(const Model_cmd_peopletrainchange_suc& reply) {
    const TrainKind* kind = trainKind(reply.traintype);
    // A type without a kind is kept here as a plain ReadParamUnit, whereas InitTrainPlan skips it.
    // CopyTrainPlanToTrainingPlan leaves it out of the training day.
    return AddChangeTrainPlan(kind ? kind->make(reply) : std::make_shared<ReadParamUnit>(reply));
}

bool PlayerUnit::AddChangeTrainPlan(const PlanUnit& it) {
    TrainPlan.exists = true;
    bool isNew = TrainPlan.put(it);
    trainAsPlanned();
    return isNew;
}

// Items of the current day take over the parameters of the plan, unanswered changes included.
// Those that the plan no longer has stay as they are.
void PlayerUnit::trainAsPlanned() {
    const Plan plan = planAsLeft();
    for (const auto& [code, item] : TrainingPlan)
        if (PlanUnit planned = plan.value(code)) item->take(planned->parameters());
}

// An item with SumTime 0 is done, so this asks whether the day has anything left.
bool PlayerUnit::IsHaveTraining() const {
    for (const auto& [code, item] : TrainingPlan) {
        Logger::Log(format(u"IsHaveTraining item.Value.SumTime:{0}", item->SumTime));
        if (item->SumTime) return true;
    }
    if (!TrainingPlan.isEmpty()) {
        Logger::Log(u"IsHaveTraining all over return false"_s);
        return false;
    }
    if (TrainingPlan.exists) Logger::Log(u"IsHaveTraining TrainingPlan.Count:0"_s);
    Logger::Log(u"IsHaveTraining TrainingPlan == null || TrainingPlan.Count == 0 return false"_s);
    return false;
}

void PlayerUnit::CopyTrainPlanToTrainingPlan() {
    TrainingPlan.renew();
    if (TrainPlan.isEmpty()) {
        Logger::LogError(u"训练数据异常"_s + QString(89, u'=') + u'>');
        return;
    }
    quint32 place = 0;
    bool hasFirst = false;
    for (const auto& [code, item] : TrainPlan) {
        ++place;
        // Only one item can stand first (0): further ones with a 0 get their place in the list.
        if (item->Sort == 0) {
            // By place in the list, Sorts of 0, 0, 3 become 0, 2, 3. This changes the plan's own
            // items before they are copied.
            if (hasFirst) item->Sort = place;
            hasFirst = true;
        }
        // The day needs copies: EndTrain sets SumTime to 0 in them, and the plan must keep its
        // times.
        if (trainKind(item->TrainType)) TrainingPlan.insert(code, item->copy());
    }
}

void PlayerUnit::InitTrainingPlan(const Model_cmd_peopletrainoldinfo_over& reply) {
    TrainingPlan.renew();
    if (reply.itemList.isEmpty()) return;
    for (const PlanItem& item : reply.itemList)
        if (const TrainKind* kind = trainKind(item.traintype))
            TrainingPlan.insert(item.traintype, kind->make(item));
    trainAsPlanned();
    // The state has to be set before the search below, which in an idle state would take the item
    // from TrainPlan and not from the day.
    SetTrainState(DayState::Running);
    BeginTime = Clock::now();
    CurTrain = FindCurFirstTrain();
}

// The lowest Sort; among equals the one that comes first.
static PlanUnit first(const Plan& plan, bool alsoDone) {
    PlanUnit found;
    for (const auto& [code, item] : plan)
        if ((alsoDone || item->SumTime) && (!found || item->Sort < found->Sort)) found = item;
    return found;
}

// While idle, gives the first item of the plan as a preview. Otherwise it gives the first
// unfinished item of the day, and refills the day from the plan if nothing is left in it.
PlanUnit PlayerUnit::FindCurFirstTrain() {
    if (TrainPlan.isEmpty()) {
        Logger::LogError(u"训练方案数据异常！！！"_s);
        return nullptr;
    }
    if (mTrainState == DayState::Idle) return first(TrainPlan, true);
    if (!IsHaveTraining()) CopyTrainPlanToTrainingPlan();
    return first(TrainingPlan, false);
}

QString PlayerUnit::currentItemName() {
    PlanUnit item = currentItem();
    return item ? item->GetTrainKindName() : QString();
}

void PlayerUnit::StartTrain() {
    // A day with items left is continued, not copied anew, or finished items would come back.
    if (mTrainState == DayState::Idle && !IsHaveTraining()) CopyTrainPlanToTrainingPlan();
    SetTrainState(DayState::Running);
    BeginTime = Clock::now();
    CurTrain = FindCurFirstTrain();
}

void PlayerUnit::ResetTime() { BeginTime = Clock::now(); }

// Whole seconds, and 0 if the clock was set back, as a negative span would become a huge unsigned
// number.
static quint32 secondsSince(const QDateTime& begin) {
    return static_cast<quint32>(std::max<qint64>(0, begin.msecsTo(Clock::now()) / 1000));
}

// With 60 seconds counted and 30 more running, the first call gives 90. A repeated one finds the
// state Paused and adds nothing, so the state must change after the sum.
void PlayerUnit::PauseCurTrain() {
    // Devices repeat messages; a span counts once.
    if (mTrainState == DayState::Running) CompletedTime += secondsSince(BeginTime);
    SetTrainState(DayState::Paused);
}

// Finishes the current item and leaves the day paused before the next one, or idle if it was the
// last. It takes no paid training; EndAllTrain does that once for the whole day.
void PlayerUnit::EndTrain() {
    Logger::Log(format(u"EndTrain pid:{0}", Pid));
    CompletedTime = 0;
    if (!CurTrain) CurTrain = FindCurFirstTrain();
    if (CurTrain) CurTrain->SumTime = 0;
    bool isHaveTraining = IsHaveTraining();
    // Searches just while something is left, because FindCurFirstTrain could otherwise fill a
    // finished day again.
    CurTrain = isHaveTraining ? FindCurFirstTrain() : nullptr;
    SetTrainState(isHaveTraining ? DayState::Paused : DayState::Idle);
}

void PlayerUnit::EndAllTrain() {
    Logger::Log(format(u"EndAllTrain pid:{0}", Pid));
    Logger::Log(u"结束所有训练"_s + QString(31, u'=') + u'>');
    UserManager::ReduceTrainNum(Pid, 1);
    CompletedTime = 0;
    SetTrainState(DayState::Idle);
    CurTrain = nullptr;
    TrainingPlan.clear();
    SvrTrainState = ServerDay::None;
}

void PlayerUnit::ReSetTrainState(DayState state, int trainType, quint32 tm) {
    Logger::Log(
        format(u"重进后同步训练状态==========> state = {0} trainType = {1} tm = {2}", state, trainType, tm));
    // StartTrain comes first, as it fills the day, sets BeginTime and would overwrite the state.
    // After a tm of 120 in a running state, 30 seconds later GetCurTrainedTime gives 150.
    StartTrain();
    SetTrainState(state);
    if (PlanUnit item = TrainingPlan.value(static_cast<quint32>(trainType))) {
        CurTrain = item;
        CompletedTime = tm;
    }
}

quint32 PlayerUnit::GetCurTrainedTime() const {
    if (!CurTrain) return 0;
    return CompletedTime + (mTrainState == DayState::Running ? secondsSince(BeginTime) : 0);
}

int PlayerUnit::GetCurTrainPec() const {
    if (!CurTrain || !CurTrain->SumTime) return 0;
    // The factor 100ull makes the product 64 bits wide, so it can't overflow. 90 of 600 seconds
    // give 15, and overtime stays at 100.
    return static_cast<int>(std::min<quint64>(100, GetCurTrainedTime() * 100ull / CurTrain->SumTime));
}

QString PlayerUnit::GetCurTrainedTimeLeftStr() const {
    if (!CurTrain) return u"0秒"_s;
    // Signed arithmetic, since 600 planned and 650 trained seconds would wrap around in quint32;
    // here they give 0.
    qint64 left = std::max<qint64>(0, qint64{CurTrain->SumTime} - GetCurTrainedTime());
    return GameTool::sec_to_ms_unit(static_cast<int>(left));
}

QString PlayerUnit::GetCurTrainName() const { return CurTrain ? CurTrain->GetTrainKindName() : QString(); }

void PlayerUnit::ReduceTrainNum(quint32 num) {
    Logger::Log(
        format(u"ReduceTrainNum num:{0},TraiNnum old:{1},Comtimees old:{2}", num, TraiNnum, mComtimees));
    // Stops at 0: with 2 left, taking 5 leaves 0, while the completed count still rises by 5.
    TraiNnum -= std::min(num, TraiNnum);
    SetComtimees(mComtimees + num);
}

// The rest still due, in minutes. With an interval of 1200 seconds and a training 300 seconds ago
// it is 15. After the rest it goes below 0, so callers test for more than 0. A last training
// slightly in the future counts as just ended.
float PlayerUnit::NeedBreakTime() const {
    qint64 interval = Intervalbreaktime, since = GameTool::GetCurrentTimestamp() - qint64{Lasttraintime};
    if (since < -interval) return 0;  // a wrong clock has timed the last training
    return static_cast<float>(interval - std::max<qint64>(since, 0)) / 60;
}
