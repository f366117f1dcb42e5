#pragma once

#include "net/messages/examinations.h"
#include "patients/subcheckenum.h"

// One check in the choice of an examination.
struct CheckItem {
    quint32 Id = SubCheckEnum::None;
    bool IsSelect = false;
    quint32 Sort = 0;  // its place, from 0

    QString Title() const { return SubCheckEnum::CHECK_TYPE_NAME.value(Id); }
    QString Icon() const { return SubCheckEnum::CHECK_TYPE_ICON.value(Id); }
    bool IsNeedSetting() const { return Id >= 1 && Id <= 13 && (0x1EBB >> (Id - 1) & 1); }
};

// A patient's settings of one check. What its fields mean depends on the check.
using CheckArg = Model_cmd_peoplecheckarg_sucItem;

inline void uploadCheckArg(const CheckArg& a) {
    SendRequest<REQ_cmd_peoplecheckarg_up>(a.Peopleid, a.checktype, a.arg, a.leftpicsize, a.rightpicsize,
                                           a.bothpicsize, a.checktime, a.isload);
}
