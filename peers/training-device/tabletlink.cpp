/*
 * Keeps a TCP connection to the tablet and carries messages both ways. Incoming bytes go from
 * receive(), which cuts them into frames, to read(), which sorts out packages and greetings, and
 * on to hear(), which acknowledges a request, drops repeats and calls its handler. Outgoing
 * records pass through tell(), which numbers them with m_index. After a loss comeBack() plans a
 * new connect(), while unacknowledged results wait in m_results.
 */
#include "training-device/tabletlink.h"

#include "core/records/json.h"
#include "device/messages/catalogue.h"
#include "device/messages/control.h"

TabletLink::TabletLink(const DeviceOptions& options) : options(options) {
    addDeviceMessages();
    QObject::connect(&m_socket, &QTcpSocket::connected, [this] {
        happened(format(u"connected to {0}", this->options.tablet));
        write(writeDeviceHello(this->options.mac));
    });
    QObject::connect(&m_socket, &QTcpSocket::readyRead, [this] { receive(); });
    QObject::connect(&m_socket, &QTcpSocket::disconnected, [this] {
        happened(u"the link is lost"_s);
        comeBack();
    });
    // A failed attempt to connect never emits disconnected, so the retry starts here. When both
    // signals report one loss, comeBack() ignores the second.
    QObject::connect(&m_socket, &QTcpSocket::errorOccurred, [this] {
        if (m_socket.state() != QTcpSocket::ConnectedState) comeBack();
    });
    QObject::connect(&m_repeat, &QTimer::timeout, [this] {
        if (m_isLoggedIn) tellResults();
    });
}

TabletLink::~TabletLink() {
    // This drops the signal connections, not the network one. Otherwise abort() would report a
    // loss and plan a new connection during destruction.
    m_socket.disconnect();
    m_socket.abort();
}

void TabletLink::connect() {
    m_isWaiting = false;
    // Half a frame from the old connection would spoil the first of the new one.
    m_received.Reset();
    m_heard.clear();
    m_socket.bind(QHostAddress(options.from));
    m_socket.connectToHost(options.tablet, options.port);
}

void TabletLink::restart() {
    happened(u"starts again"_s);
    switchedOff();
    m_socket.disconnectFromHost();
}

void TabletLink::comeBack() {
    if (std::exchange(m_isWaiting, true)) return;
    m_isLoggedIn = false;
    // With m_socket as its context, the timer can't fire into a destroyed link.
    QTimer::singleShot(options.milliseconds(1), &m_socket, [this] { connect(); });
}

void TabletLink::tell(BluetoothIModelCmd& message) {
    if (m_socket.state() != QTcpSocket::ConnectedState) return;
    auto type = std::ranges::find_if(messageTypes(), [&](const MessageType* type) {
        return type->record && type->record() == &message.recordType();
    });
    message.Mac = options.mac;
    ++m_index;
    m_socket.write(frameOf(writeDeviceMessage((*type)->protocol, options.protocol, m_index, message)));
    if ((*type)->protocol < cmd_resp_bt_sure)
        happened(format(u"> {0} {1}", (*type)->name, QString::fromUtf8(toJsonText(message))));
}

void TabletLink::tell(DEVICE_STATE state) {
    tell<Model_cmd_resp_bt_running_state>(static_cast<quint16>(state));
}

void TabletLink::tellResult(std::shared_ptr<BluetoothIModelCmd> result) {
    m_results += {std::move(result)};
    if (m_isLoggedIn) tellResults();
}

void TabletLink::tellResults() {
    constexpr int patience = 3000;  // milliseconds, however fast the device's time passes
    m_isLoggedIn = true;
    for (Result& result : m_results) {
        tell(*result.message);
        // tell() has just advanced m_index. A result told as 7 and again as 12 is settled by an
        // acknowledgement of either.
        result.indexes += m_index;
    }
    if (options.protocol <= 2) m_results.clear();  // nothing is acknowledged
    m_repeat.start(patience);
}

void TabletLink::write(const QByteArray& body) { m_socket.write(bareFrameOf(body)); }

void TabletLink::receive() {
    QByteArray bytes = m_socket.readAll();
    m_received.PushData(bytes.constData(), bytes.size());
    // A handler may close the link, and then the frames still waiting are left alone.
    while (m_socket.state() == QTcpSocket::ConnectedState && m_received.IsFinished()) {
        QByteArray body = m_received.mRecvData;
        // Removed before read(), so that a body that makes it throw isn't read again forever.
        m_received.RemoveFromHead();
        try {
            read(body);
        } catch (const std::exception& failure) {
            happened(format(u"can't read what the tablet says: {0}", failure.what()));
        }
    }
    if (m_received.isBroken()) m_socket.abort();
}

void TabletLink::read(const QByteArray& body) {
    DataStream reader(body);
    int protocol = reader.ReadInt16();
    if (protocol == cmd_req_bt_update) return package(reader);
    if (protocol == cmd_req_bt_connect) {
        happened(u"the tablet says hello"_s);
        return greeted();
    }
    auto message = std::dynamic_pointer_cast<BluetoothRequest>(readRequest(body));
    // The first heartbeat may come before the tablet knows that this device reads an index.
    auto canRead = [&](quint16 index) {
        // With protocol 3, index 7 is accepted and 0 only in a heartbeat; with protocol 1, 0 is
        // accepted and 7 refused.
        return index ? options.protocol > 1 : options.protocol <= 1 || protocol == cmd_req_bt_heart;
    };
    if (!message || message->Mac != options.mac || !canRead(message->Index))
        throw std::runtime_error(std::to_string(protocol) + " isn't for this device");
    hear(*message);
}

void TabletLink::hear(const BluetoothRequest& message) {
    int protocol = message.GetProtocol();
    if (protocol == cmd_req_bt_heart) return tell<Model_cmd_resp_bt_heart>();
    if (auto* sure = dynamic_cast<const REQ_cmd_req_bt_sure*>(&message)) {
        m_results.removeIf([=](const Result& result) { return result.indexes.contains(sure->respIndex); });
        return;
    }
    if (options.protocol > 2) {
        // A repeat is acknowledged too, since the earlier acknowledgement may have been lost, but
        // it isn't acted on twice.
        tell<Model_cmd_resp_bt_sure>(message.Index);
        if (m_heard.contains(message.Index)) return;
        m_heard += message.Index;
        if (m_heard.size() > 50) m_heard.removeFirst();
    }
    happened(format(u"< {0} {1}", message.recordType().name(), QString::fromUtf8(toJsonText(message))));
    m_handlers.call(message);
    heard(message);
}
