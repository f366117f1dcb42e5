/*
 * Wires the engine to device messages and the login event, looks up the patient at a device, and
 * brings device results into storage. Init() registers the handlers through which logins and work
 * reports reach the resuming logic. For results, admit() sorts out repetitions by their sign,
 * while store() sends the request, waits for its reply and then has acknowledge() answer the
 * device.
 */
#include "engine/subgame.h"

#include "core/events.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/messages/trainings.h"
#include "device/subgamecheckdatamanager.h"
#include "engine/formrefusals.h"
#include "engine/openwork.h"
#include "engine/relays.h"
#include "net/ask.h"
#include "net/innernetbridge.h"
#include "net/messages/devicelink.h"
#include "patients/patientdialogs.h"
#include "patients/usermanager.h"

void SubGame::Init() {
    SubGameCheckDataManager::Instance().Init();
    // Both hooks work out their answer at each call, so they follow changes of binding and
    // connection.
    trainsHere = [this](quint32 pid) { return isAtTraining(pid); };
    devices().isAwaited = [this](quint32 pid) { return awaitsDevice(pid); };
    registRelays();
    FormRefusals::Instance().Init();
    registTraining();
    RegistCheck();

    auto& bridge = InnerNetBridge::Instance();
    bridge.Regist({{cmd_resp_bt_login, {this, &SubGame::OnDeviceLogin}},
                   {cmd_resp_bt_running_state, {&reports(), &DeviceReports::noteState}},
                   {cmd_resp_bt_e_orientation, {this, &SubGame::OnPictureReported}},
                   {cmd_resp_bt_sys_cur_param, {this, &SubGame::OnWorkReported}}});
    PanelEventsCenter::sNotifier.Regist(PanelEvents::LOGIN_SUCCESS, {this, &SubGame::OnLogin});
}

PlayerUnit* SubGame::patientAt(const QString& mac) {
    auto device = devices().GetBluetoothConnectedData(mac);
    return device && device->HadPlayerUnit() ? UserManager::GetPlayerUnit(device->Pid) : nullptr;
}

// For use after a wait: null when the device has meanwhile been freed or given to another patient.
PlayerUnit* SubGame::patientAt(const QString& mac, quint32 pid) {
    PlayerUnit* player = patientAt(mac);
    return player && player->Pid == pid ? player : nullptr;
}

// False: it is a repetition, which is only acknowledged, and not before the result is stored.
bool SubGame::admit(DeviceReports::Kind kind, const Resp& result, const QString& sign, const char* handler) {
    if (reports().noteResult(kind, result.as<BluetoothIModelCmd>()->Mac, sign)) return true;
    Logger::Log(format(u"{0} but last sign:{1} equal mod.RandOnlyOneSign so return，被认定这是一条重复的数据",
                       handler, sign));
    // While the first copy is still being stored, a repetition gets no answer here; store()
    // acknowledges once its request is answered.
    if (!reports().isStoring(sign)) acknowledge(result, sign);
    return false;
}

void SubGame::tellThatItIsStoring(quint32 pid) { tellAbout(pid, u"该仪器上一项的结果正在保存，请稍后。"_s); }

void SubGame::acknowledge(const Resp& result, const QString& sign) {
    reports().noteStored(sign);
    // A result of version 2 or lower gets no confirmation; only its sign is noted.
    if (result.version > 2)
        NewDeviceRequest<REQ_cmd_req_bt_sure>(result.as<BluetoothIModelCmd>()->Mac, result.Index)->Send();
}

// Devices connect as soon as somebody tries to log in, so they may be here before the operator is.
Routine SubGame::firstLogin() {
    while (UserManager::UserId == 0) co_await nextFrame();
}

// The device keeps its result until the tablet's database has it.
Routine SubGame::store(std::shared_ptr<TcpUserRequest> request, quint32 pid, Resp result, QString sign) {
    co_await firstLogin();
    // The work may belong to another operator than the one logged in now.
    request->OperatorId = workOperators().ofLast(pid);
    Answer<Resp> stored = ask(request);
    co_await stored;
    acknowledge(result, sign);
}
