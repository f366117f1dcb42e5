/*
 * Runs a paged list against a view that plays its own server. The list asks for a page through a
 * callback, which only notes the number; a test then calls answer() to deliver the matching rows,
 * so the time between question and answer can be examined. Row objects are used again from page to
 * page.
 */
#include "core/ui/pagedlist.h"

#include <gtest/gtest.h>

#include "support/scene.h"
#include "support/support.h"

namespace {

struct NumberRow : ListRow {
    using ListRow::ListRow;
    Text text = child<Text>("Text");
    int number = 0;
};

const Screen listScreen = {.prefab = "List"_L1};

// The numbers from 1 on, as if they came from a server.
struct ListView : BasePanel {
    ListView() : BasePanel(listScreen) {}

    // Page p of three rows holds 3p - 2 to 3p, cut off at total: with 7 items, page 3 holds just
    // 7. A page beyond the end gives no rows at all.
    void answer() {
        QList<int> page;
        for (int i = asked.last() * 3 - 2; i <= std::min(asked.last() * 3, total); ++i) page += i;
        list.show(total, page, [](NumberRow& row, int number) {
            row.number = number;
            row.text.setText(QString::number(number));
        });
    }
    std::string rows() {
        QStringList texts;
        for (const SceneObject& row : child("Rows").children())
            if (row.activeSelf()) texts += row.find<Text>(u"Text"_s).text();
        return texts.join(u' ').toStdString();
    }
    // Finds the current page by its blue text, among the numbers that can be seen. Empty if none
    // is marked.
    std::string currentPage() {
        for (const char* number : {"OneBt", "TwoBt", "ThreeBt", "LastNumBt"}) {
            auto text = Root.find<Text>(u"PageSet/Container/Item/"_s + QLatin1StringView(number));
            if (text.activeInHierarchy() && text.color() == QColor(0, 0, 255))
                return text.text().toStdString();
        }
        return "";
    }

    int total = 0;
    QList<int> asked, opened;
    PagedList<NumberRow> list{this,
                              {.row = "Row", .rows = "Rows", .noFind = "NoFind", .rowsAPage = 3},
                              [this](int page) { asked += page; },
                              [this](NumberRow& row) { row.press("Open", [&] { opened += row.number; }); }};
};

struct PagedListTest : testing::Test {
    void SetUp() override {
        Scene::open(u"test"_s);
        view.ShowPanel(Scene::find(u"Canvas"_s));
    }
    void open(int total) {
        view.total = total;
        view.list.open();
        view.answer();
    }
    void press(const char* path) { raise(view.child(path), "clicked"); }

    ListView view;
};

TEST_F(PagedListTest, UsesItsRowsAgain) {
    open(7);
    EXPECT_EQ(view.rows(), "1 2 3");
    press("PageSet/Container/Item/ThreeBt");
    EXPECT_EQ(view.rows(), "1 2 3");  // until the answer is there
    view.answer();
    EXPECT_EQ(view.rows(), "7");
    // Two of the three row objects are hidden, not destroyed. each() passes over them, else their
    // old numbers 2 and 3 would make the sum 12.
    EXPECT_EQ(view.child("Rows").children().size(), 3);

    press("Rows/Row/Open");
    EXPECT_EQ(view.opened, QList<int>{7});
    int seen = 0;
    view.list.each([&](NumberRow& row) { seen += row.number; });
    EXPECT_EQ(seen, 7);
    EXPECT_EQ(view.asked, (QList<int>{1, 3}));
}

TEST_F(PagedListTest, BeginsWithoutTheRowsOfBefore) {
    open(7);
    // restart() keeps the old rows until the answer is there, while open() clears them and the
    // page mark at once.
    view.list.restart();
    EXPECT_EQ(view.rows(), "1 2 3");
    view.list.open();
    EXPECT_EQ(view.rows(), "");
    EXPECT_EQ(view.currentPage(), "");
    view.answer();
    EXPECT_EQ(view.rows(), "1 2 3");
    EXPECT_EQ(view.currentPage(), "1");
}

TEST_F(PagedListTest, AFingerMeansTheItemThatItCameDownOn) {
    open(1);
    QPoint button = middleOf(view.child("Rows/Row/Open"));
    QTest::mousePress(Scene::window(), Qt::LeftButton, {}, button);
    // The same row object is filled anew between press and release. The release must not open an
    // item that replaced the one under the finger.
    view.list.refresh();
    view.answer();
    QTest::mouseRelease(Scene::window(), Qt::LeftButton, {}, button);
    EXPECT_EQ(view.opened, QList<int>());
    QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, button);
    EXPECT_EQ(view.opened, QList<int>{1});
}

TEST_F(PagedListTest, GoesToTheLastPageThatThereIs) {
    open(7);
    press("PageSet/Container/Item/ThreeBt");
    view.answer();
    view.total = 4;
    // Page 3 is asked for again, but 4 items fill two pages only. On the empty answer the list
    // asks for page 2 by itself, hence 3, 3, 2.
    view.list.refresh();
    view.answer();
    EXPECT_EQ(view.asked, (QList<int>{1, 3, 3, 2}));
    view.answer();
    EXPECT_EQ(view.rows(), "4");
    EXPECT_EQ(view.currentPage(), "2");

    view.total = 0;
    view.list.refresh();
    // Two answers are needed: the first is to page 2, which is now empty, and makes the list ask
    // for page 1.
    view.answer();
    view.answer();
    EXPECT_EQ(view.rows(), "");
    EXPECT_EQ(view.currentPage(), "");
    EXPECT_TRUE(view.child("NoFind").activeSelf());
    EXPECT_EQ(view.asked.last(), 1);
    open(1);
    EXPECT_EQ(view.rows(), "1");
    EXPECT_FALSE(view.child("NoFind").activeSelf());
}

TEST_F(PagedListTest, WorksInAViewMadeAnew) {
    open(7);
    view.HidePanel();
    view.Dispose();
    // Lets the old objects go before the view is built again.
    tick();
    view.ShowPanel();
    open(7);
    EXPECT_EQ(view.rows(), "1 2 3");
    EXPECT_EQ(view.currentPage(), "1");
}

}  // namespace
