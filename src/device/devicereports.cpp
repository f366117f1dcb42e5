/*
 * Works out what each device is doing from its reports and the tablet's own orders, and tells new
 * results from repeated ones. States, parameters and pictures move a device's entry in m_told
 * between Nothing, Work and Result. A new order or a login that isn't a repetition drops the
 * entry, while m_worksFor and the last signs outlive it. noteResult also marks a sign as being
 * stored, until noteStored takes it out.
 */
#include "device/devicereports.h"

#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/messages/trainings.h"
#include "device/subgamedatamanager.h"

void DeviceReports::noteLogin(const QString& mac, bool isRepeated) {
    if (m_idle.contains(mac)) m_worksFor.insert(mac, 0);  // what it does now began elsewhere
    if (!isRepeated) forget(mac);
}

void DeviceReports::noteState(const Model_cmd_resp_bt_running_state& report) {
    using enum DEVICE_STATE;
    Doing& doing = m_told[report.Mac].doing;
    // Only PARAMING puts the device back below, so m_idle holds just those whose latest word it
    // was.
    m_idle.remove(report.Mac);
    switch (static_cast<DEVICE_STATE>(report.State)) {
        case GAME_PLAYING:
        case GAME_PAUSE:
        case GAME_CHECKING:
        case GAME_CHOISE: doing = Work; break;
        case GAME_RESULT: doing = Result; break;
        case PARAMING: m_idle.insert(report.Mac); [[fallthrough]];
        default: doing = Nothing;
    }
}

void DeviceReports::noteWork(const Model_cmd_resp_bt_sys_cur_param& report) {
    m_idle.remove(report.Mac);
    // A report without parameters names nobody, which counts as patient 0.
    m_worksFor.insert(report.Mac, report.GameParam ? report.GameParam->PeopleId : 0);
    Doing& doing = m_told[report.Mac].doing;
    // New parameters lift a Result, or notePicture would go on refusing the pictures of the new
    // item. Work stays as it is.
    if (doing == Result) doing = Nothing;
}

// Until it gets something new, a device may go on showing a game whose result it has told.
bool DeviceReports::notePicture(const Model_cmd_resp_bt_e_orientation& report) {
    Told& told = m_told[report.Mac];
    // After a login the Result is forgotten, so the sign of the running item must tell that a
    // picture is an old one.
    if (told.doing == Result || hasResultOf(report)) return false;
    told = {Work, {report.GameType, report.GameID}};
    return true;
}

bool DeviceReports::hasResultOf(const Model_cmd_resp_bt_e_orientation& picture) const {
    auto running = games().GetCurTrainingUseBTParam(picture.Mac);
    if (!running || running->GameType != picture.GameType) return false;
    const QString& sign = running->GameParam->RandOnlyOneSign;
    // A device without results yields an empty string here, which an empty sign would match; hence
    // the test for it.
    return !sign.isEmpty() && (sign == mLastRandOnlyOneTrainSignDict.value(picture.Mac) ||
                               sign == mLastRandOnlyOneCheckSignDict.value(picture.Mac));
}

void DeviceReports::noteOrder(const QString& mac) {
    forget(mac);
    m_worksFor.insert(mac, 0);  // its link may break before it names this patient
}

void DeviceReports::noteEnd(const QString& mac) { m_told[mac].doing = Result; }

// The device may have told an older result again while it runs the next item, which must not begin anew.
void DeviceReports::noteItemEnd(const QString& mac) {
    auto running = games().GetCurTrainingUseBTParam(mac);
    const QString sign = running ? running->GameParam->RandOnlyOneSign : QString();
    // If the last result has sign s1 and the tablet already runs s2, the device is left at work.
    // With no running item or no sign there is nothing to tell them apart by, and the item counts
    // as ended.
    if (sign.isEmpty() || sign == mLastRandOnlyOneTrainSignDict.value(mac)) m_told[mac].doing = Result;
}

quint32 DeviceReports::formerPatient(const QString& mac) const {
    const quint32 named = worksFor(mac);
    auto device = devices().GetBluetoothConnectedData(mac);
    // If the device named patient 7 and its record now has 9, the answer is 7; if both are 7, or
    // there is no record, it is 0.
    return device && device->Pid != named ? named : 0;
}

bool DeviceReports::noteResult(Kind kind, const QString& mac, const QString& sign) {
    // Each kind keeps its own last sign, so a check result that comes between two tellings of a
    // training result doesn't make the second one look new.
    auto& last = kind == Training ? mLastRandOnlyOneTrainSignDict : mLastRandOnlyOneCheckSignDict;
    if (last.contains(mac) && last[mac] == sign) return false;
    last.insert(mac, sign);
    m_storing.insert(sign);
    return true;
}

bool DeviceReports::isStoringResult(const QString& mac) const {
    return m_storing.contains(mLastRandOnlyOneTrainSignDict.value(mac)) ||
           m_storing.contains(mLastRandOnlyOneCheckSignDict.value(mac));
}
