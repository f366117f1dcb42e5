/*
 * Builds one cell per setting of a plan item and keeps the widgets, the current item and the
 * values set by hand in step. An input goes through change(), which records it as chosen, and then
 * follow(), which lays the chosen values over the newest item and redraws the cells. changes()
 * reads the same record to name the fields to send. Settings are told apart by address, so rows
 * have to point at the shared PlanSetting objects, not at copies.
 */
#include "setup/plan/planform.h"

PlanForm::PlanForm(const SceneObject& form, const QList<FormRow>& rows, const PlanItem& item) {
    for (const FormRow& row : rows) add(form, row);
    show(item);
}

void PlanForm::add(const SceneObject& form, const FormRow& row) {
    // Indexed by the widget kind, so the order has to match that enum.
    static const QString prototypes[] = {u"ListCell"_s, u"YesNoCell"_s, u"SpeedCell"_s};
    const PlanSetting* setting = row.setting;
    const QString path = QString::fromLatin1(row.path);

    SceneObject made = form.clone(prototypes[setting->widget], form);
    Cell cell{setting, made.find(u"Widget"_s), made.find<Toggle>(u"No"_s)};
    // "IsFlashToggleGroup/ToggleYes" names the cell IsFlashToggleGroup and its widget ToggleYes. A
    // path without a slash gives the cell an empty name.
    made.setName(path.section(u'/', 0, -2));
    made.setProperty("caption", setting->caption);
    made.setProperty("enabled", !row.isFixed);
    cell.widget.setName(path.section(u'/', -1));
    cell.no.setName(cell.widget.name().replace(u"Yes"_s, u"No"_s));
    m_cells += cell;

    auto set = [this, setting](quint32 value) { change(*setting, value); };
    switch (setting->widget) {
        case PlanSetting::List:
            cell.widget.as<Dropdown>().setOptions(setting->options);
            cell.widget.as<Dropdown>().onChoose([=](int option) { set(setting->valueOf(option)); });
            break;
        case PlanSetting::YesNo:
            cell.widget.as<Toggle>().onToggle([=](bool) { set(1); });
            cell.no.onToggle([=](bool) { set(0); });
            break;
        case PlanSetting::Speed: cell.widget.as<Slider>().onMove([=](double at) { set(speedOf(at)); });
    }
}

void PlanForm::change(const PlanSetting& changed, quint32 value) {
    PlanItem now = m_item;
    // keepReadingLimit may move a second field. The comparison with m_item below finds it, so it
    // is recorded as chosen too.
    if (std::exchange(now.*changed.field, value) != value) keepReadingLimit(now, changed.field);
    for (const Cell& cell : m_cells) {
        const PlanSetting& setting = *cell.setting;
        bool isSet = &setting == &changed || now.*setting.field != m_item.*setting.field;
        if (isSet) m_chosen.insert(&setting, now.*setting.field);
    }
    follow(m_item);
}

QStringList PlanForm::changes(const PlanItem& stored) const {
    QStringList names = {u"traintype"_s};  // never empty: without names, all fields would be sent as changed
    for (const Cell& cell : m_cells) {
        // This has to be a reference into m_item: the field's name is found by comparing
        // addresses, and a copy would match none.
        const quint32& value = m_item.*cell.setting->field;
        if (!m_chosen.contains(cell.setting) && value == stored.*cell.setting->field) continue;
        for (const Field& field : m_item.recordType().fields())
            if (field.in(m_item) == &value) names += QString::fromLatin1(field.name);
    }
    return names;
}

void PlanForm::show(const PlanItem& item) {
    m_chosen.clear();
    follow(item);
}

void PlanForm::follow(const PlanItem& newest) {
    m_item = newest;
    for (auto [setting, value] : m_chosen.asKeyValueRange()) m_item.*setting->field = value;
    for (const Cell& cell : m_cells) show(cell);
}

void PlanForm::show(const Cell& cell) const {
    quint32 value = m_item.*cell.setting->field;
    switch (cell.setting->widget) {
        case PlanSetting::List:
            cell.widget.setProperty("currentIndex", cell.setting->optionOf(value));
            cell.widget.setProperty("unlisted", cell.setting->unlistedText(value));
            break;
        // A value other than 1 shows as no.
        case PlanSetting::YesNo: (value == 1 ? cell.widget.as<Toggle>() : cell.no).setOn(true); break;
        case PlanSetting::Speed:
            cell.widget.as<Slider>().setValue(value / 10.0);
            cell.widget.setProperty("text", QString::number(value / 10.0, 'f', 1));
    }
}
