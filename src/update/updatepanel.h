#pragma once

#include <functional>

#include "core/ui/screen.h"

// The dialog that offers an update and shows its progress.

// What the update dialog offers. Sent with PANEL_UPDATE_OPEN; with PANEL_UPDATE_MSG only the two texts count.
struct UpdatePanelParam {
    QString Title;    // with colour marks
    QString Content;  // release notes
    bool IsFoce = false;
    std::function<void()> OnSure = {};  // without it, the dialog only shows how the download gets on
};

extern const Screen UpdatePanelScreen;
