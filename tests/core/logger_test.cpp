/*
 * Tests the log file from the outside: it opens, writes and closes the logger, then reads the
 * folder back. Entries must keep their format, survive a crash of the process and stay complete
 * when a full file is rotated. Failures in the folder itself must neither stop the program nor go
 * unreported.
 */
#include "core/logger.h"

#include <gtest/gtest.h>

#include <QDir>
#include <thread>

#include "platform/clock.h"
#include "platform/folders.h"
#include "support/support.h"

namespace {

QDir logs() { return QDir(Folders::persistent() + u"/Logs"_s); }

QByteArray content(const QString& name = u"Tolvane_log.log"_s) { return contentOf(logs().filePath(name)); }

TEST(LoggerTool, WritesEntriesByKind) {
    Clock::set([] { return QDateTime(QDate(2024, 3, 5), QTime(7, 8, 9)); });
    LoggerTool::Open();
    // A second Open while the file is open changes nothing, which is why the banner is counted
    // only twice at the end.
    LoggerTool::Open();
    Logger::Log_Red(u"近用"_s);
    Logger::LogWarning(u"careful"_s);
    Logger::LogException(std::runtime_error("broken"));
    LoggerTool::Close();
    // The file is closed here, so this line reaches only the message log and must not appear
    // between the two sessions.
    Logger::Log(u"between"_s);
    LoggerTool::Open();
    LoggerTool::Close();

    QString banner = u"\n\n\n --------======2024年03月05日07时08分09秒======--------\n"_s;
    QString text = QString::fromUtf8(content());
    QString start = banner + u"[Log][20240305070809]<color=red>近用</color>\r\n"_s +
                    u"\n[Warning][20240305070809]careful\n"_s;
    EXPECT_EQ(text.first(start.size()), start);
    // The position is searched for because a stack trace of unknown length stands between the
    // warning and the error.
    qsizetype error = text.indexOf(u"\r\n\n[Error][20240305070809]std::runtime_error: broken\n"_s);
    EXPECT_GT(error, start.size()) << "the warning has a stack trace";
    EXPECT_TRUE(text.endsWith(u"\r\n"_s + banner));
    EXPECT_EQ(text.count(banner), 2);
    EXPECT_TRUE(takeLog().contains(u"[Log]between"_s)) << "the log passes messages on";
}

TEST(LoggerTool, HasTheLastLinesAndTheCauseOfAnEnd) {
    const std::pair<const char*, void (*)()> ends[] = {
        {"nobody catches this",
         [] { std::thread([] { throw std::runtime_error("nobody catches this"); }).join(); }},
        {"Qt gives up", [] { qFatal("Qt gives up"); }},
    };
    for (auto [cause, end] : ends) {
        // Runs in the child process of the death test. The many lines before the end show that
        // entries still waiting to be written reach the file.
        auto run = [end] {
            takeQtMessages();
            LoggerTool::Open();
            for (int line = 0; line < 1000; ++line) Logger::Log(format(u"line {0}", line));
            end();
        };
        EXPECT_DEATH(run(), "terminated");
        EXPECT_TRUE(content().contains("line 999") && content().contains(cause)) << cause;
        // Empties the folder so that the next cause can't pass on the lines of the previous one.
        logs().removeRecursively();
    }
}

TEST(LoggerTool, LosesNoLineWhenItRotates) {
    constexpr int threads = 4, lines = 11'000;  // of 1000 characters, 42 MiB in all
    LoggerTool::Open();
    std::vector<std::thread> writers;
    for (int thread = 0; thread < threads; ++thread) {
        writers.emplace_back([thread] {
            QString filling(980, u'x');
            for (int line = 0; line < lines; ++line)
                writeLog(LogKind::Log, format(u"#{0}:{1} {2}", thread, line, filling));
        });
    }
    for (auto& writer : writers) writer.join();
    LoggerTool::Close();
    LoggerTool::Open();  // rotates now if the last lines came in one batch
    Logger::Log(u"last"_s);
    LoggerTool::Close();

    QStringList files = logs().entryList(QDir::Files);
    ASSERT_EQ(files.size(), 2);
    // By name the current file sorts first and the rotated one second, and rotation happens only
    // once the limit is reached.
    EXPECT_GE(content(files[1]).size(), LoggerTool::MAX_FILE_SIZE);
    int next[threads] = {};
    // The rotated file holds the older lines, so it is read first.
    for (const QByteArray& line : (content(files[1]) + content(files[0])).split('\n')) {
        qsizetype mark = line.indexOf('#');
        if (mark < 0) continue;
        int thread = line.mid(mark + 1, 1).toInt();
        // In "#2:15 xxx" the digit after the mark is the thread and the number up to the first
        // space is the line. Each thread's lines must count up without a gap or a repeat.
        ASSERT_EQ(line.mid(mark + 3, line.indexOf(' ') - mark - 3).toInt(), next[thread]++);
    }
    for (int count : next) EXPECT_EQ(count, lines);
}

TEST(LoggerTool, ARotationClearsAFullFolder) {
    logs().mkpath(u"."_s);
    for (int i = 0; i < 9; ++i) writeWhole(logs().filePath(format(u"other{0}", i)), "x");
    // With a limit of one byte the opening banner already fills the file, so the first entry
    // triggers a rotation.
    LoggerTool::Open(1);
    Logger::Log(u"first"_s);
    LoggerTool::Close();
    QStringList files = logs().entryList(QDir::Files);
    // The nine other files are gone; only the current and the rotated file remain.
    ASSERT_EQ(files.size(), 2);
    EXPECT_FALSE(content(files[1]).contains("first"));
    EXPECT_TRUE(content().contains("first"));
}

TEST(LoggerTool, SaysThatARotationFailedAndGoesOnWithoutAFile) {
    LoggerTool::Open(1);
    // Removing the folder under the open file makes the coming rotation fail.
    logs().removeRecursively();
    Logger::Log(u"lost"_s);
    LoggerTool::Close();
    EXPECT_EQ(takeLog().filter(u"can't be rotated"_s).size(), 1);
    // Opening again must recreate the folder and resume writing to a file.
    LoggerTool::Open();
    Logger::Log(u"found"_s);
    LoggerTool::Close();
    EXPECT_TRUE(content().contains("found"));
}

}  // namespace
