/*
 * Builds the inputs for typed test results from the table manualTests() and gathers them into one
 * request. Switching the toggle on shows the panel, and the first time also makes the inputs.
 * m_fields keeps them in the table's order, by which request() hands each test its own texts.
 * While the toggle is off, request() yields nothing, whatever the inputs hold.
 */
#include "patients/screens/manualentries.h"

#include "core/overlays/dialogs.h"

void ManualEntries::attach() {
    mSelfLuRuToggle_f.onChange([this](bool on) { show(on); });
}

void ManualEntries::offer(bool isOffered) {
    mSelfLuRuToggle_f.setActive(isOffered);
    clear();
}

void ManualEntries::clear() {
    mSelfLuRuToggle_f.setOn(false);
    for (const auto& fields : m_fields)
        for (const InputField& field : fields) field.setText({});
}

std::shared_ptr<REQ_cmd_manualentry_req> ManualEntries::request(quint32 pid) const {
    if (!mSelfLuRuToggle_f.isOn()) return nullptr;
    auto request = NewRequest<REQ_cmd_manualentry_req>();
    request->peopleid = pid;
    bool isFilled = false;
    for (qsizetype i = 0; i < m_fields.size(); ++i) {
        QStringList texts;
        for (const InputField& field : m_fields[i]) texts += field.text();
        // With |= store() runs for each test; a short-circuiting || would skip those after the
        // first filled one.
        isFilled |= manualTests()[i].store(*request, texts);
    }
    return isFilled ? request : nullptr;
}

// The inputs are made when they are first shown, since few operators ever open them.
void ManualEntries::show(bool on) {
    mLuRuPanel_f.setActive(on);
    if (!on || !m_fields.isEmpty()) return;
    for (const ManualTest& test : manualTests()) {
        SceneObject group = m_view->Root.clone(u"ManualTest"_s, mLuRuPanel_f);
        group.setName(QLatin1StringView(test.name));
        group.setProperty("title", test.title);
        group.setProperty("count", test.entries.size());
        auto& fields = m_fields.emplaceBack();
        for (const ManualEntry& entry : test.entries) fields += newEntry(entry, group);
    }
}

InputField ManualEntries::newEntry(const ManualEntry& entry, const SceneObject& group) {
    auto field = m_view->Root.clone(u"ManualEntry"_s, group).as<InputField>();
    field.setName(QLatin1StringView(entry.name));
    field.setProperty("title", entry.label);
    // The handler outlives this call and keeps a reference to the entry, so the table has to live
    // as long as the inputs.
    field.onEndEdit([field, &entry](const QString& typed) {
        auto [text, complaint] = entry.judge(typed);
        field.setText(text);
        if (!complaint.isEmpty()) CommonTools::refuse(complaint);
    });
    return field;
}
