#pragma once

#include <QtGlobal>
#include <cmath>
#include <memory>
#include <type_traits>
#include <typeinfo>

// What commands and events carry.

template <class T>
struct NumberValue;

// Refers to the sender's object, which lives at least as long as the dispatch. Made from an object or from a
// pointer to one.
class Payload {
public:
    Payload() = default;
    Payload(std::nullptr_t) {}

    template <class T>
    requires(!std::is_same_v<std::remove_cvref_t<T>, Payload>) Payload(T&& value) {
        if constexpr (std::is_pointer_v<std::remove_cvref_t<T>>)
            look(value);
        else
            look(&value);
    }

    explicit operator bool() const { return m_object != nullptr; }

    // The object, or nullptr when it isn't of exactly this type. What was given as const comes as const only.
    template <class T>
    T* as() const {
        bool fits = m_type && *m_type == typeid(T) && (std::is_const_v<T> || !m_const);
        return fits ? static_cast<T*>(m_object) : nullptr;
    }

    // The same for a method's parameter of this type. Takes a number out of its box, and an object out of a
    // std::shared_ptr.
    template <class Parameter>
    auto* content() const {
        using Plain = std::remove_cvref_t<Parameter>;
        using T = std::conditional_t<std::is_reference_v<Parameter>, std::remove_reference_t<Parameter>,
                                     const Plain>;
        if constexpr (std::is_arithmetic_v<Plain>) {
            if (auto* box = as<const NumberValue<Plain>>()) return &box->value;
        } else {
            if (auto* shared = as<const std::shared_ptr<Plain>>()) return static_cast<T*>(shared->get());
            if (auto* shared = as<const std::shared_ptr<T>>()) return shared->get();
        }
        return as<T>();
    }

private:
    template <class T>
    void look(T* object) {
        m_object = const_cast<std::remove_const_t<T>*>(object);
        m_type = &typeid(T);
        m_const = std::is_const_v<T>;
    }

    void* m_object = nullptr;
    const std::type_info* m_type = nullptr;
    bool m_const = false;
};

// Boxes for plain numbers.
template <class T>
struct NumberValue {
    T value;
    operator T() const { return value; }
    friend bool operator==(NumberValue a, NumberValue b) {
        if constexpr (std::is_floating_point_v<T>)
            return std::abs(a.value - b.value) <= T(1e-5);
        else
            return a.value == b.value;
    }
};
using IntValue = NumberValue<qint32>;
using UIntValue = NumberValue<quint32>;
using FloatValue = NumberValue<float>;
