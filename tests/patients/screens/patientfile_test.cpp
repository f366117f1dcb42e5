/*
 * Drives the patient form, the search and top-up popups and the records screen as an operator
 * would, and checks which requests go out and what the dialogs say. The tests at the top judge the
 * rules for single texts without any request. The others stand on PatientFile, which opens the
 * screens, holds the clock and collects requests in sent instead of passing them on. A test opens
 * a form by command, types, presses, and then delivers the reply by hand with answer(). That picks
 * the request by its position in sent, so one request more or less shifts the later positions.
 */
#include "patients/screens/patientfile.h"

#include <gmock/gmock.h>

#include "core/overlays/dialogs.h"
#include "core/timer.h"
#include "engine/formrefusals.h"
#include "net/ask.h"
#include "net/messages/examinations.h"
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

using namespace std::string_literals;

namespace {

TEST(FormRules, WriteLensPowersWithHalvesToEven) {
    // Halves go to the even digit: 1.125 becomes 1.12 and 1.375 becomes 1.38. The decimal digits
    // decide, not the binary value: 1.015 is stored slightly below itself as a double, yet has to
    // give 1.02. 1.12501 is past the half and goes up. Exponents and doubled signs count as
    // unreadable and leave an empty text, while full-width digits and the long minus are
    // understood.
    const std::pair<const char*, const char*> cases[] = {
        {"1.5", "+1.50"},    {"-0.75", "-0.75"}, {"+2", "+2.00"},   {"1.125", "+1.12"},
        {"1.375", "+1.38"},  {"1.015", "+1.02"}, {" .5 ", "+0.50"}, {"1.12501", "+1.13"},
        {"9.995", "+10.00"}, {"--1", ""},        {"-", ""},         {".", ""},
        {"1e2", ""},         {"", ""},           {"−.5", "-0.50"},  {"－２", "-2.00"}};
    for (auto [typed, written] : cases)
        EXPECT_EQ(lensPower(QString::fromUtf8(typed)).toStdString(), written) << typed;
}

TEST(FormRules, ShowAnAcuityAsTheNextOptionAbove) {
    // 0.35 isn't among the options and moves up to 0.4, and 0.02 goes up to 0.1. Above the largest
    // option there is nothing to move to, so 3.0 shows as 2.0. A text that is no number shows the
    // empty option.
    for (auto [stored, shown] :
         {std::pair{"0.35", "0.4"}, {"0.12", "0.12"}, {"0.02", "0.1"}, {"3.0", "2.0"}, {"手动", ""}})
        EXPECT_EQ(acuityOptions()[acuityOption(QString::fromUtf8(stored))].toStdString(), shown) << stored;
}

TEST(FormRules, LeaveANumberWithTwoDecimals) {
    Scene::open(u"test"_s);
    SceneObject panel = Scene::instantiate(u"UI/UserManager/RechargeNumPanel"_s);
    auto input = panel.find<InputField>(u"Bg/AddNumInput"_s);
    for (auto [typed, left] : {std::pair{"1.5", "1.50"}, {"-2", "-2.00"}, {" ", ""}, {"x", ""}}) {
        input.setText(QString::fromUtf8(typed));
        // The rule works on a real input field, so a panel that has one is loaded first. What
        // can't be read as a number is emptied, not left standing.
        EndInputDecimal(input);
        EXPECT_EQ(input.text().toStdString(), left) << typed;
    }
}

TEST(ManualEntries, AreJudgedWhenTheirEditingEnds) {
    using enum ManualEntry::Rule;
    // The third column is either the accepted text or the complaint. Lookalikes of the prism sign
    // are turned into the one Δ, and the sign is added where it is missing. Limits are checked on
    // the number within the text, so full-width digits, a long minus or a gap behind the minus
    // don't get past them, while a text without a number, such as x, is accepted.
    const std::tuple<ManualEntry::Rule, const char*, const char*> cases[] = {
        {Prism, "3", "3Δ"},
        {Prism, "3Δ", "3Δ"},
        {Prism, "3△", "3Δ"},
        {Prism, "3 5", "3 5Δ"},
        {Prism, " ", ""},
        {PrismUpToZero, "0", "0Δ"},
        {PrismUpToZero, "2∆", "请输入小于等于零的参数"},
        {PrismFromZero, "x", "xΔ"},
        {PrismFromZero, "-2", "请输入大于等于零的参数"},
        {PrismFromZero, "- 2;", "请输入大于等于零的参数"},
        {Prism, ";", ""},
        {FromZero, "0", "0"},
        {FromZero, "-0.5", "请输入大于等于零的参数"},
        {WorthDots, "2", "2"},
        {WorthDots, "2.5", "2.5"},
        {WorthDots, "6", "请输入正确的参数的参数[2,5]"},
        {WorthDots, "６", "请输入正确的参数的参数[2,5]"},
        {FromZero, "−3", "请输入大于等于零的参数"}};
    for (auto [rule, typed, outcome] : cases) {
        auto [text, complaint] = ManualEntry{"", {}, rule}.judge(QString::fromUtf8(typed));
        // Joining both results lets one column serve for either, and it would also show up a
        // judgement that gives a text and a complaint at once.
        EXPECT_EQ(QString(text + complaint).toStdString(), outcome) << typed;
    }
}

// A stored text stays the same when it is stored again.
TEST(ManualEntries, AreStoredWithoutGapsButKeepTwoValuesApart) {
    // A gap between two complete values becomes a slash, since closing it would turn 5 7 into 57.
    // Other gaps vanish: 1. 5 is one number broken in two, and the minus in 0.8 - 1.0 already
    // keeps its sides apart. A tab or an ideographic space within a line stays as it is.
    const std::pair<const char*, const char*> cases[] = {
        {"5 7", "5/7"},
        {"5  \r\n 7 ; 9;", "5/7/9"},
        {"５ ７", "５/７"},
        {"5\t 7　8", "5\t7　8"},
        {"-1.00 -2.00", "-1.00/-2.00"},
        {"+.5 .75", "+.5/.75"},
        {"-1.00D -2.00D", "-1.00D/-2.00D"},
        {"4△ 5△", "4△/5△"},
        {"5Δ 7Δ", "5Δ/7Δ"},
        {"0.8 - 1.0", "0.8-1.0"},
        {"0.8- 1.0", "0.8-1.0"},
        {"- 2", "-2"},
        {"5 / 7", "5/7"},
        {"1. 5 ", "1.5"},
        {"OD 5 cm", "OD5cm"},
        {"右 5 左 7\n正位 外隐斜 -5", "右5左7正位外隐斜-5"},
    };
    // The position in the list matters: entry 5 has to be the one that writes into bccarg, which
    // is read below.
    const ManualTest& bcc = manualTests()[5];
    auto stored = [&](const QString& typed) {
        REQ_cmd_manualentry_req request;
        EXPECT_TRUE(bcc.store(request, {typed}));
        return request.bccarg;
    };
    for (auto [typed, kept] : cases) {
        const QString once = stored(QString::fromUtf8(typed));
        // Storing closes the text with one semicolon, also where the typed text had one already.
        EXPECT_EQ(once.toStdString(), kept + ";"s) << typed;
        EXPECT_EQ(stored(once), once);
    }
}

const Screen* const screens[] = {&TipPanelScreen,    &UserAddParameScreen,  &UserSearchingScreen,
                                 &RechargeNumScreen, &RechargeRecordScreen, &RecordeScreen};

// Patient 7, with values that the form can only show roughly, and a server whose answers come by hand.
struct PatientFile : testing::Test, Owner {
    void SetUp() override {
        holdClock();
        openScreens(screens);
        FormRefusals::Instance().Init();
        // Requests stop here, in the order of sending. A request that isn't a TcpRequest would
        // leave a null pointer in the list, which answer() and change() can't work with.
        netLink.send = [this](auto request) { sent += std::dynamic_pointer_cast<TcpRequest>(request); };
        Model_cmd_peopleinfo_suc info;
        info.realname = u"周雨桐"_s;
        info.lrighteye = u"0.35"_s;
        info.rds = u"1.125"_s;
        info.pupillarydis = 50;
        info.intervalbreaktime = 90;
        // The negative number wraps around in 32 unsigned bits: 4294967296 - 200000000 =
        // 4094967296, the value that a saved request has to carry unchanged.
        info.birthday = static_cast<quint32>(-200'000'000);
        info.trainstatus = 2;
        // Patient 8 differs from 7 in the id alone. He is there to have his form open when an
        // answer about 7 arrives late.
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
    // A newer record of patient 7 has come.
    static void patientHas(const char* field, const char* value) {
        // Fields other than the id, the name and the given one stay at the model's defaults, so
        // this record doesn't repeat the special values from SetUp.
        Model_cmd_peopleinfo_suc record;
        record.peopleid = 7;
        record.realname = u"周雨桐"_s;
        setFieldText(record, field, QString::fromUtf8(value));
        UserManager::AddPlayer(record);
        // An open form is expected to show the new record after this step of the timer, not at
        // once.
        GlobalFunction::GTimer.Tick(0.02f);
    }
    static SceneObject in(const Screen& screen, const char* path) {
        return UIPanelManager::panel(screen.panel)->child(path);
    }
    static SceneObject form() { return in(UserAddParameScreen, "ScrollView/Content"); }
    static void type(const SceneObject& field, const QString& text) {
        field.as<InputField>().setText(text);
        // Setting the text doesn't stand for leaving the field. The signal is what makes the form
        // judge the entry, so tests that want an unfinished entry call setText() themselves.
        raise(field, "editingFinished");
    }
    static void save() { press(UserAddParameScreen, "SureBt"); }
    // By a signal of its own: it is heard also where a finger would meet what covers the button.
    static void press(const Screen& screen, const char* button) {
        tick();
        raise(in(screen, button), "clicked");
    }
    static bool isOpen(const Screen& screen) { return UIPanelManager::IsOpen(screen.panel); }
    static bool isCovered() { return in(UserAddParameScreen, "Saving").activeSelf(); }
    static std::string textIn(const char* field) {
        return form().find<InputField>(QString::fromUtf8(field)).text().toStdString();
    }

    template <class Model = EmptyModel>
    void answer(int request, NetProtocols protocol, const Model& model = {}) {
        // The reply carries the index of the request it belongs to. By this the form tells its own
        // answer from one to an earlier form.
        arrive(protocol, model, sent.at(request)->TcpIndex);
    }
    const REQ_cmd_peopleupdate_req& change(int request) {
        // The cast to a reference throws if another kind of request stands at this position, so a
        // wrong count can't go unnoticed.
        return dynamic_cast<REQ_cmd_peopleupdate_req&>(*sent.at(request));
    }

    QList<std::shared_ptr<TcpRequest>> sent;
};

TEST_F(PatientFile, WhatNobodyTouchedKeepsItsStoredValue) {
    edit(7);
    // The stored 1.125 is shown as +1.12. Typing the shown text again must not count as a change,
    // or the rounding would be written back to the record.
    type(form().find(u"LightStateGo/RightDSInput"_s), u"+1.12"_s);  // entered and left
    save();
    EXPECT_EQ(dialog(), "信息未修改，请修改信息后再提交！！");

    type(form().find(u"PhoneGo/Input"_s), u"13800001111"_s);
    save();
    ASSERT_EQ(sent.size(), 1);
    // The request carries the whole record, with the stored values and not with what the form
    // makes of them: 50 lies below the smallest distance that can be entered, and 0.35 is shown as
    // 0.4.
    EXPECT_EQ(valuesOf(change(0)),
              "peopleid=7 birthday=4094967296 pupillarydis=50 intervalbreaktime=90 trainstatus=2");
    EXPECT_EQ((QStringList{change(0).telphone, change(0).sex, change(0).lrighteye, change(0).rds}),
              (QStringList{u"13800001111"_s, {}, u"0.35"_s, u"1.125"_s}));
    // Beside the values goes the list of the fields that the operator has really changed.
    EXPECT_EQ(change(0).touched, QStringList{u"telphone"_s});
}

// Other programs store landlines, too.
TEST_F(PatientFile, APhoneNumberThatIsStoredStaysWhateverItsForm) {
    patientHas("telphone", "021-55551234");
    edit(7);
    // A landline is refused when it is new, but the stored one may be typed back.
    type(form().find(u"PhoneGo/Input"_s), u"021-5555"_s);
    save();
    EXPECT_EQ(dialog(), "请输入正确的电话号码");
    type(form().find(u"PhoneGo/Input"_s), u"021-55551234"_s);
    // With the old phone number restored there would be nothing to save, so another field has to
    // change.
    type(form().find(u"HospitalGo/Input"_s), u"A-7"_s);
    save();
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(change(0).telphone, u"021-55551234"_s);
}

TEST_F(PatientFile, ANameOfBlanksIsNone) {
    edit(7);
    type(form().find(u"NameGo/Input"_s), u" "_s);
    save();
    EXPECT_EQ(dialog(), "姓名不能为空！！");
    EXPECT_TRUE(sent.isEmpty());
}

TEST_F(PatientFile, ADistanceIsSavedAsTypedOrRefused) {
    edit(7);
    // Dropping what isn't a digit would make 3232 of this, and adding up would make 64. It is
    // refused instead. The unit in 64 mm further down is tolerated.
    type(form().find(u"EyeDistance/Input"_s), u"32+32"_s);
    save();
    EXPECT_EQ(dialog(), "请输入52至76之间的数字");
    EXPECT_TRUE(sent.isEmpty());
    type(form().find(u"EyeDistance/Input"_s), u"64 mm"_s);
    save();
    ASSERT_EQ(sent.size(), 1) << dialog();
    EXPECT_EQ(change(0).pupillarydis, 64u);
}

TEST_F(PatientFile, WhatIsChosenAnewCountsAndAPausedTrainingCanBeLeft) {
    edit(7);
    // The slider at one half gives the middle of the range from 52 to 76: 52 + 0.5 * 24 = 64.
    fillIn(form(), "NudeEyeGo/RighyEYEDp=0.4 EyeDistance/Slider=0.5 TrainCheckState/TrainStateDown=退出训练");
    save();
    EXPECT_EQ(change(0).lrighteye, u"0.4"_s);
    EXPECT_EQ(change(0).pupillarydis, 64u);
    EXPECT_EQ(change(0).trainstatus, 0u);
    EXPECT_EQ(change(0).touched, (QStringList{u"lrighteye"_s, u"pupillarydis"_s, u"trainstatus"_s}));
}

// Another screen has asked for the patient, or changed him without an answer so far.
TEST_F(PatientFile, AnOpenFormKeepsWhatWasTouchedAndTheRestFollowsTheNewestValues) {
    edit(7);
    type(form().find(u"NameGo/Input"_s), u"周"_s);
    Model_cmd_peopleinfo_suc newer;
    newer.peopleid = 7;
    newer.realname = u"周雨"_s;
    newer.people_number = u"MZ1"_s;
    newer.pupillarydis = 60;
    UserManager::AddPlayer(newer);
    SendRequest<REQ_cmd_peoplechangejp_req>(8, 70);
    // The request for patient 8 must leave this form alone. The one for 7 has no answer yet, but
    // its 71 already stands above the 60 of the newer record.
    SendRequest<REQ_cmd_peoplechangejp_req>(7, 71);
    GlobalFunction::GTimer.Tick(0.02f);
    EXPECT_EQ(textIn("NameGo/Input"), "周");
    EXPECT_EQ(textIn("HospitalGo/Input"), "MZ1");
    EXPECT_EQ(textIn("EyeDistance/Input"), "71");
    // The newer record has the default training status instead of 2, and with it the list shrinks
    // to one option.
    EXPECT_EQ(form().find<Dropdown>(u"TrainCheckState/TrainStateDown"_s).options().size(), 1);
    save();
    // The two distance requests take the positions 0 and 1, so the form's own request is the
    // third. The distance isn't listed, as it was changed elsewhere.
    EXPECT_EQ(change(2).touched, QStringList{u"realname"_s});
}

TEST_F(PatientFile, AChangeCanBeTakenBackBeforeItsAnswer) {
    edit(7);
    const QString before = QString::fromStdString(textIn("PhoneGo/Input"));
    for (const QString& phone : {u"13800001111"_s, before}) {
        type(form().find(u"PhoneGo/Input"_s), phone);
        save();
        // No answer comes within eleven seconds, so the form is open to input again and the second
        // round can save.
        tick(11, 1);
        GlobalFunction::GTimer.Tick(0.02f);
    }
    ASSERT_EQ(sent.size(), 2) << dialog();
    // The record still holds the old number, so comparing with it alone would find nothing to
    // save. The first request may have been stored, though, and the second has to go out to undo
    // it.
    EXPECT_EQ(change(1).telphone, before);
    EXPECT_EQ(change(1).touched, QStringList{u"telphone"_s});
}

// A refused value waits there to be corrected. A stored one gives way to a colleague's.
TEST_F(PatientFile, WhatWasSavedStaysUntilItIsStored) {
    auto recordHas = [](const char* phone) { patientHas("telphone", phone); };
    for (NetProtocols reply : {cmd_peopleupdate_err, cmd_peopleupdate_suc}) {
        recordHas("13800000000");
        edit(7);
        type(form().find(u"PhoneGo/Input"_s), u"13800001111"_s);
        save();
        GlobalFunction::GTimer.Tick(0.02f);
        Intent::change();          // the operator goes on, so the form stays
        recordHas("13800001111");  // with what isn't answered yet
        answer(sent.size() - 1, reply);
        GlobalFunction::GTimer.Tick(0.02f);
        EXPECT_EQ(textIn("PhoneGo/Input"), "13800001111");
        // After a success the record confirms the saved number, and from then on the form follows
        // the record: the 2222 of the colleague shows. After a refusal the record keeps its old
        // number, and the form goes on showing the 1111 that was typed.
        recordHas(reply == cmd_peopleupdate_suc ? "13800001111" : "13800000000");
        recordHas("13800002222");
        EXPECT_EQ(textIn("PhoneGo/Input"), reply == cmd_peopleupdate_suc ? "13800002222" : "13800001111");
        dialog();
    }
}

// The late answer to what was saved before the choice doesn't close the form.
TEST_F(PatientFile, WhatIsChosenWhileAnAnswerIsLateStays) {
    // A date, a list and a switch: three kinds of choice that involve no typing into a field.
    for (const char* choice :
         {"AgeGo/DatePicker/Day=20日", "TrainCheckState/TrainStateDown=退出训练", "SelfLuRuToggle_f"}) {
        edit(7);
        type(form().find(u"PhoneGo/Input"_s), u"13800001111"_s);
        save();
        // The form is covered while it waits for the answer. After eleven seconds the cover is
        // gone and a choice can be made.
        tick(11, 1);
        fillIn(form(), choice);
        QCoreApplication::processEvents();  // a date is told a moment later
        answer(sent.size() - 1, cmd_peopleupdate_suc);
        dialog();
        EXPECT_TRUE(isOpen(UserAddParameScreen)) << choice;
    }
}

TEST_F(PatientFile, WhatWasPutBackFollowsTheRecord) {
    patientHas("lrighteye", "0.4");
    edit(7);
    // The second choice restores the stored 0.4, so the field counts as untouched again. It then
    // takes the colleague's 0.6 and isn't named among the changes.
    for (const char* choice : {"NudeEyeGo/RighyEYEDp=0.8", "NudeEyeGo/RighyEYEDp=0.4"})
        fillIn(form(), choice);
    patientHas("lrighteye", "0.6");  // by a colleague
    type(form().find(u"NameGo/Input"_s), u"周"_s);
    save();
    EXPECT_EQ(change(0).touched, QStringList{u"realname"_s});
    EXPECT_EQ(change(0).lrighteye, u"0.6"_s);
}

// The press that saves has closed the list.
TEST_F(PatientFile, ADateCountsAtOnce) {
    edit(7);
    tick();
    QMetaObject::invokeMethod(form().find(u"AgeGo/DatePicker/Year"_s).item(), "activated", Q_ARG(int, 45));
    // save() would tick before the press and might give the date time to be told. Here the click
    // follows without a pause, and the form has to take the date in by itself.
    raise(in(UserAddParameScreen, "SureBt"), "clicked");
    ASSERT_EQ(sent.size(), 1) << dialog();
    EXPECT_EQ(change(0).touched, QStringList{u"birthday"_s});
}

TEST_F(PatientFile, TabLeadsThroughTheValuesOfOneEyeAfterTheOther) {
    edit(7);
    layOut();
    form().find(u"NudeEyeGo/RighyEYEDp"_s).takeFocus();
    auto way = [](Qt::Key key) {
        QStringList names;
        // A drop-down has two stops under the same name, which is why the first Tab stays on
        // RighyEYEDp and LeftEYEDp comes twice.
        for (int stops = 0; stops < 9; ++stops) {
            QTest::keyClick(Scene::window(), key);
            names += Scene::window()->activeFocusItem()->objectName();
        }
        return names.join(u' ').toStdString();
    };
    EXPECT_EQ(way(Qt::Key_Tab),
              "RighyEYEDp RightDSInput RightDCInput RightCInput LeftEYEDp LeftEYEDp LeftDSInput LeftDCInput "
              "LeftCInput");
    EXPECT_EQ(way(Qt::Key_Backtab),
              "LeftDCInput LeftDSInput LeftEYEDp LeftEYEDp RightCInput RightDCInput RightDSInput RighyEYEDp "
              "RighyEYEDp");
}

TEST_F(PatientFile, TakesNoInputButTheWayBackWhileItIsSaved) {
    edit(7);
    type(form().find(u"NameGo/Input"_s), u"周"_s);
    save();
    EXPECT_TRUE(isCovered());
    // The clicks go through the window at the place of the control, so the cover can catch them. A
    // second save would show in the number of requests, a deletion in its question, and the key in
    // the name.
    for (const char* path : {"SureBt", "DelBt", "ScrollView/Content/NameGo/Input"}) {
        layOut();
        QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(in(UserAddParameScreen, path)));
        QTest::keyClick(Scene::window(), Qt::Key_1);
    }
    EXPECT_EQ(textIn("NameGo/Input"), "周");
    EXPECT_EQ(sent.size(), 1);
    EXPECT_EQ(dialog(), "");
    // The cover outlasts nine seconds and is gone after eleven, so a lost answer to a change
    // doesn't block the form for good.
    tick(9, 1);
    EXPECT_TRUE(isCovered());
    tick(2, 1);
    EXPECT_FALSE(isCovered());

    sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN, UserParamViewMod());
    EXPECT_FALSE(in(UserAddParameScreen, "TitleImg/PlayerText").as<Text>().text().contains(u"周"_s));
    type(form().find(u"NameGo/Input"_s), u"李"_s);
    press(UserAddParameScreen, "ConfirmBt");
    // For a new patient there is no such limit: the form stays covered even after 1000 seconds.
    // The way back remains, and a form opened afterwards starts without the cover.
    tick(1000, 1);
    EXPECT_TRUE(isCovered());
    QTest::mouseClick(Scene::window(), Qt::LeftButton, {},
                      middleOf(in(UserAddParameScreen, "TitleImg/BackBt")));
    EXPECT_FALSE(isOpen(UserAddParameScreen));
    sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN, UserParamViewMod());
    EXPECT_FALSE(isCovered());
}

// The server stores them as often as they are sent.
TEST_F(PatientFile, TypedResultsCanNotBeSavedAgainBeforeTheAnswer) {
    edit(7);
    fillIn(form(), "SelfLuRuToggle_f");
    type(form().find(u"LuRuPanel_f/NPCGo/NPCInput_f"_s), u"6"_s);
    save();
    // Unlike a change of the record, typed results get no second chance after ten seconds, since
    // sending them again would store them twice.
    tick(1000, 1);
    EXPECT_TRUE(isCovered());
    answer(0, cmd_manualentryt_suc);
    EXPECT_EQ(dialog(), "录入检查数据修改成功");
    EXPECT_FALSE(isOpen(UserAddParameScreen));

    edit(7);
    fillIn(form(), "SelfLuRuToggle_f");
    type(form().find(u"LuRuPanel_f/NPCGo/NPCInput_f"_s), u"6"_s);
    save();
    Intent::change();  // the form stays open
    answer(1, cmd_manualentryt_suc);
    EXPECT_EQ(dialog(), "录入检查数据修改成功");
    // The form is still open with the same entry in it. As it has been stored, saving again finds
    // nothing new.
    save();
    EXPECT_EQ(dialog(), "信息未修改，请修改信息后再提交！！");
}

// What a late answer says is told with the patient's name, and the next form stays.
TEST_F(PatientFile, EachAnswerIsToldAndClosesNoFormButItsOwn) {
    Model_cmd_peopleupdate_err phoneTaken;
    phoneTaken.ErrorCode = 1;
    const struct {
        const char* button;
        NetProtocols reply;
        std::string text;
        bool closes;
    } cases[] = {
        {"SureBt", cmd_peopleupdate_suc, "用户信息修改成功", true},
        {"SureBt", cmd_peopleupdate_err, "修改的电话号码已存在", false},
        {"DelBt", cmd_peopledel_suc, "用户删除成功", true},
        {"ConfirmBt", cmd_newpeople_suc, "添加用户成功", true},
        {"ConfirmBt", cmd_newpeople_err, "已存在该用户，请使用检索导入数据", false},
    };
    for (const auto& c : cases) {
        // In the late round the operator goes back and opens patient 8 before the answer arrives.
        for (bool isLate : {false, true}) {
            SCOPED_TRACE(c.text + (isLate ? ", late" : ""));
            if (c.button == "ConfirmBt"s)
                sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN, UserParamViewMod());
            else
                edit(7);
            type(form().find(u"NameGo/Input"_s), u"周"_s);
            press(UserAddParameScreen, c.button);
            // Deleting asks first. Taking the dialog here confirms the question, and after that
            // the request is in sent.
            if (c.button == "DelBt"s) dialog();
            if (isLate) {
                press(UserAddParameScreen, "TitleImg/BackBt");
                edit(8);
            }
            if (c.reply == cmd_peopleupdate_err)
                answer(sent.size() - 1, c.reply, phoneTaken);
            else
                answer(sent.size() - 1, c.reply);
            // A deletion is told with the stored name, the others with the name that was typed
            // into the form.
            std::string name = c.button == "DelBt"s ? "周雨桐" : "周";
            const std::string title = c.reply == cmd_peopleupdate_err ? "失败" : "提示";
            EXPECT_EQ(dialogTitle(), isLate ? title + " " + name : title);
            EXPECT_EQ(dialog(), c.text);
            // Late answers concern a form that is closed already, so the open one, which belongs
            // to patient 8, stays whatever the answer.
            EXPECT_EQ(isOpen(UserAddParameScreen), isLate || !c.closes);
            tick();
            EXPECT_FALSE(isCovered());
        }
    }
}

// The second must not replace the first, which says what became of a patient.
TEST_F(PatientFile, TwoLateAnswersAreReadOneAfterTheOther) {
    for (int times = 0; times < 2; ++times) {
        sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN, UserParamViewMod());
        type(form().find(u"NameGo/Input"_s), u"周"_s);
        press(UserAddParameScreen, "ConfirmBt");
        press(UserAddParameScreen, "TitleImg/BackBt");
    }
    // Both answers arrive before a tick, while no dialog has been read. The first has to be shown
    // first, and the second follows in the tick after it was read.
    answer(0, cmd_newpeople_suc);
    answer(1, cmd_newpeople_err);
    tick();
    EXPECT_EQ(dialogTitle(), "提示 周");
    EXPECT_EQ(dialog(), "添加用户成功");
    tick();
    EXPECT_EQ(dialog(), "已存在该用户，请使用检索导入数据");
}

// The message of a training's end may take the refusal's place, and nothing else tells of the refusal.
TEST_F(PatientFile, ALateRefusalComesAgainUntilItIsRead) {
    // A success that was pushed aside is let go, while a refusal is shown once more.
    const std::pair<NetProtocols, std::string> cases[] = {
        {cmd_newpeople_suc, ""}, {cmd_newpeople_err, "已存在该用户，请使用检索导入数据"}};
    for (const auto& [reply, again] : cases) {
        sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN, UserParamViewMod());
        type(form().find(u"NameGo/Input"_s), u"周"_s);
        press(UserAddParameScreen, "ConfirmBt");
        press(UserAddParameScreen, "TitleImg/BackBt");
        answer(sent.size() - 1, reply);
        tick();
        CommonTools::tell(u"训练已结束"_s);
        EXPECT_EQ(dialog(), "训练已结束");
        tick(2);
        EXPECT_EQ(dialog(), again);
        // Once read, the refusal must not come a third time.
        tick(2);
        EXPECT_EQ(dialogText(), "");
    }
}

// An operator of another clinic isn't told the patient's name.
TEST_F(PatientFile, ARefusalAfterALogoutWaitsForTheNextLogin) {
    for (const QString& clinic : {u"青禾"_s, u"南山"_s}) {
        UserManager::HospitalName = u"青禾"_s;
        sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN, UserParamViewMod());
        type(form().find(u"NameGo/Input"_s), u"周"_s);
        press(UserAddParameScreen, "ConfirmBt");
        // The answer arrives between logout and login. Nothing may be shown until someone is
        // logged in again.
        UserManager::hasLeft = true;
        answer(sent.size() - 1, cmd_newpeople_err);
        tick(3);
        EXPECT_EQ(dialogText(), "");
        press(UserAddParameScreen, "TitleImg/BackBt");
        UserManager::hasLeft = false;
        // With the same clinic the title names the patient. With another one the refusal is still
        // told, but without the name.
        UserManager::HospitalName = clinic;
        tick(2);
        EXPECT_EQ(dialogTitle(), clinic == u"青禾"_s ? "提示 周" : "提示");
        EXPECT_EQ(dialog(), "已存在该用户，请使用检索导入数据");
    }
}

TEST_F(PatientFile, ALateSearchDoesNotOpenOverTheNextForm) {
    auto finds = [&](bool leaves) {
        sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN, UserParamViewMod());
        type(form().find(u"PhoneGo/Input"_s), u"13800001111"_s);
        press(UserAddParameScreen, "ScrollView/Content/searchingBt");
        if (leaves) {
            press(UserAddParameScreen, "TitleImg/BackBt");
            sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN, UserParamViewMod());
        }
        // In the leaving round a new form of the same kind is open by now, so that a form is open
        // isn't enough: the answer has to belong to the search of this very form.
        answer<Model_cmd_peoplesome_suc>(sent.size() - 1, cmd_peoplesome_suc);
        return isOpen(UserSearchingScreen);
    };
    EXPECT_FALSE(finds(true));
    EXPECT_TRUE(finds(false));
}

TEST_F(PatientFile, ARefusalIsNotHiddenByTheEntriesThatWentWithIt) {
    edit(7);
    type(form().find(u"NameGo/Input"_s), u"周"_s);
    fillIn(form(), "SelfLuRuToggle_f");
    type(form().find(u"LuRuPanel_f/BCCGo/BCCInput_f"_s), u"+0.5"_s);
    // One press sends two requests: the changed record at position 0 and the typed entries at
    // position 1.
    save();
    Model_cmd_peopleupdate_err refusal;
    refusal.ErrorCode = 1;
    // The success of the entries arrives first, yet the refusal is shown first and the success
    // after it. The form stays open because the name isn't stored.
    answer(1, cmd_manualentryt_suc);
    answer(0, cmd_peopleupdate_err, refusal);
    EXPECT_EQ(dialog(), "修改的电话号码已存在");
    tick();
    EXPECT_EQ(dialog(), "录入检查数据修改成功");
    EXPECT_TRUE(isOpen(UserAddParameScreen));
    // This sends the refused name once more and nothing else, which makes three requests.
    save();
    EXPECT_EQ(sent.size(), 3) << "the entries are stored already";
}

TEST_F(PatientFile, EntriesBesideARefusedNameAreToldWithThePatientsOwn) {
    edit(7);
    type(form().find(u"NameGo/Input"_s), u"周"_s);
    fillIn(form(), "SelfLuRuToggle_f");
    type(form().find(u"LuRuPanel_f/BCCGo/BCCInput_f"_s), u"+0.5"_s);
    save();
    press(UserAddParameScreen, "TitleImg/BackBt");
    Model_cmd_peopleupdate_err refusal;
    refusal.ErrorCode = 1;
    // Both answers are late. The refusal goes by the name that was typed, while the entries belong
    // to the patient under the stored name, since the new one was refused.
    answer(0, cmd_peopleupdate_err, refusal);
    answer(1, cmd_manualentryt_suc);
    EXPECT_EQ(dialogTitle(), "失败 周");
    dialog();
    tick();
    EXPECT_EQ(dialogTitle(), "提示 周雨桐");
}

TEST_F(PatientFile, ShowsTheEntriesThatWereAskedFor) {
    edit(7);
    layOut();
    fillIn(form(), "SelfLuRuToggle_f");
    const SceneObject first = form().find(u"LuRuPanel_f/JMYGFGo/DSCInput_f"_s);
    // The form may take a while to scroll to the entries, so the layout is renewed on each try.
    // The field counts as shown when its middle is at least 100 away from the upper and lower
    // edge.
    EXPECT_TRUE(pumpUntil([&] {
        layOut();
        const int y = middleOf(first).y();
        return y > 100 && y < Scene::size.height() - 100;
    }));
}

TEST_F(PatientFile, IsNotSavedWithoutAnEntryThatThePressHasJustEnded) {
    edit(7);
    fillIn(form(), "SelfLuRuToggle_f");
    type(form().find(u"LuRuPanel_f/BCCGo/BCCInput_f"_s), u"+0.5"_s);
    // The entry before this one is valid and would be worth a request. One refused entry is enough
    // to hold back the whole save.
    type(form().find(u"LuRuPanel_f/Worth4DotsGo/Worth33CMInput_f"_s), u"6"_s);
    save();
    EXPECT_EQ(sent.size(), 0);
    EXPECT_EQ(dialog(), "请输入正确的参数的参数[2,5]");
}

TEST_F(PatientFile, IsNotSavedWithoutALensPowerThatCanNotBeRead) {
    edit(7);
    type(form().find(u"LightStateGo/RightDSInput"_s), u"2,5"_s);
    // A second press must not slip through: the refusal comes again, and the text stays in the
    // field to be corrected.
    for (int times = 0; times < 2; ++times) {
        save();
        EXPECT_EQ(dialog(), "请输入正确的度数");
    }
    EXPECT_EQ(sent.size(), 0);
    EXPECT_EQ(textIn("LightStateGo/RightDSInput"), "2,5");
}

TEST_F(PatientFile, AQuestionIsNotHiddenByAnEntryThatItCutsOff) {
    edit(7);
    fillIn(form(), "SelfLuRuToggle_f");
    const auto entry = form().find<InputField>(u"LuRuPanel_f/Worth4DotsGo/Worth33CMInput_f"_s);
    entry.takeFocus();
    // The field has the focus and its editing hasn't ended, so the 6 hasn't been judged yet when
    // the question opens.
    entry.setText(u"6"_s);
    CommonTools::ask(u"是否前往?"_s, [] {});
    EXPECT_EQ(dialog(), "是否前往?");
    // The question is read first. The complaint about the 6 comes when the focus moves on to
    // another field.
    form().find(u"NameGo/Input"_s).takeFocus();
    EXPECT_EQ(dialog(), "请输入正确的参数的参数[2,5]");
}

TEST_F(PatientFile, ClosesAfterItsSuccessThoughAnotherDialogComesInBetween) {
    edit(7);
    type(form().find(u"NameGo/Input"_s), u"周"_s);
    save();
    answer(0, cmd_peopleupdate_suc);
    // The new message takes the place of the success before anyone has read it. Closing the form
    // must not depend on that dialog being confirmed.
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
    // Twelve seconds pass without the permission, after which the status has to name the refusal.
    tick(110, 0.11);
    EXPECT_EQ(status.text(), u"用户拒绝摄像头权限"_s);

    tablet.permits = true;
    // The scanner is closed and started anew, now with the permission but with a folder as camera
    // that this test hasn't filled. The reason has to change at once, without a tick.
    raise(in(UserAddParameScreen, "ScanPanel/CloseBt"), "clicked");
    raise(form().find(u"HospitalGo/ScanningBt"_s), "clicked");
    EXPECT_EQ(status.text(), u"摄像头启动失败"_s);
    // The panel is closed and the replacements are taken back while tablet and none still exist.
    // Both are locals, so the global pointers would otherwise outlive them.
    sendCommand(PanelEvents::PANEL_USERADDPARAME_CLOSE);
    Tablet::replace(nullptr);
    Camera::replace(nullptr);
}

TEST_F(PatientFile, ACodeIsAskedForOnceAMinute) {
    sendCommand(PanelEvents::PANEL_USERSEARCHING_OPEN, UserSearchViewMod{7, 1, u"13800001111"_s, {}});
    auto again = in(UserSearchingScreen, "Bg/AgainSendBt").as<Text>();
    raise(again, "clicked");
    // After 59 of the 60 seconds the caption still counts 1 and a press sends nothing. The last
    // second frees the button.
    tick(59, 1);
    raise(again, "clicked");
    EXPECT_EQ(again.text(), u"重新发送(1)"_s);
    EXPECT_EQ(sent.size(), 1);
    tick(1, 1);
    EXPECT_EQ(again.text(), u"重新发送"_s);
    raise(again, "clicked");
    EXPECT_EQ(sent.size(), 2);
    // A refused request ends the wait early, so the next press goes out without another minute.
    answered(cmd_peoplesome_req, {.Index = sent.at(1)->TcpIndex, .Code = 5, .model = nullptr});  // a refusal
    raise(again, "clicked");
    EXPECT_EQ(sent.size(), 3);
}

TEST_F(PatientFile, ANewCodeCountsThoughItIsTypedBeforeTheServerHasAnswered) {
    sendCommand(PanelEvents::PANEL_USERSEARCHING_OPEN, UserSearchViewMod{7, 1, u"13800001111"_s, {}});
    press(UserSearchingScreen, "Bg/AgainSendBt");
    in(UserSearchingScreen, "Bg/InputField").as<InputField>().setText(u"27051"_s);
    tick();
    // The last digit comes through the keyboard, which shows that the field has the focus without
    // a click.
    QTest::keyClick(Scene::window(), Qt::Key_9);
    Model_cmd_peoplesome_suc again;
    again.codeId = 2;
    answer(0, cmd_peoplesome_suc, again);
    press(UserSearchingScreen, "Bg/ConfirmBt");
    auto& binding = dynamic_cast<REQ_cmd_peoplesomebind_req&>(*sent.at(1));
    // The answer arrived after the code was typed. It must leave the typed digits alone and still
    // supply the id, 2, that goes with them.
    EXPECT_EQ(binding.code, u"270519"_s);
    EXPECT_EQ(binding.codeid, 2u);
}

TEST_F(PatientFile, ACodeThatWasRefusedIsTypedOver) {
    sendCommand(PanelEvents::PANEL_USERSEARCHING_OPEN, UserSearchViewMod{7, 1, u"13800001111"_s, {}});
    const SceneObject code = in(UserSearchingScreen, "Bg/InputField");
    // The carriage return at the end sends the code as the button would, so there is a request to
    // refuse.
    for (char key : std::string_view("270518\r")) QTest::keyClick(Scene::window(), key);
    answer(0, cmd_peoplesomebind_err, EmptyModel());
    EXPECT_EQ(dialog(), "验证码错误");
    tick();
    QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(code));
    for (char key : std::string_view("270519")) QTest::keyClick(Scene::window(), key);
    // Six digits stand here, not twelve: after the refusal and the click, typing replaces the old
    // code.
    EXPECT_EQ(code.as<InputField>().text(), u"270519"_s);
}

// Also when its popup is opened anew.
TEST_F(PatientFile, ATopUpGoesOnceUntilItIsAnswered) {
    // Opens the popup anew for the patient, confirms the count and gives back the dialog's text,
    // which is empty if nothing was complained of.
    auto topUp = [](quint32 pid, const char* count) {
        sendCommand(PanelEvents::PANEL_RECHARGENUM_OPEN, patient(pid));
        type(in(RechargeNumScreen, "Bg/AddNumInput"), QString::fromUtf8(count));
        press(RechargeNumScreen, "Bg/ConfrimBt");
        return dialog();
    };
    auto caption = [] { return in(RechargeNumScreen, "Bg/ConfrimBt").as<Text>().text().toStdString(); };
    tick(1, 1);
    EXPECT_EQ(topUp(7, "-3"), "请正确输入增加次数");
    EXPECT_EQ(topUp(7, "0"), "增加训练的次数需大于0");
    EXPECT_EQ(caption(), "确认");
    // Full-width digits are read as 10. The second call opens the popup again for the same
    // patient, but his request is still on its way, so it sends nothing. Patient 8 isn't held back
    // by it.
    topUp(7, "１０");
    topUp(7, "10");
    EXPECT_EQ(caption(), "充值中…");
    saveWindow(u"patients/top-up-on-its-way"_s);
    topUp(8, "5");
    ASSERT_EQ(sent.size(), 2);

    Model_cmd_peoplerecharge_suc reply;
    reply.set(7, 12);
    answer(0, cmd_peoplerecharge_suc, reply);
    // By now the popup belongs to patient 8, so the success names patient 7 and leaves the popup
    // open.
    EXPECT_EQ(dialogTitle(), "提示 周雨桐");
    EXPECT_EQ(dialog(), "添加训练次数成功！");
    EXPECT_TRUE(isOpen(RechargeNumScreen));
    // This code is no final answer and isn't told. The next one is, and it makes room for another
    // top-up of patient 8.
    arrive(cmd_peoplerecharge_suc, reply, sent[1]->TcpIndex, Error::SendAgain);
    EXPECT_EQ(dialog(), "");
    arrive(cmd_peoplerecharge_suc, reply, sent[1]->TcpIndex, Error::NotYourPatient);
    EXPECT_EQ(dialog(), "数据异常");
    topUp(8, "5");
    tick();
    press(RechargeNumScreen, "Bg/ConfrimBt");  // a second press
    answer(2, cmd_peoplerecharge_suc, reply);
    EXPECT_EQ(dialog(), "添加训练次数成功！");
    EXPECT_FALSE(isOpen(RechargeNumScreen));

    topUp(8, "5");
    // A key press shows that the operator goes on, so the popup stays open after the success. The
    // count has been cleared, and a further press can't send the same top-up again.
    QTest::keyClick(Scene::window(), Qt::Key_Shift);
    answer(3, cmd_peoplerecharge_suc, reply);
    EXPECT_EQ(dialog(), "添加训练次数成功！");
    press(RechargeNumScreen, "Bg/ConfrimBt");
    EXPECT_EQ(dialog(), "请正确输入增加次数");  // not once more

    topUp(8, "5");
    const SceneObject number = in(RechargeNumScreen, "Bg/AddNumInput");
    QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(number));
    QTest::keyClick(Scene::window(), Qt::Key_1);
    // Position 4 also shows that the press above sent nothing. The digit typed during the wait has
    // to survive the success.
    answer(4, cmd_peoplerecharge_suc, reply);
    EXPECT_EQ(number.as<InputField>().text(), u"1"_s);  // the next one is half typed
}

// A colleague has deleted the patient meanwhile. Other codes speak for themselves.
TEST_F(PatientFile, ARefusalWithoutWordsIsTold) {
    // Each entry brings about one request and names the reply under which its refusal arrives.
    const std::pair<NetProtocols, std::function<void()>> presses[] = {
        {cmd_peoplerecharge_suc,
         [] {
             sendCommand(PanelEvents::PANEL_RECHARGENUM_OPEN, patient(7));
             type(in(RechargeNumScreen, "Bg/AddNumInput"), u"5"_s);
             press(RechargeNumScreen, "Bg/ConfrimBt");
         }},
        {cmd_peoplesomebind_err,
         [] {
             sendCommand(PanelEvents::PANEL_USERSEARCHING_OPEN,
                         UserSearchViewMod{7, 1, u"13800001111"_s, {}});
             in(UserSearchingScreen, "Bg/InputField").as<InputField>().setText(u"270519"_s);
             press(UserSearchingScreen, "Bg/ConfirmBt");
         }},
        {cmd_peopledel_suc,
         [] {
             edit(7);
             press(UserAddParameScreen, "DelBt");
             dialog();
         }},
        {cmd_manualentryt_suc,
         [] {
             edit(7);
             fillIn(form(), "SelfLuRuToggle_f");
             type(form().find(u"LuRuPanel_f/BCCGo/BCCInput_f"_s), u"+0.5"_s);
             save();
         }},
    };
    // Of the three codes, NotYourPatient is the one that needs words from the screen here. The
    // other two must leave the dialog empty, or the operator would be told twice.
    for (const auto& [reply, press] : presses)
        for (int code : {int(Error::NotYourPatient), int(Error::LogIn), Error::ShowDialog | 30}) {
            press();
            arrive(reply, EmptyModel(), sent.last()->TcpIndex, static_cast<quint16>(code));
            EXPECT_EQ(dialog(), code == Error::NotYourPatient ? "数据异常" : "") << reply << ' ' << code;
            tick();
        }
    // Four kinds of request with three codes each. A refusal that left its screen blocked would
    // show as a missing request.
    EXPECT_EQ(sent.size(), 12);
}

TEST_F(PatientFile, TheRecordsTurnToTheirFirstTabOnlyForTheAnswerThatTheyWaitFor) {
    auto opensTrainings = [&] {
        // The log is emptied first, so that the command found in it comes from this answer.
        takeLog();
        answer<Model_cmd_peopleinfo_suc>(0, cmd_peopleinfo_suc);
        return takeLog().join(u' ').contains(PanelEvents::PANEL_USERTRIANRECORD_OPEN);
    };
    sendCommand(PanelEvents::PANEL_USERRECORD_OPEN, RecordeViewMod{patient(7)});
    EXPECT_TRUE(opensTrainings());
    // Makes the request of the second opening stand at position 0 again, where opensTrainings
    // looks for it.
    sent.clear();
    sendCommand(PanelEvents::PANEL_USERRECORD_OPEN, RecordeViewMod{patient(7)});
    // The operator picks another tab before the answer is there, so the answer must not turn the
    // screen back to the first one.
    fillIn(in(RecordeScreen, "toggleGroup"), "toggle2");
    EXPECT_FALSE(opensTrainings());
    EXPECT_TRUE(isOpen(RechargeRecordScreen));
}

}  // namespace
