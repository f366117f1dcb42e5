#pragma once

#include <exception>

#include "platform/log.h"
#include "platform/text.h"

// The traces of the whole application. Colour marks stay in the text.
struct Logger {
    static void Log(const QString& message) { writeLog(LogKind::Log, message); }
    static void LogWarning(const QString& message) { writeLog(LogKind::Warning, message); }
    static void LogError(const QString& message) { writeLog(LogKind::Error, message); }
    static void LogException(const std::exception& exception);
    static void Log_Red(const QString& message) { Log(format(u"<color=red>{0}</color>", message)); }
    // Traces of the local request server.
    static void Log_Yellow(const QString& message) {
        Log(format(u"OFFLINE:<color=yellow>{0}</color>", message));
    }
    // Traces of the device link.
    static void Log_Wifi(const QString& message) { Log(u"WIFI:::::::::"_s + message); }
};

// The log file: takes every message of the platform's log, on a thread of its own. Main thread only.
struct LoggerTool {
    static constexpr qint64 MAX_FILE_SIZE = 41'943'040;

    static void Open(qint64 maxFileSize = MAX_FILE_SIZE);
    static void Close();  // all that was logged until now is on disk afterwards
};
