#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/events.h"
#include "net/messages/account.h"
#include "net/netlink.h"
#include "patients/patients.h"
#include "support/support.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Registry : testing::Test {
    Registry() {
        netLink.send = [this](auto request) { sent.push_back(request->GetProtocol()); };
        examinationData.ClearCheck = [this](quint32 pid) { cleared.push_back(pid); };
        examinationData.ReconnectRequestCheckData = [this](quint32 pid) { resumed.push_back(pid); };
    }

    static Model_cmd_peoplelist_sucItem row(quint32 pid, quint32 trainstatus = 0, quint32 checkstatus = 0) {
        Model_cmd_peoplelist_sucItem row;
        row.peopleid = pid;
        row.realname = u"张三"_s;
        row.traiNnum = 3;
        row.trainstatus = trainstatus;
        row.checkstatus = checkstatus;
        return row;
    }
    static void showPage(const QList<Model_cmd_peoplelist_sucItem>& rows) {
        Model_cmd_peoplelist_over page;
        page.totalnum = 12;
        page.itemList = rows;
        UserManager::AddPlayer(page);
    }
    static Model_cmd_peopleinfo_suc info(quint32 pid, quint32 trainstatus) {
        Model_cmd_peopleinfo_suc info;
        info.peopleid = pid;
        info.realname = u"李四"_s;
        info.trainstatus = trainstatus;
        info.intervalbreaktime = 900;
        info.exam_stere = 60;
        info.people_number = u"H1"_s;
        return info;
    }

    std::vector<int> sent;
    std::vector<quint32> cleared, resumed;
};

TEST_F(Registry, PagesChangeAndRecordsStay) {
    showPage({row(1), row(2, 0, 1)});
    PlayerUnit* first = UserManager::GetPlayerUnit(1);
    EXPECT_THAT(cleared, ElementsAre(1));
    EXPECT_THAT(resumed, ElementsAre(2));

    UserManager::AddPlayer(info(1, 0));
    EXPECT_EQ(first->HospitalId, u"H1"_s);
    showPage({row(3), row(1), row(3)});
    EXPECT_EQ(UserManager::GetPlayerUnit(1), first);
    EXPECT_EQ(UserManager::ShowPlayerList, (QList{UserManager::GetPlayerUnit(3), first}));
    EXPECT_EQ(UserManager::PlayerCount, 12);
    EXPECT_EQ(UserManager::PlayerDic.size(), 3);

    // A list row has no examination values and no rest time.
    EXPECT_EQ(first->Name, u"张三"_s);
    EXPECT_EQ(first->Stere, 0u);
    EXPECT_EQ(first->Intervalbreaktime, 900u);

    UserManager::AddPlayer(info(4, 0));
    EXPECT_EQ(UserManager::ShowPlayerList.last(), UserManager::GetPlayerUnit(4));
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(Registry, FetchesARunningTrainingDay) {
    showPage({row(7, 1)});
    PlayerUnit* player = UserManager::GetPlayerUnit(7);
    EXPECT_THAT(std::exchange(sent, {}), ElementsAre(10121, 10141, 10145));
    EXPECT_EQ(player->TrainState(), DayState::Running);

    player->InitTrainPlan(plan({planItem(11), planItem(12, 1)}));
    showPage({row(7, 1)});
    EXPECT_THAT(std::exchange(sent, {}), ElementsAre(10121, 10145));

    player->StartTrain();
    showPage({row(7, 1)});
    EXPECT_THAT(sent, IsEmpty());
    EXPECT_TRUE(player->CurTrain);

    // The server says that the day is over: by a list row, and by the patient's record.
    showPage({row(7)});
    EXPECT_FALSE(player->CurTrain);
    EXPECT_FALSE(player->IsHaveTraining());
    EXPECT_EQ(player->TrainState(), DayState::Idle);
    player->StartTrain();
    player->Init(info(8, 0));
    EXPECT_EQ(player->TrainState(), DayState::Running);
    player->Init(info(7, 0));
    EXPECT_EQ(player->TrainState(), DayState::Idle);
    EXPECT_TRUE(player->TrainingPlan.isEmpty());
}

struct Refreshes : Owner {
    Refreshes() {
        PanelEventsCenter::sNotifier.Regist(PanelEvents::PANEL_USERMAIN_REFRESH, {this, &Refreshes::refresh});
    }
    void refresh(const EventArguments&) { ++count; }
    int count = 0;
};

TEST_F(Registry, AnEndedDayUsesOneTraining) {
    Refreshes refreshes;
    showPage({row(7)});
    PlayerUnit* player = UserManager::GetPlayerUnit(7);
    player->InitTrainPlan(plan({planItem(11)}));
    player->StartTrain();
    player->EndAllTrain();
    EXPECT_EQ(player->TraiNnum, 2u);
    EXPECT_EQ(player->Comtimees(), 1u);
    EXPECT_EQ(player->TrainState(), DayState::Idle);
    EXPECT_EQ(refreshes.count, 1);
    UserManager::ReduceTrainNum(7, 5);
    EXPECT_EQ(player->TraiNnum, 0u);
    EXPECT_EQ(player->Comtimees(), 6u);
    UserManager::ReduceTrainNum(8, 1);
    EXPECT_EQ(refreshes.count, 2);
}

TEST_F(Registry, ALogoutForgetsThePasswordAlone) {
    Model_cmd_login_scuess login;
    login.userid = 42;
    login.account = u"ward3"_s;
    login.password = u"secret"_s;
    UserManager::Init(login);
    EXPECT_EQ(TcpUserRequest::UserId, 42u);
    showPage({row(1)});
    UserManager::ForgetPassword();
    EXPECT_EQ(UserManager::Account, u"ward3"_s);
    EXPECT_EQ(UserManager::Password, QString());
    EXPECT_TRUE(UserManager::GetPlayerUnit(1));
    EXPECT_THAT(takeLog().filter(u"secret"_s), IsEmpty());
}

}  // namespace
