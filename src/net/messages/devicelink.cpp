#include "net/messages/devicelink.h"

#include <atomic>

#include "net/messages/catalogue.h"
#include "net/netconfig.h"

void BluetoothRequest::takeIndex() {
    static std::atomic<quint32> taken = 0;
    Index = static_cast<quint16>(taken++ % 65535 + 1);
}

void BluetoothRequest::writeHeader(DataStream& writer) const {
    if (NetConfig::versionOf(Mac) > 1) writer.WriteInt16(Index);
}

void BluetoothRequest::readHeader(DataStream& reader) {
    // An index is never 0, and the length of a MAC begins with 0.
    Index = reader.ReadInt16();
    if (Index == 0) reader.Seek(-2, DataStream::Current);
}

QByteArray writeDeviceMessage(int protocol, quint16 version, quint16 index, const BluetoothIModelCmd& model) {
    DataStream writer;
    writer.WriteInt16(static_cast<quint16>(protocol));
    writer.WriteInt16(0);
    writer.WriteInt16(version);
    if (version > 1) writer.WriteInt16(index);
    model.writeData(writer);
    return writer.ToByteArray();
}

QString senderOf(const QByteArray& body) {
    DataStream reader(body);
    reader.ReadInt32();                              // protocol and sub-protocol
    if (reader.ReadInt16() > 1) reader.ReadInt16();  // version and index
    return reader.ReadString32();
}

std::span<const MessageType> deviceLinkMessages() {
    static const MessageType types[] = {
        REQUEST(cmd_req_bt_sure),
        REPLY(cmd_resp_bt_sure, Model_cmd_resp_bt_sure, 0),
    };
    return types;
}
