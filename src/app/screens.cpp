#include "app/screens.h"

#include "core/tippanel.h"

static const Screen* const screens[] = {
    &TipPanelScreen,
};

const std::span<const Screen* const> allScreens = screens;
