#include "localdb/sql/offlinesyncmanager.h"

#include "core/records/json.h"

void OfflineSyncManager::RunSyncOperation(const QString& table, Operation operation, const Record& data,
                                          const Record* condition) {
    auto json = [](const Record& record) { return QString::fromUtf8(toJsonText(record)); };
    SQLiteAsyncHelper::Instance().ExecuteAsync(
        uR"(INSERT INTO sync_operations (table_name, op_type, data_json, row_condition, created_at, sync_status,
                                         sync_time, error_msg)
            VALUES (?, ?, ?, ?, datetime('now','localtime'), 0, datetime('now','localtime'), ''))"_s,
        table, operation, json(data), condition ? json(*condition) : QString());
}
