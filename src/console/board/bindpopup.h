#pragma once

#include "core/ui/screen.h"

// The popup in which the operator finds a patient for a device.

struct BindViewParam {
    Handler<bool(quint32 pid)> CallBack;  // binds the patient; false: it didn't, and the popup stays
};

// Opened without a BindViewParam it lists patients, but hands none over.
extern const Screen BindScreen;
