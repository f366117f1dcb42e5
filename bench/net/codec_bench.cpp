/*
 * Measures what records cost on their way to bytes and back, and what a received page costs on its
 * way through ProtoManager. The field list RESULT declares the record and is also expanded into
 * one call per field, so the version by table and the version by hand carry the same fields. The
 * page measurements encode their input once, ahead of the loop, and time the receiving side.
 */
#include <benchmark/benchmark.h>

#include "core/records/foreach.h"
#include "goals.h"
#include "net/messages/trainings.h"
#include "net/protomanager.h"
#include "platform/text.h"

namespace {

// Shaped like the largest record that travels.
#define RESULT                                                                                  \
    (Int32, a1, a2, a3, a4), (String32, b1, b2),                                                \
        (Int32, c1, c2, c3, c4, c5, c6, c7, c8, c9, c10, c11, c12, c13, c14),                   \
        (Int32, d1, d2, d3, d4, d5, d6, d7, d8, d9), (String32, e1, e2),                        \
        (Int32, f1, f2, f3, f4, f5, f6, f7, f8, f9, f10, f11), (String32, g1), (Int32, h1, h2), \
        (String32, i1, i2, i3), (Int32, j1, j2, j3, j4, j5)

RECORD(Result, Record, RESULT);

// Fills five of the strings, so that text is copied too; the other fields keep their defaults.
Result result() {
    Result result;
    result.b1 = result.e1 = result.g1 = u"0.85"_s;
    result.b2 = u"00:1B:44:11:3A:B7"_s;
    return result;
}

// The overloads choose by the type of the field, which is why PUT and GET can ignore their Type
// argument.
void put(DataStream& stream, quint32 value) { stream.WriteInt32(value); }
void put(DataStream& stream, const QString& value) { stream.WriteString32(value); }
void get(DataStream& stream, quint32& value) { value = stream.ReadInt32(); }
void get(DataStream& stream, QString& value) { value = stream.ReadString32(); }
// Both macros rely on local variables called writer, sent, reader and received where they are
// expanded.
#define PUT(Type, name) put(writer, sent.name);
#define GET(Type, name) get(reader, received.name);

// 53 fields there and back, through their table and line by line.
void recordByTable(benchmark::State& state) {
    Result sent = result(), received;
    for (auto _ : state) {
        DataStream writer;
        writeRecord(writer, sent);
        DataStream reader(writer.ToByteArray());
        readRecord(reader, received);
    }
}
BENCHMARK(recordByTable);

void recordByHand(benchmark::State& state) {
    Result sent = result(), received;
    for (auto _ : state) {
        DataStream writer;
        // Becomes put(writer, sent.a1); put(writer, sent.a2); and so on. The bytes carry no field
        // names, so GET has to walk the same list in the same order.
        FOR_EACH_GROUP(PUT, RESULT)
        DataStream reader(writer.ToByteArray());
        FOR_EACH_GROUP(GET, RESULT)
    }
}
BENCHMARK(recordByHand);
// With a benchmark to compare with, the seconds stay 0 and unused: the table may take up to three
// times as long as the code by hand.
AddGoal recordGoal({"a record of 53 fields there and back, against code by hand", "recordByTable",
                    "recordByHand", 0, 3});

// A page of 20 records of 39 fields.
void decodePage(benchmark::State& state) {
    ListPage<Model_cmd_peopletrainlist_sucItem> page;
    page.itemList.resize(20);
    for (auto& item : page.itemList) item.accuracy = item.PosAccuracy = item.NegAccuracy = u"0.85"_s;
    DataStream writer;
    writeRecord(writer, page);
    QByteArray body = writer.ToByteArray();
    for (auto _ : state) {
        // New in each iteration, so the list grows from empty every time.
        ListPage<Model_cmd_peopletrainlist_sucItem> received;
        DataStream reader(body);
        readRecord(reader, received);
    }
}
BENCHMARK(decodePage);
// 20 times 39 is 780 fields, which leaves about 128 ns for each.
AddGoal decodeGoal({"a page of 20 records of 39 fields, of 100 µs", "decodePage", nullptr, 100e-6, 1});

// The same from its body to its handlers, with all that is logged on the way.
void receivePage(benchmark::State& state) {
    ListPage<Model_cmd_peopletrainlist_sucItem> page;
    page.itemList.resize(20);
    QByteArray items = writeReply(cmd_peopletrainlist_suc, 1, 0, page);
    QByteArray end = writeReply(cmd_peopletrainlist_over, 1, 0, Model_cmd_peopletrainlist_over());
    for (auto _ : state) {
        ProtoManager::Instance().TryDeserialize(items);
        ProtoManager::Instance().TryDeserialize(end);
    }
}
BENCHMARK(receivePage);

}  // namespace
