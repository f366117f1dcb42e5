#pragma once

#include "core/overlays/dialogs.h"

// Dialogs about one patient. They may stand over another one's work, so their title names him.

QString titleAbout(quint32 pid, const QString& words);
void tellAbout(quint32 pid, const QString& msg, CommonTools::Action act = CommonTools::justClose);
