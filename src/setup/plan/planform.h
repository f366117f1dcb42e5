#pragma once

#include <QHash>

#include "platform/widgets.h"
#include "setup/plan/plansettings.h"

// Shows the settings of a plan item in widgets, and reads them back.

// A widget of a form. `path` is the widget's name, or "CELL/NAME". A yes-or-no setting has two toggles:
// `path` names the one for yes, such as "ToggleYes", and the other is then "ToggleNo".
struct FormRow {
    const char* path;
    const PlanSetting* setting;
    bool isFixed = false;  // shown, but not to be changed
};

// The settings of one plan item as widgets in a SettingForm of the view kit. The form changes only those
// fields of the item that a person sets.
class PlanForm {
public:
    // The form has to go from the scene no later than this object.
    PlanForm(const SceneObject& form, const QList<FormRow>& rows, const PlanItem& item);
    PlanForm(const PlanForm&) = delete;

    const PlanItem& item() const { return m_item; }
    // The names of the fields that a person has set, and of those that differ from the stored item.
    QStringList changes(const PlanItem& stored) const;
    void show(const PlanItem& item);  // and forgets what was set
    void follow(const PlanItem& newest);

private:
    struct Cell {
        const PlanSetting* setting;
        SceneObject widget;
        Toggle no;
    };

    void add(const SceneObject& form, const FormRow& row);
    void change(const PlanSetting& setting, quint32 value);
    void show(const Cell& cell) const;

    QList<Cell> m_cells;
    PlanItem m_item;
    QHash<const PlanSetting*, quint32> m_chosen;  // by a person: it stays while the rest follows newer values
};
