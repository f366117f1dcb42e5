#pragma once

#include "core/containers.h"
#include "core/names.h"
#include "core/notifier.h"
#include "core/singleton.h"
#include "core/timer.h"
#include "device/connecteddevicedata.h"

// All devices that the tablet knows, and their events.

struct Model_cmd_resp_bt_sys_b_other_info;

struct Bluetooth_Event {
    static inline Notifier& sNotifier = *new Notifier;

    OWN_NAMES(BLUETOOTH_CONNECTEDME,                       // a device logged in
              BLUETOOTH_ONE_BLUETOOTH_CONNECTED,           // its ConnectedDeviceData
              BLUETOOTH_ONE_BLUETOOTH_DISCONNECTED,        // the mac of a removed record, a const QString
              BLUETOOTH_ONE_BLUETOOTH_DISCONNECTED_WHILE,  // the mac of one that is to be removed
              BLUETOOTH_CONNECTED_DEVICE_PARAMS,           // a ConnectedDeviceData with another state or game
              BLUETOOTH_RECEIVE_B_OTHER_INFO)              // const Model_cmd_resp_bt_sys_b_other_info
    OWN_NAMES(BLUETOOTH_SCANEDDEVICE, BLUETOOTH_SCANEDOVER,
              BLUETOOTH_RECEIVEDMSG)  // of a radio link, unused
};

// The training devices: those that the tablet remembers, and those that logged in since it started. Main
// thread only.
class DeviceDataManager : public TSingleton<DeviceDataManager> {
public:
    using ConnectedDevice = std::shared_ptr<ConnectedDeviceData>;

    void Init() override;

    // The devices that logged in. A later login replaces the record.
    const XDictionary<QString, ConnectedDevice>& BluetoothConnectedDeviceDataDict() const {
        return mBluetoothConnectedDeviceDataDict;
    }
    ConnectedDevice GetBluetoothConnectedData(const QString& mac) const {
        return mBluetoothConnectedDeviceDataDict[mac];
    }
    void AddBluetoothConnectedData(const ConnectedDevice& data);
    void RemoveBluetoothConnectedData(const QString& mac);
    void RemoveBluetoothConnectedDataWhile(const QString& mac);  // in 30 s, unless it logs in again
    void ChangeConnectedDeviceState(const QString& mac, DEVICE_STATE state);
    void ChangeConnectedDeviceGameType(const QString& mac, quint16 gameType, quint16 gameId);
    void DispatachReceiveOtherInfo(const Model_cmd_resp_bt_sys_b_other_info& model);
    bool UpdateConnectedDeviceDataPid(const QString& mac, quint32 pid);  // false: no such device
    QString EvaluateMacWord(const QString& mac) const;                   // is it connected? For the operator
    void unbind(const QString& mac);  // device and patient part, and the control board shows it
    bool servesAnother(const QString& mac, quint32 pid) const;

    // The device that a patient is bound to
    QString BoundBluetoothDeviceMac(quint32 pid) const;         // empty: none
    DEVICE_STATE BoundBluetoothDeviceState(quint32 pid) const;  // DEFAULT: none
    bool BluetoothDeviceIsWorking(quint32 pid) const;
    bool BluetoothDeviceIsChecking(quint32 pid) const;

    // Is the patient at work while his device is away, or not back yet after a restart of the tablet?
    // Settings for the patient wait meanwhile. The engine provides this function.
    std::function<bool(quint32 pid)> isAwaited = [](quint32) { return false; };
    Routine untilBack(quint32 pid) const;

    // The devices that the tablet remembers
    const XDictionary<QString, DeviceSelfNameData>& PairedCahceDict() const {
        return mBluetoothPairedCacheDict;
    }
    bool HadPairedData() const { return mBluetoothPairedCacheDict.Count() > 0; }
    QString GetBluetoothDeviceName(const QString& mac) const;  // as the operator reads it
    void AddPairedDevice(const DeviceSelfNameData& data);
    void DelPairedDevice(const QString& mac);
    void ChangePairedDeviceSelfName(const QString& mac, const QString& selfName);
    void ChangePairedBluetoothName(const QString& mac, const QString& name);

    // How much of its package a device has: 0 to 1
    void SetUpdateProgress(const QString& mac, qint64 cur, qint64 total);
    float GetUpdateProgress(const QString& mac) const { return mConnectedUpdateProgressDict[mac]; }

private:
    const ConnectedDeviceData* boundTo(quint32 pid) const;
    void RemoveDisConnectedDeviceWithTimeout(const QString& mac);
    void InitPairedCache();
    void SetPairedCache() const;

    XDictionary<QString, DeviceSelfNameData> mBluetoothPairedCacheDict;
    XDictionary<QString, ConnectedDevice> mBluetoothConnectedDeviceDataDict;
    QHash<QString, std::shared_ptr<TimeoutInfo>> mBluetoothConnectedDisTimeoutDict;
    XDictionary<QString, float> mConnectedUpdateProgressDict;
};

inline DeviceDataManager& devices() { return DeviceDataManager::Instance(); }
