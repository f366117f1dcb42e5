/*
 * Plays the operator on the widgets of a test scene: it sends keys, clicks, drags and pastes to
 * the window and compares texts, places, pictures and callbacks. WidgetTest opens the scene anew
 * for each of its tests and empties widgetCalls, to which many callbacks append words, so that one
 * string shows what was told and in which order. SwapTest adds a panel whose rows change places by
 * dragging, and TypedChoice a dropdown that is operated by typing and notes what was chosen. The
 * test of the curve needs no scene.
 */
#include "core/ui/uiwidgets.h"

#include <gtest/gtest.h>

#include <QClipboard>
#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QStyleHints>

#include "core/ui/boundedslider.h"
#include "core/ui/loadingtext.h"
#include "core/ui/swappanel.h"
#include "core/ui/uicurve.h"
#include "platform/intent.h"
#include "support/screens.h"
#include "support/support.h"

namespace {

std::string widgetCalls;

TEST(UICurve, PassesThroughItsPoints) {
    UICurve curve;
    curve.controlPoints = {{0, 0}, {100, 50}};
    QList<QPointF> line = curve.linePoints();
    // A piece between two points is drawn in ten steps, both ends included; index 5 is its middle,
    // and with a third point index 10 is where the pieces meet.
    ASSERT_EQ(line.size(), 11);
    EXPECT_EQ(line.first(), QPointF(0, 0));
    EXPECT_EQ(line[5], QPointF(50, 25));
    EXPECT_EQ(line.last(), QPointF(100, 50));
    curve.controlPoints += {200, 0};
    EXPECT_EQ(curve.linePoints()[10], QPointF(100, 50));
    // This fits a Catmull-Rom curve, which halfway weighs four points by -1, 9, 9 and -1 over 16,
    // with the first point doubled as its own neighbour: x is (900 - 200) / 16 = 43.75 and y is
    // 450 / 16 = 28.125.
    EXPECT_EQ(curve.linePoints()[5], QPointF(43.75, 28.125));
    curve.smoothCurve = false;
    EXPECT_EQ(curve.linePoints(), curve.controlPoints);
}

// Gives each test its own copy of the widgets, as tests change, hide or even destroy them. The
// mouse helpers take places in the window.
struct WidgetTest : testing::Test {
    void SetUp() override {
        Scene::open(u"test"_s);
        root = Scene::instantiate(u"Widgets"_s);
        // Canvas belongs to the scene, so the scene has to be open before this.
        root.setParent(Scene::find(u"Canvas"_s));
        root.fillParent();
        widgetCalls.clear();
    }
    static void press(QPoint place) { QTest::mousePress(Scene::window(), Qt::LeftButton, {}, place); }
    static void move(QPoint place) { QTest::mouseMove(Scene::window(), place); }
    static void release(QPoint place) { QTest::mouseRelease(Scene::window(), Qt::LeftButton, {}, place); }

    SceneObject root;
};

// The callbacks log a drag as the name of the row, an exchange as both names joined and the end as
// "end": a dropped on c gives "a ac end ".
struct SwapTest : WidgetTest {
    void SetUp() override {
        WidgetTest::SetUp();
        panel = std::make_unique<SwapPanel>(root.find(u"Items"_s));
        addItems();
        panel->OnBeginDragAct = [](const SceneObject& item) {
            widgetCalls += item.name().toStdString() + ' ';
        };
        panel->ChangeSucAct = [](const SceneObject& dragged, const SceneObject& target) {
            widgetCalls += (dragged.name() + target.name()).toStdString() + ' ';
        };
        panel->OnEndDragAct = [] { widgetCalls += "end "; };
    }
    void addItems() {
        for (const SceneObject& item : root.find(u"Items"_s).children()) panel->AddItem(item);
    }
    std::string order() {
        std::string names;
        for (const SceneObject& item : root.find(u"Items"_s).children()) names += item.name().toStdString();
        return names;
    }
    void drag(const char* name, QPoint goal) {
        // Taken before the press, because the row leaves its place once it is dragged.
        QPoint from = middleOf(root.find(u"Items/"_s + QLatin1StringView(name)));
        press(from);
        // A stop halfway gives the panel more than one move to follow, as a hand would.
        move((from + goal) / 2);
        move(goal);
        release(goal);
    }
    QPoint at(const char* name) { return middleOf(root.find(u"Items/"_s + QLatin1StringView(name))); }

    // Declared in the derived fixture, so it is destroyed before root, whose rows it uses.
    std::unique_ptr<SwapPanel> panel;
};

TEST_F(SwapTest, AnItemDroppedOnAnotherTakesItsPlace) {
    QPoint a = at("a"), c = at("c");
    drag("a", c);
    // Half of the way back: the exchange needs two such ticks, so the rows are still moving when b
    // is dragged, and no "b " is logged.
    tick(1, 0.1);
    drag("b", a);  // not while these are on their way
    EXPECT_EQ(widgetCalls, "a ");
    tick(1, 0.1);
    EXPECT_EQ(widgetCalls, "a ac end ");
    // The children themselves have changed their order, not only their places on the screen.
    EXPECT_EQ(order(), "cba");
    EXPECT_EQ(at("a"), c);
    EXPECT_EQ(at("c"), a);
}

TEST_F(SwapTest, AnItemDroppedElsewhereGoesBack) {
    QPoint b = at("b");
    // No row lies 300 below, so the drag ends without an exchange.
    drag("b", b + QPoint(0, 300));
    tick(2, 0.1);
    EXPECT_EQ(widgetCalls, "b end ");
    EXPECT_EQ(at("b"), b);
}

TEST_F(SwapTest, AListThatIsRefilledDuringADragStaysInUse) {
    press(at("a"));
    move(at("b"));
    // The row in the hand is taken from the panel before the release. The drag must still be
    // ended, else the panel would take no further one after addItems.
    panel->ClearItem();
    release(at("b"));
    tick(2, 0.1);
    addItems();
    drag("b", at("c"));
    tick(2, 0.1);
    EXPECT_EQ(widgetCalls, "a end b bc end ");
}

TEST_F(SwapTest, ARowThatGoesDuringTheDragIsExchangedWithNothing) {
    drag("a", at("c"));
    // The target goes between the drop and the end of the movement. The exchange is then not told,
    // but the end is, and a keeps its place before b.
    root.find(u"Items/c"_s).destroy();
    tick(2, 0.1);
    EXPECT_EQ(widgetCalls, "a end ");
    EXPECT_EQ(order(), "ab");
}

TEST_F(WidgetTest, ADimmedButtonKeepsItsColour) {
    auto button = root.find<Button>(u"Button"_s);
    button.as<Graphic>().setColor(Qt::red);
    button.setDimmed(true);
    // Dimming must not show in the colour that code reads back, or setting that colour again would
    // make it permanent.
    EXPECT_EQ(button.as<Graphic>().color(), Qt::red);
}

TEST_F(WidgetTest, ADropdownStaysWithinItsOptionsAndClosesForADialog) {
    auto list = root.find<Dropdown>(u"Dropdown"_s);
    // The index is held within the options: 9 becomes 1, the last of two, and -1 becomes 0.
    list.setIndex(9);
    EXPECT_EQ(list.index(), 1);
    list.setIndex(-1);
    EXPECT_EQ(list.index(), 0);

    QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(list));
    SceneObject options(list.property("optionList").value<QQuickItem*>());
    ASSERT_TRUE(options.activeInHierarchy());
    // Stands for a dialog that takes the focus; the open list has to close by that alone.
    root.find(u"Text"_s).takeFocus();
    EXPECT_FALSE(options.activeInHierarchy());
}

TEST_F(WidgetTest, TabShowsWhereItHasLed) {
    const QImage before = windowPicture();
    const QQuickItem* first = nullptr;
    // Goes round by Tab until the first stop comes again. That stop has the count 0, so a count of
    // 7 on the return means seven different stops.
    for (int stops = 0;; ++stops) {
        QTest::keyClick(Scene::window(), Qt::Key_Tab);
        const QQuickItem* stop = Scene::window()->activeFocusItem();
        if (stop == first) {
            EXPECT_EQ(stops, 7);
            break;
        }
        // Wherever Tab leads, something in the picture has to mark the place.
        EXPECT_NE(windowPicture(), before) << stop->metaObject()->className();
        if (!first) first = stop;
    }
    // A click moves the focus too, but shows no such mark, so the picture is the first one again.
    QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(root.find(u"Entry"_s)));
    EXPECT_EQ(windowPicture(), before);
}

// Starts with the focus on the dropdown, so that a test can type at once. chosen holds the texts
// of the options that were told, in their order, and stays empty as long as a choice is only
// shown.
struct TypedChoice : WidgetTest {
    void SetUp() override {
        WidgetTest::SetUp();
        list = root.find<Dropdown>(u"Dropdown"_s);
        // Looked up when the choice is told, since a test may have replaced the options by then.
        list.onChoose([this](int index) { chosen += list.options()[index]; });
        list.takeFocus();
    }
    static void type(const QString& text) {
        // Control characters are struck as keys: \b is Backspace and \x1b is Escape. The keys must
        // be Latin-1, so tests type 2015 and not the sign behind it.
        for (QChar key : text) QTest::keyClick(Scene::window(), key.toLatin1());
    }
    static void strike(Qt::Key key) { QTest::keyClick(Scene::window(), key); }

    Dropdown list;
    QStringList chosen;
};

TEST_F(TypedChoice, IsToldOnceThoughItBringsOtherOptions) {
    // Joins the handler of SetUp instead of replacing it. It exchanges the options in the midst of
    // the choice, and the index it sets must not be told as another one.
    list.onChoose([this](int) {
        list.setOptions({u"c"_s, u"a"_s, u"b"_s});
        list.setIndex(0);
    });
    // Return takes the choice from the open list, Tab does so by leaving; either way it counts
    // once.
    for (Qt::Key end : {Qt::Key_Return, Qt::Key_Tab}) {
        list.setOptions({u"a"_s, u"b"_s, u"c"_s});
        list.setIndex(0);
        list.takeFocus();
        for (Qt::Key key : {Qt::Key_Space, Qt::Key_Down, Qt::Key_Down, end}) strike(key);
        EXPECT_EQ(chosen.size(), 1) << chosen.join(u' ').toStdString();
        chosen.clear();
    }
}

TEST_F(TypedChoice, CountsTogether) {
    QStringList years;
    for (int year = 1970; year <= 2026; ++year) years += format(u"{0}年", year);
    // Each case begins at the first option, which therefore is the expected choice where nothing
    // fits. Keys add up while they fit: 2016, Backspace and 4 make 2014. When they fit no longer,
    // a new number may begin: in 512 the 5 finds 5月, 51 finds nothing, and 12 finds 12月. Numbers
    // are compared by value, so 2.5 finds +2.50D, and a missing sign, a comma or a missing zero
    // before the point does no harm.
    const struct {
        QStringList options;
        QString typed, choice;
    } cases[] = {
        {years, u"2015"_s, u"2015年"_s},
        {years, u"2016\b4"_s, u"2014年"_s},
        {years, u"20152013"_s, u"2013年"_s},
        {years, u"2015x"_s, u"2015年"_s},
        {{u"1月"_s, u"2月"_s, u"3月"_s, u"11月"_s, u"12月"_s}, u"12"_s, u"12月"_s},
        {{u"5分钟"_s, u"10分钟"_s, u"15分钟"_s}, u"15"_s, u"15分钟"_s},
        {{u"+2.0D"_s, u"-1.00D"_s, u"-1.50D"_s}, u"-1.5"_s, u"-1.50D"_s},
        {{u"0.3"_s, u"0.25"_s, u"0.2"_s}, u"0.2"_s, u"0.2"_s},
        {{u"+2.00D"_s, u"+2.50D"_s}, u"2.5"_s, u"+2.50D"_s},
        {{u"-0.5D"_s, u"-1.00D"_s, u"-1.50D"_s}, u"1.5d"_s, u"-1.50D"_s},
        {{u"0.1"_s, u"0.25"_s, u"0.5(20/40)"_s}, u".5"_s, u"0.5(20/40)"_s},
        {{u"-1.00D"_s, u"-1.50D"_s, u"-5.0D"_s}, u"1,5"_s, u"-1.50D"_s},
        // Text that fits no option leaves the old choice.
        {{u"+0.5D"_s, u"+1.00D"_s, u"+2.0D"_s}, u"1.25"_s, u"+0.5D"_s},
        {{u"+0.5D"_s, u"+1.00D"_s, u"+2.0D"_s}, u"-1"_s, u"+0.5D"_s},
        {{u"0.12"_s, u"0.3"_s, u"2.0"_s}, u"0.32"_s, u"0.12"_s},
        {{u"1"_s, u"2"_s, u"5"_s, u"20"_s}, u"25"_s, u"1"_s},
        {{u"1"_s, u"2"_s, u"5"_s, u"20"_s}, u"2.5"_s, u"1"_s},
        {{u"1"_s, u"2"_s, u"5"_s, u"20"_s}, u"2/5"_s, u"1"_s},
        {{u"4△"_s, u"5△"_s, u"20△"_s}, u"2"_s, u"4△"_s},
        {{u"5"_s, u"10"_s}, u"10\b\b"_s, u"5"_s},
        {{u"5"_s, u"10"_s}, u"10\x1b"_s, u"5"_s},
        {{u"li.na"_s, u"Wang.yi"_s}, u"wu"_s, u"li.na"_s},
        // A wrong one, and at once the right one
        {{u"2月"_s, u"5月"_s, u"10月"_s, u"12月"_s}, u"512"_s, u"12月"_s},
        {{u"2月"_s, u"5月"_s, u"10月"_s, u"12月"_s}, u"125"_s, u"5月"_s},
        {{u"0.12"_s, u"0.2"_s, u"0.5"_s, u"1.2"_s}, u"0.51.2"_s, u"1.2"_s},
        {{u"-6.00D"_s, u"-8.00D"_s}, u"-6-8"_s, u"-8.00D"_s},
        // A forgotten point
        {{u"0.4"_s, u"1.0"_s, u"1.2"_s, u"2.0"_s}, u"12"_s, u"0.4"_s},
        {{u"-1.00D"_s, u"-1.50D"_s, u"-5.0D"_s}, u"15"_s, u"-1.00D"_s},
        {{u"-1.00D"_s, u"-0.5D"_s, u"-5.0D"_s}, u"05"_s, u"-1.00D"_s},
        {{u"左眼"_s, u"右眼"_s}, u"1"_s, u"左眼"_s},
        {{u"li.na"_s, u"Wang.yi"_s}, u"wa"_s, u"Wang.yi"_s},
    };
    for (const auto& c : cases) {
        list.setOptions(c.options);
        list.setIndex(0);
        list.takeFocus();
        type(c.typed);
        // Typing only shows the choice in the dropdown; it is told when the focus leaves, as
        // happens below.
        EXPECT_EQ(chosen, QStringList()) << qPrintable(c.typed);  // on the way
        EXPECT_EQ(list.find<Text>(u"Text"_s).text(), c.choice) << qPrintable(c.typed);
        root.find(u"Button"_s).takeFocus();
        EXPECT_EQ(list.options()[list.index()], c.choice) << qPrintable(c.typed);
        // Leaving has told the choice, which would otherwise spoil the check of the next case.
        chosen.clear();
    }
}

TEST_F(TypedChoice, OfATextIsThatOrItsBeginningAlsoWithDigits) {
    // With this set, digits are the beginning of a text and not a number: 12w finds 12wang. A full
    // match goes first, so li is chosen although liwei stands before it.
    list.setProperty("hasTexts", true);
    list.setOptions({u"12li"_s, u"12wang"_s, u"13800001111"_s, u"liwei"_s, u"li"_s});
    for (const char* typed : {"12w", "138", "li"}) {
        type(QString::fromLatin1(typed));
        strike(Qt::Key_Return);
    }
    EXPECT_EQ(chosen, QStringList({u"12wang"_s, u"13800001111"_s, u"li"_s}));
}

TEST_F(TypedChoice, BeginsAnewAfterAPause) {
    list.setOptions({u"1月"_s, u"2月"_s, u"12月"_s});
    type(u"1"_s);
    // Lets the pause end at once instead of waiting for it. Without a pause 1 and 2 would together
    // make 12月.
    QMetaObject::invokeMethod(list.property("pause").value<QObject*>(), "triggered");
    type(u"2"_s);
    // Moves on from 2月 to the option below it, after 2月 itself has been told.
    strike(Qt::Key_Down);
    EXPECT_EQ(chosen, QStringList({u"1月"_s, u"2月"_s, u"12月"_s}));
}

TEST_F(TypedChoice, IsOnlyMarkedInAnOpenList) {
    list.setOptions({u"5"_s, u"10"_s, u"15"_s, u"20"_s});
    // In an open list typing and Down only move the mark, from 15 to 20 here. Escape gives the
    // mark up, and Return makes it the choice.
    for (Qt::Key end : {Qt::Key_Escape, Qt::Key_Return}) {
        strike(Qt::Key_Space);
        type(u"15"_s);
        strike(Qt::Key_Down);
        EXPECT_EQ(chosen, QStringList());
        strike(end);
    }
    EXPECT_EQ(chosen, QStringList{u"20"_s});
}

// Otherwise a button that closes the list would save the old choice.
TEST_F(TypedChoice, CountsWhenAPressElsewhereClosesTheList) {
    list.setOptions({u"5"_s, u"10"_s, u"15"_s, u"20"_s});
    strike(Qt::Key_Space);
    type(u"15"_s);
    // Only pressed, not released: the choice must be told before a click on the other widget can
    // come about.
    QTest::mousePress(Scene::window(), Qt::LeftButton, {}, middleOf(root.find(u"Entry"_s)));
    EXPECT_EQ(chosen, QStringList{u"15"_s});
}

TEST_F(TypedChoice, StaysWhenTheListIsOnlyLookedAt) {
    list.setOptions({u"5"_s, u"10"_s, u"15"_s});
    type(u"15"_s);
    // Opens the list while 15 is typed but not yet confirmed. Neither this nor the Escape may lose
    // the 15 or tell it twice.
    QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(list));
    strike(Qt::Key_Escape);
    EXPECT_EQ(chosen, QStringList{u"15"_s});
}

TEST_F(TypedChoice, GoesOnBehindALookAtAnotherWindow) {
    list.setOptions({u"5"_s, u"10"_s, u"15"_s});
    for (bool clicksBack : {false, true}) {
        list.setIndex(0);
        list.takeFocus();
        // The 1 is typed before the look away and the 5 after it. Together they make 15, while the
        // 5 alone would find the first option.
        type(u"1"_s);
        lookElsewhere();
        // The operator may also come back by clicking the dropdown itself, which must not end the
        // number either.
        if (clicksBack) QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(list));
        type(u"5"_s);
        strike(Qt::Key_Return);
        EXPECT_EQ(chosen, QStringList{u"15"_s});
        chosen.clear();
    }
}

// A dropdown without a choice shows a value of its own, which must stay.
TEST_F(TypedChoice, IsNoneWhenNothingWasMarked) {
    // Set as a property, since setIndex would turn -1 into 0.
    list.setProperty("currentIndex", -1);
    for (Qt::Key end : {Qt::Key_Tab, Qt::Key_Return}) {
        list.takeFocus();
        // X fits no option, so the list closes with nothing marked and nothing may be told.
        for (Qt::Key key : {Qt::Key_Space, Qt::Key_X, end}) strike(key);
    }
    EXPECT_EQ(chosen, QStringList());
}

TEST_F(TypedChoice, CountsNoMoreWhenItsOptionsOrItsScreenHaveGone) {
    // The hiding stands last, because a further round could not give the focus to a dropdown on a
    // hidden screen.
    const std::function<void()> changes[] = {[this] { list.setOptions({u"15"_s}); },
                                             [this] { root.setActive(false); }};
    for (const auto& change : changes) {
        list.setOptions({u"5"_s, u"10"_s, u"15"_s});
        list.takeFocus();
        strike(Qt::Key_Space);
        type(u"10"_s);
        // Comes while 10 is marked in the open list. The mark belongs to what has gone, so the
        // loss of focus that follows must not make it a choice.
        change();
        root.find(u"Button"_s).takeFocus();
        EXPECT_EQ(chosen, QStringList());
        EXPECT_EQ(list.index(), 0);
    }
}

TEST_F(TypedChoice, KeepsItsMarkWhileTheListScrollsUnderTheMouse) {
    QGuiApplication::styleHints()->setUseHoverEffects(true);  // as a desktop does
    QStringList years;
    for (int year = 1970; year <= 2026; ++year) years += format(u"{0}年", year);
    list.setOptions(years);
    strike(Qt::Key_Space);
    // The rows need their places before the mouse can be put over them.
    layOut();
    // Two moves, so that the mouse has really moved over the rows before it rests there.
    for (int y : {180, 200}) QTest::mouseMove(Scene::window(), middleOf(list) + QPoint(0, y), 50);
    for (QChar digit : u"2015"_s) {
        type(digit);
        // Gives the list time to scroll to the typed year. The row that comes to lie under the
        // resting mouse must not take the mark.
        QTest::qWait(50);
        layOut();
    }
    strike(Qt::Key_Return);
    EXPECT_EQ(chosen, QStringList{u"2015年"_s});
}

TEST_F(WidgetTest, ABoundedSliderRoundsUpAndKeepsWhatIsTypedWithinItsBounds) {
    auto slider = root.find<Slider>(u"Slider"_s);
    auto field = root.find<InputField>(u"Field"_s);
    BoundedSlider minutes(1, 30, u"min"_s);
    minutes.attach(slider, field);
    // Each whole number goes to a slider position and back. As values are rounded up, a tiny error
    // in that position would make 7 an 8.
    for (int whole = 1; whole <= 30; ++whole) {
        minutes.set(whole);
        raise(slider, "moved");
        EXPECT_EQ(minutes.value(), whole);
    }
    // 0.01 of the way from 1 to 30 is 1.29, which is rounded up to 2.
    slider.setValue(0.01);
    raise(slider, "moved");
    EXPECT_EQ(field.text(), u"2"_s);
    // The order matters: the empty text keeps the 30 left by the case before it. 45 and 0 are
    // brought to the nearest bound, and 2.5 is rounded up.
    for (auto [typed, value] : {std::pair{"45", 30}, {"", 30}, {"2.5", 3}, {"0", 1}, {"12", 12}}) {
        field.setText(QString::fromUtf8(typed));
        raise(field, "editingFinished");
        EXPECT_EQ(minutes.value(), value) << typed;
    }
    slider.takeFocus();
    // An arrow key moves by one whole minute, from the 12 typed last to 13 and back.
    for (auto [key, value] : {std::pair{Qt::Key_Right, 13}, {Qt::Key_Left, 12}}) {
        QTest::keyClick(Scene::window(), key);
        EXPECT_EQ(minutes.value(), value);
    }
    // At 15.1, where the handle's middle may stand between 20 and 460.
    QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(slider) + QPoint(-240 + 20 + 214, 0));
    // 214 of the 440 between those ends, times 29, plus 1 is 15.1, so rounding up gives 16.
    EXPECT_EQ(minutes.value(), 16);
}

// Else 60, a click and 64 would make 6064.
TEST_F(WidgetTest, TheFirstClickMarksANumberAndTheNextPlacesTheCursor) {
    auto field = root.find<InputField>(u"Field"_s);
    field.setProperty("isRetyped", true);
    field.setText(u"+1.50"_s);
    const QPoint place = middleOf(field);
    // Does what it is given and returns the text that is marked afterwards.
    auto marks = [&](const std::function<void()>& touch) {
        touch();
        return field.property("selectedText").toString();
    };
    auto click = [&] { QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, place); };
    field.takeFocus();
    // Leaves the text as it was, but counts as typing, so the next click must not mark the number.
    for (auto key : {Qt::Key_5, Qt::Key_Backspace}) QTest::keyClick(Scene::window(), key);
    EXPECT_EQ(marks(click), QString());  // the operator corrects what was typed
    root.find(u"Button"_s).takeFocus();
    EXPECT_EQ(marks(click), u"+1.50"_s);
    EXPECT_EQ(marks(click), QString());
    // Takes in the sign and the point, not just the digits under the mouse.
    EXPECT_EQ(marks([&] { QTest::mouseDClick(Scene::window(), Qt::LeftButton, {}, place); }), u"+1.50"_s);
    root.find(u"Button"_s).takeFocus();
    // The focus is there before the tap, which still counts as the first one and marks the number.
    field.takeFocus();  // as by Tab, or behind a dialog
    EXPECT_EQ(marks([&] { tapAt(place); }), u"+1.50"_s);
    root.find(u"Button"_s).takeFocus();
    const QPoint begin = place - QPoint(216, 0), end = begin + QPoint(25, 0);
    // What the operator marks by dragging stays as it is, even on the first touch: 25 pixels cover
    // "+1" only.
    EXPECT_EQ(marks([&] { press(begin), move(end), release(end); }), u"+1"_s);
    EXPECT_EQ(marks([&] { press(begin), release(begin); }), QString());
    root.find(u"Button"_s).takeFocus();
    field.setText({});
    field.takeFocus();
    QInputMethodEvent composing(u"li"_s, {});
    QCoreApplication::sendEvent(field.item(), &composing);
    // A click amid a composition must leave the unfinished text alone.
    click();
    EXPECT_EQ(field.property("preeditText").toString(), u"li"_s);
}

TEST_F(WidgetTest, WhatIsPastedBringsNothingUnseen) {
    auto field = root.find<InputField>(u"Field"_s);
    field.takeFocus();
    // Holds line breaks, a tab and two invisible signs for the direction of writing. The tab
    // becomes a space, and the rest goes.
    QGuiApplication::clipboard()->setText(u"\n张三\t\u202d13800001111\u202c\r\n"_s);
    QTest::keyClick(Scene::window(), Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(field.text(), u"张三 13800001111"_s);
    // A space at the end may stand while one is typing and is dropped when the focus leaves.
    QTest::keyClick(Scene::window(), Qt::Key_Space);
    root.find<Button>(u"Button"_s).takeFocus();
    EXPECT_EQ(field.text(), u"张三 13800001111"_s);

    // Qt's number for the echo mode that hides the text. Blanks may be part of a password, so
    // there they stay.
    constexpr int password = 2;
    field.setProperty("echoMode", password);
    field.setText(u" abc "_s);
    field.takeFocus();
    root.find<Button>(u"Button"_s).takeFocus();
    EXPECT_EQ(field.text(), u" abc "_s);
}

TEST_F(WidgetTest, AButtonTellsWhenAFingerComesAndGoes) {
    auto button = root.find<Button>(u"Button"_s);
    ButtonHandler handler(button);
    handler.Init([] { widgetCalls += "down "; }, [] { widgetCalls += "up "; });
    QPoint place = middleOf(button);
    press(place);
    EXPECT_EQ(button.scale(), 0.95);
    // Leaving the button with the finger still down undoes the shrinking, but coming back must not
    // be told as a second press.
    move(place + QPoint(0, 200));
    EXPECT_EQ(button.scale(), 1);
    move(place);
    release(place);
    EXPECT_EQ(widgetCalls, "down up ");
}

TEST_F(WidgetTest, ASliderTellsWhenItIsHeld) {
    auto slider = root.find<Slider>(u"Slider"_s);
    SliderExpand handler(slider);
    handler.onBeginDrag = [](double value) { widgetCalls += format(u"from {0} ", value).toStdString(); };
    handler.onEndDrag = [](double value) { widgetCalls += format(u"to {0} ", value).toStdString(); };
    QPoint place = middleOf(slider);
    press(place);
    move(place + QPoint(50, 0));
    // Far beyond the end, so the value stops at 1. Two moves still make one drag, whose beginning
    // tells the value before it, 0.5.
    move(place + QPoint(500, 0));
    release(place + QPoint(500, 0));
    EXPECT_EQ(widgetCalls, "from 0.5 to 1 ");
}

TEST_F(WidgetTest, TheEndOfAnEditIsToldOnce) {
    auto field = root.find<InputField>(u"Field"_s);
    field.onEndEdit([](const QString& text) { widgetCalls += text.toStdString() + ' '; });
    auto tap = [](QPoint place) {
        press(place);
        release(place);
    };
    auto type = [](const char* text) {
        for (; *text; ++text) QTest::keyClick(Scene::window(), *text);
    };
    QPoint elsewhere = middleOf(root.find(u"Button"_s));
    tap(middleOf(field));
    // Return ends the edit. The tap elsewhere then takes the focus away, but as nothing was typed
    // since, nothing is told again.
    type("12\r");
    EXPECT_EQ(widgetCalls, "12 ");
    tap(elsewhere);
    EXPECT_EQ(widgetCalls, "12 ");
    tap(middleOf(field));
    // Goes behind the 12 that is still there, hence 123.
    type("3");
    tap(elsewhere);
    EXPECT_EQ(widgetCalls, "12 123 ");
    tap(middleOf(field));
    // The field goes while it has the focus; losing it this way must not call the handler.
    root.destroy();  // what is gone tells nothing
    EXPECT_EQ(widgetCalls, "12 123 ");
}

TEST_F(WidgetTest, APressHoldsUntilTheNextOneOrUntilSomethingIsTyped) {
    auto button = root.find<Button>(u"Button"_s);
    // Empty until the click, because an Intent belongs to the press during which it is made. Both
    // handlers make theirs in the same press, and neither may end the other's.
    std::optional<Intent> first, last;
    button.onClick([&] { first.emplace(); });
    button.onClick([&] { last.emplace(); });
    raise(button, "clicked");
    tick();
    EXPECT_TRUE(first->holds() && last->holds());
    // While this is set, a click does not count as the operator's, so it must not end what the
    // operator began.
    Intent::isAside = true;  // a dialog came by itself
    raise(button, "clicked");
    Intent::isAside = false;
    EXPECT_TRUE(last->holds());
    tick();
    // Return may just repeat the press and leaves the intent standing, while the digit further
    // down is new input and ends it.
    QTest::keyClick(Scene::window(), Qt::Key_Return);  // once more
    EXPECT_TRUE(last->holds());
    tick();
    QTest::keyClick(Scene::window(), Qt::Key_1);
    EXPECT_FALSE(last->holds());

    using Told = std::pair<const char*, const char*>;  // also what no code hears
    for (auto [widget, signal] : {Told{"Entry", "clicked"}, {"Toggle", "toggled"}, {"Slider", "moved"}}) {
        const Intent other;
        tick();
        raise(root.find(QString::fromLatin1(widget)), signal);
        EXPECT_FALSE(other.holds()) << widget;
    }
    const Intent other;
    tick();
    // This signal carries the index of the option, so it is invoked with an argument.
    QMetaObject::invokeMethod(root.find(u"Dropdown"_s).item(), "activated", Q_ARG(int, 1));
    EXPECT_FALSE(other.holds());

    // An input method puts its composition away some time after the press that ended it.
    const Intent composed;
    // An empty composition only clears the old one and ends nothing; one with letters is typing.
    for (const auto& [preedit, isTyping] : {std::pair(u""_s, false), {u"wang"_s, true}}) {
        tick();
        QInputMethodEvent event(preedit, {});
        QCoreApplication::sendEvent(Scene::window(), &event);
        EXPECT_EQ(composed.holds(), !isTyping);
    }
}

TEST_F(WidgetTest, OnePieceOfATextIsLargerThanTheOthers) {
    auto text = root.find<Text>(u"Text"_s);  // of size 24
    LoadingTextExpand expand(text);
    expand.Show({u"加"_s, u"载"_s, u"中"_s});
    // Pieces are counted from 0, so 2 enlarges the third.
    EXPECT_EQ(expand.GetContent(2), u"加载<size=29>中</size>"_s);
    QStringList shown;
    for (int step = 0; step < 4; ++step) {
        // Each tick is long enough for one step. With three pieces the fourth step shows the first
        // again.
        tick(1, 0.12);
        shown += text.text();
    }
    // The widget gives the size back as a span, which stands before the enlarged piece: first at
    // the very beginning, then behind the first piece.
    EXPECT_TRUE(shown[0].startsWith(u"<span"_s) && shown[1].startsWith(u"加<span"_s)) << qPrintable(shown[1]);
    EXPECT_EQ(shown[3], shown[0]);
}

TEST_F(WidgetTest, TheListOfADropdownIsAsWideAsItInEveryWindow) {
    auto dropdown = root.find<Dropdown>(u"Dropdown"_s);
    auto right = [](const QQuickItem* item) { return item->mapToScene({item->width(), 0}).x(); };
    Scene::window()->resize(960, 540);
    // The new size takes effect only after some events, and the click below relies on the scale.
    ASSERT_TRUE(pumpUntil([] { return Scene::root().scale() == 0.5; }));
    // middleOf gives the place at full scale, so at half scale the window needs half of it.
    QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(dropdown) / 2);
    auto* list = dropdown.property("optionList").value<QQuickItem*>();
    ASSERT_TRUE(list->isVisible());
    // Both edges are measured in the scene, so a list that missed the scaling would end elsewhere
    // than its dropdown.
    EXPECT_EQ(right(list->parentItem()), right(dropdown.item()));
}

}  // namespace
