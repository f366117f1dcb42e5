#pragma once

#include <gmock/gmock.h>

#include "core/overlays/tippanel.h"
#include "net/ask.h"
#include "net/netlink.h"
#include "patients/patients.h"
#include "patients/screenparams.h"
#include "setup/plan/planchanges.h"
#include "setup/plan/planscreens.h"
#include "support/plans.h"
#include "support/replies.h"
#include "support/screens.h"
#include "support/support.h"

// The plan of patient 7 as it meets the clinic server, whose answers come by hand.
struct PlanScreens : testing::Test {
    void SetUp() override {
        static const Screen* const screens[] = {&TipPanelScreen, &UserChangeProjectScreen,
                                                &UserAddProjectScreen};
        openScreens(screens);
        PlanChanges::Instance().Init();
        netLink.send = [this](auto request) { requests += request; };
        patient->Name = u"周雨桐"_s;
        patient->Telphone = u"15900137712"_s;
        UserManager::AddPlayerDic(patient);
        UserManager::AddPlayerDic(other);
    }
    void TearDown() override {
        netLink.send = [](auto) {};
    }

    // The server answers the first change of that item, or tells of one that was made in another run.
    static void stored(const PlanItem& item, quint16 code = 0) {
        quint16 index = 0;
        for (const auto& request : unansweredChanges()) {
            auto* change = dynamic_cast<const REQ_cmd_peopletrainchange_req*>(request.get());
            if (change && !index && change->peopleid == item.peopleid && change->traintype == item.traintype)
                index = change->TcpIndex;
        }
        Model_cmd_peopletrainchange_suc reply;
        static_cast<PlanItem&>(reply) = item;
        arrive(cmd_peopletrainchange_suc, reply, index, code);
    }
    // The server never answers what was sent so far.
    void giveUp() {
        while (!unansweredChanges().empty()) {
            auto change = unansweredChanges().front();
            answered(change->GetProtocol(), {.Index = change->TcpIndex, .model = nullptr});
        }
    }
    // The server tells the plan, as the engine passes it on.
    void told(const QList<PlanItem>& items) {
        patient->InitTrainPlan(plan(items));
        PanelEventsCenter::sNotifier.DispatchCmdUInt(PanelEvents::EVENT_TRAININFO_REFRESH, 7);
    }

    // What has left the tablet since the last call.
    std::vector<std::string> sent() {
        std::vector<std::string> all;
        for (const auto& request : std::exchange(requests, {})) all.push_back(valuesOf(*request));
        return all;
    }

    std::shared_ptr<PlayerUnit> patient = std::make_shared<PlayerUnit>(7),
                                other = std::make_shared<PlayerUnit>(8);
    QList<std::shared_ptr<Request>> requests;
};
