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

static std::shared_ptr<TcpRequest> changeRequest(const PlanItem& it) {
    auto request = NewRequest<REQ_cmd_peopletrainchange_req>(it.peopleid, it.sort, it.traintype, it.sumtime);
    switch (PlanKind::of(it.traintype)) {
        case PlanKind::Accommodation:
            request->SetAdjust(it.eyeNMT, it.ppicsize, it.npicsize, it.sightingmarktype, it.lefteyepositive,
                               it.lefteyenegative, it.righteyepositive, it.righteyenegative,
                               it.tj_responsetime, it.tj_locksightingmarksize, it.tj_lockglass, it.stepspan,
                               it.picsizetype);
            break;
        case PlanKind::SimultaneousVision:
            request->SetSimultaneously(it.eyeNMT, it.ppicsize, it.stimulatebackground,
                                       it.tss_alternateflashingtime, it.isFlash, it.iinhibitionarg);
            break;
        case PlanKind::Fusion:
            request->SetRongHe(it.eyeNMT, it.ppicsize, it.sightingmarktype, it.fusiontype, it.speed,
                               it.fusiondivide, it.fusionconverge, it.fusiontraintype);
            break;
        case PlanKind::Stereo: request->SetLiTi(it.eyeNMT, it.sightingmarktype, it.stere); break;
        case PlanKind::Afterimage: request->SetAfterimage(it.eyeNMT, it.fusiontype); break;
        case PlanKind::LensReading:
            if (it.eyeNMT >= std::size(planSettings().readLens)) break;
            request->SetRead(it.eyeNMT, it.ppicsize, it.*planSettings().readLens[it.eyeNMT].field,
                             it.stepspan, it.sightingmarktype, it.fusiontraintype, it.fusiontype,
                             it.iinhibitionarg, it.tj_lockglass);
            break;
        default: request->SetYanDong(it.ppicsize);
    }
    return request;
}

void PlanChanges::send(const PlanItem& item) {
    if (trainKind(item.traintype)) changeRequest(item)->Send();
}

void PlanChanges::move(const PlanItem& item) {
    if (trainKind(item.traintype)) Instance().m_moves.send(changeRequest(item));
}

void PlanChanges::remove(const PlanItem& item) {
    if (trainKind(item.traintype))
        SendRequest<REQ_cmd_peopletraindel_req>(item.peopleid, item.sort, item.traintype, item.eyeNMT);
}

// The patient whose plan the reply has changed; nullptr when the server refused, or the patient is unknown.
template <class Model>
static PlayerUnit* patientOf(const Resp& reply, const Model* model) {
    return model && reply.isAccepted() ? UserManager::GetPlayerUnit(model->peopleid) : nullptr;
}

void PlanChanges::OnPeopleTrainChangeSuc(const Resp& reply) {
    bool isMove = m_moves.isAnswer(reply);
    auto* item = reply.as<Model_cmd_peopletrainchange_suc>();
    PlayerUnit* player = patientOf(reply, item);
    if (!player) return;
    bool isNew = player->AddChangeTrainPlan(*item);
    // The copy in today's plan takes the new parameters, but keeps its place and the time that is left of it.
    if (PlanUnit today = player->TrainingPlan.value(item->traintype)) today->take(*item);
    sendCommand(ITEM_STORED, Stored{*item, isNew, isMove});
}

void PlanChanges::OnPeopleTrainDelSuc(const Resp& reply) {
    auto* item = reply.as<Model_cmd_peopletraindel_suc>();
    PlayerUnit* player = patientOf(reply, item);
    if (!player) return;
    player->DelTrainPlan(item->traintype);
    PanelEventsCenter::sNotifier.DispatchCmdUInt(ITEM_DELETED, player->Pid);
    // The server says the same when it has found no such item to delete.
    SendRequest<REQ_cmd_peopletraininfo_req>(player->Pid);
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
    quint32 place = 0;  // places count from 1: a 0 in a request would leave the place to the server
    for (PlanItem& item : numbered) item.sort = place = std::max(item.sort, place + 1);
    std::swap(numbered[begin].sort, numbered[end].sort);

    QList<PlanItem> changed = {numbered[begin], numbered[end]};
    for (qsizetype i = 0; i < items.size(); ++i)
        if (i != begin && i != end && numbered[i].sort != items[i].sort) changed += numbered[i];
    return changed;
}
