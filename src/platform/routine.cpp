/*
 * Starts coroutines, continues them and destroys their frames. The owner's list keeps a run alive
 * until it finishes or the owner goes.
 */
#include "platform/routine.h"

#include <algorithm>

#include "platform/log.h"
#include "platform/text.h"

Run::~Run() {
    if (m_root) m_root.destroy();
}

void Run::stop() {
    m_stopped = true;
    // A frame can't be destroyed while it executes; a routine that stops itself is finished by
    // resume() at its next wait.
    if (!m_resuming) finish();
}

void Run::resume(std::coroutine_handle<> where) {
    if (!m_root || m_stopped) return;
    auto keep = shared_from_this();
    m_resuming = true;
    where.resume();
    m_resuming = false;
    if (m_stopped || m_root.done()) finish();
}

void Run::finish() {
    // Emptied first, so a destructor in the frame that calls stop() finds nothing left to finish.
    auto root = std::exchange(m_root, {});
    if (!root) return;
    auto keep = shared_from_this();
    if (auto life = m_life.lock()) std::erase(life->runs, keep);
    // Copied out, because the error lies in the frame destroyed next.
    auto error = root.done() ? *m_error : nullptr;
    root.destroy();
    if (!error) return;
    try {
        std::rethrow_exception(error);
    } catch (const EndRoutine&) {
    } catch (const std::exception& e) {
        writeLog(LogKind::Exception, u"A routine failed: "_s + QString::fromUtf8(e.what()));
    }
}

std::shared_ptr<Run> start(const Owner& owner, Routine routine) {
    auto run = std::make_shared<Run>();
    auto handle = std::exchange(routine.m_handle, {});
    handle.promise().run = run.get();
    run->m_root = handle;
    run->m_error = &handle.promise().error;
    run->m_life = owner.life();
    owner.life()->runs.push_back(run);
    run->resume(handle);
    return run;
}
