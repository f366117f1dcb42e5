#pragma once

#include "core/panellogic.h"

struct UI_PANEL_NAME {
    OWN_NAMES(PANEL_LOGIN_VIEW, PANEL_PASSWORD_VIEW, PANEL_AGAINPASSWORD_VIEW, PANEL_SUCCSEPASSWORD_VIEW,
              PANEL_REGISTER_VIEW, PANEL_CONTROLCOMMON_VIEW, PANEL_USERCONTROL_VIEW, PANEL_CONTROLBIND_VIEW,
              PANEL_CONTROLOPRETE_VIEW, PANEL_LOADING_VIEW, PANEL_TRAIN_TIME_VIEW, PANEL_PERSONMIAN_VIEW,
              PANEL_COPYRIGHT_VIEW, PANEL_INPUTCONTROL_VIEW, PANEL_HOSPITALCGDATA_VIEW,
              PANEL_HOSPITALMIAN_VIEW, PANEL_PCHANGEDATA_VIEW, PANEL_PCHANGEHEAD_VIEW,
              PANEL_PCHANGEPASSWORD_VIEW, PANEL_PCHANGEPHONE_VIEW, PANEL_PCHANGENEWPHONE_VIEW,
              PANEL_PRECHARGERECORD_VIEW, PANEL_PSUCCSEPHONE_VIEW, PANEL_TOOLMAIN_VIEW,
              PANEL_TOOLBTCONNECT_VIEW, PANEL_TOOLCHANGENAME_VIEW, PANEL_TOOLDELETE_VIEW,
              PANEL_TOOLIPCONNECT_VIEW, PANEL_USERMAIN_VIEW, PANEL_USERADDPARAME_VIEW,
              PANEL_USERCHANGEPROJECT_VIEW, PANEL_USERNOSEARCHING_VIEW, PANEL_ADDPROJECT_VIEW,
              PANEL_USERSEARCHING_VIEW, PANEL_USERRECORD_VIEW, PANEL_USERTRIANRECORD_VIEW,
              PANEL_USERTRIANRECORD_INFO_VIEW, PANEL_RECHARGERECORD_VIEW, PANEL_CHECKSELFRECORDINFO_VIEW,
              PANEL_CHECKRECORDCHART_VIEW, PANEL_RECHARGENUM_VIEW, PANEL_IMPROVELIST_VIEW,
              PANEL_CHECKCHOISE_VIEW, PANEL_CHECK_SETTING_VIEW, PANEL_BACKUP_VIEW, PANEL_GAMEITEM_VIEW,
              PANEL_PJSETTING_VIEW, PANEL_PRINTER_VIEW, PANEL_PRINT_SETTING_VIEW, PANEL_SOUNDSETTING_VIEW,
              PANEL_TIP_VIEW, PANEL_NONET_TIP_VIEW, PANEL_NET_WARN_VIEW, PANEL_UPDATE_VIEW,
              PANEL_TRAIN_LOADING_VIEW, PANEL_TRAINING_VIEW)
    static constexpr auto PANEL_CHECK_RECORD_VIEW = "PANEL_USERCHECKRECORD_VIEW"_L1;
    static constexpr auto PANEL_CHECK_RECORD_INFO_VIEW = "PANEL_CHECKRECORDINFO_VIEW"_L1;
    static constexpr auto PANEL_MAIN_VIEW = "PanelMainView"_L1;
    static constexpr auto PANEL_WAITING_CONNECT_VIEW = "PANEL_WAITING_CONNECT_OPEN_VIEW"_L1;
    static constexpr auto PANEL_TRAIN_PARAMEING_VIEW = "PANEL_TRAIN_PARAMEING_OPEN_VIEW"_L1;
};

// Every view by its panel name. Content screens stand on a stack on the main canvas: opening one of level 2
// or deeper closes those of the same or a deeper level above it. Dialogs and overlays stand on the top
// canvas.
struct UIPanelManager {
    static void Init();

    static BasePanel* ShowPanel(BasePanelLogic* logic, QLatin1StringView panelName, ScreenParam param = {});
    static BasePanel* PopTopPanel(BasePanelLogic* logic, QLatin1StringView panelName, ScreenParam param = {});
    static void HidePanel(BasePanel* view, bool deleteFromStack);
    static void DestroyPanel(BasePanel* view);
    static void DestroyAllPanel(const QStringList& exclude = {});
    static bool IsOpen(QLatin1StringView panelName);
    static BasePanel* panel(QLatin1StringView panelName);  // nothing before its first show
    static std::unique_ptr<BasePanel> CreatePanelByName(QLatin1StringView panelName);
};

// The two canvases of the scene.
struct UICanvasManager {
    static SceneObject Canvas() { return Scene::find(u"Canvas"_s); }
    static SceneObject TopCanvas() { return Scene::find(u"TopCanvas"_s); }
};
