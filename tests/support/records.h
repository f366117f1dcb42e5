#pragma once

#include <QStringList>

#include "core/records/fields.h"

// Sets the fields that a text names: "left=2 mac=aa:bb".
inline void fillIn(Record& record, const QString& fields) {
    for (const QString& word : fields.simplified().split(u' ', Qt::SkipEmptyParts))
        setFieldText(record, word.section(u'=', 0, 0), word.section(u'=', 1));
}
