#include "net/wire.h"

static void writeValue(DataStream& stream, const ValueType& type, const void* value) {
    switch (type.kind) {
        case ValueKind::Bool: return stream.WriteInt32(*static_cast<const bool*>(value));
        case ValueKind::Int16: return stream.WriteInt16(*static_cast<const quint16*>(value));
        case ValueKind::SInt16: return stream.WriteSInt16(*static_cast<const qint16*>(value));
        case ValueKind::Int32: return stream.WriteInt32(*static_cast<const quint32*>(value));
        case ValueKind::SInt32: return stream.WriteSInt32(*static_cast<const qint32*>(value));
        case ValueKind::Int64: return stream.WriteInt64(*static_cast<const quint64*>(value));
        case ValueKind::SInt64: return stream.WriteSInt64(*static_cast<const qint64*>(value));
        case ValueKind::Float: return stream.WriteFloat(*static_cast<const float*>(value));
        case ValueKind::Text: return stream.WriteString32(*static_cast<const QString*>(value));
        case ValueKind::Record: return writeRecord(stream, *static_cast<const Record*>(value));
        case ValueKind::List:
            for (qsizetype i = 0, n = type.list->size(value); i < n; ++i)
                writeValue(stream, type.list->element, type.list->at(value, i));
            return;
        case ValueKind::Double: break;
    }
    Q_UNREACHABLE();  // no message has a double
}

static bool readList(DataStream& stream, const ListAccess& list, void* value);

static bool readValue(DataStream& stream, const ValueType& type, void* value) {
    switch (type.kind) {
        case ValueKind::Bool: *static_cast<bool*>(value) = stream.ReadInt32(); return true;
        case ValueKind::Int16: *static_cast<quint16*>(value) = stream.ReadInt16(); return true;
        case ValueKind::SInt16: *static_cast<qint16*>(value) = stream.ReadSInt16(); return true;
        case ValueKind::Int32: *static_cast<quint32*>(value) = stream.ReadInt32(); return true;
        case ValueKind::SInt32: *static_cast<qint32*>(value) = stream.ReadSInt32(); return true;
        case ValueKind::Int64: *static_cast<quint64*>(value) = stream.ReadInt64(); return true;
        case ValueKind::SInt64: *static_cast<qint64*>(value) = stream.ReadSInt64(); return true;
        case ValueKind::Float: *static_cast<float*>(value) = stream.ReadFloat(); return true;
        case ValueKind::Text: *static_cast<QString*>(value) = stream.ReadString32(); return true;
        case ValueKind::Record: return readRecord(stream, *static_cast<Record*>(value));
        case ValueKind::List: return readList(stream, *type.list, value);
        case ValueKind::Double: break;
    }
    Q_UNREACHABLE();
}

static bool readList(DataStream& stream, const ListAccess& list, void* value) {
    list.clear(value);
    while (!stream.IsEnd()) {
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
        whole = readValue(stream, field.type, field.in(record)) && whole;
    }
    return whole;
}
