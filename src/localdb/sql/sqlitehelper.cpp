/*
 * Opens the older database, creates its tables from a set-up asset and adds the operator from the
 * settings.
 */
#include "localdb/sql/sqlitehelper.h"

#include "core/deployment.h"
#include "localdb/sql/setup.h"
#include "platform/folders.h"

QString SQLiteHelper::path() { return Folders::persistent() + u"/VQ_Database/Tolvane2.db"_s; }

void SQLiteHelper::Init() {
    m_connection.emplace(path(), Deployment::text("olderDatabaseKey"));
    createTables(*m_connection, QString::fromUtf8(readSetUpAsset(u"AboutVQ.scf"_s)));
    // An account that exists keeps its password, even when the setting has changed since.
    Execute(
        uR"(INSERT INTO kd_users (account, password, oldpassword) SELECT ?1, ?2, ?2
            WHERE NOT EXISTS (SELECT 1 FROM kd_users WHERE account = ?1))"_s,
        Deployment::text("operatorAccount"), Deployment::text("operatorPassword"));
}
