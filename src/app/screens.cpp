#include "app/screens.h"

#include "console/controlcommon.h"
#include "console/login.h"
#include "core/loadingpanel.h"
#include "core/netwarnpanel.h"
#include "core/pageset.h"
#include "core/tippanel.h"
#include "patients/screens/usermain.h"
#include "update/updatepanel.h"

static const Screen* const screens[] = {
    &LoadingScreen, &NoNetTipScreen,      &TipPanelScreen, &NetWarnScreen, &PageSetScreen,
    &LoginScreen,   &ControlCommonScreen, &UserMainScreen, &UpdateScreen,
};

const std::span<const Screen* const> allScreens = screens;
