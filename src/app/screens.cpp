#include "app/screens.h"

#include "console/controlcommon.h"
#include "console/login.h"
#include "core/loadingpanel.h"
#include "core/netwarnpanel.h"
#include "core/pageset.h"
#include "core/tippanel.h"
#include "patients/screens/usermain.h"

static const Screen* const screens[] = {
    &LoadingScreen, &NoNetTipScreen, &TipPanelScreen,      &NetWarnScreen,
    &PageSetScreen, &LoginScreen,    &ControlCommonScreen, &UserMainScreen,
};

const std::span<const Screen* const> allScreens = screens;
