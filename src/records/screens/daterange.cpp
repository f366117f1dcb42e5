/*
 * Keeps the two date pickers in order and gives their days as a range of seconds. What a person
 * chose is stored apart from what the pickers show, so a pushed end can return. With the 5th to
 * the 10th chosen, moving the begin to the 12th shows the 12th in both; moving it back to the 7th
 * brings back the 10th.
 */
#include "records/screens/daterange.h"

#include "core/gametool.h"
#include "platform/clock.h"

// Some days have 23 or 25 hours.
static quint32 midnightOf(const QDate& day) { return Tool::GetSecondByDateTime(day.startOfDay()); }

void DateRange::beginAWeekAgo() {
    if (std::exchange(m_paired, m_begin) != m_begin) {
        endToday();
        m_begin.onChoose([this] {
            m_first = m_begin.date();
            m_end.setDate(std::max(m_first, m_last.value_or(Clock::now())), Clock::now());
        });
        m_end.onChoose([this] {
            m_last = m_end.date();
            m_begin.setDate(std::min(m_first, *m_last), Clock::now());
        });
    }
    followToday();
    m_first = std::min(Clock::now().addDays(-7), m_end.date());
    m_begin.setDate(m_first, Clock::now());
}

void DateRange::endToday() {
    m_last.reset();
    followToday();
}

void DateRange::followToday() {
    if (!m_last) m_end.setDate(Clock::now(), Clock::now());
}

quint32 DateRange::starttime() const { return midnightOf(m_begin.date().date()); }

// Counted back from the next midnight, so the last day is covered whatever its length.
quint32 DateRange::endtime() const { return midnightOf(m_end.date().date().addDays(1)) - 1; }
