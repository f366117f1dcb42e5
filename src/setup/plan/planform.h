#pragma once

#include "platform/widgets.h"
#include "setup/plan/plansettings.h"

// Shows the settings of a plan item in widgets, and reads them back.

// A widget of a form. Its path is its name, or that of its cell and its name; for yes and no it is that of
// the toggle with "Yes" in its name.
struct FormRow {
    const char* path;
    const PlanSetting* setting;
    bool isFixed = false;  // shown, but not to be changed
};

// The settings of one plan item as widgets in a SettingForm of the view kit. Only what a person changes
// changes in the item.
class PlanForm {
public:
    // The form has to go from the scene no later than this object.
    PlanForm(const SceneObject& form, const QList<FormRow>& rows, const PlanItem& item);
    PlanForm(const PlanForm&) = delete;

    const PlanItem& item() const { return m_item; }
    void show(const PlanItem& item);

private:
    struct Cell {
        const PlanSetting* setting;
        SceneObject widget;
        Toggle no;
    };

    void add(const SceneObject& form, const FormRow& row);
    void change(PlanField field, quint32 value);
    void show(const Cell& cell) const;

    QList<Cell> m_cells;
    PlanItem m_item;
};
