#include "platform/writtenfiles.h"

#include <QElapsedTimer>
#include <QProcess>
#include <cstdio>

#include "platform/log.h"
#include "platform/text.h"
#include "platform/worker.h"

// False: no program opens the file. Otherwise this may wait until the program ends. A failure that comes
// later is the program's own.
static bool opens(const QString& path) {
    constexpr int later = 10'000;
    QElapsedTimer time;
    time.start();
    // In a session of its own, the program stays when the application is interrupted.
    int failure = QProcess::execute(u"setsid"_s, {u"--wait"_s, u"xdg-open"_s, path});
    return failure == 0 || time.hasExpired(later);
}

void WrittenFiles::say(const QString& path) {
    QString line = u"Written: "_s + path;
    std::fprintf(stderr, "%s\n", qUtf8Printable(line));
    writeLog(LogKind::Log, line);
}

void WrittenFiles::open(const QString& path) {
    say(path);
    if (!hasPerson) return;
    runWaitingWork([path] {
        if (opens(path)) return;
        writeLog(LogKind::Error, u"This desktop has no program that opens "_s + path);
        postToMain([path] { tellUnopened(path); });
    });
}
