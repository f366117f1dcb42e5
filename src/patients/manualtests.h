#pragma once

#include <QStringList>

struct Record;

// Tests that are made without a device, and whose results the operator types in.

struct ManualEntry {
    enum Rule { AsTyped, Prism, PrismUpToZero, PrismFromZero, FromZero, WorthDots };

    const char* name;
    QString label;
    Rule rule = AsTyped;

    // What is left of a text when its editing ends, and what the operator is told when it is refused.
    struct Judged {
        QString text;
        QString complaint = {};
    };
    Judged judge(const QString& typed) const;
};

struct ManualTest {
    const char* name;
    QString field;  // the flag's field in the messages; the text's field has "arg" added
    QString title;
    QList<ManualEntry> entries;

    // Writes the texts, one for each entry, into a record with the fields of all tests. False: all are empty.
    bool store(Record& record, const QStringList& texts) const;
};

const QList<ManualTest>& manualTests();
