#pragma once

#include <QHash>

#include "core/singleton.h"
#include "net/messages/account.h"

// One game of a training kind, as devices are told of it.
RECORD(SubGameTrainingKindGameInfoData, Record, (Int32, GameType, GameId), (String32, GameName));

// What the training devices play.
class SubGameDataManager : public VQSingleton<SubGameDataManager> {
public:
    void AddGameInfo(const Model_cmd_gameinfo_over& model);  // in place of all games known before
    QList<SubGameTrainingKindGameInfoData> GetGameInfo(quint32 kind) const {
        return mGameTrainingKindGameInfoDict.value(kind);
    }

private:
    QHash<quint32, QList<SubGameTrainingKindGameInfoData>> mGameTrainingKindGameInfoDict;  // by kind
};
