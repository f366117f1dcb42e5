#pragma once

#include "core/events.h"
#include "core/ui/screen.h"
#include "platform/intent.h"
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

// Looks for him, and opens one of the two screens.
Routine searchPatient(QString phone, QString name);

// What comes of a press that the server has answered, and the commands that follow once it is read.
struct Told {
    QString text;
    QList<QLatin1StringView> closes = {};  // the screens that it was pressed in
    QList<QLatin1StringView> refreshes = {};
    QString title = u"提示"_s;
};

// When the operator has gone on meanwhile, the text names the patient, and nothing closes.
Routine tell(Told told, Intent press, QString patient);
