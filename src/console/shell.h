#pragma once

#include <optional>

#include "core/ui/screen.h"
#include "patients/playerunit.h"

// The frame of the operator's screens, and what it and its tabs are opened with.

// The tabs of the main shell.
enum class CONTROL_ENUM { UserManager = 0, ControlUI = 1, ToolManager = 2, PersonManager = 3 };

// What the control board is opened with: the patient to bind to a device, if any.
struct ControlBaseParame {
    PlayerUnit* Param = nullptr;
};

// Opens the shell, or changes its tab.
struct ControlCommonParame {
    CONTROL_ENUM main = CONTROL_ENUM::UserManager;
    std::optional<ControlBaseParame> Param = {};  // handed to the tab
};

// The frame in which the operator works: a title bar, and a tab for each of four screens. Those stand on a
// TabPage of the view kit.
extern const Screen ControlCommonScreen;
