/*
 * Keeps at most one LanServer for the devices and stands between it and its callers. m_server
 * doubles as the running state: while it is empty, queries answer false and messages are dropped.
 * StartServer() fills it and launches the heartbeat routine; StopServer() ends that routine and
 * empties it again.
 */
#include "device/server/wifiserverhandler.h"

#include "core/gametool.h"
#include "core/logger.h"
#include "device/devicecontroller.h"
#include "device/messages/catalogue.h"
#include "platform/frames.h"

void WifiServerHandler::Init() {
    TSingleton::Init();
    DeviceServer::current = this;
    addDeviceMessages();
}

void WifiServerHandler::StartServer() {
    StopServer();
    const QString allAddresses = u"0.0.0.0"_s;
    QString ip = GameTool::lanAddress();
    if (ip.isEmpty()) ip = allAddresses;
    Logger::Log(format(u"Wifi 服务端绑定热点IP: {0}, 端口: {1}", ip, port));
    bool isOnHotspot = GameTool::IsHotspotConnectd();
    m_hasFailed = false;
    try {
        // StopServer() has emptied m_server, so if the constructor throws it stays empty:
        // IsStart() answers false and hasFailed() true.
        m_server = std::make_unique<LanServer>(isOnHotspot ? ip : allAddresses, port);
    } catch (const SocketError& error) {
        m_hasFailed = true;
        return Logger::LogError(u"Wifi 服务端启动失败: "_s + error.text());
    }
    // If port was 0, the number that was really bound is kept, so a later restart asks for the
    // same port instead of another free one.
    port = m_server->port();
    m_isOnHotspot = isOnHotspot;
    m_heartbeats = start(*this, CheckHeartbeats());
    Logger::Log(u"Wifi 服务端已启动，等待客户端连接..."_s);
    DeviceController::Instance().InitDeviceController();
}

void WifiServerHandler::StopServer() {
    if (!IsStart()) return;
    Logger::Log(u"wifi  关闭服务器=================>"_s);
    m_isOnHotspot = false;
    // The routine uses m_server after each wait without checking it, so it has to stop before the
    // server is destroyed.
    m_heartbeats->stop();
    m_server.reset();
    Logger::Log(u"Wifi 服务端已关闭"_s);
}

Routine WifiServerHandler::CheckHeartbeats() {
    for (;;) {
        co_await seconds(HeartbeatInterval);
        m_server->CheckHeartbeats();
    }
}

bool WifiServerHandler::isConnected(const QString& mac) const {
    return m_server && m_server->isConnected(mac);
}

bool WifiServerHandler::isOutOfEarshot(const QString& mac) const {
    return m_server && m_server->isOutOfEarshot(mac);
}

void WifiServerHandler::SendPrivateMessage(const QString& mac, const QByteArray& frame) {
    if (mac.isEmpty() || frame.isEmpty()) return;
    if (!isConnected(mac)) return Logger::Log(format(u"未找到客户端 {0}，无法发送消息！", mac));
    m_server->SendPrivateMessage(mac, frame);
}

void WifiServerHandler::BroadcastMessage(const QString& message) {
    if (m_server) m_server->BroadcastMessage(message);
}
