#pragma once

#include "core/ui/panel.h"
#include "platform/datepicker.h"

// The days that a list of records is searched in: the kit's DateRange below "Top", as a member of its view.
// When a person moves one end past the other, the other goes along, and returns when there is room again.
class DateRange {
public:
    explicit DateRange(BasePanel* view)
        : m_begin(view, "Top/Begin/DatePicker"), m_end(view, "Top/End/DatePicker") {}

    void beginAWeekAgo();  // the end stays; it is today in a new view
    void endToday();
    void followToday();  // unless a person has chosen the end: a new day may have begun

    // In Unix seconds, from the first day's midnight to the last day's last second.
    quint32 starttime() const;
    quint32 endtime() const;

private:
    Child<DatePicker> m_begin, m_end;
    SceneObject m_paired;  // m_begin, once the two follow each other
    // Where each would be without the other
    QDateTime m_first;
    std::optional<QDateTime> m_last;  // none: today
};
