#pragma once

#include "net/message.h"

// The rows of the message tables. Classes are named like the constant of their protocol, with few exceptions.
#define REQUEST(name) REQUEST_AS(name, REQ_##name)
#define REQUEST_AS(protocol, Class) \
    { protocol, MessageKind::Request, #Class, &Class::staticType }
#define REPLY(name, Model, request) \
    { name, MessageKind::Reply, "RESP_" #name, &Model::staticType, request }
#define PAGE(name, Item, request, final) \
    { name, MessageKind::Page, "RESP_" #name, &ListPage<Item>::staticType, request, final }
#define FINAL(name, Model, ...) \
    { name, MessageKind::Final, "RESP_" #name, &Model::staticType, __VA_ARGS__ }

using NoModel = Record;  // a header and nothing else

// The messages of the clinic server, one table a subject.
std::span<const MessageType> accountMessages();
std::span<const MessageType> patientMessages();
std::span<const MessageType> planMessages();
std::span<const MessageType> trainingMessages();
std::span<const MessageType> examinationMessages();
std::span<const MessageType> trendMessages();
std::span<const MessageType> checkTemplateMessages();

// The acknowledgements of the device link. The device library adds the other messages of the devices.
std::span<const MessageType> deviceLinkMessages();
