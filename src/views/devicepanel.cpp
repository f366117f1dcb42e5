/*
 * Looks up what belongs to a device: the parameters it last reported, its patient, and the screen
 * for its game.
 */
#include "views/devicepanel.h"

#include "device/messages/trainings.h"
#include "device/subgamedatamanager.h"
#include "patients/usermanager.h"

// The report keeps ownership of the parameters; the caller gets a bare pointer and must not delete
// it.
SubGameBaseTrainingParam* runningParam(const ConnectedDeviceData& device) {
    auto reported = SubGameDataManager::Instance().GetCurTrainingUseBTParam(device.Mac);
    return reported ? reported->GameParam.get() : nullptr;
}

PlayerUnit* DevicePanel::player() const { return UserManager::GetPlayerUnit(device->Pid); }

void GameViews::add(std::span<const GameView> rows) {
    for (const GameView& row : rows) m_rows += row;
}

const Screen* GameViews::find(quint32 type, quint32 id) const {
    // The first fitting row wins, so a row for one id must be added before an anyId row of the
    // same type.
    for (const GameView& row : m_rows)
        if (row.type == type && (row.id == id || row.id == GameView::anyId)) return row.screen;
    return nullptr;
}
