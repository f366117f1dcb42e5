#pragma once

#include <optional>

#include "core/ui/screen.h"
#include "setup/checks/checkitem.h"

struct CheckSettingParam {
    CheckItem item;
    std::optional<CheckArg> OurPeopleCheckArg;
    bool IsSelectACA = false;  // in the same examination
};

// The details of one check for one patient.
extern const Screen CheckSettingScreen;
