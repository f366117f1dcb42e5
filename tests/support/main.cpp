// The start of every test program: a folder of its own, and a log that tests can take.

#include <gtest/gtest.h>

#include <QGuiApplication>
#include <QTemporaryDir>
#include <mutex>

#include "platform/folders.h"
#include "platform/log.h"
#include "platform/sound.h"
#include "platform/text.h"
#include "support/support.h"

static QTemporaryDir* folder;
static std::mutex lock;
static auto& lines = *new QStringList;  // a link's thread may still log while the process ends

QString testFolder() { return folder->path(); }

QStringList takeLog() {
    std::lock_guard guard(lock);
    return std::exchange(lines, {});
}

// A test finds the application as it starts, not as another test has left it.
struct OneTest : testing::EmptyTestEventListener {
    void OnTestProgramStart(const testing::UnitTest& program) override {
        if (program.test_to_run_count() <= 1) return;
        folder->remove();
        giveUp(u"Each test needs a process of its own: ./test runs them all, --gtest_filter=NAME one."_s);
    }
};

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    if (testing::GTEST_FLAG(list_tests)) return RUN_ALL_TESTS();

    testing::UnitTest::GetInstance()->listeners().Append(new OneTest);
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    qputenv("TZ", "Asia/Shanghai");
    qputenv("DBUS_SYSTEM_BUS_ADDRESS", "unix:path=/nowhere");  // no test announces anything to the network
    QGuiApplication application(argc, argv);
    QTemporaryDir temporary;
    folder = &temporary;
    Folders::setRoot(temporary.path());
    Sound::set([](Sound::Source, const QString&) {});
    setConsoleLevel(LogKind::Error);
    setLogHook([](const QString& text, const StackTrace&, LogKind kind) {
        static const char* const names[] = {"[Error]", "[Error]", "[Warning]", "[Log]", "[Error]"};
        std::lock_guard guard(lock);
        lines += QString::fromLatin1(names[static_cast<int>(kind)]) + text;
    });
    return RUN_ALL_TESTS();
}
