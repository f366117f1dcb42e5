/*
 * Pins down the order, default and threading rules of the containers and the singleton. The array
 * and the queue both hold changes back, until a flush or the end of a read. The pool and the
 * singleton are used from several threads at once, and what comes out is compared with what went
 * in.
 */
#include "core/containers.h"

#include <gtest/gtest.h>

#include <QSet>
#include <thread>

#include "core/singleton.h"
#include "support/support.h"

namespace {

TEST(XArray, TakesUpChangesInTheirOrderAtAFlush) {
    XArray<int> array;
    array.AddDelay(1).AddDelay(1).AddDelay(2);
    EXPECT_TRUE(array.isEmpty());
    array.Flush();
    EXPECT_EQ(array, QList<int>({1, 1, 2}));
    // Starting from 1, 1, 2, only the first 1 goes. Removing 3 does nothing because its addition
    // comes later in the same batch.
    array.RemoveDelay(1).RemoveDelay(3).AddDelay(3).Flush();
    EXPECT_EQ(array, QList<int>({1, 2, 3}));
}

TEST(XDictionary, StaysDenseAndReadsMissingKeysAsDefaults) {
    XDictionary<QString, int> dictionary;
    for (const QString& key : {u"a"_s, u"b"_s, u"c"_s, u"d"_s}) dictionary.Add(key, 1);
    dictionary.Add(u"b"_s, 2);
    // The last pair fills the gap: removing a moves d to the front (d, b, c), and removing c then
    // just drops the end.
    dictionary.Remove(u"a"_s);
    dictionary.Remove(u"c"_s);
    dictionary.Remove(u"missing"_s);
    QString pairs;
    for (const auto& pair : dictionary) pairs += pair.Key + QString::number(pair.Value);
    EXPECT_EQ(pairs, u"d1b2"_s);
    EXPECT_EQ(dictionary[u"b"_s], 2);
    EXPECT_EQ(dictionary[u"a"_s], 0);
    // A failed lookup overwrites the output with the default, so the 7 must not survive.
    int value = 7;
    EXPECT_FALSE(dictionary.TryGetValue(u"a"_s, value));
    EXPECT_EQ(value, 0);
}

TEST(XCircleQueue, GrowsWithoutLosingTheOrder) {
    XCircleQueue<int> queue(5, 5);
    EXPECT_EQ(queue.DeQueue(), 0);
    int next = 1, expected = 1;
    // Three in and two out move the start off the first slot, so the 17 items held at the peak
    // wrap around before the storage grows.
    for (int i = 0; i < 3; ++i) queue.EnQueue(next++);
    for (int i = 0; i < 2; ++i) EXPECT_EQ(queue.DeQueue(), expected++);
    while (next < 20) queue.EnQueue(next++);  // wraps, then grows twice
    while (expected < next) EXPECT_EQ(queue.DeQueue(), expected++);
    EXPECT_EQ(queue.DeQueue(), 0);
}

TEST(XCircleQueue, ShowsWhatWasWrittenDuringAReadAfterIt) {
    XCircleQueue<int> queue(5, 5);
    queue.SetReadingState(true);
    EXPECT_FALSE(queue.EnQueue(1));
    EXPECT_EQ(takeLog(), QStringList(u"[Error]This EnQueue situation should not exist."_s));
    queue.SetWritingState(true);
    EXPECT_TRUE(queue.EnQueue(2));
    queue.SetWritingState(false);
    // The 2 is still held aside while the read lasts, so the reader sees an empty queue.
    EXPECT_EQ(queue.DeQueue(), 0);
    queue.SetReadingState(false);
    EXPECT_EQ(queue.DeQueue(), 2);
}

TEST(VQThreadSafePool, GivesBackWhatWasPutFromAnyThread) {
    VQThreadSafePool<int> pool(2, 1);
    QList<int*> items;
    for (int i = 0; i < 5; ++i) items += pool.Get();
    for (int* item : items) pool.Put(item);
    // Three threads hold at most one item each and five are pooled, so the same five pointers must
    // remain at the end.
    auto work = [&] {
        for (int i = 0; i < 20'000; ++i) pool.Put(pool.Get());
    };
    std::thread other(work), third(work);
    work();
    other.join();
    third.join();
    QSet<int*> back;
    for (int i = 0; i < 5; ++i) back += pool.Get();
    EXPECT_EQ(back, QSet<int*>(items.begin(), items.end()));
    EXPECT_EQ(takeLog(), QStringList());
    qDeleteAll(back);
}

struct Manager : TSingleton<Manager> {
    // Yielding inside the constructor gives the other threads time to ask while the object is half
    // made.
    Manager() { std::this_thread::yield(), ++made; }
    void Init() override { ++initialised; }
    static inline std::atomic<int> made = 0, initialised = 0;
};

TEST(Singleton, IsMadeOnceByWhoeverAsksFirst) {
    std::vector<std::thread> threads;
    for (int i = 0; i < 8; ++i) threads.emplace_back([] { Manager::Instance(); });
    for (auto& thread : threads) thread.join();
    EXPECT_EQ(Manager::made, 1);
    EXPECT_EQ(Manager::initialised, 0);
}

}  // namespace
