/*
 * Writes the pieces of a log one after the other to an unfinished file, which takes the place of
 * the last log when it is closed.
 */
#include "device/server/logreceiver.h"

#include <stdexcept>

#include "core/logger.h"
#include "device/devicelog.h"
#include "net/link/inbox.h"
#include "platform/wholefile.h"

void LogReceiver::open(const QString& mac) {
    m_path = DeviceLog::path(mac);
    m_file.setFileName(m_path + unfinishedEnding);
    Logger::Log(u"收到日志包 "_s + m_path);
    if (!m_file.open(QIODevice::WriteOnly | QIODevice::Unbuffered))
        throw std::runtime_error(m_file.errorString().toStdString());
    Inbox::instance().addEvent([mac] { DeviceLog::Instance().showReceiving(mac); });
}

void LogReceiver::receive(const QString& mac, qint64 total, QByteArrayView bytes) {
    if (!isOpen()) open(mac);
    if (m_file.write(bytes.data(), bytes.size()) != bytes.size())
        throw std::runtime_error(m_file.errorString().toStdString());
    if (m_file.pos() < total) return;
    close();
    Logger::Log(u"Wifi 文件接收完成！"_s);
}

// The server also calls this when a connection ends, so a log that was cut short replaces the last
// one too.
void LogReceiver::close() {
    if (!isOpen()) return;
    m_file.close();
    if (!renameOver(m_file.fileName(), m_path)) Logger::LogError(format(u"{0} can't be written", m_path));
}
