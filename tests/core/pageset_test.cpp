/*
 * Checks the bar of page buttons: which numbers it shows, what a press or a typed page reports to
 * its host, and how it corrects wrong input. show() hands the view its page count, current page
 * and a callback that gathers the chosen pages in chosen. bar() turns the visible buttons into one
 * line of text, which the tests compare.
 */
#include "core/ui/pageset.h"

#include <gtest/gtest.h>

#include "support/scene.h"
#include "support/support.h"

namespace {

struct PagerTest : testing::Test {
    void SetUp() override { Scene::open(u"test"_s); }

    void show(int pages, int current) {
        auto choose = [=, this](int page) {
            chosen += page;
            // Some hosts show the bar again from within the callback, others don't; the flag plays
            // the first kind.
            if (hostShowsAtOnce) show(pages, page);
        };
        pager.SetParams(PageSetParame().Init(pages, choose, current, 0, 135));
        pager.ShowPanel(Scene::find(u"Canvas"_s));
    }
    SceneObject part(const char* name) { return pager.child(name); }
    void press(const char* button) {
        auto item = pager.child("Container/Item").find<Button>(QString::fromLatin1(button));
        // Raising the signal would work on a hidden or disabled button too, so a press that no
        // user could make fails here.
        ASSERT_TRUE(item.activeInHierarchy() && item.interactable()) << button;
        raise(item, "clicked");
    }
    void type(const char* text) {
        auto field = pager.child<InputField>("Container/InputField");
        field.setText(QString::fromUtf8(text));
        raise(field, "textEdited");
        // The field is read between the two signals: an edit corrects the text, and the end of
        // editing then chooses the page.
        typed = field.text();
        raise(field, "editingFinished");
    }

    // What can be pressed, with the current page in brackets: "first < 4 [5] 6 … 10 > last".
    std::string bar() {
        static constexpr std::pair<const char*, const char*> edges[] = {
            {"FristPageBt", "first"}, {"FrontPageBt", "<"}, {"NextPageBt", ">"}, {"LastPageBt", "last"}};
        QStringList shown;
        for (const SceneObject& object : pager.child("Container/Item").children()) {
            if (object.name().isEmpty() || !object.activeSelf()) continue;
            QString text = object.as<Text>().text();
            // The four buttons at the edges are shown by a label, and left out when they can't be
            // pressed.
            for (auto [name, label] : edges)
                if (object.name() == QLatin1StringView(name))
                    text = object.as<Button>().interactable() ? QString::fromLatin1(label) : QString();
            if (object.as<Text>().color() == QColor(0, 0, 255)) text = u'[' + text + u']';
            if (!text.isEmpty()) shown += text;
        }
        return shown.join(u' ').toStdString();
    }

    PageSetView pager;
    QList<int> chosen;
    bool hostShowsAtOnce = false;
    QString typed;
};

TEST_F(PagerTest, ShowsWhereOneIs) {
    struct {
        int pages, current;
        const char* bar;
    } cases[] = {
        {1, 1, "[1]"},
        {3, 2, "< 1 [2] 3 >"},
        {4, 4, "< 1 2 3 [4]"},
        {5, 1, "[1] 2 3 … 5 > last"},
        {10, 6, "first < [6] 7 8 … 10 > last"},
        {10, 8, "first < 7 [8] 9 10 >"},
    };
    // Showing a page isn't choosing it: chosen stays empty through all cases.
    for (auto [pages, current, expected] : cases) {
        show(pages, current);
        EXPECT_EQ(bar(), expected);
    }
    EXPECT_EQ(chosen, QList<int>());
}

TEST_F(PagerTest, TurnsPages) {
    show(10, 1);
    struct {
        const char* button;
        int page;
        const char* bar;
    } steps[] = {
        {"NextPageBt", 2, "first < [2] 3 4 … 10 > last"}, {"LastPageBt", 10, "first < 7 8 9 [10]"},
        {"FrontPageBt", 9, "first < 7 8 [9] 10 >"},       {"OneBt", 7, "first < 6 [7] 8 … 10 > last"},
        {"FristPageBt", 1, "[1] 2 3 … 10 > last"},        {"ThreeBt", 3, "< 1 2 [3] … 10 > last"},
        {"FrontPageBt", 2, "< 1 [2] 3 … 10 > last"},      {"LastNumBt", 10, "first < 7 8 9 [10]"},
    };
    // The host doesn't show the bar again here, so the view itself has to move on with each press.
    // The size of chosen proves that no press reports twice.
    for (auto [button, page, expected] : steps) {
        press(button);
        EXPECT_EQ(chosen.last(), page);
        EXPECT_EQ(bar(), expected);
    }
    EXPECT_EQ(chosen.size(), std::size(steps));
}

TEST_F(PagerTest, TheNumbersStayBelowAFinger) {
    for (bool atOnce : {false, true}) {
        hostShowsAtOnce = atOnce;
        show(10, 1);
        // The 3 is pressed and marked, but keeps its place as the third number. If the numbers
        // moved on, a second tap at the same spot would hit another page.
        press("ThreeBt");
        EXPECT_EQ(bar(), "< 1 2 [3] … 10 > last");
    }
}

TEST_F(PagerTest, TakesATypedPage) {
    show(10, 1);
    // Pages are limited to 1 to 10: 0 becomes 1 and 25 becomes 10. 99999999999 doesn't fit 32 bits
    // and still ends at 10, and a full-width digit counts as its number.
    for (auto [text, limited, page] :
         {std::tuple{"0", "1", 1}, {"25", "10", 10}, {"99999999999", "10", 10}, {"３", "３", 3}}) {
        type(text);
        EXPECT_EQ(typed, QString::fromUtf8(limited));
        EXPECT_EQ(chosen.takeLast(), page);
    }
    type("x");
    EXPECT_TRUE(chosen.isEmpty());
}

TEST_F(PagerTest, CorrectsItsHost) {
    show(10, 12);
    EXPECT_EQ(bar(), "first < 7 8 9 [10]");
    show(10, 0);
    EXPECT_EQ(bar(), "[1] 2 3 … 10 > last");
    // One error for page 12 of 10 and one for page 0; each was moved to the nearest page.
    EXPECT_EQ(takeLog().filter(u"[Error]"_s).size(), 2);
    pager.HideInputField();
    EXPECT_FALSE(part("Container/InputField").activeSelf());
    // No pages close the bar. The next show with pages opens it again and brings back the input
    // field that was hidden.
    show(0, 1);
    EXPECT_FALSE(pager.mIsOpen);
    show(2, 1);
    EXPECT_TRUE(pager.mIsOpen && part("Container/InputField").activeInHierarchy());
}

// Its host is destroyed and opened anew within one frame.
TEST_F(PagerTest, WorksInANewHost) {
    SceneObject host = Scene::instantiate(u"UI/CommonUI/NetWarnPanel"_s);
    host.setParent(Scene::find(u"Canvas"_s));
    show(10, 1);
    pager.ShowPanel(host);
    // The bar hangs in this host and goes with it. It is shown elsewhere before the frame ends,
    // and must not be lost at the tick, when the old objects are gone.
    host.destroy();
    show(10, 1);
    tick();
    press("NextPageBt");
    EXPECT_EQ(chosen, QList<int>{2});
}

}  // namespace
