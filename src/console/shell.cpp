/*
 * Draws the title bar and the tab buttons, and exchanges the screen that stands between them.
 * Opening the shell, a page change event and a press on a tab all end in OpenMainUI, which closes
 * the previous screen by the command kept in mianEvent, repaints the tabs and opens the next one.
 * The screens are reached by commands alone, so the shell holds no pointer to them.
 */
#include "console/shell.h"

#include "console/logout.h"
#include "core/gamedata.h"
#include "core/ui/panel.h"
#include "core/ui/restool.h"
#include "patients/usermanager.h"

namespace {

// The pictures of a tab at rest and when selected, and the commands that open and close its
// screen.
struct Tab {
    QLatin1StringView normalPath;
    QLatin1StringView selectPath;
    QLatin1StringView open;
    QLatin1StringView close;
};

// Indexed by CONTROL_ENUM, so the order must match it; images and txs follow the same order.
constexpr Tab tabs[] = {
    {"UI/Sprites/yonghu_moren"_L1, "UI/Sprites/yonghu_xuanzhong"_L1, PanelEvents::PANEL_USERMAIN_OPEN,
     PanelEvents::PANEL_USERMAIN_CLOSE},
    {"UI/Sprites/kongzhi_moren"_L1, "UI/Sprites/kongzhi_xuanzhong"_L1, PanelEvents::PANEL_USERCONTROL_OPEN,
     PanelEvents::PANEL_USERCONTROL_CLOSE},
    {"UI/Sprites/yiqi_moren"_L1, "UI/Sprites/yiqi_xuanzhong"_L1, PanelEvents::PANEL_TOOLMAIN_OPEN,
     PanelEvents::PANEL_TOOLMAIN_CLOSE},
    {"UI/Sprites/gerenzhongxin_moren"_L1, "UI/Sprites/gerenzhongxin_zuanzhong"_L1,
     PanelEvents::PANEL_PERSONMIAN_OPEN, PanelEvents::PANEL_PERSONMIAN_CLOSE},
};

class ControlCommonView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        showOperator({});
        // Dereferenced without a test: the shell must be opened with a ControlCommonParame, as
        // .takes declares.
        OpenMainUI(*params<ControlCommonParame>());
    }

    void OnChangePage(const EventArguments& arguments) {
        auto* param = arguments.param.as<const ControlCommonParame>();
        // An event without a ControlCommonParame leaves the present tab as it is.
        if (!param) return;
        Logger::Log(format(u"OnChangePage ,mView:{0},param:{1}", screen.panel, param->main));
        OpenMainUI(*param);
    }

    void OnUserManagerBt() { OpenMainUI({CONTROL_ENUM::UserManager}); }
    // Passes a ControlBaseParame whose patient is null, so the board opens with nobody to bind.
    // The other tabs are opened without any parameter.
    void OnControlUIBt() { OpenMainUI({CONTROL_ENUM::ControlUI, ControlBaseParame()}); }
    void OnToolManagerBt() { OpenMainUI({CONTROL_ENUM::ToolManager}); }
    void OnPersonManagerBt() { OpenMainUI({CONTROL_ENUM::PersonManager}); }
    void OnExitBtn() { askToQuit(); }

    void showOperator(const EventArguments&) {
        // A clinic's name may mark a line break with two characters; the title has one line.
        QStringList names = {QString(UserManager::HospitalName).replace(u"\\n"_s, u" "_s),
                             UserManager::UserName};
        // Drops empty names, so that no separator stands alone. A clinic "A\nB", with the two
        // characters, and the user "Li" give "A B · Li"; without a clinic the title is "Li".
        names.removeAll(QString());
        mOperator.setText(names.join(u" · "_s));
    }

private:
    void OpenMainUI(const ControlCommonParame& param) {
        // Empty on the first call, when nothing is open yet. A press on the tab already shown
        // closes its screen and opens it again.
        if (!mianEvent.isEmpty()) sendCommand(mianEvent);
        OnShowUI(param.main);
        Logger::Log(format(u"OpenMainUI param.main:{0}", param.main));
        // A copy, because the commands may be replaced below while the table is constant.
        Tab tab = tabs[static_cast<int>(param.main)];
        // Accounts that aren't a hospital's get another page under the same tab. The close command
        // is exchanged along with the open one, or the next change of tab would leave that page
        // standing.
        if (param.main == CONTROL_ENUM::PersonManager && !UserManager::IsHospitalAccount()) {
            tab.open = PanelEvents::PANEL_HOSPITALMIAN_OPEN;
            tab.close = PanelEvents::PANEL_HOSPITALMIAN_CLOSE;
        }
        sendCommand(tab.open, param.Param ? Payload(*param.Param) : Payload());
        // Remembered for the next call, which closes this screen before it opens another.
        mianEvent = tab.close;
    }

    void OnShowUI(CONTROL_ENUM main) {
        const auto& data = GameDataManager::Instance();
        // The number of captions drives the loop, so MainUITxs must not hold more than the four
        // entries of tabs, images and txs.
        for (int i = 0; i < data.MainUITxs.size(); ++i) {
            bool isSelected = i == static_cast<int>(main);
            if (isSelected) Uptx.setText(data.MainUITxs[i]);
            images[i].setPicture(
                ResTool::LoadNoInstantiate(isSelected ? tabs[i].selectPath : tabs[i].normalPath));
            txs[i].setText(data.MainUITxs[i]);
            txs[i].setColor(isSelected ? data.BlueColor : data.BlackColor);
        }
    }

    Child<Text> Uptx{this, "UpImg/UpTx"};
    Child<Text> mOperator{this, "UpImg/Operator"};
    Child<Image> images[4]{{this, "DownImg/UserManagerBt/HeadImg"},
                           {this, "DownImg/ControlUIBt/HeadImg"},
                           {this, "DownImg/ToolManagerBt/HeadImg"},
                           {this, "DownImg/PersonManagerBt/HeadImg"}};
    Child<Text> txs[4]{{this, "DownImg/UserManagerBt/Text"},
                       {this, "DownImg/ControlUIBt/Text"},
                       {this, "DownImg/ToolManagerBt/Text"},
                       {this, "DownImg/PersonManagerBt/Text"}};
    QLatin1StringView mianEvent;  // closes the screen of the tab shown last
};

}  // namespace

// UPDATENAME_PERSON is sent after a change of name, and renews the title while the shell stays
// open.
const Screen ControlCommonScreen = {
    .logic = E_LogicName::ControlCommonLogic,
    .panel = UI_PANEL_NAME::PANEL_CONTROLCOMMON_VIEW,
    .prefab = "UI/CommonUI/M_CommonPanel"_L1,
    .open = PanelEvents::PANEL_CONTROLCOMMON_OPEN,
    .close = PanelEvents::PANEL_CONTROLCOMMON_CLOSE,
    .takes = takes<ControlCommonParame>,
    .hears = {hears(PanelEvents::PANEL_CONTROLCOMMON_CHANGE_PAGE, &ControlCommonView::OnChangePage),
              hears(PanelEvents::UPDATENAME_PERSON, &ControlCommonView::showOperator)},
    .buttons = {press("ExitBtn", &ControlCommonView::OnExitBtn),
                press("DownImg/UserManagerBt", &ControlCommonView::OnUserManagerBt),
                press("DownImg/ControlUIBt", &ControlCommonView::OnControlUIBt),
                press("DownImg/ToolManagerBt", &ControlCommonView::OnToolManagerBt),
                press("DownImg/PersonManagerBt", &ControlCommonView::OnPersonManagerBt)},
    .newView = newView<ControlCommonView>,
};
