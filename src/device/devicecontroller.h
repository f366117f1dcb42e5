#pragma once

#include <QSet>
#include <functional>

#include "core/singleton.h"
#include "core/versionconfig.h"
#include "device/messages/control.h"
#include "device/messages/packages.h"

// What devices say of themselves: who they are, what they do, which software they have, and which faults.
class DeviceController : public TSingleton<DeviceController> {
public:
    void InitDeviceController();  // at each start of the LAN server; acts at the first
    void Dispose() override;

    void DisconnectedMe(const QString& mac);  // without a caller: drops the device's record in 30 s
    void Error(const QString& content, std::function<void()> callback);  // tells the operator

    // A device has logged in and needs no update. The application fills it.
    std::function<void(const QString& mac)> resumeWork = [](const QString&) {};

private:
    void OnConnectedConfirmed(const Model_cmd_resp_bt_connected_confirmed& model);
    void OnChangeConnectedDeviceState(const Model_cmd_resp_bt_running_state& model);
    void OnChangeConnectedDeviceGameType(const Model_cmd_resp_bt_change_gametype& model);
    Routine askForHelp(QString mac);
    // The device works on when there is no update, or when the update's file is damaged. A device that asks
    // again for the same package knows of the update already.
    void answer(const QString& mac, const VersionCtr::DeviceUpdate& update, bool asksAgain = false);
    Routine answerWhenChecked(QString mac, VersionCtr::DeviceUpdate update, bool asksAgain);
    void OnNeedUpdate(const Model_cmd_resp_bt_is_need_update& model);
    void OnUpdateAPKErrorCrc32(const Model_cmd_resp_bt_update_apk_errorcrc32& model);
    void OnReceiveOverUpdateAPK(const BluetoothIModelCmd& model);
    void OnReceiveSerialError(const Model_cmd_resp_bt_serial_error& model);
    void OnReceiveAPKOver(const BluetoothIModelCmd& model);
    void OnReceiveOhterInfo(const Model_cmd_resp_bt_sys_b_other_info& model);
    void OnReceiveBLog(const Model_cmd_resp_bt_sys_b_log& model);
    void OnReceiveBMotorError(const Model_cmd_resp_bt_motor_error& model);
    void OnReceiveBOTGPattern(const Model_cmd_resp_bt_notice_otg_pattern& model);

    bool mHadInit = false;
    QSet<QString> m_heard;    // devices whose first login was heard
    QSet<QString> m_callers;  // devices whose patient asks for help
};
