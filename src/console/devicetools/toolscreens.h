#pragma once

#include "core/ui/screen.h"

// The screens of the device tools.

// The third tab: this tablet, and every device that it knows.
extern const Screen ToolMainScreen;
extern const Screen ToolChangeNameScreen;  // opens with a DeviceSelfNameData, or without for the tablet

// No button leads to these: the devices find the tablet by themselves.
extern const Screen ToolBtConnectScreen;  // lists the QList<DeviceData> that it opens with, if any
extern const Screen TooleBtCellScreen;
extern const Screen ToolIPConnectScreen;
extern const Screen ToolDeleteScreen;
