/*
 * Drives the loading veil, the network strip and the dialogs that lie over a screen, by commands
 * and by simulated mouse and key events. OverlayTest opens the four overlay screens; KeyTest puts
 * a screen of ordinary widgets below them, and SecondClick adds quick double clicks. Most of the
 * key tests follow one path: focus a widget, open an overlay, strike keys, close it, and then
 * check what reached the widget below. They hold the overlays to two rules: what is covered gets
 * no stray input, and what was half typed can be continued.
 */
#include <gtest/gtest.h>

#include "core/overlays/dialogs.h"
#include "core/overlays/loadingpanel.h"
#include "core/overlays/netwarnpanel.h"
#include "core/ui/boundedslider.h"
#include "support/screens.h"
#include "support/support.h"

namespace {

const Screen* const overlayScreens[] = {&LoadingScreen, &NoNetTipScreen, &TipPanelScreen, &NetWarnScreen};

struct OverlayTest : testing::Test {
    void SetUp() override { openScreens(overlayScreens, E_LogicSceneType::Training); }
    static bool isOpen(const Screen& screen) { return UIPanelManager::IsOpen(screen.panel); }
    static QString textAt(const char* path) {
        return Scene::find(QString::fromLatin1(path)).as<Text>().text();
    }
};

struct LoadingTest : OverlayTest {
    static void load(const QString& text, float seconds) {
        auto param = LoadingParame::Get();
        param->Init(text, 0.6f, seconds);
        sendCommand(PanelEvents::PANEL_LOADING_OPEN, param);
    }
    // The widths in the order of the child objects, so a change of size shows up as a change of
    // place in this list.
    static QList<double> dots() {
        QList<double> widths;
        for (const SceneObject& dot : Scene::find(u"Canvas/LoadingPanel/AnimationGo"_s).children())
            widths += dot.size().width();
        return widths;
    }
};

TEST_F(LoadingTest, TheDotsSwellInTurn) {
    load(u"正在上传日志"_s, 0);
    EXPECT_EQ(dots(), (QList<double>{30, 21, 15}));
    // The first 0.18 s change nothing. Each further 0.18 s moves the widths one place to the left:
    // 30 21 15, then 21 15 30, then 15 30 21.
    tick(1, 0.18);
    EXPECT_EQ(dots(), (QList<double>{30, 21, 15}));
    tick(1, 0.18);
    EXPECT_EQ(dots(), (QList<double>{21, 15, 30}));
    tick(1, 0.18);
    EXPECT_EQ(dots(), (QList<double>{15, 30, 21}));
    // Loading again puts the dots back to where they begin, whatever step they had reached.
    load(u"正在同步数据"_s, 0);
    EXPECT_EQ(dots(), (QList<double>{30, 21, 15}));
}

TEST_F(LoadingTest, ClosesItselfInTime) {
    load(u"a"_s, 5);
    tick(1, 4);
    load(u"b"_s, 5);  // the time begins anew
    // Eight seconds since the first load but four since the second, so a limit of 5 s that still
    // counted from the first would have closed the panel.
    tick(1, 4);
    ASSERT_TRUE(isOpen(LoadingScreen));
    sendCommand(PanelEvents::PANEL_LOADING_CHANGE, u"c"_s);
    // A change that carries a number instead of a text is ignored, and the text stays "c". Neither
    // change restarts the time: one more second makes the five.
    sendCommand(PanelEvents::PANEL_LOADING_CHANGE, 1);
    EXPECT_EQ(textAt("Canvas/LoadingPanel/Text"), u"c"_s);
    tick(1, 1);
    EXPECT_FALSE(isOpen(LoadingScreen));
    EXPECT_EQ(LoadingParame::Get()->NeedBg, 0.6f);

    // The largest float serves as a time that doesn't run out, even after two steps of a million
    // seconds.
    load(u"d"_s, std::numeric_limits<float>::max());
    tick(2, 1e6);
    EXPECT_TRUE(isOpen(LoadingScreen));
}

TEST_F(OverlayTest, TheStripChangesInPlace) {
    auto picture = [](const char* name) {
        return Scene::find(u"TopCanvas/NetWarnPanel/"_s + QLatin1StringView(name)).as<Image>().picture();
    };
    // Hiding the strip before it was ever shown must do no harm.
    CommonTools::NetWarnTipHide();
    // A text of blanks alone counts as none, and the strip falls back to its standard message.
    CommonTools::NetWarnTipShow(u" "_s);
    ASSERT_TRUE(isOpen(NetWarnScreen));
    EXPECT_EQ(textAt("TopCanvas/NetWarnPanel/Bg/Text"), u"当前网络不可用，请检查你的网络"_s);
    EXPECT_EQ(picture("Bg"), u"Texture/Common/NetWarn/di"_s);

    CommonTools::NetWarnTipShow(u"波动"_s, {NetworkWarningLevel::Orange});
    EXPECT_EQ(textAt("TopCanvas/NetWarnPanel/Bg/Text"), u"波动"_s);
    EXPECT_EQ(picture("Bg"), u"Texture/Common/NetWarn/di_2"_s);
    EXPECT_EQ(picture("Sign"), u"Texture/Common/NetWarn/jinggao_2"_s);
    // A level without a picture of its own leaves the background empty and doesn't keep the orange
    // one.
    CommonTools::NetWarnTipShow(u"?"_s, {static_cast<NetworkWarningLevel>(5)});
    EXPECT_EQ(picture("Bg"), QString());

    CommonTools::NetWarnTipHide();
    EXPECT_FALSE(isOpen(NetWarnScreen));
    // A refresh changes an open strip only; it must not bring back one that was hidden.
    sendCommand(PanelEvents::PANEL_NET_WARN_REFRESH, NetWarnPanelParam::Get());
    EXPECT_FALSE(isOpen(NetWarnScreen));
}

TEST_F(OverlayTest, AMessageCanAlwaysBeDismissed) {
    CommonTools::OneBtnTip(u"训练参数异常"_s);
    EXPECT_TRUE(inDialog("group/SureButton").activeSelf());
    EXPECT_FALSE(inDialog("group/CancelButton").activeSelf());
    // No action is given for cancelling, yet the cancel button is there, so that the question can
    // be declined.
    CommonTools::TwoBtnTip(u"是否确定退出应用？"_s, [] {});
    EXPECT_TRUE(inDialog("group/SureButton").activeSelf());
    EXPECT_TRUE(inDialog("group/CancelButton").activeSelf());
}

// A person with a mouse and a keyboard, at a screen below the overlays.
struct KeyTest : OverlayTest {
    void SetUp() override {
        OverlayTest::SetUp();
        screen = Scene::instantiate(u"Widgets"_s);
        screen.setParent(Scene::find(u"Canvas"_s));
        screen.fillParent();
        screen.find<Button>(u"Button"_s).onClick([this] { ++presses; });
    }
    // Lays out first, because the middle of an object is only right once its place has been worked
    // out.
    static void click(const SceneObject& object) {
        layOut();
        QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(object));
    }
    static void strike(Qt::Key key) { QTest::keyClick(Scene::window(), key); }
    // True if the item with the active focus lies within the screen below, not in an overlay.
    bool isFocusHere() const { return screen.item()->isAncestorOf(Scene::window()->activeFocusItem()); }

    struct Overlay {
        const Screen& screen;
        std::function<void()> open;
    };
    // The two overlays that take the keys away from what lies below. The strip and the loading
    // veil are tested apart, since typing goes on below them.
    const Overlay covers[2] = {
        {TipPanelScreen, [] { CommonTools::TwoBtnTip(u"是否确定退出应用？"_s, [] {}); }},
        {NoNetTipScreen, [] { sendCommand(PanelEvents::PANEL_NONET_TIP_OPEN); }},
    };
    SceneObject screen;
    int presses = 0;
};

TEST_F(KeyTest, ADialogThatWasAnsweredHearsNone) {
    int answers = 0;
    CommonTools::TwoBtnTip(u"是否确定退出应用？"_s, [&] { ++answers; });
    click(inDialog("group/SureButton"));
    ASSERT_FALSE(isOpen(TipPanelScreen));
    // The sure button was the last thing pressed. If it kept the focus after the dialog closed,
    // Space would answer a second time.
    strike(Qt::Key_Space);
    EXPECT_EQ(answers, 1);
    strike(Qt::Key_Tab);
    EXPECT_TRUE(isFocusHere());
}

TEST_F(KeyTest, PressesTheButtonToWhichTabHasLed) {
    for (Qt::Key key : {Qt::Key_Space, Qt::Key_Return, Qt::Key_Enter}) {
        int answers = 0;
        CommonTools::TwoBtnTip(u"是否确定退出应用？"_s, [&] { ++answers; });
        // No button of a new dialog answers to a key until Tab has led to it, so a key struck by
        // chance confirms nothing.
        strike(key);
        EXPECT_EQ(answers, 0);
        // Tab comes before the check, so the button is reached by the keyboard at least once and
        // not by a focus that it had from the start.
        do strike(Qt::Key_Tab);
        while (Scene::window()->activeFocusItem() != inDialog("group/SureButton").item());
        strike(key);
        EXPECT_EQ(answers, 1) << key;
    }
    // A mouse click presses the button but doesn't make it answer to Space or Return: presses
    // stays at the 1 of the click.
    click(screen.find(u"Button"_s));
    for (Qt::Key key : {Qt::Key_Space, Qt::Key_Return}) strike(key);
    EXPECT_EQ(presses, 1);
}

// As when something lies on the space bar. X11 tells that it comes up and goes down again in the same moment,
// and Qt may take that for new presses.
TEST_F(KeyTest, AHeldKeyPressesOnce) {
    for (Qt::Key key : {Qt::Key_Space, Qt::Key_Return})
        for (bool isNoticed : {true, false}) {
            presses = 0;
            screen.find(u"Button"_s).item()->forceActiveFocus(Qt::TabFocusReason);
            auto tell = [&](QEvent::Type type, quint64 time, bool isRepeated) {
                QKeyEvent event(type, key, Qt::NoModifier, {}, isRepeated);
                event.setTimestamp(time);
                QCoreApplication::sendEvent(Scene::window(), &event);
            };
            // One hold from 1 to 560, with a release and a press at 500 and again at 530. Three
            // presses arrive, and one may count.
            tell(QEvent::KeyPress, 1, false);
            for (quint64 time : {500, 530}) {
                tell(QEvent::KeyRelease, time, isNoticed);
                tell(QEvent::KeyPress, time, isNoticed);
            }
            tell(QEvent::KeyRelease, 560, false);
            EXPECT_EQ(presses, 1) << key;
        }
}

// In a form, it would store what the operator has only begun to type.
TEST_F(KeyTest, AHeldEnterGoesOnIntoNoFieldBehindTheDialog) {
    click(screen.find(u"Field"_s));
    strike(Qt::Key_7);
    CommonTools::TwoBtnTip(u"是否确定退出应用？"_s, [] {});
    do strike(Qt::Key_Tab);
    while (Scene::window()->activeFocusItem() != inDialog("group/CancelButton").item());
    // The first event answers the dialog and closes it. The second, a repeat of the same held key,
    // arrives when the focus is already back on the screen below.
    for (bool isRepeated : {false, true}) {
        QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, u"\r"_s, isRepeated);
        QCoreApplication::sendEvent(Scene::window(), &enter);
    }
    EXPECT_FALSE(isOpen(TipPanelScreen));
    EXPECT_TRUE(isFocusHere());
}

TEST_F(KeyTest, WhatIsCoveredHearsNoneAndIsPassedOver) {
    // The count goes on over both overlays, since presses isn't reset: the click raises it by one
    // in each round, and nothing else may.
    for (int before = 0; const Overlay& cover : covers) {
        click(screen.find(u"Button"_s));
        EXPECT_EQ(presses, ++before);
        cover.open();
        strike(Qt::Key_Space);
        // Tab and a letter by turns, so that a focus that slipped out to the field below would
        // show as text in it.
        for (int stops = 0; stops < 9; ++stops) {
            strike(Qt::Key_Tab);
            strike(Qt::Key_A);
        }
        EXPECT_EQ(presses, before) << cover.screen.prefab.data();
        EXPECT_EQ(screen.find<InputField>(u"Field"_s).text(), QString());
        sendCommand(cover.screen.close);
        strike(Qt::Key_Tab);
        EXPECT_TRUE(isFocusHere());
    }
}

TEST_F(KeyTest, TypingGoesOnWhenAMessageHasClosedByItself) {
    auto field = screen.find<InputField>(u"Field"_s);
    click(field);
    QString typed;
    for (const Overlay& cover : covers) {
        cover.open();
        // The 0 is lost on purpose: it was struck at the overlay, and the field may only get what
        // follows after the close.
        strike(Qt::Key_0);
        EXPECT_FALSE(isFocusHere()) << cover.screen.prefab.data();  // else an input method would write here
        sendCommand(cover.screen.close);
        strike(Qt::Key_1);
        // The field holds "1" after the first overlay and "11" after the second. The strip below
        // takes no keys, so 2 and 3 are both added, which makes "1123".
        EXPECT_EQ(field.text(), typed += u'1') << cover.screen.prefab.data();
    }
    CommonTools::NetWarnTipShow(u"波动"_s);  // covers nothing
    strike(Qt::Key_2);
    CommonTools::NetWarnTipHide();
    strike(Qt::Key_3);
    EXPECT_EQ(field.text(), typed + u"23"_s);
}

// A message corrects a half-typed number to an allowed one, and the rest would be typed behind that.
TEST_F(KeyTest, ANumberGoesOnWhereAMessageHasCutItOff) {
    BoundedSlider distance(52, 76, u"mm"_s);
    auto field = screen.find<InputField>(u"Field"_s);
    distance.attach(screen.find<Slider>(u"Slider"_s), field);
    distance.set(66);
    auto ask = [] { CommonTools::TwoBtnTip(u"检查已结束，是否查看检查报告"_s, [] {}); };

    field.setProperty("isRetyped", true);
    click(field);
    // Leaves a lone 6 in the field, which is below the range of 52 to 76. When the dialog takes
    // the focus, the field shows the limit 52.
    for (Qt::Key key : {Qt::Key_Backspace, Qt::Key_Backspace, Qt::Key_6}) strike(key);
    ask();
    EXPECT_EQ(field.text(), u"52"_s);                // what would be saved
    sendCommand(PanelEvents::PANEL_NONET_TIP_OPEN);  // over the question
    strike(Qt::Key_0);
    sendCommand(NoNetTipScreen.close);
    click(inDialog("group/CancelButton"));
    click(field);  // doesn't mark what was typed
    // The half-typed 6 is back with the cursor behind it, so 4 makes 64. Had the corrected 52
    // stayed, the digit would have gone to that number.
    strike(Qt::Key_4);
    EXPECT_EQ(field.text(), u"64"_s);
    strike(Qt::Key_Return);
    EXPECT_EQ(distance.value(), 64);

    click(field);
    strike(Qt::Key_0);
    ask();
    // A value set meanwhile wins over the half-typed text, which must not come back over it.
    distance.set(60);  // a newer value comes from elsewhere
    click(inDialog("group/CancelButton"));
    EXPECT_EQ(field.text(), u"60"_s);
}

TEST_F(KeyTest, AChoiceGoesOnWhereAMessageHasCutItOff) {
    auto list = screen.find<Dropdown>(u"Dropdown"_s);
    list.setOptions({u"1"_s, u"5"_s, u"15"_s});
    QStringList chosen;
    list.onChoose([&](int index) { chosen += list.options()[index]; });
    list.takeFocus();
    strike(Qt::Key_1);
    CommonTools::TwoBtnTip(u"检查已结束，是否查看检查报告"_s, [] {});
    click(inDialog("group/CancelButton"));
    // The list still remembers the 1 from before the dialog, so 5 makes "15". Begun afresh, it
    // would match the option "5" instead. Nothing is reported until Tab, hence the single entry in
    // chosen.
    strike(Qt::Key_5);
    strike(Qt::Key_Tab);
    EXPECT_EQ(chosen, QStringList{u"15"_s});
}

// An operator who looks the number up in another window hasn't finished typing it.
TEST_F(KeyTest, ANumberGoesOnBehindALookAtAnotherWindow) {
    BoundedSlider distance(52, 76, u"mm"_s);
    auto field = screen.find<InputField>(u"Field"_s);
    distance.attach(screen.find<Slider>(u"Slider"_s), field);
    distance.set(66);
    field.setProperty("isRetyped", true);
    // The field loses the focus twice in the middle of typing. After 6 it may neither take over
    // that number nor correct it to 52: the value stays 66 until Return takes 64.
    for (Qt::Key key : {Qt::Key_6, Qt::Key_4}) {  // the first replaces the old one
        click(field);
        lookElsewhere();
        EXPECT_EQ(distance.value(), 66);
        click(field);
        strike(key);
    }
    strike(Qt::Key_Return);
    EXPECT_EQ(distance.value(), 64);
}

// Else 60, a message and 58 would make 6058.
TEST_F(KeyTest, WhatIsMarkedIsReplacedBehindAMessage) {
    auto field = screen.find<InputField>(u"Field"_s);
    field.setText(u"60"_s);
    click(field);
    QTest::keyClick(Scene::window(), Qt::Key_A, Qt::ControlModifier);
    auto readsAMessage = [] {
        CommonTools::tell(u"串口数据异常"_s);
        click(inDialog("group/SureButton"));
    };
    readsAMessage();
    strike(Qt::Key_5);
    EXPECT_EQ(field.text(), u"5"_s);

    // A mark that was begun leftwards goes on leftwards.
    field.setText(u"1234"_s);
    // Shift and Left mark the 4, and after the message the 34, which 5 replaces: "125". If the
    // mark came back with its cursor at the right end, the second stroke would undo it and give
    // "12354".
    strike(Qt::Key_End);
    auto marksOneMore = [] { QTest::keyClick(Scene::window(), Qt::Key_Left, Qt::ShiftModifier); };
    marksOneMore();
    readsAMessage();
    marksOneMore();
    strike(Qt::Key_5);
    EXPECT_EQ(field.text(), u"125"_s);
}

struct SecondClick : KeyTest {
    static void clickTwice(const SceneObject& object) {
        layOut();
        QTest::mouseDClick(Scene::window(), Qt::LeftButton, {}, middleOf(object));
    }
    // Stands in for a screen that the first click brings up, so that the second click lands on a
    // widget at the same spot.
    SceneObject another() const {  // a screen with the same widgets in their places
        SceneObject next = Scene::instantiate(u"Widgets"_s);
        next.setParent(screen.parent());
        next.fillParent();
        return next;
    }
};

TEST_F(SecondClick, CountsForTheSameButtonButAnswersNoQuestionThatTheFirstHasBrought) {
    clickTwice(screen.find(u"Button"_s));
    EXPECT_EQ(presses, 2);
    int answers = 0;
    // The question asks itself again when answered. The second click of a pair thus meets a new
    // dialog with its button in the same place, and must not answer it.
    std::function<void()> ask = [&] { CommonTools::TwoBtnTip(u"是否确认删除"_s, [&] { ++answers, ask(); }); };
    ask();
    clickTwice(inDialog("group/SureButton"));
    EXPECT_EQ(answers, 1);
    click(inDialog("group/SureButton"));
    EXPECT_EQ(answers, 2);

    // Two presses far apart are meant, however quick.
    Scene::window()->setPosition(50, 90);  // as a window with a frame
    // The second tap lies 180 to the right of the first and counts, though it is quick. The third
    // is 10 from the second and is dropped, so the answers go from 2 to 4.
    for (int x : {-90, 90, 80}) tapAt(middleOf(inDialog("group/SureButton")) + QPoint(x, 0));
    EXPECT_EQ(answers, 4);
}

TEST_F(SecondClick, ReachesNoButtonThatAsksSomethingElseByThen) {
    const SceneObject button = screen.find(u"Button"_s);
    // Added to the handler from SetUp, which still counts. The first click changes the text of the
    // button, and the second would confirm something that wasn't there when the hand began.
    button.as<Button>().onClick([&] { button.setProperty("text", u"标记破裂点"_s); });
    clickTwice(button);
    EXPECT_EQ(presses, 1);
}

TEST_F(SecondClick, UndoesNoTickAndTicksNoOtherBox) {
    const auto toggle = screen.find<Toggle>(u"Toggle"_s);
    for (bool isOn : {true, false}) {
        toggle.setOn(!isOn);
        // Two clicks change the box once; taken singly, they would put it back to where it was.
        clickTwice(toggle);
        EXPECT_EQ(toggle.isOn(), isOn);
    }
    // As in a list that closes up
    Toggle next;
    toggle.onToggle([&](bool) { next = another().find<Toggle>(u"Toggle"_s); });
    clickTwice(toggle);
    EXPECT_FALSE(next.isOn());
}

// In a low window the list may stand over its field.
TEST_F(SecondClick, ChoosesNothingFromAListThatTheFirstHasOpened) {
    const auto list = screen.find<Dropdown>(u"Dropdown"_s);
    list.setIndex(1);
    // Puts the open list over its field, so that the second tap falls on an entry. That tap must
    // leave the index at 1.
    list.property("popup").value<QObject*>()->setProperty("y", 0);
    for (int i = 0; i < 2; ++i) {
        tapAt(middleOf(list));
        layOut();
    }
    EXPECT_EQ(list.index(), 1);
}

TEST_F(SecondClick, ReachesWhatHasTheSameNameButNoAnswerToTheNextPicture) {
    const auto button = screen.find<Button>(u"Button"_s);
    SceneObject next;
    bool isAnswer = false;
    int seconds = 0;
    button.onClick([&] {
        next = another();
        next.find<Button>(u"Button"_s).onClick([&] { ++seconds; });
        // Marks the new button as an answer. In the first round it isn't one and the second click
        // counts; in the second round it is, and seconds stays at 1.
        next.find(u"Button"_s).setProperty("isAnswer", isAnswer);
    });
    clickTwice(button);
    EXPECT_EQ(seconds, 1);
    next.destroy();
    isAnswer = true;
    clickTwice(button);
    EXPECT_EQ(seconds, 1);
}

TEST_F(KeyTest, BelowAVeilTypingGoesOnButNoButtonIsPressed) {
    click(screen.find(u"Button"_s));
    sendCommand(PanelEvents::PANEL_LOADING_OPEN, LoadingParame::Get());
    strike(Qt::Key_Space);
    EXPECT_EQ(presses, 1);
    // Tab leads from the button to the field even below the veil, and the 0 struck there is kept:
    // with the 1 after the close, it makes "01".
    strike(Qt::Key_Tab);
    strike(Qt::Key_0);
    sendCommand(LoadingScreen.close);
    strike(Qt::Key_1);
    EXPECT_EQ(screen.find<InputField>(u"Field"_s).text(), u"01"_s);
}

TEST_F(KeyTest, BelowAVeilAListIsTypedIntoFromItsFirstKey) {
    const auto list = screen.find<Dropdown>(u"Dropdown"_s);
    list.setOptions({u"0.2"_s, u"1.0"_s, u"1.2"_s});
    list.takeFocus();
    sendCommand(PanelEvents::PANEL_LOADING_OPEN, LoadingParame::Get());
    // Space may not open the list below the veil, but the 1 struck next counts as the start of
    // "1.2", which the keys after the close complete.
    strike(Qt::Key_Space);
    EXPECT_FALSE(list.property("down").toBool());
    strike(Qt::Key_1);
    sendCommand(LoadingScreen.close);
    for (Qt::Key key : {Qt::Key_Period, Qt::Key_2, Qt::Key_Tab}) strike(key);
    EXPECT_EQ(list.index(), 2);
}

TEST_F(KeyTest, WhatIsTypedAfterTabReplacesWhatStood) {
    const auto field = screen.find<InputField>(u"Field"_s);
    field.setText(u"60"_s);
    click(screen.find(u"Button"_s));
    strike(Qt::Key_Tab);
    strike(Qt::Key_7);
    EXPECT_EQ(field.text(), u"7"_s);
}

TEST_F(KeyTest, TabGoesOnBehindAFieldAfterEnterAndTakesWhatIsMarkedInAList) {
    click(screen.find(u"Field"_s));
    // Return must leave the focus order where it was. From the field, two Tabs lead to the list,
    // Space opens it, Down marks the next entry, and the last Tab takes it.
    for (Qt::Key key : {Qt::Key_Return, Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Space, Qt::Key_Down, Qt::Key_Tab})
        strike(key);
    EXPECT_EQ(screen.find<Dropdown>(u"Dropdown"_s).index(), 1);
}

}  // namespace
