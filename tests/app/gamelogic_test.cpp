/*
 * Checks the order of the start and quit steps, how a start runs across frames, the chain of
 * permission requests, and how the device server reacts to the focus. The tests drive the one
 * GameLogic instance, with a fake tablet or server put in the place of the real one. Frames pass
 * when a test calls tick(), so it can look at the state before and after deferred work.
 */
#include "app/gamelogic.h"

#include <gmock/gmock.h>

#include "core/deviceserver.h"
#include "platform/native.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

std::vector<std::string> names(const std::vector<Step>& steps) {
    std::vector<std::string> names;
    for (const Step& step : steps) names.push_back(step.name);
    return names;
}

// Subsystems rely on those before them. A new step gets its place here too.
TEST(GameLogic, SubsystemsComeAndGoInTheirOrder) {
    EXPECT_THAT(names(startSteps),
                testing::ElementsAre("TypeBaseViewFactory", "UIPanelManager", "UILogicController",
                                     "LoggerTool", "GameDataManager", "GameControl", "SubGame", "PlanChanges",
                                     "SettingsRelay", "SocketHelper", "Printer", "NsdServer", "SFTPProxy",
                                     "AndroidCommonProxy", "PANEL_LOGIN_VIEW_OPEN", "RequestAllPermissions",
                                     "VersionCtr", "VersionManager_reading"));
    EXPECT_THAT(names(quitSteps),
                testing::ElementsAre("NetSocketHelper", "WifiServerHandler", "DeviceController", "LoggerTool",
                                     "UdpBroadcastServer", "NsdServer", "ClientServerProxy"));
}

TEST(GameLogic, StartsAtTheEndOfTheFirstFrameAndStopsAtAFailingStep) {
    // Static, so that the lambdas reach it without a capture.
    static QStringList ran;
    static const std::vector<Step> steps = {{"a", [] { ran += u"a"_s; }},
                                            {"b", [] { ran += u"b"_s; }},
                                            {"c", [] { throw std::runtime_error("no disk"); }},
                                            {"d", [] { ran += u"d"_s; }}};
    GameLogic::Instance().Start(steps);
    // Start has only scheduled the steps; the first runs within tick().
    EXPECT_EQ(ran, QStringList());
    tick();
    // The exception of "c" ends the sequence before "d". Its text goes to the log and doesn't
    // leave tick().
    EXPECT_EQ(ran, (QStringList{u"a"_s, u"b"_s}));
    EXPECT_TRUE(takeLog().join(u' ').contains(u"no disk"_s));
}

struct FakeTablet : Tablet {
    QString operatingSystem() override { return u"Android OS 12"_s; }
    int sdkLevel() override { return 31; }
    bool isPermitted(const QString& permission) override {
        // Compares the last piece of the name: "android.permission.BLUETOOTH_SCAN" counts as
        // "BLUETOOTH_SCAN".
        return granted.contains(permission.section(u'.', -1));
    }
    // Asking grants nothing. The test adds to granted itself, as the user's answer.
    void askPermission(const QString& permission) override { asked += permission.section(u'.', -1); }
    QStringList granted, asked;
};

TEST(GameLogic, AsksForOnePermissionAfterTheOther) {
    FakeTablet tablet;
    Tablet::replace(&tablet);
    tablet.granted = {u"BLUETOOTH_SCAN"_s};
    auto run = start(GameLogic::Instance(), GameLogic::Instance().RequestAllPermissions());
    // Five frames without an answer: the routine neither asks again nor goes on to the next
    // permission. BLUETOOTH_SCAN is granted already and isn't in the list.
    tick(5);
    EXPECT_EQ(tablet.asked, QStringList(u"ACCESS_FINE_LOCATION"_s));
    tablet.granted += u"ACCESS_FINE_LOCATION"_s;
    tick();
    EXPECT_EQ(tablet.asked.last(), u"BLUETOOTH_CONNECT"_s);
    tablet.granted += u"BLUETOOTH_CONNECT"_s;
    tick();
    EXPECT_EQ(tablet.asked.last(), u"WRITE_EXTERNAL_STORAGE"_s);
    tablet.granted += u"WRITE_EXTERNAL_STORAGE"_s;
    tick();
    // The last grant lets the routine end.
    EXPECT_FALSE(run->running());
}

struct FakeServer : DeviceServer {
    bool IsStart() const override { return started; }
    bool IsHotConnectStart() const override { return false; }
    void StartServer() override {
        started = true;
        ++changes;
    }
    void StopServer() override {
        started = false;
        ++changes;
    }
    // Running from the start, so that the first gain of focus must change nothing.
    bool started = true;
    int changes = 0;
};

TEST(GameLogic, TheDeviceServerFollowsTheFocus) {
    FakeServer server;
    DeviceServer::current = &server;
    auto& logic = GameLogic::Instance();
    logic.OnApplicationFocus(true);
    EXPECT_EQ(server.changes, 0);
    logic.OnApplicationFocus(false);
    EXPECT_FALSE(server.started);
    logic.OnApplicationFocus(true);
    EXPECT_TRUE(server.started);
}

}  // namespace
