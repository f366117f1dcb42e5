/*
 * Runs the WiFi server with real connections from TestDevices. The server works on a thread of its
 * own: greetings, heartbeats, packages and logs need only the event loop to be pumped, while
 * messages for the program reach their listeners in a tick. Tests therefore wait with pumpUntil
 * for the one and tickUntil for the other, and use isLogged to learn how far the thread has come.
 * Time has two sources: Clock, moved through secondsPassed, for heartbeats, and real time for
 * connections that fall silent.
 */
#include "device/server/wifiserverhandler.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QTcpServer>

#include "core/events.h"
#include "core/versionconfig.h"
#include "device/devicedatamanager.h"
#include "device/devicelog.h"
#include "device/lan.h"
#include "device/messages/control.h"
#include "device/messages/examinations.h"
#include "device/testdevice.h"
#include "engine/subgame.h"
#include "net/innernetbridge.h"
#include "net/netconfig.h"
#include "patients/gametypes.h"
#include "platform/clock.h"
#include "platform/folders.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

// Atomic, as the server's thread reads the clock while a test moves it. It keeps growing from test
// to test, so only differences count.
std::atomic<int> secondsPassed = 0;

// Collects what the server passes on: running states in states, and the opening and closing of the
// overlay in commands.
struct Server : LanTest {
    Server() {
        Clock::set([] { return QDateTime(QDate(2026, 1, 2), QTime(3, 4)).addSecs(secondsPassed); });
        InnerNetBridge::Instance().Regist(cmd_resp_bt_running_state, {this, &Server::onState});
        for (auto command : {PanelEvents::PANEL_LOADING_OPEN, PanelEvents::PANEL_LOADING_CLOSE})
            PanelEventsCenter::sNotifier.Regist(command, {this, &Server::note});
        // Logs and packages are written to this folder.
        QDir().mkpath(VersionCtr::baseDataPath());
    }
    void onState(const Resp& message) { states += message.as<Model_cmd_resp_bt_running_state>()->State; }

    static Model_cmd_resp_bt_running_state state(const TestDevice& sender, quint16 state) {
        Model_cmd_resp_bt_running_state model;
        model.Mac = sender.mac;
        model.State = state;
        return model;
    }
    static void tellOfLog(TestDevice& sender, DeviceLog::State state) {
        Model_cmd_resp_bt_send_b_log_state model;
        model.Mac = sender.mac;
        model.State = state;
        sender.send(cmd_resp_bt_send_b_log_state, model);
    }
    void note(const EventArguments& command) { commands += command.type; }
    // Looks on behind the line that was found last.
    bool isLogged(const QString& text) {
        // A line that is found is dropped together with those before it. So calls have to follow
        // the order of the log, and asking twice for the same text needs two such lines. Lines
        // that a test takes with takeLog are lost to this search.
        return pumpUntil([&] {
            m_log += takeLog();
            auto found = std::ranges::find_if(m_log, [&](auto& line) { return line.contains(text); });
            bool isThere = found != m_log.end();
            if (isThere) m_log.erase(m_log.begin(), found + 1);
            return isThere;
        });
    }
    // Lets 4 seconds pass, until the device has its next heartbeat.
    static bool isKept(TestDevice& device) {
        // An older heartbeat would count otherwise.
        device.heard.clear();
        // Both clocks move by 4 seconds: the one that the server's thread reads, and that of the
        // frames.
        secondsPassed += 4;
        tick(1, 4);
        return tickUntil([&] { return hasHeartbeat(device); });
    }
    static bool hasHeartbeat(const TestDevice& device) {
        // A body begins with its protocol, high byte first.
        return std::ranges::any_of(device.heard, [](auto& body) { return body.startsWith("\x61\xa6"); });
    }

    const QByteArray heartbeat = frameOf("\x61\xa6");
    QList<int> states;
    QStringList commands;  // for the overlay

private:
    QStringList m_log;
};

TEST_F(Server, SpeaksToADeviceThatHasSaidHello) {
    TestDevice device(0, server.port), other(1, server.port);
    // This is the address of the second device. Waiting for it ensures that both are known as
    // connections, though not yet by MAC.
    ASSERT_TRUE(isLogged(u"新客户端连接: 127.0.0.3"_s));
    server.SendPrivateMessage(device.mac, "too early");
    EXPECT_THAT(takeLog(), Contains(format(u"[Log]未找到客户端 {0}，无法发送消息！", device.mac)));
    ASSERT_TRUE(device.isGreeted());
    // A connection without a MAC must not be found under an empty one.
    EXPECT_FALSE(server.isConnected({}));  // the other one hasn't said hello
    ASSERT_TRUE(other.isGreeted());
    server.SendPrivateMessage(device.mac, frameOf("order"));
    ASSERT_TRUE(pumpUntil([&] { return device.heard.size() == 2; }));
    // The first body is the greeting, which repeats the device's MAC.
    EXPECT_THAT(device.heard, ElementsAre("\x61\xa5" + device.mac.toLatin1(), "order\r\n"));
    EXPECT_EQ(other.heard.size(), 1);
}

// The text goes out as UTF-8 without a frame, so it shows in lastBytes and not in heard.
TEST_F(Server, ABroadcastReachesEveryDeviceAsItIs) {
    TestDevice device(0, server.port), other(1, server.port);
    ASSERT_TRUE(device.isGreeted() && other.isGreeted());
    server.BroadcastMessage(u"好"_s);
    EXPECT_TRUE(pumpUntil([&] { return device.lastBytes == "好" && other.lastBytes == "好"; }));
}

// A message counts only after the hello and only under the sender's own MAC. The wrong ones are
// dropped without ending the connection, as state 4 still comes through behind them.
TEST_F(Server, NobodySpeaksForAnotherDevice) {
    TestDevice device(0, server.port), other(1, server.port);
    ASSERT_TRUE(device.isGreeted());
    other.send(cmd_resp_bt_running_state, state(other, 1));  // before its hello
    ASSERT_TRUE(other.isGreeted());
    other.send(cmd_resp_bt_running_state, state(device, 2));
    other.send(cmd_login_scuess, state(other, 3));  // that of a clinic server
    other.send("\x3a\x9e");                         // cut short
    other.send(cmd_resp_bt_running_state, state(other, 4));
    ASSERT_TRUE(tickUntil([&] { return !states.isEmpty(); }));
    // Sent only after 4 has arrived, because two connections have no order between them.
    device.send(cmd_resp_bt_running_state, state(device, 5));
    ASSERT_TRUE(tickUntil([&] { return states.size() > 1; }));
    EXPECT_THAT(states, ElementsAre(4, 5));
    // The clinic's login is turned away before it is even logged as received.
    EXPECT_TRUE(takeLog().filter(u"protocol:20002"_s).isEmpty());
}

TEST_F(Server, AConnectionReplacesThatOfTheSameAddressOrMac) {
    TestDevice old(0, server.port), other(1, server.port);
    ASSERT_TRUE(old.isGreeted() && other.isGreeted());
    // The first takes the address and MAC of old; the second has a new address and, from the next
    // line on, the MAC of other. The MAC is first sent with the hello, so it can still be changed
    // here.
    TestDevice again(0, server.port), moved(2, server.port);
    moved.mac = other.mac;
    ASSERT_TRUE(again.isGreeted() && moved.isGreeted());
    EXPECT_TRUE(pumpUntil([&] { return old.hasLeft() && other.hasLeft(); }));
    server.SendPrivateMessage(again.mac, frameOf("again"));
    server.SendPrivateMessage(moved.mac, frameOf("moved"));
    ASSERT_TRUE(pumpUntil([&] { return again.heard.size() == 2 && moved.heard.size() == 2; }));
    // Just its greeting: the message for the MAC went to the new connection.
    EXPECT_EQ(other.heard.size(), 1);
}

TEST_F(Server, TheTwentyFirstDeviceWaits) {
    // A deque constructs its devices in place and never moves them when it grows. Their signal
    // handlers hold this, and the references to elements have to stay valid, too.
    std::deque<TestDevice> devices;
    for (int i = 0; i < 20; ++i) ASSERT_TRUE(devices.emplace_back(i, server.port).isGreeted());
    auto& waiting = devices.emplace_back(20, server.port);
    waiting.sayHello();
    // The order is sent after the hello. When it has arrived, the waiting device has had its time,
    // so its silence means something.
    server.SendPrivateMessage(devices[0].mac, frameOf("order"));
    ASSERT_TRUE(pumpUntil([&] { return devices[0].heard.size() == 2; }));
    EXPECT_TRUE(waiting.heard.isEmpty());
    // A place becomes free, and the hello that was sent long ago is answered now.
    devices[7].leave();
    EXPECT_TRUE(pumpUntil([&] { return !waiting.heard.isEmpty(); }));
}

// A device that says it sends its log gets no heartbeats, and isn't dropped for lack of them
// either.
TEST_F(Server, KeepsDevicesWithHeartbeatsUnlessTheyAreBusy) {
    TestDevice busy(0, server.port), idle(1, server.port);
    ASSERT_TRUE(busy.isGreeted() && idle.isGreeted());
    // Beginnings aren't counted: a single end cancels both.
    for (auto state : {DeviceLog::Begins, DeviceLog::Begins, DeviceLog::Ended}) tellOfLog(idle, state);
    ASSERT_TRUE(isLogged(format(u"mac:{0},isAdd:{1}", idle.mac, false)));
    tellOfLog(busy, DeviceLog::Begins);
    ASSERT_TRUE(isLogged(format(u"mac:{0},isAdd:{1}", busy.mac, true)));
    // 20 seconds, longer than the 13 after which a connection without heartbeats ends. The idle
    // device never answers, so it is enough that the server gets its heartbeats out.
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(isKept(idle));
    EXPECT_FALSE(hasHeartbeat(busy));
    EXPECT_FALSE(busy.hasLeft());

    // The mark belongs to the connection: the same MAC gets heartbeats again after it returns.
    busy.leave();
    TestDevice returned(0, server.port);
    ASSERT_TRUE(returned.isGreeted());
    EXPECT_TRUE(isKept(returned));
}

TEST_F(Server, ADeviceThatTakesNothingIsDropped) {
    TestDevice device(0, server.port), other(1, server.port);
    ASSERT_TRUE(device.isGreeted() && other.isGreeted());
    device.takeNothing(true);
    // 20 MB are more than the system's buffers take, so the heartbeats behind them can't leave.
    for (int i = 0; i < 20; ++i) server.SendPrivateMessage(device.mac, QByteArray(1'000'000, 'x'));
    // Three rounds are 12 seconds, one short of the limit of 13. The fourth makes it 16.
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(isKept(other));
    EXPECT_TRUE(server.isConnected(device.mac));
    EXPECT_TRUE(isKept(other));
    EXPECT_TRUE(isLogged(u"超过 13 秒没有心跳包，断开连接"_s));
    EXPECT_TRUE(pumpUntil([&] { return !server.isConnected(device.mac); }));
}

// What comes in frames of 25039, behind the protocol: the kind, the length of it all, and a piece.
QByteArray packageOf(const QList<QByteArray>& bodies, const QByteArray& head) {
    QByteArray package;
    for (const QByteArray& body : bodies) {
        // Passes over greetings and heartbeats, which may come in between.
        if (!body.startsWith("\x61\xcf")) continue;
        EXPECT_EQ(body.sliced(2, 12).toHex(), head);
        // 14 bytes of head and at most 65'518 of the package.
        EXPECT_LE(body.size(), 65'532);
        package += body.sliced(14);
    }
    return package;
}

TEST_F(Server, APackageGoesOutWhileALogComesIn) {
    QByteArray package(40'000'000, 0);
    // Marks each thousandth byte with a running number, so that a lost or swapped piece is
    // noticed.
    for (qsizetype i = 0; i < package.size(); i += 1000) package[i] = static_cast<char>(i / 1000);
    ASSERT_TRUE(writeWhole(VersionCtr::GetAPKBPath(), package));
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    // Keeps the package from going out at once: the log has to come in while it is stuck.
    device.takeNothing(true);
    device.askForPackage(1);
    ASSERT_TRUE(isLogged(u"Wifi 发送数据块：count=1, sentBytes=65518, totalBytes=40000000 发送进度：0%"_s));
    QByteArray log(3'000'000, 'l');
    device.sendLog(log.size(), log.first(1'000'000));
    // The second piece has 2'000'000 bytes. Each piece names the length of the whole log, and the
    // log is complete when that many bytes are there.
    device.sendLog(log.size(), log.sliced(1'000'000));
    device.send(cmd_resp_bt_running_state, state(device, 1));
    ASSERT_TRUE(isLogged(u"Wifi 文件接收完成！"_s));
    EXPECT_EQ(contentOf(DeviceLog::path(device.mac)), log);

    device.takeNothing(false);
    ASSERT_TRUE(isLogged(u"Wifi 文件发送完成！"_s));
    // The greeting and 611 pieces: 610 * 65'518 = 39'965'980 bytes, and one more piece takes the
    // remaining 34'020.
    ASSERT_TRUE(pumpUntil([&] { return device.heard.size() == 1 + 611; }));
    // The head holds kind 1 in four bytes and 40'000'000, which is 0x02625a00, in eight, both with
    // the low byte first. Comparing with == keeps a failure from printing 40 MB.
    EXPECT_TRUE(packageOf(device.heard, "01000000005a620200000000") == package);
    tick(2);  // one report waits, and knows the end
    EXPECT_EQ(DeviceDataManager::Instance().GetUpdateProgress(device.mac), 1);
    EXPECT_EQ(states.size(), 1);
    EXPECT_TRUE(isKept(device));
}

TEST_F(Server, PackagesAreSentWhole) {
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    // Each call needs a new line about the end of a transfer, since isLogged has used up the one
    // before.
    auto ask = [&](qint32 kind, int pieces) {
        device.heard.clear();
        device.askForPackage(kind);
        EXPECT_TRUE(isLogged(u"Wifi 文件发送完成！"_s));
        return pumpUntil([&] { return device.heard.size() == pieces; });
    };
    device.askForPackage(1);
    EXPECT_TRUE(isLogged(u"Wifi 文件发送失败："_s));  // there is none
    // A piece holds up to 65'518 bytes, so one byte more makes two. An empty package has no piece
    // at all, but still ends as sent.
    for (auto [size, pieces] : {std::pair(0, 0), {65'518, 1}, {65'519, 2}}) {
        ASSERT_TRUE(writeWhole(VersionCtr::GetAPKCPath(), QByteArray(size, 'c')));
        // Kinds 0 and 2 stand for the same file.
        for (int kind : {0, 2}) EXPECT_TRUE(ask(kind, pieces)) << size;
    }
    EXPECT_TRUE(isKept(device));
}

TEST_F(Server, GoesOnWhenADeviceLeavesInMidTransfer) {
    QFile package(VersionCtr::GetAPKCPath());
    // resize gives the file its length without writing 40 MB.
    ASSERT_TRUE(package.open(QIODevice::WriteOnly) && package.resize(40'000'000));
    TestDevice device(0, server.port), other(1, server.port);
    ASSERT_TRUE(device.isGreeted() && other.isGreeted());
    device.takeNothing(true);
    device.askForPackage(2);
    // By now several pieces have been sent, and the device takes none, so the transfer can't be
    // over when it leaves.
    ASSERT_TRUE(isLogged(u"发送进度：1%"_s));
    device.leave();
    EXPECT_TRUE(isLogged(u"Wifi 文件发送失败："_s));
    EXPECT_TRUE(isKept(other));
}

struct ImpatientServer : Server {
    // The time after which an unreachable device loses its place runs in real time, not by Clock,
    // so it is kept short. The tests that need it pump, and don't move secondsPassed for it.
    ImpatientServer() { DeviceClient::goneTime = 3; }
};

// Two devices vanish without closing their connections, one in the middle of taking a package and
// one in the middle of sending a log. Each has to be noticed.
TEST_F(ImpatientServer, ADeviceThatLosesItsPowerLosesItsPlace) {
    QFile package(VersionCtr::GetAPKCPath());
    ASSERT_TRUE(package.open(QIODevice::WriteOnly) && package.resize(40'000'000));
    TestDevice taking(0, server.port), sending(1, server.port), other(2, server.port);
    ASSERT_TRUE(taking.isGreeted() && sending.isGreeted() && other.isGreeted());
    sending.sendLog(1000, "the beginning");
    ASSERT_TRUE(isLogged(u"收到日志包"_s));
    server.SendPrivateMessage(sending.mac, frameOf("so that it has nothing left to send again"));
    // Once this has arrived, the server has nothing under way to this device. It has to notice the
    // loss from the silence alone.
    ASSERT_TRUE(pumpUntil([&] { return sending.heard.size() == 2; }));
    sending.losePower();
    taking.askForPackage(2);
    ASSERT_TRUE(isLogged(u"发送进度：1%"_s));
    taking.losePower();
    EXPECT_TRUE(
        pumpUntil([&] { return !server.isConnected(taking.mac) && !server.isConnected(sending.mac); }));
    EXPECT_TRUE(isKept(other));
}

// The device has no patient, and nothing to say.
TEST_F(ImpatientServer, ADeviceThatWasOutOfReachLearnsThatItHasToLogInAgain) {
    TestDevice device(0, server.port), other(1, server.port);
    ASSERT_TRUE(device.isGreeted() && other.isGreeted());
    device.losePower();
    server.SendPrivateMessage(device.mac, heartbeat);
    // Just waits 2.2 seconds, which is less than goneTime: the connection still stands when the
    // order is given.
    ASSERT_FALSE(pumpUntil([] { return false; }, 2200));
    server.SendPrivateMessage(device.mac, frameOf("order"));  // by then the patient is at another device
    ASSERT_TRUE(pumpUntil([&] { return !server.isConnected(device.mac); }));
    device.heard.clear();
    device.isReachedAgain();
    EXPECT_TRUE(pumpUntil([&] { return device.hasLeft(); }));
    // The heartbeat was already on its way and is delivered late; sliced(4) takes off the length
    // before the body. The order must not follow it, and the connection ends, so the device can't
    // think that it is still logged in.
    EXPECT_THAT(device.heard, ElementsAre(heartbeat.sliced(4)));
    EXPECT_TRUE(isKept(other));
}

// Here nothing is sent before the order, so nothing else holds it back. It still must not arrive
// once the connection has been given up.
TEST_F(ImpatientServer, ADeviceThatWasOutOfReachHearsNoOldOrder) {
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    device.heard.clear();
    device.losePower();
    server.SendPrivateMessage(device.mac, frameOf("order"));
    ASSERT_TRUE(pumpUntil([&] { return !server.isConnected(device.mac); }));
    device.isReachedAgain();
    EXPECT_FALSE(pumpUntil([&] { return !device.heard.isEmpty(); }, 4000));
}

// Only an order that isn't taken puts a device out of earshot; a heartbeat alone doesn't within 2
// seconds. This runs with the normal goneTime, so the connection lasts and all of it arrives in
// the end: greeting, heartbeat and order.
TEST_F(Server, ADeviceIsOutOfEarshotUntilItsSystemHasTakenAnOrder) {
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    auto isOutOfEarshot = [&] { return server.isOutOfEarshot(device.mac); };
    device.losePower();
    server.SendPrivateMessage(device.mac, heartbeat);
    EXPECT_FALSE(pumpUntil(isOutOfEarshot, 2000));
    server.SendPrivateMessage(device.mac, frameOf("order"));
    EXPECT_TRUE(pumpUntil(isOutOfEarshot, 1000));
    device.isReachedAgain();
    EXPECT_TRUE(pumpUntil([&] { return !isOutOfEarshot(); }));
    EXPECT_TRUE(pumpUntil([&] { return device.heard.size() == 3; }));
}

// The connection is fine here and the system takes the data, but the device never acknowledges the
// answer. Its own heartbeat shows that it is alive, and brings it back within earshot.
TEST_F(Server, ADeviceThatAcknowledgesNothingTakesTheNextAnswerAfterAHeartbeat) {
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    // Handles the hello first, as that would reset the version that is set next.
    tick();
    NetConfig::setVersionOf(device.mac, 3);
    auto answer = NewDeviceRequest<REQ_cmd_req_bt_A_recognition_result>(device.mac, 1);
    answer->isForNow = true;
    answer->Send();
    // Four frames of one second without an acknowledgement.
    tick(4, 1);
    auto hears = [&] { return !netLink.isOutOfEarshot(device.mac); };
    EXPECT_FALSE(hears());
    device.send("\x4e\x1e");
    // For longer than the moment in which the answer waits to be sent again
    EXPECT_TRUE(tickUntil([&] { return hears() && (tick(), hears()); }));
}

// The newcomer gets a place only when the silent device loses its own. The time that it has spent
// waiting must not count against it.
TEST_F(ImpatientServer, ADeviceThatHasWaitedLongForAPlaceKeepsIt) {
    std::deque<TestDevice> devices;
    for (int i = 0; i < 20; ++i) ASSERT_TRUE(devices.emplace_back(i, server.port).isGreeted());
    devices[7].losePower();
    // Gives the server something that the silent device fails to acknowledge.
    server.SendPrivateMessage(devices[7].mac, heartbeat);
    EXPECT_TRUE(devices.emplace_back(20, server.port).isGreeted());
}

TEST_F(Server, ALogWithLengthsThatDoNotFitIsDropped) {
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    QByteArray head = "\x3a\xbe" + QByteArray(4, 0);
    // After four zero bytes comes the length of the MAC, low byte first: missing, -1,
    // 2'147'483'647 with 3 bytes behind it, and 17, the length of a real MAC, with a single byte.
    for (const char* rest : {"", "ff ff ff ff", "ff ff ff 7f 61 62 63", "11 00 00 00 61"})
        device.send(head + QByteArray::fromHex(rest));
    device.sendLog(3, "log");
    ASSERT_TRUE(isLogged(u"Wifi 文件接收完成！"_s));
    EXPECT_EQ(contentOf(DeviceLog::path(device.mac)), "log");
    // A later log replaces the earlier one instead of being added to it.
    device.sendLog(4, "next");
    ASSERT_TRUE(pumpUntil([&] { return contentOf(DeviceLog::path(device.mac)) == "next"; }));
}

// 13 of 100 bytes arrive, and a log under way holds the heartbeats back. Either a new hello or the
// word that the log has ended must release them.
TEST_F(Server, ALogThatIsCutShortKeepsNoHeartbeatsBack) {
    TestDevice device(0, server.port);
    for (bool startsAgain : {true, false}) {
        ASSERT_TRUE(device.isGreeted());
        device.sendLog(100, "not all of it");
        ASSERT_TRUE(isLogged(u"收到日志包"_s));
        if (startsAgain)
            device.sayHello();
        else
            tellOfLog(device, DeviceLog::Ended);
        // Waits until the server has handled the end, before isKept moves the time.
        ASSERT_TRUE(isLogged(startsAgain ? u"Wifi 发送连接成功"_s : u"ChangeDontSendHeartBeat"_s));
        EXPECT_TRUE(isKept(device));
    }
}

TEST_F(Server, OfTwoLogsInARowNeitherSpoilsTheOther) {
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    tellOfLog(device, DeviceLog::Begins);
    device.sendLog(100, "cut short");
    tellOfLog(device, DeviceLog::Ended);
    tellOfLog(device, DeviceLog::Begins);
    device.sendLog(6, "sec");
    // Comes behind the piece on the same connection, so when it arrives, the piece has been
    // handled.
    device.send(cmd_resp_bt_running_state, state(device, 1));
    ASSERT_TRUE(tickUntil([&] { return !states.isEmpty(); }));
    // Opens the first log, which was cut short, while half of the second has come in. Reading it
    // after the second is complete still gives the old text: the new log takes the place of the
    // file and doesn't write into the open one.
    QFile upload(DeviceLog::path(device.mac));
    ASSERT_TRUE(upload.open(QIODevice::ReadOnly));
    device.sendLog(6, "ond");
    ASSERT_TRUE(isLogged(u"Wifi 文件接收完成！"_s));
    EXPECT_EQ(contentOf(DeviceLog::path(device.mac)), "second");
    EXPECT_EQ(upload.readAll(), "cut short");
}

TEST_F(Server, TheOverlayOfALogGoesWithItsConnection) {
    // Stopping the server comes last, because the rounds before it need the server to run.
    const std::function<void(TestDevice&)> ends[] = {&TestDevice::leave, &TestDevice::sayHello,
                                                     [this](auto&) { server.StopServer(); }};
    for (const auto& end : ends) {
        TestDevice device(0, server.port);
        ASSERT_TRUE(device.isGreeted());
        // Empties the list, so that what comes next stems from this log.
        commands.clear();
        device.sendLog(100, "not all of it");
        ASSERT_TRUE(tickUntil([&] { return !commands.isEmpty(); }));
        end(device);
        EXPECT_TRUE(tickUntil([&] { return commands.last() == u"PANEL_LOADING_CLOSE"; }));
    }
}

// A device may come back with another version, so what was known about it is reset to 0. That
// happens in a tick, not when the greeting is sent.
TEST_F(Server, AHelloForgetsTheVersion) {
    TestDevice device(0, server.port);
    NetConfig::setVersionOf(device.mac, 3);
    ASSERT_TRUE(device.isGreeted());
    tick();
    EXPECT_EQ(NetConfig::versionOf(device.mac), 0);
}

// The JSON has 100'000 lists inside each other, too deep to be read. The result is logged as
// unreadable, but it is acknowledged, and the next message is handled as usual.
TEST_F(Server, GoesOnAfterAResultOfNestedLists) {
    SubGame::Instance().Init();
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    Model_cmd_resp_bt_sys_check_result result;
    result.Mac = device.mac;
    result.GameType = GAME_TYPE_ENUM::NEAR_VISION_CHECK;
    DataStream body;
    // Built by hand, as the text is none that a record would write.
    for (int word : {int(cmd_resp_bt_sys_check_result), 0, 3, 77})
        body.WriteInt16(word);  // version and index
    writeRecord(body, result);
    body.WriteString32(format(u"{0}{1}{2}{3}", uR"({"a":)"_s, QString(100'000, u'['), QString(100'000, u']'),
                              uR"(,"b":1})"_s));
    body.WriteString32(u"sign"_s);
    device.send(body.ToByteArray());
    device.send(cmd_resp_bt_running_state, state(device, 1));
    // The acknowledgement ends with the index of the message: 77 is 4d.
    auto acknowledges = [](auto& body) { return body.startsWith("\x61\xa4") && body.endsWith("\x4d\r\n"); };
    EXPECT_TRUE(
        tickUntil([&] { return !states.isEmpty() && std::ranges::any_of(device.heard, acknowledges); }));
    EXPECT_TRUE(isLogged(u"the text is no "_s));
}

// The frame has two bytes more than 1 MiB. The limit isn't the same for logs, which may come in
// larger pieces.
TEST_F(Server, AHugeFrameEndsItsConnection) {
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    device.send("\x3a\x9e" + QByteArray(1024 * 1024, 0));
    EXPECT_TRUE(pumpUntil([&] { return device.hasLeft(); }));
}

// Nothing ticks at first, so the messages pile up between the server's thread and the program. The
// server then stops reading from the device, but goes on sending to it, and loses nothing.
TEST_F(Server, ADeviceThatTalksTooMuchHasToWait) {
    constexpr int count = 6000, rounds = 20;
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    for (int i = 0; i < count; ++i) device.send(cmd_resp_bt_running_state, state(device, 1));
    qsizetype taken = 0;
    // Adds what is new in the log to the sum, since takeLog empties it.
    auto take = [&] { return taken += takeLog().filter(u"protocol ====>15006"_s).size(); };
    ASSERT_TRUE(pumpUntil([&] { return take() > 1000; }));
    // Time enough for all of it
    for (int round = 0; round < rounds; ++round) {
        server.SendPrivateMessage(device.mac, frameOf("order"));
        // The greeting and one order per round. Each trip there and back gives the server time to
        // read more, if it would.
        ASSERT_TRUE(pumpUntil([&] { return device.heard.size() == 2 + round; }));
    }
    EXPECT_LT(take(), count);
    // Now the ticks make room, and all 6000 arrive.
    EXPECT_TRUE(tickUntil([&] { return states.size() == count; }));
}

TEST_F(Server, EndsItsConnectionsWhenItStops) {
    TestDevice device(0, server.port);
    ASSERT_TRUE(device.isGreeted());
    EXPECT_TRUE(server.IsStart() && server.IsHotConnectStart());
    // Starting a server that runs begins anew and ends the connections it had.
    server.StartServer();
    EXPECT_TRUE(pumpUntil([&] { return device.hasLeft(); }));
    server.StopServer();
    EXPECT_FALSE(server.IsStart() || server.IsHotConnectStart());

    QTcpServer other;
    // Takes the port that the server used before, so that the next start must fail.
    ASSERT_TRUE(other.listen(QHostAddress::LocalHost, static_cast<quint16>(server.port)));
    server.StartServer();
    EXPECT_TRUE(!server.IsStart() && server.hasFailed());
    EXPECT_THAT(takeLog(), Contains(u"[Error]Wifi 服务端启动失败: Address already in use"_s));
    other.close();
    // A start that succeeds clears the failure.
    server.StartServer();
    EXPECT_TRUE(server.IsStart() && !server.hasFailed());
}

}  // namespace
