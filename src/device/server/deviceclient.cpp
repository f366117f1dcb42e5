#include "device/server/deviceclient.h"

#include "core/logger.h"
#include "net/messages/devicelink.h"
#include "net/netprotocols.h"
#include "platform/clock.h"

DeviceClient::DeviceClient(std::unique_ptr<Socket> socket, const QString& id)
    : id(id), lastHeartbeat(Clock::now()), m_socket(std::move(socket)) {
    m_lastHeard.start();
    m_socket->endWithout(goneTime + 5);  // isSilent() notices it before
    received.limit = [](int protocol) {
        return protocol == cmd_resp_bt_send_b_log ? DataHolder::maxFrame : 1024 * 1024;
    };
}

DeviceClient::~DeviceClient() {
    if (!m_packages.empty()) Logger::Log(u"Wifi 文件发送失败：the connection has ended"_s);
}

bool DeviceClient::isSilent() {
    if (!m_socket->unheard()) m_lastHeard.start();
    return m_lastHeard.hasExpired(goneTime * 1000) && m_socket->silence() >= goneTime * 1000;
}

bool DeviceClient::isOutOfEarshot() {
    const qint64 heard = m_orders.empty() ? 0 : m_written - m_socket->unheard();
    while (!m_orders.empty() && m_orders.front().end <= heard) m_orders.pop_front();
    return !m_orders.empty() && m_orders.front().due.hasExpired();
}

// The network may have lost what is on the way. More is held back meanwhile: once it is given to the system,
// the device hears it however late, when another patient may sit there.
bool DeviceClient::isInDoubt() {
    constexpr int longest = 2000;  // ms
    if (!m_soundUntil.hasExpired() || !m_socket->unheard()) return false;
    const int left = std::max(0, longest - m_socket->silence());
    m_soundUntil.setRemainingTime(left);  // asking the system for each piece of a package takes long
    return left == 0;
}

// A device without a patient has nothing to say, and wouldn't notice the end. So the system goes on telling
// it for a day, but not when an order is on the way: the device would hear that first. It then learns of the
// end when it next speaks.
void DeviceClient::giveUp() {
    constexpr int aDay = 24 * 60 * 60;
    if (!m_orders.empty() && m_orders.front().end <= m_written)
        m_socket->loseUnheard();
    else
        m_socket->endWithout(aDay);
}

Watch DeviceClient::awaited(bool mayRead) {
    const bool hasMore = !m_frames.empty() || !m_packages.empty();
    return {m_socket.get(), mayRead, hasMore && !isInDoubt()};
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
    if (m_frames.empty() || isInDoubt()) return;
    const qsizetype count = m_socket->write(QByteArrayView(m_frames.front()).sliced(m_sent));
    m_sent += count;
    m_written += count;
    if (m_sent < m_frames.front().size()) return;
    m_frames.pop_front();
    m_sent = 0;
}

void DeviceClient::send(const QByteArray& frame) {
    m_frames.push_back(frame);
    m_queued += frame.size();
    if (IsNeedResend(protocolOf(frame)))
        m_orders.push_back({m_queued, QDeadlineTimer(m_socket->hearingTime())});
}

void DeviceClient::SendApk(qint32 kind) {
    Logger::Log(format(u"Wifi 发送包！！！！！！{0}", kind));
    m_packages.emplace_back(kind, mac);
}

void DeviceClient::continuePackage() {
    try {
        QByteArray frame = m_packages.front().next();
        if (!frame.isEmpty()) return send(frame);
        Logger::Log(u"Wifi 文件发送完成！"_s);
    } catch (const std::exception& failure) {
        Logger::Log(format(u"Wifi 文件发送失败：{0}", failure.what()));
    }
    m_packages.pop_front();
    lastHeartbeat = Clock::now();
}
