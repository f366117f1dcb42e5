#pragma once

#include "core/ui/screen.h"

// The operator's own page, and the screens behind it.

extern const Screen PersonMianScreen;
extern const Screen HospitalMianScreen;  // in its place for an account that isn't a hospital's
extern const Screen CopyRightScreen;
extern const Screen InputControlScreen;

// Name, avatar and password
extern const Screen PChangeDataScreen;
extern const Screen PChangeHeadScreen;
extern const Screen PChangePasswordScreen;

// The phone number, step by step
extern const Screen PChangePhoneScreen;
extern const Screen PChangeNewPhoneScreen;
extern const Screen PSuccsePhoneScreen;

// No button leads to these. The last one is a part, shown with a DeviceData.
extern const Screen HospitalCgDataScreen;
extern const Screen PRechargeRecordScreen;
extern const Screen PRechargeRecordCellScreen;

// The avatars, by the face id that the server keeps.
struct PChangeHeadParame {
    static constexpr int count = 10;
    static QString GetHeadIcon(int index);  // empty: there is no such avatar
};
