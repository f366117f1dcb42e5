/*
 * Turns requests into bytes and back, and sends them through netLink. Serialize writes protocol,
 * sub-protocol and version, then lets the subclass add its header before the body; readRequest
 * goes the same way in reverse. Each header calls that of its base first, so the operator follows
 * index and time.
 */
#include "net/request.h"

#include "core/gametool.h"
#include "core/logger.h"
#include "net/ask.h"
#include "net/netconfig.h"
#include "net/netlink.h"

quint16 Request::GetProtocol() const {
    const MessageType* type = messageType(recordType());
    if (!type) Logger::Log(u"can't get Protocol"_s);
    return type ? type->protocol : 0;
}

bool Request::IsCanLog() const {
    int protocol = GetProtocol();
    return protocol != 0 && protocol != cmd_usernewchecktemplate_req &&
           protocol != cmd_changechecktemplate_req;
}

QString Request::ToString() const {
    // Indexed by REQ_TYPE, so the order must be that of the enum.
    static const char* const types[] = {"REQ_NOME", "REQ_WIFI", "REQ_SERVER_TCP", "REQ_INNER_TCP"};
    return format(u"Request:{0},{1},{2}", types[GetReqType()], GetProtocol(), GetSubProtocol());
}

void Request::Send() { netLink.send(shared_from_this()); }

void Request::Serialize(DataStream& writer) const {
    writer.WriteInt16(GetProtocol());
    writer.WriteInt16(GetSubProtocol());
    writer.WriteInt16(NetConfig::VERSION_ID);
    writeHeader(writer);
    writeBody(writer);
}

void TcpRequest::Send() {
    // Noted before it leaves, so that the request is already on record when its answer comes.
    // shared_from_this needs a shared_ptr as owner, as NewRequest and readRequest provide.
    noteUnanswered(std::static_pointer_cast<TcpRequest>(shared_from_this()));
    Request::Send();
}

void TcpRequest::takeIndex() {
    TcpIndex = NetConfig::GetAutoIncrementTCPIndex();
    Logger::Log(format(u"mTcpIndex:{0}", TcpIndex));
}

void TcpRequest::writeHeader(DataStream& writer) const {
    // Taken anew at each writing: a request that is sent again keeps its index but not its time.
    quint32 time = GameTool::GetCurrentTimestamp();
    writer.WriteInt16(TcpIndex);
    writer.WriteInt32(time);
    Logger::Log(format(u"Serialize mTcpIndex:{0},timestamp:{1}", TcpIndex, time));
}

void TcpRequest::readHeader(DataStream& reader) {
    TcpIndex = reader.ReadInt16();
    reader.ReadInt32();
}

void TcpUserRequest::writeHeader(DataStream& writer) const {
    TcpRequest::writeHeader(writer);
    writer.WriteInt32(OperatorId);
}

void TcpUserRequest::readHeader(DataStream& reader) {
    TcpRequest::readHeader(reader);
    // Replaces the operator that the constructor took from UserId.
    OperatorId = reader.ReadInt32();
}

std::shared_ptr<Request> readRequest(const QByteArray& body) {
    DataStream reader(body);
    const MessageType* type = messageType(reader.ReadInt16());
    // Checked before the cast below, which relies on the record being a Request.
    if (!type || type->kind != MessageKind::Request) return nullptr;
    reader.ReadInt32();  // sub-protocol and version
    std::shared_ptr<Request> request(static_cast<Request*>(type->record()->make().release()));
    request->readHeader(reader);
    request->readBody(reader);
    return request;
}
