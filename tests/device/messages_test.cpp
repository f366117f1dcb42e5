/*
 * Writes device messages to bytes and reads them back, in both directions. Requests to a device go
 * through bytesOf and readRequest; messages from a device go through writeDeviceMessage and
 * receive, which hands the bytes to ProtoManager and catches in heard what InnerNetBridge passes
 * on. The version that NetConfig keeps for a MAC shapes the header, so a test sets it before it
 * writes. Some tests go through the whole catalogue of types; the others pin down exact bytes, and
 * what becomes of a message that is cut short.
 */
#include <gmock/gmock.h>

#include <QSet>

#include "core/records/json.h"
#include "device/messages/catalogue.h"
#include "device/messages/control.h"
#include "device/messages/examinations.h"
#include "device/messages/packages.h"
#include "device/messages/trainings.h"
#include "device/records/gamerecords.h"
#include "net/filled.h"
#include "net/innernetbridge.h"
#include "net/netconfig.h"
#include "net/protomanager.h"
#include "patients/gametypes.h"
#include "platform/clock.h"
#include "support/support.h"

using testing::ElementsAre;

namespace {

struct DeviceMessages : testing::Test, Owner {
    DeviceMessages() { addDeviceMessages(); }

    void hear(const Resp& message) { heard = message; }

    // Listens for the protocol in the first two bytes of the body just while it is read. The
    // result comes out of heard, so use it before the next call, which resets that.
    template <class T = BluetoothIModelCmd>
    const T* receive(const QByteArray& body) {
        // Without the reset, a message that is dropped would look like the one received before it.
        heard = {};
        int protocol = qFromBigEndian<quint16>(body.constData());
        InnerNetBridge::Instance().Regist(protocol, {this, &DeviceMessages::hear});
        ProtoManager::Instance().TryDeserialize(body + "\r\n");
        InnerNetBridge::Instance().Remove(protocol, {this, &DeviceMessages::hear});
        return heard.as<T>();
    }

    static QByteArray bytesOf(const Request& request) {
        DataStream writer;
        request.Serialize(writer);
        return writer.ToByteArray().toHex();
    }
    // What follows the header of version 1 and the MAC "A".
    template <class T, class... Values>
    static QByteArray fieldsOf(Values&&... values) {
        // 24 hex digits are 12 bytes. Another version or a longer MAC would need another number
        // here.
        return bytesOf(*NewDeviceRequest<T>(u"A"_s, std::forward<Values>(values)...)).sliced(24);
    }

    Resp heard;
};

// Compares the bytes of the copy with those of the original, which checks all fields of any type
// without a comparison of its own. Types that belong to neither direction are passed over.
TEST_F(DeviceMessages, AllAreThereAndReadBackAsWritten) {
    QSet<int> toDevices, fromDevices;
    for (const MessageType* type : messageTypes()) {
        SCOPED_TRACE(type->name);
        if (type->protocol >= 24996) {
            toDevices += type->protocol;
            std::unique_ptr<Record> record = type->record()->make();
            fill(*record);
            auto& request = static_cast<BluetoothRequest&>(*record);
            // The piece has to be as long as the Size that the record states.
            if (auto* chunk = dynamic_cast<REQ_cmd_req_bt_update_apking*>(&request))
                chunk->Bytes = QByteArray(chunk->Size, 'x');
            for (quint16 version : {1, 2}) {
                NetConfig::setVersionOf(request.Mac, version);
                // Version 1 carries no index, so it must read back as 0. 513 is 0x0201: its two
                // bytes differ, and both are in use.
                request.BluetoothRequest::Index = version == 1 ? 0 : 513;
                auto copy = std::static_pointer_cast<BluetoothRequest>(
                    readRequest(QByteArray::fromHex(bytesOf(request)) + "\r\n"));
                ASSERT_TRUE(copy);
                EXPECT_EQ(copy->Index, request.BluetoothRequest::Index);
                EXPECT_EQ(bytesOf(*copy), bytesOf(request));
            }
        } else if (Resp::isDeviceProtocol(type->protocol)) {
            fromDevices += type->protocol;
            std::unique_ptr<Record> record = type->record()->make();
            fill(*record);
            auto& model = static_cast<BluetoothIModelCmd&>(*record);
            for (quint16 version : {1, 2}) {
                QByteArray body = writeDeviceMessage(type->protocol, version, 513, model);
                const BluetoothIModelCmd* copy = receive(body);
                ASSERT_TRUE(copy);
                EXPECT_EQ(heard.Index, version == 1 ? 0 : 513);
                EXPECT_EQ(writeDeviceMessage(type->protocol, version, 513, *copy).toHex(), body.toHex());
            }
        }
    }
    // The sets count distinct protocols, so two types with the same number show up here, as does a
    // type that is added to the catalogue or lost from it.
    EXPECT_EQ(toDevices.size(), 45);
    EXPECT_EQ(fromDevices.size(), 36);
}

TEST_F(DeviceMessages, BytesOfAFew) {
    Clock::set([] { return QDateTime(QDate(2024, 3, 5), QTime(9, 7, 1, 250)); });
    NetConfig::setVersionOf(u"A"_s, 2);
    auto login = NewDeviceRequest<REQ_cmd_req_bt_connected_confirmed>(u"A"_s);
    login->BluetoothRequest::Index = 7;
    // After the header come seven numbers of four bytes: 2024 is 7e8, then month, day, hour,
    // minute and second, and 250 milliseconds are fa.
    EXPECT_EQ(bytesOf(*login),
              "61a8000000090007000000024100"
              "000007e80000000300000005000000090000000700000001000000fa");

    NetConfig::setVersionOf(u"A"_s, 1);
    EXPECT_EQ(fieldsOf<REQ_cmd_req_bt_sure>(7), "0007");
    EXPECT_EQ(fieldsOf<REQ_cmd_req_bt_running_state>(RUNNING_STATE::OVER_STEP), "0003");
    // The width belongs to the field, not to the value: 40000 fills two bytes as 9c40, -2 takes
    // four.
    EXPECT_EQ(fieldsOf<REQ_cmd_req_bt_variable_train>(40000, -2), "9c40fffffffe");
    EXPECT_EQ(fieldsOf<REQ_cmd_req_bt_blend_rest>(1, 2, 0.5f, 1.f, -2.f),
              "00000001000000023f0000003f800000c0000000");
    // The length before a text counts its closing 0, so "a" has length 2. A single space and a
    // null text are both written as an empty one: length 1 and the 0.
    EXPECT_EQ(fieldsOf<REQ_cmd_req_bt_update_apk_begin>(2, u"a"_s, 0x123456789u, u" "_s, QString()),
              "0002000000026100"
              "0000000123456789"
              "0000000100"
              "0000000100");

    // These three are laid out differently: after the protocol, numbers have their low byte first,
    // and texts have no closing 0. In the last one the MAC has a length of 1 before it, and 258,
    // the size of the whole log, takes eight bytes that begin with 02 01.
    EXPECT_EQ(writeDeviceHello(u"A"_s).toHex(), "4e1d41");
    EXPECT_EQ(writePackageRequest(u"A"_s, 2).toHex(), "3abb0200000041");
    EXPECT_EQ(writeLogPiece(u"A"_s, 258, "log").toHex(), "3abe00000000010000004102010000000000006c6f67");
}

// The request keeps the shared param and turns it into text only when it is serialized. Each new
// request gives the param a new sign, so the second one changes what the first will send, too.
// Fields that the param doesn't know, such as Step, are not passed on.
TEST_F(DeviceMessages, AStepOfAnExaminationCarriesItsParametersAsTheyAreWhenItIsSent) {
    auto param =
        readGameParam(GAME_TYPE_ENUM::NRA_CHECK, uR"({"PeopleId":5,"Picsize":4,"Sort":"1,2","Step":3})"_s);
    ASSERT_TRUE(param);
    auto first = NewDeviceRequest<REQ_cmd_req_bt_begin_check>(u"A"_s, 3, 1, GAME_TYPE_ENUM::NRA_CHECK, param);
    QString sign = param->RandOnlyOneSign;
    EXPECT_EQ(sign.size(), 36);
    auto second =
        NewDeviceRequest<REQ_cmd_req_bt_begin_check>(u"A"_s, 3, 1, GAME_TYPE_ENUM::NRA_CHECK, param);
    EXPECT_NE(param->RandOnlyOneSign, sign);
    param->RandOnlyOneSign = u"s"_s;

    // Cuts off the header. Then 12 bytes of numbers and the 4 of the text's length come before the
    // JSON, and a closing 0 after it.
    QByteArray fields = QByteArray::fromHex(bytesOf(*first)).sliced(12);
    EXPECT_EQ(
        fields.sliced(12 + 4).chopped(1),
        R"({"PeopleId":5,"GameType":0,"GameId":0,"GameTotalSecond":0,"Pupillarydis":0,"Keyboardcontrol":0,)"
        R"("Voicecontrol":0,"IsWatchDemo":0,"VoiceTipSpeed":0,"RandOnlyOneSign":"s","LefteyePositive":0,)"
        R"("LefteyeNegative":0,"RighteyePositive":0,"RighteyeNegative":0,"Picsize":4,"Sort":"1,2",)"
        R"("LeftPicsize":0,"RightPicsize":0})");
    EXPECT_EQ(bytesOf(*second), bytesOf(*first));
}

// Tries each length from the bare protocol upwards. Logins are left out because they may lawfully
// end early.
TEST_F(DeviceMessages, OneThatIsCutShortIsDroppedAndLogged) {
    for (const MessageType* type : messageTypes()) {
        if (!Resp::isDeviceProtocol(type->protocol) || type->protocol == cmd_resp_bt_login) continue;
        std::unique_ptr<Record> record = type->record()->make();
        fill(*record);
        QByteArray body =
            writeDeviceMessage(type->protocol, 3, 513, static_cast<const BluetoothIModelCmd&>(*record));
        for (qsizetype size = 2; size < body.size() - 1; ++size) {  // a last text may lack its closing 0
            SCOPED_TRACE(format(u"{0} {1} of {2}", type->name, size, body.size()).toStdString());
            // Empties the log, so that the error found below belongs to this length.
            takeLog();
            receive(body.first(size));
            EXPECT_FALSE(heard.type);
            EXPECT_FALSE(takeLog().filter(u"[Error]"_s).isEmpty());
        }
    }
}

TEST_F(DeviceMessages, ALoginMayLackTheUsbRole) {
    Model_cmd_resp_bt_connected_confirmed model;
    model.Mac = u"A"_s;
    model.Name = u"n"_s;
    model.OTGPattern = u"peripheral"_s;
    QByteArray body = writeDeviceMessage(cmd_resp_bt_login, 1, 0, model);
    EXPECT_EQ(receive<Model_cmd_resp_bt_connected_confirmed>(body)->OTGPattern, u"peripheral"_s);
    EXPECT_STREQ(heard.type->name, "RESP_cmd_resp_bt_connected_confirmed");  // in the log
    // The last field takes 15 bytes: 4 for its length, 10 letters and the closing 0. So 15 removes
    // all of it, 12 leaves three bytes of the length, and 5 leaves "periph". Each time the role
    // reads as "host" and the rest of the login still counts.
    for (int missing : {15, 12, 5}) {
        SCOPED_TRACE(missing);
        auto* read = receive<Model_cmd_resp_bt_connected_confirmed>(body.chopped(missing));
        ASSERT_TRUE(read);
        EXPECT_EQ(read->Name, u"n"_s);
        EXPECT_EQ(read->OTGPattern, u"host"_s);
    }
}

}  // namespace
