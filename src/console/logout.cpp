#include "console/logout.h"

#include "core/overlays/dialogs.h"
#include "net/link/statuscodes.h"

void askToLogOut() { CommonTools::ask(u"是否确认退出？"_s, LogInAgain); }
