/*
 * Holds the known games by training kind and the last reported parameters by device, and works out
 * which live panels a device's news may close. The close methods only send panel commands; they
 * leave CurOpenTrainViewMac as it is.
 */
#include "device/subgamedatamanager.h"

#include "core/events.h"
#include "core/logger.h"
#include "core/ui/panelmanager.h"
#include "device/devicedatamanager.h"
#include "device/messages/trainings.h"

void SubGameDataManager::AddGameInfo(const Model_cmd_gameinfo_over& model) {
    mGameTrainingKindGameInfoDict.clear();
    if (model.totalnum == 0) return;
    for (const auto& item : model.itemList) {
        Logger::Log(format(u"GameType:{0},GameId:{1},GameName:{2}", item.type, item.gameid, item.gamename));
        mGameTrainingKindGameInfoDict[item.type].emplaceBack().set(item.type, item.gameid, item.gamename);
    }
}

bool SubGameDataManager::isFollowed(const QString& mac) const {
    return CurOpenTrainViewMac == mac && !UIPanelManager::isCovered(UI_PANEL_NAME::PANEL_TRAINING_VIEW);
}

void SubGameDataManager::closeLiveView(const QString& mac) const {
    // With no mac recorded, the commands go out for any device; only a view that belongs to
    // another device is spared.
    if (!CurOpenTrainViewMac.isEmpty() && CurOpenTrainViewMac != mac) return;
    sendCommand(PanelEvents::PANEL_GAMEITEM_CLOSE);
    sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
}

void SubGameDataManager::closeLivePopups() const {
    for (auto command : {PanelEvents::PANEL_PJSETTING_CLOSE, PanelEvents::PANEL_SOUNDSETTING_CLOSE,
                         PanelEvents::PANEL_GAMEITEM_CLOSE})
        sendCommand(command);
}

auto SubGameDataManager::GetCurTrainingUseBTParam(const QString& mac) const -> CurParam {
    auto device = devices().GetBluetoothConnectedData(mac);
    CurParam model = mCurTrainingUseBTParamDict.value(mac);
    // The device may have changed patients since its report: parameters for patient 5 are withheld
    // once its Pid is 8, and also when no device is found under the mac.
    return device && model && model->GameParam && model->GameParam->PeopleId == device->Pid ? model : nullptr;
}
