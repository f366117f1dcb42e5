/*
 * Keeps a queue of changes to local tables and writes them to sync_operations one at a time. The
 * RunSync methods only append; the timer's OnUpdate() starts the insert of the head. An entry
 * leaves through dequeue(), either when its insert returns or when the timeout strikes. m_timeout
 * also serves as the busy mark: while it is set, no other insert starts.
 */
#include "localdb/sql/offlinesyncmanager.h"

#include "core/gametool.h"
#include "core/logger.h"
#include "core/records/json.h"

QString DB_sync_operations::ToString() const {
    const QString next = u",\r\n"_s + QString(20, u' ');
    return format(
        u"table_name:{1}{0}row_condition:{2}{0}op_type:{3}{0}data_json:{4}{0}sync_status:{5}{0}"
        u"error_msg:{6}",
        next, table_name, row_condition, op_type, data_json, sync_status, error_msg);
}

// Used for data and condition alike, so fields marked as secret stay out of both columns of the
// journal.
static QString journalText(const Record& record) {
    return QString::fromUtf8(toJsonText(record, JsonFields::WithoutSecrets));
}

void OfflineSyncManager::Init() {
    TSingleton::Init();
    GlobalFunction::GTimer.AddUpdateHandler({this, &OfflineSyncManager::OnUpdate});
}

void OfflineSyncManager::RunSyncInsertOperation(const QString& table, const Record& data) {
    RunSyncOperation(table, Insert, journalText(data), u""_s);
}

void OfflineSyncManager::RunSyncInsertOperation(const QString& table, const Record& condition,
                                                const Record& data) {
    RunSyncOperation(table, Insert, journalText(data), journalText(condition));
}

void OfflineSyncManager::RunSyncUpdateOperation(const QString& table, const Record& condition,
                                                const Record& data) {
    RunSyncOperation(table, Update, journalText(data), journalText(condition));
}

void OfflineSyncManager::RunSyncOperation(const QString& table, Operation operation, const QString& dataJson,
                                          const QString& conditionJson) {
    m_queue.emplace_back().set(table, operation, dataJson, conditionJson, 0, u""_s);
}

bool OfflineSyncManager::OnUpdate(float) {
    if (m_timeout || m_queue.empty()) return false;
    // Set before the insert starts, because dequeue() cancels m_timeout and would find nullptr if
    // the insert ended without waiting.
    m_timeout = GlobalFunction::GTimer.SetTimeout(
        [this](auto) {
            Logger::Log(u"InsertSyncTimeout data:"_s + m_queue.front().ToString());
            m_insert->stop();  // a late answer would be taken for the next entry's
            dequeue();
        },
        2);
    m_insert = start(*this, insert(m_queue.front()));
    return false;
}

// Takes its own copy of the entry, as the queue's head may be gone before the coroutine is. An
// insert that reports no rows is logged and then dequeued like any other, without another try.
Routine OfflineSyncManager::insert(DB_sync_operations data) {
    int rows = co_await SQLiteAsyncHelper::Instance().ExecuteAsync(
        uR"(INSERT INTO sync_operations (table_name, op_type, data_json, row_condition, created_at, sync_status,
                                         sync_time, error_msg)
            VALUES (:table_name, :op_type, :data_json, :row_condition, datetime('now','localtime'),
                    :sync_status, datetime('now','localtime'), ''))"_s,
        SqlRow::of(data));
    Logger::Log(format(u"插入同步信息回调，受影响行数：{0}", rows));
    if (rows <= 0)
        Logger::LogError(
            format(u"rowsAffected:{0} Insert into sync_operations error！data:{1}.", rows, data.ToString()));
    dequeue();
}

void OfflineSyncManager::dequeue() {
    // Needs a running timeout and an entry in the queue. Clearing m_timeout is what lets the next
    // OnUpdate() start the following entry.
    std::exchange(m_timeout, nullptr)->Cancel();
    Logger::Log(u"Dequeue data:"_s + m_queue.front().ToString());
    m_queue.pop_front();
}

// Nothing is awaited here, so no second run can begin meanwhile.
Task<bool> OfflineSyncManager::RunOnceAsync() {
    // An exception during the check is logged and counts as not reachable.
    bool isReachable = false;
    try {
        isReachable = GameTool::IsInternetValidated();
    } catch (const std::exception& failure) {
        Logger::LogError(format(u"[SyncManager] RunOnceAsync error: {0}", failure.what()));
    }
    co_return isReachable;
}
