#pragma once

#include <optional>

#include "core/overlays/dialogs.h"
#include "net/resp.h"
#include "platform/intent.h"
#include "platform/routine.h"

// Dialogs about one patient. They may stand over another one's work, so their title names him.

QString titleNaming(const QString& name, const QString& words);
QString titleAbout(quint32 pid, const QString& words);
void tellAbout(quint32 pid, const QString& msg, CommonTools::Action act = CommonTools::justClose);

// What comes of a press that the server has answered, and the commands that follow once it is read.
struct Told {
    QString text;
    QList<QLatin1StringView> closes = {};  // the screens that it was pressed in
    QList<QLatin1StringView> refreshes = {};
    QString title = u"提示"_s;
};

// When the operator has gone on meanwhile, the title names the patient, and nothing closes. Without a press
// it is of an earlier run.
Routine tell(Told told, std::optional<Intent> press, QString patient);

// That the server has refused the press, where the status code doesn't say so itself or ask for a login.
Routine tellRefusal(Resp reply, Intent press, QString patient);
