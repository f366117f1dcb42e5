#include "platform/frames.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QTimer>
#include <algorithm>

#include "platform/log.h"

Frames& Frames::instance() {
    static Frames frames;
    return frames;
}

void Frames::run(int framesPerSecond, double fixedStep) {
    auto* timer = new QTimer(QCoreApplication::instance());
    timer->setTimerType(Qt::PreciseTimer);
    timer->setSingleShot(true);
    // Each frame aims at the grid of whole frame times, so that rounding to milliseconds doesn't add up. It
    // is rounded up: a frame that came too early would come again at once.
    auto clock = std::make_shared<QElapsedTimer>();
    clock->start();
    qint64 frame = 1'000'000'000 / framesPerSecond;
    auto last = std::make_shared<qint64>(0);
    QObject::connect(timer, &QTimer::timeout, timer, [=, this] {
        qint64 now = clock->nsecsElapsed();
        // A tablet that has slept reads what came meanwhile before it gives up waiting for it.
        constexpr double longest = 1;  // seconds
        tick(fixedStep > 0 ? fixedStep : std::min(static_cast<double>(now - *last) / 1e9, longest));
        *last = now;
        qint64 untilNext = frame - clock->nsecsElapsed() % frame;
        timer->start(static_cast<int>(untilNext / 1'000'000) + 1);
    });
    timer->start(0);
}

void Frames::tick(double seconds) {
    ++m_number;
    m_time += seconds;
    for (size_t i = 0; i < m_handlers.size(); ++i)
        guarded("A frame handler failed: ", [&] { m_handlers[i](seconds); });
    std::erase_if(m_handlers, [](const auto& handler) { return !handler.alive(); });
    resumeWaits(FrameWait::Frame);
    resumeWaits(FrameWait::End);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

void Frames::resumeWaits(int phase) {
    ++m_step;
    constexpr double rounding = 1e-9;
    auto isDue = [&](const FrameWait* wait) {
        // What began to wait in this frame goes on in a later one, unless it waits for this frame's end.
        bool later = phase == FrameWait::End ? wait->m_step < m_step : wait->m_frame < m_number;
        return wait->m_phase == phase && later && m_time + rounding >= wait->m_due;
    };
    // A resumed routine may wait again, start others or stop them: look from the front each time.
    for (;;) {
        auto due = std::ranges::find_if(m_waits, isDue);
        if (due == m_waits.end()) return;
        FrameWait* wait = *due;
        m_waits.erase(due);
        wait->m_run->resume(wait->m_where);
    }
}

void Frames::add(const Handler<void(double)>& handler) { m_handlers.push_back(handler); }

void Frames::remove(const Handler<void(double)>& handler) {
    // The place stays until the end of the frame, so that a walk over the handlers goes on undisturbed.
    auto found = std::ranges::find(m_handlers, handler);
    if (found != m_handlers.end()) *found = {};
}

void FrameWait::enter() {
    auto& frames = Frames::instance();
    m_frame = frames.m_number;
    m_step = frames.m_step;
    m_due = frames.m_time + m_seconds;
    frames.m_waits.push_back(this);
}

FrameWait::~FrameWait() {
    if (m_run) std::erase(Frames::instance().m_waits, this);
}

void postToMain(std::function<void()> function) {
    auto call = [function = std::move(function)] { guarded("A queued call failed: ", function); };
    QMetaObject::invokeMethod(QCoreApplication::instance(), std::move(call), Qt::QueuedConnection);
}

void quitApplication() { QCoreApplication::quit(); }
