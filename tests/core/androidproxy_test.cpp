/*
 * Runs the common-service proxy against a fake host that records the listener it is given and the
 * last toast text. USB callbacks are fired on that listener and must come out of the proxy one per
 * tick. A toast must reach both the dialog event and the host.
 */
#include "core/androidproxy.h"

#include <gtest/gtest.h>

#include "core/gamecontrol.h"
#include "core/overlays/tippanel.h"
#include "support/support.h"

namespace {

struct Host : CommonService {
    Host() { replace(this); }
    bool SetCommomListener(ExCommonListener* listener) override { return (heard = listener); }
    void Toast(const QString& msg) override { toast = msg; }
    ExCommonListener* heard = nullptr;
    QString toast;
};

TEST(AndroidCommonProxy, BringsUsbDrivesToTheMainThread) {
    Host host;
    // The control must exist before the callbacks fire, because its ticks run the queued actions.
    GameControl::Instance();
    auto& proxy = AndroidCommonProxy::Instance();
    static std::string changes;
    proxy.usbChanged = [](bool connected) { changes += connected ? '+' : '-'; };
    EXPECT_TRUE(proxy.Init());
    host.heard->OnUSBConnected();
    host.heard->OnUSBDisconnected();
    EXPECT_EQ(changes, "");
    tick();
    EXPECT_EQ(changes, "+");
    tick();
    EXPECT_EQ(changes, "+-");
}

TEST(AndroidCommonProxy, ShowsAToastInTheDialogToo) {
    // The unary plus below turns the lambda into a plain function pointer, which can't capture, so
    // the text is static.
    static QString shown;
    PanelEventsCenter::sNotifier.Regist(
        PanelEvents::PANEL_TIP_OPEN, +[](const EventArguments& arguments) {
            if (auto* tip = arguments.param.as<std::shared_ptr<TipPanelParam>>())
                shown = (*tip)->Title + (*tip)->Content + (*tip)->SureBtnStr;
        });
    Host host;
    AndroidCommonProxy::Instance().Toast(u"设备已经拔出"_s);
    EXPECT_EQ(shown, u"提示设备已经拔出确认"_s);
    EXPECT_EQ(host.toast, u"设备已经拔出"_s);
}

}  // namespace
