/*
 * Takes three replies about patients and their plans and stores them in the patients of
 * UserManager. The first two handlers then raise an event; storing comes first, so that a listener
 * which looks the patient up finds the new data.
 */
#include "device/subgame.h"

#include "core/events.h"
#include "net/innernetbridge.h"
#include "patients/usermanager.h"

void SubGame::Init() {
    InnerNetBridge::Instance().Regist({
        {cmd_peopleinfo_suc, {this, &SubGame::OnPeopelInfoSuc}},
        {cmd_peopletraininfo_over, {this, &SubGame::OnPeopleTrainInfoOver}},
        {cmd_peopletrainoldinfo_over, {this, &SubGame::OnPeopleTrainOldInfoOver}},
    });
}

// The patient of a reply, who may not have been seen before.
static PlayerUnit& patient(quint32 pid) {
    if (!UserManager::GetPlayerUnit(pid)) UserManager::AddPlayerDic(std::make_shared<PlayerUnit>(pid));
    return *UserManager::GetPlayerUnit(pid);
}

void SubGame::OnPeopelInfoSuc(const Model_cmd_peopleinfo_suc& reply) {
    UserManager::AddPlayer(reply);
    PanelEventsCenter::sNotifier.DispatchCmdUInt(PanelEvents::EVENT_GET_PEOPLE_INFO, reply.peopleid);
}

void SubGame::OnPeopleTrainInfoOver(const Model_cmd_peopletraininfo_over& reply) {
    patient(reply.peopleid).InitTrainPlan(reply);
    PanelEventsCenter::sNotifier.DispatchCmdUInt(PanelEvents::EVENT_TRAININFO_REFRESH, reply.peopleid);
}

void SubGame::OnPeopleTrainOldInfoOver(const Model_cmd_peopletrainoldinfo_over& reply) {
    // Read this before patient() runs: that call adds a missing patient, and the answer would then
    // be false for everyone.
    bool isNew = !UserManager::GetPlayerUnit(reply.peopleid);
    patient(reply.peopleid).InitTrainingPlan(reply);
    // A patient added just now has nothing but this plan, so the personal data and the other plan
    // are requested too.
    if (!isNew) return;
    SendRequest<REQ_cmd_peopleinfo_req>(reply.peopleid);
    SendRequest<REQ_cmd_peopletraininfo_req>(reply.peopleid);
}
