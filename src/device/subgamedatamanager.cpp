#include "device/subgamedatamanager.h"

#include "core/logger.h"

void SubGameDataManager::AddGameInfo(const Model_cmd_gameinfo_over& model) {
    mGameTrainingKindGameInfoDict.clear();
    if (model.totalnum == 0) return;
    for (const auto& item : model.itemList) {
        Logger::Log(format(u"GameType:{0},GameId:{1},GameName:{2}", item.type, item.gameid, item.gamename));
        mGameTrainingKindGameInfoDict[item.type].emplaceBack().set(item.type, item.gameid, item.gamename);
    }
}
