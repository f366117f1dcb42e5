#pragma once

#include "net/messages/catalogue.h"

#define FROM_DEVICE(name) REPLY(cmd_resp_bt_##name, Model_cmd_resp_bt_##name, 0)

// The messages of the training devices, one table a subject.
std::span<const MessageType> deviceControlMessages();
std::span<const MessageType> devicePackageMessages();
std::span<const MessageType> deviceTrainingMessages();
std::span<const MessageType> deviceExaminationMessages();

// Makes them known, before the first one travels. Calling it again does no harm.
void addDeviceMessages();
