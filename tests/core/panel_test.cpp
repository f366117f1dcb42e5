/*
 * Tests how screens open, stack up and close, and how the message dialog answers. The screens
 * share one view class, TestView, which writes a letter into calls at each step of its life;
 * comparing that string shows both what ran and in which order. Commands go through the event
 * center to a screen's logic, and UIPanelManager keeps the stack that decides which others have to
 * close. The fixture empties calls and the log after opening the screens, as both are shared by
 * all tests.
 */
#include <gtest/gtest.h>

#include "core/overlays/dialogs.h"
#include "core/ui/baseview.h"
#include "core/ui/objecttool.h"
#include "platform/intent.h"
#include "platform/sound.h"
#include "support/screens.h"
#include "support/support.h"

namespace {

std::string calls;
// What a test wants done in the middle of the next OnShow or OnHide. It is taken out before it
// runs, so it runs once and may set a successor.
std::function<void(BasePanel&)> atNextShow, atNextHide;

// Writes i for Init, s for a show with the number it was given, h for a hide and e for an event.
class TestView : public BasePanel {
public:
    using BasePanel::BasePanel;
    void Init() override { calls += "i"; }
    void OnShow() override {
        calls += params<int>() ? "s" + std::to_string(*params<int>()) : "s";
        if (auto then = std::exchange(atNextShow, {})) then(*this);
    }
    void OnHide() override {
        calls += "h";
        if (auto then = std::exchange(atNextHide, {})) then(*this);
    }
    void OnEvent(const EventArguments&) { calls += "e"; }
};

constexpr auto panelEvent = "AN_EVENT"_L1;

// The name serves as panel and as open command alike, so sending it opens the screen.
Screen screen(QLatin1StringView name, E_LogicName logic, int level, EPanelType type = EPanelType::Content) {
    return {.logic = logic,
            .panel = name,
            .prefab = "UI/Prefabs/TipPanel"_L1,
            .type = type,
            .level = level,
            .open = name,
            .hears = {hears(panelEvent, &TestView::OnEvent)},
            .newView = newView<TestView>};
}
const Screen root = screen("ROOT"_L1, E_LogicName::LoginLogic, 1);
const Screen second = screen("SECOND"_L1, E_LogicName::PasswordLogic, 2);
const Screen other = screen("OTHER"_L1, E_LogicName::RegisterLogic, 2);
const Screen otherRoot = screen("OTHER_ROOT"_L1, E_LogicName::MBindLogic, 1);
const Screen duplicate = {.panel = "ROOT"_L1};  // the first of a name counts
const Screen report = screen("REPORT"_L1, E_LogicName::CheckRecordInfoLogic, 5);
// Opened above deeper screens despite its level of 1, and marked so that it doesn't close along
// with just any of them.
const Screen live = [] {
    Screen made = screen("LIVE"_L1, E_LogicName::TrainingPanelLogic, 1);
    made.closesAlone = true;
    return made;
}();
const Screen* const screens[] = {&root,      &second, &other, &otherRoot,
                                 &duplicate, &report, &live,  &TipPanelScreen};

struct PanelTest : testing::Test {
    void SetUp() override {
        openScreens(screens);
        // Opening the screens may leave marks and log lines, which would spoil the comparisons.
        calls.clear();
        takeLog();
    }
    static void open(const Screen& screen, const Payload& param = {}) { sendCommand(screen.open, param); }
    // One digit each for root, second, other and otherRoot, in this order: "1010" means that root
    // and other are open.
    static std::string shown() {
        std::string open;
        for (const Screen* screen : screens) open += UIPanelManager::IsOpen(screen->panel) ? '1' : '0';
        return open.substr(0, 4);
    }
};

TEST_F(PanelTest, AViewClosesItselfAtItsFirstShow) {
    atNextShow = [](BasePanel& view) { view.Close(); };
    open(second);
    // The view has closed within its own OnShow and may not hear the event any more: no e follows
    // "ish".
    sendCommand(panelEvent);
    EXPECT_EQ(calls, "ish");
    EXPECT_EQ(shown(), "0000");
}

TEST_F(PanelTest, AScreenThatIsOpenedWhileItHidesStaysOpenAndOnTheStack) {
    for (bool destroys : {false, true}) {
        open(second);
        // Set after the open, since in the second round that open hides other, whose OnHide would
        // use it up.
        atNextHide = [](BasePanel&) { open(second); };
        BasePanel* view = UIPanelManager::panel(second.panel);
        if (destroys)
            UIPanelManager::DestroyPanel(view);
        else
            view->Close();
        EXPECT_EQ(shown(), "0100");
        EXPECT_TRUE(view->Root.activeInHierarchy());
        // Opening a screen of the same level closes second. That proves that it was still on the
        // stack and not merely visible.
        open(other);
        EXPECT_EQ(shown(), "0010");
    }
}

TEST_F(PanelTest, AViewThatIsOpenedWhileTheOneAboveGoesStaysOpen) {
    open(root);
    open(second);
    // One Close hides two views. The first OnHide only sets up the second, and that one opens root
    // again while the closing is still under way.
    atNextHide = [](BasePanel&) { atNextHide = [](BasePanel&) { open(root); }; };
    UIPanelManager::panel(root.panel)->Close();
    EXPECT_EQ(shown(), "1000");
}

TEST_F(PanelTest, ASecondStartLeavesNothingOfTheFirst) {
    open(root);
    UIPanelManager::Init();
    open(second);
    UILogicController::Instance().Init(E_LogicSceneType::Hall);
    EXPECT_EQ(shown(), "0000");
    calls.clear();
    open(root);
    // A single e shows that the handlers of the first start are gone; if they had stayed, the
    // event would be heard twice.
    sendCommand(panelEvent);
    EXPECT_EQ(calls, "ise");
}

TEST_F(PanelTest, AnOpenCommandThatNobodyHearsIsAnError) {
    // A close command without a hearer is passed over in silence; the open command after it makes
    // the one line in the log.
    sendCommand(PanelEvents::PANEL_BACKUP_CLOSE);
    sendCommand(PanelEvents::PANEL_BACKUP_OPEN);
    EXPECT_EQ(takeLog().join(u'\n').toStdString(), "[Error]No screen hears PANEL_BACKUP_OPEN");
}

TEST_F(PanelTest, ARecordThatKnowsItsOwnerArrivesItself) {
    struct Patient : std::enable_shared_from_this<Patient> {};
    auto patient = std::make_shared<Patient>();
    // The record goes in as a raw pointer, and the same object has to come out.
    EXPECT_EQ(takes<Patient>(patient.get()).as<Patient>(), patient.get());
}

TEST_F(PanelTest, ADeeperScreenTakesThePlaceOfThoseOfItsLevel) {
    open(root);
    open(second);
    EXPECT_EQ(shown(), "1100");
    open(other);
    EXPECT_EQ(shown(), "1010");
    // otherRoot is of level 1 and closes neither root nor the deeper other.
    open(otherRoot);
    EXPECT_EQ(shown(), "1011");
    // The false keeps root on the stack while it is hidden, unlike the true used elsewhere.
    UIPanelManager::HidePanel(UIPanelManager::panel(root.panel), false);
    open(root);  // still on the stack, below the others: they close
    EXPECT_EQ(shown(), "1000");
}

TEST_F(PanelTest, AScreenThatClosesAloneStaysWhenWhatLiesBelowItCloses) {
    for (const Screen* screen : {&root, &second, &report, &live}) open(*screen);
    // live was opened last and lies above report, yet stays. When second closes, live goes with it
    // all the same.
    UIPanelManager::panel(report.panel)->Close();
    EXPECT_TRUE(UIPanelManager::IsOpen(live.panel));
    UIPanelManager::panel(second.panel)->Close();  // a whole tab
    EXPECT_FALSE(UIPanelManager::IsOpen(live.panel));
}

TEST_F(PanelTest, AViewIsClonedOnceAndTakesEachParameter) {
    Screen withNumber = second;
    withNumber.takes = takes<int>;
    auto logic = std::make_unique<BasePanelLogic>(withNumber);
    logic->Remove();
    // The ordinary logic of second hears the same command. It has to go, so that the one made here
    // is alone in answering.
    PanelEventsCenter::sNotifier.RemoveAll(withNumber.open);
    logic->Init();
    // Without its number the screen isn't opened; an error is logged and calls stays empty.
    open(withNumber);
    EXPECT_EQ(takeLog(), QStringList(u"[Error]PasswordLogic param==null return"_s));
    open(withNumber, 1);
    open(withNumber, 2);
    sendCommand(panelEvent);
    UIPanelManager::HidePanel(logic->mView, true);
    sendCommand(panelEvent);
    open(withNumber, 3);
    // The view is built once, shown with 1 and 2, and hears one event. Hidden, it misses the
    // second, and comes back with 3 without another i.
    EXPECT_EQ(calls, "is1s2ehs3");
    // Destroying hides the view first, hence the h. The next open has to build it again: "his4".
    UIPanelManager::DestroyPanel(logic->mView);
    open(withNumber, 4);
    EXPECT_EQ(calls, "is1s2ehs3his4");
}

TEST_F(PanelTest, TheLastShownIsSortedAboveAll) {
    open(root);
    open(otherRoot);
    auto order = [](const Screen& screen) {
        return UIPanelManager::panel(screen.panel)->Root.as<Canvas>().sortingOrder();
    };
    EXPECT_EQ(order(root), 6);
    EXPECT_EQ(order(otherRoot), 11);
    UIPanelManager::HidePanel(UIPanelManager::panel(otherRoot.panel), true);
    open(second);
    // The order is counted from what is shown: 6, then 11. With otherRoot hidden, 11 is free again
    // and second gets it, not 16.
    EXPECT_EQ(order(second), 11);
}

struct DialogTest : PanelTest {
    static std::shared_ptr<TipPanelParam> dialog(const QString& title, bool withCancel) {
        auto param = TipPanelParam::Get();
        if (withCancel)
            param->Init(
                title, u"内容"_s, u"确定"_s, u"取消"_s, [] { calls += "sure"; }, [] { calls += "cancel"; });
        else
            param->Init(title, u"内容"_s, u"确定"_s, [] { calls += "sure"; });
        // Stands for a dialog that goes away without an answer.
        param->OnLeave = [] { calls += "left"; };
        return param;
    }
};

TEST_F(DialogTest, ShowsTheButtonsThatHaveActions) {
    Sound::set([](Sound::Source, const QString&) { calls += "click "; });
    open(TipPanelScreen, dialog(u"<b>提示</b>"_s, false));
    EXPECT_TRUE(inDialog("group/SureButton").activeInHierarchy());
    EXPECT_FALSE(inDialog("group/CancelButton").activeInHierarchy());
    EXPECT_FALSE(inDialog("CloseButton").activeInHierarchy());
    pressInDialog("group/SureButton");
    // The sound comes before the action, and an answered dialog isn't left: no "left" follows.
    EXPECT_EQ(calls, "click sure");
    EXPECT_FALSE(UIPanelManager::IsOpen(TipPanelScreen.panel));

    open(TipPanelScreen, dialog(u"提示"_s, true));
    EXPECT_TRUE(inDialog("CloseButton").activeInHierarchy());
    pressInDialog("CloseButton");
    // The close button counts as leaving, not as cancelling, so OnCancel isn't called.
    EXPECT_EQ(calls, "click sureclick left");
}

TEST_F(DialogTest, AlignsItsContent) {
    auto alignment = [](int code) {
        auto param = dialog(u"提示"_s, false);
        param->alignment = code;
        open(TipPanelScreen, param);
        return inDialog("ContentText").as<Text>().alignment();
    };
    EXPECT_EQ(alignment(4), Qt::AlignLeft | Qt::AlignTop);
    EXPECT_EQ(alignment(9), Qt::AlignHCenter | Qt::AlignBottom);
    // Codes outside the known range, on either side, fall back to the middle.
    for (int none : {0, 10}) EXPECT_EQ(alignment(none), Qt::AlignCenter);
}

TEST_F(DialogTest, ShowsALongTextWhole) {
    auto param = dialog(u"网络异常"_s, true);
    param->Content =
        u"检测到网络异常，需检查内部网络连接或联系网络管理员进行故障排查\n\n以下为可尝试方案：\n"_s +
        u"1、请确保Wi-Fi或移动数据已开启，并关闭“飞行模式”\n"_s.repeated(5).trimmed();
    open(TipPanelScreen, param);
    EXPECT_FALSE(inDialog("ContentText").property("truncated").toBool());
}

TEST_F(DialogTest, ADialogOpenedByAButtonStays) {
    auto first = dialog(u"first"_s, false);
    // Opens the next dialog from within the answer to the first. Closing the first afterwards must
    // not take the second along.
    first->OnSure = [] { open(TipPanelScreen, dialog(u"second"_s, false)); };
    open(TipPanelScreen, first);
    std::weak_ptr<TipPanelParam> record = first;
    // Gives up the test's own share, so that the weak pointer tells whether the panel still holds
    // the old record.
    first.reset();
    pressInDialog("group/SureButton");
    EXPECT_TRUE(UIPanelManager::IsOpen(TipPanelScreen.panel));
    EXPECT_TRUE(inDialog("Title").as<Text>().text().contains(u"second"_s));
    EXPECT_TRUE(record.expired());
    EXPECT_EQ(calls, "");
}

TEST_F(DialogTest, AnsweringOneLeavesWhatWasPressedBefore) {
    const Intent intent;
    CommonTools::tell(u"One"_s);
    tick();
    pressInDialog("group/SureButton");
    // An intent from before the dialog stays valid though its button was pressed, and the flag
    // that sets such presses aside is down again.
    EXPECT_TRUE(intent.holds());
    EXPECT_FALSE(Intent::isAside);
}

TEST_F(DialogTest, AFingerAnswersOnlyTheDialogThatItCameDownOn) {
    open(TipPanelScreen, dialog(u"first"_s, true));
    QPoint middle = middleOf(inDialog("group/SureButton"));
    QWindow* window = Scene::window();
    QTest::mousePress(window, Qt::LeftButton, {}, middle);
    open(TipPanelScreen, dialog(u"second"_s, true));
    // Press and release fall on the same spot, but on different dialogs, so there is no "sure".
    // The "left" comes from the first dialog being replaced.
    QTest::mouseRelease(window, Qt::LeftButton, {}, middle);
    EXPECT_EQ(calls, "left");
    QTest::mouseClick(window, Qt::LeftButton, {}, middle);
    EXPECT_EQ(calls, "leftsure") << "the new dialog answers a new press";
}

TEST_F(DialogTest, ASecondFingerReachesNothingBelow) {
    SceneObject page = Scene::instantiate(u"UI/Prefabs/TipPanel"_s);
    page.setParent(Scene::find(u"Canvas"_s));
    // Moves the frame of the page aside, so its button doesn't lie under the same button of the
    // dialog.
    page.find(u"BgUpFrame"_s).setPosition({-500, 0});
    auto button = page.find<Button>(u"BgUpFrame/group/SureButton"_s);
    button.onClick([] { calls += "below"; });
    QPoint middle = middleOf(button), corner(1900, 1000);
    // First without a dialog, to prove that this tap does reach the button. Only then does the
    // silence of the second try mean something.
    tapWithSecondAt(middle, corner);
    EXPECT_EQ(calls, "below");
    open(TipPanelScreen, dialog(u"first"_s, true));
    tapWithSecondAt(middle, corner);
    EXPECT_EQ(calls, "below");
}

TEST_F(DialogTest, AReplacedDialogIsLeft) {
    open(TipPanelScreen, dialog(u"first"_s, true));
    open(TipPanelScreen, dialog(u"second"_s, true));
    EXPECT_EQ(calls, "left");
    // Without a parameter the command is refused, and the dialog that is open stays as it is.
    open(TipPanelScreen);
    EXPECT_TRUE(takeLog().contains(u"[Error]TipPanelLogic param==null return"_s));
    EXPECT_TRUE(UIPanelManager::IsOpen(TipPanelScreen.panel));
}

TEST_F(PanelTest, TheLogSaysWhyAViewLeftTheStack) {
    for (const Screen* screen : {&root, &second, &other}) open(*screen);
    open(root);  // was open
    // Opening a screen that was already open closes what lies above it, but this pointer still
    // names other.
    EXPECT_EQ(UIPanelManager::mCurShowPanel, UIPanelManager::panel(other.panel));
    UIPanelManager::panel(root.panel)->CloseManually();  // stays on the stack
    open(root);
    open(second);
    UIPanelManager::panel(root.panel)->Close();
    // Each line is a different way off the stack: pushed out by one of the same level, above a
    // screen that was opened again, and above one that closed. CloseManually writes none.
    EXPECT_EQ(takeLog().filter(u"Stack "_s), (QStringList{u"[Log]PushStack HidePanel 2>2 :SECOND"_s,
                                                          u"[Log]PushStack Contains HidePanel OTHER"_s,
                                                          u"[Log]RemovePanelFromStack HidePanel: SECOND"_s}));
}

TEST_F(PanelTest, AnObjectBelowAHiddenParentIsNotHiddenItself) {
    SceneObject parent = GameObjectTool::AddChild(UICanvasManager::Canvas(), u"UI/Stage"_s);
    SceneObject child = GameObjectTool::AddChild(parent, u"UI/Stage"_s);
    // The parent goes first. The child is then no longer visible, so hiding it changes nothing and
    // its own flag stays on.
    for (const SceneObject& object : {parent, child}) GameObjectTool::SetActiveSelf(object, false);
    EXPECT_FALSE(parent.activeSelf());
    EXPECT_TRUE(child.activeSelf());
}

TEST_F(PanelTest, ACoordinateThatIsNoNumberStays) {
    SceneObject object = GameObjectTool::AddChild(UICanvasManager::Canvas(), u"UI/Stage"_s);
    GameObjectTool::SetLocation(object, 30, 40);
    // Not a number means that this coordinate is kept: x stays 30 while y becomes 5. The object
    // still moves to the new parent.
    GameObjectTool::SetLocation(object, UICanvasManager::TopCanvas(), qQNaN(), 5);
    EXPECT_EQ(object.position(), QPointF(30, 5));
    EXPECT_EQ(object.parent(), UICanvasManager::TopCanvas());
}

TEST_F(PanelTest, AViewOfTheSceneGoesThroughItsStepsAndTakesItsObjectAlong) {
    struct View : BaseView {
        QStringList steps;
        void Log(const QString& step) override { steps += step; }
        void OnUpdate() override { steps += u"frame"_s; }
    };
    SceneObject object = GameObjectTool::AddChild(UICanvasManager::Canvas(), u"UI/Stage"_s);
    auto view = std::make_unique<View>();
    view->attach(object);
    view->Init();
    tick();
    view->Hide();
    // One tick gives one frame. Hide disposes of the view too and then sets its data back to the
    // beginning.
    EXPECT_EQ(view->steps.join(u' '),
              u"PreInit Init InitView InitEvent InitViewData frame Hide Dispose InitViewData"_s);
    // The view owns its scene object, which is gone after the next tick.
    view.reset();
    tick();
    EXPECT_FALSE(object);
}

TEST_F(PanelTest, ADroppedScreenOpensAgainOnlyWhenItIsMadeAnew) {
    auto& logics = UILogicController::Instance();
    auto isSecond = [](const Screen& screen) { return &screen == &second; };
    open(root);
    // The screen is dropped while its own view is still in OnShow. The second open finds nobody to
    // show it, and after the tick the view is gone.
    atNextShow = [&](BasePanel&) { logics.drop(isSecond); };  // by its own view
    open(second);
    open(second);
    tick();
    EXPECT_EQ(shown(), "1000");
    EXPECT_FALSE(UIPanelManager::panel(second.panel));

    logics.create([](const Screen&) { return true; });
    calls.clear();
    open(second);
    open(root);
    // second is built anew, but root only shown again: a second logic for it would have added
    // further marks.
    EXPECT_EQ(calls, "iss");  // the others weren't made twice
}

}  // namespace
