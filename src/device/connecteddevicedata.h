#pragma once

#include <QDateTime>
#include <memory>

#include "device/devicestate.h"

// What the tablet knows of one device.

struct PlayerUnit;
struct SubGameSysBaseData;
struct SubGameSysTrainingBaseData;

struct DeviceSimpleData {
    QString Mac;
    QString Name;  // as the device reports it
};

// A device that the tablet remembers.
struct DeviceSelfNameData : DeviceSimpleData {
    QString SelfName;  // as the operator reads it
};

// A device that logged in since the application started. Its record stays when the connection ends.
struct ConnectedDeviceData : DeviceSimpleData, std::enable_shared_from_this<ConnectedDeviceData> {
    QString OTGPattern;  // its USB role: "host" or "peripheral"
    DEVICE_STATE State = DEVICE_STATE::DEFAULT;
    quint16 GameType = 0;  // what it runs, see GAME_TYPE_ENUM and TRAINING_GAME_ID
    quint16 GameId = 0;
    quint32 Pid = 0;                                    // the bound patient; 0: none
    std::shared_ptr<const SubGameSysBaseData> SysData;  // the live state reported last
    QString SysOtherInfo;                               // more on its state; in words: GetOtherNameInfo
    QDateTime SysOtherInfoDateTime;

    ConnectedDeviceData(const QString& mac, const QString& name, const QString& otgPattern);

    void SetOTGPattern(const QString& otgPattern);
    void SetState(DEVICE_STATE state);
    void SetGameTypeAndId(quint16 gameType, quint16 gameId);
    void SetCurGameTypeParam(quint16 gameType);  // with an empty live state
    void SetPid(quint32 pid);                    // 0 also ends what the device was doing for its patient
    void SetOrientation(std::shared_ptr<const SubGameSysBaseData> sysData);  // a live state arrived
    void SetOtherInfo(const QString& text);
    void Copy(const ConnectedDeviceData& other);  // what the device did before this login

    bool HadPlayerUnit() const { return Pid != 0; }
    bool SamePlayerUnit(quint32 pid) const { return HadPlayerUnit() && Pid == pid; }
    bool IsWorking() const;
    bool IsChecking() const;  // works at an examination
    QString GetOtherNameInfo() const;
    QString gameNameAndEye(quint32 gameType) const;  // "近视力检查 右眼"; without an eye the name alone
    QString gameNameAndEye() const { return gameNameAndEye(GameType); }

    // The training that the device reports, when the patient's record lags behind.
    const SubGameSysTrainingBaseData* trainingAheadOf(const PlayerUnit& player) const;

    bool ChangeOTGPattern();  // the operator taps for another USB role; true: switch now
    QString Tostring() const;

private:
    void setGameId(quint16 gameId);
    void followTraining() const;

    int mCurLeftClickTimes = 0;  // taps to go
    QDateTime mLastClickDateTime;
};
