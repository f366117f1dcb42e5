/*
 * Checks on the bare layouts of the short forms that the Return key in the last field presses the
 * form's button, and does so once.
 */
#include "support/screentest.h"

namespace {

TEST(ShortForms, AreCarriedOutByEnterInTheirLastLine) {
    Scene::open(u"test"_s);
    // Each row names a layout below UI/, the field that takes the key and the button expected to
    // react. Both paths start at the layout's root, so a renamed object has to be changed here
    // too.
    const std::tuple<const char*, const char*, const char*> forms[] = {
        {"Login/AccountPanel", "PasswordInput", "LoginBt"},
        {"Login/RegisterPanel", "RegisterGO/CodeInput", "RegisterGO/RegisterBt"},
        {"Login/PasswordPanel", "PasswordGo/CodeInput", "PasswordGo/LastBt"},
        {"Login/AgainPasswordPanel", "AgainPasswordGO/ConfirmPasswordInput", "AgainPasswordGO/ConfirmBt"},
        {"PresonUI/PChangeDataPanel", "PChangeDataGo/UserNameInput", "PChangeDataGo/ConfirmBt"},
        {"PresonUI/PChangePasswordPanel", "PChangePasswordGo/ConfirmPasswordInput",
         "PChangePasswordGo/ConfirmBt"},
        {"PresonUI/PChangePhonePanel", "PChangePhoneGo/CodeInput", "PChangePhoneGo/LastBt"},
        {"PresonUI/PChangeNewPhonePanel", "PChangePhoneGo/CodeInput", "PChangePhoneGo/ConfirmBt"},
        {"ToolUI/ChangeNamePanel", "NameInput", "Bg/ConfirmBt"},
        {"UserManager/RechargeNumPanel", "Bg/AddNumInput", "Bg/ConfrimBt"},
        {"UserManager/SearchingPanel", "Bg/InputField", "Bg/ConfirmBt"},
        {"UserManager/PrinterConnectPanel", "6_InputField", "ConnectButton"},
        {"UserManager/CheckChoise/CheckChoisePanel", "AddModelView/bg/Input", "AddModelView/SureBtn"},
    };
    for (const auto& [name, field, button] : forms) {
        const SceneObject screen = Scene::instantiate(u"UI/"_s + QLatin1StringView(name));
        screen.setParent(Scene::find(u"Canvas"_s));
        screen.find(u"msk"_s).setActive(false);
        // The last form has its field and button inside this view, which must be active before the
        // field can take the focus.
        screen.find(u"AddModelView"_s).setActive(true);
        int presses = 0;
        screen.find<Button>(QLatin1StringView(button)).onClick([&] { ++presses; });
        screen.find(QLatin1StringView(field)).takeFocus();
        // Return is struck twice but may count once, so that an impatient second strike does not
        // carry out the form again.
        for (int times = 0; times < 2; ++times) QTest::keyClick(Scene::window(), Qt::Key_Return);
        EXPECT_EQ(presses, 1) << name;
        // Removes the form before the next one takes the focus in the same window.
        screen.destroy();
    }
}

}  // namespace
