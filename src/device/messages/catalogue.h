#pragma once

#include "net/messages/catalogue.h"

// The tables of the messages to and from the training devices.

#define FROM_DEVICE(name) REPLY(cmd_resp_bt_##name, Model_cmd_resp_bt_##name, 0)

// One table a subject.
std::span<const MessageType> deviceControlMessages();
std::span<const MessageType> devicePackageMessages();
std::span<const MessageType> deviceTrainingMessages();
std::span<const MessageType> deviceExaminationMessages();

// Makes them known, before the first one travels. Calling it again does no harm.
void addDeviceMessages();
