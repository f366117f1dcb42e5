#pragma once

#include "patients/subcheckenum.h"

// One check in the choice of an examination.
struct CheckItem {
    quint32 Id = SubCheckEnum::None;
    bool IsSelect = false;
    quint32 Sort = 0;  // its place, from 0

    QString Title() const { return SubCheckEnum::CHECK_TYPE_NAME.value(Id); }
    QString Icon() const { return SubCheckEnum::CHECK_TYPE_ICON.value(Id); }
    bool IsNeedSetting() const;  // checksetting.cpp has a form for it
};
