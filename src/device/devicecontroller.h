#pragma once

#include <QSet>

#include "core/singleton.h"
#include "net/resp.h"

// What devices say of themselves: who they are, what they do, which software they have, what ails them.
class DeviceController : public TSingleton<DeviceController> {
public:
    void InitDeviceController();  // at each start of the LAN server; acts at the first
    void Dispose() override;

private:
    void OnConnectedConfirmed(const Resp& message);
    void OnChangeConnectedDeviceState(const Resp& message);
    void OnChangeConnectedDeviceGameType(const Resp& message);
    void OnNeedUpdate(const Resp& message);
    void OnUpdateAPKErrorCrc32(const Resp& message);
    void OnReceiveOverUpdateAPK(const Resp& message);
    void OnReceiveSerialError(const Resp& message);
    void OnReceiveAPKOver(const Resp& message);
    void OnReceiveOhterInfo(const Resp& message);
    void OnReceiveBLog(const Resp& message);
    void OnReceiveBMotorError(const Resp& message);
    void OnReceiveBOTGPattern(const Resp& message);

    bool mHadInit = false;
    QSet<QString> m_heard;  // devices whose first login was heard
};
