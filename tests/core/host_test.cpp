/*
 * Covers the app's contact with its host: sounds, USB events, toasts and scene objects. The sound
 * tests replace the clock and the player, then compare the list of clips played, since the manager
 * drops calls that come too soon. The proxy tests use a recording host, and its events arrive only
 * with later ticks.
 */
#include <gtest/gtest.h>

#include "core/androidproxy.h"
#include "core/gamecontrol.h"
#include "core/methodtool.h"
#include "core/sourcemanager.h"
#include "core/tippanel.h"
#include "platform/preferences.h"
#include "support/support.h"

namespace {

QDateTime now;
std::string played;

// Sets the pinned clock and the recording player before it asks for the manager, so that the
// manager's first look at the time is already under control.
struct Sounds : testing::Test {
    Sounds() {
        now = QDateTime(QDate(2024, 3, 5), QTime(7, 8, 9));
        Clock::set([] { return now; });
        // Voice clips get a prefix, and the first six characters of each clip name are cut to keep
        // the expected strings short.
        Sound::set([](Sound::Source source, const QString& clip) {
            played += (source == Sound::Voice ? "voice:" : "") + clip.mid(6).toStdString() + ' ';
        });
        sounds = &SourceManager::Instance();
    }
    SourceManager* sounds;
};

TEST_F(Sounds, KeepTheirPause) {
    // The steps add up, so the calls come at 0, 3 and 7 seconds. The one at 3 falls into the pause
    // and is dropped, not played later.
    for (int seconds : {0, 3, 4}) {
        now = now.addSecs(seconds);
        sounds->PlayConnectSuceed();
    }
    EXPECT_EQ(played, "voice:ConnectSuceed voice:ConnectSuceed ");
}

TEST_F(Sounds, OfInputControlAndUpdateShareTheirPause) {
    sounds->PlayChangeInputControl(1);
    EXPECT_EQ(played, "") << "too early after the start";
    now = now.addSecs(6);
    sounds->PlayWillBeUpdate();
    now = now.addSecs(3);
    sounds->PlayChangeInputControl(4);
    // The update needs the longer pause: 4 seconds after the input clip it is still held back,
    // while a change of input control is let through.
    now = now.addSecs(4);
    sounds->PlayWillBeUpdate();
    sounds->PlayChangeInputControl(5);  // no clip, but the pause begins again
    now = now.addSecs(1);
    sounds->PlayChangeInputControl(1);
    EXPECT_EQ(played, "WillBeUpdate open_voice ");
}

TEST_F(Sounds, AreSilentWhenSwitchedOff) {
    Preferences::set(u"MUSIC_STATE"_s, 0);
    now = now.addSecs(10);
    // The clock stands still from here on, so these muted calls must not hold back the same sounds
    // after the switch.
    sounds->PlayButtonAudio();
    sounds->PlayTooQuick();
    Preferences::set(u"MUSIC_STATE"_s, 1);
    sounds->PlayButtonAudio();
    sounds->PlayTooQuick();
    EXPECT_EQ(played, "button PlayTooQuick ");
}

struct Host : CommonService {
    Host() { replace(this); }
    bool SetCommomListener(ExCommonListener* listener) override { return (heard = listener); }
    void Toast(const QString& msg) override { toast = msg; }
    ExCommonListener* heard = nullptr;
    QString toast;
};

TEST(AndroidCommonProxy, BringsUsbDrivesToTheMainThread) {
    Host host;
    GameControl::Instance();
    auto& proxy = AndroidCommonProxy::Instance();
    static std::string changes;
    // A lambda without captures can still reach the static string.
    proxy.usbChanged = [](bool connected) { changes += connected ? '+' : '-'; };
    EXPECT_TRUE(proxy.Init());
    host.heard->OnUSBConnected();
    host.heard->OnUSBDisconnected();
    // The callbacks only queue their work, so nothing may change before a tick.
    EXPECT_EQ(changes, "");
    tick();
    EXPECT_EQ(changes, "+");
    tick();
    EXPECT_EQ(changes, "+-");
}

TEST(AndroidCommonProxy, ShowsAToastInTheDialogToo) {
    static QString shown;
    // The toast also travels as a dialog event, with a title and a button text added to the
    // message.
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

TEST(MethodExeTool, MakesAndDestroysSceneObjects) {
    Scene::open(u"test"_s);
    SceneObject top = MethodExeTool::InstantiateItem(u"UI/Prefabs/TipPanel"_s);
    SceneObject below = MethodExeTool::InstantiateItem(u"UI/Prefabs/TipPanel"_s, top);
    EXPECT_EQ(top.parent(), Scene::root());
    EXPECT_EQ(below.parent(), top);
    // An unknown prefab gives an empty object and doesn't throw.
    EXPECT_FALSE(MethodExeTool::InstantiateItem(u"UI/None"_s));
    // Destruction waits for the next frame and takes the child along.
    MethodExeTool::Destroy(top);
    tick();
    EXPECT_FALSE(top || below);
}

}  // namespace
