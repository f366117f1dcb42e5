#pragma once

#include <cstddef>
#include <cstring>
#include <type_traits>

#include "platform/owner.h"

// An object and one of its member functions (or a plain function). Two handlers of the same object and
// function are equal. A handler doesn't keep its object alive; once the object is gone, a call does nothing.
//
//     Handler<void(int)> handler(this, &Screen::onPage);  // Screen is an Owner
//     handler(3);
template <class Signature>
class Handler;

template <class R, class... Args>
class Handler<R(Args...)> {
public:
    Handler() = default;
    Handler(std::nullptr_t) {}

    template <class T, class Base>
    requires std::is_base_of_v<Owner, T> && std::is_base_of_v<Base, T> Handler(T* object,
                                                                               R (Base::*method)(Args...))
        : Handler(object, method, [](Base& object, R (Base::*method)(Args...), Args... args) -> R {
              return (object.*method)(static_cast<Args&&>(args)...);
          }) {}

    Handler(R (*function)(Args...)) {
        if (!function) return;
        store(function);
        m_call = [](const Handler& self, Args... args) -> R {
            return self.load<R (*)(Args...)>()(static_cast<Args&&>(args)...);
        };
    }

    explicit operator bool() const { return m_call != nullptr; }

    bool alive() const { return m_call && (!m_object || !m_life.expired()); }

    R operator()(Args... args) const {
        if (!alive()) return R();
        return m_call(*this, static_cast<Args&&>(args)...);
    }

    friend bool operator==(const Handler& a, const Handler& b) {
        // The address of an object that has gone may be in use again, its life never is.
        return a.m_object == b.m_object && a.m_call == b.m_call && !a.m_life.owner_before(b.m_life) &&
               !b.m_life.owner_before(a.m_life) &&
               std::memcmp(a.m_function, b.m_function, sizeof a.m_function) == 0;
    }

protected:
    // For a method with other parameters: `call`, a lambda without captures, calls it with what it makes of
    // the arguments.
    template <class T, class Base, class Method, class Call>
    requires std::is_base_of_v<Owner, T> && std::is_base_of_v<Base, T> Handler(T* object,
                                                                               Method Base::*method, Call)
        : m_life(static_cast<const Owner*>(object)->life()), m_object(static_cast<Base*>(object)) {
        store(method);
        m_call = [](const Handler& self, Args... args) -> R {
            return Call()(*static_cast<Base*>(self.m_object), self.load<Method Base::*>(),
                          static_cast<Args&&>(args)...);
        };
    }

private:
    template <class F>
    void store(F function) {
        static_assert(sizeof function <= sizeof m_function);
        std::memcpy(m_function, &function, sizeof function);
    }
    template <class F>
    F load() const {
        F function;
        std::memcpy(&function, m_function, sizeof function);
        return function;
    }

    std::weak_ptr<Owner::Life> m_life;
    void* m_object = nullptr;
    alignas(void*) std::byte m_function[2 * sizeof(void*)] = {};
    R (*m_call)(const Handler&, Args...) = nullptr;
};
