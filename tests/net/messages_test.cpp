/*
 * Pins down the exact bytes of requests and the reading of a few models, so that a changed field
 * order, width or default is noticed. Requests are built, written to a stream and compared as hex
 * text, with the clock fixed so that the time in the header is known. The request counter and the
 * current operator are static and outlive a test, so a test that depends on them sets them first.
 * Other tests cover numbering across the 16-bit limit, storing as JSON, and how check and training
 * values find their fields.
 */
#include <gmock/gmock.h>

#include "core/records/json.h"
#include "net/messages/account.h"
#include "net/messages/checktemplates.h"
#include "net/messages/examinations.h"
#include "net/messages/patients.h"
#include "net/messages/plans.h"
#include "net/messages/trainings.h"
#include "net/messages/trends.h"
#include "net/netconfig.h"
#include "platform/clock.h"
#include "platform/text.h"

using testing::ElementsAre;

namespace {

// Two hex digits stand for one byte, so offsets into the result are twice those in the message.
QByteArray bytesOf(const Request& request) {
    DataStream writer;
    request.Serialize(writer);
    return writer.ToByteArray().toHex();
}

// What follows the header of an operator's request.
QByteArray fieldsOf(const Request& request) { return bytesOf(request).sliced(32); }

struct Messages : testing::Test {
    Messages() {
        // The time field becomes 01020304, four different bytes, so a wrong byte order would show.
        Clock::set([] { return QDateTime::fromSecsSinceEpoch(0x01020304); });
    }
};

// Index and operator are fixed when a request is made, not when it is written. The counter at 6
// gives the index 7, and the operator stays 42, or 2a, although 43 is current by then.
TEST_F(Messages, Headers) {
    NetConfig::TCPIndex = 6;
    TcpUserRequest::SetUserId(42);
    auto request = NewRequest<REQ_cmd_peopledel_req>(5);
    TcpUserRequest::SetUserId(43);  // another operator logs in before it is sent
    EXPECT_EQ(bytesOf(*request),
              "2851"
              "0000"
              "0009"
              "0007"
              "01020304"
              "0000002a"
              "00000005");
    EXPECT_TRUE(bytesOf(*NewRequest<REQ_cmd_peopleexam_req>())
                    .startsWith("285b"
                                "0001"
                                "0009"
                                "0008"));

    EXPECT_EQ(REQ_cmd_peopleexam_req().ToString(), u"Request:REQ_SERVER_TCP,10331,1"_s);

    // The counter has 16 bits, so the index after 65535 is 0.
    NetConfig::TCPIndex = 65535;
    // A login has no operator after the time. Each text travels behind its length, which includes
    // a closing zero byte: a has length 2, and the empty text still has length 1.
    EXPECT_EQ(bytesOf(*NewRequest<REQ_cmd_login_req>(u"a"_s, u"b"_s, u""_s)),
              "2711"
              "0000"
              "0009"
              "0000"
              "01020304"
              "000000026100"
              "000000026200"
              "0000000100");
}

// A number moves the counter only if it is ahead on the 16-bit circle. From 65534 to 2 are four
// steps forward, so 3 comes next. Seen from 3, 65534 lies five steps back and is ignored, so 4
// follows.
TEST_F(Messages, IndexesGoOnBehindTheNewestOne) {
    struct Case {
        quint16 last, other, next;
    };
    for (auto [last, other, next] :
         {Case{5, 900, 901}, Case{900, 5, 901}, Case{3, 65534, 4}, Case{65534, 2, 3}}) {
        NetConfig::TCPIndex = last;
        NetConfig::numberBehind(other);
        EXPECT_EQ(NetConfig::GetAutoIncrementTCPIndex(), next);
    }
}

TEST_F(Messages, AStoredRequestComesBackAsItWas) {
    TcpUserRequest::SetUserId(42);
    // Both kinds of quotation marks are in the text, as they would break a stored form that does
    // not escape them.
    auto request = NewRequest<REQ_cmd_peoplecheckmsgup_req>(1, 2001, 3, u"it's \"a\" mac"_s);
    TcpUserRequest::SetUserId(43);
    REQ_cmd_peoplecheckmsgup_req again;
    // Index and operator have to come from the stored text. A request that took the current
    // operator would differ in the bytes, 2b instead of 2a.
    ASSERT_TRUE(fromJsonText(again, toJsonText(*request)));
    EXPECT_EQ(bytesOf(again), bytesOf(*request));

    REQ_cmd_peopleinfo_req old;  // from before the operator was stored too
    // Where the stored text names no operator, the current one is used: 43, written as 2b. The
    // sign is restored too but is not part of the message.
    ASSERT_TRUE(fromJsonText(old, R"({"peopleid":9,"TcpIndex":8,"Sign":1})"));
    EXPECT_EQ(bytesOf(old),
              "2789"
              "0000"
              "0009"
              "0008"
              "01020304"
              "0000002b"
              "00000009");
    EXPECT_EQ(old.Sign, 1);
}

TEST_F(Messages, ListsInRequestsTravelBehindTheirLength) {
    CheckTypeIdItem item;
    // The order of set() is not the order of sending: 0x11 is given first but travels behind the
    // 2.
    item.set(0x11, 2);
    EXPECT_EQ(fieldsOf(*NewRequest<REQ_cmd_peoplechecktypelist_req>(5, QList{item, item})),
              "00000005"
              "00000002"
              "00000002"
              "00000011"
              "00000002"
              "00000011");
    // An empty list still sends its length, or the reader would take the next bytes for it.
    EXPECT_EQ(fieldsOf(REQ_cmd_peoplechecktypelist_req()),
              "00000000"
              "00000000");

    REQ_cmd_usernewchecktemplate_req_CheckItem check;
    check.set(13, true, 4);
    // The truth value takes four bytes like the numbers around it.
    EXPECT_EQ(fieldsOf(*NewRequest<REQ_cmd_changechecktemplate_req>(5, u"a"_s, QList{check})),
              "00000005"
              "000000026100"
              "00000001"
              "0000000d"
              "00000001"
              "00000004");
}

// SetRead() and SetAdjust() fill fields whose order in the message differs from that of their
// arguments, so the whole sequence is compared.
TEST_F(Messages, PlanItemsTravelInTheirOwnOrder) {
    auto plan = NewRequest<REQ_cmd_peopletrainchange_req>(1, 2, 211, 600);
    auto lenses = [&] {
        return QList{plan->lefteyepositive, plan->lefteyenegative, plan->righteyepositive,
                     plan->righteyenegative};
    };
    // The first argument picks the lens field: with 2 the value 13 goes to righteyepositive. With
    // 4 none of these four fields is written, so 99 does not appear and 13 stays.
    plan->SetRead(2, 12, 13, 14, 15, 16, 17, 18, 19);
    EXPECT_THAT(lenses(), ElementsAre(0, 0, 13, 0));
    plan->SetRead(4, 12, 99, 14, 15, 16, 17, 18, 19);
    EXPECT_THAT(lenses(), ElementsAre(0, 0, 13, 0));
    plan->SetAdjust(1, 2, 7, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13);

    QList<quint32> sent;
    DataStream reader(QByteArray::fromHex(fieldsOf(*plan)));
    while (!reader.IsEnd()) sent += reader.ReadInt32();
    EXPECT_THAT(sent, ElementsAre(1, 2, 211, 600, 1, 2, 4, 5, 6, 7, 8, 9, 10, 11, 0, 0, 17, 0, 0, 0, 0, 0, 18,
                                  12, 7, 13, 16));
    // The caller gives only the 5. The 1 and the 10 behind it are defaults that are sent along.
    EXPECT_EQ(fieldsOf(*NewRequest<REQ_cmd_peopletraininfo_req>(5)),
              "00000005"
              "00000001"
              "0000000a");
}

// Looks at the names because a swap of two fields of equal width would not change the length of
// the message. Adding a field changes the count of 53 and may shift both slices.
TEST_F(Messages, ATrainingResultTravelsInItsOwnOrder) {
    QStringList names;
    for (const Field& field : REQ_cmd_peopletrainup_req::staticType()->wire())
        names += QString::fromLatin1(field.name);
    EXPECT_EQ(names.size(), 53);
    EXPECT_EQ(names.sliced(9, 3).join(u' '), u"averageperiod PPicSize LeftPosMirror"_s);
    EXPECT_EQ(names.sliced(36, 13).join(u' '),
              u"stepspan POriPicSize NOriPicSize NPicSize PosCorrectCount PosTotalCount PosAccuracy "
              u"NegCorrectCount "
              u"NegTotalCount NegAccuracy Relax Nervous State"_s);
}

RECORD(SubGameBlendCheckSaveData, Record,
       (Int32, exam_rh_divide_FL, exam_rh_divide_MH, exam_rh_divide_HF, exam_rh_fucou_FL, exam_rh_fucou_MH,
        exam_rh_fucou_HF, rhpictype),
       (String32, Sort), (Int32, isSkip));

TEST_F(Messages, ACheckTakesItsOwnResult) {
    SubGameBlendCheckSaveData result;
    // Different numbers for the first seven fields make a mix-up visible. Divide values go to the
    // pos fields and fucou values to the neg fields, with MH for left, FL for right and HF for
    // both: the 12 in exam_rh_divide_MH ends up as leftpostime.
    result.set(1, 12, 3, 4, 5, 6, 7, u"2,1"_s, 1);
    REQ_cmd_peoplecheckmsgup_req request(1, 2010, 3, u"mac"_s);
    request.SetCheckResult(result);
    EXPECT_THAT((QStringList{request.leftpostime, request.leftnegtime, request.rightpostime,
                             request.rightnegtime, request.bothpostime, request.bothnegtime, request.sort}),
                ElementsAre(u"12"_s, u"5"_s, u"1"_s, u"4"_s, u"3"_s, u"6"_s, u"2,1"_s));
    EXPECT_EQ(request.IsSkipCheckResult, 1u);
    EXPECT_EQ(request.peopleid, 1u);

    // The type of the check decides what happens to the same result: 2010 takes it over, 2003
    // throws, and 2000 leaves the fields empty without complaint.
    request.checktype = 2003;
    EXPECT_THROW(request.SetCheckResult(result), std::invalid_argument);
    REQ_cmd_peoplecheckmsgup_req other(1, 2000, 3, u"mac"_s);
    other.SetCheckResult(result);
    EXPECT_EQ(other.leftpostime, QString());
    EXPECT_EQ(other.cratetimestamp, 0x01020304u);
}

// The sign starts at 1 and follows the last argument of SetData(), so a 0 has to replace the
// default.
TEST_F(Messages, ModelsWithTheirOwnWays) {
    Model_cmd_peopletraindaylist_sucItem day;
    EXPECT_EQ(day.Sign, 1);
    day.SetData(1, 2, 3, 0);
    EXPECT_EQ(day.Sign, 0);

    Model_cmd_peopleronghelist_sucItem fusion;
    DataStream reader(QByteArray::fromHex("00000001 00000002 00000003 fffffffb fffffffb"));
    readRecord(reader, fusion);
    // The same four bytes fffffffb are read into both fields: unsigned they are 4294967296 less 5,
    // signed they are -5.
    EXPECT_EQ(fusion.exam_rh_fucou, 4294967291u);
    EXPECT_EQ(fusion.exam_rh_divide, -5);
}

}  // namespace
