#pragma once

#include <QSet>

#include "core/singleton.h"
#include "net/link/inbox.h"
#include "net/messages/devicelink.h"
#include "net/resp.h"

// The message pump: every message of the tablet leaves and arrives here. A frame decodes one body and writes
// one request. Devices send more than that, so their messages at the head of the queues are handled for some
// milliseconds more.
class SocketHelper : public TSingleton<SocketHelper> {
public:
    static constexpr double OVER_TIME = 3;  // seconds until a device message is sent again

    void Init() override;

    // From any thread
    void AddToSendQueue(std::shared_ptr<Request> request) { sendDataQueue.add(std::move(request)); }
    void sendFirst(const std::vector<std::shared_ptr<Request>>& requests) {
        sendDataQueue.addFirst(requests);
    }
    void AddToReceiveQueue(const QByteArray& body) { Inbox::instance().add(body); }

    void OnDeviceHello(const QString& mac);  // it may have come back with other software
    void OnDeviceSpoke(const QString& mac);  // if only to say that it is there

private:
    static constexpr int deviceTime = 4;  // ms a frame
    static constexpr double goneTime = 30;
    static constexpr double hearingTime = 2;  // seconds, for an acknowledgement over a slow link

    // A device message that its device hasn't acknowledged.
    struct Sended {
        std::shared_ptr<BluetoothRequest> data;
        double time;
    };

    bool Update(float);
    bool receive(bool (*test)(const QByteArray&));
    template <class Test>
    bool send(Test test);
    void Receive(const QByteArray& body);
    bool isOutOfEarshot(const QString& mac) const;
    void Send(const std::shared_ptr<Request>& request);
    void sendToDevice(const std::shared_ptr<BluetoothRequest>& request, const QByteArray& frame);
    using Orders = std::vector<std::shared_ptr<BluetoothRequest>>;
    template <class Test>
    Orders takeSended(Test test);
    void sendAgain();
    void sendMissed(const QString& mac);
    void RemoveSendedCaptureByTcpIndex(quint16 index);

    HandOver<std::shared_ptr<Request>> sendDataQueue;
    std::vector<Sended> m_sended;
    QHash<QString, double> m_lastHeard;  // by mac: the frame time of the device's last message
    QSet<QString> m_returned;  // devices that used to acknowledge, from their hello to their first message
};
