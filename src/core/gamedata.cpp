/*
 * Sets the parameters at the start and keeps four of them in step with PlayerPrefsTool. Init()
 * copies those four from its cache, so the cache must be filled before; the setters write both
 * places. A value assigned straight to one of these fields misses the cache and is lost at the
 * next Init().
 */
#include "core/gamedata.h"

#include "core/playerprefs.h"

void GameDataManager::Init() {
    CurTrainingTimeParameter = 300;
    CurTrainingTimeParameterIndex = CurRealTrainingTime = CurVisionCardSizeParameter = 0;
    CurJawSupportParameter = PlayerPrefsTool::Cache_CurJawSupportParameter;
    CurPDParameter = PlayerPrefsTool::Cache_CurPDParameter;
    CurGrassLeftParameter = PlayerPrefsTool::Cache_CurGrassLeftParameter;
    CurGrassRightParameter = PlayerPrefsTool::Cache_CurGrassRightParameter;
    CurCorrectNumber = CurMistakeNumber = GrassChangeTimes = 0;
}

void GameDataManager::SetCurJawSupportParameter(int index) {
    PlayerPrefsTool::Cache_CurJawSupportParameter = CurJawSupportParameter = index;
}

void GameDataManager::SetCurPDParameter(int index) {
    PlayerPrefsTool::Cache_CurPDParameter = CurPDParameter = index;
}

void GameDataManager::SetCurGrassLeftParameter(int index) {
    PlayerPrefsTool::Cache_CurGrassLeftParameter = CurGrassLeftParameter = index;
}

void GameDataManager::SetCurGrassRightParameter(int index) {
    PlayerPrefsTool::Cache_CurGrassRightParameter = CurGrassRightParameter = index;
}
