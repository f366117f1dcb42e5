#pragma once

#include <memory>

struct PlayerUnit;
struct TrainParamUnit;

// What the screens of one patient are opened with. Those that take nothing but the patient get the registered
// record itself: sendCommand(PanelEvents::PANEL_RECHARGENUM_OPEN, UserManager::PlayerDic.value(pid)).

// The patient form
struct UserParamViewMod {
    enum { Add, Edit };
    int ShowType = Add;
    PlayerUnit* Player = nullptr;  // to edit
};

// The editor of a plan's items
struct UserAddProjectViewMod {
    PlayerUnit* Player = nullptr;
    bool IsAdd = true;
    std::shared_ptr<TrainParamUnit> TrianParam = nullptr;  // to change
};

// The records hub
struct RecordeViewMod {
    enum PageNum { TrainPage, CheckPage, RechargePage };
    PlayerUnit* Player = nullptr;
    int PageIdx = TrainPage;
};
