/*
 * Lists patients page by page and carries out the buttons of their rows. showPage() asks the
 * server for a page, stores it in UserManager and draws the rows from there. A press ends in a
 * PatientStep, which take() carries out, either at once or, where fresh data is needed, through
 * takeWhenKnown(). Where rules decide, they return an Outcome, and follow() shows its text, if
 * any, before it takes the step. Whatever is used after a wait has to be checked against the
 * operator's Intent, as he may have moved on.
 */
#include "patients/screens/patientlist.h"

#include "console/shell.h"
#include "core/gametool.h"
#include "core/overlays/dialogs.h"
#include "core/ui/pagedlist.h"
#include "core/ui/panellogic.h"
#include "device/devicedatamanager.h"
#include "net/ask.h"
#include "net/innernetbridge.h"
#include "net/link/clientserverproxy.h"
#include "net/messages/trainings.h"
#include "patients/newestrecord.h"
#include "patients/screenparams.h"
#include "patients/screens/patientrules.h"
#include "patients/usermanager.h"
#include "platform/intent.h"

namespace {

struct PatientRow : ListRow {
    using ListRow::ListRow;
    Text txName = child<Text>("nameTx");
    Text txPhone = child<Text>("PhoneTx");
    Text txTrainCount = child<Text>("TrainCount");
    Button btTrain = child<Button>("StartTrainBt");
    Text txTrain = child<Text>("StartTrainBt/Text");
    // Set by showPatient(). The button handlers read it at the moment of the press, so a row that
    // is filled again acts on the patient it shows now.
    PlayerUnit* player = nullptr;
};

// The patient's device, and whether it is busy: either working for the patient or at the choice of
// a game. Without a bound device the result is empty.
BoundDevice deviceOf(const PlayerUnit& p) {
    auto& devices = DeviceDataManager::Instance();
    QString mac = devices.BoundBluetoothDeviceMac(p.Pid);
    if (mac.isEmpty()) return {};
    return {mac, devices.BluetoothDeviceIsWorking(p.Pid) ||
                     devices.GetBluetoothConnectedData(mac)->State == DEVICE_STATE::GAME_CHOISE};
}

class UserMainView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        mLogic->SetIsNeedUpdate(true);
        m_list.open();
    }

    // A patient's state also changes without the operator: a rest ends, a device reports.
    bool Update() override {
        // Every 30th frame, about twice a second at 60 frames a second. It redraws just name,
        // phone and train button, from data already held.
        if (mIsOpen && Frames::instance().number() % 30 == 0) m_list.each(showState);
        return true;
    }

    void OnFind() { m_list.restart(); }
    void OnAdd() { sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN, UserParamViewMod()); }

    void OnRefresh(const EventArguments&) { m_list.refresh(); }

    // A top-up changes the total in the count "done/total", which showState() doesn't write, so
    // the rows are drawn in full. This needs no new request.
    void OnToppedUp() {
        m_list.each([](PatientRow& row) { showPatient(row, row.player); });
    }

private:
    Routine showPage(int page) {
        Answer<Resp> answer =
            ask(NewRequest<REQ_cmd_peoplelist_req>(m_filter.text(), page, GameConst::PLAYER_PAGE_ROW));
        Resp reply = co_await answer;
        auto* patients = reply.as<Model_cmd_peoplelist_over>();
        // Without a list in the reply the rows stay as they are.
        if (!patients) co_return;
        // Has to come before show(), which takes both the count and the rows from UserManager.
        UserManager::AddPlayer(*patients);
        m_list.show(UserManager::PlayerCount, UserManager::ShowPlayerList, showPatient);
    }

    // The handlers hold a reference to the row, so it must stay at its address for as long as its
    // buttons can be pressed.
    void prepare(PatientRow& row) {
        static constexpr std::pair<const char*, PatientStep> steps[] = {
            {"ChangeBt", PatientStep::ShowPlan},   {"MessageChangeBt", PatientStep::Edit},
            {"ViewBt", PatientStep::ShowProgress}, {"TrainViewBt", PatientStep::ShowRecords},
            {"RechargeRMBBt", PatientStep::TopUp},
        };
        for (auto [button, step] : steps) row.press(button, [=, this, &row] { take(step, *row.player); });
        row.press("CheckBtn", [this, &row] { OnCheckClick(row); });
        row.press("StartTrainBt", [this, &row] { OnTrainClick(row); });
    }

    static void showPatient(PatientRow& row, PlayerUnit* p) {
        row.player = p;
        quint32 done = p->Comtimees();
        row.txTrainCount.setText(format(u"{0}/{1}", done, p->TraiNnum));
        Logger::Log(format(u"SetPlayerGo p:{0},{1},{2}/{3}", p->Pid, p->Name, done, p->TraiNnum));
        Logger::Log(format(u"p.IsTraining():{0},p.SvrCheckState:{1}", p->IsTraining(), p->SvrCheckState()));
        showState(row);
    }

    static void showState(PatientRow& row) {
        const Model_cmd_peopleinfo_suc patient = newestRecord(*row.player);
        row.txName.setText(patient.realname);
        row.txPhone.setText(Tool::MaskPhoneNumber(patient.telphone));
        auto [text, isLit] = trainButton(*row.player, deviceOf(*row.player));
        row.btTrain.setDimmed(!isLit);
        row.txTrain.setText(text);
    }

    void OnCheckClick(PatientRow& row) {
        Logger::Log(format(u"OnCheckClick idx:{0}", row.go.siblingIndex()));
        follow(checkPress(*row.player, deviceOf(*row.player)), *row.player);
    }

    void OnTrainClick(PatientRow& row) {
        // The button's text goes along because the state may have changed since the row was last
        // drawn, and the rules can then consider what the operator saw.
        follow(trainPress(*row.player, deviceOf(*row.player), row.txTrain.text()), *row.player);
    }

    // The card of the patient's device shows the errand, so a refusal leaves the errand as it was.
    void sendOn(Errand errand, const Outcome& outcome, PlayerUnit& p) {
        // No text means that nothing stands in the way. The errand is set first, since follow()
        // then takes the step at once.
        if (outcome.text.isEmpty()) p.SetToWorking(errand);
        follow(outcome, p);
    }

    // With a text, the step waits until the tip is answered. So next copies the step, as the
    // outcome may be gone by then, but only refers to the patient, who has to stay registered.
    void follow(const Outcome& outcome, PlayerUnit& p) {
        auto next = [this, &p, step = outcome.step] { take(step, p); };
        if (outcome.text.isEmpty())
            next();
        else
            CommonTools::OneBtnTip(outcome.title, outcome.text, outcome.button, next);
    }

    // Changing, training, checking and showing the plan need the server's data first and go
    // through takeWhenKnown(); the others act on what is held now.
    void take(PatientStep step, PlayerUnit& p) {
        using enum PatientStep;
        switch (step) {
            case None: break;
            case Edit:
            case ShowPlan:
            case Train:
            case Check: start(whileShown, takeWhenKnown(step, p.Pid)); break;
            case ShowProgress: return open(PanelEvents::PANEL_IMPROVELIST_OPEN, p);
            case ShowRecords: return sendCommand(PanelEvents::PANEL_USERRECORD_OPEN, RecordeViewMod{&p});
            case TopUp: return open(PanelEvents::PANEL_RECHARGENUM_OPEN, p);
            case StartOnDevice:
                return ClientServerProxy::Current().startRun(
                    NewRequest<REQ_cmd_peoplestarttrainpre_req>(p.Pid, deviceOf(p).mac));
            case ChooseDevice:
                return sendCommand(PanelEvents::PANEL_CONTROLCOMMON_CHANGE_PAGE,
                                   ControlCommonParame{CONTROL_ENUM::ControlUI, ControlBaseParame{&p}});
        }
    }

    static void open(QLatin1StringView screen, const PlayerUnit& p) {
        sendCommand(screen, UserManager::PlayerDic.value(p.Pid));
    }

    // First asks the server for the patient's state, and for a plan that isn't there yet. To show the plan it
    // asks for the plan alone, each time.
    Routine takeWhenKnown(PatientStep step, quint32 pid) {
        using enum PatientStep;
        // Made before the first wait, so that it stands for the press itself. hears() tests it
        // after each answer, and a late one then opens nothing.
        const Intent intent;
        bool isKnown = step == ShowPlan;
        if (!isKnown) isKnown = co_await hears(NewRequest<REQ_cmd_peopleinfo_req>(pid), intent);
        if (!isKnown) co_return;
        // Only the id is carried over the wait; the patient is looked up afresh afterwards.
        PlayerUnit& p = *UserManager::GetPlayerUnit(pid);
        if (step != ShowPlan)
            Logger::Log(format(u"OnPeopelInfoSuc IsChangeInfoClick:{0},IsTrainClick:{1},IsCheckClick:{2}",
                               step == Edit, step == Train, step == Check));
        if (step == Edit)
            co_return sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN,
                                  UserParamViewMod{UserParamViewMod::Edit, &p});

        // Always false for ShowPlan, so the plan is fetched even if one is held. Edit has returned
        // after one request. Training and checking need one request if the plan is there,
        // otherwise two.
        const bool hadPlan = step != ShowPlan && p.TrainPlan.exists;
        if (!hadPlan) isKnown = co_await hears(NewRequest<REQ_cmd_peopletraininfo_req>(pid), intent);
        if (!isKnown) co_return;
        if (step == ShowPlan) co_return open(PanelEvents::PANEL_USERCHANGEPROJECT_OPEN, p);
        // With a plan held, the patient's state was the last thing heard; otherwise it was the
        // plan. Each case has its own rules for what may follow.
        if (step == Train)
            co_return sendOn(Errand::Training, hadPlan ? trainAnswer(p, deviceOf(p)) : trainPlanAnswer(p), p);
        Logger::Log(u"OnPeopelInfoSuc if (view.IsCheckClick)"_s);
        sendOn(Errand::Examination, checkAnswer(p), p);
    }

    // False: there is no answer, or the operator has gone on meanwhile.
    static Task<bool> hears(std::shared_ptr<TcpRequest> question, Intent intent) {
        Answer<Resp> answer = ask(question);
        Resp reply = co_await answer;
        if (!intent.holds()) co_return false;
        // Comes after the test of the intent, so an operator who has gone on isn't disturbed. A
        // reply that speaks for itself gets no second message.
        if (!reply.model && !reply.speaksForItself()) CommonTools::tell(u"数据异常"_s);
        co_return reply.model != nullptr;
    }

    Child<InputField> m_filter{this, "WhiteBgImg/FindGo/Input"};
    PagedList<PatientRow> m_list{this,
                                 {.row = "ContentCeil",
                                  .rows = "WhiteBgImg/ToolContent",
                                  .noFind = "WhiteBgImg/NoFind",
                                  .pager = {0, 135}},
                                 [this](int page) { m_list.load(showPage(page)); },
                                 [this](PatientRow& row) { prepare(row); }};
};

}  // namespace

// The patient form sends PANEL_USERMAIN_REFRESH after a success, which leads to refresh().
// RefreshBtn, in contrast, is bound to OnFind() and restarts the list just as the search button
// does.
const Screen UserMainScreen = {
    .logic = E_LogicName::UserMainLogic,
    .panel = UI_PANEL_NAME::PANEL_USERMAIN_VIEW,
    .prefab = "UI/UserManager/UserMainPanel"_L1,
    .level = PanelLevel::Frist,
    .open = PanelEvents::PANEL_USERMAIN_OPEN,
    .close = PanelEvents::PANEL_USERMAIN_CLOSE,
    .hears = {hears(PanelEvents::PANEL_USERMAIN_REFRESH, &UserMainView::OnRefresh),
              hears(cmd_peoplerecharge_suc, &UserMainView::OnToppedUp)},
    .buttons = {press("WhiteBgImg/FindGo/Input/FindBt", &UserMainView::OnFind),
                press("WhiteBgImg/RefreshBtn", &UserMainView::OnFind),
                press("WhiteBgImg/UserAddBt", &UserMainView::OnAdd)},
    .newView = newView<UserMainView>,
};
