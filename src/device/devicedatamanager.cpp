/*
 * Holds the tables of connected and paired devices, and announces changes to the connected ones
 * through Bluetooth_Event. A login adds a record, or replaces the old one and takes over its
 * content. A lost connection only marks the record and starts a 30-second timer, which removes it
 * unless the device logs in again first. Queries by patient search the same table through boundTo.
 * The paired list outlives the run: it is written to the settings after each change and read back
 * by Init.
 */
#include "device/devicedatamanager.h"

#include "core/events.h"
#include "device/bindings.h"
#include "device/messages/control.h"
#include "device/subgamedatamanager.h"
#include "patients/usermanager.h"

void DeviceDataManager::Init() {
    TSingleton::Init();
    InitPairedCache();
    mBluetoothConnectedDeviceDataDict.Clear();
    mConnectedUpdateProgressDict.Clear();
}

void DeviceDataManager::AddBluetoothConnectedData(const ConnectedDevice& data) {
    QString what = format(u"Name = {0} Mac = {1} OTGPattern = {2}", data->Name, data->Mac, data->OTGPattern);
    Logger::Log(u"添加已经连接的蓝牙设备信息===========>"_s + what);
    if (auto old = GetBluetoothConnectedData(data->Mac)) {
        data->Copy(*old);
        Logger::Log(u"当前连接信息已存在覆盖数据===========>"_s + what);
        Logger::Log(
            format(u"AddBluetoothConnectedData had mac:{0},doing BluetoothConnectedDeviceData.Copy."
                   u"new data:{1},old:{2}",
                   data->Mac, data->Tostring(), old->Tostring()));
    }
    // A timer left from a lost connection would remove the new record when its 30 seconds are
    // over.
    GlobalFunction::GTimer.DelTimeout(mBluetoothConnectedDisTimeoutDict.take(data->Mac));
    mBluetoothConnectedDeviceDataDict.Add(data->Mac, data);
    // A device that was renamed while it was away still tells its old name.
    DeviceSelfNameData known = mBluetoothPairedCacheDict[data->Mac];
    // Take a device remembered as A with the own name B: if it says A it keeps B, and if it says C
    // both names become C. At a first login nothing is remembered, so the reported name serves for
    // both.
    AddPairedDevice({{data->Mac, data->Name}, known.Name == data->Name ? known.SelfName : data->Name});
    Bluetooth_Event::sNotifier.DispatchCmd(Bluetooth_Event::BLUETOOTH_ONE_BLUETOOTH_CONNECTED, *data);
}

// The patient's binding stays in the settings, because SetPid isn't called. Listeners run when the
// record is gone already.
void DeviceDataManager::RemoveBluetoothConnectedData(const QString& mac) {
    Logger::Log(u"mBluetoothConnectedDeviceDataDict remove mac:"_s + mac);
    mBluetoothConnectedDeviceDataDict.Remove(mac);
    Bluetooth_Event::sNotifier.DispatchCmd(Bluetooth_Event::BLUETOOTH_ONE_BLUETOOTH_DISCONNECTED, mac);
}

void DeviceDataManager::RemoveBluetoothConnectedDataWhile(const QString& mac) {
    auto device = GetBluetoothConnectedData(mac);
    // A second report of the same loss doesn't extend the 30 seconds.
    if (!device || mBluetoothConnectedDisTimeoutDict.contains(mac)) return;
    Logger::Log(u"蓝牙连接断开延迟清除设备===============================>"_s + mac);
    mBluetoothConnectedDisTimeoutDict[mac] = GlobalFunction::GTimer.SetTimeout(
        [this, mac](auto) { RemoveDisConnectedDeviceWithTimeout(mac); }, 30);
    device->SetState(DEVICE_STATE::DISCONNECTED_WHILE);
    Bluetooth_Event::sNotifier.DispatchCmd(Bluetooth_Event::BLUETOOTH_ONE_BLUETOOTH_DISCONNECTED_WHILE, mac);
}

void DeviceDataManager::RemoveDisConnectedDeviceWithTimeout(const QString& mac) {
    // If the entry stayed, the next loss of this device would count as already timed, and its
    // record would not be removed.
    mBluetoothConnectedDisTimeoutDict.remove(mac);
    RemoveBluetoothConnectedData(mac);
}

void DeviceDataManager::ChangeConnectedDeviceState(const QString& mac, DEVICE_STATE state) {
    auto device = GetBluetoothConnectedData(mac);
    Logger::LogWarning(format(u"设备状态 ChangeConnectedDeviceState ====state={0}===connectedDeviceData=>{1}",
                              nameOf(state), device ? device->Tostring() : QString()));
    if (!device) return;
    device->SetState(state);
    Bluetooth_Event::sNotifier.DispatchCmd(Bluetooth_Event::BLUETOOTH_CONNECTED_DEVICE_PARAMS, *device);
}

void DeviceDataManager::ChangeConnectedDeviceGameType(const QString& mac, quint16 gameType, quint16 gameId) {
    auto device = GetBluetoothConnectedData(mac);
    if (!device)
        return Logger::LogError(
            format(u"ChangeConnectedDeviceGameType Error mac:{0},gameType:{1}", mac, gameType));
    device->SetGameTypeAndId(gameType, gameId);
    Bluetooth_Event::sNotifier.DispatchCmd(Bluetooth_Event::BLUETOOTH_CONNECTED_DEVICE_PARAMS, *device);
}

void DeviceDataManager::DispatachReceiveOtherInfo(const Model_cmd_resp_bt_sys_b_other_info& model) {
    if (auto device = GetBluetoothConnectedData(model.Mac))
        device->SetOtherInfo(model.OtherInfo);
    else
        Logger::LogError(u"DispatachReceiveOtherInfo Error mac:"_s + model.Mac);
    // Sent even when the device has no record, unlike the events for state and game.
    Bluetooth_Event::sNotifier.DispatchCmd(Bluetooth_Event::BLUETOOTH_RECEIVE_B_OTHER_INFO, model);
}

// False without a record; then no binding is stored either, since SetPid does that.
bool DeviceDataManager::UpdateConnectedDeviceDataPid(const QString& mac, quint32 pid) {
    auto device = GetBluetoothConnectedData(mac);
    if (device) device->SetPid(pid);
    return device != nullptr;
}

void DeviceDataManager::unbind(const QString& mac) {
    auto device = GetBluetoothConnectedData(mac);
    if (!device) return;
    // Has to come before SetPid(0), which clears the Pid that finds the patient.
    if (PlayerUnit* player = UserManager::GetPlayerUnit(device->Pid)) player->SetMac({});
    device->SetPid(0);
    games().SetCurTrainingUseBTParam(mac, nullptr);  // else the next patient would seem to run with them
    sendCommand(PanelEvents::PANEL_USERCONTROL_REFRESH);
}

bool DeviceDataManager::servesAnother(const QString& mac, quint32 pid) const {
    auto device = GetBluetoothConnectedData(mac);
    return device && device->HadPlayerUnit() && device->Pid != pid;
}

// A device that lost its connection keeps its record until the timer ends, and until then still
// counts as connected here.
QString DeviceDataManager::EvaluateMacWord(const QString& mac) const {
    return GetBluetoothConnectedData(mac) ? u"已连接"_s : u"已断开"_s;
}

// Pid 0 finds nothing, as SamePlayerUnit rejects unbound devices. The pointer is borrowed from the
// table: don't keep it over a frame, because a timeout or a new login may drop the record.
const ConnectedDeviceData* DeviceDataManager::boundTo(quint32 pid) const {
    for (auto& [mac, device] : mBluetoothConnectedDeviceDataDict)
        if (device->SamePlayerUnit(pid)) return device.get();
    return nullptr;
}

QString DeviceDataManager::BoundBluetoothDeviceMac(quint32 pid) const {
    auto* device = boundTo(pid);
    return device ? device->Mac : QString();
}

DEVICE_STATE DeviceDataManager::BoundBluetoothDeviceState(quint32 pid) const {
    auto* device = boundTo(pid);
    return device ? device->State : DEVICE_STATE::DEFAULT;
}

bool DeviceDataManager::BluetoothDeviceIsWorking(quint32 pid) const {
    auto* device = boundTo(pid);
    return device && device->IsWorking();
}

bool DeviceDataManager::BluetoothDeviceIsChecking(quint32 pid) const {
    auto* device = boundTo(pid);
    return device && device->IsChecking();
}

Routine DeviceDataManager::untilBack(quint32 pid) const {
    while (isAwaited(pid)) co_await nextFrame();
}

// The own name comes first, then the name the connected device reported, then the mac. A name of
// blanks counts as missing.
QString DeviceDataManager::GetBluetoothDeviceName(const QString& mac) const {
    QString name = mBluetoothPairedCacheDict[mac].SelfName;
    auto device = GetBluetoothConnectedData(mac);
    if (name.trimmed().isEmpty() && device) name = device->Name;
    return name.trimmed().isEmpty() ? mac : name;
}

void DeviceDataManager::AddPairedDevice(const DeviceSelfNameData& data) {
    mBluetoothPairedCacheDict.Add(data.Mac, data);
    SetPairedCache();
}

void DeviceDataManager::DelPairedDevice(const QString& mac) {
    if (!mBluetoothPairedCacheDict.ContainsKey(mac)) return;
    mBluetoothPairedCacheDict.Remove(mac);
    SetPairedCache();
}

// Name is left alone, so that the next login can tell a device that still has its old name from
// one with a new name.
void DeviceDataManager::ChangePairedDeviceSelfName(const QString& mac, const QString& selfName) {
    DeviceSelfNameData data;
    if (!mBluetoothPairedCacheDict.TryGetValue(mac, data)) return;
    data.SelfName = selfName;
    AddPairedDevice(data);
}

void DeviceDataManager::ChangePairedBluetoothName(const QString& mac, const QString& name) {
    DeviceSelfNameData data;
    if (!mBluetoothPairedCacheDict.TryGetValue(mac, data)) return;
    data.Name = name;
    AddPairedDevice(data);
}

// The setting has "mac,name,self name;" for each device. Only the marks that divide it are encoded.
static QString encoded(QString text) {
    // The percent sign goes first, or the codes of the other marks would be encoded again: "50%,x"
    // becomes "50%25%2Cx", not "50%25%252Cx".
    return text.replace(u'%', u"%25"_s).replace(u',', u"%2C"_s).replace(u';', u"%3B"_s);
}

static QString decoded(QString text) {
    // The percent sign goes last here: a stored "%252C" must come back as the text "%2C", not as a
    // comma.
    return text.replace(u"%3B"_s, u";"_s).replace(u"%2C"_s, u","_s).replace(u"%25"_s, u"%"_s);
}

void DeviceDataManager::InitPairedCache() {
    mBluetoothPairedCacheDict.Clear();
    for (const QString& item : QString(CacheUtil::PairedCache).split(u';')) {
        QStringList parts = item.split(u',');
        // Skips the empty piece after the last semicolon, and incomplete entries, which the next
        // SetPairedCache then leaves out of the setting.
        if (parts.size() < 3) continue;
        QString mac = decoded(parts[0]);
        mBluetoothPairedCacheDict.Add(mac, {{mac, decoded(parts[1])}, decoded(parts[2])});
    }
}

void DeviceDataManager::SetPairedCache() const {
    QString cache;
    for (auto& [mac, device] : mBluetoothPairedCacheDict)
        cache += format(u"{0},{1},{2};", encoded(mac), encoded(device.Name), encoded(device.SelfName));
    CacheUtil::PairedCache = cache;
}

void DeviceDataManager::SetUpdateProgress(const QString& mac, qint64 cur, qint64 total) {
    // 50 of 200 gives 0.25; a total of zero or less gives 0 and avoids the division.
    mConnectedUpdateProgressDict.Add(mac,
                                     total > 0 ? static_cast<float>(cur) / static_cast<float>(total) : 0);
}
