#pragma once

// The settings of a running check, in the live view's popup.

class DevicePanel;
struct Model_cmd_peoplecheckargup_suc;

// The server has stored new arguments of an examination. The view's device gets them, if they are those of
// its patient and of the examination that it runs.
void relayCheckArguments(const DevicePanel& view, const Model_cmd_peoplecheckargup_suc& reply);
