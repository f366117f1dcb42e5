#pragma once

#include <QByteArray>
#include <QtEndian>
#include <memory>

#include "net/error.h"
#include "net/message.h"

// A decoded message of the clinic server or of a device. Handlers may keep its model.
struct Resp {
    const MessageType* type = nullptr;
    quint16 subProtocol = 0;
    quint16 version = 0;
    quint16 Index = 0;      // of the request it answers; a device message has an index of its own
    quint32 Timestamp = 0;  // this and the code: clinic server only
    quint16 Code = 0;
    std::shared_ptr<const Record> model;

    int GetProtocol() const { return type->protocol; }
    int GetMatchReqProtocol() const;
    bool is(int protocol) const { return type && type->protocol == protocol; }
    static constexpr bool isDeviceProtocol(int protocol) { return protocol >= 15000 && protocol <= 19999; }
    static bool isFromDevice(const QByteArray& body) {
        return body.size() > 1 && isDeviceProtocol(qFromBigEndian<quint16>(body.constData()));
    }
    bool isFromDevice() const { return isDeviceProtocol(GetProtocol()); }
    bool isLocal() const { return Code & Error::AnsweredHere; }
    bool isAccepted() const { return Code == 0 || Code == Error::AnsweredHere; }
    // The tablet acts on this status code by itself, so the operator needs no other message.
    bool speaksForItself() const {
        return Code & (Error::ShowDialog | Error::SendAgain | Error::LogIn | Error::Quit);
    }

    // The model, or nullptr when it is of another type.
    template <class T>
    const T* as() const {
        return dynamic_cast<const T*>(model.get());
    }
};

// The other direction, for whoever answers in the clinic server's place: a body without CR LF.
QByteArray writeReply(int protocol, quint16 index, quint16 code, const Record& model = EmptyModel());
