#include "core/records/fields.h"

#include "platform/text.h"

static const Field& fieldOf(const Record& record, QAnyStringView name, bool isNumber = false) {
    const Field* field = record.recordType().field(name.toString());
    if (!field || !(isNumber ? field->type.kind == ValueKind::Int32 : field->type.isPlain()))
        qFatal("%s has no such field: %s", record.recordType().name(), qUtf8Printable(name.toString()));
    return *field;
}

QString fieldText(const Record& record, QAnyStringView name) {
    const Field& field = fieldOf(record, name);
    return visitPlain(field.type.kind, field.in(record),
                      [](const auto& value) { return format(u"{0}", value); });
}

void setFieldText(Record& record, QAnyStringView name, const QString& text) {
    const Field& field = fieldOf(record, name);
    visitPlain(field.type.kind, field.in(record), [&]<class T>(T& value) {
        if constexpr (std::is_same_v<T, QString>)
            value = text;
        else if constexpr (std::is_floating_point_v<T>)
            value = static_cast<T>(text.toDouble());
        else
            value = static_cast<T>(text.toLongLong());  // unsigned fields carry negative numbers, too
    });
}

quint32 fieldNumber(const Record& record, QAnyStringView name) {
    return *static_cast<const quint32*>(fieldOf(record, name, true).in(record));
}

void setFieldNumber(Record& record, QAnyStringView name, quint32 number) {
    *static_cast<quint32*>(fieldOf(record, name, true).in(record)) = number;
}

void copyFields(const Record& from, Record& to) {
    QStringList names;
    for (const Field& field : from.recordType().fields())
        if (field.type.isPlain()) names += QString::fromLatin1(field.name);
    copyFields(from, to, names);
}

void copyFields(const Record& from, Record& to, const QStringList& names) {
    for (const QString& name : names)
        if (to.recordType().field(name)) setFieldText(to, name, fieldText(from, name));
}
