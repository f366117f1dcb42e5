/*
 * Turns log messages into lines of a file without making the logging thread wait for the disk.
 * LoggerTool::Open starts the writer thread and hooks into the platform's log; from then on
 * onLogMessage queues messages through LogFile::add, and LogFile::write takes them out in batches,
 * rotates a full file and flushes. Close takes the hook out first, then lets the writer drain the
 * queue and joins it. When the application terminates, writeLastLines logs the cause and waits for
 * the queue before it aborts.
 */
#include "core/logger.h"

#include <cxxabi.h>

#include <QDir>
#include <QFile>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "platform/clock.h"
#include "platform/folders.h"

void Logger::LogException(const std::exception& exception) {
    const char* mangled = typeid(exception).name();
    // The buffer comes from malloc and belongs to the caller, hence the free below. On failure it
    // is null: the raw name is logged and free does nothing.
    char* name = abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr);
    LogError(format(u"{0}: {1}", name ? name : mangled, exception.what()));
    std::free(name);
}

namespace {

const QString fileName = u"Tolvane_log.log"_s;
const QString stampFormat = u"yyyyMMddHHmmss"_s;

struct LogData {
    QString log;
    StackTrace trace;
    LogKind level;
};

// m_lock guards m_waiting and m_running. m_file needs no lock: open uses it before the thread
// starts, afterwards the writer alone does.
class LogFile {
public:
    bool isOpen() const { return m_writer.joinable(); }
    void open(qint64 maxFileSize);
    void close();
    void add(LogData data);
    void flush();  // from any thread; gives up after a while, since the writer itself may call it

private:
    bool begin();
    void write();  // the writer's thread
    bool rotate();
    QByteArray entry(const LogData& data) const;

    QDir m_folder;
    QFile m_file;
    qint64 m_maxFileSize = 0;
    std::thread m_writer;

    std::mutex m_lock;
    std::condition_variable m_wake;
    std::deque<LogData> m_waiting;
    bool m_running = false;
    // Entries that add accepted and that aren't flushed yet. It includes a batch that has already
    // left m_waiting, which the size of the queue wouldn't show.
    std::atomic<qint64> m_unwritten = 0;
};

void LogFile::open(qint64 maxFileSize) {
    m_maxFileSize = maxFileSize;
    m_folder.setPath(Folders::persistent() + u"/Logs"_s);
    m_folder.mkpath(u"."_s);
    m_file.setFileName(m_folder.filePath(fileName));
    Logger::Log(u"logFilePath:"_s + m_file.fileName());
    if (!begin()) {
        Logger::LogError(u"The log file can't be opened: "_s + m_file.errorString());
        return;
    }
    std::lock_guard guard(m_lock);
    // Set before the thread starts: a writer that finds this false and the queue empty ends at
    // once.
    m_running = true;
    m_writer = std::thread([this] { write(); });
}

void LogFile::close() {
    {
        std::lock_guard guard(m_lock);
        // Changed under the lock. Otherwise the writer could test its condition, miss the
        // notification and sleep on while join waits for it.
        m_running = false;
    }
    m_wake.notify_one();
    m_writer.join();
}

void LogFile::add(LogData data) {
    {
        std::lock_guard guard(m_lock);
        if (!m_running) return;
        m_waiting.push_back(std::move(data));
        ++m_unwritten;
    }
    m_wake.notify_one();
}

void LogFile::flush() {
    for (int waited = 0; m_unwritten > 0 && waited < 3000; ++waited)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

bool LogFile::begin() {
    if (!m_file.open(QIODevice::WriteOnly | QIODevice::Append)) return false;
    m_file.write(format(u"\n\n\n --------======{0}======--------\n",
                        Clock::now().toString(u"yyyy年MM月dd日HH时mm分ss秒"))
                     .toUtf8());
    return m_file.flush();
}

void LogFile::write() {
    std::deque<LogData> batch;
    for (;;) {
        {
            std::unique_lock guard(m_lock);
            // After a stop the loop goes on until the queue is empty, so close loses no accepted
            // line here.
            m_wake.wait(guard, [this] { return !m_waiting.empty() || !m_running; });
            if (m_waiting.empty()) break;
            batch.swap(m_waiting);
        }
        // Tested before a batch, so the file may pass the limit by one batch: with the default of
        // 40 MiB, a batch that begins one byte below is still written whole.
        if (m_file.size() >= m_maxFileSize && !rotate()) {
            {
                std::lock_guard guard(m_lock);
                m_running = false;
                m_waiting.clear();
            }
            // Logged after the lock is released, because the hook leads back to add, which takes
            // the same lock. As m_running is false, add drops this message.
            Logger::Log(u"The log file can't be rotated, logging to it ends: "_s + m_file.errorString());
            break;
        }
        for (const LogData& data : batch) m_file.write(entry(data));
        m_file.flush();
        m_unwritten -= std::ssize(batch);
        batch.clear();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // let some lines gather
    }
    m_file.close();
}

bool LogFile::rotate() {
    QString aside = m_folder.filePath(format(u"Tolvane_log_{0}.log.bak", Clock::now().toString(stampFormat)));
    if (QFile::exists(aside)) return true;  // it was already rotated in this second
    auto files = m_folder.entryList(QDir::Files | QDir::Hidden);
    // The count includes the live file: with ten files, nine are removed and the live one becomes
    // the next backup.
    if (files.size() >= 10) {
        files.removeOne(fileName);
        for (const QString& file : files) m_folder.remove(file);
    }
    // rename closes the file and leaves m_file with the new name, so the live name is kept and set
    // again before begin opens a fresh file.
    QString live = m_file.fileName();
    if (!m_file.rename(aside)) return false;
    m_file.setFileName(live);
    return begin();
}

QByteArray LogFile::entry(const LogData& data) const {
    QString time = Clock::now().toString(stampFormat);
    if (data.level == LogKind::Log) return format(u"[Log][{0}]{1}\r\n", time, data.log).toUtf8();
    QStringView kind = data.level == LogKind::Warning ? u"Warning" : u"Error";
    return format(u"\n[{0}][{1}]{2}\n{3}\r\n", kind, time, data.log, data.trace.text()).toUtf8();
}

// Never destroyed: any thread may log until the process ends.
LogFile& logFile = *new LogFile;
std::atomic<LogHook> otherHook;

void onLogMessage(const QString& text, const StackTrace& trace, LogKind kind) {
    if (LogHook other = otherHook) other(text, trace, kind);
    logFile.add({text, trace, kind});
}

// Called when the application ends by an exception that nobody catches, or by a fatal message of Qt.
[[noreturn]] void writeLastLines() {
    try {
        // Without a current exception, as after a fatal message of Qt, nothing is rethrown and
        // just the line below is logged.
        if (auto cause = std::current_exception()) std::rethrow_exception(cause);
    } catch (const std::exception& cause) {
        Logger::LogException(cause);
    } catch (...) {
        Logger::LogError(
            format(u"An exception of the type {0}", abi::__cxa_current_exception_type()->name()));
    }
    Logger::LogError(u"The application is terminated"_s);
    logFile.flush();
    std::abort();
}

}  // namespace

void LoggerTool::Open(qint64 maxFileSize) {
    if (logFile.isOpen()) return;
    std::set_terminate(writeLastLines);
    logFile.open(maxFileSize);
    // Hooked in after the writer runs, since add drops messages before that. If opening failed,
    // the platform's log stays as it was.
    if (logFile.isOpen()) otherHook = setLogHook(onLogMessage);
}

void LoggerTool::Close() {
    if (!logFile.isOpen()) return;
    setLogHook(otherHook);
    logFile.close();
}
