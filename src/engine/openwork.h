#pragma once

#include <QHash>

#include "core/singleton.h"
#include "localdb/sql/sql.h"

// What the tablet notes of examinations and training days, so that it outlasts a change of operator and a
// restart. The main thread reads the notes from memory. The database gets each change a little later: await
// that where the note must be safe.

RECORD(WorkOperator, Record, (Int32, peopleid, userid, is_over), (SInt32, comtimees), (Int32, is_paused));

// The work that began on this tablet, or was taken over from another one. It belongs to the operator who
// began it, whoever logs in meanwhile: his clinic has the patient, and counts the session.
class WorkOperators : public VQSingleton<WorkOperators> {
public:
    void load(const QList<WorkOperator>& rows);  // that the database has

    bool isOpen(quint32 pid) const { return m_rows.contains(pid) && !m_rows[pid].is_over; }
    bool isOver(quint32 pid) const { return m_rows.contains(pid) && m_rows[pid].is_over; }
    quint32 of(quint32 pid) const;      // the operator of the open work; without any, who is logged in
    quint32 ofLast(quint32 pid) const;  // the same, also when the work is over: a result may come late

    // Has the patient's day cost its session? Each end, on whichever tablet, raises his count of trainings.
    bool isCharged(quint32 pid, quint32 comtimees) const;

    static WorkOperator begun(quint32 pid, quint32 userid);
    static int store(SqlConnection& database, const WorkOperator& row);  // in the transaction of a start
    void takeOn(quint32 pid);  // what began on another tablet is the present operator's from now on
    void setPaused(quint32 pid, bool isPaused);  // the item at the patient's device
    bool isPaused(quint32 pid) const { return m_rows.value(pid).is_paused; }
    void close(quint32 pid);
    static int markAsOver(SqlConnection& database, quint32 pid);  // in the transaction of an end

private:
    QHash<quint32, WorkOperator> m_rows;
};

// The server has marked a patient as busy, or may have, and only this tablet can free him.
struct OwedEnd : Record {
    enum Kind : quint32 {
        OfDayStart,    // a start whose work hasn't begun here: it is taken back, which costs nothing
        OfCheckStart,  // the same for an examination
        OfDay,         // a day that the operator has ended
    };
    FIELDS(OwedEnd, Record, (Int32, peopleid, userid, kind), (QString, mac))

    bool isOfStart() const { return kind != OfDay; }
};

// A patient has one at most. It is noted before the start or the end is sent, and settled at the next login
// at the latest.
class OwedEnds : public VQSingleton<OwedEnds> {
public:
    void load(const QList<OwedEnd>& rows);

    QList<OwedEnd> all() const { return m_rows.values(); }
    std::optional<OwedEnd> of(quint32 pid) const;
    bool hasStart(quint32 pid) const { return m_rows.contains(pid) && m_rows[pid].isOfStart(); }

    Answer<int> note(const OwedEnd& end);
    Answer<int> forget(quint32 pid);
    static int erase(SqlConnection& database, quint32 pid);  // for the transaction that settles it

private:
    QHash<quint32, OwedEnd> m_rows;
};

inline WorkOperators& workOperators() { return WorkOperators::Instance(); }
inline OwedEnds& owedEnds() { return OwedEnds::Instance(); }
