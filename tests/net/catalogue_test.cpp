#include <gtest/gtest.h>

#include <QSet>
#include <QStringList>
#include <random>

#include "net/innernetbridge.h"
#include "net/protomanager.h"
#include "net/request.h"
#include "support/support.h"

namespace {

void fill(Record& record, quint32& next);

void fillValue(const ValueType& type, void* value, quint32& next) {
    switch (type.kind) {
        case ValueKind::Bool: *static_cast<bool*>(value) = true; break;
        case ValueKind::Int16: *static_cast<quint16*>(value) = static_cast<quint16>(++next); break;
        case ValueKind::Int32: *static_cast<quint32*>(value) = 0xf0000000 + ++next; break;
        case ValueKind::SInt32: *static_cast<qint32*>(value) = -static_cast<qint32>(++next); break;
        case ValueKind::Text: *static_cast<QString*>(value) = format(u"近用{0}", ++next); break;
        case ValueKind::List:
            for (int i = 0; i < 2; ++i) fillValue(type.list->element, type.list->append(value), next);
            break;
        case ValueKind::Record: fill(*static_cast<Record*>(value), next); break;
        default: FAIL() << "no server message has this type";
    }
}

void fill(Record& record, quint32& next) {
    for (const Field& field : record.recordType().wire()) fillValue(field.type, field.in(record), next);
}

QByteArray filledBody(const MessageType& type) {
    quint32 next = 0;
    auto record = type.record() ? type.record()->make() : std::make_unique<EmptyModel>();
    fill(*record, next);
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
            ASSERT_EQ(final->kind, MessageKind::Final);
            EXPECT_EQ(final->record()->field(u"itemList")->type.list,
                      type->record()->field(u"itemList")->type.list);
        }
        QSet<QString> names;  // texts of earlier installations are read without regard to letter case
        if (type->record())
            for (const Field& field : type->record()->fields())
                names += QString::fromLatin1(field.name).toLower();
        EXPECT_EQ(names.size(), type->record() ? type->record()->fields().size() : 0);
    }
    EXPECT_EQ(protocols.size(), 172);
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
        quint32 next = 0;
        fill(*record, next);
        DataStream reader(bytesOf(*record) + "\r\n");
        EXPECT_TRUE(readRecord(reader, *copy));
        EXPECT_TRUE(reader.IsEnd());
        EXPECT_EQ(bytesOf(*copy).toHex(), bytesOf(*record).toHex());
    }
}

TEST(Catalogue, NoBodyBreaksTheTablet) {
    std::mt19937 random(1);
    for (const MessageType* type : messageTypes()) {
        QByteArray body = filledBody(*type);
        for (qsizetype size = 0; size < body.size(); ++size) read(*type, body.first(size));
        read(*type, body + QByteArray(100'000, '\x7f'));
        for (int round = 0; round < 200; ++round) {
            QByteArray spoilt = body;
            for (int i = 0; i < 4; ++i)
                spoilt[qsizetype(random() % (body.size() - 6)) + 6] =
                    static_cast<char>(random() % 3 ? random() : 0xff);
            read(*type, spoilt);
        }
        takeLog();
    }
    Listener listener;
    InnerNetBridge::Instance().Regist(cmd_newpeople_suc, {&listener, &Listener::hear});
    read(*messageType(cmd_newpeople_suc), writeReply(cmd_newpeople_suc, 3, 0));
    EXPECT_EQ(listener.last.Index, 3);
}

}  // namespace
