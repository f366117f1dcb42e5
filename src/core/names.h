/*
 * Provides the identifiers of screens and views, together with their texts, from lists that are
 * written once. Macros expand each list, so that a constant and its text can't drift apart. A
 * screen's description combines both kinds: an E_LogicName for its logic and a UI_PANEL_NAME text
 * for its view, and the same view text serves to ask whether the panel is open. As the texts come
 * from the identifiers, renaming one also changes its text at run time, and odd spellings are part
 * of the value.
 */
#pragma once

#include "core/records/foreach.h"
#include "platform/text.h"

// In a struct: constants whose text is their own name.
#define OWN_NAMES(...) FOR_EACH_GROUP(OWN_NAME, (QLatin1StringView, __VA_ARGS__))
// The # operator turns the identifier into its text: PANEL_TIP_VIEW becomes a static constexpr
// QLatin1StringView named PANEL_TIP_VIEW that holds "PANEL_TIP_VIEW". The type is the first
// element of the group and is handed to each expansion.
#define OWN_NAME(Type, name) static constexpr Type name{#name};

// The logics of the screens.
#define ENUM_NAME(Unused, name) name,
#define ENUM_TEXT(Unused, name) #name,
// The first element is left blank on purpose: it stands where OWN_NAMES has its type, and
// ENUM_NAME and ENUM_TEXT ignore it. Without that comma None would be taken for it and vanish from
// the enum.
#define LOGIC_NAMES                                                                                          \
    (, None, LoginLogic, PasswordLogic, AgainPasswordLogic, SuccsePasswordLogic, RegisterLogic,              \
     ControlCommonLogic, MControlMainLogic, LoadingLogic, MBindLogic, MOpreteLogic, PersonMianLogic,         \
     HospitalCgDataLogic, HospitalMianLogic, PChangeDataLogic, PChangeHeadLogic, PChangePasswordLogic,       \
     PChangePhoneLogic, PChangeNewPhoneLogic, PSuccsePhoneLogic, PRechargeRecordLogic, CopyRightLogic,       \
     InputControl, ToolMainLogic, ToolBtConnectLogic, ToolChangeNameLogic, ToolDeleteLogic,                  \
     ToolIPConnectLogic, UserMainLogic, UserAddParameLogic, UserChangeProjectLogic, UserNoSearchingLogic,    \
     UserAddProjecttLogic, UserSearchingLogic, RechargeNumLogic, RecordLogic, UserTrianRecordLogic,          \
     UserTrianRecordInfoLogic, CheckRecordLogic, CheckRecordInfoLogic, CheckSelfRecordInfoLogic,             \
     RechargeRecordLogic, UserAddTrianCountLogic, ImproveListLogic, CheckRecordChartLogic, CheckChoiseLogic, \
     CheckSettingLogic, PrintSettingLogic, GameItemLogic, PupillarydisJawdisSettingLogic,                    \
     PrinterContentLogic, SoundSettingLogic, TrainingTimeLogic, BackupLogic, PanelWaitingConnectLogic,       \
     TrainParameIngPanelLogic, NoNetTipPanelLogic, TipPanelLogic, NetWarnPanelLogic, UpdatePanelLogic,       \
     TrainLoadingPanelLogic, TrainingPanelLogic)

// Values count up from None = 0 in the order of the list, so inserting a name in the middle shifts
// the numbers of those after it.
enum class E_LogicName { FOR_EACH_GROUP(ENUM_NAME, LOGIC_NAMES) };
inline QLatin1StringView nameOf(E_LogicName logic) {
    // Built from the same list as the enum, so position and value agree: LoginLogic is 1 and
    // names[1] is "LoginLogic". The index isn't checked; pass declared enumerators, not a number
    // cast from elsewhere.
    static constexpr const char* names[] = {FOR_EACH_GROUP(ENUM_TEXT, LOGIC_NAMES)};
    return QLatin1StringView(names[static_cast<int>(logic)]);
}

// The views of the screens.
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
    // For the five constants written out here the text differs from the name, which is why they
    // aren't in the list above. Moving one there would change its text.
    static constexpr auto PANEL_CHECK_RECORD_INFO_VIEW = "PANEL_CHECKRECORDINFO_VIEW"_L1;
    static constexpr auto PANEL_MAIN_VIEW = "PanelMainView"_L1;
    static constexpr auto PANEL_WAITING_CONNECT_VIEW = "PANEL_WAITING_CONNECT_OPEN_VIEW"_L1;
    static constexpr auto PANEL_TRAIN_PARAMEING_VIEW = "PANEL_TRAIN_PARAMEING_OPEN_VIEW"_L1;
};
