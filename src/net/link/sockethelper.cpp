/*
 * Moves the messages between the application, the clinic server and the devices, a little in every
 * frame. Requests are queued through netLink; Update() takes them out and sends each to the server
 * link or to a device, and hands incoming messages to Receive(). With devices above version 2,
 * messages are acknowledged both ways: an order stays in m_sended until its acknowledgement comes,
 * and is repeated meanwhile. A device that comes back is held in m_returned until its first
 * readable message tells its version, and then gets what it has missed, in order.
 */
#include "net/link/sockethelper.h"

#include <QDeadlineTimer>

#include "core/deviceserver.h"
#include "core/timer.h"
#include "net/ask.h"
#include "net/dataholder.h"
#include "net/link/clientserverproxy.h"
#include "net/link/loginreplies.h"
#include "net/link/netsockethelper.h"
#include "net/link/statuscodes.h"
#include "net/messages/deviceheader.h"
#include "net/netconfig.h"
#include "net/netlink.h"
#include "net/protomanager.h"
#include "net/requestkinds.h"
#include "net/trace.h"

void SocketHelper::Init() {
    TSingleton::Init();
    GlobalFunction::GTimer.AddUpdateHandler({this, &SocketHelper::Update});
    netLink.send = [this](auto request) { AddToSendQueue(std::move(request)); };
    netLink.dealWithCode = [](const Resp& reply) {
        auto& link = NetSocketHelper::GetInstance();
        // A page restarts the time of its request, so a long list isn't taken for a missing
        // answer.
        link.notePage(reply);
        bool isForAnother = link.isForAnother(reply);
        // Of a refusal to another operator only the wish to have the request sent again is kept.
        // The other bits would act on the present operator's login.
        quint16 code = isForAnother ? reply.Code & Error::SendAgain : reply.Code;
        DealWithTCPCode(code, reply.GetMatchReqProtocol(), reply.Index);
        // The request is another operator's, whom a login of the present one doesn't help. It is settled
        // here, since the refusal may be a header alone.
        if (!isForAnother || !(reply.Code & Error::LogIn)) return;
        netLink.settle(reply);
        answered(reply.GetMatchReqProtocol(), reply);
    };
    netLink.settle = [](const Resp& reply) {
        NetSocketHelper::GetInstance().RemoveReqDelayTm(reply.GetMatchReqProtocol(), reply.Index, reply.Code);
    };
    netLink.release = [](const Resp& message) {
        // InvokeCmd() stands first, so it gets the message even when that is then withheld as
        // another operator's.
        return ClientServerProxy::Current().InvokeCmd(message) &&
               (changesPatient(message.type->answers) ||
                !NetSocketHelper::GetInstance().isForAnother(message));
    };
    netLink.isOutOfEarshot = [this](const QString& mac) { return isOutOfEarshot(mac); };
    LoginReplies::Instance().listen();
}

void SocketHelper::OnDeviceHello(const QString& mac) {
    // The old version has to be read before it is reset. On a second hello before any message it
    // is 0 already, but the device is still in m_returned from the first.
    if (NetConfig::versionOf(mac) > 2) m_returned.insert(mac);
    NetConfig::setVersionOf(mac, 0);
}

void SocketHelper::OnDeviceSpoke(const QString& mac) { m_lastHeard.insert(mac, Frames::instance().time()); }

bool SocketHelper::Update(float) {
    auto any = [](const auto&) { return true; };
    auto fromDevice = [](const QByteArray& body) { return Resp::isFromDevice(body); };
    auto toDevice = [](const auto& request) { return request->GetReqType() == Request::REQ_WIFI; };

    // One message and one request of any kind are dealt with in each frame, however busy the
    // devices are. The rest of the time is for device traffic alone.
    receive(any);
    send(any);
    QDeadlineTimer time(deviceTime);
    // The single | makes both sides run in every round. With || a received message would skip the
    // sending, and a steady stream of messages would hold the orders back.
    while ((receive(fromDevice) | send(toDevice)) && !time.hasExpired()) {
    }
    // Comes after the receiving, so orders acknowledged in this frame aren't repeated.
    sendAgain();
    return false;
}

bool SocketHelper::receive(bool (*test)(const QByteArray&)) {
    auto body = Inbox::instance().take(test);
    if (body) Receive(*body);
    return body.has_value();
}

template <class Test>
bool SocketHelper::send(Test test) {
    auto request = sendDataQueue.take(test);
    if (request) Send(*request);
    return request.has_value();
}

// The engine acknowledges these, once they are stored.
static bool isResult(int protocol) {
    return protocol == cmd_resp_bt_training_results || protocol == cmd_resp_bt_sys_check_result;
}

// Acknowledges a device's message that can't be read, or the device would repeat it for ever.
static void acknowledgeUnread(const QByteArray& body) try {
    // A body that ends before its header or its mac is complete throws EndOfData and is dropped
    // without an acknowledgement.
    DataStream reader(body);
    const DeviceHeader header(reader);
    // An acknowledgement isn't acknowledged itself, and devices up to version 2 don't take part in
    // this.
    if (header.version <= 2 || header.protocol == cmd_resp_bt_sure) return;
    QString mac = reader.ReadString32();
    Logger::LogError(
        format(u"Message {0} of {1} can't be read, index:{2}", header.protocol, mac, header.index));
    NetConfig::setVersionOf(mac, header.version);
    NewDeviceRequest<REQ_cmd_req_bt_sure>(mac, header.index)->Send();
} catch (const EndOfData&) {
}

void SocketHelper::Receive(const QByteArray& body) {
    auto message = ProtoManager::Instance().TryDeserialize(body);
    auto* model = message ? message->as<BluetoothIModelCmd>() : nullptr;
    if (!model && Resp::isFromDevice(body)) acknowledgeUnread(body);
    if (!model) return;
    // The version must be known and the device out of m_returned before the missed orders go out,
    // or sendToDevice() would hold them back once more.
    NetConfig::setVersionOf(model->Mac, message->version);
    OnDeviceSpoke(model->Mac);
    if (m_returned.remove(model->Mac)) sendMissed(model->Mac);
    if (message->version <= 2) return;

    Logger::Log(format(u"Receive tcpIndex:{0},protocol:{1} ", message->Index, message->GetProtocol()));
    if (auto* sure = message->as<Model_cmd_resp_bt_sure>()) {
        Logger::Log(format(u"Receive sure respIndex:{0}", sure->respIndex));
        // The acknowledgement names the order by respIndex; its own Index is a different number.
        RemoveSendedCaptureByTcpIndex(sure->respIndex);
    } else if (!isResult(message->GetProtocol())) {
        Logger::Log(format(u"Receive tcpIndex:{0},protocol:{1}", message->Index, message->GetProtocol()));
        NewDeviceRequest<REQ_cmd_req_bt_sure>(model->Mac, message->Index)->Send();
    }
}

// The request has left the queue by now. If it can't be serialized, the failure is logged and the
// request is dropped: it gets neither into m_sended nor among the requests that wait for the
// server.
void SocketHelper::Send(const std::shared_ptr<Request>& request) try {
    quint16 protocol = request->GetProtocol();
    if (protocol != cmd_req_bt_heart && request->IsCanLog())
        Logger::Log(
            format(u"cmd req:{0} {1} data:{2}", protocol, request->recordType().name(), dataText(*request)));
    DataStream writer;
    request->Serialize(writer);
    QByteArray frame = frameOf(writer.ToByteArray());

    switch (request->GetReqType()) {
        case Request::REQ_NOME: Logger::LogError(format(u"这个请求没有标明是何种请求{0}", protocol)); break;
        case Request::REQ_WIFI:
            sendToDevice(std::static_pointer_cast<BluetoothRequest>(request), frame);
            break;
        case Request::REQ_SERVER_TCP: {
            auto toServer = std::static_pointer_cast<TcpRequest>(request);
            // A record with a secret is kept out of the log, since the frame would show it.
            if (!request->recordType().hasSecret()) Logger::Log(format(u"==>{0}", protocol) + hexText(frame));
            // The request is registered before it goes out, so its entry exists by the time an
            // answer looks for it.
            NetSocketHelper::GetInstance().AddReqDelayTm(toServer);
            ClientServerProxy::Current().SendMessage(toServer, frame);
            break;
        }
        case Request::REQ_INNER_TCP: break;
    }
} catch (const std::exception& failure) {
    Logger::LogError(u"send error : "_s + QString::fromUtf8(failure.what()));
}

void SocketHelper::sendToDevice(const std::shared_ptr<BluetoothRequest>& request, const QByteArray& frame) {
    int protocol = request->GetProtocol();
    if (protocol != cmd_req_bt_heart)
        Logger::Log(u"==>"_s + hexText(frame) + u"before SendBluetoothData mac:"_s + request->Mac);
    // An order that needs an acknowledgement is only stored while the device's version is unknown,
    // and sendMissed() sends it later. Other orders, such as those that IsNeedResend() rejects, go
    // out at once even then.
    bool waits = m_returned.contains(request->Mac);  // until the device's version is known again
    if (IsNeedResend(protocol) && (waits || NetConfig::versionOf(request->Mac) > 2)) {
        double now = Frames::instance().time();
        // A negative firstSent means never sent. Repeats use the same object, so both times
        // survive them, while the time in m_sended begins anew with each sending.
        if (request->firstSent < 0) request->firstSent = request->lastReachable = now;
        m_sended.push_back({request, now});
        if (waits) return;
    }
    DeviceServer::current->SendPrivateMessage(request->Mac, frame);
}

// After an outage the device's system may hold its next picture back for as long again, and a device may
// stand still itself. When it has spoken since, it has heard the answer, however late it acknowledges that.
bool SocketHelper::isOutOfEarshot(const QString& mac) const {
    if (DeviceServer::current->isOutOfEarshot(mac)) return true;
    const double now = Frames::instance().time(), lastHeard = m_lastHeard.value(mac);
    // Only orders about the present picture count, and only if the device has been silent since
    // their first sending. The first sending is used because a repeat would otherwise restart the
    // wait.
    return std::ranges::any_of(m_sended, [&](const Sended& sended) {
        const BluetoothRequest& order = *sended.data;
        return order.isForNow && order.Mac == mac && order.firstSent >= lastHeard &&
               now - order.firstSent > hearingTime;
    });
}

template <class Test>
SocketHelper::Orders SocketHelper::takeSended(Test test) {
    Orders orders;
    for (const Sended& sended : m_sended)
        if (test(sended)) orders.push_back(sended.data);
    std::erase_if(m_sended, test);
    return orders;
}

void SocketHelper::sendAgain() {
    const double now = Frames::instance().time();
    auto isOverdue = [now](const Sended& sended) { return now - sended.time > OVER_TIME; };
    // Every overdue order is out of the list here. One whose device was connected lately is sent
    // and thereby stored again; one whose device has been away for goneTime isn't, and so is
    // forgotten. While the device is connected, lastReachable moves along and the repeats go on.
    for (const auto& order : takeSended(isOverdue)) {
        if (DeviceServer::current->isConnected(order->Mac)) order->lastReachable = now;
        if (now - order->lastReachable < goneTime)
            order->Send();
        else
            Logger::LogWarning(
                format(u"Device {0} has gone, {1} is not sent again", order->Mac, order->GetProtocol()));
    }
}

// Sends a device that is back the orders that it has missed, at once and sorted together with the newer ones
// that already wait: an old order that came after a newer one would undo it. Orders about the picture that
// the patient saw (isForNow) are left out: they would count for the one that he sees by now.
void SocketHelper::sendMissed(const QString& mac) {
    Orders orders = takeSended([&](const Sended& sended) { return sended.data->Mac == mac; });
    // The newer orders are taken out of the queue as well, so that they can be sorted behind the
    // older ones and don't go out twice.
    for (const auto& request : sendDataQueue.takeAll([&](const auto& queued) {
             auto* order = dynamic_cast<const BluetoothRequest*>(queued.get());
             return order && order->Mac == mac && IsNeedResend(order->GetProtocol());
         }))
        orders.push_back(std::static_pointer_cast<BluetoothRequest>(request));
    // These are in neither list any more, so isOutOfEarshot() stops counting them too.
    std::erase_if(orders, [](const auto& order) { return order->isForNow; });
    std::ranges::sort(orders,
                      [](const auto& a, const auto& b) { return NetConfig::isOlder(a->Index, b->Index); });
    for (const auto& order : orders) order->Send();
}

void SocketHelper::RemoveSendedCaptureByTcpIndex(quint16 index) {
    auto sended = std::find_if(m_sended.begin(), m_sended.end(),
                               [index](const Sended& sended) { return sended.data->Index == index; });
    // A second acknowledgement of the same order finds nothing and changes nothing.
    if (sended != m_sended.end()) m_sended.erase(sended);
}
