#pragma once

#include "net/messages/examinations.h"

// The form of a record that was entered by hand, for the screen and for paper.

struct FormCell {
    QString node;  // its name in the template: "tx_AMP_OD"
    QString label;
    QString text;
};

struct FormGroup {
    QString title;
    QList<FormCell> cells;
};

// The patient, the two eyes, and the thirteen tests. A test with too few entries is empty, and logged.
QList<FormGroup> manualForm(const Model_cmd_manualentryt_idsuc& record);
