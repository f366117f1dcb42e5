#pragma once

#include <QSet>

#include "core/singleton.h"
#include "device/messages/packages.h"
#include "platform/routine.h"

// The log that a device hands over when it is asked for it, and that goes on to the log server.
class DeviceLog : public VQSingleton<DeviceLog> {
public:
    enum State { Begins, Ended };

    static QString path(const QString& mac);  // where it is kept on the tablet

    void showReceiving(const QString& mac);  // tells the operator that a log comes in
    void cutOff(const QString& mac);         // the device's connection has ended
    void OnBtSysSendBLogState(const Model_cmd_resp_bt_send_b_log_state& model);

private:
    Routine upload(QString mac);

    QSet<QString> m_senders;  // devices whose log the operator waits for
};

// What the operator sees of an upload, also of the tablet's own log.
void showLogUpload(float atMostSeconds);
void tellOfLogUpload(bool isSucc);
