#pragma once

#include "core/records/record.h"

// A record's plain fields by their names, for tables that name them. A name that the record doesn't have is a
// fault of the program, and ends it.

QString fieldText(const Record& record, QAnyStringView name);
void setFieldText(Record& record, QAnyStringView name, const QString& text);  // what is no number is 0

// The same as numbers, for fields of the type Int32.
quint32 fieldNumber(const Record& record, QAnyStringView name);
void setFieldNumber(Record& record, QAnyStringView name, quint32 number);

void copyFields(const Record& from, Record& to);                            // the plain ones that both have
void copyFields(const Record& from, Record& to, const QStringList& names);  // only those with these names
