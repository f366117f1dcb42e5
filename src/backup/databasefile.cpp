#include "backup/databasefile.h"

#include <QFileInfo>

#include "core/deployment.h"
#include "localdb/sql/setup.h"
#include "platform/wholefile.h"

// The tables of what is on its way between devices, tablet and server. What a backup has in them was sent
// long ago.
static const QStringList ownTables = {u"cached_delayUSend_request"_s, u"cached_noback_request"_s,
                                      u"last_training_result"_s, u"owed_ends"_s, u"work_operators"_s};

// The tables that every version has had. Others are made when they are missing.
static const QStringList basicTables = {u"kd_people"_s, u"kd_users"_s, u"kdvex_peoplecheckhis"_s,
                                        u"kdvex_peopletrain"_s, u"kdvex_peopletrainlist"_s};

static void discardLogsOf(const QString& file) {
    for (const char* ending : {"-wal", "-shm", "-journal"}) QFile::remove(file + QLatin1StringView(ending));
}

void discardDatabase(const QString& file) {
    discardLogsOf(file);
    QFile::remove(file);
    QFile::remove(file + unfinishedEnding);
}

bool isWholeDatabase(const QString& file) {
    try {
        // SQLite reads what is missing of the last page as zeros.
        const qint64 size = QFileInfo(file).size();
        SqlConnection database(file);
        return database.scalar<QString>(u"PRAGMA integrity_check(1)"_s) == u"ok" &&
               database.scalar<qint64>(
                   u"SELECT page_count * page_size FROM pragma_page_count, pragma_page_size"_s) <= size;
    } catch (const SqlFailed& failure) {
        if (failure.cause == SqlFailed::Storage) throw;  // a failing disk says nothing about the file
        return false;
    }
}

// Each as "table.column".
static QSet<QString> columnsIn(SqlConnection& database) {
    QSet<QString> columns;
    for (const SqlRow& row : database.query(uR"(
            SELECT lower(t.name || '.' || c.name) FROM sqlite_master t, pragma_table_info(t.name) c
            WHERE t.type = 'table')"_s))
        columns += row.at(0).text();
    return columns;
}

void prepareForRestore(const QString& file) {
    const TransferError foreign(u"恢复失败: 备份文件不是本软件的数据库"_s);
    if (!isWholeDatabase(file)) throw TransferError(u"恢复失败: 备份文件已损坏"_s);
    SqlConnection backup(file), expected(u":memory:"_s);
    for (const QString& table : basicTables)
        if (!backup.querySingle(u"SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = ?"_s, table))
            throw foreign;
    if (bool isOffline = isMarkedAsOffline(backup); isOffline != Deployment::flag("offline"))
        throw TransferError(isOffline ? u"恢复失败: 这是单机模式的备份，不能用于联网模式"_s
                                      : u"恢复失败: 这是联网模式的备份，不能用于单机模式"_s);
    setUpDatabase(backup);
    setUpDatabase(expected);
    if (!columnsIn(backup).contains(columnsIn(expected))) throw foreign;
    backup.close();
}

void refuseForWork() { throw TransferError(u"有检查或训练正在进行，请结束后再恢复"_s); }

void refuseDuringWork(SqlConnection& open, const QList<quint32>& boundPatients) {
    // Only patients with a device count: the database may still mark one as busy who has finished on another
    // tablet, or who was busy when a backup was made.
    for (quint32 patient : boundPatients)
        if (open.querySingle(
                u"SELECT 1 FROM kd_people WHERE peopleid = ? AND (trainstatuspro OR checkstatuspro)"_s,
                patient))
            refuseForWork();
}

static void copyTable(SqlConnection& from, SqlConnection& to, const QString& table) {
    to.execute(u"DELETE FROM "_s + table);
    const QSet<QString> known = columnsIn(to);  // a later version may have added columns to `from`
    for (const SqlRow& row : from.query(u"SELECT * FROM "_s + table)) {
        QStringList columns;
        for (qsizetype i = 0; i < row.size(); ++i)
            if (known.contains(format(u"{0}.{1}", table, row.name(i)).toLower())) columns += row.name(i);
        to.execute(format(u"INSERT INTO {0} ({1}) VALUES (:{2})", table, columns.join(u", "_s),
                          columns.join(u", :"_s)),
                   row);
    }
}

void swapDatabase(SqlConnection& open, const QString& path, const QString& file,
                  const QList<quint32>& boundPatients) {
    refuseDuringWork(open, boundPatients);
    SqlConnection restored(file);
    restored.transaction([&](SqlConnection&) {
        for (const QString& table : ownTables) copyTable(open, restored, table);
        // No device knows an examination that was under way when the backup was made: nothing would go on
        // with it or end it.
        if (isMarkedAsOffline(restored)) restored.execute(u"UPDATE kd_people SET checkstatuspro = 0"_s);
    });
    restored.close();
    open.close();
    discardLogsOf(path);  // empty, and there only while another program has the file open
    putInPlace(file, path);
}
