/*
 * Receives an update package in chunks, checks it and plays its installation by raising the
 * reported version; it also sends the log. The order is takePackage(), takeChunk() until the file
 * is whole, then install(). An empty m_crc means that the package isn't complete.
 */
#include "training-device/transfers.h"

#include "core/crc32tool.h"
#include "core/versionconfig.h"

Transfers::Transfers(TabletLink& link) : m_link(link) {
    link.hear(this, &Transfers::takePackage);
    link.hear(this, &Transfers::install);
    link.hear(this, &Transfers::sendLog);
    link.package = [this](DataStream& chunk) { takeChunk(chunk); };
}

void Transfers::takePackage(const REQ_cmd_req_bt_update_apk_begin& offer) {
    m_kind = offer.UpdateType;
    m_crc.clear();
    m_package = std::make_unique<QTemporaryFile>();
    m_package->open();
    m_link.tell(DEVICE_STATE::GAME_UPDATE);
    m_link.write(writePackageRequest(m_link.options.mac, m_kind));
}

void Transfers::takeChunk(DataStream& chunk) {
    chunk.SetBigEndian(false);
    chunk.ReadSInt32();  // the kind
    qint64 total = chunk.ReadSInt64();
    // Chunks without an offer, or after the last one, are ignored.
    if (!m_package || !m_crc.isEmpty()) return;
    m_package->write(chunk.ReadBytes(chunk.Length() - chunk.Position()));
    if (m_package->pos() < total) return;
    // The CRC is taken through the file's name, so bytes still in the buffer would be missed.
    m_package->flush();
    m_crc = CRC32Tool::GetFileCRC32(m_package->fileName());
    m_link.happened(format(u"has a package of {0} bytes with the CRC {1}", total, m_crc));
    m_link.tell<Model_cmd_resp_bt_b_receive_over>();
}

void Transfers::install(const REQ_cmd_req_bt_update_apk_end& end) {
    if (m_crc.isEmpty()) return;
    // The package stays, so a later request with the matching CRC can still install it.
    if (m_crc != end.Crc32) return m_link.tell<Model_cmd_resp_bt_update_apk_errorcrc32>(m_kind, m_crc);
    m_link.tell<Model_cmd_resp_bt_confirm_update_apk>();
    m_package.reset();
    m_crc.clear();
    // Newer than anything that the tablet may have.
    if (m_kind == VersionCtr::Application)
        m_link.options.app = u"9999.0"_s;
    else
        m_link.options.firmware = 65535;
    m_link.restart();
}

void Transfers::sendLog(const REQ_cmd_req_bt_need_giveme_log&) {
    constexpr qsizetype pieceSize = 60'000;
    m_link.tell<Model_cmd_resp_bt_send_b_log_state>(0);
    QByteArray sent = log;  // it grows meanwhile
    // A log of 150,000 bytes goes as 60,000, 60,000 and 30,000, each with the total size.
    for (qsizetype at = 0; at < sent.size(); at += pieceSize)
        m_link.write(writeLogPiece(m_link.options.mac, sent.size(), sent.mid(at, pieceSize)));
    m_link.tell<Model_cmd_resp_bt_send_b_log_state>(1);
}
