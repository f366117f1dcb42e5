/*
 * Turns records and raw message bytes into log text of bounded length; text that was cut ends with
 * the full size.
 */
#include "net/trace.h"

#include "core/records/json.h"
#include "platform/text.h"

static constexpr qsizetype mostShown = 4096;  // bytes

static QString rest(const QByteArray& bytes) {
    return bytes.size() > mostShown ? format(u"… ({0} bytes)", bytes.size()) : QString();
}

QString dataText(const Record& record) {
    // A list whose elements hold secrets makes its size the whole result, and the JSON is never
    // built.
    for (const Field& field : record.recordType().fields()) {
        const ListAccess* list = field.type.list;
        if (list && list->element.record && list->element.record()->hasSecret())
            return QString::number(list->size(field.in(record)));
    }
    QByteArray json = toJsonText(record, JsonFields::WithoutSecrets);
    return QString::fromUtf8(json.left(mostShown)) + rest(json);
}

QString hexText(const QByteArray& bytes) {
    return u' ' + QString::fromLatin1(bytes.left(mostShown).toHex(' ')) + rest(bytes);
}
