/*
 * Checks which patient, state and names the manager holds for a device, and what of these survives
 * a new login, a change of operator or a reload. A login adds a new ConnectedDeviceData under its
 * mac, and the manager carries over what it knew from the earlier object. Bindings to patients go
 * to Preferences under the operator's id and the mac, while names go to CacheUtil::PairedCache,
 * from which Init reads them back. The manager is a singleton and the operator's id a static, so
 * tests switch operators by assigning UserId.
 */
#include "device/devicedatamanager.h"

#include <gmock/gmock.h>

#include "device/bindings.h"
#include "device/devicereports.h"
#include "device/messages/trainings.h"
#include "device/records/livestates.h"
#include "patients/patients.h"
#include "platform/native.h"
#include "platform/preferences.h"
#include "support/support.h"

using testing::ElementsAre;

namespace {

struct DeviceModel : testing::Test {
    DeviceModel() { UserManager::UserId = 42; }

    // Returns the object that the manager now holds for the mac, so that a test can change it
    // directly. A second call with the same mac replaces it, and the earlier pointer then refers
    // to an outdated object.
    std::shared_ptr<ConnectedDeviceData> logIn(const QString& mac, const QString& name = u"Lamp"_s) {
        auto device = std::make_shared<ConnectedDeviceData>(mac, name, u"host"_s);
        devices.AddBluetoothConnectedData(device);
        return device;
    }
    QStringList remembered() const {
        QStringList all;
        for (auto& [mac, device] : devices.PairedCahceDict())
            all += format(u"{0} {1} {2}", mac, device.Name, device.SelfName);
        return all;
    }

    DeviceDataManager& devices = DeviceDataManager::Instance();
};

TEST_F(DeviceModel, ThePatientLeadsToTheDevice) {
    logIn(u"A"_s);
    logIn(u"B"_s)->SetPid(7);
    EXPECT_EQ(devices.BoundBluetoothDeviceMac(7), u"B"_s);
    // 0 stands for no patient: A is connected without one, yet isn't found under 0.
    EXPECT_EQ(devices.BoundBluetoothDeviceMac(0), QString());
    EXPECT_EQ(devices.BoundBluetoothDeviceState(7), DEVICE_STATE::CONNECTED);
    EXPECT_EQ(devices.BoundBluetoothDeviceState(8), DEVICE_STATE::DEFAULT);
    EXPECT_FALSE(devices.BluetoothDeviceIsWorking(7));

    // A device that is merely connected isn't working, but one with a paused game is. Game type
    // 1001 doesn't count as checking, while 2014 does.
    devices.ChangeConnectedDeviceState(u"B"_s, DEVICE_STATE::GAME_PAUSE);
    devices.ChangeConnectedDeviceGameType(u"B"_s, 1001, 3);
    EXPECT_TRUE(devices.BluetoothDeviceIsWorking(7));
    EXPECT_FALSE(devices.BluetoothDeviceIsChecking(7));
    devices.ChangeConnectedDeviceGameType(u"B"_s, 2014, 0);
    EXPECT_TRUE(devices.BluetoothDeviceIsChecking(7));
}

// A paused device counts as playing after its return, while one that shows a result stays there.
// The new object takes over patient, game and extra info, but the newly told name wins.
TEST_F(DeviceModel, ASecondLoginGoesOnWhereTheDeviceWas) {
    struct {
        DEVICE_STATE before, after;
    } cases[] = {
        {DEVICE_STATE::GAME_PAUSE, DEVICE_STATE::GAME_PLAYING},
        {DEVICE_STATE::GAME_RESULT, DEVICE_STATE::GAME_RESULT},
    };
    for (auto& [before, after] : cases) {
        auto first = logIn(u"A"_s);
        first->SetPid(7);
        first->SetGameTypeAndId(1001, 3);
        first->SetOtherInfo(u"1"_s);
        first->SetState(before);

        auto second = logIn(u"A"_s, u"Lamp 2"_s);
        EXPECT_EQ(devices.GetBluetoothConnectedData(u"A"_s), second);
        EXPECT_EQ(second->Pid, 7);
        EXPECT_EQ(second->GameType, 1001);
        EXPECT_EQ(second->GameId, 3);
        EXPECT_EQ(second->SysOtherInfo, u"1"_s);
        EXPECT_EQ(second->State, after);
        EXPECT_EQ(devices.GetBluetoothDeviceName(u"A"_s), u"Lamp 2"_s);
    }
}

TEST_F(DeviceModel, ABindingIsKeptForEachOperator) {
    auto device = logIn(u"A"_s);
    EXPECT_TRUE(devices.UpdateConnectedDeviceDataPid(u"A"_s, 7));
    EXPECT_EQ(Preferences::integer(u"42|A"_s), 7);
    UserManager::UserId = 43;
    EXPECT_EQ(CacheUtil::GetPidByMac(u"A"_s), 0);
    UserManager::UserId = 42;
    takeLog();
    // The device has this patient already, so nothing is done that would be logged.
    device->SetPid(7);
    EXPECT_TRUE(takeLog().isEmpty());

    device->SetGameTypeAndId(2001, 0);
    EXPECT_EQ(Preferences::integer(u"42|A|GameType"_s), 2001);
    device->SetOtherInfo(u"1"_s);
    // Ends the binding: the stored key goes, and the device returns to PARAMING without game type
    // or extra info.
    device->SetPid(0);
    EXPECT_FALSE(Preferences::has(u"42|A"_s));
    EXPECT_EQ(device->State, DEVICE_STATE::PARAMING);
    EXPECT_EQ(device->GameType, 0);
    EXPECT_EQ(device->SysOtherInfo, QString());
    EXPECT_FALSE(devices.UpdateConnectedDeviceDataPid(u"B"_s, 7));
}

// A device has one patient, whoever is logged in. The last patient doesn't come back to it when the last
// operator does.
TEST_F(DeviceModel, ANewPatientEndsTheBindingsOfOtherOperators) {
    auto device = logIn(u"A"_s);
    logIn(u"B"_s)->SetPid(8);
    device->SetPid(7);
    UserManager::UserId = 43;
    logIn(u"A"_s);  // its patient stays, for both
    EXPECT_EQ(CacheUtil::GetPidByMac(u"A"_s), 7);
    UserManager::UserId = 42;
    EXPECT_EQ(CacheUtil::GetPidByMac(u"A"_s), 7);

    UserManager::UserId = 43;
    // Operator 43 releases patient 7 and binds 9. This also removes the binding of A stored for
    // operator 42, who then gets 0 instead of the outdated 7. Patient 8 stays, being bound to B.
    devices.UpdateConnectedDeviceDataPid(u"A"_s, 0);
    devices.UpdateConnectedDeviceDataPid(u"A"_s, 9);
    UserManager::UserId = 42;
    EXPECT_EQ(CacheUtil::GetPidByMac(u"A"_s), 0);
    EXPECT_EQ(CacheUtil::GetPidByMac(u"B"_s), 8);
}

TEST_F(DeviceModel, NamesAreRememberedAsTheyAre) {
    // Entries end with a semicolon and hold mac, the device's name and the operator's name. B has
    // too few fields and is dropped, empty entries are skipped, and the extra field of C is
    // ignored. %25 is decoded to a percent sign, while the lone one in 100% stays as it is.
    CacheUtil::PairedCache = u";A,Lamp,Room 1;B,Lamp;;C,100%,50%25,more;"_s;
    devices.Init();
    EXPECT_THAT(remembered(), ElementsAre(u"A Lamp Room 1"_s, u"C 100% 50%"_s));

    // Holds both separators and text that looks like an escape. Unless these are escaped on
    // saving, Init would split the entry or turn %2C into a comma.
    devices.ChangePairedDeviceSelfName(u"A"_s, u"1,2;3%2C"_s);
    devices.ChangePairedBluetoothName(u"C"_s, u"Lamp"_s);
    // Adds nothing, as the cache checked below has no entry for this mac.
    devices.ChangePairedDeviceSelfName(u"unknown"_s, u"x"_s);
    auto before = remembered();
    devices.Init();
    EXPECT_EQ(remembered(), before);
    EXPECT_EQ(devices.GetBluetoothDeviceName(u"A"_s), u"1,2;3%2C"_s);
    devices.DelPairedDevice(u"A"_s);
    EXPECT_EQ(QString(CacheUtil::PairedCache), u"C,Lamp,50%25;"_s);
    // Without a remembered name, the mac itself serves as the name.
    EXPECT_EQ(devices.GetBluetoothDeviceName(u"A"_s), u"A"_s);
    EXPECT_EQ(devices.EvaluateMacWord(u"C"_s), u"已断开"_s);
    logIn(u"C"_s);
    EXPECT_EQ(devices.EvaluateMacWord(u"C"_s), u"已连接"_s);
}

TEST_F(DeviceModel, TheOperatorsNameStaysUntilTheDeviceTellsANewOne) {
    // A told name is new when it differs from the one told last. Lamp after Lamp therefore keeps
    // Room 1, but once the device has told Room 1 itself, Lamp is a change and replaces it.
    auto nameAfter = [&](const QString& told) {
        logIn(u"A"_s, told);
        return devices.GetBluetoothDeviceName(u"A"_s);
    };
    EXPECT_EQ(nameAfter(u"Lamp"_s), u"Lamp"_s);
    devices.ChangePairedDeviceSelfName(u"A"_s, u"Room 1"_s);
    EXPECT_EQ(nameAfter(u"Lamp"_s), u"Room 1"_s);
    EXPECT_EQ(nameAfter(u"Room 1"_s), u"Room 1"_s);
    EXPECT_EQ(nameAfter(u"Lamp"_s), u"Lamp"_s);  // renamed elsewhere
}

// The device went on with the training while the tablet was away.
TEST_F(DeviceModel, ThePatientFollowsTheTrainingThatTheDeviceReports) {
    holdClock();
    struct {
        DEVICE_STATE state;
        quint16 gameType, gameEnum, costTime;
        quint32 item, seconds;  // of the patient afterwards
        quint32 worksFor = 7;
    } cases[] = {
        {DEVICE_STATE::GAME_PLAYING, 1001, 31, 50, 31, 50},
        {DEVICE_STATE::GAME_PLAYING, 1001, 13, 14, 13, 14},
        {DEVICE_STATE::GAME_PLAYING, 1001, 13, 13, 13, 10},
        {DEVICE_STATE::GAME_PLAYING, 1001, 31, 0, 13, 10},
        {DEVICE_STATE::GAME_PLAYING, 1001, 0, 50, 13, 10},
        {DEVICE_STATE::GAME_PLAYING, 0, 31, 50, 13, 10},
        {DEVICE_STATE::GAME_PLAYING, 2001, 31, 50, 13, 10},
        {DEVICE_STATE::GAME_PAUSE, 1001, 31, 50, 13, 10},
        {DEVICE_STATE::GAME_RESULT, 1001, 31, 50, 13, 10},
        {DEVICE_STATE::GAME_PLAYING, 1001, 31, 50, 13, 10, 8},
    };
    auto device = logIn(u"A"_s);
    device->SetPid(7);
    // The plan has item 13 and then 31, and 10 seconds have passed on 13. A report of 13 at 14
    // seconds is taken over, but one at 13, just 3 ahead, isn't. A report of 31 at 50 moves the
    // patient on to that item. Item 0, time 0, another game type, a paused or finished game and
    // another patient leave 13 at 10.
    for (auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        auto player = std::make_shared<PlayerUnit>(7);
        UserManager::PlayerDic.insert(7, player);
        player->InitTrainPlan(plan({planItem(13, 1), planItem(31, 2)}));
        player->StartTrain();
        player->SetTrainState(DayState::Running);
        pass(10);

        auto live = std::make_shared<SubGameSysTrainingBaseData>();
        live->GameEnum = c.gameEnum;
        live->CostTime = c.costTime;
        device->SetState(c.state);
        device->GameType = c.gameType;
        Model_cmd_resp_bt_sys_cur_param work;
        work.Mac = u"A"_s;
        work.GameParam = std::make_shared<SubGameBaseTrainingParam>();
        work.GameParam->PeopleId = c.worksFor;
        // Noted before SetOrientation, because the patient named here decides whether the report
        // is followed: in the last row it is 8, and patient 7 stays where he was.
        reports().noteWork(work);
        device->SetOrientation(live);
        EXPECT_EQ(device->SysData, live);
        // Live data shows that a paused device is playing again, whereas a result isn't undone by
        // it.
        EXPECT_EQ(device->State, c.state == DEVICE_STATE::GAME_RESULT ? c.state : DEVICE_STATE::GAME_PLAYING);
        EXPECT_EQ(player->CurTrain->TrainType, c.item);
        EXPECT_EQ(player->GetCurTrainedTime(), c.seconds);
    }
}

TEST_F(DeviceModel, FiveQuickTapsSwitchTheUsbRole) {
    struct Toasts : CommonService {
        void Toast(const QString& text) override { shown += text; }
        QStringList shown;
    } toasts;
    CommonService::replace(&toasts);
    holdClock();
    ConnectedDeviceData device(u"A"_s, u"Lamp"_s, u"host"_s);
    auto tap = [&](double after) {
        pass(after);
        return device.ChangeOTGPattern();
    };
    // Taps less than 3 seconds apart add up. At 2.9 the fifth gives true and the count starts
    // over, so the second round takes five again. At 3 seconds the count doesn't build up, and
    // even six taps switch nothing.
    for (int round = 0; round < 2; ++round) {
        for (int i = 0; i < 4; ++i) EXPECT_FALSE(tap(2.9));
        EXPECT_TRUE(tap(2.9));
    }
    // The first two taps show nothing; the third says that 2 are left and the fourth that 1 is.
    EXPECT_THAT(toasts.shown.first(2), ElementsAre(u"还有2切换设备端OTG模式"_s, u"还有1切换设备端OTG模式"_s));
    for (int i = 0; i < 6; ++i) EXPECT_FALSE(tap(3));
}

struct OtherInfoCase {
    quint16 gameType;
    QString info, shown;
};

// For 2001 and 2002, 0 is the right eye and 1 the left; for 2005 and 2006 it is the other way
// round. Other numbers mean both eyes, and text that isn't a number shows nothing. For 2010 the
// info is two numbers around a colon: an unknown first part leaves a leading space before the
// second, an unknown second part leaves no trailing one, and without a colon nothing is shown.
TEST_F(DeviceModel, TheExtraStateAsTheOperatorReadsIt) {
    ConnectedDeviceData device(u"A"_s, u"Lamp"_s, u"host"_s);
    OtherInfoCase cases[] = {
        {2001, u"0"_s, u"右眼"_s},
        {2002, u"1"_s, u"左眼"_s},
        {2004, u"7"_s, u"双眼"_s},
        {2005, u"0"_s, u"左眼"_s},
        {2006, u"1"_s, u"右眼"_s},
        {2006, u"-1"_s, u"双眼"_s},
        {2001, u"left"_s, {}},
        {2001, {}, {}},
        {2003, u"0"_s, {}},
        {2010, u"1:1"_s, u"集合 模糊"_s},
        {2010, u"0:2"_s, u"散开 破裂"_s},
        {2010, u"x:3"_s, u" 恢复"_s},
        {2010, u"1:4"_s, u"集合"_s},
        {2010, u"1:x"_s, u"集合"_s},
        {2010, u"1"_s, {}},
    };
    for (auto& [gameType, info, shown] : cases) {
        device.GameType = gameType;
        device.SysOtherInfo = info;
        EXPECT_EQ(device.GetOtherNameInfo(), shown) << gameType << info.toStdString();
    }
}

TEST_F(DeviceModel, ALostDeviceIsRemovedAfterAWhileUnlessItReturns) {
    for (const QString& mac : {u"A"_s, u"B"_s}) {
        auto device = logIn(mac);
        devices.RemoveBluetoothConnectedDataWhile(mac);
        EXPECT_EQ(device->State, DEVICE_STATE::DISCONNECTED_WHILE);
    }
    // After 29 seconds both devices are still held. B returns then, and its removal is called off.
    // For A the second call doesn't start the wait anew, or it would still be there after the 2
    // seconds that follow; at 31 in all it is gone.
    GlobalFunction::GTimer.Tick(0);
    GlobalFunction::GTimer.Tick(29);
    devices.RemoveBluetoothConnectedDataWhile(u"A"_s);  // gives it no more time
    logIn(u"B"_s);
    EXPECT_TRUE(devices.GetBluetoothConnectedData(u"A"_s));
    GlobalFunction::GTimer.Tick(2);
    EXPECT_FALSE(devices.GetBluetoothConnectedData(u"A"_s));
    EXPECT_TRUE(devices.GetBluetoothConnectedData(u"B"_s));
}

}  // namespace
