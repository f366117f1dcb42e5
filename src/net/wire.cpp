/*
 * Writes and reads records as message bodies by walking the field types at run time. writeRecord
 * and readRecord go over the wire fields; writeValue and readValue branch on plain value, nested
 * record or list, and call back into them for nested records. Both directions must take the fields
 * in the same order, since nothing in the stream names them.
 */
#include "net/wire.h"

// As an exact match, this overload wins over the template below, so a bool travels as an Int32.
static void writePlain(DataStream& stream, bool yes) { stream.WriteInt32(yes); }
static void writePlain(DataStream& stream, const QString& text) { stream.WriteString32(text); }
template <class Number>
static void writePlain(DataStream& stream, Number number) {
    stream.write(number);
}

static void readPlain(DataStream& stream, bool& yes) { yes = stream.ReadInt32(); }
static void readPlain(DataStream& stream, QString& text) { text = stream.ReadString32(); }
template <class Number>
static void readPlain(DataStream& stream, Number& number) {
    number = stream.read<Number>();
}

static void writeValue(DataStream& stream, const ValueType& type, const void* value) {
    if (type.isPlain())
        return visitPlain(type.kind, value, [&](const auto& plain) { writePlain(stream, plain); });
    if (type.record) return writeRecord(stream, *static_cast<const Record*>(value));
    for (qsizetype i = 0, n = type.list->size(value); i < n; ++i)
        writeValue(stream, type.list->element, type.list->at(value, i));
}

static bool readList(DataStream& stream, const ListAccess& list, void* value);

static bool readValue(DataStream& stream, const ValueType& type, void* value) {
    if (type.isPlain()) {
        visitPlain(type.kind, value, [&](auto& plain) { readPlain(stream, plain); });
        return true;
    }
    return type.record ? readRecord(stream, *static_cast<Record*>(value))
                       : readList(stream, *type.list, value);
}

static bool readList(DataStream& stream, const ListAccess& list, void* value) {
    list.clear(value);
    while (!stream.IsEnd()) {
        // The item is appended first and read in place; when the data ends inside it, it is taken
        // off again and the items before it stay.
        void* item = list.append(value);
        try {
            readValue(stream, list.element, item);
        } catch (const EndOfData&) {
            list.removeLast(value);
            return false;
        }
    }
    return true;
}

void writeRecord(DataStream& stream, const Record& record) {
    for (const Field& field : record.recordType().wire()) {
        if (field.counted) stream.WriteInt32(static_cast<quint32>(field.type.list->size(field.in(record))));
        writeValue(stream, field.type, field.in(record));
    }
}

bool readRecord(DataStream& stream, Record& record) {
    bool whole = true;
    for (const Field& field : record.recordType().wire()) {
        if (field.counted) stream.ReadInt32();  // the list runs to the end all the same
        // The read stands before && so that a false from an earlier field doesn't keep later
        // fields from being read.
        whole = readValue(stream, field.type, field.in(record)) && whole;
    }
    return whole;
}
