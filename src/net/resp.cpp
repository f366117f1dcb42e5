/*
 * Finds the request that a reply belongs to, and writes replies in the layout that ProtoManager
 * reads from the clinic server.
 */
#include "net/resp.h"

#include "core/gametool.h"
#include "core/logger.h"
#include "net/netconfig.h"
#include "net/wire.h"

int Resp::GetMatchReqProtocol() const {
    if (type->answers == 0) Logger::Log_Red(u"can't get Match Req Protocol"_s);
    return type->answers;
}

// The header takes 14 bytes: four 16-bit values, the 32-bit time and the 16-bit code. The model
// follows.
QByteArray writeReply(int protocol, quint16 index, quint16 code, const Record& model) {
    DataStream writer;
    writer.WriteInt16(static_cast<quint16>(protocol));
    writer.WriteInt16(0);
    writer.WriteInt16(NetConfig::VERSION_ID);
    writer.WriteInt16(index);
    writer.WriteInt32(GameTool::GetCurrentTimestamp());
    writer.WriteInt16(code);
    writeRecord(writer, model);
    return writer.ToByteArray();
}
