#pragma once

struct PlayerUnit;

// What the screens of one patient are opened with. Those that take nothing but the patient get the registered
// record itself: sendCommand(PanelEvents::PANEL_RECHARGENUM_OPEN, UserManager::PlayerDic.value(pid)).

// The patient form
struct UserParamViewMod {
    enum { Add, Edit };
    int ShowType = Add;
    PlayerUnit* Player = nullptr;  // to edit
};

// The records hub
struct RecordeViewMod {
    enum PageNum { TrainPage, CheckPage, RechargePage };
    PlayerUnit* Player = nullptr;
    int PageIdx = TrainPage;
};
