#pragma once

#include <QHash>

#include "core/singleton.h"
#include "device/records/trainingparams.h"
#include "net/messages/account.h"

struct Model_cmd_resp_bt_sys_cur_param;

// What the training devices play.
class SubGameDataManager : public VQSingleton<SubGameDataManager> {
public:
    void AddGameInfo(const Model_cmd_gameinfo_over& model);  // in place of all games known before
    QList<SubGameTrainingKindGameInfoData> GetGameInfo(quint32 kind) const {
        return mGameTrainingKindGameInfoDict.value(kind);
    }

    QString CurOpenTrainViewMac;  // the device whose live view is open; empty: none

    // What a device runs with, as it reported last; nullptr: nothing is known, or it was forgotten.
    using CurParam = std::shared_ptr<const Model_cmd_resp_bt_sys_cur_param>;
    void SetCurTrainingUseBTParam(const QString& mac, const CurParam& model) {
        mCurTrainingUseBTParamDict.insert(mac, model);
    }
    CurParam GetCurTrainingUseBTParam(const QString& mac) const {
        return mCurTrainingUseBTParamDict.value(mac);
    }

private:
    QHash<quint32, QList<SubGameTrainingKindGameInfoData>> mGameTrainingKindGameInfoDict;  // by kind
    QHash<QString, CurParam> mCurTrainingUseBTParamDict;                                   // by mac
};
