#pragma once

#include <QHash>

#include "core/singleton.h"
#include "device/records/trainingparams.h"
#include "net/messages/account.h"

// What the devices play, and how far each patient's day has ended.

struct Model_cmd_resp_bt_sys_cur_param;

// How far the end of a patient's training day has come. Each end that the server hears costs a session.
enum class DayEnd {
    None,
    AwaitsResult,  // the operator has ended it, and the device still tells what was trained
    Requested,
    Answered,  // by the server
};

// What the training devices play.
class SubGameDataManager : public VQSingleton<SubGameDataManager> {
public:
    void AddGameInfo(const Model_cmd_gameinfo_over& model);  // in place of all games known before
    QList<SubGameTrainingKindGameInfoData> GetGameInfo(quint32 kind) const {
        return mGameTrainingKindGameInfoDict.value(kind);
    }

    QString CurOpenTrainViewMac;  // the device whose live view is open; empty: none
    void SetCurOpenTrainViewMac(const QString& mac) { CurOpenTrainViewMac = mac; }
    bool isFollowed(const QString& mac) const;     // in its live view, and no report lies over that
    void closeLiveView(const QString& mac) const;  // unless it shows another device
    void closeLivePopups() const;                  // the settings over it

    DayEnd dayEnd(quint32 pid) const { return m_dayEnds.value(pid); }
    void setDayEnd(quint32 pid, DayEnd end) { m_dayEnds.insert(pid, end); }

    // What a device runs with, as it reported last; nullptr: nothing is known of its present patient.
    using CurParam = std::shared_ptr<const Model_cmd_resp_bt_sys_cur_param>;
    void SetCurTrainingUseBTParam(const QString& mac, const CurParam& model) {
        mCurTrainingUseBTParamDict.insert(mac, model);
    }
    CurParam GetCurTrainingUseBTParam(const QString& mac) const;

private:
    QHash<quint32, QList<SubGameTrainingKindGameInfoData>> mGameTrainingKindGameInfoDict;  // by kind
    QHash<QString, CurParam> mCurTrainingUseBTParamDict;                                   // by mac
    QHash<quint32, DayEnd> m_dayEnds;
};

inline SubGameDataManager& games() { return SubGameDataManager::Instance(); }
