/*
 * Pins down the byte format of the link at two levels. DataStream writes and reads single values,
 * and the tests spell out the expected bytes in hex, including where reading must throw EndOfData.
 * DataHolder collects the bytes as they arrive and cuts them into frames by the length at their
 * head: `IsFinished` tells that a body lies in `mRecvData`, and `RemoveFromHead` moves on to the
 * next. A length that can't be true breaks the holder until `Reset`.
 */
#include <gmock/gmock.h>

#include <QStringList>

#include "net/dataholder.h"
#include "net/datastream.h"
#include "platform/text.h"
#include "support/support.h"

using testing::ElementsAre;

namespace {

QByteArray hex(const char* digits) { return QByteArray::fromHex(digits); }

TEST(DataStream, WritesEachTypeToTheByte) {
    DataStream stream;
    // Takes the bytes out and leaves a new stream behind, so each line below starts empty and with
    // the default byte order.
    auto written = [&] { return std::exchange(stream, DataStream()).ToByteArray().toHex(' '); };
    EXPECT_EQ((stream.WriteInt32(1), written()), "00 00 00 01");
    EXPECT_EQ((stream.WriteSInt16(-2), written()), "ff fe");
    EXPECT_EQ((stream.WriteFloat(1.0f), written()), "3f 80 00 00");
    EXPECT_EQ((stream.WriteInt16(20002), written()), "4e 22");
    EXPECT_EQ((stream.WriteUInt64(258), written()), "00 00 00 00 00 00 01 02");
    // The length counts the closing zero: three letters give 4, and the two characters below,
    // three bytes each in UTF-8, give 7.
    EXPECT_EQ((stream.WriteString32(u"abc"_s), written()), "00 00 00 04 61 62 63 00");
    EXPECT_EQ((stream.WriteString32(u"近用"_s), written()), "00 00 00 07 e8 bf 91 e7 94 a8 00");
    // A null text, an empty one and one of blanks alone all become a length of 1 and the zero.
    // `WriteString8` keeps its blanks.
    for (const QString& blank : {QString(), u""_s, u"  \u3000"_s})
        EXPECT_EQ((stream.WriteString32(blank), written()), "00 00 00 01 00");
    EXPECT_EQ((stream.WriteString8(u"  "_s), written()), "02 20 20");
    EXPECT_EQ((stream.WriteString16(u"é"_s), written()), "00 02 c3 a9");
    EXPECT_EQ((stream.SetBigEndian(false), stream.WriteInt32(1), written()), "01 00 00 00");
}

TEST(DataStream, ReadsWhatIsThereAndThrowsAtTheEnd) {
    DataStream stream(hex("ffff ffff 00000001 00 00000007 e8bf91e794a8"));
    EXPECT_EQ(stream.ReadInt16(), 65535);
    EXPECT_EQ(stream.ReadSInt16(), -1);
    EXPECT_EQ(stream.ReadString32(), QString());
    // 2 + 2 + 4 + 1 bytes: two numbers, a length and the closing zero.
    EXPECT_EQ(stream.Position(), 9);
    EXPECT_EQ(stream.ReadString32(), u"近用"_s);  // the closing 0 is missing
    EXPECT_THROW(stream.ReadByte(), EndOfData);
    EXPECT_EQ(stream.ToByteArray().size(), 19);

    // Only the closing zero may be missing. In the fourth case 4 bytes are announced and 2 are
    // there, which is one too few even without the zero.
    for (const char* bad : {"000000", "00000000", "ffffffff 00", "00000004 6162", "7fffffff 6162"})
        EXPECT_THROW(DataStream(hex(bad)).ReadString32(), EndOfData) << bad;
    // Unlike `ReadString32`, this takes what is there when the length promises more.
    EXPECT_EQ(DataStream(hex("09 61 62")).ReadString8(), u"ab"_s);
}

TEST(DataStream, OverBytesKeepsTheirLength) {
    // Covers four bytes from offset 1, that is 02 03 04 05.
    DataStream stream(hex("01 02 03 04 05 06"), 1, 4);
    stream.WriteInt16(0x0a0b);
    // Needs four bytes where two are left, and must leave those two untouched.
    EXPECT_THROW(stream.WriteInt32(0), EndOfData);
    EXPECT_EQ(stream.ToByteArray(), hex("0a 0b 04 05"));
    EXPECT_EQ(stream.Seek(-1, DataStream::End), 3);
    EXPECT_EQ(stream.ReadByte(), 5);
    EXPECT_THROW(stream.Seek(5, DataStream::Begin), EndOfData);
}

TEST(DataStream, EndsBeforeTheLineEndOfAFrame) {
    DataStream stream(hex("07 0d 0a"));
    EXPECT_FALSE(stream.IsEnd());
    stream.ReadByte();
    EXPECT_TRUE(stream.IsEnd());
    // Past the 0d a lone 0a remains, which counts as data and not as a line end.
    stream.ReadByte();
    EXPECT_FALSE(stream.IsEnd());
    stream.ReadByte();
    EXPECT_TRUE(stream.IsEnd());
    EXPECT_FALSE(DataStream(hex("0d 0b")).IsEnd());
}

TEST(DataHolder, CutsFramesHoweverTheyArrive) {
    QByteArray large(5000, 'x');
    QByteArray stream = frameOf("one") + frameOf("") + frameOf("with\r\ninside") + frameOf(large);
    // The length includes its own four bytes and the line end: 4 + 3 + 2 = 9.
    EXPECT_EQ(frameOf("one"), hex("00000009 6f6e65 0d0a"));
    for (qsizetype chunk : {qsizetype(1), qsizetype(7), stream.size()}) {
        DataHolder holder;
        QList<QByteArray> bodies;
        for (qsizetype at = 0; at < stream.size(); at += chunk) {
            QByteArray part = stream.mid(at, chunk);
            holder.PushData(part.constData(), part.size());
            // One chunk may complete several frames, so the holder is emptied before the next
            // push.
            for (; holder.IsFinished(); holder.RemoveFromHead()) bodies += holder.mRecvData;
        }
        EXPECT_THAT(bodies, ElementsAre("one\r\n", "\r\n", "with\r\ninside\r\n", large + "\r\n"));
        EXPECT_EQ(holder.Count(), 0);
        EXPECT_FALSE(holder.isBroken());
    }
}

TEST(DataHolder, AnImpossibleLengthEndsTheStream) {
    // A frame has at least 4 + 2 = 6 bytes, so 5 is too short. The last value is one byte above 64
    // MiB.
    for (const char* length : {"00000000", "00000005", "80000000", "04000001"}) {
        DataHolder holder;
        QByteArray bytes = frameOf("good") + hex(length) + frameOf("lost");
        holder.PushData(bytes.constData(), bytes.size());
        ASSERT_TRUE(holder.IsFinished());
        holder.RemoveFromHead();
        EXPECT_FALSE(holder.IsFinished()) << length;
        EXPECT_TRUE(holder.isBroken());
        // What follows the bad length is dropped as well, since nothing tells where the next frame
        // would begin.
        EXPECT_EQ(holder.Count(), 0);
        EXPECT_EQ(takeLog().size(), 1);

        holder.Reset();
        bytes = frameOf("afresh");
        holder.PushData(bytes.constData(), bytes.size());
        EXPECT_TRUE(holder.IsFinished());
    }
}

}  // namespace
