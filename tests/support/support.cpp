#include "support/support.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QFile>

#include "platform/frames.h"

QByteArray contentOf(const QString& path) {
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

void tick(int frames, double seconds) {
    for (int i = 0; i < frames; ++i) Frames::instance().tick(seconds);
}

static bool until(const std::function<bool()>& condition, int milliseconds, bool withFrames) {
    QDeadlineTimer deadline(milliseconds);
    while (!condition()) {
        if (deadline.hasExpired()) return false;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents | QEventLoop::AllEvents, 5);
        if (withFrames) tick();
    }
    return true;
}

bool pumpUntil(const std::function<bool()>& condition, int milliseconds) {
    return until(condition, milliseconds, false);
}

bool tickUntil(const std::function<bool()>& condition, int milliseconds) {
    return until(condition, milliseconds, true);
}
