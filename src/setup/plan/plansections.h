#pragma once

#include "setup/plan/planform.h"

// The sections of the plan editor: which kind of item has which settings.

// A widget of the editor, and the option that it begins with; for a speed, its tenths.
struct EditorRow {
    const char* path;
    const PlanSetting& setting;
    int preset = 0;
    bool isFixed = false;  // only says what the section is for, and can't be changed
};

// The part of the editor for one item code, or for several that have the same settings.
struct PlanSection {
    enum Tick { Off, On, Always };

    const char* group;  // the list that it stands in
    const char* name;
    QList<quint32> codes;  // the first of a kind is the one that is added
    quint32 eye;           // eyeNMT
    Tick tick;
    QString title;
    QString hint;
    std::vector<EditorRow> rows;

    quint32 codeOfKind(int kind) const;  // 0: it has none
    PlanItem preset() const;
};

const std::vector<PlanSection>& planSections();  // in the order in which their items are sent
const PlanSection* sectionOf(quint32 code);      // nullptr: there is none

// A stored item as the editor opens it: a value of a scale on its nearest option, any other as it is stored.
struct OpenedItem {
    PlanItem item;
    QList<FormRow> rows;
};
OpenedItem openedItem(const PlanSection& section, const PlanItem& stored);

QList<FormRow> formRows(const PlanSection& section);
