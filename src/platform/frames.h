#pragma once

#include <QtGlobal>
#include <coroutine>
#include <functional>
#include <vector>

#include "platform/handler.h"
#include "platform/routine.h"

class FrameWait;

// The frame loop: 60 frames a second on the main thread. Tests tick it by hand.
//
// A frame calls the frame handlers in the order they were added, then goes on with the routines that wait
// for this frame or for a time that has passed, then with those that wait for the frame's end.
// Last go the scene objects that were destroyed in it.
class Frames {
public:
    static Frames& instance();

    // With a fixed step, that much time passes at every frame, however long it took.
    void run(int framesPerSecond, double fixedStep = 0);
    void tick(double seconds);

    quint64 number() const { return m_number; }  // of the current frame; the first is 1
    double time() const { return m_time; }       // running seconds at the start of the current frame

    void add(const Handler<void(double)>& handler);
    void remove(const Handler<void(double)>& handler);

private:
    friend class FrameWait;
    void resumeWaits(int phase);

    std::vector<Handler<void(double)>> m_handlers;
    std::vector<FrameWait*> m_waits;
    quint64 m_number = 0;
    quint64 m_step = 0;  // two in a frame: the waits for a frame, then those for its end
    double m_time = 0;
};

class [[nodiscard]] FrameWait {
public:
    enum Phase { Frame, End };

    FrameWait(Phase phase, double seconds) : m_phase(phase), m_seconds(seconds) {}
    FrameWait(const FrameWait&) = delete;
    ~FrameWait();
    bool await_ready() const { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> where) {
        m_run = where.promise().run;
        m_where = where;
        enter();
    }
    void await_resume() const {}

private:
    friend class Frames;
    void enter();

    Phase m_phase;
    double m_seconds;
    quint64 m_frame = 0;
    quint64 m_step = 0;
    double m_due = 0;
    Run* m_run = nullptr;
    std::coroutine_handle<> m_where;
};

inline FrameWait nextFrame() { return {FrameWait::Frame, 0}; }
inline FrameWait endOfFrame() { return {FrameWait::End, 0}; }
inline FrameWait seconds(double time) { return {FrameWait::Frame, time}; }

// Runs the function on the main thread, as an event of its own. From any thread.
void postToMain(std::function<void()> function);

// Ends the event loop, and with it the frames.
void quitApplication();
