/*
 * Runs every entry of the message table through the same checks, so a new message is covered as
 * soon as it is listed. The table must be consistent in itself, and records must survive the trip
 * through bytes and requests the one through JSON. `filledBody` builds a valid body from the
 * values of `fill`; `read` passes a body to the decoder that its kind calls for. The last test
 * damages such bodies and then shows that a whole message still reaches its listener.
 */
#include <gtest/gtest.h>

#include <QSet>
#include <QStringList>
#include <random>

#include "core/records/json.h"
#include "net/filled.h"
#include "net/innernetbridge.h"
#include "net/protomanager.h"
#include "net/request.h"
#include "support/support.h"

namespace {

QByteArray filledBody(const MessageType& type) {
    auto record = type.record() ? type.record()->make() : std::make_unique<EmptyModel>();
    fill(*record);
    // Requests and replies are laid out differently: a reply goes through `writeReply`, here with
    // index 7 and code 0, a request serializes itself.
    if (type.kind != MessageKind::Request) return writeReply(type.protocol, 7, 0, *record);
    DataStream writer;
    static_cast<Request&>(*record).Serialize(writer);
    return writer.ToByteArray();
}

struct Listener : Owner {
    Resp last;
    void hear(const Resp& message) { last = message; }
};

void read(const MessageType& type, const QByteArray& body) {
    if (type.kind != MessageKind::Request) {
        ProtoManager::Instance().TryDeserialize(body);
        return;
    }
    // A request that breaks off throws EndOfData, which is a proper outcome here. Any other
    // exception gets through and fails the test.
    try {
        readRequest(body);
    } catch (const EndOfData&) {
    }
}

TEST(Catalogue, NumbersFitTogether) {
    QSet<int> protocols;
    for (const MessageType* type : messageTypes()) {
        SCOPED_TRACE(type->name);
        EXPECT_FALSE(protocols.contains(type->protocol));
        protocols += type->protocol;
        EXPECT_TRUE(!type->answers || messageType(type->answers)->kind == MessageKind::Request);
        if (type->kind == MessageKind::Page) {
            const MessageType* final = messageType(type->completeProtocol);
            // Asserted, not just expected, because the next check reads the record of this final
            // message.
            ASSERT_EQ(final->kind, MessageKind::Final);
            EXPECT_EQ(final->record()->field(u"itemList")->type.list,
                      type->record()->field(u"itemList")->type.list);
        }
        QSet<QString> names;  // texts of earlier installations are read without regard to letter case
        if (type->record())
            for (const Field& field : type->record()->fields())
                names += QString::fromLatin1(field.name).toLower();
        // Two fields that differ in letter case alone, such as "Id" and "id", would leave one name
        // for two fields.
        EXPECT_EQ(names.size(), type->record() ? type->record()->fields().size() : 0);
    }
    // Has to be raised with each message added to the table.
    EXPECT_EQ(protocols.size(), 174);
}

TEST(Catalogue, EveryRecordReadsBackAsWritten) {
    auto bytesOf = [](const Record& record) {
        DataStream writer;
        writeRecord(writer, record);
        return writer.ToByteArray();
    };
    for (const MessageType* type : messageTypes()) {
        SCOPED_TRACE(type->name);
        if (!type->record()) continue;
        auto record = type->record()->make(), copy = type->record()->make();
        fill(*record);
        // With the line end behind it, as in a frame; `IsEnd` must hold although these two bytes
        // are unread.
        DataStream reader(bytesOf(*record) + "\r\n");
        EXPECT_TRUE(readRecord(reader, *copy));
        EXPECT_TRUE(reader.IsEnd());
        // Compares bytes, not fields, so a field that `writeRecord` leaves out isn't noticed here.
        EXPECT_EQ(bytesOf(*copy).toHex(), bytesOf(*record).toHex());
    }
}

TEST(Catalogue, AKeptRequestSaysTheSameAgain) {
    auto bodyOf = [](const Record& request) {
        DataStream writer;
        static_cast<const Request&>(request).writeBody(writer);
        return writer.ToByteArray().toHex();
    };
    for (const MessageType* type : messageTypes()) {
        if (type->kind != MessageKind::Request) continue;
        auto request = type->record()->make(), kept = type->record()->make();
        fill(*request);
        EXPECT_TRUE(fromJsonText(*kept, toJsonText(*request))) << type->name;
        EXPECT_EQ(bodyOf(*kept), bodyOf(*request)) << type->name;
    }
}

TEST(Catalogue, NoBodyBreaksTheTablet) {
    // A fixed seed, so a failure comes back on the next run.
    std::mt19937 random(1);
    for (const MessageType* type : messageTypes()) {
        QByteArray body = filledBody(*type);
        for (qsizetype size = 0; size < body.size(); ++size) read(*type, body.first(size));
        read(*type, body + QByteArray(100'000, '\x7f'));
        for (int round = 0; round < 200; ++round) {
            QByteArray spoilt = body;
            // Overwrites four places from the seventh byte on and leaves the first six as they
            // are. About a third of the values are 0xff, which makes huge lengths and counts
            // likelier. The body must be longer than six bytes, or the remainder has no valid
            // divisor.
            for (int i = 0; i < 4; ++i)
                spoilt[qsizetype(random() % (body.size() - 6)) + 6] =
                    static_cast<char>(random() % 3 ? random() : 0xff);
            read(*type, spoilt);
        }
        // Empties the log, which would otherwise grow with the complaints about every type.
        takeLog();
    }
    Listener listener;
    InnerNetBridge::Instance().Regist(cmd_newpeople_suc, {&listener, &Listener::hear});
    read(*messageType(cmd_newpeople_suc), writeReply(cmd_newpeople_suc, 3, 0));
    EXPECT_EQ(listener.last.Index, 3);
}

}  // namespace
