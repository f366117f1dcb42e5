#include "localdb/sql/sqliteasynchelper.h"

#include <QElapsedTimer>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "core/logger.h"
#include "localdb/sql/setup.h"
#include "platform/folders.h"

// The thread of one database file. It ends when all that it was given is done.
class SqlWorker {
public:
    using Job = std::function<std::function<void()>(SqlConnection&)>;

    explicit SqlWorker(const QString& path) : m_thread([this, path] { run(path); }) {}
    ~SqlWorker() {
        post({});
        m_thread.join();
    }
    void post(Job job) {
        std::lock_guard guard(m_lock);
        m_jobs.push_back(std::move(job));
        m_arrived.notify_one();
    }

private:
    void run(const QString& path) {
        SqlConnection database(path);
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
    std::thread m_thread;
};

const QString& SQLiteAsyncHelper::DB_FOLDER_PATH() {
    static const QString path = Folders::persistent() + u"/VQ_Database/Online/"_s;
    return path;
}

SQLiteAsyncHelper::SQLiteAsyncHelper(const QString& path) : m_path(path) {}

SQLiteAsyncHelper::~SQLiteAsyncHelper() = default;

void SQLiteAsyncHelper::Init(std::function<void()> callback, bool, bool isLoadSQL) {
    mLoadSQLComplete = std::move(callback);
    if (!mAsyncConnection) mAsyncConnection = std::make_unique<SqlWorker>(m_path);
    if (m_setUp) m_setUp->stop();
    if (isLoadSQL)
        m_setUp = start(*this, setUp());
    else if (mLoadSQLComplete)
        mLoadSQLComplete();
}

void SQLiteAsyncHelper::UnInit() { mAsyncConnection.reset(); }

Routine SQLiteAsyncHelper::setUp() {
    try {
        co_await RunAsync(setUpDatabase);
    } catch (const SqlFailed&) {
        // The application goes on with what there is; the next set-up takes it from there.
    }
    if (auto complete = mLoadSQLComplete) complete();
}

void SQLiteAsyncHelper::post(Job job) {
    if (mAsyncConnection) return mAsyncConnection->post(std::move(job));
    SqlConnection closed{QString()};  // every statement fails
    postToMain(job(closed));
}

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
