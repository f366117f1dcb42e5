/*
 * Starts the tablet and drive programs as processes of their own in the test folder, and judges
 * them by their exit status, their standard error and, in the last test, their log file. Here 2
 * stands for arguments or settings that a program can't start with, 1 for a script that fails and
 * 0 for an orderly end.
 */
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QProcess>

#include "platform/folders.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

struct Ended {
    int status;
    QString lines;
};

Ended run(const QString& program, QStringList arguments) {
    arguments += {u"--data"_s, testFolder()};
    qputenv("XDG_RUNTIME_DIR", testFolder().toLocal8Bit());  // Qt complains without one
    QProcess process;
    process.setWorkingDirectory(testFolder());
    process.start(QCoreApplication::applicationDirPath() + u'/' + program, arguments);
    // Waits 30 seconds at most, which is Qt's default.
    process.waitForFinished();
    // Without trimmed(), the line break at the end would make one line look like two to the first
    // test.
    return {process.exitCode(), QString::fromUtf8(process.readAllStandardError()).trimmed()};
}

TEST(Programs, EndWithOneLineWhenTheyCannotStart) {
    // Breaks off after the key, so it can't be parsed. other.json can be, but has a key that the
    // program must name in its complaint.
    writeWhole(testFolder() + u"/broken.json"_s, "{\"Url\": ");
    writeWhole(testFolder() + u"/other.json"_s, "{\"Uri\": \"\"}");
    const std::pair<QStringList, QString> cases[] = {
        {{u"--fast"_s, u"1"_s}, u"'fast'"_s},
        {{u"--clinic"_s, u"clinic"_s}, u"HOST:PORT"_s},
        {{u"--settings"_s, QString()}, u"--settings needs"_s},
        {{u"--settings"_s, u"none.json"_s}, u"none.json"_s},
        {{u"--settings"_s, u"broken.json"_s}, u"broken.json"_s},
        {{u"--settings"_s, u"other.json"_s}, u"Uri"_s},
    };
    for (const auto& [arguments, reason] : cases) {
        auto [status, lines] = run(u"tablet"_s, arguments);
        EXPECT_EQ(status, 2) << reason.toStdString();
        EXPECT_TRUE(lines.contains(reason) && !lines.contains(u'\n')) << lines.toStdString();
    }
}

TEST(Programs, AScriptFailsAtTheCommandThatDoes) {
    const std::tuple<QByteArray, int, QString> cases[] = {
        {"\n# The stage is there from the first command on.\ntree Canvas\nquit\nnonsense", 0, QString()},
        {"frames 2\nnonsense", 1, u":2: nonsense"_s},
        {"frames many", 1, u"many"_s},
        {"wait Canvas/Nothing 0.1", 1, u"never came"_s},
    };
    for (const auto& [script, expected, reason] : cases) {
        writeWhole(testFolder() + u"/test.drive"_s, script);
        auto [status, lines] = run(u"drive"_s, {u"test.drive"_s});
        EXPECT_EQ(status, expected) << script.constData();
        EXPECT_TRUE(lines.contains(reason)) << lines.toStdString();
    }
}

TEST(Programs, StartAndEndInOrderAndWithoutAnError) {
    writeWhole(testFolder() + u"/test.drive"_s, "wait Canvas/AccountPanel\nquit");
    ASSERT_EQ(run(u"drive"_s, {u"test.drive"_s}).status, 0);
    const QByteArray log = contentOf(testFolder() + u"/files/Logs/Tolvane_log.log"_s);
    SCOPED_TRACE(log.constData());
    // Each search begins where the line before was found, so a line that comes too early in the
    // log counts as missing.
    qsizetype place = 0;
    for (const char* line : {"--------======", "AndroidCommonProxy Init", "LogicName:LoginLogic,Active",
                             "OnApplicationQuit", "]Quit", "Socket closed successfully", "Bluetooth Dispose"})
        ASSERT_NE(place = log.indexOf(line, place), -1) << line;
    EXPECT_FALSE(log.contains("[Error]"));
}

}  // namespace
