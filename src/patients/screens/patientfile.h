#pragma once

#include "core/commontools.h"

// The screens of a patient's file.
extern const Screen UserAddParameScreen;                         // the form
extern const Screen UserSearchingScreen, UserNoSearchingScreen;  // a patient of another clinic: found or not
extern const Screen RechargeNumScreen, RechargeRecordScreen;     // a top-up, and all of them
extern const Screen RecordeScreen;                               // the tabs of the records

// What the search has found.
struct UserSearchViewMod {
    quint32 pid;
    quint32 codeId;  // of the code that has gone to the phone
    QString phone;
    QString name;
};

// The dialog of these screens.
inline void tell(const QString& text, CommonTools::Action then = CommonTools::justClose) {
    CommonTools::OneBtnTip(u"提示"_s, text, u"确认"_s, std::move(then));
}
