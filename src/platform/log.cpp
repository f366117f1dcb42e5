/*
 * Sends each message to the standard error stream and to a hook. Application code calls writeLog
 * directly, and Qt's messages reach it through fromQt once takeQtMessages has run. The console
 * level holds back only the stream; the hook gets everything, on the thread that logs. Hook and
 * level are atomic, so one thread may change them while others log.
 */
#include "platform/log.h"

#include <execinfo.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>

namespace {

std::atomic<LogHook> hook = nullptr;
std::atomic<int> consoleLevel = static_cast<int>(LogKind::Log);

bool isFailure(LogKind kind) { return kind != LogKind::Log; }

// Errors sort before warnings and warnings before plain lines, exceptions count as errors.
int severity(LogKind kind) { return kind == LogKind::Exception ? 0 : static_cast<int>(kind); }

void fromQt(QtMsgType type, const QMessageLogContext&, const QString& text) {
    switch (type) {
        case QtDebugMsg:
        case QtInfoMsg: writeLog(LogKind::Log, text); break;
        case QtWarningMsg: writeLog(LogKind::Warning, text); break;
        case QtCriticalMsg: writeLog(LogKind::Error, text); break;
        case QtFatalMsg: writeLog(LogKind::Exception, text); std::terminate();
    }
}

}  // namespace

StackTrace StackTrace::take() {
    StackTrace trace;
    void* frames[32];
    int count = backtrace(frames, 32);
    // The first two frames are dropped. On a stack of one frame min(1, 2) keeps the range empty
    // instead of starting it past its end.
    trace.m_frames = {frames + std::min(count, 2), frames + count};  // without this class and the log itself
    return trace;
}

QString StackTrace::text() const {
    QString text;
    // Gives one block for all names, or null without memory, hence the check in the loop and the
    // single free.
    char** names = backtrace_symbols(m_frames.data(), static_cast<int>(m_frames.size()));
    for (qsizetype i = 0; names && i < m_frames.size(); ++i) {
        if (i > 0) text += u'\n';
        text += QString::fromUtf8(names[i]);
    }
    std::free(names);
    return text;
}

void writeLog(LogKind kind, const QString& text) {
    // With Warning as the level, 2, errors (0), assertions (1) and warnings (2) pass and plain
    // lines (3) don't.
    if (severity(kind) <= consoleLevel.load(std::memory_order_relaxed)) {
        QByteArray line = text.toUtf8() + '\n';
        std::fwrite(line.constData(), 1, static_cast<size_t>(line.size()), stderr);
    }
    if (auto call = hook.load(std::memory_order_acquire))
        call(text, isFailure(kind) ? StackTrace::take() : StackTrace(), kind);
}

LogHook setLogHook(LogHook value) { return hook.exchange(value, std::memory_order_acq_rel); }

void takeQtMessages() { qInstallMessageHandler(fromQt); }

void setConsoleLevel(LogKind least) { consoleLevel = severity(least); }

void giveUp(const QString& line) {
    std::fprintf(stderr, "%s\n", qUtf8Printable(line));
    std::exit(2);
}
