/*
 * Checks that the shell keeps one tab's screen open at a time and how it leaves the application.
 * The tab screens themselves are not opened: ShellTest listens for their open and close commands
 * and compares the order in which they arrive. The exit test runs the real event loop, so whatever
 * is to end it has to be queued beforehand.
 */
#include "console/shell.h"

#include <gtest/gtest.h>

#include "console/logout.h"
#include "core/gamedata.h"
#include "core/overlays/tippanel.h"
#include "patients/usermanager.h"
#include "platform/frames.h"
#include "support/screens.h"

namespace {

const Screen* const screens[] = {&TipPanelScreen, &ControlCommonScreen};

// Notes the commands that the shell sends to the screens of its tabs.
struct ShellTest : testing::Test, Owner {
    void SetUp() override {
        openScreens(screens);
        for (auto command : {PanelEvents::PANEL_USERMAIN_OPEN, PanelEvents::PANEL_USERMAIN_CLOSE,
                             PanelEvents::PANEL_USERCONTROL_OPEN, PanelEvents::PANEL_USERCONTROL_CLOSE,
                             PanelEvents::PANEL_TOOLMAIN_OPEN, PanelEvents::PANEL_TOOLMAIN_CLOSE,
                             PanelEvents::PANEL_PERSONMIAN_OPEN, PanelEvents::PANEL_PERSONMIAN_CLOSE,
                             PanelEvents::PANEL_HOSPITALMIAN_OPEN, PanelEvents::PANEL_HOSPITALMIAN_CLOSE})
            PanelEventsCenter::sNotifier.Regist(command, {this, &ShellTest::note});
    }
    // Adds the patient's name, or "nobody", only to commands that carry a ControlBaseParame; the
    // others are noted bare.
    void note(const EventArguments& arguments) {
        sent += arguments.type;
        auto* param = arguments.param.as<const ControlBaseParame>();
        if (param) sent.last() += param->Param ? u" "_s + param->Param->Name : u" nobody"_s;
    }
    static SceneObject shell(const QString& path) { return Scene::find(u"Canvas/M_CommonPanel/"_s + path); }
    static void open() { sendCommand(PanelEvents::PANEL_CONTROLCOMMON_OPEN, ControlCommonParame()); }
    static void press(const QString& tab) { raise(shell(u"DownImg/"_s + tab), "clicked"); }
    // Empties the list as it returns it, so each check sees only the commands since the one
    // before.
    QStringList take() { return std::exchange(sent, {}); }

    QStringList sent;
};

TEST_F(ShellTest, OpensOneScreenAtATime) {
    open();
    EXPECT_EQ(take(), QStringList{u"PANEL_USERMAIN_OPEN"_s});
    press(u"ControlUIBt"_s);
    EXPECT_EQ(take(), (QStringList{u"PANEL_USERMAIN_CLOSE"_s, u"PANEL_USERCONTROL_OPEN nobody"_s}));
    // Pressing the tab that is already open closes its screen and opens it anew.
    press(u"ControlUIBt"_s);
    EXPECT_EQ(take(), (QStringList{u"PANEL_USERCONTROL_CLOSE"_s, u"PANEL_USERCONTROL_OPEN nobody"_s}));
    press(u"ToolManagerBt"_s);
    press(u"PersonManagerBt"_s);
    // The first two commands belong to the change to the tools and are skipped.
    EXPECT_EQ(take().mid(2), (QStringList{u"PANEL_TOOLMAIN_CLOSE"_s, u"PANEL_PERSONMIAN_OPEN"_s}));
    // The user type changes while the page is open. The close command must go to the page that was
    // opened, not to the one the new type would choose.
    UserManager::UserType = 1;
    press(u"PersonManagerBt"_s);
    EXPECT_EQ(take(), (QStringList{u"PANEL_PERSONMIAN_CLOSE"_s, u"PANEL_HOSPITALMIAN_OPEN"_s}));

    // The next operator begins with the patients.
    sendCommand(PanelEvents::PANEL_CONTROLCOMMON_CLOSE);
    // Closing the shell sends nothing to the tab's screen; its close command follows at the next
    // opening.
    EXPECT_EQ(take(), QStringList());
    open();
    EXPECT_EQ(take(), (QStringList{u"PANEL_HOSPITALMIAN_CLOSE"_s, u"PANEL_USERMAIN_OPEN"_s}));
}

TEST_F(ShellTest, HandsAPatientToTheControlBoardWhileOpen) {
    PlayerUnit patient(7);
    patient.Name = u"李明轩"_s;
    auto change = [&] {
        ControlCommonParame param{CONTROL_ENUM::ControlUI, ControlBaseParame{&patient}};
        sendCommand(PanelEvents::PANEL_CONTROLCOMMON_CHANGE_PAGE, param);
    };
    // While the shell is closed, a change of page is ignored.
    change();
    EXPECT_EQ(take(), QStringList());
    open();
    take();
    change();
    EXPECT_EQ(take(), (QStringList{u"PANEL_USERMAIN_CLOSE"_s, u"PANEL_USERCONTROL_OPEN 李明轩"_s}));
}

TEST_F(ShellTest, ShowsWhichTabIsOpen) {
    open();
    press(u"ToolManagerBt"_s);
    EXPECT_EQ(shell(u"UpImg/UpTx"_s).as<Text>().text(), u"仪器管理"_s);
    QStringList selected;
    for (const SceneObject& tab : shell(u"DownImg"_s).children()) {
        // Colour and picture mark the same state, so they have to agree on every tab; only the
        // open one may carry them.
        bool isBlue = tab.find<Text>(u"Text"_s).color() == GameDataManager::Instance().BlueColor;
        bool hasBluePicture = tab.find<Image>(u"HeadImg"_s).picture().endsWith(u"uanzhong"_s);
        EXPECT_EQ(isBlue, hasBluePicture);
        if (isBlue) selected += tab.name();
    }
    EXPECT_EQ(selected, QStringList{u"ToolManagerBt"_s});
}

TEST_F(ShellTest, ExitAsksTheOperatorFirst) {
    open();
    receiveOperator();
    Scene::onClose(closeWindow);
    // The exit button and the window's own close have to lead to the same question, and a command
    // that closes the tip must not take it away.
    for (auto leave : {+[] { raise(shell(u"ExitBtn"_s), "clicked"); }, +[] { Scene::window()->close(); }}) {
        leave();
        sendCommand(PanelEvents::PANEL_TIP_CLOSE);  // as a live view does with its next picture
        tick();
        EXPECT_EQ(dialogText(), "是否确定退出应用？");
        // exec() blocks, so the press is queued first and runs inside the loop. That exec()
        // returns 0 shows that the confirmation ended the application.
        postToMain([] { pressInDialog("group/SureButton"); });
        EXPECT_EQ(QCoreApplication::exec(), 0);  // returns
    }
    // The operator is cleared away before the next tick, so the question does not appear. From
    // then on closing the window ends the loop without asking.
    Scene::window()->close();
    sendCommand(PanelEvents::PANEL_TIP_CLOSE);
    clearAwayOperator();
    tick();
    EXPECT_EQ(dialogText(), "");
    postToMain([] { Scene::window()->close(); });
    EXPECT_EQ(QCoreApplication::exec(), 0);
    // The handler belongs to the scene, not to this test, and would stay behind for the next one.
    Scene::onClose(nullptr);
}

}  // namespace
