#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "platform/owner.h"

// Work that spans frames: a coroutine on the main thread.
//
//     Routine Lamp::blink() {
//         for (int i = 0; i < 3; ++i) {
//             toggle();
//             co_await seconds(0.3);
//         }
//     }
//     start(lamp, lamp.blink());
//
// A Task<T> gives a value to the routine that awaits it. Coroutines take their parameters by value: what a
// reference names may be gone after the first co_await.
//
// GCC 12 destroys a lambda with captures, or a struct in braces, twice when it is made inside a co_await
// expression. Unless it holds nothing but numbers and pointers, give it a name before.
//
// It also miscompiles a co_await in the condition of an if, a loop or a switch: a coroutine that has one, and
// no local variable, crashes or never runs. Take the value into a local first; a test looks for such
// conditions.
template <class T>
class Task;
using Routine = Task<void>;

// Thrown inside a routine to end it without a word, for a cause that has been reported already.
struct EndRoutine {};

// One started routine, with all that it awaits.
class Run : public std::enable_shared_from_this<Run> {
public:
    ~Run();
    bool running() const { return static_cast<bool>(m_root); }
    void stop();

    // Called by what the routine waits for: the routine goes on at this place.
    void resume(std::coroutine_handle<> where);

private:
    friend std::shared_ptr<Run> start(const Owner& owner, Routine routine);
    void finish();

    std::coroutine_handle<> m_root;
    std::exception_ptr* m_error = nullptr;
    std::weak_ptr<Owner::Life> m_life;
    bool m_resuming = false;
    bool m_stopped = false;
};

// Runs the routine up to its first wait at once. It stops when its owner goes.
std::shared_ptr<Run> start(const Owner& owner, Routine routine);

namespace detail {

struct PromiseBase {
    Run* run = nullptr;
    std::coroutine_handle<> awaiting;
    std::exception_ptr error;

    std::suspend_always initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        struct Final {
            std::coroutine_handle<> next;
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<>) noexcept {
                return next ? next : std::noop_coroutine();
            }
            void await_resume() noexcept {}
        };
        return Final{awaiting};
    }
    void unhandled_exception() { error = std::current_exception(); }
};

template <class T>
struct Promise : PromiseBase {
    std::optional<T> value;
    Task<T> get_return_object();
    template <class V>
    void return_value(V&& v) {
        value.emplace(std::forward<V>(v));
    }
    T take() { return std::move(*value); }
};

template <>
struct Promise<void> : PromiseBase {
    Task<void> get_return_object();
    void return_void() {}
    void take() {}
};

}  // namespace detail

template <class T>
class [[nodiscard]] Task {
public:
    using promise_type = detail::Promise<T>;
    using Handle = std::coroutine_handle<promise_type>;

    explicit Task(Handle handle) : m_handle(handle) {}
    Task(Task&& other) noexcept : m_handle(std::exchange(other.m_handle, {})) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(m_handle, other.m_handle);
        return *this;
    }
    ~Task() {
        if (m_handle) m_handle.destroy();
    }

    bool await_ready() const { return false; }
    template <class P>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<P> awaiting) {
        m_handle.promise().run = awaiting.promise().run;
        m_handle.promise().awaiting = awaiting;
        return m_handle;
    }
    T await_resume() {
        if (auto error = m_handle.promise().error) std::rethrow_exception(error);
        return m_handle.promise().take();
    }

private:
    friend std::shared_ptr<Run> start(const Owner& owner, Routine routine);
    Handle m_handle;
};

template <class T>
Task<T> detail::Promise<T>::get_return_object() {
    return Task<T>(std::coroutine_handle<Promise<T>>::from_promise(*this));
}
inline Task<void> detail::Promise<void>::get_return_object() {
    return Task<void>(std::coroutine_handle<Promise<void>>::from_promise(*this));
}

// A value that arrives once, later, on the main thread. Whoever makes it keeps a copy and gives the value;
// one routine awaits it. Nothing happens when that routine has ended before.
template <class T>
class Answer {
    struct State;

public:
    void give(T value) const {
        settle([&] { m_state->value.emplace(std::move(value)); });
    }
    void fail(std::exception_ptr error) const {
        settle([&] { m_state->error = std::move(error); });
    }
    bool settled() const { return m_state->value || m_state->error; }

    class Waiting {
    public:
        explicit Waiting(const Answer& answer) : m_state(answer.m_state) {}
        Waiting(const Waiting&) = delete;
        ~Waiting() { m_state->resume = nullptr; }
        bool await_ready() const { return m_state->value || m_state->error; }
        template <class P>
        void await_suspend(std::coroutine_handle<P> where) {
            m_state->resume = [run = where.promise().run->weak_from_this(), where] {
                if (auto alive = run.lock()) alive->resume(where);
            };
        }
        T await_resume() {
            if (m_state->error) std::rethrow_exception(m_state->error);
            return std::move(*m_state->value);
        }

    private:
        std::shared_ptr<State> m_state;
    };
    Waiting operator co_await() const { return Waiting(*this); }

private:
    friend class Waiting;
    struct State {
        std::optional<T> value;
        std::exception_ptr error;
        std::function<void()> resume;
    };
    template <class Set>
    void settle(Set set) const {
        if (settled()) return;
        set();
        if (auto resume = std::exchange(m_state->resume, nullptr)) resume();
    }
    std::shared_ptr<State> m_state = std::make_shared<State>();
};
