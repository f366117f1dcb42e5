#include "records/screens/daterange.h"

#include "core/gametool.h"
#include "platform/clock.h"

static QDateTime midnightOf(const DatePicker& picker) { return picker.date().date().startOfDay(); }

void DateRange::beginAWeekAgo() {
    if (std::exchange(m_paired, m_begin) != m_begin) {
        endToday();
        m_begin.onChoose([this] { m_end.setDate(std::max(m_begin.date(), m_end.date()), Clock::now()); });
        m_end.onChoose([this] { m_begin.setDate(std::min(m_begin.date(), m_end.date()), Clock::now()); });
    }
    QDateTime now = Clock::now();
    m_end.setDate(m_end.date(), now);  // a new day may have begun
    m_begin.setDate(std::min(now.addDays(-7), m_end.date()), now);
}

void DateRange::endToday() { m_end.setDate(Clock::now(), Clock::now()); }

quint32 DateRange::starttime() const { return Tool::GetSecondByDateTime(midnightOf(m_begin)); }

quint32 DateRange::endtime() const { return Tool::GetSecondByDateTime(midnightOf(m_end)) + 86399; }
