#include "device/server/deviceclient.h"

#include "core/logger.h"
#include "net/netprotocols.h"
#include "platform/clock.h"

DeviceClient::DeviceClient(std::unique_ptr<Socket> socket, const QString& id)
    : id(id), lastHeartbeat(Clock::now()), m_socket(std::move(socket)), m_firstSign(goneTime * 1000) {
    m_socket->askForSigns(goneTime / 3);
    received.limit = [](int protocol) {
        return protocol == cmd_resp_bt_send_b_log ? DataHolder::maxFrame : 1024 * 1024;
    };
}

DeviceClient::~DeviceClient() {
    if (!m_packages.empty()) Logger::Log(u"Wifi 文件发送失败：the connection has ended"_s);
}

bool DeviceClient::isSilent() const { return m_firstSign.hasExpired() && m_socket->silence() >= goneTime; }

Watch DeviceClient::awaited(bool mayRead) const {
    return {m_socket.get(), mayRead, !m_frames.empty() || !m_packages.empty()};
}

bool DeviceClient::read() {
    char bytes[65'536];
    auto count = m_socket->read(bytes, sizeof bytes);
    if (count) received.PushData(bytes, *count);
    return count != 0;
}

void DeviceClient::write() {
    constexpr size_t mostWaiting = 1000;
    if (m_frames.size() > mostWaiting) throw std::runtime_error("目标网络流不可写");
    if (m_frames.empty() && !m_packages.empty()) continuePackage();
    if (m_frames.empty()) return;
    m_sent += m_socket->write(QByteArrayView(m_frames.front()).sliced(m_sent));
    if (m_sent < m_frames.front().size()) return;
    m_frames.pop_front();
    m_sent = 0;
}

void DeviceClient::SendApk(qint32 kind) {
    Logger::Log(format(u"Wifi 发送包！！！！！！{0}", kind));
    m_packages.emplace_back(kind, mac);
}

void DeviceClient::continuePackage() {
    try {
        QByteArray frame = m_packages.front().next();
        if (!frame.isEmpty()) return m_frames.push_back(frame);
        Logger::Log(u"Wifi 文件发送完成！"_s);
    } catch (const std::exception& failure) {
        Logger::Log(format(u"Wifi 文件发送失败：{0}", failure.what()));
    }
    m_packages.pop_front();
    lastHeartbeat = Clock::now();
}
