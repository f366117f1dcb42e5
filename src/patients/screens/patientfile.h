#pragma once

#include "core/events.h"
#include "core/ui/screen.h"
#include "platform/routine.h"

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

// Looks for a patient of another clinic, and opens UserSearchingScreen or UserNoSearchingScreen.
Routine searchPatient(QString phone, QString name);
