/*
 * Keeps one database file on a thread of its own and brings the results back to the main thread. A
 * job goes through a locked queue to the worker, which runs it on its connection; the function
 * that the job returns then goes to postToMain and settles the answer there. Opening, set-up and
 * backup are routines that await such jobs. Dropping the worker blocks the caller until its queue
 * is done.
 */
#include "localdb/sql/sqliteasynchelper.h"

#include <QElapsedTimer>
#include <QFile>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "core/deployment.h"
#include "core/logger.h"
#include "localdb/sql/setup.h"
#include "platform/folders.h"

// The thread of one database file. It ends when all that it was given is done.
class SqlWorker {
public:
    using Job = std::function<std::function<void()>(SqlConnection&)>;

    // The thread has its own copies of path and key, since it may read them after the constructor
    // has returned.
    explicit SqlWorker(const QString& path, const QString& key)
        : m_thread([this, path, key] { run(path, key); }) {}
    ~SqlWorker() {
        // An empty job is the end mark. It comes last in the queue, so everything posted before
        // still runs; without it the join would wait forever.
        post({});
        m_thread.join();
    }
    void post(Job job) {
        std::lock_guard guard(m_lock);
        m_jobs.push_back(std::move(job));
        m_arrived.notify_one();
    }

private:
    void run(const QString& path, const QString& key) {
        // The connection lives in this function, so it is also destroyed on this thread, before
        // the join returns.
        SqlConnection database(path, key);
        while (Job job = next()) postToMain(job(database));
    }
    Job next() {
        std::unique_lock guard(m_lock);
        m_arrived.wait(guard, [this] { return !m_jobs.empty(); });
        Job job = std::move(m_jobs.front());
        m_jobs.pop_front();
        return job;
    }

    std::mutex m_lock;
    std::condition_variable m_arrived;
    std::deque<Job> m_jobs;
    // Declared last because members are made in this order: the thread uses the lock and the queue
    // at once.
    std::thread m_thread;
};

const QString& SQLiteAsyncHelper::DB_FOLDER_PATH() {
    // The clinic server and a tablet without one give the same numbers to different patients.
    static const QString path = format(u"{0}/VQ_Database/{1}/", Folders::persistent(),
                                       Deployment::flag("offline") ? "Offline" : "Online");
    return path;
}

SQLiteAsyncHelper::SQLiteAsyncHelper(const QString& path) : m_path(path) {}

// Stands here because the header knows SqlWorker only by name, and unique_ptr needs the whole type
// to delete it.
SQLiteAsyncHelper::~SQLiteAsyncHelper() = default;

void SQLiteAsyncHelper::Init(std::function<void()> callback, bool, bool isLoadSQL) {
    mLoadSQLComplete = std::move(callback);
    QString key = Deployment::text("databaseKey");
    // The exchange empties the key while testing it, so the worker below gets none unless mNeedKey
    // is set.
    if (!mNeedKey && !std::exchange(key, {}).isEmpty())
        Logger::LogWarning(u"A databaseKey is set, but this database is a plain one: "_s + m_path);
    // A worker that is already there stays, with the key that it was made with.
    if (!mAsyncConnection) mAsyncConnection = std::make_unique<SqlWorker>(m_path, key);
    // Otherwise the earlier routine would call the new callback too. A job that it has already
    // posted runs nevertheless.
    if (m_setUp) m_setUp->stop();
    if (isLoadSQL)
        m_setUp = start(*this, setUp());
    else if (mLoadSQLComplete)
        mLoadSQLComplete();
}

void SQLiteAsyncHelper::InitDatabase(std::function<void()> callback, bool, bool isLoadSQL) {
    mLoadSQLComplete = std::move(callback);
    if (m_setUp) m_setUp->stop();
    m_setUp = start(*this, openAndSetUp(isLoadSQL));
}

Routine SQLiteAsyncHelper::openAndSetUp(bool isLoadSQL) {
    bool isOpen = co_await OpenDatabaseCompatAsync();
    if (!isOpen) Logger::LogError(u"数据库初始化失败：明文和加密两种方式都无法打开。"_s);
    if (isOpen && isLoadSQL)
        co_await setUp();
    else if (auto complete = mLoadSQLComplete)
        complete();
}

Task<bool> SQLiteAsyncHelper::OpenDatabaseCompatAsync() {
    UnInit();
    // Asked before the first statement, because that one opens the file.
    bool isNew = !QFile::exists(m_path);
    // A new file gets the key too: a plain one could never be opened with it again.
    QString key = Deployment::text("databaseKey"), kind = key.isEmpty() ? u"明文库"_s : u"加密库"_s;
    mAsyncConnection = std::make_unique<SqlWorker>(m_path, key);
    try {
        // This first statement is the test of file and key. A count of 0 is a success as well;
        // only a SqlFailed means that the opening failed.
        int rowCount = co_await ExecuteScalarAsync<int>(
            u"SELECT COUNT(*) FROM sqlite_master WHERE type = 'table' AND name = ?"_s, u"kd_people"_s);
        Logger::Log(isNew ? format(u"数据库文件不存在，已按【{0}】创建。", kind)
                          : format(u"检测到已有数据库，按【{0}】打开成功。rowCount:{1}", kind, rowCount));
        co_return true;
    } catch (const SqlFailed& failure) {
        Logger::LogError((isNew && key.isEmpty() ? u"创建明文数据库失败："_s : u"加密打开也失败："_s) +
                         failure.reason);
    }
    UnInit();
    co_return false;
}

void SQLiteAsyncHelper::UnInit() { mAsyncConnection.reset(); }

Routine SQLiteAsyncHelper::setUp() {
    try {
        co_await RunAsync(setUpDatabase);
    } catch (const SqlFailed&) {
        // The application goes on with what there is; the next set-up takes it from there.
    }
    // A copy, so that the callback may call Init and replace the member while it runs.
    if (auto complete = mLoadSQLComplete) complete();
}

void SQLiteAsyncHelper::post(Job job) {
    if (mAsyncConnection) return mAsyncConnection->post(std::move(job));
    // The job fails on the caller's thread, but its answer takes the usual way through postToMain.
    SqlConnection closed{QString()};  // every statement fails
    postToMain(job(closed));
}

// Path and name are taken by value, as the routine outlives the call that started it.
static Routine backUp(SQLiteAsyncHelper& database, QString path, QString name, std::function<void()> onStart,
                      std::function<void(double)> onProgress, std::function<void(bool)> onFinish) {
    if (onStart) onStart();
    bool done = false;
    try {
        QElapsedTimer sinceReport;
        sinceReport.start();
        while (!done) {
            // A piece at a time, so that other statements get their turn.
            double part = co_await database.RunAsync(&SqlConnection::backUp, path, name);
            done = part == 1;
            // With pieces ready after 90, 180 and 270 ms, only the third is reported. The last
            // piece is told by onFinish alone.
            if (onProgress && !done && sinceReport.hasExpired(200)) {
                sinceReport.restart();
                onProgress(part);
            }
        }
    } catch (const SqlFailed& failure) {
        Logger::LogError(format(u"Backup failed: {0}", failure.reason));
    }
    if (onFinish) onFinish(done);
}

void SQLiteAsyncHelper::BackupAsync(const QString& destinationDatabasePath, const QString& databaseName,
                                    std::function<void()> onStart, std::function<void(double)> onProgress,
                                    std::function<void(bool)> onFinish) {
    start(*this, backUp(*this, destinationDatabasePath, databaseName, std::move(onStart),
                        std::move(onProgress), std::move(onFinish)));
}
