/*
 * Gives the report code the operator's print choices and builds the dialog that edits them. Both
 * rest on the same static values of UserManager: ofOperator turns them into flags and a bounded
 * font size, and the dialog sets its controls from that result when it is shown. Confirming passes
 * the controls' state back to UserManager, sends the values held there in a request and closes the
 * dialog. The close button leaves without storing anything.
 */
#include "reports/html/printsettings.h"

#include "core/ui/panel.h"
#include "net/messages/account.h"
#include "patients/usermanager.h"

PrintSettings PrintSettings::ofOperator() {
    // The dialog depends on the clamp: a stored 0 gives 15 and a stored 30 gives 24, so the size
    // has an option there.
    return {.isLeftReference = UserManager::PrintRefValueLeft == 1,
            .isSuggest = UserManager::PrintShowSuggest == 1,
            .fontSize =
                static_cast<int>(std::clamp<quint32>(UserManager::PrintFontSize, smallestFont, largestFont))};
}

namespace {

class PrintSettingView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        QStringList sizes;
        for (int size = PrintSettings::smallestFont; size <= PrintSettings::largestFont; ++size)
            sizes += QString::number(size);
        m_fontSize.setOptions(sizes);
    }

    void OnShow() override {
        auto settings = PrintSettings::ofOperator();
        m_suggest.setOn(settings.isSuggest);
        (settings.isLeftReference ? m_left : m_right).setOn(true);
        // Size 18 is index 3, as the options start at 15; OnConfirm adds the 15 again.
        m_fontSize.setIndex(settings.fontSize - PrintSettings::smallestFont);
    }

    void OnConfirm() {
        // The request below reads its values from UserManager, so these changes come first.
        UserManager::ChangePrintShowSuggest(m_suggest.isOn());
        UserManager::ChangePrintRefValueLeft(m_left.isOn());
        UserManager::ChangePrintFontSize(PrintSettings::smallestFont + m_fontSize.index());
        SendRequest<REQ_cmd_userprintargchange_req>(
            UserManager::PrintShowSuggest, UserManager::PrintRefValueLeft, UserManager::PrintFontSize);
        Close();
    }

private:
    Child<Toggle> m_suggest{this, "ShowSuggestToggle"};
    Child<Toggle> m_left{this, "RefValueToggleGroup/LeftToggle"},
        m_right{this, "RefValueToggleGroup/RightToggle"};
    Child<Dropdown> m_fontSize{this, "FontSizeDropdown"};
};

}  // namespace

const Screen PrintSettingScreen = {
    .logic = E_LogicName::PrintSettingLogic,
    .panel = UI_PANEL_NAME::PANEL_PRINT_SETTING_VIEW,
    .prefab = "UI/UserManager/PrintSetting/PrintSettingPanel"_L1,
    .type = EPanelType::Tips,
    .level = PanelLevel::Frist,
    .open = PanelEvents::PANEL_PRINT_SETTING_VIEW_OPEN,
    .close = PanelEvents::PANEL_PRINT_SETTING_VIEW_CLOSE,
    .closeDestroys = true,
    .buttons = {press("ConfirmButton", &PrintSettingView::OnConfirm),
                press("CloseButton", &BasePanel::Close)},
    .newView = newView<PrintSettingView>,
};
