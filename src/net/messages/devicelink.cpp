/*
 * Writes and reads the parts of device messages that lie outside the plain field lists: the index
 * in the header, the bodies that a device would send, and the sender's MAC. Whether an index is
 * present depends on the device's version, and writers and readers must agree on that.
 */
#include "net/messages/devicelink.h"

#include <atomic>

#include "net/messages/catalogue.h"
#include "net/messages/deviceheader.h"
#include "net/netconfig.h"

void BluetoothRequest::takeIndex() {
    static std::atomic<quint32> taken = 0;
    // Counter 0 gives 1, 65534 gives 65535 and 65535 gives 1 again, so 0 stays free to mean that
    // there is no index.
    Index = static_cast<quint16>(taken++ % 65535 + 1);
}

void BluetoothRequest::writeHeader(DataStream& writer) const {
    // Looks the version up by MAC, so Mac must be set before the request is written.
    if (NetConfig::versionOf(Mac) > 1) writer.WriteInt16(Index);
}

void BluetoothRequest::readHeader(DataStream& reader) {
    // Without an index, the length of the MAC stands here. It begins with 0, which no index is.
    Index = reader.ReadInt16();
    // Goes back over the two bytes, so that the MAC is read with its whole length.
    if (Index == 0) reader.Seek(-2, DataStream::Current);
}

bool IsNeedResend(int protocol) {
    switch (protocol) {
        case cmd_req_bt_sure:
        case cmd_req_bt_connect:
        case cmd_req_bt_heart:
        case cmd_req_bt_login:
        case cmd_req_bt_is_need_update:
        case cmd_req_bt_update_apk_begin:
        case cmd_req_bt_update_apking:
        case cmd_req_bt_update_apk_end:
        case cmd_req_bt_update:
        case cmd_req_bt_need_giveme_log: return false;
        // A new message counts as an order unless it is listed above.
        default: return true;
    }
}

QByteArray writeDeviceMessage(int protocol, quint16 version, quint16 index, const BluetoothIModelCmd& model) {
    DataStream writer;
    writer.WriteInt16(static_cast<quint16>(protocol));
    // Stands where DeviceHeader reads subProtocol.
    writer.WriteInt16(0);
    writer.WriteInt16(version);
    if (version > 1) writer.WriteInt16(index);
    model.writeData(writer);
    return writer.ToByteArray();
}

QByteArray writeDeviceHello(const QString& mac) {
    DataStream writer;
    writer.WriteInt16(cmd_resp_bt_connect);
    // No length goes before the MAC; it fills the rest of the body.
    writer.WriteBytes(mac.toUtf8());
    return writer.ToByteArray();
}

QByteArray writePackageRequest(const QString& mac, qint32 package) {
    DataStream writer;
    writer.WriteInt16(cmd_resp_bt_update);
    // Switched after the protocol number, so only what follows is little-endian.
    writer.SetBigEndian(false);
    writer.WriteSInt32(package);
    writer.WriteBytes(mac.toUtf8());
    return writer.ToByteArray();
}

QByteArray writeLogPiece(const QString& mac, qint64 total, QByteArrayView piece) {
    QByteArray sender = mac.toUtf8();
    DataStream writer;
    writer.WriteInt16(cmd_resp_bt_send_b_log);
    writer.SetBigEndian(false);
    writer.WriteSInt32(0);
    writer.WriteSInt32(static_cast<qint32>(sender.size()));
    writer.WriteBytes(sender);
    writer.WriteSInt64(total);
    writer.WriteBytes(piece);
    return writer.ToByteArray();
}

QString senderOf(const QByteArray& body) {
    DataStream reader(body);
    // Made only to move the reader: the MAC begins at byte 6 for version 1 and at byte 8 from
    // version 2 on.
    [[maybe_unused]] DeviceHeader header(reader);
    return reader.ReadString32();
}

std::span<const MessageType> deviceLinkMessages() {
    static const MessageType types[] = {
        REQUEST(cmd_req_bt_sure),
        REPLY(cmd_resp_bt_sure, Model_cmd_resp_bt_sure, 0),
    };
    return types;
}
