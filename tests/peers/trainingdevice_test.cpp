/*
 * Runs simulated training devices against the tablet's own server over loopback connections and
 * checks logins, trainings, checks, results and software packages. A device connects when it is
 * constructed and records what happens on its link as lines of text. Tests send it orders by its
 * mac, tick until an expected line, message or listed state appears, and only then take the next
 * step where the order matters. Messages that a test listens to are collected and, unless it says
 * otherwise, acknowledged.
 */
#include "training-device/trainingdevice.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QDir>
#include <QProcess>
#include <nlohmann/json.hpp>

#include "core/crc32tool.h"
#include "core/records/json.h"
#include "core/versionconfig.h"
#include "device/devicedatamanager.h"
#include "device/devicelog.h"
#include "device/lan.h"
#include "device/records/gamerecords.h"
#include "device/server/udpbroadcastserver.h"
#include "engine/itemparams.h"
#include "net/innernetbridge.h"
#include "net/messages/examinations.h"
#include "patients/gametypes.h"
#include "patients/playerunit.h"
#include "support/plans.h"
#include "support/support.h"
#include "training-device/answers.h"

using testing::Each;
using testing::HasSubstr;
using testing::Not;

namespace {

// Holds its log itself, and the link's callback points back to this object, so it has to stay at
// one address. Tests that need several keep them behind unique_ptr.
struct Device : TrainingDevice {
    explicit Device(int number, quint16 protocol = 3) : TrainingDevice(optionsOf(number, protocol)) {
        // Set before connecting, so that the first lines are recorded too.
        link.happened = [this](const QString& line) { lines.push_back(line.toStdString()); };
        link.connect();
    }
    // Static, because the base class needs the options before this object exists.
    static DeviceOptions optionsOf(int number, quint16 protocol) {
        DeviceOptions options;
        // Every number gives its own mac and its own loopback address: device 0 is
        // 00:00:00:00:00:10 and connects from 127.0.0.2. Numbers up to 89 keep the last part at
        // two digits.
        options.mac = format(u"00:00:00:00:00:{0}", number + 10);
        options.name = format(u"device {0}", number);
        options.port = static_cast<quint16>(WifiServerHandler::Instance().port);
        options.from = format(u"127.0.0.{0}", number + 2);
        options.protocol = protocol;
        options.speed = 100;
        options.checkSeconds = 2;
        return options;
    }
    const QString& mac() const { return link.options.mac; }
    // Counts the lines that contain the text, not how often it occurs in them.
    long count(const char* text) const {
        return std::ranges::count_if(lines, [=](auto& line) { return line.find(text) != line.npos; });
    }
    bool has(const char* text) const { return count(text) > 0; }
    static bool isLoggedIn(const std::unique_ptr<Device>& device) { return device->logins() > 0; }
    // Each login is recognised by this request in the log, so clearing the lines also sets the
    // count back to zero.
    long logins() const { return count("REQ_cmd_req_bt_is_need_update"); }
    std::vector<std::string> lines;
};

// The tablet with its server, and devices on the same machine.
struct TrainingDevices : LanTest {
    // Null while the tablet doesn't list the device. Tests look it up afresh each time instead of
    // keeping the pointer.
    static ConnectedDeviceData* listed(const Device& device) {
        return DeviceDataManager::Instance().GetBluetoothConnectedData(device.mac()).get();
    }
    template <class Message, class... Values>
    static void order(const Device& device, Values&&... values) {
        NewDeviceRequest<Message>(device.mac(), std::forward<Values>(values)...)->Send();
    }
    // What devices say under this protocol.
    void listen(NetProtocols protocol) {
        InnerNetBridge::Instance().Regist(protocol, {this, &TrainingDevices::keep});
    }
    // Keeps the message and confirms it by its index. The messages stay until a test clears them,
    // so in a test with several results heard[0] may be an old one.
    void keep(const Resp& message) {
        heard.push_back(message);
        if (acknowledges)
            NewDeviceRequest<REQ_cmd_req_bt_sure>(message.as<BluetoothIModelCmd>()->Mac, message.Index)
                ->Send();
    }
    // Set to false by a test that wants a result to remain unconfirmed.
    bool acknowledges = true;
    std::vector<Resp> heard;
};

TEST_F(TrainingDevices, OfAllVersionsAreListedAndComeBack) {
    std::vector<std::unique_ptr<Device>> devices;
    // The devices speak protocols 1, 2 and 3. Below they come back with 3 - i, so device 0 changes
    // from 1 to 3, device 2 from 3 to 1, and device 1 keeps 2.
    for (int i = 0; i < 3; ++i) devices.push_back(std::make_unique<Device>(i, i + 1));
    ASSERT_TRUE(tickUntil([&] { return std::ranges::all_of(devices, &Device::isLoggedIn); }));
    for (auto& device : devices) {
        device->lines.clear();  // the tablet guesses their version until they have spoken
        order<REQ_cmd_req_bt_change_devicename>(*device, u"new"_s);
    }
    for (int i = 0; i < 3; ++i) {
        SCOPED_TRACE(i);
        ASSERT_TRUE(tickUntil([&] { return devices[i]->has("RESP_cmd_resp_bt_change_devicename"); }));
        // The order to rename has been answered, but the tablet still lists the name from the
        // device's options.
        EXPECT_EQ(listed(*devices[i])->Name, format(u"device {0}", i));
        EXPECT_THAT(devices[i]->lines, Each(Not(HasSubstr("can't read"))));
        // The old device has to go first: in a plain assignment the new one would be constructed,
        // and connect with the same mac, while the old one still existed.
        devices[i].reset();
        devices[i] = std::make_unique<Device>(i, 3 - i);
    }
    EXPECT_TRUE(tickUntil([&] { return std::ranges::all_of(devices, &Device::isLoggedIn); }));
}

TEST_F(TrainingDevices, RunATraining) {
    Device device(0);
    // Checks for null first, because this is also asked before the device is listed.
    auto isIdle = [&] { return listed(device) && listed(device)->State == DEVICE_STATE::PARAMING; };
    ASSERT_TRUE(tickUntil(isIdle));
    listen(cmd_resp_bt_training_results);

    SubGameStereoTrainingParam param;
    // The patient 7 and the text "sign" have to come back in the result, and so does game 3 from
    // the list sent along.
    param.SubGameBaseTrainingParam::set(7, 1004, 1, 20, 60, 0, 0, 0, 0, u"sign"_s);
    order<REQ_cmd_req_bt_training_params>(device, GAME_TYPE_ENUM::STEREO,
                                          QString::fromUtf8(toJsonText(param)),
                                          u"[{\"GameType\":4,\"GameId\":3,\"GameName\":\"n\"}]"_s);
    // Each order waits for the device to report the step before it; the pause is only sent once
    // the training is under way.
    ASSERT_TRUE(tickUntil([&] { return device.has("RESP_cmd_resp_bt_begin_training_confirmed"); }));
    order<REQ_cmd_req_bt_begin_training_confirmed>(device);
    ASSERT_TRUE(tickUntil([&] { return device.has("RESP_cmd_resp_bt_e_orientation"); }));
    order<REQ_cmd_req_bt_running_state>(device, RUNNING_STATE::PAUSE);
    ASSERT_TRUE(tickUntil([&] { return listed(device)->State == DEVICE_STATE::GAME_PAUSE; }));
    EXPECT_EQ(listed(device)->GameType, 1004u);
    order<REQ_cmd_req_bt_running_state>(device, RUNNING_STATE::RESUME);
    // The result comes after resuming, without a further order from the tablet.
    ASSERT_TRUE(tickUntil([&] { return !heard.empty(); }));
    auto& result = *heard[0].as<Model_cmd_resp_bt_training_results>();
    EXPECT_EQ(result.PeopleId, 7u);
    EXPECT_EQ(result.GameId, 3u);
    EXPECT_EQ(result.TrainTime, 20u);
    EXPECT_EQ(result.LeftPosMirror, 999u);
    EXPECT_EQ(result.RandOnlyOneSign, u"sign"_s);
    order<REQ_cmd_req_bt_running_state>(device, RUNNING_STATE::OVER);
    EXPECT_TRUE(tickUntil(isIdle));
}

TEST_F(TrainingDevices, PlayTheGamesOfBothEyesWithoutTheOperator) {
    const std::pair<quint32, quint32> games[] = {{1002, 1001}, {1002, 1002},  {1002, 1003},  {1003, 2001},
                                                 {1003, 2002}, {1014, 14001}, {1014, 14002}, {1021, 0}};
    listen(cmd_resp_bt_training_results);
    // A new number for each game gives each device its own mac, by which its result is told from
    // earlier ones.
    for (int number = 0; auto [type, id] : games) {
        SCOPED_TRACE(id);
        Device device(number++);
        ASSERT_TRUE(tickUntil([&] { return device.logins() > 0; }));
        order<REQ_cmd_req_bt_training_params>(device, type,
                                              format(uR"({"GameType":{0},"GameTotalSecond":40})", type),
                                              format(uR"([{"GameId":{0}}])", id));
        order<REQ_cmd_req_bt_begin_training_confirmed>(device);
        auto result = [&] { return heard.back().as<Model_cmd_resp_bt_training_results>(); };
        // Results of earlier games are still in the list, so the last one counts only if it has
        // this device's mac. The check for an empty list must come first, because result() reads
        // the last element.
        ASSERT_TRUE(tickUntil([&] { return !heard.empty() && result()->Mac == device.mac(); }));
        EXPECT_GT(result()->CorrectCount, result()->WrongCount);
    }
}

TEST_F(TrainingDevices, ShowTheSizeThatTheOperatorSets) {
    Device device(0);
    device.link.options.hold = true;
    ASSERT_TRUE(tickUntil([&] { return device.logins() > 0; }));
    // Waits until the value turns up in the device's log. The raw strings below contain real
    // backslashes, since the searched JSON is itself quoted inside another text.
    auto shows = [&](const char* value) { return tickUntil([&] { return device.has(value); }); };
    auto begin = [&](quint32 type) {
        order<REQ_cmd_req_bt_training_params>(device, type, u"{}"_s, u"[]"_s);
        order<REQ_cmd_req_bt_begin_training_confirmed>(device);
    };
    begin(GAME_TYPE_ENUM::AFTERIMAGE_TRAIN);
    order<REQ_cmd_req_bt_afterimage_train>(device, 2);
    EXPECT_TRUE(shows(R"(\"Model\":2)"));

    begin(GAME_TYPE_ENUM::ADJUST);
    // Sends the answers 1, 2, 3, 4 in turn, 25 times each, without waiting. The size that is
    // ordered after them still has to be shown.
    for (int i = 0; i < 100; ++i) order<REQ_cmd_req_bt_A_recognition_result>(device, i % 4 + 1);
    order<REQ_cmd_req_bt_right_side_check_train>(device, uR"({"PSightingMarkSize":9})"_s);
    EXPECT_TRUE(shows(R"(\"EPosSizeIndex\":9)"));
}

TEST_F(TrainingDevices, GiveTheResultOfEveryCheck) {
    Device device(0);
    ASSERT_TRUE(tickUntil([&] { return device.logins(); }));
    listen(cmd_resp_bt_sys_check_result);
    // Goes through every number between the two types, so each of them must have parameters that
    // can be read and a check that gives a result.
    for (quint32 type = GAME_TYPE_ENUM::ADJUST_CHECK_PRE; type <= GAME_TYPE_ENUM::RDSCHECK; ++type) {
        SCOPED_TRACE(type);
        auto param = readGameParam(type, u"{\"PeopleId\":5,\"Sort\":\"3,1\",\"IsSkip\":1}"_s);
        order<REQ_cmd_req_bt_begin_check>(device, 9, 1, type, param);
        // Drops the result of the type before, so that heard[0] belongs to this one.
        heard.clear();
        ASSERT_TRUE(tickUntil([&] { return !heard.empty(); }));
        auto& result = *heard[0].as<Model_cmd_resp_bt_sys_check_result>();
        EXPECT_EQ(result.RandOnlyOneSign, param->RandOnlyOneSign);
        EXPECT_EQ(result.CheckIndex, 9u);
        REQ_cmd_peoplecheckmsgup_req request(result.PeopleID, result.GameType, result.CheckIndex,
                                             device.mac());
        // The device's result has to fit the request that reports this type of check, and patient
        // 5 and the type have to arrive in it.
        EXPECT_NO_THROW(request.SetCheckResult(*result.SaveData));
        EXPECT_EQ(request.peopleid, 5u);
        EXPECT_EQ(request.checktype, type);
    }
}

// A result that was not confirmed has to come again after the link is cut, and one that was
// confirmed must not.
TEST_F(TrainingDevices, TellAResultUntilItIsAcknowledged) {
    Device device(0);
    ASSERT_TRUE(tickUntil([&] { return device.logins(); }));
    listen(cmd_resp_bt_sys_check_result);
    acknowledges = false;
    order<REQ_cmd_req_bt_begin_check>(device, 9, 1, 2003, readGameParam(2003, u"{}"_s));
    ASSERT_TRUE(tickUntil([&] { return heard.size() == 1; }));
    acknowledges = true;
    device.link.cut();
    ASSERT_TRUE(tickUntil([&] { return heard.size() == 2; }));

    // The answer to this later order shows that the device has got past the acknowledgement, so
    // the next cut can't overtake it.
    order<REQ_cmd_req_bt_get_sound>(device);  // behind the acknowledgement
    ASSERT_TRUE(tickUntil([&] { return device.has("RESP_cmd_resp_bt_get_sound_complete"); }));
    device.link.cut();
    // The first login and one after each of the two cuts.
    ASSERT_TRUE(tickUntil([&] { return device.logins() == 3; }));
    EXPECT_EQ(device.count("RESP_cmd_resp_bt_sys_check_result"), 2);
}

// A result changes the plan: one of a patient who has made no progress has to leave it as it is.
TEST(TrainingResults, HaveTheValuesOfTheirItem) {
    // Each item is paired with the values expected in its result. The names need not match: a
    // righteyepositive of 3 with eyeNMT=2 is expected as 3 in both LeftPosMirror and
    // LeftNegMirror, while the first case has its values on the right.
    struct {
        const char *item, *result;
    } cases[] = {
        {"traintype=12 eyeNMT=1 righteyepositive=2 righteyenegative=7 ppicsize=3 npicsize=4 stepspan=1",
         R"({"EyeNMT":1,"RightPosMirror":2,"RightNegMirror":7,"PPicSize":3,"NPicSize":4,"stepspan":1})"},
        {"traintype=23 eyeNMT=2", R"({"EyeNMT":2})"},
        {"traintype=36 eyeNMT=1 fusiontype=2 fusiondivide=8 fusionconverge=25 sightingmarktype=1",
         R"({"EyeNMT":1,"FusionType":2,"fusiondivide":8,"fusionconverge":25,"SightingMarkType":1})"},
        {"traintype=31 fusiondivide=8 fusionconverge=25", R"({"ExamRHDivide":8,"ExamRHFucou":999})"},
        {"traintype=42 eyeNMT=1 stere=200", R"({"EyeNMT":1,"stere":200})"},
        {"traintype=112 eyeNMT=1 fusiontype=2", R"({"EyeNMT":1,"Fusiontraintype":2})"},
        {"traintype=131 ppicsize=2", R"({"EyeNMT":0,"PPicSize":2})"},
        {"traintype=213 eyeNMT=2 righteyepositive=3", R"({"EyeNMT":2,"LeftPosMirror":3,"LeftNegMirror":3})"},
        {"traintype=214 eyeNMT=3 righteyenegative=12 ppicsize=1 sightingmarktype=1",
         R"({"EyeNMT":3,"LeftNegMirror":12,"PPicSize":1,"SightingMarkType":1})"},
    };
    for (auto [values, expected] : cases) {
        PlanItem item = itemWith(values);
        Game game;
        // The item becomes the parameters of a game, and these must lead back to the same item
        // code before the made-up result is compared.
        game.parameters = trainingParamOf(*trainKind(item.traintype)->make(item), PlayerUnit(7));
        EXPECT_EQ(itemCode(*game.parameters), item.traintype);
        auto result = toJson(*madeUpTraining(game)), wanted = nlohmann::ordered_json::parse(expected);
        // Only the names listed in the case are compared. One that is missing from the result
        // reads as null and fails.
        for (auto& [name, value] : wanted.items()) EXPECT_EQ(result[name], value) << values << ": " << name;
    }
}

// Something that doesn't repeat itself soon.
QByteArray manyBytes(int count) {
    QByteArray bytes(count, Qt::Uninitialized);
    // Unsigned arithmetic wraps at 32 bits, so each call gives the same series. The top byte is
    // taken because the low bits of such a series repeat quickly: value 1 gives byte 0, the next
    // value, 1015568748, gives 60.
    for (quint32 i = 0, value = 1; i < static_cast<quint32>(count); ++i, value = value * 1664525 + 1013904223)
        bytes[i] = static_cast<char>(value >> 24);
    return bytes;
}

// Puts a package of 20 million bytes in place before a test body creates its first device, so that
// the device is offered it at login.
struct DevicePackages : TrainingDevices {
    DevicePackages() {
        QFile package(VersionCtr::GetAPKBPath());
        QDir().mkpath(VersionCtr::baseDataPath());
        EXPECT_TRUE(package.open(QIODevice::WriteOnly));
        package.write(manyBytes(20'000'000));
        package.close();
        auto& config = VersionCtr::OutVersionConfig.Config.ApkB;
        config.AppVersionCode = u"2.0.0"_s;
        // Computed from the file by its name, so the package must have been written and closed
        // before.
        config.Crc = VersionCtr::verifiedCrcB = CRC32Tool::GetFileCRC32(package.fileName());
    }
};

TEST_F(DevicePackages, ArriveWhileTheLogTravelsTheOtherWay) {
    Device device(0);
    QByteArray log = device.transfers.log = manyBytes(10'000'000);
    // The log is asked for only once the package has begun, so that both large transfers share the
    // link.
    ASSERT_TRUE(tickUntil([&] { return device.has("REQ_cmd_req_bt_update_apk_begin"); }));
    order<REQ_cmd_req_bt_need_giveme_log>(device);
    ASSERT_TRUE(tickUntil([&] { return device.has("RESP_cmd_resp_bt_confirm_update_apk"); }));
    EXPECT_EQ(device.count("RESP_cmd_resp_bt_update_apk_errorcrc32"), 0);
    ASSERT_TRUE(tickUntil([&] { return QFileInfo(DeviceLog::path(device.mac())).size() >= log.size(); }));
    // Compared inside EXPECT_TRUE, so a failure doesn't print ten million bytes twice.
    EXPECT_TRUE(contentOf(DeviceLog::path(device.mac())) == log);
    // It comes back with its new software, and gets no other.
    ASSERT_TRUE(tickUntil([&] { return device.logins() == 2; }));
    // Of the two logins just one was told that there is no update: the second.
    EXPECT_EQ(device.count("\"Update\":0"), 1);
}

TEST_F(DevicePackages, MayEndInTheMiddle) {
    auto device = std::make_unique<Device>(0);
    // Progress above zero means that the package is on its way, so the device disappears in the
    // middle of it.
    ASSERT_TRUE(
        tickUntil([&] { return DeviceDataManager::Instance().GetUpdateProgress(device->mac()) > 0; }));
    device.reset();
    // The same number gives the same mac, so the tablet meets a device whose transfer was broken
    // off and has to bring the package to its end.
    device = std::make_unique<Device>(0);
    EXPECT_TRUE(tickUntil([&] { return device->has("RESP_cmd_resp_bt_confirm_update_apk"); }));
}

TEST_F(TrainingDevices, TheProgramFindsTheTablet) {
    QProcess program;
    program.start(QCoreApplication::applicationDirPath() + u"/training-device"_s,
                  {u"--mac"_s, u"found"_s, u"--name"_s, u"one"_s, u"--from"_s, u"127.0.9.5"_s, u"--find"_s});
    // Broadcasts again in every round, because one sent before the program listens would be lost.
    // Each round waits up to 100 milliseconds for its output.
    ASSERT_TRUE(pumpUntil([&] {
        auto& tablet = UdpBroadcastServer::Instance();
        tablet.BroadcastByHotIp(u"127.0.9.1"_s, u"127.0.0.1"_s, server.port, u"tablet"_s);
        return program.waitForReadyRead(100);
    }));
    // The second "tablet" is the name given in the broadcast.
    EXPECT_EQ(program.readLine(), "found the tablet tablet\n");
    // Finding the tablet is not enough: the program also has to connect and be listed under the
    // mac from its command line.
    EXPECT_TRUE(tickUntil(
        [] { return DeviceDataManager::Instance().GetBluetoothConnectedData(u"found"_s) != nullptr; }));
    program.kill();
    program.waitForFinished();
}

}  // namespace
