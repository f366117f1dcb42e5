// A patient's results over time, one chart at a time, the newest first.

#include "core/ui/pagedlist.h"
#include "net/ask.h"
#include "net/innernetbridge.h"
#include "patients/playerunit.h"
#include "records/reportfilling.h"
#include "records/screens/facilitychoice.h"
#include "records/screens/recordscreens.h"
#include "reports/printroad.h"
#include "reports/sheets/reportviewscreenshot.h"

namespace {

// A pager whose pages are charts.
struct ChartPages : ListPages {
    using ListPages::ListPages;
    using ListPages::open;
    using ListPages::updatePager;
};

// The toggles pick the tab, and each change of tab sends m_pages back to its opening page, whose
// loader runs showPage. That coroutine sends the request of the current tab and hands the reply to
// draw, which fills m_trends and the chart. Facility takes one round more: its first reply only
// says which eyes and sizes can be chosen, and a second request brings the rows.
class CheckRecordChartView : public BasePanel {
public:
    using BasePanel::BasePanel;
    // The values index mToggles and m_panels, so both arrays have to list their nodes in this
    // order, and a new tab goes before TabCount, which sizes them.
    enum Tab { Facility, Fusion, Stereo, TabCount };

    void Init() override {
        mPrintBtn.setActive(false);
        for (Tab tab : {Facility, Fusion, Stereo})
            mToggles[tab].onToggle([this, tab](bool) { OnToggleChange(tab); });
        // By then m_choice holds a choice, so the reload goes through its own request and not
        // through the first one that asks for eyes and sizes.
        m_choice.onChoose([this] { m_pages.open(); });
    }

    // OnToggleChange is called directly, so that the first load doesn't depend on whether setOn
    // reports a change for a toggle that may already be on.
    void OnShow() override {
        m_playerText.setText(params<PlayerUnit>()->nameAndPhone());
        mToggles[Facility].setOn(true);
        OnToggleChange(Facility);
    }

    // Only keeps the reply. showPage uses it when the list reply with the same Index comes in, so
    // this one has to arrive first.
    void OnEyeList(const Resp& reply) { m_pairs = reply; }

    // Only the chart on screen has rows.
    void OnPrintClick(bool isPrint) {
        if (PrintRoad::refuses()) return;
        const QString& name = params<PlayerUnit>()->Name;
        // showPage empties all three lists before it asks, and a reply fills only the list of its
        // own type. With no rows at all, for instance while a page is loading, a press does
        // nothing.
        if (!m_trends.VisionImproves.isEmpty())
            ReportViewScreenshot::PrintAdjustCheckChart(isPrint, name, m_trends.VisionImproves);
        else if (!m_trends.BlendImproves.isEmpty())
            ReportViewScreenshot::PrintRongheCheckChart(isPrint, name, m_trends.BlendImproves);
        else if (!m_trends.StereopsisImproves.isEmpty())
            ReportViewScreenshot::PrintLitiCheckChart(isPrint, name, m_trends.StereopsisImproves);
    }

private:
    void OnToggleChange(Tab tab) {
        mCurPidx = tab;
        for (const SceneObject& panel : m_panels) panel.setActive(false);
        // Has to come before m_pages.open(): requestFor looks at m_choice to tell the first
        // facility request from the later ones, and a choice left from before would skip the
        // offer.
        m_choice.clear();
        m_choice.setActive(false);
        m_pages.open();
    }

    Routine showPage(int page) {
        m_trends = {};
        clearTrend(m_panels[mCurPidx]);
        Answer<Resp> answer = ask(requestFor(params<PlayerUnit>()->Pid, page));
        Resp reply = co_await answer;
        // Equal Index values show that the stored pairs belong to this very reply. It carries no
        // chart, so the coroutine ends here and offerChoice starts the next load.
        if (reply.is(cmd_peopleadjustlist_over) && m_pairs.Index == reply.Index) co_return offerChoice();
        // Each draw ignores a reply that isn't of its page type, so the three can be tried in
        // turn. first() is allowed here because draw returns true only when there are rows.
        if (draw<Model_cmd_peopleadjusteyelist_over>(reply, m_trends.VisionImproves, GetIndexByVision))
            m_choice.follow(m_trends.VisionImproves.first());
        draw<Model_cmd_peopleronghelist_over>(reply, m_trends.BlendImproves, GetIndexByBlend);
        draw<Model_cmd_peoplelitishilist_over>(reply, m_trends.StereopsisImproves, GetIndexByStereOnScreen);
    }

    // For facility, the first request asks which eyes and sizes have results.
    std::shared_ptr<TcpRequest> requestFor(quint32 peopleid, int page) const {
        constexpr int rows = GameConst::IMPROVE_PAGE_ROW;
        if (mCurPidx == Fusion) return NewRequest<REQ_cmd_peopleronghelist_req>(peopleid, page, rows);
        if (mCurPidx == Stereo) return NewRequest<REQ_cmd_peoplelitishilist_req>(peopleid, page, rows);
        if (m_choice.isEmpty()) return NewRequest<REQ_cmd_peopleadjustlist_req>(peopleid, page, rows);
        return m_choice.request(peopleid, page);
    }

    // The offer has to be made before the restart. With m_choice filled, requestFor takes its last
    // branch and gets rows; with it still empty, the same first request would go out again. If
    // there is nothing to choose, the pager is set to zero results instead.
    void offerChoice() {
        auto* pairs = m_pairs.as<Model_cmd_peopleeyelist_over>();
        if (!pairs) return;
        m_choice.offer(pairs->itemList);
        m_choice.setActive(!m_choice.isEmpty());
        if (m_choice.isEmpty())
            m_pages.updatePager(0);
        else
            m_pages.restart();
    }

    // False: nothing new is drawn.
    template <class Page, class Row>
    bool draw(const Resp& reply, QList<Row>& rows, const AxisMapper& mapper) {
        // Both tests come before rows is touched, so a reply of another type leaves the list as
        // empty as showPage made it.
        auto* page = reply.as<Page>();
        if (!page || !m_pages.updatePager(page->totalnum)) return false;
        // The list keeps just what the server sent. The doubling below is for the line alone: a
        // single row of 12 is drawn as 12 and 12, but printed once.
        rows = page->itemList;
        // A line needs two points.
        showTrend(m_panels[mCurPidx], trendOf(rows.size() == 1 ? rows + rows : rows), mapper);
        mNoFind.setActive(rows.isEmpty());
        return !rows.isEmpty();
    }

    Tab mCurPidx = Facility;
    TrendRows m_trends;  // of the chart on screen
    Resp m_pairs;        // the eyes and sizes that have results, from the first of two replies

    Child<Text> m_playerText{this, "TitleImg/PlayerText"};
    Child<Toggle> mToggles[TabCount]{{this, "WhiteBgImg/toggleGroup/AdjustToggle"},
                                     {this, "WhiteBgImg/toggleGroup/RongheToggle"},
                                     {this, "WhiteBgImg/toggleGroup/3DEyeToggle"}};
    Child<> m_panels[TabCount]{
        {this, "WhiteBgImg/AdjustPanl"}, {this, "WhiteBgImg/RonghePanl"}, {this, "WhiteBgImg/3DEyePanl"}};
    Child<> mNoFind{this, "WhiteBgImg/NoFind"};
    Child<Button> mPrintBtn{this, "WhiteBgImg/PrintBt"};
    FacilityChoice m_choice{this, u"WhiteBgImg"_s};
    // A page is a single chart, so there is no row node to copy, and the callback loads the page
    // itself. The page size here has to match the one that requestFor sends, or the pager would
    // count pages wrongly.
    ChartPages m_pages{this,
                       {.row = nullptr,
                        .rows = nullptr,
                        .noFind = "WhiteBgImg/NoFind",
                        .rowsAPage = GameConst::IMPROVE_PAGE_ROW,
                        .pager = {0, 24}},
                       [this](int page) { m_pages.load(showPage(page)); }};
};

}  // namespace

// Saving and printing share OnPrintClick and differ only in the flag bound here. The PlayerUnit
// named in takes is what the view reads back through params.
const Screen CheckRecordChartScreen = {
    .logic = E_LogicName::CheckRecordChartLogic,
    .panel = UI_PANEL_NAME::PANEL_CHECKRECORDCHART_VIEW,
    .prefab = "UI/UserManager/CheckRecord/CheckRecordChartPanel"_L1,
    .level = PanelLevel::Second,
    .open = PanelEvents::PANEL_CHECKRECORDCHART_OPEN,
    .close = PanelEvents::PANEL_CHECKRECORDCHART_CLOSE,
    .takes = takes<PlayerUnit>,
    .hears = {hears(cmd_peopleeyelist_over, &CheckRecordChartView::OnEyeList)},
    .buttons = {press("TitleImg/BackBt", &BasePanel::Close),
                press("WhiteBgImg/SaveBt", &CheckRecordChartView::OnPrintClick, false),
                press("WhiteBgImg/PrintBt", &CheckRecordChartView::OnPrintClick, true)},
    .newView = newView<CheckRecordChartView>,
};
