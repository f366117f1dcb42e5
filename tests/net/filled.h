/*
 * Fills a record by walking its field descriptions, with one counter running through nested
 * records and lists, so that swapped, skipped or narrowed fields show up when the bytes are
 * compared.
 */
#pragma once

#include "core/records/record.h"
#include "platform/text.h"

// Gives every field that travels a value of its own.
inline void fill(Record& record, quint32& next);

inline void fillValue(const ValueType& type, void* value, quint32& next) {
    switch (type.kind) {
        case ValueKind::Bool: *static_cast<bool*>(value) = true; break;
        case ValueKind::Int16: *static_cast<quint16*>(value) = static_cast<quint16>(++next); break;
        case ValueKind::SInt16: *static_cast<qint16*>(value) = static_cast<qint16>(-++next); break;
        // The top bit is set: the first value is 0xf0000001, which a signed reading would turn
        // negative. Int64 goes beyond 32 bits for the same purpose.
        case ValueKind::Int32: *static_cast<quint32*>(value) = 0xf0000000 + ++next; break;
        case ValueKind::SInt32: *static_cast<qint32*>(value) = -static_cast<qint32>(++next); break;
        case ValueKind::Int64: *static_cast<quint64*>(value) = 0xf00000000 + ++next; break;
        case ValueKind::SInt64: *static_cast<qint64*>(value) = -static_cast<qint64>(++next); break;
        case ValueKind::Float: *static_cast<float*>(value) = static_cast<float>(++next) + 0.5f; break;
        // A tenth has no exact float, so a detour through float would change the value.
        case ValueKind::Double: *static_cast<double*>(value) = ++next + 0.1; break;
        case ValueKind::Text: *static_cast<QString*>(value) = format(u"近用{0}", ++next); break;
        case ValueKind::List:
            // Each element is filled before the next is appended, so its pointer is used while it
            // is still valid.
            for (int i = 0; i < 2; ++i) fillValue(type.list->element, type.list->append(value), next);
            break;
        case ValueKind::Record: fill(*static_cast<Record*>(value), next); break;
    }
}

inline void fill(Record& record, quint32& next) {
    // Fields outside `wire()` keep their defaults.
    for (const Field& field : record.recordType().wire()) fillValue(field.type, field.in(record), next);
}

inline void fill(Record& record) {
    quint32 next = 0;
    fill(record, next);
}
