#pragma once

#include <deque>
#include <mutex>
#include <optional>
#include <vector>

// What any thread hands to the main thread, in order.
template <class T>
class HandOver {
public:
    void add(T item) {
        std::lock_guard guard(m_lock);
        m_items.push_back(std::move(item));
    }
    void addFirst(const std::vector<T>& items) {
        std::lock_guard guard(m_lock);
        m_items.insert(m_items.begin(), items.begin(), items.end());
    }
    std::optional<T> take() {
        return take([](const T&) { return true; });
    }
    // The oldest item, when it passes the test.
    template <class Test>
    std::optional<T> take(Test test) {
        std::lock_guard guard(m_lock);
        if (m_items.empty() || !test(m_items.front())) return {};
        std::optional<T> item = std::move(m_items.front());
        m_items.pop_front();
        return item;
    }
    size_t size() {
        std::lock_guard guard(m_lock);
        return m_items.size();
    }

private:
    std::mutex m_lock;
    std::deque<T> m_items;
};
