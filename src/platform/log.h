#pragma once

#include <QList>
#include <QString>
#include <exception>

// The platform's debug log: every message goes to the standard error stream and to the hook.
enum class LogKind { Error = 0, Assertion = 1, Warning = 2, Log = 3, Exception = 4 };

// Where a message was logged. Quick to take, slow to read; empty for plain lines.
class StackTrace {
public:
    static StackTrace take();
    QString text() const;

private:
    QList<void*> m_frames;
};

// Called on the thread that logs, for every message of the application, of Qt and of this layer.
using LogHook = void (*)(const QString& text, const StackTrace& trace, LogKind kind);

void writeLog(LogKind kind, const QString& text);
LogHook setLogHook(LogHook hook);  // gives the one before

// From now on messages of Qt come in here too.
void takeQtMessages();

// Keeps the standard error stream quiet below this kind of message (the hook gets everything).
void setConsoleLevel(LogKind least);

// Prints the line and ends the program with status 2.
[[noreturn]] void giveUp(const QString& line);

// Calls the function. When it throws, that is logged, and the application goes on.
template <class Function>
void guarded(const char* what, Function function) {
    try {
        function();
    } catch (const std::exception& error) {
        writeLog(LogKind::Exception, QString::fromUtf8(what) + QString::fromUtf8(error.what()));
    }
}
