#pragma once

#include <span>
#include <vector>

#include "core/records/record.h"
#include "net/netprotocols.h"

// The table of all messages: a record and its numbers in one row.

enum class MessageKind : quint8 {
    Request,
    Reply,
    Page,  // a part of a list; the message that completes the list has the items of all pages
    Final,
};

// The table works in both directions: the tablet writes requests and reads replies, the clinic server reads
// requests and writes replies.
//
// To add a message: its number in netprotocols.h, its record in a header of messages/, its row in the .cpp
// there. Those of the training devices stand in device/messages/.
//
// Fields travel without their names, so both sides must know the same ones: a message without a field that
// its reader expects is dropped, and a further field in the items of a list shifts all that follows. Whoever
// adds one updates the server, the tablets and the devices together.
struct MessageType {
    quint16 protocol;
    MessageKind kind;
    const char* name;               // its class, as the log has it
    const RecordType* (*record)();  // the request itself, or what a reply carries; none: nothing but a header
    quint16 answers = 0;            // the request that a reply names
    quint16 completeProtocol = 0;   // of a page, or a list before the one asked for: what must follow
};

// What most replies carry that only say that something is done.
RECORD(EmptyModel, Record);

// What a page carries.
template <class Item>
struct ListPage : Record {
    FIELDS(ListPage, Record, (QList<Item>, itemList))
};

const MessageType* messageType(int protocol);  // nullptr: no such message
const MessageType* messageType(const RecordType& request);
const std::vector<const MessageType*>& messageTypes();

// Adds the messages of another library. To be called before the first of them travels.
void addMessageTypes(std::span<const MessageType> types);
