/*
 * Keeps bodies and link events in one queue in order of arrival, beside a running count of the
 * waiting bytes.
 */
#include "net/link/inbox.h"

#include "core/logger.h"

Inbox& Inbox::instance() {
    static auto& inbox = *new Inbox;  // other threads may add until the process ends
    return inbox;
}

void Inbox::add(const QByteArray& body) {
    if (body.isNull()) return Logger::LogError(u"AddToReceiveQueue bytes null return"_s);
    // Counted before it is queued, so that take on another thread can't subtract it first.
    m_bytes += body.size();
    dataQueue.add({body, {}});
}

bool Inbox::isBehind() { return dataQueue.size() > 1000 || m_bytes > 16 * 1024 * 1024; }

std::optional<QByteArray> Inbox::take(bool (*test)(const QByteArray&)) {
    while (auto arrival =
               dataQueue.take([=](const Arrival& next) { return next.event || test(next.body); })) {
        m_bytes -= arrival->body.size();
        if (!arrival->event) return arrival->body;
        // Runs after the queue's lock is released, so an event may add to the inbox.
        arrival->event();
    }
    return {};
}
