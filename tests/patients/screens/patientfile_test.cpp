#include "patients/screens/patientfile.h"

#include <gmock/gmock.h>

#include "core/timer.h"
#include "net/netlink.h"
#include "patients/manualtests.h"
#include "patients/patients.h"
#include "patients/screenparams.h"
#include "patients/screens/formrules.h"
#include "platform/camera.h"
#include "support/plans.h"
#include "support/replies.h"
#include "support/screens.h"
#include "support/support.h"

namespace {

TEST(FormRules, WriteLensPowersWithHalvesToEven) {
    const std::pair<const char*, const char*> cases[] = {{"1.5", "+1.50"},    {"-0.75", "-0.75"},
                                                         {"+2", "+2.00"},     {"1.125", "+1.12"},
                                                         {"1.375", "+1.38"},  {"1.015", "+1.02"},
                                                         {" .5 ", "+0.50"},   {"1.12501", "+1.13"},
                                                         {"9.995", "+10.00"}, {"--1", ""},
                                                         {"-", ""},           {".", ""},
                                                         {"1e2", ""},         {"", ""}};
    for (auto [typed, written] : cases)
        EXPECT_EQ(lensPower(QString::fromUtf8(typed)).toStdString(), written) << typed;
}

TEST(FormRules, ShowAnAcuityAsTheNextOptionAbove) {
    for (auto [stored, shown] :
         {std::pair{"0.35", "0.4"}, {"0.12", "0.12"}, {"0.02", "0.1"}, {"3.0", "2.0"}, {"手动", ""}})
        EXPECT_EQ(acuityOptions()[acuityOption(QString::fromUtf8(stored))].toStdString(), shown) << stored;
}

TEST(ManualEntries, AreJudgedWhenTheirEditingEnds) {
    using enum ManualEntry::Rule;
    const std::tuple<ManualEntry::Rule, const char*, const char*> cases[] = {
        {Prism, "3", "3Δ"},
        {Prism, "3Δ", "3Δ"},
        {Prism, " ", ""},
        {PrismUpToZero, "0", "0Δ"},
        {PrismUpToZero, "2Δ", "请输入小于等于零的参数"},
        {PrismFromZero, "x", "xΔ"},
        {PrismFromZero, "-2", "请输入大于等于零的参数"},
        {PrismFromZero, "- 2;", "请输入大于等于零的参数"},
        {Prism, ";", ""},
        {FromZero, "0", "0"},
        {FromZero, "-0.5", "请输入大于等于零的参数"},
        {WorthDots, "2", "2"},
        {WorthDots, "2.5", "2.5"},
        {WorthDots, "6", "请输入正确的参数的参数[2,5]"}};
    for (auto [rule, typed, outcome] : cases) {
        auto [text, complaint] = ManualEntry{"", {}, rule}.judge(QString::fromUtf8(typed));
        EXPECT_EQ(QString(text + complaint).toStdString(), outcome) << typed;
    }
}

const Screen* const screens[] = {&TipPanelScreen,    &UserAddParameScreen,  &UserSearchingScreen,
                                 &RechargeNumScreen, &RechargeRecordScreen, &RecordeScreen};

// Patient 7, with values that the form can only show roughly, and a server whose answers come by hand.
struct PatientFile : testing::Test, Owner {
    void SetUp() override {
        holdClock();
        openScreens(screens);
        netLink.send = [this](auto request) { sent += std::dynamic_pointer_cast<TcpRequest>(request); };
        Model_cmd_peopleinfo_suc info;
        info.realname = u"周雨桐"_s;
        info.lrighteye = u"0.35"_s;
        info.rds = u"1.125"_s;
        info.pupillarydis = 50;
        info.intervalbreaktime = 90;
        info.birthday = static_cast<quint32>(-200'000'000);
        info.trainstatus = 2;
        for (quint32 pid : {7, 8}) {
            info.peopleid = pid;
            UserManager::AddPlayer(info);
        }
    }

    static PlayerUnit* patient(quint32 pid) { return UserManager::GetPlayerUnit(pid); }
    static void edit(quint32 pid) {
        sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN,
                    UserParamViewMod{UserParamViewMod::Edit, patient(pid)});
    }
    static SceneObject in(const Screen& screen, const char* path) {
        return UIPanelManager::panel(screen.panel)->child(path);
    }
    static SceneObject form() { return in(UserAddParameScreen, "ScrollView/Content"); }
    static void type(const SceneObject& field, const QString& text) {
        field.as<InputField>().setText(text);
        raise(field, "editingFinished");
    }
    static void save() { raise(in(UserAddParameScreen, "SureBt"), "clicked"); }

    template <class Model = EmptyModel>
    void answer(int request, NetProtocols protocol, const Model& model = {}) {
        arrive(protocol, model, sent.at(request)->TcpIndex);
    }

    QList<std::shared_ptr<TcpRequest>> sent;
};

TEST_F(PatientFile, WhatNobodyTouchedKeepsItsStoredValue) {
    edit(7);
    type(form().find(u"LightStateGo/RightDSInput"_s), u"+1.12"_s);  // entered and left
    save();
    EXPECT_EQ(dialog(), "信息未修改，请修改信息后再提交！！");

    type(form().find(u"PhoneGo/Input"_s), u"13800001111"_s);
    save();
    save();
    ASSERT_EQ(sent.size(), 1);
    auto& change = dynamic_cast<REQ_cmd_peopleupdate_req&>(*sent[0]);
    EXPECT_EQ(valuesOf(change),
              "peopleid=7 birthday=4094967296 pupillarydis=50 intervalbreaktime=90 trainstatus=2");
    EXPECT_EQ((QStringList{change.telphone, change.sex, change.lrighteye, change.rds}),
              (QStringList{u"13800001111"_s, {}, u"0.35"_s, u"1.125"_s}));
}

TEST_F(PatientFile, WhatIsChosenAnewCountsAndAPausedTrainingCanBeLeft) {
    edit(7);
    fillIn(form(), "NudeEyeGo/RighyEYEDp=0.4 EyeDistance/Slider=0.5 TrainCheckState/TrainStateDown=退出训练");
    save();
    auto& change = dynamic_cast<REQ_cmd_peopleupdate_req&>(*sent.at(0));
    EXPECT_EQ(change.lrighteye, u"0.4"_s);
    EXPECT_EQ(change.pupillarydis, 64u);
    EXPECT_EQ(change.trainstatus, 0u);
}

TEST_F(PatientFile, WorkThatEndsUnderTheFormIsNotBegunAnewByAnOlderList) {
    auto isAtWork = [](quint32 state) {
        patient(7)->SvrTrainState = state;
        patient(7)->SetSvrCheckState(state);
    };
    auto savedStates = [&] {
        type(form().find(u"NameGo/Input"_s), u"周"_s);
        save();
        auto& change = dynamic_cast<REQ_cmd_peopleupdate_req&>(*sent.last());
        return std::pair(change.trainstatus, change.checkstatus);
    };
    isAtWork(1);
    edit(7);
    isAtWork(0);
    GlobalFunction::GTimer.Tick(0.02f);
    isAtWork(1);
    EXPECT_EQ(form().find<Dropdown>(u"TrainCheckState/CheckStateDown"_s).options().size(), 1);
    EXPECT_EQ(savedStates(), std::pair(0u, 0u));

    edit(7);
    GlobalFunction::GTimer.Tick(0.02f);
    EXPECT_EQ(savedStates(), std::pair(1u, 1u));
}

TEST_F(PatientFile, ALateAnswerDoesNotCloseAnotherPatientsForm) {
    edit(7);
    type(form().find(u"NameGo/Input"_s), u"周"_s);
    save();
    edit(8);
    answer(0, cmd_peopleupdate_suc);
    EXPECT_EQ(dialog(), "");
}

TEST_F(PatientFile, ARefusalIsNotHiddenByTheEntriesThatWentWithIt) {
    edit(7);
    type(form().find(u"NameGo/Input"_s), u"周"_s);
    fillIn(form(), "SelfLuRuToggle_f");
    type(form().find(u"LuRuPanel_f/BCCGo/BCCInput_f"_s), u"+0.5"_s);
    save();
    Model_cmd_peopleupdate_err refusal;
    refusal.ErrorCode = 1;
    answer(0, cmd_peopleupdate_err, refusal);
    answer(1, cmd_manualentryt_suc);
    EXPECT_EQ(dialog(), "修改的电话号码已存在");
    save();
    EXPECT_EQ(sent.size(), 3) << "the entries are stored already";
}

TEST_F(PatientFile, IsNotSavedWithoutAnEntryThatThePressHasJustEnded) {
    edit(7);
    fillIn(form(), "SelfLuRuToggle_f");
    type(form().find(u"LuRuPanel_f/BCCGo/BCCInput_f"_s), u"+0.5"_s);
    type(form().find(u"LuRuPanel_f/Worth4DotsGo/Worth33CMInput_f"_s), u"6"_s);
    save();
    EXPECT_EQ(sent.size(), 0);
    EXPECT_EQ(dialog(), "请输入正确的参数的参数[2,5]");
}

TEST_F(PatientFile, ClosesAfterItsSuccessThoughAnotherDialogComesInBetween) {
    edit(7);
    type(form().find(u"NameGo/Input"_s), u"周"_s);
    save();
    answer(0, cmd_peopleupdate_suc);
    CommonTools::tell(u"训练已结束"_s);
    EXPECT_FALSE(UIPanelManager::IsOpen(UserAddParameScreen.panel));
    EXPECT_EQ(dialog(), "训练已结束");
}

TEST_F(PatientFile, TheScannerSaysWhyItCannotScan) {
    struct : Tablet {
        bool isPermitted(const QString&) override { return permits; }
        bool permits = false;
    } tablet;
    FolderCamera none(testFolder() + u"/none"_s);
    Tablet::replace(&tablet);
    Camera::replace(&none);
    edit(7);
    auto status = in(UserAddParameScreen, "ScanPanel/StatusText").as<Text>();
    raise(form().find(u"HospitalGo/ScanningBt"_s), "clicked");
    tick(110, 0.11);
    EXPECT_EQ(status.text(), u"用户拒绝摄像头权限"_s);

    tablet.permits = true;
    raise(in(UserAddParameScreen, "ScanPanel/CloseBt"), "clicked");
    raise(form().find(u"HospitalGo/ScanningBt"_s), "clicked");
    EXPECT_EQ(status.text(), u"摄像头启动失败"_s);
    sendCommand(PanelEvents::PANEL_USERADDPARAME_CLOSE);
    Tablet::replace(nullptr);
    Camera::replace(nullptr);
}

TEST_F(PatientFile, ACodeIsAskedForOnceAMinute) {
    sendCommand(PanelEvents::PANEL_USERSEARCHING_OPEN, UserSearchViewMod{7, 1, u"13800001111"_s, {}});
    auto again = in(UserSearchingScreen, "Bg/AgainSendBt").as<Text>();
    raise(again, "clicked");
    tick(59, 1);
    raise(again, "clicked");
    EXPECT_EQ(again.text(), u"重新发送(1)"_s);
    EXPECT_EQ(sent.size(), 1);
    tick(1, 1);
    EXPECT_EQ(again.text(), u"重新发送"_s);
    raise(again, "clicked");
    EXPECT_EQ(sent.size(), 2);
}

TEST_F(PatientFile, ATopUpGoesOnceAndSucceedsOnlyForItsPatient) {
    auto topUp = [](quint32 pid, const char* count) {
        sendCommand(PanelEvents::PANEL_RECHARGENUM_OPEN, patient(pid));
        type(in(RechargeNumScreen, "Bg/AddNumInput"), QString::fromUtf8(count));
        for (int presses = 0; presses < 2; ++presses) raise(in(RechargeNumScreen, "Bg/ConfrimBt"), "clicked");
        return dialog();
    };
    EXPECT_EQ(topUp(7, "-3"), "请正确输入增加次数");
    EXPECT_EQ(topUp(7, "0"), "增加训练的次数需大于0");
    topUp(7, "10");
    topUp(8, "5");
    ASSERT_EQ(sent.size(), 2);

    Model_cmd_peoplerecharge_suc reply;
    reply.set(7, 12);
    answer(0, cmd_peoplerecharge_suc, reply);
    EXPECT_EQ(dialog(), "");
    reply.set(8, 5);
    for (quint16 code : {quint16(Error::SendAgain), quint16(Error::NotYourPatient)}) {
        arrive(cmd_peoplerecharge_suc, reply, sent[1]->TcpIndex, code);
        EXPECT_EQ(dialog(), "");
    }
    topUp(8, "5");
    answer(2, cmd_peoplerecharge_suc, reply);
    EXPECT_EQ(dialog(), "添加训练次数成功！");
    EXPECT_FALSE(UIPanelManager::IsOpen(RechargeNumScreen.panel));
}

TEST_F(PatientFile, TheRecordsTurnToTheirFirstTabOnlyForTheAnswerThatTheyWaitFor) {
    auto opensTrainings = [](quint32 pid) {
        takeLog();
        PanelEventsCenter::sNotifier.DispatchCmdUInt(PanelEvents::EVENT_GET_PEOPLE_INFO, pid);
        return takeLog().join(u' ').contains(PanelEvents::PANEL_USERTRIANRECORD_OPEN);
    };
    sendCommand(PanelEvents::PANEL_USERRECORD_OPEN, RecordeViewMod{patient(7)});
    EXPECT_FALSE(opensTrainings(8));
    EXPECT_TRUE(opensTrainings(7));
    fillIn(in(RecordeScreen, "toggleGroup"), "toggle2");
    EXPECT_FALSE(opensTrainings(7));
    EXPECT_TRUE(UIPanelManager::IsOpen(RechargeRecordScreen.panel));
}

}  // namespace
