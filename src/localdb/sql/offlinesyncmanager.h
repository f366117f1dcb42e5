#pragma once

#include <deque>

#include "core/timer.h"
#include "localdb/sql/sqliteasynchelper.h"

// Established, and without a caller here: what a server must get is a request, which the request servers
// (engine/) keep until it is answered. The journal of changes to local tables (sync_operations), for a
// database elsewhere that follows this one.

struct DB_sync_operations : Record {
    FIELDS(DB_sync_operations, Record, (QString, table_name), (Int32, op_type),
           (QString, data_json, row_condition), (Int32, sync_status), (QString, error_msg))
    QString ToString() const;
};

// Writes its entries one at a time, from Init on. One that fails or takes too long is given up.
class OfflineSyncManager : public TSingleton<OfflineSyncManager> {
public:
    enum Operation { Insert = 1, Update = 2 };

    void Init() override;

    void RunSyncInsertOperation(const QString& table, const Record& data);
    void RunSyncInsertOperation(const QString& table, const Record& condition, const Record& data);
    void RunSyncUpdateOperation(const QString& table, const Record& condition, const Record& data);
    void RunSyncOperation(const QString& table, Operation operation, const QString& dataJson,
                          const QString& conditionJson);

    Task<bool> RunOnceAsync();  // true: the other database could be reached now

private:
    bool OnUpdate(float);
    Routine insert(DB_sync_operations data);
    void dequeue();

    std::deque<DB_sync_operations> m_queue;
    std::shared_ptr<Run> m_insert;  // of the queue's head
    std::shared_ptr<TimeoutInfo> m_timeout;
};
