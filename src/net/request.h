#pragma once

#include <memory>

#include "net/message.h"
#include "net/wire.h"

// A message that leaves the tablet:
//
//     SendRequest<REQ_cmd_peopleinfo_req>(peopleid);
//
//     auto request = NewRequest<REQ_cmd_peoplecheckmsgup_req>(peopleid, checktype, checkindex, mac);
//     request->SetCheckResult(result);
//     request->Send();
//
// Both take the next message index. A request that is made in another way (read from the wire or from a
// cache) has the index that it had.
struct Request : Record, std::enable_shared_from_this<Request> {
    enum REQ_TYPE { REQ_NOME, REQ_WIFI, REQ_SERVER_TCP, REQ_INNER_TCP };

    virtual REQ_TYPE GetReqType() const { return REQ_NOME; }
    virtual quint16 GetSubProtocol() const { return 0; }
    quint16 GetProtocol() const;
    bool IsCanLog() const;  // the long template lists stay out of the log
    QString ToString() const;

    virtual void Send();
    void Serialize(DataStream& writer) const;

    virtual void takeIndex() {}
    // The header is what follows protocol, sub-protocol and version.
    virtual void writeHeader(DataStream& writer) const = 0;
    virtual void readHeader(DataStream& reader) = 0;
    // The body is the fields in their order; a request with more to it says so here.
    virtual void writeBody(DataStream& writer) const { writeRecord(writer, *this); }
    virtual void readBody(DataStream& reader) { readRecord(reader, *this); }
};

struct TcpRequest : Request {
    // For Sign see NetConfig::SEND_TO_SERVER_SIGN.
    FIELDS(TcpRequest, Request, (Unsent<Int16>, TcpIndex, Sign))

    REQ_TYPE GetReqType() const override { return REQ_SERVER_TCP; }
    void SetSign(quint16 cacheTcpIndex, quint16 sign) { set(cacheTcpIndex, sign); }

    void Send() override;
    void takeIndex() override;
    void writeHeader(DataStream& writer) const override;
    void readHeader(DataStream& reader) override;
};

// A request of the operator who was logged in when it was made, also when it is sent again later.
struct TcpUserRequest : TcpRequest {
    FIELDS(TcpUserRequest, TcpRequest, (Unsent<Int32>, OperatorId))
    TcpUserRequest() { OperatorId = UserId; }

    inline static quint32 UserId = 0;
    static void SetUserId(quint32 userId) { UserId = userId; }

    void writeHeader(DataStream& writer) const override;
    void readHeader(DataStream& reader) override;
};

// The values go to the constructor that takes them, else to all fields in their order.
template <class T, class... Values>
std::shared_ptr<T> NewRequest(Values&&... values) {
    std::shared_ptr<T> request;
    if constexpr (std::is_constructible_v<T, Values...>) {
        request = std::make_shared<T>(std::forward<Values>(values)...);
    } else {
        request = std::make_shared<T>();
        request->set(std::forward<Values>(values)...);
    }
    request->takeIndex();
    return request;
}

template <class T, class... Values>
void SendRequest(Values&&... values) {
    NewRequest<T>(std::forward<Values>(values)...)->Send();
}

// For the other side of the link: the request that a body holds. Nothing when there is no such request;
// throws EndOfData when the body is too short.
std::shared_ptr<Request> readRequest(const QByteArray& body);
