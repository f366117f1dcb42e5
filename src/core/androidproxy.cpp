/*
 * Passes calls on to the host's common service and brings its USB events back. An event is logged
 * where it arrives, then queued for the main thread, where usbChanged is called.
 */
#include "core/androidproxy.h"

#include "core/gamecontrol.h"
#include "core/logger.h"
#include "core/overlays/dialogs.h"

static void report(const QString& event, bool connected) {
    Logger::Log(event);
    GameControl::Instance().AddActionToMainThread([connected] {
        // Read when the action runs, not when the event arrives; while it is null the event is
        // merely logged.
        if (auto follow = AndroidCommonProxy::Instance().usbChanged) follow(connected);
    });
}

void AndroidCommonProxyListener::OnUSBConnected() { report(u"OnUSBConnected"_s, true); }
void AndroidCommonProxyListener::OnUSBDisconnected() { report(u"OnUSBDisconnected"_s, false); }

bool AndroidCommonProxy::Init() {
    Logger::Log(u"AndroidCommonProxy Init"_s);
    // The service gets the address of a member, so this object has to outlive its use there.
    return CommonService::instance().SetCommomListener(&mListener);
}

void AndroidCommonProxy::Toast(const QString& msg) {
    CommonTools::tell(msg);
    CommonService::instance().Toast(msg);
}

void AndroidCommonProxy::AskManageExternalStorage() {
    Logger::Log(u"AskManageExternalStorage"_s);
    CommonService::instance().AskManageExternalStorage();
}
