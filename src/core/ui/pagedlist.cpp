/*
 * Tracks which page of a list is wanted, and keeps the pager and the empty-list notice in step
 * with the answers. Page changes go out through m_request; the total of an answer comes back to
 * updatePager, which redraws the pager or asks again.
 */
#include "core/ui/pagedlist.h"

#include "core/logger.h"
#include "core/sounds.h"

void ListRow::press(const char* path, std::function<void()> action) const {
    child<Button>(path).onClick([action = std::move(action)] {
        SourceManager::Instance().PlayButtonAudio();
        action();
    });
}

void ListRow::reportMissing(const char* path) const {
    Logger::LogError(format(u"The row {0} has no child {1} of that kind", go.name(), path));
}

void ListPages::open() {
    m_pager.Root.setActive(false);
    if (m_place.noFind) m_view->child(m_place.noFind).setActive(false);
    restart();
}

void ListPages::ask(int page) {
    m_isAnew = true;
    m_page = page;
    m_request(page);
}

bool ListPages::updatePager(qsizetype total) {
    // Rounds up: 11 rows at 5 a page give (11 + 4) / 5 = 3 pages. An empty list gives 0, but
    // `last` is then 1, so page 1 isn't asked for again.
    int pages = static_cast<int>((total + m_place.rowsAPage - 1) / m_place.rowsAPage);
    int last = std::max(pages, 1);
    if (m_page > last) {
        ask(last);
        return false;
    }
    // The pager stays as it is while a person turns pages, so that its numbers don't move below the finger.
    if (std::exchange(m_isAnew, false) || pages != m_pages) {
        m_pages = pages;
        showPager();
    }
    if (m_place.noFind) m_view->child(m_place.noFind).setActive(total == 0);
    return true;
}

void ListPages::showPager() {
    // Unlike ask, this leaves m_isAnew alone, so the answer doesn't redraw the pager unless the
    // number of pages has changed.
    auto turn = [this](int page) {
        m_page = page;
        m_request(page);
    };
    m_pager.SetParams(PageSetParame().Init(m_pages, turn, m_page, static_cast<float>(m_place.pager.x()),
                                           static_cast<float>(m_place.pager.y())));
    m_pager.ShowPanel(m_view->Root);
    // After ShowPanel, because the pager's OnShow switches the field on again.
    if (!m_place.takesTypedPages) m_pager.HideInputField();
}
