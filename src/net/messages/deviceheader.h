#pragma once

#include "net/datastream.h"

// What stands before the fields of a device's message, for code that needs it without the table of messages.
// Throws EndOfData when the body is too short.
struct DeviceHeader {
    explicit DeviceHeader(DataStream& reader)
        : protocol(reader.ReadInt16()),
          subProtocol(reader.ReadInt16()),
          version(reader.ReadInt16()),
          index(version > 1 ? reader.ReadInt16() : 0) {}

    quint16 protocol, subProtocol, version, index;
};
