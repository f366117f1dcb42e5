#include "app/screens.h"

#include "core/loadingpanel.h"
#include "core/netwarnpanel.h"
#include "core/pageset.h"
#include "core/tippanel.h"

static const Screen* const screens[] = {
    &LoadingScreen, &NoNetTipScreen, &TipPanelScreen, &NetWarnScreen, &PageSetScreen,
};

const std::span<const Screen* const> allScreens = screens;
