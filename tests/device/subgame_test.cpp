/*
 * Passes messages of the clinic server to the engine and watches what it does with them. arrive
 * hands a model straight to InnerNetBridge, with no network between; SubGame updates the patients
 * in UserManager, may ask the server for more through netLink, and tells the screens through
 * PanelEventsCenter. The fixture collects the last two in sent and events.
 */
#include "device/subgame.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/events.h"
#include "net/innernetbridge.h"
#include "net/netlink.h"
#include "patients/usermanager.h"

namespace {

using testing::ElementsAre;

// What the engine passes on from the clinic server to patients and screens.
struct EngineRelays : testing::Test, Owner {
    void SetUp() override {
        // Takes the place of the network: a request leaves just its protocol behind, in the order
        // of sending.
        netLink.send = [this](auto request) { sent.push_back(request->GetProtocol()); };
        SubGame::Instance().Init();
        for (auto event : {PanelEvents::EVENT_GET_PEOPLE_INFO, PanelEvents::EVENT_TRAININFO_REFRESH})
            PanelEventsCenter::sNotifier.Regist(event, {this, &EngineRelays::hear});
    }
    void hear(const EventArguments& event) {
        // Relies on both events carrying the patient's id as a UIntValue.
        events += event.type + u' ' + QString::number(*event.param.as<UIntValue>());
    }

    template <class Model>
    static void arrive(NetProtocols protocol, quint32 pid, const QList<PlanItem>& items = {}) {
        auto model = std::make_shared<Model>();
        model->peopleid = pid;
        // Models without a list compile, too, and then ignore items.
        if constexpr (requires { model->itemList; }) model->itemList = items;
        InnerNetBridge::Instance().Invoke({.type = messageType(protocol), .model = model});
    }

    std::vector<int> sent;
    QStringList events;
};

TEST_F(EngineRelays, APatientsRecord) {
    arrive<Model_cmd_peopleinfo_suc>(cmd_peopleinfo_suc, 7);
    EXPECT_TRUE(UserManager::GetPlayerUnit(7));
    EXPECT_EQ(events, QStringList{u"EVENT_GET_PEOPLE_INFO 7"_s});
}

// A plan may come before the record of its patient. It gets a unit to be kept in, but the patient
// isn't put on the list that is shown.
TEST_F(EngineRelays, APlanBeforeItsPatient) {
    PlanItem item;
    item.traintype = 11;
    arrive<Model_cmd_peopletraininfo_over>(cmd_peopletraininfo_over, 7, {item});
    EXPECT_EQ(UserManager::GetPlayerUnit(7)->TrainPlan.size(), 1);
    EXPECT_EQ(events, QStringList{u"EVENT_TRAININFO_REFRESH 7"_s});
    EXPECT_TRUE(UserManager::ShowPlayerList.isEmpty());
}

// The first message finds no patient 7, keeps the training and asks for the record and the plan.
// sent isn't emptied between the rounds, so the same two requests after the second round mean that
// it asked for nothing.
TEST_F(EngineRelays, ATrainingDayAsksForItsPatientOnce) {
    PlanItem item;
    item.traintype = 11;
    item.sumtime = 60;
    for (int i = 0; i < 2; ++i) {
        arrive<Model_cmd_peopletrainoldinfo_over>(cmd_peopletrainoldinfo_over, 7, {item});
        EXPECT_TRUE(UserManager::GetPlayerUnit(7)->IsHaveTraining());
        EXPECT_THAT(sent, ElementsAre(cmd_peopleinfo_req, cmd_peopletraininfo_req));
    }
}

}  // namespace
