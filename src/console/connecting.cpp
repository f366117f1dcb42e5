/*
 * Opens the link to the request server and lets the operator try again after a failure.
 * untilConnected turns the two callbacks of connectThen into one answer that it can await, and
 * loops through the dialog of tellOfNetwork until the link is open.
 */
#include "console/connecting.h"

#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "net/link/clientserverproxy.h"
#include "platform/native.h"

void connectThen(const Handler<void()>& onConnected, const Handler<void()>& onFailed) {
    ClientServerProxy::Current().Connect(onConnected, onFailed);
}

void tellOfNetwork(std::function<void()> tryAgain) {
    CommonTools::OneBtnTip(u"网络异常"_s, u"网络连接异常，请检查网络，并尝试再次连接"_s, u"确认"_s,
                           std::move(tryAgain));
}

Routine untilConnected() {
    struct Attempt : Owner {
        void succeed() { isOpen.give(true); }
        void fail() { isOpen.give(false); }
        Answer<bool> isOpen;
    };
    for (;;) {
        // Each round has its own attempt, which lives in the routine across the wait because both
        // handlers point into it.
        Attempt attempt;
        connectThen({&attempt, &Attempt::succeed}, {&attempt, &Attempt::fail});
        bool isOpen = co_await attempt.isOpen;
        if (isOpen) co_return;
        Answer<bool> pressed;
        tellOfNetwork([pressed] { pressed.give(true); });
        co_await pressed;
    }
}

void OpenHotspotSettings() try {
    Tablet::instance().openTetherSettings();
} catch (const std::exception& failure) {
    Logger::LogError(format(u"无法打开热点设置界面: {0}", failure.what()));
}
