#include "platform/log.h"

#include <execinfo.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>

namespace {

std::atomic<LogHook> hook = nullptr;
std::atomic<int> consoleLevel = static_cast<int>(LogKind::Log);

bool isFailure(LogKind kind) { return kind != LogKind::Log; }

// Errors sort before warnings and warnings before plain lines, exceptions count as errors.
int severity(LogKind kind) { return kind == LogKind::Exception ? 0 : static_cast<int>(kind); }

QString stackTrace() {
    void* frames[32];
    int count = backtrace(frames, 32);
    char** names = backtrace_symbols(frames, count);
    QString trace;
    for (int i = 2; names && i < count; ++i) {
        if (i > 2) trace += u'\n';
        trace += QString::fromUtf8(names[i]);
    }
    std::free(names);
    return trace;
}

void fromQt(QtMsgType type, const QMessageLogContext&, const QString& text) {
    switch (type) {
        case QtDebugMsg:
        case QtInfoMsg: writeLog(LogKind::Log, text); break;
        case QtWarningMsg: writeLog(LogKind::Warning, text); break;
        case QtCriticalMsg: writeLog(LogKind::Error, text); break;
        case QtFatalMsg: writeLog(LogKind::Exception, text); std::abort();
    }
}

}  // namespace

void writeLog(LogKind kind, const QString& text) {
    if (severity(kind) <= consoleLevel.load(std::memory_order_relaxed)) {
        QByteArray line = text.toUtf8() + '\n';
        std::fwrite(line.constData(), 1, static_cast<size_t>(line.size()), stderr);
    }
    if (auto call = hook.load(std::memory_order_acquire))
        call(text, isFailure(kind) ? stackTrace() : QString(), kind);
}

LogHook setLogHook(LogHook value) { return hook.exchange(value, std::memory_order_acq_rel); }

void takeQtMessages() { qInstallMessageHandler(fromQt); }

void setConsoleLevel(LogKind least) { consoleLevel = severity(least); }
