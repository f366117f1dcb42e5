/*
 * Opens the live views with the two setting screens they need and the check views declared, and
 * adds helpers that answer a dialog or read a part's horizontal place.
 */
#pragma once

#include "patients/gametypes.h"
#include "support/liveviews.h"
#include "views/checks/checkviews.h"
#include "views/devicesettings.h"

// The fixture of the tests of the examinations' live views.

struct CheckViewTest : LiveViewTest, GAME_TYPE_ENUM {
    CheckViewTest() : LiveViewTest({&PupillarydisJawdisSettingScreen, &SoundSettingScreen}) {
        declareCheckViews();
    }

    static void sayYes() { pressInDialog("group/SureButton"); }
    static void sayNo() { pressInDialog("group/CancelButton"); }
    static double xOf(const char* path) { return at(path).position().x(); }
};
