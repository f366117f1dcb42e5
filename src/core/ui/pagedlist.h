#pragma once

#include <deque>

#include "core/ui/pageset.h"
#include "platform/routine.h"

// A list of rows that the server gives page by page, with its pager.

// Where a list stands in its view's template.
struct ListPlace {
    const char* row;               // the prototype that each row is a clone of
    const char* rows;              // the path of the object that holds the rows
    const char* noFind = nullptr;  // the path of what is shown in place of an empty list, if any
    int rowsAPage = GameConst::PLAYER_PAGE_ROW;
    QPointF pager = {};  // its place, see PageSetParame
    bool takesTypedPages = true;
};

// A row: a clone with its children by name.
struct ListRow {
    explicit ListRow(const SceneObject& object) : go(object) {}
    ListRow(const ListRow&) = delete;

    // A child that the prototype lacks is an error in the log.
    template <class Widget = SceneObject>
    Widget child(const char* path) const {
        auto found = go.find<Widget>(QString::fromLatin1(path));
        if (!found) reportMissing(path);
        return found;
    }
    void press(const char* path, std::function<void()> action) const;  // with the click sound

    SceneObject go;
    const void* record = nullptr;  // what the row shows, in a list of pointers

private:
    void reportMissing(const char* path) const;
};

// Which page of a list is on screen, and the pager below it.
class ListPages {
public:
    using Request = std::function<void(int page)>;

    ListPages(BasePanel* view, const ListPlace& place, Request request)
        : m_view(view), m_place(place), m_request(std::move(request)) {}

    void restart() { ask(1); }       // from the first page on
    void refresh() { ask(m_page); }  // the page on screen again

    // Starts the routine that asks for a page and shows it. It ends when another page is asked for, and when
    // the view is hidden or shown anew.
    void load(Routine page) {
        if (m_loading) m_loading->stop();
        m_loading = start(m_view->whileShown, std::move(page));
    }

protected:
    void open();
    // False: the list has become shorter, so its last page has been asked for instead.
    bool updatePager(qsizetype total);

    BasePanel* m_view;
    ListPlace m_place;

private:
    void ask(int page);
    void showPager();

    Request m_request;
    std::shared_ptr<Run> m_loading;
    PageSetView m_pager;
    int m_page = 1;
    int m_pages = 0;
    bool m_isAnew = false;  // the next answer brings the pager up to date
};

// A list that is shown a page at a time. A screen brings the type of its rows, a request, and how a row shows
// an item:
//
//     struct TopUpRow : ListRow {
//         using ListRow::ListRow;
//         Text count = child<Text>("chargeNumTx");
//     };
//
//     PagedList<TopUpRow> m_list{this, {.row = "ContentCell", .rows = "grid"},
//                                [this](int page) { m_list.load(showPage(page)); }};
//
//     m_list.open();  // in OnShow: asks for page 1
//     m_list.show(reply.totalnum, reply.itemList, [](TopUpRow& row, const auto& item) { ... });
//
// Rows are made when they are first needed, and used again.
template <class Row>
class PagedList : public ListPages {
public:
    // `prepare` is called once with each new row, for its buttons.
    PagedList(
        BasePanel* view, const ListPlace& place, Request request,
        std::function<void(Row&)> prepare = [](Row&) {})
        : ListPages(view, place, std::move(request)), m_prepare(std::move(prepare)) {}

    // Asks for the first page, and hides the old rows until it arrives: they may belong to another patient or
    // operator.
    void open() {
        each([](Row& row) { row.go.setActive(false); });
        m_shown = 0;
        ListPages::open();
    }

    // The items of the page that was asked for, and how many there are on all pages.
    template <class Items, class Show>
    void show(qsizetype total, const Items& items, Show showItem) {
        if (!updatePager(total)) return;
        SceneObject parent = m_view->child(m_place.rows);
        if (std::exchange(m_parent, parent) != parent) m_rows.clear();  // the view was made anew
        m_shown = std::min<size_t>(items.size(), m_place.rowsAPage);
        while (m_rows.size() < m_shown)
            m_prepare(m_rows.emplace_back(m_view->Root.clone(QString::fromLatin1(m_place.row), parent)));
        for (size_t i = 0; i < m_rows.size(); ++i) {
            // Hides the row for a moment, so that a finger on one of its buttons lets go, and doesn't press
            // it for another record. Not needed when the row is sure to show the same record again.
            const void* record = nullptr;
            if constexpr (std::is_pointer_v<typename Items::value_type>)
                record = i < m_shown ? items[i] : nullptr;
            if (std::exchange(m_rows[i].record, record) != record || !record) m_rows[i].go.setActive(false);
            if (i >= m_shown) continue;
            showItem(m_rows[i], items[i]);
            m_rows[i].go.setActive(true);
        }
    }

    // The rows on screen, from the top.
    template <class Use>
    void each(Use use) {
        for (size_t i = 0; i < m_shown; ++i) use(m_rows[i]);
    }

private:
    std::function<void(Row&)> m_prepare;
    SceneObject m_parent;
    std::deque<Row> m_rows;  // a deque, so that a row keeps its address
    size_t m_shown = 0;
};
