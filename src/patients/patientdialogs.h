#pragma once

#include <optional>

#include "core/overlays/dialogs.h"
#include "net/resp.h"
#include "platform/intent.h"
#include "platform/routine.h"

// Dialogs about one patient. They may open over the work with another patient, so their title names the one
// they are about.

QString titleNaming(const QString& name, const QString& words);
QString titleAbout(quint32 pid, const QString& words);
void tellAbout(quint32 pid, const QString& msg, CommonTools::Action act = CommonTools::justClose);

// The text that tells the outcome of a press, and the commands that are sent when its dialog has gone.
struct Told {
    QString text;
    QList<QLatin1StringView> closes = {};  // the screens in which the operator pressed
    QList<QLatin1StringView> refreshes = {};
    QString title = u"提示"_s;
};

// When the operator has gone on since the press, the title names the patient, and no screen closes. Likewise
// without a press: the request is an older one, perhaps from before a restart of the tablet.
Routine tell(Told told, std::optional<Intent> press, QString patient);

// Tells that the server has refused the press, unless the status code says so itself or asks for a login.
Routine tellRefusal(Resp reply, Intent press, QString patient);
