#pragma once

#include "core/ui/panel.h"
#include "platform/datepicker.h"

// The days that a list of records is searched in: the kit's DateRange below "Top", as a member of its view.
// When a person moves one end past the other, the other goes along, and back with it.
class DateRange {
public:
    explicit DateRange(BasePanel* view)
        : m_begin(view, "Top/Begin/DatePicker"), m_end(view, "Top/End/DatePicker") {}

    void beginAWeekAgo();  // the end stays; it is today in a new view
    void endToday();
    void
    settle();  // the days that are shown count, and an end at today's date stays there: it may be a new one

    // In Unix seconds, from the first day's midnight to the last day's last second.
    quint32 starttime() const;
    quint32 endtime() const;

private:
    Child<DatePicker> m_begin, m_end;
    QDateTime m_first, m_last;  // where each end would be without the other
    SceneObject m_paired;       // m_begin, once the two follow each other
};
