#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <vector>

// A queue to which any thread adds, and from which one thread takes in order.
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
    // All that pass the test, in their order.
    template <class Test>
    std::vector<T> takeAll(Test test) {
        std::lock_guard guard(m_lock);
        auto taken = std::ranges::stable_partition(m_items, std::not_fn(test));
        std::vector<T> items(taken.begin(), taken.end());
        m_items.erase(taken.begin(), taken.end());
        return items;
    }
    size_t size() {
        std::lock_guard guard(m_lock);
        return m_items.size();
    }

private:
    std::mutex m_lock;
    std::deque<T> m_items;
};
