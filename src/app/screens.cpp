/*
 * Gathers the screens, each defined beside its own view, into one table and publishes it as
 * allScreens. The table holds pointers, so a reader of allScreens sees the very objects that the
 * other files name. declareGameViews is separate from it: it registers the live views, which takes
 * calls at run time rather than rows.
 */
#include "app/screens.h"

#include "backup/backupscreen.h"
#include "console/account/accountscreens.h"
#include "console/board/bindpopup.h"
#include "console/board/controlboard.h"
#include "console/board/controlcard.h"
#include "console/board/trainingtime.h"
#include "console/devicetools/toolscreens.h"
#include "console/login.h"
#include "console/person/personscreens.h"
#include "console/shell.h"
#include "core/overlays/loadingpanel.h"
#include "core/overlays/netwarnpanel.h"
#include "core/overlays/tippanel.h"
#include "core/ui/pageset.h"
#include "patients/screens/patientfile.h"
#include "patients/screens/patientlist.h"
#include "records/screens/recordscreens.h"
#include "reports/html/printsettings.h"
#include "reports/ticket/printer.h"
#include "setup/checks/checkchoise.h"
#include "setup/checks/checksetting.h"
#include "setup/plan/planscreens.h"
#include "trainings/trainingviews.h"
#include "update/launcher/launcher.h"
#include "update/launcher/messagebox.h"
#include "update/updatepanel.h"
#include "views/checks/checkviews.h"
#include "views/devicesettings.h"
#include "views/drawings.h"
#include "views/livehost.h"
#include "views/livepopup.h"

// Holds addresses only, which are constants, so the table is complete before any code runs at
// start-up. The screens behind them may be constructed later, in their own files, so do not read
// through these pointers from another static initialiser. A screen without a row here is not found
// through allScreens.
static const Screen* const screens[] = {
    // Overlays and parts
    &LoadingScreen,
    &NoNetTipScreen,
    &TipPanelScreen,
    &NetWarnScreen,
    &PageSetScreen,

    // Console
    &LoginScreen,
    &ControlCommonScreen,
    &ControlBoardScreen,
    &ControlCardScreen,
    &BindScreen,
    &TrainingTimeScreen,
    &OpreteScreen,

    // Before a login
    &RegisterScreen,
    &PasswordScreen,
    &AgainPasswordScreen,
    &SuccsePasswordScreen,

    // Device tools
    &ToolMainScreen,
    &ToolChangeNameScreen,
    &ToolBtConnectScreen,
    &TooleBtCellScreen,
    &ToolIPConnectScreen,
    &ToolDeleteScreen,

    // The operator's page
    &PersonMianScreen,
    &HospitalMianScreen,
    &CopyRightScreen,
    &InputControlScreen,
    &PChangeDataScreen,
    &PChangeHeadScreen,
    &PChangePasswordScreen,
    &PChangePhoneScreen,
    &PChangeNewPhoneScreen,
    &PSuccsePhoneScreen,
    &HospitalCgDataScreen,
    &PRechargeRecordScreen,
    &PRechargeRecordCellScreen,

    // Patients
    &UserMainScreen,
    &UserAddParameScreen,
    &UserSearchingScreen,
    &UserNoSearchingScreen,
    &RechargeNumScreen,
    &RechargeRecordScreen,
    &RecordeScreen,

    // Records
    &UserTrianRecordScreen,
    &UserTrianRecordInfoScreen,
    &CheckRecordScreen,
    &CheckRecordInfoScreen,
    &CheckRecordChartScreen,
    &CheckSelfRecordInfoScreen,

    // Choice of examinations
    &CheckChoiseScreen,
    &CheckSettingScreen,

    // Training plans
    &UserChangeProjectScreen,
    &UserAddProjectScreen,

    // Live views and their popups
    &TrainingPanelScreen,
    &GameItemScreen,
    &PupillarydisJawdisSettingScreen,
    &SoundSettingScreen,

    // Printing
    &PrintSettingScreen,
    &PrinterContentScreen,

    // Updates and backups
    &LauncherScreen,
    &MessageBoxScreen,
    &UpdatePanelScreen,
    &BackupScreen,
};

// The span takes its length from the array, so a new row needs no count. It owns nothing and stays
// valid because the array lives as long as the program. The extern declaration in the header is
// what makes this const visible to other files.
const std::span<const Screen* const> allScreens = screens;

// Runs as the first of startSteps, so the declarations are in place before a later step opens a
// panel.
void declareGameViews() {
    declareCheckViews();
    declareTrainingViews();
    addViewDrawings();
}
