/*
 * Runs the start and quit lists and ties the device server to the focus of the window. Start hands
 * its list to a routine that waits for the end of a frame and then runs the steps without a
 * further pause, whereas Quit has run its list by the time it returns.
 */
#include "app/gamelogic.h"

#include "core/deviceserver.h"
#include "core/logger.h"
#include "core/timer.h"
#include "platform/frames.h"
#include "platform/native.h"

void GameLogic::Start(const std::vector<Step>& steps) {
    Tablet::instance().keepAwake();
    start(*this, ForStart(steps));
}

void GameLogic::Update(double seconds) { GlobalFunction::GTimer.Tick(static_cast<float>(seconds)); }

// Takes the list by value because the body suspends before the loop: a reference could outlive the
// caller's vector.
Routine GameLogic::ForStart(std::vector<Step> steps) {
    co_await endOfFrame();
    for (const Step& step : steps) step.run();
}

void GameLogic::OnApplicationFocus(bool hasFocus) {
    isPaused = !hasFocus;
    Logger::Log(hasFocus ? u"应用回到前台"_s : u"应用切到后台"_s);
    DeviceServer& server = *DeviceServer::current;
    // Repeated notices end here, as the server is already in the wanted state.
    if (server.IsStart() == hasFocus) return;
    if (hasFocus) {
        Logger::Log(u"重新启动Wifi服务器"_s);
        server.StartServer();
    } else {
        server.StopServer();
    }
}

void GameLogic::Quit(const std::vector<Step>& steps) {
    Logger::Log(u"Quit"_s);
    for (const Step& step : steps) step.run();
}

Routine GameLogic::RequestAllPermissions() {
    struct Permission {
        QString name;
        int sinceSdk;  // 0: always asked for
    };
    static const Permission permissions[] = {
        {u"ACCESS_FINE_LOCATION"_s, 0}, {u"NEARBY_WIFI_DEVICES"_s, 33},   {u"BLUETOOTH_SCAN"_s, 31},
        {u"BLUETOOTH_CONNECT"_s, 31},   {u"WRITE_EXTERNAL_STORAGE"_s, 0},
    };
    Tablet& tablet = Tablet::instance();
    for (const auto& [name, sinceSdk] : permissions) {
        // On Android with SDK 31, BLUETOOTH_SCAN (31) is asked for and NEARBY_WIFI_DEVICES (33) is
        // skipped.
        bool asked =
            !sinceSdk || (tablet.operatingSystem().startsWith(u"Android"_s) && tablet.sdkLevel() >= sinceSdk);
        QString permission = u"android.permission."_s + name;
        if (!asked || tablet.isPermitted(permission)) continue;
        tablet.askPermission(permission);
        // Suspending between the checks lets frames go on while the question is open.
        do co_await nextFrame();
        while (!tablet.isPermitted(permission));
        Logger::Log(format(u"✅ {0} 权限已授予", name));
    }
}
