/*
 * Draws a bar of up to four page numbers and turns presses and typed numbers into page changes for
 * the host. The state is a pair: mCurIndex, the first number in the row, and mCurShowIndex, the
 * current page. A handler works out a new pair, showPage stores and draws it, and tellHost calls
 * the host back. The parameters must be set before the bar is shown, since OnShow derives the
 * first pair from them.
 */
#include "core/ui/pageset.h"

#include "core/logger.h"

PageSetParame& PageSetParame::Init(int totalCount, std::function<void(int)> callback, int curIndex, float x,
                                   float y) {
    TotalCount = totalCount;
    CallBack = std::move(callback);
    CurIndex = curIndex;
    X = x;
    Y = y;
    return *this;
}

// Read once, before RefreshTextNum first recolours the button; enabled buttons and the numbers of
// other pages get this colour back.
void PageSetView::Init() { mOriColor = mFristPageBt.as<Graphic>().color(); }

void PageSetView::InitEvent() {
    mInputField.onEdit([this](const QString& text) { limitTyped(text); });
    mInputField.onEndEdit([this](const QString& text) { goToTyped(text); });
}

void PageSetView::OnShow() {
    const auto& [total, callBack, page, x, y] = mPageSetParame;
    mInputField.setActive(true);
    mContainer.setPosition({x, y});
    // With no pages the bar hides itself again from within its own show. Past this point the total
    // is at least 1, which the clamps here and in the typed input rely on.
    if (total <= 0) {
        HidePanel();
        return;
    }
    // A page out of range is logged and moved to the nearest end: 12 of 10 is shown as 10.
    int shown = std::clamp(page, 1, total);
    if (shown != page) Logger::LogError(format(u"PageSetView CurIndex:{0},TotalCount:{1}", page, total));
    showPage(rowFor(shown), shown);
}

// The first number of the row that shows this page. The last four pages always stand together.
int PageSetView::rowFor(int page) const {
    // With 10 pages, page 4 starts the row 4 5 6 ... 10, and page 9 the row 7 8 9 10. Fewer than
    // five pages fit without moving, so the row starts at 1.
    int total = mPageSetParame.TotalCount;
    return total < 5 ? 1 : std::min(page, total - 3);
}

int PageSetView::numberAt(int place) const {
    // The fourth place holds the last page, whatever the row.
    return place < 3 ? mCurIndex + place : mPageSetParame.TotalCount;
}

void PageSetView::showPage(int row, int page) {
    mCurIndex = row;
    mCurShowIndex = page;
    RefreshTextNum();
}

void PageSetView::RefreshTextNum() {
    static const QColor mClickColor(0, 0, 255), mDisableColor = QColor::fromRgbF(0.7f, 0.7f, 0.7f);
    int total = mPageSetParame.TotalCount;
    bool hasMore = total > 4 && mCurIndex + 3 < total;  // pages are left out before the last number

    auto enable = [this](const Button& button, bool enabled) {
        button.setInteractable(enabled);
        button.as<Graphic>().setColor(enabled ? mOriColor : mDisableColor);
    };
    enable(mFristPageBt, total > 4 && mCurIndex != 1);
    enable(mLastPageBt, hasMore);
    mFrontPageBt.setInteractable(mCurShowIndex > 1);
    mNextPageBt.setInteractable(mCurShowIndex < total);
    mDotText.setActive(hasMore);

    for (int place = 0; place < 4; ++place) {
        const Text& number = mTextList[place];
        // Hides the places that a short list doesn't fill: with 2 pages, the third and fourth.
        number.setActive(mCurIndex + place <= total);
        number.setText(QString::number(numberAt(place)));
        number.setColor(mCurIndex + place == mCurShowIndex ? mClickColor : mOriColor);
    }
}

void PageSetView::tellHost(int page) {
    // A copy: the host may replace the parameters while it is called.
    if (auto callBack = mPageSetParame.CallBack) callBack(page);
}

void PageSetView::OnFirst() {
    showPage(1, 1);
    tellHost(mCurShowIndex);
}

void PageSetView::OnFront() {
    int total = mPageSetParame.TotalCount;
    // On the last page the row stays and only the mark moves: of 10 pages, 7 8 9 10 is kept while
    // page 10 becomes 9. Elsewhere the row slides back by one with the page, down to 1.
    bool isLast = total > 4 && mCurShowIndex >= total;
    showPage(isLast ? total - 3 : std::max(mCurIndex - 1, 1), std::max(mCurShowIndex - 1, 1));
    tellHost(mCurShowIndex);
}

void PageSetView::OnNext() {
    int total = mPageSetParame.TotalCount;
    // The row moves on with the page until it reaches the last four; there rowFor holds it, and
    // just the marked page advances.
    showPage(rowFor(mCurIndex + 1), std::min(mCurShowIndex + 1, total));
    tellHost(mCurShowIndex);
}

void PageSetView::OnLast() {
    int total = mPageSetParame.TotalCount;
    // The button is enabled only with more than four pages, so the row can't start below 1.
    showPage(total - 3, total);
    tellHost(mCurShowIndex);
}

void PageSetView::OnNumber(int place) {
    int total = mPageSetParame.TotalCount, page = numberAt(place), left = total - page;
    // Near the end the row is moved so that the pressed page keeps a neighbour before it. Of 10
    // pages, 9 or 10 gives the row 7 8 9 10, and 7 or 8 gives 6 7 8 ... 10. Farther from the end
    // the row stays as it is.
    int row = total < 5 ? 1 : left < 2 ? total - 3 : left < 4 ? total - 4 : mCurIndex;
    // Row and page are settled before the host is called, so the callback can't change them.
    tellHost(page);
    showPage(row, page);
}

void PageSetView::limitTyped(const QString& text) {
    bool isNumber;
    // Read as 64 bits, so that a number too big for an int is still cut to the last page. Text
    // that is no number is left alone, so the field can be emptied.
    qint64 page = text.toLongLong(&isNumber),
           limited = std::clamp<qint64>(page, 1, mPageSetParame.TotalCount);
    if (isNumber && page != limited) mInputField.setText(QString::number(limited));
}

void PageSetView::goToTyped(const QString& text) {
    bool isNumber;
    int page = std::clamp(asciiNumber(text).toInt(&isNumber), 1, mPageSetParame.TotalCount);
    // Needed after the clamp: a failed conversion gives 0, which the clamp has turned into page 1,
    // and an empty field would jump there.
    if (!isNumber) return;
    mInputField.setText({});  // what was typed counts once, also when the field is left again
    showPage(rowFor(page), page);
    tellHost(page);
}

// The log names each press.
static ButtonPress button(const char* name, std::function<void(PageSetView&)> action) {
    return {u"Container/Item/"_s + QLatin1StringView(name), [=](BasePanel& view) {
                Logger::Log(format(u"OnClick{0}", name));
                // The cast relies on these buttons being used by PageSetScreen alone, whose views
                // are PageSetViews.
                action(static_cast<PageSetView&>(view));
            }};
}

const Screen PageSetScreen = {
    .prefab = "UI/CommonUI/PageSet"_L1,
    .type = EPanelType::Component,
    .level = PanelLevel::Second,
    .buttons = {button("FristPageBt", &PageSetView::OnFirst), button("FrontPageBt", &PageSetView::OnFront),
                button("OneBt", [](PageSetView& view) { view.OnNumber(0); }),
                button("TwoBt", [](PageSetView& view) { view.OnNumber(1); }),
                button("ThreeBt", [](PageSetView& view) { view.OnNumber(2); }),
                button("LastNumBt", [](PageSetView& view) { view.OnNumber(3); }),
                button("NextPageBt", &PageSetView::OnNext), button("LastPageBt", &PageSetView::OnLast)},
    .newView = newView<PageSetView>,
};
