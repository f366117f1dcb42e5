/*
 * Keeps two sets of notes, one row per patient in memory: who is the operator of his work, and
 * which start or end is still owed to the server. load fills the memory from stored rows. After
 * that, a change alters the memory at once and queues the matching SQL, so that readers needn't
 * wait for the database. store, markAsOver and erase work on the caller's connection and leave the
 * memory alone, so whoever uses them in a transaction has to see to the memory separately.
 */
#include "engine/openwork.h"

#include "device/bindings.h"
#include "localdb/sql/sqliteasynchelper.h"
#include "patients/usermanager.h"

void WorkOperators::load(const QList<WorkOperator>& rows) {
    for (const WorkOperator& row : rows) m_rows.insert(row.peopleid, row);
}

quint32 WorkOperators::of(quint32 pid) const { return isOpen(pid) ? ofLast(pid) : UserManager::UserId; }

quint32 WorkOperators::ofLast(quint32 pid) const {
    return m_rows.contains(pid) ? m_rows[pid].userid : UserManager::UserId;
}

static constexpr qint32 unknownCount = -1;  // also the column's default, which older rows have

// With 12 trainings at the start, 12 now gives false and 13 gives true. A patient without a row or
// with an unknown count gives false.
bool WorkOperators::isCharged(quint32 pid, quint32 comtimees) const {
    const qint64 atStart = m_rows.contains(pid) ? m_rows[pid].comtimees : unknownCount;
    return atStart != unknownCount && comtimees > atStart;
}

// Only builds the row, as neither open-over nor paused. An unknown patient gets unknownCount, so
// isCharged stays false for him.
WorkOperator WorkOperators::begun(quint32 pid, quint32 userid) {
    const PlayerUnit* player = UserManager::GetPlayerUnit(pid);
    WorkOperator row;
    row.set(pid, userid, 0, player ? static_cast<qint32>(player->Comtimees()) : unknownCount, 0);
    return row;
}

int WorkOperators::store(SqlConnection& database, const WorkOperator& row) {
    return database.execute(
        u"REPLACE INTO work_operators (peopleid, userid, is_over, comtimees, is_paused)"
        u" VALUES (:peopleid, :userid, :is_over, :comtimees, :is_paused)"_s,
        SqlRow::of(row));
}

// Open work keeps its operator, so a second call changes nothing.
void WorkOperators::takeOn(quint32 pid) {
    if (isOpen(pid)) return;
    m_rows.insert(pid, begun(pid, UserManager::UserId));
    SQLiteAsyncHelper::Instance().RunAsync(store, m_rows[pid]);
}

void WorkOperators::setPaused(quint32 pid, bool isPaused) {
    // The parameter hides the method of the same name, hence this->. An unchanged value causes no
    // write.
    if (!isOpen(pid) || this->isPaused(pid) == isPaused) return;
    m_rows[pid].is_paused = isPaused;
    SQLiteAsyncHelper::Instance().ExecuteAsync(
        u"UPDATE work_operators SET is_paused = ? WHERE peopleid = ?"_s, isPaused, pid);
}

// The row stays and is only marked, so that ofLast still finds the operator when a result comes
// late.
void WorkOperators::close(quint32 pid) {
    if (!isOpen(pid)) return;
    m_rows[pid].is_over = 1;
    SQLiteAsyncHelper::Instance().RunAsync(markAsOver, pid);
    CacheUtil::forgetOthersBindings(pid);
}

int WorkOperators::markAsOver(SqlConnection& database, quint32 pid) {
    return database.execute(u"UPDATE work_operators SET is_over = 1 WHERE peopleid = ?"_s, pid);
}

void OwedEnds::load(const QList<OwedEnd>& rows) {
    for (const OwedEnd& row : rows) m_rows.insert(row.peopleid, row);
}

std::optional<OwedEnd> OwedEnds::of(quint32 pid) const {
    return m_rows.contains(pid) ? std::optional(m_rows[pid]) : std::nullopt;
}

Answer<int> OwedEnds::note(const OwedEnd& end) {
    m_rows.insert(end.peopleid, end);
    return SQLiteAsyncHelper::Instance().ExecuteAsync(
        u"REPLACE INTO owed_ends (peopleid, userid, kind, mac) VALUES (:peopleid, :userid, :kind, :mac)"_s,
        SqlRow::of(end));
}

Answer<int> OwedEnds::forget(quint32 pid) {
    m_rows.remove(pid);
    return SQLiteAsyncHelper::Instance().RunAsync(erase, pid);
}

int OwedEnds::erase(SqlConnection& database, quint32 pid) {
    return database.execute(u"DELETE FROM owed_ends WHERE peopleid = ?"_s, pid);
}
