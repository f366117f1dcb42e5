/*
 * Serves all device connections on one thread, which waits on the listener, the clients and a
 * wake-up, then handles what has come, runs the actions that other threads have queued, looks for
 * silent devices and clears away the dropped ones. Bytes pass from receive() to handle(), which
 * deals with a message here or gives it to the inbox for the main thread. Dropping a client just
 * marks it, so that loops and references into m_clients hold until removeDropped() ends the round.
 * Other threads see the sets of MACs, under m_lock, and never the clients themselves.
 */
#include "device/server/lanserver.h"

#include "core/logger.h"
#include "device/devicelog.h"
#include "device/messages/control.h"
#include "device/server/udpbroadcastserver.h"
#include "net/link/sockethelper.h"
#include "net/messages/deviceheader.h"
#include "platform/clock.h"

LanServer::LanServer(const QString& ip, int port) {
    // Listens before the thread starts, so that a SocketError reaches whoever creates the server,
    // and no thread is left to join.
    m_listener.listen(ip, port);
    m_thread = std::thread([this] { run(); });
}

LanServer::~LanServer() {
    // Set before the wake-up: the other way round, the thread could still find it false and wait
    // once more.
    m_isStopping = true;
    m_wake.call();
    m_thread.join();
}

int LanServer::port() const { return m_listener.port(); }

void LanServer::ask(std::function<void()> action) {
    m_actions.add(std::move(action));
    m_wake.call();
}

bool LanServer::isConnected(const QString& mac) {
    std::lock_guard guard(m_lock);
    return m_connected.contains(mac);
}

bool LanServer::isOutOfEarshot(const QString& mac) {
    std::lock_guard guard(m_lock);
    return m_outOfEarshot.contains(mac);
}

void LanServer::SendPrivateMessage(const QString& mac, const QByteArray& frame) {
    // Copies the MAC and the frame, since the caller has long returned when this runs. The client
    // is looked up only then; if it has gone by that time, the frame is dropped without a word.
    ask([=, this] {
        auto* client = find(mac);
        if (!client) return;
        client->send(frame);
        write(*client);
    });
}

void LanServer::BroadcastMessage(const QString& message) {
    ask([=, this] {
        // The try is inside the loop, so a client that can't be written to doesn't keep the
        // message from the others.
        for (const auto& client : m_clients) try {
                client->send(message.toUtf8());
                client->write();
            } catch (const std::exception& failure) {
                Logger::LogError(format(u"向客户端发送广播消息时发生错误: {0}", failure.what()));
            }
        Logger::Log(u"已广播消息: "_s + message);
    });
}

void LanServer::CheckHeartbeats() {
    ask([this] { SendHeartbeatToAllClients(); });
}

void LanServer::run() {
    while (!m_isStopping) {
        bool hasRoom = m_clients.size() < MaxConcurrentClients;  // else the next device waits
        bool isBehind = Inbox::instance().isBehind();            // then no device is read
        // The listener holds place 0 even when it isn't watched, so client i has its result at i +
        // 1.
        std::vector<Watch> watches = {{hasRoom ? &m_listener : nullptr, true}};
        for (const auto& client : m_clients) watches.push_back(client->awaited(!isBehind));
        m_wake.wait(watches, isBehind ? 10 : 100);  // nothing tells that a device has heard, or is silent

        // Before ListenForClients(), which may lengthen m_clients: the new client would have no
        // entry in watches.
        for (size_t i = 0; i < m_clients.size(); ++i) HandleClientComm(*m_clients[i], watches[i + 1]);
        if (watches[0].isReadable) ListenForClients();
        while (auto action = m_actions.take()) (*action)();
        // Before removeDropped(), so that the clients it gives up leave in the same round.
        noticeSilence();
        removeDropped();
    }
    for (const auto& client : m_clients) endLog(*client);
    Logger::Log(u"Wifi 监听线程正常退出，服务器正在关闭或已停止"_s);
}

void LanServer::ListenForClients() try {
    auto caller = m_listener.accept();
    if (!caller) return;
    // The colon ends the address for the comparison below. Without it, an address that ends in .1
    // would also match one that ends in .12.
    QString ip = caller->ip + u':';
    auto client =
        std::make_unique<DeviceClient>(std::move(caller->socket), ip + QString::number(caller->port));
    Logger::Log(u"Wifi 接收到新连接请求: "_s + client->id);
    for (const auto& former : m_clients) {
        if (former->isDropped || !former->id.startsWith(ip)) continue;
        Logger::Log(u"Wifi 发现相同IP的客户端连接，断开旧连接: "_s + former->id);
        DisconnectClient(*former);
    }
    Logger::Log(u"Wifi 新客户端连接: "_s + client->id);
    Logger::Log(u"Wifi 处理客户端的消息收发====================>"_s + client->id);
    m_clients.push_back(std::move(client));
} catch (const SocketError& error) {
    Logger::LogError(
        format(u"Wifi 监听客户端连接时发生 Socket 错误: {0} (Code={1})", error.text(), error.code));
    // The listener may stay readable after a failure, and the loop would then come back here at
    // once. No client is served during this pause.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
}

void LanServer::HandleClientComm(DeviceClient& client, const Watch& found) {
    // What a device said before it left counts, though nothing can be written to it any more.
    if (!client.isDropped && found.isReadable) receive(client);
    // isDropped is asked again because receive() may just have set it. It may also have been set
    // before this client's turn, by the hello of another one with the same MAC.
    if (!client.isDropped && found.isWritable) write(client);
}

void LanServer::receive(DeviceClient& client) try {
    if (!client.read()) {
        Logger::Log(format(u"Wifi 客户端 {0} 断开连接", client.id));
        return drop(client);
    }
    DataHolder& received = client.received;
    // One read may bring several messages or a part of one. The head is removed in the loop's own
    // step, so a message whose handling throws is logged and skipped, and the next one still gets
    // its turn.
    for (; !client.isDropped && received.IsFinished(); received.RemoveFromHead()) {
        try {
            handle(client, received.mRecvData);
        } catch (const std::exception& failure) {
            Logger::Log(format(u"HandleClientComm出错啦！！！！===============>{0}", failure.what()));
        }
    }
    if (received.isBroken()) throw std::runtime_error("the stream has lost its place");
} catch (const std::exception& failure) {
    Logger::LogError(format(u"Wifi 处理客户端 {0} 时发生网络错误: {1}", client.id, failure.what()));
    DisconnectClient(client);
}

static QString textOf(const QByteArray& bytes) { return QString::fromUtf8(bytes).remove(u"\r\n"_s); }

void LanServer::handle(DeviceClient& client, const QByteArray& body) {
    DataStream reader(body);
    int protocol = reader.ReadInt16();
    // Whatever the device says renews this, except the hello; a new connection starts with the
    // time of its creation.
    if (protocol != cmd_resp_bt_connect) client.lastHeartbeat = Clock::now();
    if (protocol == cmd_resp_bt_heart)
        return Inbox::instance().addEvent(
            [mac = client.mac] { SocketHelper::Instance().OnDeviceSpoke(mac); });
    Logger::Log(format(u"Wifi 处理客户端 protocol ====>{0}", protocol));
    if (protocol == cmd_resp_bt_connect) return OnConnect(client, textOf(body.sliced(reader.Position())));

    // A device may not speak for another one, or for the clinic server.
    auto isFrom = [&](const QString& mac) {
        // Before its hello, a client's MAC is empty and would equal an empty one in the message,
        // hence the test for that.
        bool isSame = Resp::isDeviceProtocol(protocol) && !mac.isEmpty() && mac == client.mac;
        if (!isSame)
            Logger::LogWarning(format(u"{0} of {1}, which is {2}, says to be from {3}: dropped", protocol,
                                      client.id, client.mac, mac));
        return isSame;
    };
    reader.SetBigEndian(false);
    if (protocol == cmd_resp_bt_update) {
        qint32 kind = reader.ReadSInt32();
        if (isFrom(textOf(body.sliced(reader.Position())))) client.SendApk(kind);
    } else if (protocol == cmd_resp_bt_send_b_log) {
        reader.ReadInt32();
        // Here a length precedes the MAC, because the log's bytes follow it. In the request for a
        // package, the MAC is simply the rest of the body.
        QString mac = textOf(reader.ReadBytes(reader.ReadSInt32()));
        qint64 total = reader.ReadSInt64();
        if (isFrom(mac)) client.log.receive(mac, total, QByteArrayView(body).sliced(reader.Position()));
    } else if (isFrom(senderOf(body))) {
        if (protocol == cmd_resp_bt_send_b_log_state) OnLogState(client, body);
        Inbox::instance().add(body);
    }
}

// Heard here as well: by the time that the main thread knows of a log's end, the next one may have begun.
void LanServer::OnLogState(DeviceClient& client, const QByteArray& body) try {
    Model_cmd_resp_bt_send_b_log_state model;
    DataStream reader(body);
    [[maybe_unused]] DeviceHeader header(reader);
    model.GetData(reader);
    if (model.State > DeviceLog::Ended) return;
    // Heartbeats pause when a log begins, and go on with any other state up to Ended.
    ChangeDontSendHeartBeat(client.mac, model.State == DeviceLog::Begins);
    if (model.State == DeviceLog::Ended) client.log.close();  // however much of it has come
} catch (const EndOfData&) {                                  // the message pump deals with a cut body
}

void LanServer::ChangeDontSendHeartBeat(const QString& mac, bool isAdd) {
    Logger::Log(format(u"ChangeDontSendHeartBeat mac:{0},isAdd:{1}", mac, isAdd));
    if (isAdd)
        DontSendHeartBeat.insert(mac);
    else
        DontSendHeartBeat.remove(mac);
}

// No more of the device's log will come over this connection.
void LanServer::endLog(DeviceClient& client) {
    // Harmless when no log is open: removing an absent MAC and closing a closed log do nothing.
    DontSendHeartBeat.remove(client.mac);
    client.log.close();
    Inbox::instance().addEvent([mac = client.mac] { DeviceLog::Instance().cutOff(mac); });
}

void LanServer::OnConnect(DeviceClient& client, const QString& mac) {
    Logger::Log(u"Wifi 处理客户端 连接成功 ================================> mac =====>"_s + mac);
    // A MAC may belong to one client only, as find() returns the first match. A repeated hello on
    // the same connection just ends its log, while an older connection with this MAC is dropped.
    if (auto* former = find(mac); former == &client)
        endLog(client);
    else if (former)
        DisconnectClient(*former);
    client.mac = mac;
    Inbox::instance().addEvent([mac] { SocketHelper::Instance().OnDeviceHello(mac); });
    updateConnected();

    Logger::Log(u"Wifi 发送连接成功 ================================> macStr =====>"_s + mac);
    DataStream answer;
    answer.WriteInt16(cmd_req_bt_connect);
    answer.WriteBytes(mac.toUtf8());
    client.send(bareFrameOf(answer.ToByteArray()));
    write(client);
    UdpBroadcastServer::SetInterval(UdpBroadcastServer::calmInterval);
}

// Sends at most the rest of one frame; more waits for later rounds. A failure drops the client, so
// callers that go on must look at isDropped.
void LanServer::write(DeviceClient& client) {
    try {
        client.write();
    } catch (const std::exception& failure) {
        Logger::LogError(format(u"Wifi 发送消息给客户端 {0} 失败: {1}", client.mac, failure.what()));
        DisconnectClient(client);
    }
}

void LanServer::SendHeartbeatToAllClients() {
    QDateTime now = Clock::now();
    for (const auto& client : m_clients) {
        if (client->mac.isEmpty() || client->isTransferring() || DontSendHeartBeat.contains(client->mac))
            continue;
        if (client->isTakingAll()) {
            Logger::Log(u"wifi 发送心跳包======================》"_s + client->mac);
            NewDeviceRequest<REQ_cmd_req_bt_heart>(client->mac)->Send();
            // Sending renews it too, so the timeout below counts how long frames have been stuck
            // while nothing came in. At 13 s, a gap of 13,000 ms still passes and 13,001 ms ends
            // the connection.
            client->lastHeartbeat = now;
        } else if (client->lastHeartbeat.msecsTo(now) > TimeoutDuration * 1000) {
            Logger::Log(
                format(u"Wifi  客户端 {0} 超过 {1} 秒没有心跳包，断开连接", client->id, TimeoutDuration));
            DisconnectClient(*client);
        }
    }
}

void LanServer::DisconnectClient(DeviceClient& client) {
    Logger::Log(u"断开客户端连接=========================>"_s + client.id);
    Logger::Log(format(u"Wifi 客户端 {0} 已断开连接", client.id));
    drop(client);
}

void LanServer::drop(DeviceClient& client) {
    // First, because it needs the MAC that the next line clears. Without its MAC, the client is no
    // longer found by it, though it stays in m_clients until the round ends.
    endLog(client);
    client.mac.clear();
    client.isDropped = true;
    UdpBroadcastServer::SetInterval(UdpBroadcastServer::shortestInterval);
}

void LanServer::noticeSilence() {
    QSet<QString> outOfEarshot;
    for (const auto& client : m_clients) {
        if (client->isDropped) continue;
        // Also discards the orders that the device has heard, so it is asked in each round, silent
        // or not.
        if (client->isOutOfEarshot()) outOfEarshot.insert(client->mac);
        if (!client->isSilent()) continue;
        Logger::LogWarning(format(u"Wifi 客户端 {0} 通信超时", client->id));
        // While the socket is still open: it closes when removeDropped() destroys the client.
        client->giveUp();
        DisconnectClient(*client);
    }
    std::lock_guard guard(m_lock);
    m_outOfEarshot = outOfEarshot;
}

void LanServer::removeDropped() {
    auto removed = std::erase_if(m_clients, [](const auto& client) {
        if (!client->isDropped) return false;
        Logger::Log(format(u"客户端 {0} 已关闭连接", client->id));
        return true;
    });
    // Until here, isConnected() may still say yes for a client dropped in this round.
    if (removed) updateConnected();
}

void LanServer::updateConnected() {
    std::lock_guard guard(m_lock);
    m_connected.clear();
    for (const auto& client : m_clients)
        if (!client->mac.isEmpty()) m_connected.insert(client->mac);
}

DeviceClient* LanServer::find(const QString& mac) {
    // The pointer leads to the client, not to its place in the vector, so it outlasts a
    // push_back() but not removeDropped().
    auto found = std::ranges::find(m_clients, mac, [](const auto& client) { return client->mac; });
    return found == m_clients.end() ? nullptr : found->get();
}
