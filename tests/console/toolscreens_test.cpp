/*
 * Checks the device tab: its rows, renaming, deleting, log requests and the pages for connecting a
 * device. The DeviceTools fixture plays the device server itself, so a test decides through linked
 * who is connected, while devices() holds the records and states. rows() condenses the visible
 * list into one line for comparison. The announcement test also sends a real datagram over the
 * loopback.
 */
#include "console/devicetools/toolscreens.h"

#include <QNetworkDatagram>
#include <QUdpSocket>

#include "console/devicetools/scanneddevice.h"
#include "console/forms.h"
#include "console/shell.h"
#include "core/deviceserver.h"
#include "core/playerprefs.h"
#include "device/devicedatamanager.h"
#include "device/messages/catalogue.h"
#include "device/server/nsdserver.h"
#include "device/server/udpbroadcastserver.h"
#include "patients/usermanager.h"
#include "platform/native.h"
#include "platform/network.h"

namespace {

// The tab in its shell. The tablet's network lies on the loopback.
struct DeviceTools : FormTest, DeviceServer {
    DeviceTools()
        : FormTest({&ControlCommonScreen, &ToolMainScreen, &ToolChangeNameScreen, &ToolBtConnectScreen,
                    &ToolIPConnectScreen, &ToolDeleteScreen}) {
        addDeviceMessages();
        // The fixture registers itself as the server; the destructor puts the empty one back, so
        // that nothing points to a fixture that is gone.
        DeviceServer::current = this;
        UserManager::CanUpLog = 1;
        setNetworkInterfaces([] {
            return QList<NetworkInterface>{
                {.name = u"wlan0"_s, .kind = NetworkInterface::Wifi, .up = true, .ipv4 = {u"127.0.9.1"_s}}};
        });
    }
    ~DeviceTools() override { DeviceServer::current = &noDeviceServer; }
    bool isConnected(const QString& mac) const override { return linked.contains(mac); }
    void StartServer() override { ++starts; }

    // The address enters linked before the record and the state, so that whoever reacts to those
    // already finds the device connected.
    void logsIn(const QString& mac, DEVICE_STATE state = DEVICE_STATE::CONNECTED) {
        linked += mac;
        devices().AddBluetoothConnectedData(std::make_shared<ConnectedDeviceData>(mac, mac, u"host"_s));
        devices().ChangeConnectedDeviceState(mac, state);
    }
    // Each letter becomes a paired device of its own: "ABCDEF" makes six.
    static void knows(const QString& macs) {
        for (QString mac : macs) devices().AddPairedDevice({{mac, mac}, mac});
    }
    static void openTab() {
        sendCommand(PanelEvents::PANEL_CONTROLCOMMON_OPEN, ControlCommonParame{CONTROL_ENUM::ToolManager});
    }

    static SceneObject row(int place) {
        return at("WhiteBgImg/ToolContent", viewOf(ToolMainScreen)).children().value(place);
    }
    // Ticks once so that pending changes are drawn, then reads up to the first inactive row. An
    // "x" marks a row whose picture offers deletion.
    static std::string rows() {
        tick();
        std::string all;
        for (int place = 0; row(place).activeSelf(); ++place) {
            bool canGo = at<Image>("DleteBt", row(place)).picture().endsWith(u"shanchu"_s);
            all += textAt("ToolnameTx", row(place)) + textAt("StateTx", row(place)) + (canGo ? "x " : " ");
        }
        return all;
    }

    QSet<QString> linked;
    int starts = 0;
};

TEST_F(DeviceTools, ARowFollowsItsDevice) {
    openTab();
    EXPECT_TRUE(pumpUntil([] { return reads("WhiteBgImg/IpAddressTx") == "本机IP地址：127.0.9.1"; }));
    EXPECT_EQ(rows(), "");
    savePicture(u"console/devices-none"_s);
    knows(u"A"_s);
    logsIn(u"B"_s);
    EXPECT_EQ(rows(), "A已断开x B已连接 ");
    devices().ChangeConnectedDeviceState(u"B"_s, DEVICE_STATE::GAME_PAUSE);
    EXPECT_EQ(rows(), "A已断开x B暂停中 ");
    // Only the server's word changes here, not the recorded states. B still reads as disconnected
    // and can now be deleted.
    linked.clear();
    EXPECT_EQ(rows(), "A已断开x B已断开x ");
    EXPECT_EQ(complaints(), "");
}

TEST_F(DeviceTools, ForgetsTheDeviceThatWasPressedIfItIsStillAway) {
    knows(u"ABCDEF"_s);
    logsIn(u"A"_s, DEVICE_STATE::GAME_PLAYING);
    openTab();
    savePicture(u"console/devices"_s);
    // A device at work cannot be deleted, so no question appears.
    press("DleteBt", row(0));
    EXPECT_EQ(dialog(), "");

    press("DleteBt", row(1));
    // B connects while the question is open. The confirmation then deletes nothing, and all six
    // devices remain.
    logsIn(u"B"_s);
    EXPECT_EQ(dialog(), "确认要删除该仪器吗？");
    EXPECT_EQ(devices().PairedCahceDict().Count(), 6);

    // A page holds five rows, so F stands alone on the second one.
    presses("PageSet/Container/Item/TwoBt");
    EXPECT_EQ(rows(), "F已断开x ");
    // F is chosen, then the list shifts before the confirmation. G is disconnected again, so its
    // connection would not stop a wrong deletion. In the end F is missing and G is there: the
    // deletion follows the device, not the place.
    press("DleteBt", row(0));
    devices().DelPairedDevice(u"C"_s);  // F takes its place
    logsIn(u"G"_s);
    linked.remove(u"G"_s);
    dialog();
    EXPECT_EQ(rows(), "A工作中 B已连接 G已断开x D已断开x E已断开x ");
}

TEST_F(DeviceTools, ADevicesNewNameShowsBeforeItAnswers) {
    logsIn(u"A"_s);
    openTab();
    press("ChangeNameBt", row(0));
    savePicture(u"console/rename"_s);
    type("NameInput", "  ");
    EXPECT_EQ(andAsked(presses("Bg/ConfirmBt")), "名字不能为空");
    type("NameInput", "<b>一号");
    presses("Bg/ConfirmBt");
    EXPECT_EQ(asked(), "25007 to A <b>一号");
    EXPECT_EQ(rows(), "<b>一号已连接 ");

    // The reply stores the name "one", while the row keeps the name that was typed. The second
    // reply comes with the tab closed and is not heard, so "one" remains.
    receive(cmd_resp_bt_change_devicename, R"({"Mac":"A","Name":"one"})");
    EXPECT_EQ(rows(), "<b>一号已连接 ");
    sendCommand(PanelEvents::PANEL_TOOLMAIN_CLOSE);
    receive(cmd_resp_bt_change_devicename, R"({"Mac":"A","Name":"unheard"})");
    EXPECT_EQ(devices().PairedCahceDict()[u"A"_s].Name, u"one"_s);
}

TEST_F(DeviceTools, TheTabletIsAnnouncedUnderItsNewName) {
    // Static because it remains installed as the helper after this test. It reports the end of a
    // registration at once, so that the tablet can be registered under its new name.
    static struct Announcer : NsdServerHelper {
        void registerService(const QString& as, const QString&, int) override { name = as; }
        void unregisterService() override { NsdServer::Instance().OnServiceUnregistered({}); }
        QString name;
    } announcer;
    NsdServerHelper::replace(&announcer);
    start(*this, NsdServer::Instance().Start());
    tick(40);
    logsIn(u"A"_s);
    openTab();
    press("ChangeNameBt", row(0));
    // Both renamings use the same form. The text left behind here must not turn up when it opens
    // for the tablet's own name.
    type("NameInput", "left behind");
    presses("Bg/CloseBt");

    EXPECT_EQ(presses("WhiteBgImg/ChangeDeviceBtn"), "修改本机设备名会影响与设备端之间连接,您确认要修改吗？");
    EXPECT_EQ(reads("NameInput"), "");
    type("NameInput", "前台");
    presses("Bg/ConfirmBt");
    EXPECT_EQ(reads("WhiteBgImg/DeviceNameTx") + asked(), "本机设备名：前台");
    EXPECT_EQ(announcer.name, u"前台"_s);

    // Plays a device on a second loopback address and has to listen before the refresh, or the
    // datagram would be lost.
    QUdpSocket device;
    ASSERT_TRUE(device.bind(QHostAddress(u"127.0.9.2"_s), UdpBroadcastServer::BroadcastPort));
    press("WhiteBgImg/RefreshDeviceBtn", front());
    EXPECT_EQ(starts, 1);
    ASSERT_EQ(textAt("Text", inDialog("group/SureButton")), "刷新热点");
    dialog();
    ASSERT_TRUE(pumpUntil([&] { return device.hasPendingDatagrams(); }));
    EXPECT_TRUE(
        device.receiveDatagram().data().startsWith(R"({"device":"前台","ip":"127.0.9.1","port":8888,)"));
}

TEST_F(DeviceTools, OnlyADeviceThatCanIsAskedForItsLog) {
    logsIn(u"A"_s);
    openTab();
    // dialog() confirms the question it reads, so the result is the question followed by the
    // request it led to, or nothing at all.
    auto asks = [&] {
        press("ToolnameTx", row(0));
        return andAsked(dialog());
    };
    for (int state : {-1, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 9999, 10}) {
        devices().ChangeConnectedDeviceState(u"A"_s, static_cast<DEVICE_STATE>(state));
        // In these states the press brings neither a question nor a request.
        bool can = !QList{-1, 0, 5, 9, 9999}.contains(state);
        EXPECT_EQ(asks(), can ? "确认需要提交该机器的日志吗？25043 to A" : "") << state;
    }
    setInternetCheck([] { return false; });
    EXPECT_EQ(asks(), "当前网络不可用，请检查网络设置后再提交日志");
    UserManager::CanUpLog = 0;
    EXPECT_EQ(asks(), "");
}

TEST_F(DeviceTools, ScreensThatNothingOpensLeadToEachOtherAndBack) {
    openTab();
    sendCommand(PanelEvents::PANEL_TOOLDELETE_OPEN);
    savePicture(u"console/delete"_s);
    presses("Bg/ConfirmBt");
    sendCommand(PanelEvents::PANEL_TOOLIPCONNECT_OPEN);
    savePicture(u"console/by-address"_s);
    presses("WhiteBgImg/BtBt");
    savePicture(u"console/by-scan"_s);
    EXPECT_EQ(presses("WhiteBgImg/FindGo/Input/FindBt"), "请输入仪器蓝牙名称");
    presses("WhiteBgImg/IPBt");
    // Changing between the two connection pages does not pile them up: one step back leads to the
    // tab.
    presses("TitleImg/BackBt");
    EXPECT_EQ(frontName() + complaints(), "ToolMainPanel");
}

TEST_F(DeviceTools, AScannedDeviceWaitsUntilItHasConnected) {
    // Each limit still belongs to the better step: -50 gives five bars and -51 four, -70 is the
    // last with four.
    for (auto [rssi, bars] : {std::pair{-50, 5}, {-51, 4}, {-70, 4}, {-90, 3}, {-110, 2}, {-111, 1}})
        EXPECT_EQ((DeviceData{{}, rssi}.RssiIndex()), bars) << rssi;
    knows(u"A"_s);
    sendCommand(PanelEvents::PANEL_TOOLBTCONNECT_OPEN,
                QList<DeviceData>{{{u"A"_s, u"a"_s}, -45, 12}, {{u"B"_s, u"b"_s}, -95, 10}});
    auto cells = at<ScrollList>("WhiteBgImg/ScrollView", front()).content().children();
    press("", cells.value(0));
    EXPECT_EQ(dialog(), "该设备已经配对，稍后设备将主动完成连接");
    press("", cells.value(1));
    // One step of 0.5 turns the picture by 50.
    tick(1, 0.5);
    EXPECT_NEAR(at("LoadingImg", cells[1]).turn(), 50, 0.01);
    savePicture(u"console/scanned"_s);
    // The connection ends the wait. The cell takes the name from the login, B instead of the
    // scanned b, and keeps -95 and 10 from the scan.
    logsIn(u"B"_s);
    EXPECT_EQ(textAt("NameTx", cells[1]) + textAt("StateTx", cells[1]), "B,-95,10已连接");
    EXPECT_FALSE(shows("LoadingImg", cells[1]));
    EXPECT_EQ(complaints(), "");
}

}  // namespace
