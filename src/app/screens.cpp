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
    // Overlays and parts
    &LoadingScreen,
    &NoNetTipScreen,
    &TipPanelScreen,
    &NetWarnScreen,
    &PageSetScreen,

    // Console
    &LoginScreen,
    &ControlCommonScreen,

    // Patients
    &UserMainScreen,

    // Choice of examinations

    // Training plans

    // Live views and their popups

    // Updates
    &UpdateScreen,
};

const std::span<const Screen* const> allScreens = screens;
