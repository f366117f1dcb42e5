#include "app/gamelogic.h"

#include <gtest/gtest.h>

#include "core/gamecontrol.h"
#include "platform/native.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

QStringList names(const std::vector<Step>& steps) {
    QStringList names;
    for (const Step& step : steps) names += QString::fromLatin1(step.name);
    return names;
}

// The order that subsystems rely on; those that don't exist yet have no row.
void expectOrder(const std::vector<Step>& steps, const QStringList& order) {
    qsizetype last = -1;
    for (const QString& name : names(steps)) {
        qsizetype place = order.indexOf(name);
        EXPECT_GT(place, last) << name.toStdString();
        last = place;
    }
}

TEST(GameLogic, SubsystemsComeAndGoInTheirOrder) {
    expectOrder(startSteps, {u"TypeBaseViewFactory"_s,
                             u"UIPanelManager"_s,
                             u"UILogicController"_s,
                             u"Error"_s,
                             u"LoggerTool"_s,
                             u"GameConfig"_s,
                             u"GameDataManager"_s,
                             u"GameControl"_s,
                             u"SubGame"_s,
                             u"PlanChanges"_s,
                             u"SettingsRelay"_s,
                             u"SocketHelper"_s,
                             u"Printer"_s,
                             u"NsdServer"_s,
                             u"SFTPProxy"_s,
                             u"AndroidCommonProxy"_s,
                             u"PANEL_LOGIN_VIEW_OPEN"_s,
                             u"RequestAllPermissions"_s,
                             u"VersionCtr"_s,
                             u"VersionManager_reading"_s});
    expectOrder(quitSteps,
                {u"NetSocketHelper"_s, u"WifiServerHandler"_s, u"DeviceController"_s, u"LoggerTool"_s,
                 u"UdpBroadcastServer"_s, u"NsdServer"_s, u"ClientServerProxy"_s});
}

TEST(GameLogic, StartsAtTheEndOfTheFirstFrameAndStopsAtAFailingStep) {
    static QStringList ran;
    static const std::vector<Step> steps = {{"a", [] { ran += u"a"_s; }},
                                            {"b", [] { ran += u"b"_s; }},
                                            {"c", [] { throw std::runtime_error("no disk"); }},
                                            {"d", [] { ran += u"d"_s; }}};
    GameLogic::Instance().Start(steps);
    EXPECT_EQ(ran, QStringList());
    tick();
    EXPECT_EQ(ran, (QStringList{u"a"_s, u"b"_s}));
    EXPECT_TRUE(takeLog().join(u' ').contains(u"no disk"_s));
}

struct FakeTablet : Tablet {
    QString operatingSystem() override { return u"Android OS 12"_s; }
    int sdkLevel() override { return 31; }
    bool isPermitted(const QString& permission) override {
        return granted.contains(permission.section(u'.', -1));
    }
    void askPermission(const QString& permission) override { asked += permission.section(u'.', -1); }
    QStringList granted, asked;
};

TEST(GameLogic, AsksForOnePermissionAfterTheOther) {
    FakeTablet tablet;
    Tablet::replace(&tablet);
    tablet.granted = {u"BLUETOOTH_SCAN"_s};
    auto run = start(GameLogic::Instance(), GameLogic::Instance().RequestAllPermissions());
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
