#pragma once

#include "core/singleton.h"
#include "device/messages/packages.h"
#include "platform/routine.h"

// The log that a device hands over when it is asked for it, and that goes on to the log server.
class DeviceLog : public VQSingleton<DeviceLog> {
public:
    static QString path(const QString& mac);  // where it is kept on the tablet
    static void showReceiving();              // tells the operator that one comes in

    void OnBtSysSendBLogState(const Model_cmd_resp_bt_send_b_log_state& model);

private:
    Routine upload(QString mac);
};
