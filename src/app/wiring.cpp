// The order in which subsystems start and end. A new subsystem adds its row here.

#include "app/gamelogic.h"
#include "app/screens.h"
#include "backup/sftpproxy.h"
#include "backup/sqlitebackuphelper.h"
#include "console/logout.h"
#include "core/androidproxy.h"
#include "core/deployment.h"
#include "core/gamecontrol.h"
#include "core/gamedata.h"
#include "core/logger.h"
#include "core/logserver.h"
#include "core/ui/panelmanager.h"
#include "device/devicecontroller.h"
#include "device/server/nsdserver.h"
#include "device/server/udpbroadcastserver.h"
#include "device/server/wifiserverhandler.h"
#include "engine/offlineserver.h"
#include "engine/onlineserver.h"
#include "engine/subgame.h"
#include "examrules/examinationhandlers.h"
#include "net/link/netsockethelper.h"
#include "net/link/operatorlink.h"
#include "net/link/sockethelper.h"
#include "net/netconfig.h"
#include "patients/usermanager.h"
#include "platform/writtenfiles.h"
#include "reports/printroad.h"
#include "reports/ticket/printer.h"
#include "setup/plan/planchanges.h"
#include "trainings/settings/settingsrelay.h"
#include "update/articleupdate.h"
#include "update/updatecheck.h"

// Joins device and engine: DeviceController calls the hook with a MAC, and SubGame resumes the
// work of that device.
static void startEngine() {
    SubGame::Instance().Init();
    DeviceController::Instance().resumeWork = [](const QString& mac) { SubGame::Instance().resumeWork(mac); };
}

// Sets the hooks, the handlers and the choice of server first and initialises the two socket
// helpers last, so whatever those set going finds everything in place.
static void startLinks() {
    operatorLink.Init = [](const Model_cmd_login_scuess& model) {
        receiveOperator();
        UserManager::Init(model);
    };
    operatorLink.clearAway = clearAwayOperator;
    // Reads account and password at the moment of the call, so it gives the values of the latest
    // login and not those at start-up.
    operatorLink.login = [] { return OperatorLink::Login{UserManager::Account, UserManager::Password}; };
    operatorLink.ForgetPassword = UserManager::ForgetPassword;
    addHandlers(examinationHandlers());
    // Hands the function over without calling it. BackupView::Init calls the same function, so it
    // can run more than once.
    OfflineServer::Instance().whenOpen = SQLiteBackupHelper::Init;
    // The return type is spelled out because the two returns give pointers to different classes.
    // The flag is read at each call, and the caller gets a singleton it must not delete.
    ClientServerProxy::online = []() -> AServer* {
        if (Deployment::flag("offline")) return &OfflineServer::Instance();
        return &OnlineServer::Instance();
    };
    NetConfig::continueNumbering();
    SocketHelper::Instance().Init();
    WifiServerHandler::Instance().Init();
}

static void startPrinters() {
    Printer::Instance().Init();
    WrittenFiles::tellUnopened = PrintRoad::tellUnopened;
}

// Must stay ahead of the AndroidCommonProxy row in startSteps, so that usbChanged is set before
// that proxy is initialised.
static void startTransfers() {
    logServer.SendFile = SFTPProxy::sendForOperator;
    AndroidCommonProxy::Instance().usbChanged = [](bool connected) {
        if (connected) return SQLiteBackupHelper::OnUSBConnected();
        SQLiteBackupHelper::OnUSBDisconnected();
    };
}

// The lambdas capture nothing, which lets them become the plain function pointers of Step; the
// singletons are therefore touched when a step runs, not when this list is built. The panel
// manager comes well before the command that opens the login panel. The rows that call start only
// launch a routine: the one for permissions may wait over many frames while the rows after it run.
const std::vector<Step> startSteps = {
    {"TypeBaseViewFactory", declareGameViews},
    {"UIPanelManager", UIPanelManager::Init},
    {"UILogicController", [] { UILogicController::Instance().Init(E_LogicSceneType::Hall); }},
    {"LoggerTool", [] { LoggerTool::Open(); }},
    {"GameDataManager", [] { GameDataManager::Instance().Init(); }},
    {"GameControl", [] { GameControl::Instance(); }},
    {"SubGame", startEngine},
    {"PlanChanges", [] { PlanChanges::Instance().Init(); }},
    {"SettingsRelay", [] { SettingsRelay::Instance().Init(); }},
    {"SocketHelper", startLinks},
    {"Printer", startPrinters},
    {"NsdServer", [] { start(NsdServer::Instance(), NsdServer::Instance().Start()); }},
    {"SFTPProxy", startTransfers},
    {"AndroidCommonProxy", [] { AndroidCommonProxy::Instance().Init(); }},
    {"PANEL_LOGIN_VIEW_OPEN", [] { sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN); }},
    {"RequestAllPermissions",
     [] { start(GameLogic::Instance(), GameLogic::Instance().RequestAllPermissions()); }},
    {"VersionCtr", [] { UpdateCheck::Instance().Init(); }},
    {"VersionManager_reading", [] { VersionManager_reading::Instance().Init(); }},
};

// This is not startSteps reversed. The socket and device rows come first and ClientServerProxy
// last, so the server object has not been shut down while the others are still closing. Quit runs
// each row to its return before the next.
const std::vector<Step> quitSteps = {
    {"NetSocketHelper", [] { NetSocketHelper::GetInstance().Closed(); }},
    {"WifiServerHandler", [] { WifiServerHandler::Instance().Dispose(); }},
    {"DeviceController", [] { DeviceController::Instance().Dispose(); }},
    {"LoggerTool", LoggerTool::Close},
    {"UdpBroadcastServer", [] { UdpBroadcastServer::Instance().StopBroadcast(); }},
    {"NsdServer", [] { NsdServer::Instance().Dispose(); }},
    {"ClientServerProxy", [] { ClientServerProxy::Current().UnInit(); }},
};
