// The days on which a patient has trained: a tab of the records.

#include "core/gametool.h"
#include "core/ui/pagedlist.h"
#include "net/ask.h"
#include "net/messages/trainings.h"
#include "patients/playerunit.h"
#include "records/screens/daterange.h"
#include "records/screens/recordscreens.h"
#include "records/screens/uploads.h"

namespace {

// Rows are used again for page after page, so each one carries the day it shows at the moment.
struct DayRow : ListRow {
    using ListRow::ListRow;
    Text startTimeTx = child<Text>("Time");
    // The whole item and not just its date, since the report of the day is opened with it.
    Model_cmd_peopletraindaylist_sucItem day;
};

class UserTrianRecordView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        // Both dates must stand before the list is opened, because showPage reads them for its
        // request.
        m_dates.endToday();
        m_dates.beginAWeekAgo();
        m_list.open();
        // Uploads can add training days, so the list is asked for again afterwards, with the dates
        // as they are then.
        start(whileShown, afterUploads(params<PlayerUnit>()->Pid, [this] { m_list.refresh(); }));
    }

    void OnSearchButton() {
        m_dates.followToday();
        m_list.open();
    }

    void OnBackBt() {
        Close();
        sendCommand(PanelEvents::PANEL_USERMAIN_OPEN);
    }

private:
    Routine showPage(int page) {
        // Hides the old page for the time of the request. If that fails, the rows stay hidden and
        // don't pass for results of the new search.
        m_list.each([](DayRow& row) { row.go.setActive(false); });
        // The number of rows a page must be the one given to m_list below, or its pages wouldn't
        // match those of the server.
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peopletraindaylist_req>(
            params<PlayerUnit>()->Pid, m_dates.starttime(), m_dates.endtime(), page,
            GameConst::TRAIN_RECORD_PAGE_ROW));
        Resp reply = co_await answer;
        auto* found = reply.as<Model_cmd_peopletraindaylist_over>();
        if (!found) co_return;
        auto days = found->itemList;
        // Newest first, but within this page only. Days of equal time keep the order in which they
        // came.
        std::ranges::stable_sort(days, std::greater(), &Model_cmd_peopletraindaylist_sucItem::createtime);
        // totalnum counts the results of all pages, while days holds just this one.
        m_list.show(found->totalnum, days, [](DayRow& row, const auto& day) {
            row.day = day;
            row.startTimeTx.setText(Tool::GetDateStr(day.createtime, u"yyyy年MM月dd日"_s));
        });
    }

    DateRange m_dates{this};
    PagedList<DayRow> m_list{this,
                             {.row = "Item",
                              .rows = "Scroll View/Viewport/Content",
                              .noFind = "NoFind",
                              .rowsAPage = GameConst::TRAIN_RECORD_PAGE_ROW,
                              .pager = {0, 24},
                              .takesTypedPages = false},
                             [this](int page) { m_list.load(showPage(page)); },
                             [](DayRow& row) {
                                 // Takes the row by reference, so a press sends the day that the
                                 // row shows then, not the one from when the button was set up.
                                 row.press("Operate", [&row] {
                                     sendCommand(PanelEvents::PANEL_USERTRIANRECORD_INFO_OPEN, row.day);
                                 });
                             }};
};

}  // namespace

const Screen UserTrianRecordScreen = {
    .logic = E_LogicName::UserTrianRecordLogic,
    .panel = UI_PANEL_NAME::PANEL_USERTRIANRECORD_VIEW,
    .prefab = "UI/UserManager/TrainRecord/TrianRecordPanel"_L1,
    .level = PanelLevel::Third,
    .open = PanelEvents::PANEL_USERTRIANRECORD_OPEN,
    .close = PanelEvents::PANEL_USERTRIANRECORD_CLOSE,
    .closeDestroys = true,
    .takes = takes<PlayerUnit>,
    .buttons = {press("Top/SearchBt", &UserTrianRecordView::OnSearchButton)},
    .newView = newView<UserTrianRecordView>,
};
