#pragma once

#include "core/ui/panel.h"
#include "net/messages/examinations.h"
#include "patients/manualtests.h"

// The part of the patient form in which the results of other tests are typed.
class ManualEntries {
public:
    ManualEntries(BasePanel* view, const QString& form)
        : m_view(view),
          mSelfLuRuToggle_f(view, form + u"SelfLuRuToggle_f"_s),
          mLuRuPanel_f(view, form + u"LuRuPanel_f"_s) {}

    void attach();  // once, in the view's Init
    void offer(bool isOffered);
    void clear();
    std::shared_ptr<REQ_cmd_manualentry_req> request(quint32 pid) const;  // nothing when none is filled

private:
    void show(bool on);
    InputField newEntry(const ManualEntry& entry, const SceneObject& group);

    BasePanel* m_view;
    QList<QList<InputField>> m_fields;  // as manualTests() has them
    Child<Toggle> mSelfLuRuToggle_f;
    Child<> mLuRuPanel_f;
};
