/*
 * Holds values for code that walks them, looks them up or passes them between threads. XArray
 * queues its edits until Flush(), XDictionary finds an index by hash and the pair in a list, and
 * XCircleQueue shows a reader only what was published before its read began. VQThreadSafePool
 * wraps that ring: Get() and Put() set the matching state around one queue call, and a mutex per
 * side keeps to one reader and one writer. XArray and XDictionary have no locks of their own.
 */
#pragma once

#include <QHash>
#include <QList>
#include <mutex>
#include <vector>

#include "core/logger.h"

// The application's own lists, dictionary, ring buffer and pool.

template <class T>
using XList = QList<T>;

// A list that is changed while it is walked: changes wait until the next flush.
template <class T>
class XArray : public XList<T> {
public:
    explicit XArray(int capacity = 0) {
        this->reserve(capacity);
        mCachedList.reserve(capacity > 0 ? capacity : 16);
    }

    XArray& AddDelay(const T& item) { return later(item, ADD); }
    XArray& RemoveDelay(const T& item) { return later(item, REMOVE); }

    // Applies the changes in the order they were asked for: with a in the list, AddDelay(b) and
    // RemoveDelay(a) leave b alone. A removal takes out only the first equal item. Call it outside
    // a walk, since it may invalidate the iterators.
    XArray& Flush() {
        for (qsizetype i = 0; i < mCachedList.size(); ++i) {
            auto [item, operation] = mCachedList.at(i);
            if (operation == ADD)
                this->append(item);
            else
                this->removeOne(item);
        }
        mCachedList.clear();
        return *this;
    }

    void ClearArray() {
        this->clear();
        mCachedList.clear();
    }

private:
    enum Operation { REMOVE, ADD };
    struct ItemOperation {
        T value;
        Operation operation;
    };

    XArray& later(const T& item, Operation operation) {
        mCachedList.append({item, operation});
        return *this;
    }

    XList<ItemOperation> mCachedList;
};

// Pairs in a dense list, to be walked by index. A removal moves the last pair into the gap. Reading a missing
// key gives a default value.
template <class K, class V>
class XDictionary {
public:
    struct Pair {
        K Key;
        V Value;
    };

    explicit XDictionary(int capacity = 0) {
        mMap.reserve(capacity);
        mList.reserve(capacity);
    }

    int Count() const { return static_cast<int>(mList.size()); }
    // When pairs are removed on the way, walk by falling index: what moves into the gap has then
    // been visited already.
    const XList<Pair>& GetList() const { return mList; }
    auto begin() const { return mList.begin(); }
    auto end() const { return mList.end(); }

    void Add(const K& key, const V& value) {
        auto place = mMap.constFind(key);
        if (place != mMap.cend()) {
            mList[*place] = {key, value};
            return;
        }
        // The size before the append is the index of the new pair; mMap must name the place of
        // each pair in mList.
        mMap.insert(key, mList.size());
        mList.append({key, value});
    }

    void Remove(const K& key) {
        auto found = mMap.constFind(key);
        if (found == mMap.cend()) return;
        // Copied before erase() invalidates the iterator.
        qsizetype place = *found;
        mMap.erase(found);
        // With A, B and C at 0, 1 and 2, removing A puts C at 0 and points its key there; B stays
        // at 1.
        if (place < mList.size() - 1) {
            mList[place] = mList.last();
            mMap[mList[place].Key] = place;
        }
        mList.removeLast();
    }

    // The reference leads into the list or to one shared default, so use it before the dictionary
    // changes again. A missing key isn't added.
    const V& operator[](const K& key) const {
        static const V mDefaultValue{};
        auto place = mMap.constFind(key);
        return place == mMap.cend() ? mDefaultValue : mList.at(*place).Value;
    }

    bool ContainsKey(const K& key) const { return mMap.contains(key); }

    // Overwrites value even when the key is missing, then with the default.
    bool TryGetValue(const K& key, V& value) const {
        value = (*this)[key];
        return ContainsKey(key);
    }

    void Clear() {
        mMap.clear();
        mList.clear();
    }

private:
    QHash<K, qsizetype> mMap;
    XList<Pair> mList;
};

// A growing ring for one writer and one reader at a time. What is written during a read shows up after it.
template <class T>
class XCircleQueue {
public:
    XCircleQueue(int capacity, int expandLen) : m_slots(capacity), m_step(expandLen) {}

    void SetWritingState(bool state) {
        std::lock_guard guard(m_lock);
        m_writing = state;
    }

    void SetReadingState(bool state) {
        std::lock_guard guard(m_lock);
        m_reading = state;
        // With 3 items published and 2 more written during the read, the reader could take 3; from
        // here on the other 2 count as well.
        if (!state) m_published = m_count;
    }

    bool EnQueue(T item) {
        std::lock_guard guard(m_lock);
        if (m_reading && !m_writing) {
            Logger::LogError(u"This EnQueue situation should not exist."_s);
            return false;
        }
        if (m_count == m_slots.size()) grow();
        m_slots[(m_first + m_count++) % m_slots.size()] = std::move(item);
        if (!m_reading) m_published = m_count;
        return true;
    }

    T DeQueue() {
        std::lock_guard guard(m_lock);
        if (m_writing && !m_reading) {
            Logger::LogError(u"This DeQueue situation should not exist."_s);
            return T();
        }
        if (m_published == 0) return T();
        // Leaves a default T in the slot, so the ring doesn't hold on to what it has handed out.
        T item = std::exchange(m_slots[m_first], T());
        m_first = (m_first + 1) % m_slots.size();
        --m_count;
        --m_published;
        return item;
    }

private:
    // Turns the oldest item to index 0 first, as new slots at the end would otherwise split the
    // wrapped items. With 4 full slots, m_first 2 and a step of 2, the next item lands in slot 4
    // of 6. The step must be above 0.
    void grow() {
        std::rotate(m_slots.begin(), m_slots.begin() + static_cast<qptrdiff>(m_first), m_slots.end());
        m_first = 0;
        m_slots.resize(m_slots.size() + m_step);
    }

    std::mutex m_lock;
    std::vector<T> m_slots;
    size_t m_step;
    size_t m_first = 0;
    size_t m_count = 0;
    size_t m_published = 0;
    bool m_writing = false;
    bool m_reading = false;
};

// Records that are used again. The pool doesn't reset them.
template <class T>
class VQThreadSafePool {
public:
    VQThreadSafePool(int capacity, int growth) : m_queue(capacity, growth) {}

    // The caller owns the record until Put() gives it back.
    T* Get() {
        std::lock_guard guard(m_getters);
        m_queue.SetReadingState(true);
        T* item = m_queue.DeQueue();
        m_queue.SetReadingState(false);
        return item ? item : new T;
    }

    void Put(T* item) {
        std::lock_guard guard(m_putters);
        m_queue.SetWritingState(true);
        m_queue.EnQueue(item);
        m_queue.SetWritingState(false);
    }

private:
    XCircleQueue<T*> m_queue;
    std::mutex m_getters;
    std::mutex m_putters;
};
