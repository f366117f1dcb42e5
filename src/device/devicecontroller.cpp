/*
 * Receives what devices report and passes it on. InitDeviceController registers the handlers, from
 * login through state and game changes to software updates, faults and logs. What belongs to a
 * device's record goes to DeviceDataManager, and package files go to PackageTransfer. Two jobs
 * span several frames and run as coroutines: asking the operator to help a patient, and checking
 * an update's file before the device is answered. Login has to come first, because changes of
 * state and game need a record.
 */
#include "device/devicecontroller.h"

#include <QScopeGuard>

#include "core/gamecontrol.h"
#include "core/gametool.h"
#include "core/overlays/dialogs.h"
#include "core/sounds.h"
#include "core/ui/panelmanager.h"
#include "device/devicedatamanager.h"
#include "device/devicelog.h"
#include "device/packagetransfer.h"
#include "device/subgamedatamanager.h"
#include "net/innernetbridge.h"
#include "patients/gametypes.h"
#include "patients/usermanager.h"
#include "platform/frames.h"

void DeviceController::InitDeviceController() {
    // A second run would empty the table of connected devices and so forget those that are logged
    // in.
    if (mHadInit) return Logger::Log(u"InitBluetooth had init"_s);
    mHadInit = true;
    devices().Init();

    InnerNetBridge::Instance().Regist({
        {cmd_resp_bt_login, {this, &DeviceController::OnConnectedConfirmed}},
        {cmd_resp_bt_running_state, {this, &DeviceController::OnChangeConnectedDeviceState}},
        {cmd_resp_bt_change_gametype, {this, &DeviceController::OnChangeConnectedDeviceGameType}},
        {cmd_resp_bt_is_need_update, {this, &DeviceController::OnNeedUpdate}},
        {cmd_resp_bt_update_apk_errorcrc32, {this, &DeviceController::OnUpdateAPKErrorCrc32}},
        {cmd_resp_bt_confirm_update_apk, {this, &DeviceController::OnReceiveOverUpdateAPK}},
        {cmd_resp_bt_serial_error, {this, &DeviceController::OnReceiveSerialError}},
        {cmd_resp_bt_b_receive_over, {this, &DeviceController::OnReceiveAPKOver}},
        {cmd_resp_bt_sys_b_other_info, {this, &DeviceController::OnReceiveOhterInfo}},
        {cmd_resp_bt_sys_b_log, {this, &DeviceController::OnReceiveBLog}},
        {cmd_resp_bt_motor_error, {this, &DeviceController::OnReceiveBMotorError}},
        {cmd_resp_bt_notice_otg_pattern, {this, &DeviceController::OnReceiveBOTGPattern}},
        {cmd_resp_bt_send_b_log_state, {&DeviceLog::Instance(), &DeviceLog::OnBtSysSendBLogState}},
    });
}

void DeviceController::Dispose() { Logger::Log(u"Bluetooth Dispose"_s); }

void DeviceController::DisconnectedMe(const QString& mac) {
    devices().RemoveBluetoothConnectedDataWhile(mac);
}

void DeviceController::Error(const QString& content, std::function<void()> callback) {
    CommonTools::OneBtnTip(u"失败"_s, content, u"退出"_s, std::move(callback));
}

void DeviceController::OnConnectedConfirmed(const Model_cmd_resp_bt_connected_confirmed& model) {
    QString what = format(u"Name = {0} Mac = {1} OTGPattern = {2}", model.Name, model.Mac, model.OTGPattern);
    Logger::Log(u"B端发送过来蓝牙连接确认包===========>"_s + what);
    Logger::Log(u"蓝牙监控到有设备连接了我===========>"_s + what);
    // m_heard keeps a device after its connection ends, so the sound is played at the first login
    // but not when it reconnects.
    if (!m_heard.contains(model.Mac)) SourceManager::Instance().PlayConnectSuceed();
    m_heard.insert(model.Mac);
    // Comes first, so that listeners to the event find the record, and because the name check
    // below reads the paired entry written here. A device remembered as A with the own name B is
    // sent B again if it says A. If it says C, C is its own name by then and no request goes out.
    devices().AddBluetoothConnectedData(
        std::make_shared<ConnectedDeviceData>(model.Mac, model.Name, model.OTGPattern));
    Bluetooth_Event::sNotifier.DispatchCmd(Bluetooth_Event::BLUETOOTH_CONNECTEDME);
    NewDeviceRequest<REQ_cmd_req_bt_connected_confirmed>(model.Mac)->Send();
    // The order to take a new name may have been dropped while the device was away for long.
    if (QString name = devices().PairedCahceDict()[model.Mac].SelfName; name != model.Name)
        NewDeviceRequest<REQ_cmd_req_bt_change_devicename>(model.Mac, name)->Send();
}

void DeviceController::OnChangeConnectedDeviceState(const Model_cmd_resp_bt_running_state& model) {
    auto state = static_cast<DEVICE_STATE>(model.State);
    Logger::LogWarning(
        format(u"设备状态=======改变连接设备的状态==========> mac:{0} state: {1}", model.Mac, nameOf(state)));
    devices().ChangeConnectedDeviceState(model.Mac, state);
}

// Checked before each question, so a call lapses once the device's record is gone, its game has
// changed or it is followed.
static bool isAloneInFusionCheck(const QString& mac) {
    auto device = devices().GetBluetoothConnectedData(mac);
    return device && device->GameType == GAME_TYPE_ENUM::BLEND_CHECK && !games().isFollowed(mac);
}

// The patient at the device needs the operator.
Routine DeviceController::askForHelp(QString mac) {
    if (UIPanelManager::IsOpen(UI_PANEL_NAME::PANEL_TRAINING_VIEW))
        sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
    if (m_callers.contains(mac)) co_return;  // the operator is being asked already, or will be
    m_callers += mac;
    // Frees the mac at every way out of the coroutine, so that a later call from this device can
    // ask again.
    auto end = qScopeGuard([&] { m_callers.remove(mac); });
    // Looks the device up only when the operator agrees: while the question stood, the record may
    // have been replaced or dropped, or the patient unbound.
    auto goThere = [mac] {
        auto device = devices().GetBluetoothConnectedData(mac);
        if (device && device->HadPlayerUnit()) sendCommand(PanelEvents::PANEL_TRAINING_OPEN, device);
    };
    auto isTaken = [] {
        return UserManager::hasLeft || CommonTools::isDialogOpen() ||
               UIPanelManager::IsOpen(UI_PANEL_NAME::PANEL_TRAINING_VIEW);
    };
    if (UserManager::hasLeft)  // then the next operator is asked, after all other dialogs
        while (isTaken()) co_await nextFrame();
    while (isAloneInFusionCheck(mac)) {
        auto question = TipPanelParam::Get();
        question->Init(u"提示"_s,
                       format(u"当前机器{0}需要您的协助,是否前往?", devices().GetBluetoothDeviceName(mac)),
                       u"是"_s, u"否"_s, goThere, CommonTools::justClose);
        // False when the question went away without an answer. The loop then waits at least one
        // frame, until no dialog or training panel is open, and asks again if the device is still
        // alone in the check.
        const bool isAnswered = co_await CommonTools::show(question);
        if (isAnswered) co_return;
        // Another patient's call may have replaced this question. The operator goes to that patient first.
        do co_await nextFrame();
        while (isTaken());
    }
}

void DeviceController::OnChangeConnectedDeviceGameType(const Model_cmd_resp_bt_change_gametype& model) {
    Logger::Log(u"OnChangeConnectedDeviceGameType================================================》"_s);
    // Must precede the check below, which reads the game type set here.
    devices().ChangeConnectedDeviceGameType(model.Mac, model.GameType, model.GameId);
    if (!isAloneInFusionCheck(model.Mac)) return;

    bool isNumber = false;
    int sort = model.Sort.toInt(&isNumber);
    if (!isNumber) return;
    // Of the two bits read here, bit 1 decides whether the operator is called; bit 2 goes only to
    // the log.
    bool needsHelp = GameTool::IsNthBitSet(sort, 1);
    Logger::Log(model.Sort);
    Logger::Log(format(u"model.Sort1==={0}", needsHelp));
    Logger::Log(format(u"model.Sort2==={0}", GameTool::IsNthBitSet(sort, 2)));
    if (needsHelp) start(*this, askForHelp(model.Mac));
}

// The mac gives each device's coroutine a name of its own. The routine takes its arguments by
// value, since a temporary such as {kind} is gone by the time the file has been checked.
void DeviceController::answer(const QString& mac, const VersionCtr::DeviceUpdate& update, bool asksAgain) {
    GameControl::Instance().UIStartCoroutine(u"OnNeedUpdate "_s + mac,
                                             answerWhenChecked(mac, update, asksAgain), *this);
}

Routine DeviceController::answerWhenChecked(QString mac, VersionCtr::DeviceUpdate update, bool asksAgain) {
    if (update.kind) {
        bool isIntact = co_await VersionCtr::isIntact(update.kind);
        if (!isIntact) update = {};
    }
    // The reply is left out in one case: the device asked again and the file is intact, so the
    // transfer alone starts over. If the file was damaged, kind is cleared by now and the device
    // is told even when it asked again.
    if (!update.kind || !asksAgain)
        NewDeviceRequest<REQ_cmd_req_bt_is_need_update>(mac, update.kind, update.note)->Send();
    auto& packages = PackageTransfer::Instance();
    if (update.kind) co_return packages.SendFileBegin(mac, update.kind);
    // Reached only without an update to send, so a device that is about to receive a package isn't
    // put back to work.
    packages.stopEnd(mac);
    resumeWork(mac);
}

void DeviceController::OnNeedUpdate(const Model_cmd_resp_bt_is_need_update& model) {
    answer(model.Mac, VersionCtr::IsNeedUpdate(model.VersionB, model.VersionC, model.HadCFile != 0));
}

void DeviceController::OnUpdateAPKErrorCrc32(const Model_cmd_resp_bt_update_apk_errorcrc32& model) {
    auto kind = static_cast<VersionCtr::DevicePackage>(model.UpdateType);
    // Other kinds get no answer. The note can stay empty: with an intact file no reply is sent,
    // and with a damaged one the whole update is cleared.
    if (kind == VersionCtr::Application || kind == VersionCtr::Firmware) answer(model.Mac, {kind}, true);
}

// Easily mixed up with OnReceiveOverUpdateAPK: this one serves cmd_resp_bt_b_receive_over and
// calls RealEndAPK, the other serves cmd_resp_bt_confirm_update_apk and calls ReceiveAPKOver.
void DeviceController::OnReceiveAPKOver(const BluetoothIModelCmd& model) {
    PackageTransfer::Instance().RealEndAPK(model.Mac);
}

void DeviceController::OnReceiveOverUpdateAPK(const BluetoothIModelCmd& model) {
    PackageTransfer::Instance().ReceiveAPKOver(model.Mac);
}

void DeviceController::OnReceiveOhterInfo(const Model_cmd_resp_bt_sys_b_other_info& model) {
    devices().DispatachReceiveOtherInfo(model);
}

void DeviceController::OnReceiveBLog(const Model_cmd_resp_bt_sys_b_log& model) {
    // Level 0 is logged as information and 1 as an error. Other levels are logged as errors too,
    // with the number in the tag: 2 gives [R_B_2].
    enum : quint32 { Information, Failure };
    switch (model.LogLevel) {
        case Information: return Logger::Log(format(u"[R_B_L]:{0},Log:{1}", model.Mac, model.LogContent));
        case Failure: return Logger::LogError(format(u"[R_B_E]:{0},Log:{1}", model.Mac, model.LogContent));
        default:
            Logger::LogError(format(u"[R_B_{0}]:{1},Log:{2}", model.LogLevel, model.Mac, model.LogContent));
    }
}

void DeviceController::OnReceiveBMotorError(const Model_cmd_resp_bt_motor_error& model) {
    Logger::LogError(format(u"Receive B:{0},Log:{1}", model.Mac, model.ErrorCode));
    // Has the form of OnReceiveBLog's failures, so a search for [R_B_E] finds motor errors as
    // well.
    Logger::LogError(format(u"[R_B_E]:{0},Log:{1}", model.Mac, model.ErrorCode));
}

void DeviceController::OnReceiveSerialError(const Model_cmd_resp_bt_serial_error& model) {
    QString text = u"串口数据异常"_s + model.ErrorMsg;
    Logger::LogError(text);
    CommonTools::OneBtnTip(u"提示"_s, text + u",请联系客服人员"_s, u"确定"_s);
}

void DeviceController::OnReceiveBOTGPattern(const Model_cmd_resp_bt_notice_otg_pattern& model) {
    auto device = devices().GetBluetoothConnectedData(model.Mac);
    if (!device) return;
    device->SetOTGPattern(model.OTGPattern);
    sendCommand(PanelEvents::PANEL_CHANGE_OTG_PATTERN, model.OTGPattern);
}
