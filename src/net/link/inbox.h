#pragma once

#include <QByteArray>
#include <atomic>
#include <functional>

#include "net/link/handover.h"

// What has arrived over all links and waits for the message pump. Any thread adds to it.
class Inbox {
public:
    static Inbox& instance();

    void add(const QByteArray& body);
    // For what happens to a link between two of its messages: the main thread acts on it between them too.
    void addEvent(std::function<void()> action) { dataQueue.add({{}, std::move(action)}); }
    bool isBehind();  // so much waits that devices had better not be read

    // The oldest body, when it passes the test; the events before it happen first.
    std::optional<QByteArray> take(bool (*test)(const QByteArray&));

private:
    struct Arrival {
        QByteArray body;
        std::function<void()> event;
    };
    HandOver<Arrival> dataQueue;
    std::atomic<qsizetype> m_bytes = 0;
};
