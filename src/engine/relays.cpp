/*
 * Passes values between the devices, the request server's replies and the tablet's patients and
 * panels. registRelays ties message numbers to the methods of Relays, and replies to changes pass
 * through ifAccepted, where a refusal ends. Messages from devices update what is known of the
 * device or of its run, and open or close panels. Replies update the PlayerUnit, and a new
 * pupillary distance, dominant eye or input control also goes on to the devices. For the first
 * two, tellDevice reads the patient's newest record once the device is there, instead of passing
 * on the reply's value.
 */
#include "engine/relays.h"

#include "core/events.h"
#include "core/overlays/loadingpanel.h"
#include "core/records/json.h"
#include "core/sounds.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/messages/examinations.h"
#include "device/messages/trainings.h"
#include "device/records/gamerecords.h"
#include "device/subgamecheckdatamanager.h"
#include "device/subgamedatamanager.h"
#include "net/ask.h"
#include "net/innernetbridge.h"
#include "net/link/clientserverproxy.h"
#include "net/messages/account.h"
#include "patients/gametypes.h"
#include "patients/newestrecord.h"
#include "patients/usermanager.h"

namespace {

// The patient of a reply, who may not have been seen before.
PlayerUnit& patient(quint32 pid) {
    // A new unit knows only its number. It is stored before it is returned, so the reference is to
    // the unit that others look up as well.
    if (!UserManager::GetPlayerUnit(pid)) UserManager::AddPlayerDic(std::make_shared<PlayerUnit>(pid));
    return *UserManager::GetPlayerUnit(pid);
}

// Only logs. The text of Orientation is turned into a state by readLiveState afterwards.
void logState(const Model_cmd_resp_bt_e_orientation& model) {
    switch (model.GameType) {
        case GAME_TYPE_ENUM::ADJUST:
        case GAME_TYPE_ENUM::BLEND: return Logger::Log(u"orientation=="_s + model.Orientation);
        case GAME_TYPE_ENUM::SIMULTANEOUSVISION:
            return Logger::Log(format(u"orientation=={0}gameID:{1}", model.Orientation, model.GameID));
        case GAME_TYPE_ENUM::FOLLOW_TRAIN:
            return Logger::Log(format(u"CreateFollowSysData gameID = {0}  orientation =={1}", model.GameID,
                                      model.Orientation));
    }
}

// A device that is bound to nobody reports work for this patient. It is bound to him, unless the work has
// ended or moved to another device: then it has to stop.
void adopt(ConnectedDeviceData& device, quint32 pid, bool isExamination) {
    // Examinations and trainings note their ends in different managers, so the caller has to say
    // which kind of work the device reports.
    bool isOver = isExamination ? SubGameCheckDataManager::Instance().hasEnded(pid)
                                : games().dayEnd(pid) != DayEnd::None;
    if (isOver || !devices().BoundBluetoothDeviceMac(pid).isEmpty())
        NewDeviceRequest<REQ_cmd_req_bt_running_state>(device.Mac, RUNNING_STATE::OVER)->Send();
    else
        device.SetPid(pid);
}

// Tells the patient's device a value of his record, as it is when the device is there. Without a pupillary
// distance the record is empty: a colleague may have removed the patient before the tablet started.
template <class Order, auto value>
Routine tellDevice(quint32 pid) {
    // The mac and the patient are looked up after the wait, because both may change during it: he
    // may have another device by then, or have been removed. A pointer fetched before the wait
    // might no longer be valid.
    co_await devices().untilBack(pid);
    const QString mac = devices().BoundBluetoothDeviceMac(pid);
    const PlayerUnit* player = UserManager::GetPlayerUnit(pid);
    if (!player || mac.isEmpty()) co_return;
    // value points to a field of the record, so that one coroutine serves both the distance and
    // the dominant eye, each with its own Order.
    const Model_cmd_peopleinfo_suc known = newestRecord(*player);
    if (known.pupillarydis) NewDeviceRequest<Order>(mac, known.*value)->Send();
}

// Has no data of its own. The instance is the object that the handlers are registered with and
// that the coroutines are started on.
struct Relays : VQSingleton<Relays> {
    // For the reply to a change: what the server has refused must reach neither the tablet nor a device.
    template <auto take>
    void ifAccepted(const Resp& reply) {
        // The handler is a template argument, so ifAccepted has the signature of a plain reply
        // handler and can be registered like one. RespHandler then calls the handler with the
        // reply.
        if (reply.isAccepted()) RespHandler(this, take)(reply);
    }

    // From the devices

    void OnEOrientation(const Model_cmd_resp_bt_e_orientation& model) {
        auto device = devices().GetBluetoothConnectedData(model.Mac);
        Logger::Log(format(u"OnEOrientation mac:{0},index:{1},{2},GameType:{3},connectedData:{4}", model.Mac,
                           model.Index, model.Orientation, model.GameType, device != nullptr));
        if (!device) return Logger::LogError(u"no mac connecteddevice "_s + model.Mac);
        logState(model);
        // A text that gives no state leaves the device's last one in place, and the views aren't
        // told to refresh.
        auto state = readLiveState(model.GameType, model.GameID, model.Orientation);
        if (!state) return;
        device->SetOrientation(std::move(state));
        sendCommand(PanelEvents::CHANGE_GAME_SYS_INFO, model.Mac);
    }

    void OnBtSysCurParam(const Model_cmd_resp_bt_sys_cur_param& model) {
        // Stored under the mac before the device is looked up, so the parameters are kept even if
        // it isn't among the connected ones.
        games().SetCurTrainingUseBTParam(model.Mac, std::make_shared<Model_cmd_resp_bt_sys_cur_param>(model));
        Logger::Log(u"开始检查===OnBtSysCurParam====gte="_s + gameTypeMember(model.GameType));
        // This relies on the order of GAME_TYPE_ENUM: what lies from ADJUST_CHECK_PRE to
        // TITMUSCHECK, both included, is an examination. A new examination type outside that range
        // would be handled as a training.
        bool isExamination = model.GameType >= GAME_TYPE_ENUM::ADJUST_CHECK_PRE &&
                             model.GameType <= GAME_TYPE_ENUM::TITMUSCHECK;
        // The device is adopted before its step is shown, so that a live view opened below already
        // finds the patient. Without GameParam there is no patient number to adopt it for.
        auto device = devices().GetBluetoothConnectedData(model.Mac);
        if (device && !device->HadPlayerUnit() && model.GameParam)
            adopt(*device, model.GameParam->PeopleId, isExamination);

        if (!device)
            Logger::LogError(format(u"OnBtSysCurParam mac:{0}，gametype:{1},{2}", model.Mac, model.GameType,
                                    QString::fromUtf8(toJsonText(model))));
        else if (isExamination)
            showStep(device, model.GameType);
        else
            device->SetCurGameTypeParam(model.GameType);
        // The loading panel closes on each path, also for an unknown device.
        sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
    }

    // The device's live view, when it is open, is built anew for each step. Below another patient's report it
    // only follows the device: opened anew, it would lie over the report.
    static void showStep(const DeviceDataManager::ConnectedDevice& device, quint16 gameType) {
        static const QString step = u"开始检查===OnBtSysCurParam=========="_s;
        // Read once, before the view is closed, so that closing and opening depend on the same
        // answer.
        const bool isShown = games().isFollowed(device->Mac);
        Logger::Log(step + u"connectData="_s + device->Tostring());
        Logger::Log(step + (isShown ? u"已打开了训练界面！！！！！"_s : u"没有打开训练界面！！！！！"_s));
        if (isShown) sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
        // The type has to be set between closing and opening, because the new view is given this
        // device and must find the new step in it.
        device->SetCurGameTypeParam(gameType);
        if (isShown) sendCommand(PanelEvents::PANEL_TRAINING_OPEN, device);
    }

    // State 0 closes the loading panel and 1 opens it; another value, such as 2, is only logged.
    // While hasLeft is set, the panel can still be closed but isn't opened.
    void OnBtSysLoading(const Model_cmd_resp_bt_sys_loading_state& model) {
        Logger::Log(format(u"OnBtSysLoading State:{0},Content:{1}", model.State, model.Content));
        if (model.State == 0) sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
        if (model.State != 1 || UserManager::hasLeft) return;
        // The operator may be choosing settings for the patient of another device.
        if (games().CurOpenTrainViewMac == model.Mac) sendCommand(PanelEvents::PANEL_GAMEITEM_CLOSE);
        auto overlay = LoadingParame::Get();
        overlay->Init(model.Content, 1, 5);
        sendCommand(PanelEvents::PANEL_LOADING_OPEN, overlay);
    }

    // The base type is enough here, since only the mac is passed on.
    void OnBtChangeJPComplete(const BluetoothIModelCmd& model) {
        sendCommand(PanelEvents::EVENT_CHANGE_JP_SUCC, model.Mac);
    }

    void OnBtSysBlendInitParam(const Model_cmd_resp_bt_sys_blend_init_param& model) {
        // Stored before the event goes out, so that a listener who asks the manager gets the new
        // parameters. The manager holds a copy of its own, as the model is only a reference.
        SubGameCheckDataManager::Instance().SetCurBlendInitParam(
            model.Mac, std::make_shared<Model_cmd_resp_bt_sys_blend_init_param>(model));
        E_GameEvent::sNotifier.DispatchCmd(E_GameEvent::EVENT_SYS_BLEND_CURRENT_PARAMS, model);
    }

    // No event follows: whoever needs the confirmed values has to ask the manager for them.
    void OnBlendConfirm(const Model_cmd_resp_bt_blend_confirm& model) {
        SubGameCheckDataManager::Instance().SetBendConfirmParam(
            model.Mac, std::make_shared<Model_cmd_resp_bt_blend_confirm>(model));
    }

    // The step is only logged; nothing on the tablet changes with it.
    void OnChangeCheckIndex(const Model_cmd_resp_bt_step_to_check& model) {
        Logger::Log(format(u"ChangeCurSubGameCheckIndex people:{0},index:{1}", model.PeopleID, model.Index));
    }

    // Patients and their plans, whoever asked for them

    void OnPeopelInfoSuc(const Model_cmd_peopleinfo_suc& reply) {
        // The reply may be older than a change that is still unanswered. layUnanswered lays such
        // changes over a copy, otherwise the operator's new entry would give way to the old value
        // on the tablet.
        Model_cmd_peopleinfo_suc patient = reply;
        layUnanswered(patient, patient.peopleid);
        UserManager::AddPlayer(patient);
        PanelEventsCenter::sNotifier.DispatchCmdUInt(PanelEvents::EVENT_GET_PEOPLE_INFO, reply.peopleid);
    }

    void OnPeopleTrainInfoOver(const Model_cmd_peopletraininfo_over& reply) {
        // The plan may arrive before the patient's record. patient() then makes the unit, so the
        // plan isn't lost.
        patient(reply.peopleid).InitTrainPlan(reply);
        PanelEventsCenter::sNotifier.DispatchCmdUInt(PanelEvents::EVENT_TRAININFO_REFRESH, reply.peopleid);
    }

    void OnPeopleTrainOldInfoOver(const Model_cmd_peopletrainoldinfo_over& reply) {
        // Has to be asked before patient() is called, which creates the unit: afterwards nobody
        // would be new.
        bool isNew = !UserManager::GetPlayerUnit(reply.peopleid);
        patient(reply.peopleid).InitTrainingPlan(reply);
        if (!isNew) return;
        // A unit made just now lacks its record and its plan. The replies to these two requests
        // fill it through OnPeopelInfoSuc and OnPeopleTrainInfoOver.
        SendRequest<REQ_cmd_peopleinfo_req>(reply.peopleid);
        SendRequest<REQ_cmd_peopletraininfo_req>(reply.peopleid);
    }

    // Unlike the replies with a plan, this one creates no unit: for a patient who isn't loaded,
    // nothing happens. The same holds for OnToppedUp.
    void OnPeopleTrainLockSuc(const Model_cmd_peoplelockscheme_suc& reply) {
        if (PlayerUnit* player = UserManager::GetPlayerUnit(reply.peopleid))
            player->SetIsLockscheme(reply.is_lockscheme);
    }

    void OnToppedUp(const Model_cmd_peoplerecharge_suc& reply) {
        if (PlayerUnit* player = UserManager::GetPlayerUnit(reply.peopleid))
            player->ChangeTraiNnum(reply.traiNnum);
    }

    // Takes the whole reply and hands its model on as a pointer, because UpdateLocalSql itself
    // deals with a missing model.
    void OnUpdateLocalSql(const Resp& message) {
        ClientServerProxy::Current().UpdateLocalSql(message.as<Model_cmd_sqlupdate_over>());
    }

    // Settings for the devices

    void OnPeopleChangeJPSucc(const Model_cmd_peoplechangejp_suc& reply) {
        if (PlayerUnit* player = UserManager::GetPlayerUnit(reply.PeopleId))
            player->UpdatePJ(reply.Pupillarydis);
        // A device that is awaited counts like a bound one, since tellDevice waits until it is
        // back. With neither, there is nobody to tell, and the new distance stays in the unit.
        if (!devices().isAwaited(reply.PeopleId) &&
            devices().BoundBluetoothDeviceMac(reply.PeopleId).isEmpty())
            return Logger::LogError(format(u"OnPeopleChangeJPSucc but no boundDevice.pid:{0},{1}",
                                           reply.PeopleId, reply.Pupillarydis));
        tellDistance(reply.PeopleId);
    }

    void OnChangeDomeye(const Model_cmd_peoplechangedomeye_suc& reply) {
        if (PlayerUnit* player = UserManager::GetPlayerUnit(reply.peopleid))
            player->Dominanteye = reply.dominanteye;
        // No check for a device is needed here, as tellDevice ends by itself when none is bound
        // after the wait.
        start(*this,
              tellDevice<REQ_cmd_req_bt_changeYSY, &Model_cmd_peopleinfo_suc::dominanteye>(reply.peopleid));
    }

    void OnChangeControlSuc(const Model_cmd_peoplechangecontrol_suc& reply) {
        Logger::Log(
            format(u"voicecontrol:{0},new_voicecontrol:{1},keyboardcontrol:{2},new_keyboardcontrol:{3} ,"
                   u"voiceTipSpeed:{4},new_voiceTipSpeed:{5}",
                   UserManager::Voicecontrol, reply.Voicecontrol, UserManager::Keyboardcontrol,
                   reply.Keyboardcontrol, UserManager::VoiceTipSpeed, reply.voiceTipSpeed));
        auto& sounds = SourceManager::Instance();
        // The comparisons must come before ChangeInputControl, which overwrites the old values:
        // after it no difference would be left, and no sound would play. Voice control going from
        // 0 to 1 plays 4 and back plays 2; for the keyboard it is 3 and 1. If both change, both
        // sounds are started.
        if (reply.Voicecontrol != UserManager::Voicecontrol)
            sounds.PlayChangeInputControl(reply.Voicecontrol == 1 ? 4 : 2);
        if (reply.Keyboardcontrol != UserManager::Keyboardcontrol)
            sounds.PlayChangeInputControl(reply.Keyboardcontrol == 1 ? 3 : 1);
        UserManager::ChangeInputControl(reply.Voicecontrol, reply.Keyboardcontrol);
        UserManager::ChangeVoiceTipSpeed(reply.voiceTipSpeed);
        start(*this, tellAllDevices(reply));
    }

    // The settings are taken by value, because the coroutine goes on long after the reply has been
    // handled.
    static Routine tellAllDevices(Model_cmd_peoplechangecontrol_suc control) {
        // The macs are copied first, since devices may come and go during the waits, and the
        // dictionary must not be walked through meanwhile. One that connects later isn't told by
        // this round.
        QStringList macs;
        for (const auto& device : devices().BluetoothConnectedDeviceDataDict()) macs += device.Key;
        while (!macs.isEmpty()) {
            // The wait comes before each order, so three devices are told after about 0.2, 0.4 and
            // 0.6 seconds, the last of the list first.
            co_await seconds(0.2);
            NewDeviceRequest<REQ_cmd_req_bt_changeinputcontrol>(
                macs.takeLast(), control.Voicecontrol, control.Keyboardcontrol, control.voiceTipSpeed)
                ->Send();
        }
    }
};

}  // namespace

// Returns at once; the order goes out when the device is there. The value is read only then, so a
// distance changed in the meantime is the one that is sent.
void tellDistance(quint32 pid) {
    start(Relays::Instance(),
          tellDevice<REQ_cmd_req_bt_up_param, &Model_cmd_peopleinfo_suc::pupillarydis>(pid));
}

// The answer itself isn't looked at: its values get into the patient's unit through
// OnPeopelInfoSuc, and tellDistance reads them from there.
static Routine tellStoredDistance(quint32 pid) {
    Answer<Resp> answer = ask(NewRequest<REQ_cmd_peopleinfo_req>(pid));
    co_await answer;
    tellDistance(pid);
}

// Two kinds of request can carry a distance: the patient form, which counts only if pupillarydis
// was touched, and the change of the distance alone. For others both casts give nullptr, and
// nothing happens. The device isn't told the value in the request but the one that a new question
// for the record brings.
void restoreDistance(const TcpRequest& change) {
    auto* form = dynamic_cast<const REQ_cmd_peopleupdate_req*>(&change);
    if (form && form->touched.contains(u"pupillarydis"_s))
        start(Relays::Instance(), tellStoredDistance(form->peopleid));
    if (auto* distance = dynamic_cast<const REQ_cmd_peoplechangejp_req*>(&change))
        start(Relays::Instance(), tellStoredDistance(distance->PeopleId));
}

// A reply that confirms a change belongs behind ifAccepted. Entered directly, its handler would
// also take over values that the server has refused.
void registRelays() {
    Relays* relays = &Relays::Instance();
    InnerNetBridge::Instance().Regist({
        {cmd_resp_bt_e_orientation, {relays, &Relays::OnEOrientation}},
        {cmd_resp_bt_sys_cur_param, {relays, &Relays::OnBtSysCurParam}},
        {cmd_resp_bt_sys_loading_state, {relays, &Relays::OnBtSysLoading}},
        {cmd_resp_bt_change_jp_complete, {relays, &Relays::OnBtChangeJPComplete}},
        {cmd_resp_bt_sys_blend_init_param, {relays, &Relays::OnBtSysBlendInitParam}},
        {cmd_resp_bt_blend_confirm, {relays, &Relays::OnBlendConfirm}},
        {cmd_resp_bt_step_to_check, {relays, &Relays::OnChangeCheckIndex}},
        {cmd_peopleinfo_suc, {relays, &Relays::OnPeopelInfoSuc}},
        {cmd_peopletraininfo_over, {relays, &Relays::OnPeopleTrainInfoOver}},
        {cmd_peopletrainoldinfo_over, {relays, &Relays::OnPeopleTrainOldInfoOver}},
        {cmd_peoplelockscheme_suc, {relays, &Relays::ifAccepted<&Relays::OnPeopleTrainLockSuc>}},
        {cmd_peoplerecharge_suc, {relays, &Relays::ifAccepted<&Relays::OnToppedUp>}},
        {cmd_sqlupdate_over, {relays, &Relays::OnUpdateLocalSql}},
        {cmd_peoplechangejp_suc, {relays, &Relays::ifAccepted<&Relays::OnPeopleChangeJPSucc>}},
        {cmd_peoplechangedomeye_suc, {relays, &Relays::ifAccepted<&Relays::OnChangeDomeye>}},
        {cmd_peoplechangecontrol_suc, {relays, &Relays::ifAccepted<&Relays::OnChangeControlSuc>}},
    });
}
