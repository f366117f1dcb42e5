/*
 * Sends changes of plan items to the server and enters what it confirms into the patient's plan.
 * Each change becomes a request that sendChange sends and waits for, and the caller gets the reply
 * through an Answer. The plan itself is written elsewhere, in the two handlers that Init registers
 * for the server's confirmations, so Init has to run before the first change. Listeners on the
 * panel bus are told twice, once when a change is sent and again when it is stored. The ordering
 * functions at the end send nothing; they work out which places a list of items should get.
 */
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

using ItemChange = REQ_cmd_peopletrainchange_req;

// Of the item's parameters only those of its kind are sent.
static std::shared_ptr<ItemChange> changeTo(const PlanItem& it, const QStringList& touched) {
    // These values go with an item of any kind; the switch adds the parameters that belong to its
    // kind.
    auto request = NewRequest<ItemChange>(it.peopleid, it.sort, it.traintype, it.sumtime);
    request->touched = touched;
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
            // eyeNMT is the index into readLens below, so it is checked first. A value beyond the
            // table sends the item without reading parameters.
            if (it.eyeNMT >= std::size(planSettings().readLens)) break;
            // The table entry holds a pointer to a member: eyeNMT decides which lens field of the
            // item is sent.
            request->SetRead(it.eyeNMT, it.ppicsize, it.*planSettings().readLens[it.eyeNMT].field,
                             it.stepspan, it.sightingmarktype, it.fusiontraintype, it.fusiontype,
                             it.iinhibitionarg, it.tj_lockglass);
            break;
        default: request->SetYanDong(it.ppicsize);
    }
    return request;
}

static Routine sendChange(std::shared_ptr<TcpRequest> change, quint32 pid, Answer<Resp> answer) {
    Answer<Resp> reply = ask(change);
    // Comes after ask, so that listeners who now read planAsLeft already find the change in it.
    sendCommand(PanelEvents::PANEL_USERCHANGEPROJECT_REFRESH);
    Resp made = co_await reply;
    // The plan is read again when the change may have come to nothing. After a deletion it always is: the
    // server confirms one even when it has found no such item.
    if (!made.is(cmd_peopletrainchange_suc) && UserManager::GetPlayerUnit(pid))
        SendRequest<REQ_cmd_peopletraininfo_req>(pid);
    // Given for a refusal as well, since callers wait for it before they go on.
    answer.give(made);
}

static Answer<Resp> make(const std::shared_ptr<TcpRequest>& change, const PlanItem& item) {
    Answer<Resp> answer;
    // Runs on the PlanChanges instance and not on a screen, so a change outlives the screen that
    // asked for it. The coroutine gets a copy of the Answer that still leads to the one returned
    // here.
    if (trainKind(item.traintype)) start(PlanChanges::Instance(), sendChange(change, item.peopleid, answer));
    return answer;
}

Answer<Resp> PlanChanges::store(const PlanItem& item, const QStringList& touched) {
    return make(changeTo(item, touched), item);
}
Answer<Resp> PlanChanges::storeParameters(const PlanItem& item) {
    QStringList names;
    // Takes the names that the request and the item have in common; a field that only one of them
    // knows can't be carried over.
    for (const Field& field : ItemChange::staticType()->fields())
        if (item.recordType().field(QString::fromLatin1(field.name)))
            names += QString::fromLatin1(field.name);
    names.removeIf([](const QString& name) { return name == u"sort" || name == u"sumtime"; });
    return store(item, names);
}
// The request still carries the item's parameters. Naming sort alone is what limits the change to
// the place.
Answer<Resp> PlanChanges::move(const PlanItem& item) { return store(item, {u"sort"_s}); }
Answer<Resp> PlanChanges::remove(const PlanItem& it) {
    return make(NewRequest<REQ_cmd_peopletraindel_req>(it.peopleid, it.sort, it.traintype, it.eyeNMT), it);
}

// A move on its way doesn't count, as it leaves the parameters alone.
bool PlanChanges::isChanging(const PlanItem& item) {
    return newestChange<ItemChange>([&](const auto& sent) {
               return sent.peopleid == item.peopleid && sent.traintype == item.traintype && !sent.isMove();
           }) != nullptr;
}

// The patient whose plan the reply has changed; nullptr when the server refused, or the patient is unknown.
template <class Model>
static PlayerUnit* patientOf(const Resp& reply, const Model* model) {
    // The model is null when the reply is of another type, so it is tested before its peopleid is
    // read.
    return model && reply.isAccepted() ? UserManager::GetPlayerUnit(model->peopleid) : nullptr;
}

void PlanChanges::OnPeopleTrainChangeSuc(const Resp& reply) {
    auto* stored = reply.as<Model_cmd_peopletrainchange_suc>();
    PlayerUnit* player = patientOf(reply, stored);
    if (!player) return;
    player->AddChangeTrainPlan(*stored);
    // Sent after the plan has been written, because listeners read the plan when they hear it.
    sendCommand(PanelEvents::PANEL_USERCHANGEPROJECT_REFRESH);
    // A device isn't told of a move. The other values in the reply are the plan's, and the patient may have
    // outgrown them in the item that the device runs.
    auto change = newestChange<ItemChange>([&](const auto& sent) { return sent.TcpIndex == reply.Index; });
    // The reply is matched to its request by index. Only a request known to be a move keeps the
    // event back; when none is found the event is raised.
    if (!change || !change->isMove()) sendCommand(ITEM_STORED, static_cast<const PlanItem&>(*stored));
}

void PlanChanges::OnPeopleTrainDelSuc(const Resp& reply) {
    auto* deleted = reply.as<Model_cmd_peopletraindel_suc>();
    PlayerUnit* player = patientOf(reply, deleted);
    if (!player) return;
    // The type alone names the item, as a plan holds one item for each code.
    player->DelTrainPlan(deleted->traintype);
    sendCommand(PanelEvents::PANEL_USERCHANGEPROJECT_REFRESH);
}

QList<PlanItem> inOrder(const Plan& plan) {
    QList<PlanItem> items;
    for (const auto& [code, unit] : plan) items += unit->item();
    std::ranges::stable_sort(items, {}, &PlanItem::sort);
    return items;
}

// Expects the items in the order of inOrder and two different, valid indexes. Sorts 1, 1, 3 are
// first numbered 1, 2, 3; exchanging the first and the last gives 3, 2, 1, and the middle item is
// sent too because its 1 became 2.
QList<PlanItem> exchanged(const QList<PlanItem>& items, qsizetype begin, qsizetype end) {
    QList<PlanItem> numbered = items;
    quint32 place = 0;  // places count from 1: a 0 in a request would leave the place to the server
    // Each sort is raised only as far as needed to exceed the one before, so gaps stay and few
    // items change: 0, 0, 5 become 1, 2, 5.
    for (PlanItem& item : numbered) item.sort = place = std::max(item.sort, place + 1);
    // Done after the numbering, since exchanging two equal sorts would change nothing.
    std::swap(numbered[begin].sort, numbered[end].sort);

    QList<PlanItem> changed = {numbered[begin], numbered[end]};
    // The two exchanged items are in the list already; of the others only those with a new number
    // need sending.
    for (qsizetype i = 0; i < items.size(); ++i)
        if (i != begin && i != end && numbered[i].sort != items[i].sort) changed += numbered[i];
    return changed;
}
