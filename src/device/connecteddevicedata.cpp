/*
 * Keeps the record of one device: its state, its patient, its game and the live state it reported
 * last. Binding a patient and SetGameTypeAndId also write the tablet's settings through CacheUtil,
 * so both can be read back after the record is gone. Live states enter by SetOrientation, which
 * may carry the training time over to the patient's record. When a device logs in again, Copy
 * moves the old record's content into the new one.
 */
#include "device/connecteddevicedata.h"

#include "core/androidproxy.h"
#include "core/gametool.h"
#include "core/logger.h"
#include "device/bindings.h"
#include "device/devicereports.h"
#include "device/records/livestates.h"
#include "patients/gametypes.h"
#include "patients/lenses.h"
#include "patients/usermanager.h"
#include "platform/clock.h"

ConnectedDeviceData::ConnectedDeviceData(const QString& mac, const QString& name, const QString& otgPattern)
    : DeviceSimpleData{mac, name}, SysOtherInfoDateTime(Clock::now()) {
    SetOTGPattern(otgPattern);
    SetState(DEVICE_STATE::CONNECTED);
    Logger::LogWarning(u"设备状态=======BluetoothConnectedDeviceData 创建==========>"_s + nameOf(State));
}

void ConnectedDeviceData::SetOTGPattern(const QString& otgPattern) {
    Logger::Log(format(u"BluetoothData SetOTGPattern old:{0},new:{1}", OTGPattern, otgPattern));
    OTGPattern = otgPattern;
}

void ConnectedDeviceData::SetState(DEVICE_STATE state) {
    Logger::Log(format(u"BluetoothData SetState old:{0},new:{1}", nameOf(State), nameOf(state)));
    State = state;
}

void ConnectedDeviceData::setGameId(quint16 gameId) {
    Logger::Log(format(u"Set DeviceData GameId old:{0},new:{1}", GameId, gameId));
    GameId = gameId;
}

void ConnectedDeviceData::SetGameTypeAndId(quint16 gameType, quint16 gameId) {
    Logger::Log(format(u"SetGameID gameType:{0},gameId:{1}", gameType, gameId));
    GameType = gameType;
    setGameId(gameId);
    CacheUtil::SaveMacAndGameType(Mac, gameType);
}

// Sets the game in memory only; the stored last game is left alone, unlike in SetGameTypeAndId.
// Readers of SysData get an empty object instead of null.
void ConnectedDeviceData::SetCurGameTypeParam(quint16 gameType) {
    GameType = gameType;
    auto empty = std::make_shared<SubGameSysBaseData>();
    empty->GameType = gameType;
    SysData = std::move(empty);
}

void ConnectedDeviceData::SetPid(quint32 pid) {
    // An unchanged patient stops here, so SetPid(0) on a device without a patient resets neither
    // its state nor its game. Copy counts on this.
    if (pid == Pid) return;
    Logger::Log(format(u"BluetoothData SetPid old:{0},new:{1}", Pid, pid));
    if (pid != 0) {
        CacheUtil::SaveMacAndPid(Mac, pid);
    } else {
        CacheUtil::DelMacAndPid(Mac);
        Logger::Log(u"SetPid rest ConnectedData"_s);
        SetState(DEVICE_STATE::PARAMING);
        // Set directly, not through SetGameTypeAndId, so the game type stored for this device
        // stays as it was.
        GameType = 0;
        setGameId(0);
        SysData = nullptr;
        SetOtherInfo({});
    }
    Pid = pid;
}

void ConnectedDeviceData::SetOrientation(std::shared_ptr<const SubGameSysBaseData> sysData) {
    SysData = std::move(sysData);
    // A late live state is kept in SysData, but doesn't turn a finished game back into a running
    // one.
    if (State == DEVICE_STATE::GAME_RESULT)
        return Logger::Log(u"SetOrientation because State==3,sou not set SetState(2)"_s);
    // State is still the one from before this report, so the patient's record follows only when
    // the device was playing already.
    followTraining();
    SetState(DEVICE_STATE::GAME_PLAYING);
}

const SubGameSysTrainingBaseData* ConnectedDeviceData::trainingAheadOf(const PlayerUnit& player) const {
    constexpr int tolerance = 3;  // seconds
    auto* training = dynamic_cast<const SubGameSysTrainingBaseData*>(SysData.get());
    if (!training || training->GameEnum == 0 || GameType == 0 || reports().formerPatient(Mac)) return nullptr;
    // With the same training, a record at 100 s lags behind a device at 104 s, but not at 103 s:
    // 100 + 3 < 103 is false. No current training, or one of another type, counts as behind
    // whatever the times.
    bool isAhead = !player.CurTrain || player.CurTrain->TrainType != training->GameEnum ||
                   player.GetCurTrainedTime() + tolerance < training->CostTime;
    return isAhead ? training : nullptr;
}

void ConnectedDeviceData::followTraining() const {
    PlayerUnit* player = UserManager::GetPlayerUnit(Pid);
    if (!player || State != DEVICE_STATE::GAME_PLAYING || IsChecking()) return;
    auto* training = trainingAheadOf(*player);
    if (training && training->CostTime != 0)
        player->ReSetTrainState(DayState::Running, training->GameEnum, training->CostTime);
}

void ConnectedDeviceData::Copy(const ConnectedDeviceData& other) {
    SetGameTypeAndId(other.GameType, other.GameId);
    Logger::LogWarning(u"设备状态=======BluetoothConnectedDeviceData Copy==========>"_s +
                       nameOf(other.State));
    SetState(other.State);
    // The new record has no patient yet. Pid 0 therefore returns early and spares the state and
    // game just copied; another pid must be set before SetOrientation, which looks the patient up
    // by it.
    SetPid(other.Pid);
    SetOrientation(other.SysData);
    SysOtherInfo = other.SysOtherInfo;
}

void ConnectedDeviceData::SetOtherInfo(const QString& text) {
    SysOtherInfo = text;
    SysOtherInfoDateTime = Clock::now();
}

bool ConnectedDeviceData::IsWorking() const {
    return State == DEVICE_STATE::GAME_PLAYING || State == DEVICE_STATE::GAME_PAUSE ||
           State == DEVICE_STATE::GAME_CHECKING || State == DEVICE_STATE::GAME_CHECK_ONE_FINISH;
}

bool ConnectedDeviceData::IsChecking() const {
    return IsWorking() && GameType >= GAME_TYPE_ENUM::ADJUST_CHECK_PRE &&
           GameType <= GAME_TYPE_ENUM::RDSCHECK;
}

// "1:2": converging or diverging, and the point that is looked for.
static QString fusionInfo(const QStringList& parts) {
    static const QStringList points = {{}, u" 模糊"_s, u" 破裂"_s, u" 恢复"_s};
    if (parts.size() < 2) return {};
    bool isNumber = false;
    int converges = parts[0].toInt(&isNumber);
    QString direction = !isNumber ? QString() : converges ? u"集合"_s : u"散开"_s;
    // "1:2" gives "集合 破裂" and "0:3" gives "散开 恢复". A first part that is no number leaves the
    // direction out, and a point outside 1 to 3 adds nothing.
    return direction + points.value(parts[1].toInt());
}

QString ConnectedDeviceData::GetOtherNameInfo() const {
    static const QString right = u"右眼"_s, left = u"左眼"_s, both = u"双眼"_s;
    bool isNumber = false;
    int eye = SysOtherInfo.toInt(&isNumber);
    switch (GameType) {
        case GAME_TYPE_ENUM::NEAR_VISION_CHECK:
        case GAME_TYPE_ENUM::NRA_CHECK:
        case GAME_TYPE_ENUM::PRA_CHECK:
            if (isNumber) return eye == 0 ? right : eye == 1 ? left : both;
            break;
        // These two count the eyes the other way round: 0 is left and 1 is right. Any other number
        // means both.
        case GAME_TYPE_ENUM::ADJUST_CHECK:
        case GAME_TYPE_ENUM::AMP_CHECK:
            if (isNumber) return eye == 0 ? left : eye == 1 ? right : both;
            break;
        case GAME_TYPE_ENUM::BLEND_CHECK: return fusionInfo(SysOtherInfo.split(u':'));
    }
    return {};
}

QString ConnectedDeviceData::gameNameAndEye(quint32 gameType) const {
    QString name = SubGameConfig::GetGameTypeName(gameType), eye = GetOtherNameInfo();
    return eye.trimmed().isEmpty() ? name : name + u' ' + eye;
}

bool ConnectedDeviceData::ChangeOTGPattern() {
    constexpr int taps = 5, pause = 2;
    bool isFirst = GameTool::IsOverTm(mLastClickDateTime, pause);
    // The first tap of a row leaves 4 to go, the next three leave 3, 2 and 1, and the fifth
    // reaches 0 and returns true. The toast shows at 2 and 1.
    mCurLeftClickTimes = isFirst ? taps - 1 : mCurLeftClickTimes - 1;
    mLastClickDateTime = Clock::now();
    if (mCurLeftClickTimes <= 0) {
        mCurLeftClickTimes = taps;
        return true;
    }
    if (mCurLeftClickTimes <= 2)
        AndroidCommonProxy::Instance().Toast(format(u"还有{0}切换设备端OTG模式", mCurLeftClickTimes));
    return false;
}

QString ConnectedDeviceData::Tostring() const {
    return format(
        u"Name:{0},Mac:{1},Pid:{2},State:{3},GameType:{4},SysOtherInfo:{5},SysOtherInfoDateTime:{6}", Name,
        Mac, Pid, nameOf(State), GameType, SysOtherInfo, SysOtherInfoDateTime.toString(Qt::ISODate));
}
