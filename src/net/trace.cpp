#include "net/trace.h"

#include "core/json.h"

QString dataText(const Record& record) {
    for (const Field& field : record.recordType().fields()) {
        const ListAccess* list = field.type.list;
        if (list && list->element.record && list->element.record()->hasSecret())
            return QString::number(list->size(field.in(record)));
    }
    return QString::fromUtf8(toJsonText(record, JsonFields::WithoutSecrets));
}

QString hexText(const QByteArray& bytes) { return u' ' + QString::fromLatin1(bytes.toHex(' ')); }
