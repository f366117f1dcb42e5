#pragma once

#include "core/events.h"
#include "core/overlays/dialogs.h"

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

// The commands follow also when another dialog takes its place, as the end of a training may.
inline void tellSuccess(const QString& text, const QList<QLatin1StringView>& commands) {
    auto follow = [commands] {
        for (QLatin1StringView command : commands) sendCommand(command);
    };
    auto dialog = TipPanelParam::Get();
    dialog->Init(u"提示"_s, text, u"确认"_s, follow).OnLeave = follow;
    sendCommand(PanelEvents::PANEL_TIP_OPEN, dialog);
}
