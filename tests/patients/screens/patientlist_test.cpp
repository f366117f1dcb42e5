/*
 * Plays operator and clinic server at once to check what the patient list screen asks, shows and
 * opens. Questions are logged in `sent` as protocol number plus patient or page, and `indexes`
 * keeps the index that a reply needs to be matched to its question. Presses on rows and panel
 * commands drive the screen, while events for other screens are caught and logged in `opened`.
 * Since no reply comes unless a test sends it, tests can delay, reorder or leave out replies
 * between two presses.
 */
#include "patients/screens/patientlist.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "console/shell.h"
#include "core/overlays/tippanel.h"
#include "core/records/fields.h"
#include "core/timer.h"
#include "device/devicedatamanager.h"
#include "engine/subgame.h"
#include "net/netlink.h"
#include "patients/patients.h"
#include "patients/screenparams.h"
#include "support/replies.h"
#include "support/screens.h"
#include "support/support.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

const Screen* const listScreens[] = {&TipPanelScreen, &UserMainScreen};

// The list as it meets the clinic server: 11 patients, whose answers come by hand.
struct PatientList : testing::Test, Owner {
    // The send hook must be in place before the list opens, as opening it asks for page 1 and
    // `list(1)` needs the index of that question.
    void SetUp() override {
        holdClock();
        openScreens(listScreens);
        SubGame::Instance().Init();
        netLink.send = [this](auto request) {
            // A question with a `peopleid` field is logged by patient, another one by page:
            // details of patient 2 become "10121 2", page 3 of the list "10091 3".
            const char* field = request->recordType().field(u"peopleid") ? "peopleid" : "curpage";
            sent.push_back(
                format(u"{0} {1}", request->GetProtocol(), fieldText(*request, field)).toStdString());
            // Asking the same thing again overwrites the index, so an answer to the earlier
            // question can no longer be sent with the helpers below.
            indexes[sent.back()] = std::dynamic_pointer_cast<TcpRequest>(request)->TcpIndex;
        };
        // The list's own open, close and refresh commands are not noted, so `opened` holds just
        // the screens that the list leads to.
        for (auto command :
             {PanelEvents::PANEL_USERADDPARAME_OPEN, PanelEvents::PANEL_USERCHANGEPROJECT_OPEN,
              PanelEvents::PANEL_IMPROVELIST_OPEN, PanelEvents::PANEL_USERRECORD_OPEN,
              PanelEvents::PANEL_RECHARGENUM_OPEN, PanelEvents::PANEL_CONTROLCOMMON_CHANGE_PAGE})
            PanelEventsCenter::sNotifier.Regist(command, {this, &PatientList::note});
        sendCommand(PanelEvents::PANEL_USERMAIN_OPEN);
        list(1);
        // `indexes` is kept on purpose: clearing it too would leave page 1 without an index to
        // answer to.
        sent.clear();
    }

    // Other screens, with the patient that they are opened for
    void note(const EventArguments& arguments) {
        // The payload type differs from screen to screen, so each known type is tried in turn.
        // With a form for a new patient `p` stays null, and the entry gets no number.
        const Payload& param = arguments.param;
        const PlayerUnit* p = nullptr;
        if (auto* form = param.as<const UserParamViewMod>()) p = form->Player;
        if (auto* records = param.as<const RecordeViewMod>()) p = records->Player;
        if (auto* tab = param.as<const ControlCommonParame>()) p = tab->Param->Param;
        if (auto* patient = param.as<const std::shared_ptr<PlayerUnit>>()) p = patient->get();
        // Compares pointers, not ids: a screen must be handed the very object that `UserManager`
        // holds, or its changes would miss the list.
        EXPECT_EQ(p, p ? UserManager::GetPlayerUnit(p->Pid) : nullptr);
        opened.push_back(arguments.type.data() + (p ? ' ' + std::to_string(p->Pid) : ""));
    }

    // Each answers the last question for that page or about that patient.
    void list(quint32 page, quint32 total = 11) {
        Model_cmd_peoplelist_over reply;
        reply.totalnum = total;
        // Pages count from 1 and hold five patients. With 11 in total, page 3 runs from 11 to
        // min(15, 11) and has one row; with 10 in total it starts past the end and the reply has
        // no rows.
        for (quint32 pid = page * 5 - 4; pid <= std::min(page * 5, total); ++pid) {
            Model_cmd_peoplelist_sucItem row;
            row.peopleid = pid;
            row.realname = format(u"<b>{0}</b>", pid);
            // Patient 1 gets 13800001001, eleven digits, which the row is to show as 138****1001.
            row.telphone = format(u"1380000{0}", 1000 + pid);
            row.traiNnum = 8;
            row.comtimees = 12;
            reply.itemList += row;
        }
        arrive(cmd_peoplelist_over, reply, indexes["10091 " + std::to_string(page)]);
    }
    // For a patient nobody asked about, the map lookup yields index 0, so the reply arrives as one
    // that answers none of the logged questions.
    void info(quint32 pid, quint32 trainstatus = ServerDay::None) {
        Model_cmd_peopleinfo_suc reply;
        reply.peopleid = pid;
        reply.trainnum = 8;
        reply.trainstatus = trainstatus;
        arrive(cmd_peopleinfo_suc, reply, indexes["10121 " + std::to_string(pid)]);
    }
    // An empty `items` stands for a patient whose plan is known to have nothing in it, which
    // differs from a plan that hasn't come. The `::` is needed because this method hides the free
    // function of the same name.
    void plan(quint32 pid, const QList<PlanItem>& items = {planItem(11)}) {
        Model_cmd_peopletraininfo_over reply = ::plan(items);
        reply.peopleid = pid;
        arrive(cmd_peopletraininfo_over, reply, indexes["10141 " + std::to_string(pid)]);
    }

    static SceneObject view() { return UIPanelManager::panel(UserMainScreen.panel)->Root; }
    static SceneObject row(int index) {
        return view().find(u"WhiteBgImg/ToolContent"_s).children().value(index);
    }
    static std::string text(int rowIndex, const char* name) {
        return row(rowIndex).find<Text>(QString::fromLatin1(name)).text().toStdString();
    }
    static void press(int rowIndex, const char* button) {
        tick();
        raise(row(rowIndex).find(QString::fromLatin1(button)), "clicked");
    }

    // Half a second, after which the rows are up to date.
    static void wait() {
        // `GTimer` is stepped by hand along with the ticks: 30 steps of 1/60 s make the half
        // second.
        for (int i = 0; i < 30; ++i) {
            tick();
            GlobalFunction::GTimer.Tick(1.0f / 60);
        }
    }

    std::vector<std::string> sent, opened;
    std::map<std::string, quint16> indexes;  // of what was sent
};

TEST_F(PatientList, ShowsPatients) {
    EXPECT_EQ(text(0, "nameTx"), "<b>1</b>");
    EXPECT_EQ(text(0, "PhoneTx"), "138****1001");
    EXPECT_EQ(text(0, "TrainCount"), "12/8");
    EXPECT_EQ(text(4, "StartTrainBt/Text"), "开始训练");

    // The state follows by itself.
    UserManager::GetPlayerUnit(1)->SetSvrCheckState(1);
    wait();
    EXPECT_EQ(text(0, "StartTrainBt/Text"), "检查中");
    EXPECT_EQ(row(0).find(u"StartTrainBt"_s).property("dimmed"), true);
    // The second row guards against dimming the buttons of all patients when one changes.
    EXPECT_EQ(row(1).find(u"StartTrainBt"_s).property("dimmed"), false);

    // So does a change that the server hasn't answered yet.
    auto change = NewRequest<REQ_cmd_peopleupdate_req>();
    change->peopleid = 1;
    change->realname = u"李"_s;
    // The phone number isn't among the touched fields, so the row must keep the old one although
    // this request sets none.
    change->touched = {u"realname"_s};
    change->Send();
    wait();
    EXPECT_EQ(text(0, "nameTx"), "李");
    EXPECT_EQ(text(0, "PhoneTx"), "138****1001");
}

TEST_F(PatientList, TheSearchOutlastsAVisitAndTheRowsDoNot) {
    auto filter = view().find<InputField>(u"WhiteBgImg/FindGo/Input"_s);
    filter.setText(u"李"_s);
    sendCommand(PanelEvents::PANEL_USERMAIN_CLOSE);
    // Reopening asks for the list again, but no answer is sent here, so the first row has to stay
    // hidden.
    sendCommand(PanelEvents::PANEL_USERMAIN_OPEN);
    EXPECT_EQ(filter.text(), u"李"_s);
    EXPECT_FALSE(row(0).activeSelf());
}

TEST_F(PatientList, AsksForPages) {
    raise(view().find(u"PageSet/Container/Item/ThreeBt"_s), "clicked");
    list(3);
    EXPECT_EQ(text(0, "nameTx"), "<b>11</b>");
    EXPECT_FALSE(row(1).activeSelf());
    sendCommand(PanelEvents::PANEL_USERMAIN_REFRESH);
    // Patient 11 is gone by now, so page 3 comes back empty and the screen asks for page 2 by
    // itself. That is the third entry in `sent`; its rows are patients 6 to 10.
    list(3, 10);
    list(2, 10);
    EXPECT_EQ(text(4, "nameTx"), "<b>10</b>");
    raise(view().find(u"WhiteBgImg/FindGo/Input/FindBt"_s), "clicked");
    EXPECT_THAT(sent, ElementsAre("10091 3", "10091 3", "10091 2", "10091 1"));
    // The key goes to the window, so the input needs the focus first. Return then searches from
    // page 1 just as the button does.
    view().find(u"WhiteBgImg/FindGo/Input"_s).takeFocus();
    QTest::keyClick(Scene::window(), Qt::Key_Return);
    EXPECT_EQ(sent.back(), "10091 1");
    EXPECT_EQ(sent.size(), 5u);
}

TEST_F(PatientList, OpensTheScreensOfAPatient) {
    // These three open at once without asking the server. `MessageChangeBt` waits for the details
    // and `ChangeBt` for the plan, which is why `sent` has two entries for six opened screens.
    press(1, "TrainViewBt");
    press(1, "RechargeRMBBt");
    press(1, "ViewBt");
    raise(view().find(u"WhiteBgImg/UserAddBt"_s), "clicked");
    press(1, "MessageChangeBt");
    info(2);
    press(1, "ChangeBt");
    plan(2);
    EXPECT_THAT(opened, ElementsAre("PANEL_USERRECORD_OPEN 2", "PANEL_RECHARGENUM_OPEN 2",
                                    "PANEL_IMPROVELIST_OPEN 2", "PANEL_USERADDPARAME_OPEN",
                                    "PANEL_USERADDPARAME_OPEN 2", "PANEL_USERCHANGEPROJECT_OPEN 2"));
    EXPECT_THAT(sent, ElementsAre("10121 2", "10141 2"));
}

// Other screens ask for patients, too.
TEST_F(PatientList, OnlyTheAwaitedReplyGoesOnWithAnAction) {
    press(0, "MessageChangeBt");
    // Neither another patient's details nor this patient's plan is the awaited reply, so both must
    // pass without opening anything.
    info(2);
    plan(1);
    EXPECT_THAT(opened, IsEmpty());
    info(1);
    // The first answer uses up the waiting action; the same reply once more must not open a second
    // form.
    info(1);
    EXPECT_THAT(opened, ElementsAre("PANEL_USERADDPARAME_OPEN 1"));

    press(0, "MessageChangeBt");
    // Opening the list anew drops the action that was waiting, so the late details add nothing to
    // `opened`.
    sendCommand(PanelEvents::PANEL_USERMAIN_OPEN);
    info(1);
    EXPECT_EQ(opened.size(), 1u);
}

// A late answer would turn the form for a new patient into that of the one before, or throw it away.
TEST_F(PatientList, NothingOpensOnceTheOperatorHasPressedSomethingElse) {
    for (const char* button : {"MessageChangeBt", "ChangeBt", "CheckBtn", "StartTrainBt"}) {
        SCOPED_TRACE(button);
        press(0, button);
        tick();
        raise(view().find(u"WhiteBgImg/UserAddBt"_s), "clicked");
        // Both replies are sent because `ChangeBt` waits for the plan and the other three for the
        // details.
        info(1);
        plan(1);
        EXPECT_THAT(opened, ElementsAre("PANEL_USERADDPARAME_OPEN"));
        opened.clear();
    }
    press(0, "CheckBtn");
    // A press on another patient replaces the waiting action: the answer for patient 1 is ignored,
    // the one for patient 2 opens the form.
    press(1, "MessageChangeBt");
    info(1);
    info(2);
    EXPECT_THAT(opened, ElementsAre("PANEL_USERADDPARAME_OPEN 2"));
}

// The button of the server's own dialog may lead to a new login.
TEST_F(PatientList, ARefusalIsToldUnlessTheServerHasWordsForIt) {
    // `int()` gives both elements one type, which the braced list needs. With the `ShowDialog`
    // flag set, the list must put up no message of its own.
    for (int code : {int(Error::NotYourPatient), Error::ShowDialog | Error::LogIn | 5}) {
        press(0, "MessageChangeBt");
        arrive(cmd_peopleinfo_suc, EmptyModel(), indexes["10121 1"], static_cast<quint16>(code));
        EXPECT_EQ(dialog(), code == Error::NotYourPatient ? "数据异常" : "");
    }
}

TEST_F(PatientList, ShowsThePageThatWasAskedForLast) {
    raise(view().find(u"PageSet/Container/Item/ThreeBt"_s), "clicked");
    raise(view().find(u"WhiteBgImg/RefreshBtn"_s), "clicked");
    // Page 3 was overtaken by the refresh, so its answer is out of date and the rows keep showing
    // page 1.
    list(3);
    EXPECT_EQ(text(0, "nameTx"), "<b>1</b>");
}

TEST_F(PatientList, SendsAPatientToTrainOrToBeExamined) {
    press(0, "StartTrainBt");
    info(1);
    // Without a plan the details aren't enough, so the plan is asked for next. It is empty, which
    // leads to the message and to a second plan question, whose answer opens the plan screen. From
    // then on the details alone suffice.
    plan(1, {});
    EXPECT_EQ(dialog(), "请先配置训练方案！！");
    plan(1);
    press(0, "StartTrainBt");
    info(1);
    EXPECT_EQ(UserManager::GetPlayerUnit(1)->ToWorking, Errand::Training);
    press(0, "CheckBtn");
    info(1);
    EXPECT_EQ(UserManager::GetPlayerUnit(1)->ToWorking, Errand::Examination);
    EXPECT_THAT(opened, ElementsAre("PANEL_USERCHANGEPROJECT_OPEN 1", "PANEL_CONTROLCOMMON_CHANGE_PAGE 1",
                                    "PANEL_CONTROLCOMMON_CHANGE_PAGE 1"));
    EXPECT_THAT(sent, ElementsAre("10121 1", "10141 1", "10141 1", "10121 1", "10121 1"));
}

TEST_F(PatientList, MarksAPatientOnlyWhenThePressIsAccepted) {
    PlayerUnit& p = *UserManager::GetPlayerUnit(1);
    plan(1);
    p.SetToWorking(Errand::Training);
    press(0, "CheckBtn");
    // The press itself passes, but the answer says that the patient is training, so the
    // examination is refused and the earlier errand must survive.
    info(1, ServerDay::Training);
    EXPECT_NE(dialog(), "");
    EXPECT_EQ(p.ToWorking, Errand::Training);
}

TEST_F(PatientList, FollowsATopUpWhosePopupHasClosed) {
    Model_cmd_peoplerecharge_suc reply;
    reply.set(2, 30);
    arrive(cmd_peoplerecharge_suc, reply);
    // There is no `wait()` before this, so the row has to change with the reply rather than at its
    // next regular update.
    EXPECT_EQ(text(1, "TrainCount"), "12/30");
}

TEST_F(PatientList, MindsThePatientsDevice) {
    auto device = std::make_shared<ConnectedDeviceData>(u"A1"_s, u"A1"_s, QString());
    DeviceDataManager::Instance().AddBluetoothConnectedData(device);
    plan(1);
    press(0, "StartTrainBt");
    // The device gets its patient while the details are awaited. The answer must be judged by the
    // state at its arrival, so training starts on the device with 10235 instead of offering a
    // choice.
    device->SetPid(1);  // meanwhile
    info(1);
    EXPECT_EQ(sent.back(), "10235 1");
    // Gives the button time to take on the text for a bound device, which the next press is judged
    // by.
    wait();
    press(0, "StartTrainBt");
    EXPECT_EQ(dialog(), "已绑定设备，请去控制界面操作！");
    device->State = DEVICE_STATE::GAME_CHOISE;
    press(0, "CheckBtn");
    EXPECT_EQ(dialog(), "当前正在检查，请勿重复检查");
    EXPECT_EQ(sent.size(), 2u);

    // Drops what the steps above have logged, so that the check covers just the 120 ticks.
    takeLog();
    tick(120);
    EXPECT_EQ(takeLog(), QStringList());  // looking after the device leaves no trace
}

}  // namespace
