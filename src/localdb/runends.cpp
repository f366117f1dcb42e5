/*
 * Ends an examination or a training on this side: it closes or refreshes panels, tells the device
 * and offers a report. Device and patient refer to each other, the device by Pid and the patient
 * by mac, so both ends of that link are cleared together with the game type cached for the mac.
 */
#include "localdb/runends.h"

#include "core/commontools.h"
#include "core/events.h"
#include "core/gametool.h"
#include "device/cacheutil.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/messages/examinations.h"
#include "device/subgamedatamanager.h"
#include "net/messages/trainings.h"
#include "patients/usermanager.h"

void endExamination(const Model_cmd_peoplecheckmsgup_suc& model, std::function<void()> showReport) {
    sendCommand(PanelEvents::PANEL_GAMEITEM_CLOSE);
    sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
    // Sent before the patient is looked up, so the device hears of the end even when the patient
    // is unknown here.
    NewDeviceRequest<REQ_cmd_req_bt_check_end_to_b>(model.mac, model.peopleid, model.checkindex)->Send();

    PlayerUnit* player = UserManager::GetPlayerUnit(model.peopleid);
    if (!player) {
        Logger::LogError(format(u"OnTCPUpCheckSuc PlayerUnit==null peopleid:{0}", model.peopleid));
        return CommonTools::OneBtnTip(u"错误"_s, u"训练用户数据错误"_s, u"确定"_s);
    }
    player->UpdateCheckState(0, 0);
    // The device bound to the patient is asked for anew, and need not be model.mac. Without one
    // there is no link to undo, and the report is still offered.
    QString mac = DeviceDataManager::Instance().BoundBluetoothDeviceMac(model.peopleid);
    if (!mac.isEmpty()) {
        SubGameDataManager::Instance().SetCurTrainingUseBTParam(mac, nullptr);
        CacheUtil::DelGameTypeByMac(mac);
        DeviceDataManager::Instance().UpdateConnectedDeviceDataPid(mac, 0);
        player->SetMac({});
    }
    CommonTools::TwoBtnTip(u"检查结束"_s, u"检查已结束，是否查看检查报告"_s, u"是"_s, u"否"_s,
                           std::move(showReport), CommonTools::justClose);
}

// The day is taken when the operator presses yes, not when the question appears.
void offerTrainingReport(quint32 peopleid) {
    CommonTools::TwoBtnTip(
        u"训练结束"_s, u"训练已结束，是否查看训练报告"_s, u"是"_s, u"否"_s,
        [peopleid] {
            auto day = std::make_shared<Model_cmd_peopletraindaylist_sucItem>();
            day->SetData(UserManager::UserId, peopleid, GameTool::GetCurrentTimestamp(), 0);
            sendCommand(PanelEvents::PANEL_USERTRIANRECORD_INFO_OPEN, day);
        },
        CommonTools::justClose);
}

// The patient who is ended is the one on the device, found by its Pid; peopleid only goes into the
// request.
void forceTrainingEnd(quint32 peopleid, const QString& mac, quint32 state) {
    Logger::Log(u"当前是强制结束，记录查看后续会执行的。"_s);
    CacheUtil::DelGameTypeByMac(mac);
    auto device = DeviceDataManager::Instance().GetBluetoothConnectedData(mac);
    PlayerUnit* player =
        device && device->HadPlayerUnit() ? UserManager::GetPlayerUnit(device->Pid) : nullptr;
    // A player is only looked up when there is a device, so device needs no test of its own below.
    if (!player) return;

    if (device->State == DEVICE_STATE::GAME_CHOISE)
        SendRequest<REQ_cmd_peopleendtrain_req>(peopleid, mac, state);
    // Kept from before EndAllTrain(), because the state may differ afterwards and the refresh
    // below depends on the old one.
    bool isTraining = player->TrainState() != 0;
    if (isTraining) {
        Logger::Log(u"=====================>停止训练"_s);
        player->EndAllTrain();
    }
    device->SetPid(0);
    player->SetMac({});
    if (isTraining) sendCommand(PanelEvents::PANEL_USERCONTROL_REFRESH);
    NewDeviceRequest<REQ_cmd_req_bt_running_state>(device->Mac, RUNNING_STATE::OVER)->Send();
}
