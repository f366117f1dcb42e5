#pragma once

#include "net/request.h"

// What all messages to and from the training devices share, and how they are acknowledged.

// A message to a device. Devices of version 2 and later get its index, those of version 3 and later
// acknowledge it.
struct BluetoothRequest : Request {
    FIELDS(BluetoothRequest, Request, (Unsent<Int16>, Index), (String32, Mac))

    REQ_TYPE GetReqType() const override { return REQ_WIFI; }
    void takeIndex() override;  // from any thread; 1 to 65535, then 1 again
    void writeHeader(DataStream& writer) const override;
    void readHeader(DataStream& reader) override;

    double firstSent = -1;      // frame time; below 0: not sent yet
    double lastReachable = -1;  // frame time at which its device was connected
    bool isForNow = false;      // about what the patient sees: not repeated to a device that was away
};

template <class T, class... Values>
std::shared_ptr<T> NewDeviceRequest(const QString& mac, Values&&... values) {
    auto request = NewRequest<T>(std::forward<Values>(values)...);
    request->Mac = mac;
    return request;
}

// Is it an order? Devices don't acknowledge what has an answer of its own or belongs to a package's transfer.
bool IsNeedResend(int protocol);

// What a message from a device carries first.
struct BluetoothIModelCmd : Record {
    FIELDS(BluetoothIModelCmd, Record, (String32, Mac))

    // The body is the fields in their order; a message with more to it says so here.
    virtual void GetData(DataStream& reader) { readRecord(reader, *this); }
    virtual void writeData(DataStream& writer) const { writeRecord(writer, *this); }
};

RECORD(REQ_cmd_req_bt_sure, BluetoothRequest, (Int16, respIndex));
RECORD(Model_cmd_resp_bt_sure, BluetoothIModelCmd, (Int16, respIndex));

// For the other side of the link: a message from a device of this version, and the three that have a layout
// of their own. All are bodies without CR LF, and those three travel without it too (bareFrameOf).
QByteArray writeDeviceMessage(int protocol, quint16 version, quint16 index, const BluetoothIModelCmd& model);
QByteArray writeDeviceHello(const QString& mac);
QByteArray writePackageRequest(const QString& mac, qint32 package);
QByteArray writeLogPiece(const QString& mac, qint64 total, QByteArrayView piece);

// The MAC of the device that such a body names as its sender. Throws EndOfData when it is too short.
QString senderOf(const QByteArray& body);
