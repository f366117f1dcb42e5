#include "patients/screens/patientlist.h"

#include "console/shell.h"
#include "core/gametool.h"
#include "core/overlays/dialogs.h"
#include "core/ui/pagedlist.h"
#include "core/ui/panellogic.h"
#include "device/devicedatamanager.h"
#include "net/innernetbridge.h"
#include "net/link/clientserverproxy.h"
#include "net/messages/trainings.h"
#include "patients/screenparams.h"
#include "patients/screens/patientrules.h"
#include "patients/usermanager.h"

namespace {

struct PatientRow : ListRow {
    using ListRow::ListRow;
    Text txName = child<Text>("nameTx");
    Text txPhone = child<Text>("PhoneTx");
    Text txTrainCount = child<Text>("TrainCount");
    Button btTrain = child<Button>("StartTrainBt");
    Text txTrain = child<Text>("StartTrainBt/Text");
    PlayerUnit* player = nullptr;
};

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
        m_pending = {};
        m_list.open();
    }

    // What a patient does changes by itself, too: a rest ends, a device reports.
    bool Update() override {
        if (mIsOpen && Frames::instance().number() % 30 == 0) m_list.each(showTraining);
        return true;
    }

    void OnFind() { m_list.restart(); }
    void OnAdd() { sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN, UserParamViewMod()); }

    void OnRefresh(const EventArguments&) { m_list.refresh(); }

    void OnToppedUp() {
        m_list.each([](PatientRow& row) { showPatient(row, row.player); });
    }

    void OnPeopelListOver(const Model_cmd_peoplelist_over& page) {
        UserManager::AddPlayer(page);
        m_list.show(UserManager::PlayerCount, UserManager::ShowPlayerList, showPatient);
    }

    void OnPeopelInfoSuc(const EventArguments& arguments) { answer(arguments, cmd_peopleinfo_suc); }
    void OnPeopleTrainInfoOver(const EventArguments& arguments) {
        answer(arguments, cmd_peopletraininfo_over);
    }

private:
    void request(int page) {
        SendRequest<REQ_cmd_peoplelist_req>(m_filter.text(), page, GameConst::PLAYER_PAGE_ROW);
    }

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
        row.txName.setText(p->Name);
        row.txPhone.setText(Tool::MaskPhoneNumber(p->Telphone));
        row.txTrainCount.setText(format(u"{0}/{1}", done, p->TraiNnum));
        Logger::Log(format(u"SetPlayerGo p:{0},{1},{2}/{3}", p->Pid, p->Name, done, p->TraiNnum));
        Logger::Log(format(u"p.IsTraining():{0},p.SvrCheckState:{1}", p->IsTraining(), p->SvrCheckState()));
        showTraining(row);
    }

    static void showTraining(PatientRow& row) {
        auto [text, isLit] = trainButton(*row.player, deviceOf(*row.player));
        row.btTrain.setDimmed(!isLit);
        row.txTrain.setText(text);
    }

    void OnCheckClick(PatientRow& row) {
        Logger::Log(format(u"OnCheckClick idx:{0}", row.go.siblingIndex()));
        follow(checkPress(*row.player, deviceOf(*row.player)), *row.player);
    }

    void OnTrainClick(PatientRow& row) {
        follow(trainPress(*row.player, deviceOf(*row.player), row.txTrain.text()), *row.player);
    }

    // The card of the patient's device follows the errand, so a refusal leaves that as it is.
    void sendOn(Errand errand, const Outcome& outcome, PlayerUnit& p) {
        if (outcome.text.isEmpty()) p.SetToWorking(errand);
        follow(outcome, p);
    }

    void follow(const Outcome& outcome, PlayerUnit& p) {
        auto next = [this, &p, step = outcome.step] { take(step, p); };
        if (outcome.text.isEmpty())
            next();
        else
            CommonTools::OneBtnTip(outcome.title, outcome.text, outcome.button, next);
    }

    void take(PatientStep step, PlayerUnit& p) {
        using enum PatientStep;
        switch (step) {
            case None: break;
            case Edit:
            case Train:
            case Check: return ask(step, p.Pid, cmd_peopleinfo_suc);
            case ShowPlan: return ask(step, p.Pid, cmd_peopletraininfo_over);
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

    void ask(PatientStep step, quint32 pid, NetProtocols reply) {
        m_pending = {step, pid, reply};
        if (reply == cmd_peopleinfo_suc)
            SendRequest<REQ_cmd_peopleinfo_req>(pid);
        else
            SendRequest<REQ_cmd_peopletraininfo_req>(pid);
    }

    // The record of a patient is up to date, whoever asked for that.
    void answer(const EventArguments& arguments, NetProtocols reply) {
        using enum PatientStep;
        quint32 pid = *arguments.param.as<const UIntValue>();
        bool isAwaited = m_pending.pid == pid && m_pending.reply == reply;
        PatientStep step = isAwaited ? std::exchange(m_pending, {}).step : None;
        PlayerUnit* p = UserManager::GetPlayerUnit(pid);
        if (!p) return CommonTools::tell(u"数据异常"_s);

        if (reply == cmd_peopleinfo_suc)
            Logger::Log(format(u"OnPeopelInfoSuc IsChangeInfoClick:{0},IsTrainClick:{1},IsCheckClick:{2}",
                               step == Edit, step == Train, step == Check));
        if (step == Edit)
            sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN, UserParamViewMod{UserParamViewMod::Edit, p});
        else if (step == ShowPlan)
            open(PanelEvents::PANEL_USERCHANGEPROJECT_OPEN, *p);
        else if (step != None && !p->TrainPlan.exists)
            ask(step, pid, cmd_peopletraininfo_over);
        else if (step == Check) {
            Logger::Log(u"OnPeopelInfoSuc if (view.IsCheckClick)"_s);
            sendOn(Errand::Examination, checkAnswer(*p), *p);
        } else if (step == Train)
            sendOn(Errand::Training,
                   reply == cmd_peopleinfo_suc ? trainAnswer(*p, deviceOf(*p)) : trainPlanAnswer(*p), *p);
    }

    // What the operator wants with a patient, and the reply that it waits for.
    struct {
        PatientStep step = PatientStep::None;
        quint32 pid = 0;
        NetProtocols reply = {};
    } m_pending;

    Child<InputField> m_filter{this, "WhiteBgImg/FindGo/Input"};
    PagedList<PatientRow> m_list{this,
                                 {.row = "ContentCeil",
                                  .rows = "WhiteBgImg/ToolContent",
                                  .noFind = "WhiteBgImg/NoFind",
                                  .pager = {0, 135}},
                                 [this](int page) { request(page); },
                                 [this](PatientRow& row) { prepare(row); }};
};

}  // namespace

const Screen UserMainScreen = {
    .logic = E_LogicName::UserMainLogic,
    .panel = UI_PANEL_NAME::PANEL_USERMAIN_VIEW,
    .prefab = "UI/UserManager/UserMainPanel"_L1,
    .level = PanelLevel::Frist,
    .open = PanelEvents::PANEL_USERMAIN_OPEN,
    .close = PanelEvents::PANEL_USERMAIN_CLOSE,
    .hears = {hears(PanelEvents::PANEL_USERMAIN_REFRESH, &UserMainView::OnRefresh),
              hears(PanelEvents::EVENT_GET_PEOPLE_INFO, &UserMainView::OnPeopelInfoSuc),
              hears(PanelEvents::EVENT_TRAININFO_REFRESH, &UserMainView::OnPeopleTrainInfoOver),
              hears(cmd_peoplerecharge_suc, &UserMainView::OnToppedUp),
              hears(cmd_peoplelist_over, &UserMainView::OnPeopelListOver)},
    .buttons = {press("WhiteBgImg/FindGo/Input/FindBt", &UserMainView::OnFind),
                press("WhiteBgImg/RefreshBtn", &UserMainView::OnFind),
                press("WhiteBgImg/UserAddBt", &UserMainView::OnAdd)},
    .newView = newView<UserMainView>,
};
