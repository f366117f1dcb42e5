#include "setup/plan/planchanges.h"

#include <algorithm>

#include "net/innernetbridge.h"
#include "patients/usermanager.h"
#include "setup/plan/plansettings.h"

void PlanChanges::Init() {
    InnerNetBridge::Instance().Regist({
        {cmd_peopletrainchange_suc, {this, &PlanChanges::OnPeopleTrainChangeSuc}},
        {cmd_peopletraindel_suc, {this, &PlanChanges::OnPeopleTrainDelSuc}},
    });
}

void PlanChanges::send(const PlanItem& it) {
    if (!trainKind(it.traintype)) return;
    auto request = NewRequest<REQ_cmd_peopletrainchange_req>(it.peopleid, it.sort, it.traintype, it.sumtime);
    switch (it.traintype / 10) {
        case 1:
            request->SetAdjust(it.eyeNMT, it.ppicsize, it.npicsize, it.sightingmarktype, it.lefteyepositive,
                               it.lefteyenegative, it.righteyepositive, it.righteyenegative,
                               it.tj_responsetime, it.tj_locksightingmarksize, it.tj_lockglass, it.stepspan,
                               it.picsizetype);
            break;
        case 2:
            request->SetSimultaneously(it.eyeNMT, it.ppicsize, it.stimulatebackground,
                                       it.tss_alternateflashingtime, it.isFlash, it.iinhibitionarg);
            break;
        case 3:
            request->SetRongHe(it.eyeNMT, it.ppicsize, it.sightingmarktype, it.fusiontype, it.speed,
                               it.fusiondivide, it.fusionconverge, it.fusiontraintype);
            break;
        case 4: request->SetLiTi(it.eyeNMT, it.sightingmarktype, it.stere); break;
        case 11: request->SetAfterimage(it.eyeNMT, it.fusiontype); break;
        case 21:
            if (it.eyeNMT >= std::size(planSettings().readLens)) break;
            request->SetRead(it.eyeNMT, it.ppicsize, it.*planSettings().readLens[it.eyeNMT].field,
                             it.stepspan, it.sightingmarktype, it.fusiontraintype, it.fusiontype,
                             it.iinhibitionarg, it.tj_lockglass);
            break;
        default: request->SetYanDong(it.ppicsize);
    }
    request->Send();
}

void PlanChanges::remove(const PlanItem& item) {
    if (trainKind(item.traintype))
        SendRequest<REQ_cmd_peopletraindel_req>(item.peopleid, item.sort, item.traintype, item.eyeNMT);
}

// The patient for whom the server did what was asked; nullptr also for a refusal.
template <class Model>
static PlayerUnit* patientOf(const Resp& reply, const Model* model) {
    bool isDone = model && (reply.Code & ~Error::AnsweredHere) == 0;
    return isDone ? UserManager::GetPlayerUnit(model->peopleid) : nullptr;
}

void PlanChanges::OnPeopleTrainChangeSuc(const Resp& reply) {
    auto* item = reply.as<Model_cmd_peopletrainchange_suc>();
    PlayerUnit* player = patientOf(reply, item);
    if (!player) return;
    bool isNew = player->AddChangeTrainPlan(*item);
    // Today's item keeps its place in the day and the time that is left of it.
    if (PlanUnit today = player->TrainingPlan.value(item->traintype)) today->take(*item);
    sendCommand(ITEM_STORED, Stored{*item, isNew});
}

void PlanChanges::OnPeopleTrainDelSuc(const Resp& reply) {
    auto* item = reply.as<Model_cmd_peopletraindel_suc>();
    PlayerUnit* player = patientOf(reply, item);
    if (!player) return;
    player->DelTrainPlan(item->traintype);
    PanelEventsCenter::sNotifier.DispatchCmdUInt(ITEM_DELETED, player->Pid);
}

PlanItem planItemOf(const TrainParamUnit& unit) {
    PlanItem item = unit.parameters();
    unit.store(item);
    return item;
}

QList<PlanItem> inOrder(const PlanItems& plan) {
    QList<PlanItem> items;
    for (const auto& [code, unit] : plan) items += planItemOf(*unit);
    std::ranges::stable_sort(items, {}, &PlanItem::sort);
    return items;
}

QList<PlanItem> exchanged(const QList<PlanItem>& items, qsizetype begin, qsizetype end) {
    QList<PlanItem> numbered = items;
    quint32 place = 0;  // which is none: in a request it leaves the place to the server
    for (PlanItem& item : numbered) item.sort = place = std::max(item.sort, place + 1);
    std::swap(numbered[begin].sort, numbered[end].sort);

    QList<PlanItem> changed = {numbered[begin], numbered[end]};
    for (qsizetype i = 0; i < items.size(); ++i)
        if (i != begin && i != end && numbered[i].sort != items[i].sort) changed += numbered[i];
    return changed;
}
