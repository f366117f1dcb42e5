#pragma once

#include "core/singleton.h"
#include "localdb/sql/sql.h"

// Established, and without a caller here: use SQLiteAsyncHelper instead. The older database, whose statements
// run on the caller's thread. A statement that fails throws a SqlFailed, and so does each before Init and
// after UnInit.
class SQLiteHelper : public VQSingleton<SQLiteHelper> {
public:
    static QString path();

    // Opens it with the setting "olderDatabaseKey", and gives it its tables and the first operator.
    void Init();
    void UnInit() { m_connection.emplace(QString()); }

    template <class... Values>
    int Execute(const QString& sql, const Values&... values) {
        return m_connection->execute(sql, values...);
    }
    template <class T, class... Values>
    T ExecuteScalar(const QString& sql, const Values&... values) {
        return m_connection->scalar<T>(sql, values...);
    }
    template <class T = SqlRow, class... Values>
    QList<T> Query(const QString& sql, const Values&... values) {
        return m_connection->query<T>(sql, values...);
    }
    template <class T = SqlRow, class... Values>
    std::optional<T> QuerySingle(const QString& sql, const Values&... values) {
        return m_connection->querySingle<T>(sql, values...);
    }

private:
    std::optional<SqlConnection> m_connection{QString()};
};
