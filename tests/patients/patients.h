#pragma once

#include <QDateTime>

#include "patients/usermanager.h"
#include "platform/clock.h"
#include "platform/text.h"

// Plans and a clock for the tests of a patient's record.

inline PlanItem planItem(quint32 code, quint32 sort = 0, quint32 seconds = 300) {
    PlanItem item;
    item.peopleid = 7;
    item.traintype = code;
    item.sort = sort;
    item.sumtime = seconds;
    return item;
}

inline Model_cmd_peopletraininfo_over plan(const QList<PlanItem>& items) {
    Model_cmd_peopletraininfo_over reply;
    reply.itemList = items;
    return reply;
}

// The clock stands until it is moved by hand.
inline QDateTime now;
inline void holdClock() {
    now = QDateTime(QDate(2039, 5, 1), QTime(9, 0));
    Clock::set([] { return now; });
}
inline void pass(double seconds) { now = now.addMSecs(static_cast<qint64>(seconds * 1000)); }
