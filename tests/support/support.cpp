/*
 * Lets tests wait for a condition while events or frames go on. Both public waits share one loop
 * and differ in what they do between two looks at the condition.
 */
#include "support/support.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QFile>
#include <QTimer>

#include "platform/frames.h"

QByteArray contentOf(const QString& path) {
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

void tick(int frames, double seconds) {
    for (int i = 0; i < frames; ++i) Frames::instance().tick(seconds);
}

static bool until(const std::function<bool()>& condition, int milliseconds, void (*step)()) {
    QDeadlineTimer deadline(milliseconds);
    // The condition comes before the deadline, so one that already holds succeeds even with no
    // time left.
    while (!condition()) {
        if (deadline.hasExpired()) return false;
        step();
    }
    return true;
}

bool pumpUntil(const std::function<bool()>& condition, int milliseconds) {
    // The wait below sleeps until an event comes; this timer wakes it every millisecond.
    QTimer look;  // not every thread raises an event when it is done
    look.start(1);
    return until(condition, milliseconds,
                 [] { QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents); });
}

bool tickUntil(const std::function<bool()>& condition, int milliseconds) {
    return until(condition, milliseconds, [] {
        QCoreApplication::processEvents(QEventLoop::AllEvents, 5);
        tick();
    });
}
