#pragma once

#include <optional>

#include "core/ui/screen.h"
#include "patients/checkarg.h"
#include "setup/checks/checkitem.h"

// The dialog for the settings of one check.

struct CheckSettingParam {
    CheckItem item;
    std::optional<CheckArg> OurPeopleCheckArg;
    bool IsSelectACA = false;  // in the same examination
};

extern const Screen CheckSettingScreen;
