/*
 * Opens a fresh test scene for each scene test and checks the object handles against the Qt items
 * behind them. Lookup, geometry, visibility, sibling order, clicks and keys are covered. Some
 * effects show only after tick(), such as a destroyed object's handle turning false or a released
 * key being reported.
 */
#include "platform/scene.h"

#include <gtest/gtest.h>

#include "platform/keyboard.h"
#include "platform/widgets.h"
#include "support/scene.h"
#include "support/support.h"

namespace {

struct SceneTest : testing::Test {
    void SetUp() override { Scene::open(u"test"_s); }
    SceneObject canvas() { return Scene::find(u"Canvas"_s); }
};

TEST_F(SceneTest, FindsObjectsByTheirPath) {
    ASSERT_TRUE(Scene::find(u"Canvas/Bg"_s));
    EXPECT_FALSE(Scene::find(u"Canvas/None"_s));
    // An empty path leads to the object itself.
    EXPECT_EQ(canvas().find(QString()), canvas());
    EXPECT_FALSE(canvas().find<Button>(u"Bg"_s));
    EXPECT_EQ(takeLog(), QStringList());
}

TEST_F(SceneTest, PositionsCountFromTheCentreUpwards) {
    SceneObject background = Scene::find(u"Canvas/Bg"_s);
    EXPECT_EQ(background.position(), QPointF(0, 0));
    SceneObject object = Scene::instantiate(u"UI/Stage"_s);
    object.setParent(canvas());
    object.setSize({200, 100});
    object.setPosition({-300, 40});
    // Resizing after placing must leave the position alone, as it is the object's middle that is
    // placed.
    object.setSize({100, 50});
    EXPECT_EQ(object.position(), QPointF(-300, 40));
    EXPECT_EQ(object.worldPosition(), QPointF(-300, 40));
    // Qt counts from the top left corner and downwards. The middle lies at 960, 540, so x is 960 -
    // 300 - 50 = 610 and y is 540 - 40 - 25 = 475, with half of the size taken off each.
    EXPECT_EQ(object.property("x").toDouble(), 960 - 300 - 50);
    EXPECT_EQ(object.property("y").toDouble(), 540 - 40 - 25);
    object.setTurn(90);
    EXPECT_EQ(object.property("rotation").toDouble(), -90);
}

TEST_F(SceneTest, KnowsItsOwnStateBelowAHiddenParent) {
    SceneObject background = Scene::find(u"Canvas/Bg"_s);
    canvas().setActive(false);
    EXPECT_TRUE(background.activeSelf());
    EXPECT_FALSE(background.activeInHierarchy());
    // Hidden on its own account now, the background stays hidden when its parent is shown again.
    background.setActive(false);
    canvas().setActive(true);
    EXPECT_FALSE(background.activeInHierarchy());
}

TEST_F(SceneTest, OrdersSiblingsAndForgetsDestroyedOnes) {
    QList<SceneObject> made;
    for (int i = 0; i < 3; ++i) {
        made += Scene::instantiate(u"UI/Stage"_s);
        made[i].setParent(Scene::find(u"TopCanvas"_s));
    }
    // The order goes from 0 1 2 to 1 2 0 here, and to 2 1 0 with the next line.
    made[0].setAsLastSibling();
    made[2].setSiblingIndex(0);
    EXPECT_EQ(Scene::find(u"TopCanvas"_s).children(), (QList{made[2], made[1], made[0]}));
    // The parent's list loses the object at once, while the handle is only expected to be false
    // after the next tick.
    made[1].destroy();
    EXPECT_EQ(Scene::find(u"TopCanvas"_s).children(), (QList{made[2], made[0]}));
    tick();
    EXPECT_FALSE(made[1]);
    made[1].setActive(true);
}

TEST_F(SceneTest, AFailingClickEndsInTheLog) {
    SceneObject page = Scene::instantiate(u"UI/Prefabs/TipPanel"_s);
    auto button = page.find<Button>(u"BgUpFrame/CloseButton"_s);
    ASSERT_TRUE(button);
    button.onClick([] { throw std::runtime_error("no such patient"); });
    raise(button, "clicked");
    EXPECT_EQ(takeLog(), QStringList(u"[Error]An event of the scene failed: no such patient"_s));
}

TEST(Markup, KeepsOurMarksAndEscapesTheRest) {
    EXPECT_EQ(markupToStyledText(u"<b>提示</b> <img src=x> <color=red>a</color>"_s),
              u"<b>提示</b> &lt;img src=x&gt; <span style=\"color:red\">a</span>"_s);
    // The word joiner U+2060 behind the escaped bracket keeps the typed text from being read as
    // one of our own marks.
    EXPECT_EQ(markupToStyledText(asMarkup(u"<b>"_s)), u"&lt;\u2060b&gt;"_s);
}

TEST_F(SceneTest, AReleasedKeyCountsForOneFrame) {
    EXPECT_FALSE(wasKeyReleased(Qt::Key_W));
    // S is pressed and not let go, so it must not count as released; W goes down and up.
    QTest::keyPress(Scene::window(), Qt::Key_S);
    QTest::keyClick(Scene::window(), Qt::Key_W);
    tick();
    EXPECT_TRUE(wasKeyReleased(Qt::Key_W));
    EXPECT_FALSE(wasKeyReleased(Qt::Key_S));
    tick();
    EXPECT_FALSE(wasKeyReleased(Qt::Key_W));
}

}  // namespace
