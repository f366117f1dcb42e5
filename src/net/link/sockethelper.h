#pragma once

#include <deque>
#include <mutex>

#include "core/notifier.h"
#include "core/singleton.h"
#include "net/messages/devicelink.h"
#include "net/resp.h"

struct Model_cmd_msg_sent;

// What any thread hands to the main thread, in order.
template <class T>
class HandOver {
public:
    void add(T item) {
        std::lock_guard guard(m_lock);
        m_items.push_back(std::move(item));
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

// The message pump: every message of the tablet leaves and arrives here. A frame decodes one body and writes
// one request. Devices talk more than that: their messages at the head of the queues go on for some
// milliseconds.
class SocketHelper : public TSingleton<SocketHelper> {
public:
    static constexpr double OVER_TIME = 3;  // seconds until a device message is sent again

    void Init() override;

    // From any thread
    void AddToSendQueue(std::shared_ptr<Request> request) { sendDataQueue.add(std::move(request)); }
    void AddToReceiveQueue(const QByteArray& body);
    bool isBehind() { return dataQueue.size() > 1000; }  // devices had better wait

    // What arrives from now on comes over another connection to the clinic server.
    void beginServerStream() { dataQueue.add({}); }

private:
    static constexpr int deviceTime = 4;  // ms a frame
    static constexpr double goneTime = 30;

    // A device message that its device hasn't acknowledged.
    struct Sended {
        std::shared_ptr<BluetoothRequest> data;
        double time;
    };

    bool Update(float);
    template <class Test>
    bool receive(Test test);
    template <class Test>
    bool send(Test test);
    void Receive(const QByteArray& body);
    void Send(const std::shared_ptr<Request>& request);
    void sendToDevice(const std::shared_ptr<BluetoothRequest>& request, const QByteArray& frame);
    void sendAgain();
    void RemoveSendedCaptureByTcpIndex(quint16 index);

    void listenToLogins();
    void OnLogonScuess(const Resp& reply);
    void OnLogonFailed(const Resp& reply);
    void OnLogonSqueeze(const Resp& reply);
    void OnServerMsg(const Model_cmd_msg_sent& message);
    void OnLoginScreen(const EventArguments&);

    HandOver<QByteArray> dataQueue;  // null: here begins another connection to the clinic server
    HandOver<std::shared_ptr<Request>> sendDataQueue;
    std::vector<Sended> m_sended;
};
