#pragma once

#include "localdb/sql/sqliteasynchelper.h"

// The journal of changes to local tables (sync_operations), for a database elsewhere that follows this one.
struct OfflineSyncManager {
    enum Operation { Insert = 1, Update = 2 };

    static void RunSyncInsertOperation(const QString& table, const Record& data) {
        RunSyncOperation(table, Insert, data, nullptr);
    }
    static void RunSyncInsertOperation(const QString& table, const Record& condition, const Record& data) {
        RunSyncOperation(table, Insert, data, &condition);
    }
    static void RunSyncUpdateOperation(const QString& table, const Record& condition, const Record& data) {
        RunSyncOperation(table, Update, data, &condition);
    }

private:
    static void RunSyncOperation(const QString& table, Operation operation, const Record& data,
                                 const Record* condition);
};
