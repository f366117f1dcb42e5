/*
 * Cuts a package file into frames, one for each call of next(), and reports the progress to the
 * main thread. The progress is shared, so a report that is still waiting can outlive the sender.
 */
#include "device/server/packagesender.h"

#include <QtEndian>

#include "core/gamecontrol.h"
#include "core/versionconfig.h"
#include "device/devicedatamanager.h"
#include "net/netprotocols.h"

PackageSender::PackageSender(qint32 kind, const QString& mac)
    : m_kind(kind), m_progress(std::make_shared<Progress>(mac)) {}

void PackageSender::open() {
    m_file.setFileName(VersionCtr::pathOf(m_kind));
    if (!m_file.open(QIODevice::ReadOnly | QIODevice::Unbuffered))
        throw std::runtime_error(m_file.errorString().toStdString());
    m_progress->total = m_file.size();
}

QByteArray PackageSender::next() {
    if (!m_file.isOpen()) open();
    qint64 total = m_progress->total, sent = m_progress->sent;
    // An empty file ends here as well, so the percentage below never divides by 0.
    if (sent == total) return {};

    // The header is 4 + 2 + 4 + 8 = 18 bytes, which makes the longest frame 65,536. A file of
    // 100,000 bytes goes out as 65,518 and 34,482.
    constexpr qint64 headerSize = 18, mostBytes = 65'518;
    QByteArray frame(headerSize + std::min(mostBytes, total - sent), Qt::Uninitialized);
    qint64 bytes = m_file.read(frame.data() + headerSize, frame.size() - headerSize);
    if (bytes <= 0) throw std::runtime_error("the package ends early");
    frame.truncate(headerSize + bytes);
    qToBigEndian(static_cast<quint32>(frame.size()), frame.data());
    qToBigEndian<quint16>(cmd_req_bt_update, frame.data() + 4);
    qToLittleEndian(m_kind, frame.data() + 6);
    qToLittleEndian(total, frame.data() + 10);

    m_progress->sent = sent += bytes;
    Logger::Log(format(u"Wifi 发送数据块：count={0}, sentBytes={1}, totalBytes={2} 发送进度：{3}%", ++m_count,
                       sent, total, sent * 100 / total));
    report();
    return frame;
}

// One report at a time waits for the main thread, and tells how far the package has come by then.
void PackageSender::report() {
    if (m_progress->isReported.exchange(true)) return;
    GameControl::Instance().AddActionToMainThread([progress = m_progress] {
        // Cleared before the numbers are read: a frame sent in between then gets its own report,
        // and the last one isn't lost.
        progress->isReported = false;
        devices().SetUpdateProgress(progress->mac, progress->sent, progress->total);
    });
}
