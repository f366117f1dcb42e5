/*
 * Keeps the pairs in a vector of slots and finds them through a hash from key to slot number.
 * Removing empties a slot and puts its number on a stack, so the other keys don't move, and
 * walking skips the empty slots. After each change every number in the hash names a filled slot,
 * and every empty slot is on the stack.
 */
#pragma once

#include <QHash>
#include <optional>
#include <utility>
#include <vector>

// A map that is walked in the order of its places. A present key keeps its place; a new key takes the place
// that was freed last, else the next one at the end.
template <class Key, class Value>
class PlaceMap {
    using Places = std::vector<std::optional<std::pair<Key, Value>>>;

public:
    class Iterator {
    public:
        Iterator(typename Places::const_iterator at, typename Places::const_iterator end)
            : m_at(at), m_end(end) {
            // The first slot may be empty, so begin() has to move on too. In a map without keys it
            // then equals end().
            skipFreed();
        }
        const std::pair<Key, Value>& operator*() const { return **m_at; }
        Iterator& operator++() {
            ++m_at;
            skipFreed();
            return *this;
        }
        bool operator==(const Iterator& other) const { return m_at == other.m_at; }

    private:
        void skipFreed() {
            while (m_at != m_end && !*m_at) ++m_at;
        }
        typename Places::const_iterator m_at, m_end;
    };

    Iterator begin() const { return {m_places.begin(), m_places.end()}; }
    Iterator end() const { return {m_places.end(), m_places.end()}; }
    qsizetype size() const { return m_index.size(); }
    bool isEmpty() const { return m_index.isEmpty(); }
    bool contains(const Key& key) const { return m_index.contains(key); }

    Value value(const Key& key) const {
        auto found = m_index.find(key);
        return found == m_index.end() ? Value() : m_places[*found]->second;
    }

    // A new key can make the vector move its storage, so an Iterator mustn't be kept across this
    // call.
    void insert(const Key& key, Value value) {
        auto found = m_index.find(key);
        if (found == m_index.end()) found = m_index.insert(key, freePlace());
        m_places[*found].emplace(key, std::move(value));
    }

    // With A, B and C in slots 0 to 2, removing A and then B makes the next new key take slot 1
    // and the one after it slot 0.
    void remove(const Key& key) {
        auto found = m_index.find(key);
        if (found == m_index.end()) return;
        m_places[*found].reset();
        m_freed.push_back(*found);
        m_index.erase(found);
    }

    // Forgets the freed slots too, so the next new key starts at slot 0.
    void clear() { *this = PlaceMap(); }

private:
    size_t freePlace() {
        if (m_freed.empty()) {
            m_places.emplace_back();
            return m_places.size() - 1;
        }
        size_t place = m_freed.back();
        m_freed.pop_back();
        return place;
    }

    Places m_places;
    std::vector<size_t> m_freed;
    QHash<Key, size_t> m_index;
};
