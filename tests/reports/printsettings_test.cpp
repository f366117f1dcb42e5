/*
 * Works the print settings screen by its controls and reads the command it sends and the settings
 * kept afterwards. Changes count once ConfirmButton is pressed; closing drops them, so the next
 * opening shows the old values.
 */
#include "reports/html/printsettings.h"

#include "patients/usermanager.h"
#include "support/screentest.h"

namespace {

struct PrintSettingsTest : ScreenTest {
    PrintSettingsTest() : ScreenTest({&PrintSettingScreen}) {}

    static SceneObject open() {
        sendCommand(PrintSettingScreen.open);
        return viewOf(PrintSettingScreen);
    }
    static void changeAll(const SceneObject& view) {
        press("ShowSuggestToggle", view);
        press("RefValueToggleGroup/RightToggle", view);
        // Index 5 is size 20, as the list starts at 15.
        at<Dropdown>("FontSizeDropdown", view).setIndex(5);
    }
};

TEST_F(PrintSettingsTest, ChangeOnlyWhenConfirmed) {
    changeAll(open());
    press("CloseButton", viewOf(PrintSettingScreen));
    EXPECT_EQ(sent(), "");
    SceneObject view = open();
    savePicture(u"reports/settings"_s);
    press("ConfirmButton", view);
    EXPECT_EQ(sent(), "10591 1 1 15");

    changeAll(open());
    press("ConfirmButton", view);
    EXPECT_EQ(sent(), "10591 0 0 20");
    EXPECT_FALSE(viewOf(PrintSettingScreen));
    auto now = PrintSettings::ofOperator();
    EXPECT_EQ(std::tuple(now.isSuggest, now.isLeftReference, now.fontSize), std::tuple(false, false, 20));
    EXPECT_EQ(complaints(), "");
}

TEST_F(PrintSettingsTest, AFontSizeOutsideTheListIsTheNearest) {
    // 4'000'000'000 fits an unsigned number but not an int: read as one, it would be negative and
    // end up at 15 instead of 24.
    for (auto [stored, shown] : {std::pair{0u, "15"}, {24u, "24"}, {4'000'000'000u, "24"}}) {
        UserManager::ChangePrintFontSize(stored);
        EXPECT_EQ(textAt("FontSizeDropdown/Text", open()), shown);
    }
}

}  // namespace
