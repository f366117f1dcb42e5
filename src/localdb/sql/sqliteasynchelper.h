#pragma once

#include "core/singleton.h"
#include "localdb/sql/sql.h"

class SqlWorker;

// The local database as the main thread uses it: statements run in order of their arrival on a thread of
// their own, and a routine awaits what they give.
//
//     int rows = co_await database.ExecuteAsync(u"UPDATE kd_people SET sex=? WHERE peopleid=?"_s, sex, id);
//
// A statement that nobody awaits runs all the same. When one fails, see SqlFailed. What belongs together is
// one transaction: other statements may come between two that are awaited apart.
//
// The tablet has one database, Instance(); the clinic server makes its own.
class SQLiteAsyncHelper : public VQSingleton<SQLiteAsyncHelper> {
public:
    static constexpr QLatin1StringView DB_NAME{"Tolvane_Online.db"};
    static const QString& DB_FOLDER_PATH();
    static QString OFFLINE_DB_PATH() { return DB_FOLDER_PATH() + DB_NAME; }

    explicit SQLiteAsyncHelper(const QString& path = OFFLINE_DB_PATH());
    ~SQLiteAsyncHelper() override;

    bool mNeedKey = false;  // Init opens with the setting "databaseKey"

    // Opens the database and, with isLoadSQL, sets it up; then calls back, also when the set-up failed.
    // Called again on an open database, it repeats the set-up, and only the newest callback is called.
    void Init(std::function<void()> callback, bool isOffline, bool isLoadSQL);
    // The same through OpenDatabaseCompatAsync.
    void InitDatabase(std::function<void()> callback, bool isOffline, bool isLoadSQL);
    // Opens the file with the setting "databaseKey", or as a plain one without a key. False: nothing is open.
    Task<bool> OpenDatabaseCompatAsync();
    // Waits for the statements that were given before. Afterwards the file has the whole database, and can be
    // copied or replaced.
    void UnInit();

    template <class... Values>
    Answer<int> ExecuteAsync(const QString& sql, const Values&... values) {
        return run([=](SqlConnection& database) { return database.execute(sql, values...); });
    }
    template <class T = SqlRow, class... Values>
    Answer<QList<T>> QueryAsync(const QString& sql, const Values&... values) {
        return run([=](SqlConnection& database) { return database.query<T>(sql, values...); });
    }
    template <class T = SqlRow, class... Values>
    Answer<std::optional<T>> QuerySingleAsync(const QString& sql, const Values&... values) {
        return run([=](SqlConnection& database) { return database.querySingle<T>(sql, values...); });
    }
    template <class T, class... Values>
    Answer<T> ExecuteScalarAsync(const QString& sql, const Values&... values) {
        return run([=](SqlConnection& database) { return database.scalar<T>(sql, values...); });
    }

    // Calls a function on the database's thread, with the connection and copies of the arguments, and gives
    // what it gives (true when that is nothing). Its statements run with no others between them.
    //
    //     qint64 id = co_await database.TransactionAsync(addPatient, request, userId);
    template <class Function, class... Arguments>
    auto RunAsync(Function function, const Arguments&... arguments) {
        static_assert(capturesNoObject<Function>);
        return run([=](SqlConnection& database) { return std::invoke(function, database, arguments...); });
    }
    // The same, and all that it does is stored, or nothing when it throws.
    template <class Function, class... Arguments>
    auto TransactionAsync(Function function, const Arguments&... arguments) {
        static_assert(capturesNoObject<Function>);
        return run([=](SqlConnection& database) {
            return database.transaction([&](SqlConnection&) { return function(database, arguments...); });
        });
    }

    // Copies the open database into a file, with the progress from 0 to 1 every 200 ms. A plain copy would
    // lack the newest changes: until the close they stand in a log beside the file.
    void BackupAsync(const QString& destinationDatabasePath, const QString& databaseName,
                     std::function<void()> onStart, std::function<void(double)> onProgress,
                     std::function<void(bool)> onFinish);

private:
    // GCC 12 destroys the captures of a lambda twice that is made inside a co_await expression.
    template <class Function>
    static constexpr bool capturesNoObject = std::is_trivially_copyable_v<Function>;

    template <class Function>
    auto run(Function function) {
        Answer<decltype(resultOf(function, std::declval<SqlConnection&>()))> answer;
        post([=](SqlConnection& database) mutable -> std::function<void()> {
            try {
                return [=, value = resultOf(function, database)]() mutable { answer.give(std::move(value)); };
            } catch (...) {
                return [=, error = std::current_exception()] { answer.fail(error); };
            }
        });
        return answer;
    }
    // Does its work on the database's thread and gives what is then to be done on the main thread.
    using Job = std::function<std::function<void()>(SqlConnection&)>;
    void post(Job job);
    Routine setUp();
    Routine openAndSetUp(bool isLoadSQL);

    const QString m_path;
    std::unique_ptr<SqlWorker> mAsyncConnection;
    std::function<void()> mLoadSQLComplete;
    std::shared_ptr<Run> m_setUp;
};
