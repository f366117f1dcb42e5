// The report of one examination, or of chosen results of several, with the patient's trends if they are
// wanted.

#include <QScopeGuard>

#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "core/playerprefs.h"
#include "core/ui/pageset.h"
#include "core/ui/panelmanager.h"
#include "core/ui/saving.h"
#include "net/ask.h"
#include "patients/checkrecordinfo.h"
#include "patients/usermanager.h"
#include "records/patientlines.h"
#include "records/reportfilling.h"
#include "records/screens/facilitychoice.h"
#include "records/screens/recordscreens.h"
#include "records/screens/uploads.h"
#include "reports/html/htmlreport.h"
#include "reports/printroad.h"
#include "reports/sheets/reportviewscreenshot.h"
#include "reports/ticket/tickets.h"

namespace {

using Examination = Model_cmd_peoplecheckid_over;

// Kept from one showing to the next: OnShow reads it and OnIsInsertChartChanged writes it. Any
// value but 1 counts as off.
constexpr StoredInt storedInsertChart{"isInsertChart"};

// Each entry ties a text beneath Basic to the field that fills it. showBasicValues walks the table
// both to fill the sheet and, with a default record, to empty it, so a new entry needs no code for
// clearing.
constexpr std::pair<QStringView, QString Examination::*> basicValues[] = {
    {u"tx_JzOD", &Examination::jrighteye}, {u"tx_JzOS", &Examination::jlefteye},
    {u"tx_QGOD", &Examination::rquguang},  {u"tx_QGOS", &Examination::lquguang},
    {u"tx_RQGDS", &Examination::rds},      {u"tx_LQGDS", &Examination::lds},
    {u"tx_RQGDC", &Examination::rdc},      {u"tx_LQGDC", &Examination::ldc},
};

QString inReport(QStringView name) { return format(u"Scroll View/Viewport/Content/{0}", name); }

// Two loads run independently while the view is shown: showRecord fills mCurData, and showTrends
// fills m_trends. The ticket needs only the record. The pictures and the A4 page need both, so
// they go through putOut, which waits for the trends.
class CheckRecordInfoView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        m_insertChart.onToggle([this](bool on) { OnIsInsertChartChanged(on); });
        m_conclusion.onEdit([this](const QString& text) { OnSuggestionChanged(text); });
        m_choice.onChoose([this] { load(showFacility()); });
    }

    void OnShow() override {
        // Comes first, so that the last patient's data isn't on the sheet while the new record is
        // on its way.
        clearRecord();
        start(whileShown, showRecord());
        // Has to be set before the trends are loaded, since showTrends fetches nothing while it is
        // false.
        isInsertChart = storedInsertChart == 1;
        m_insertChart.setOn(isInsertChart);
        load(showTrends());
        // The callback goes through load() too, so it replaces a load that is still running and
        // doesn't run beside it.
        start(whileShown, afterUploads(peopleid(), [this] { load(showTrends()); }));
    }

    void OnBackBt() { UIPanelManager::DestroyPanel(this); }

    void OnSave() {
        // Until the record has come, mCurData is empty and the button does nothing. putOut relies
        // on this check, as it reads the patient's name from mCurData at once.
        if (!PrintRoad::refuses() && mCurData) start(whileShown, putOut(&CheckRecordInfoView::savePictures));
    }

    void OnPrint() {
        if (!PrintRoad::refuses() && mCurData)
            PrintRoad::choosePrinter({this, &CheckRecordInfoView::ThermalPrint},
                                     {this, &CheckRecordInfoView::printOnA4});
    }

private:
    Routine showRecord() {
        const auto& report = *params<CheckRecordInfoViewData>();
        std::shared_ptr<TcpRequest> request = report.Req;
        // A preview sends the request that came with the parameters, as it is. Otherwise one is
        // built from the two ids; it must exist before it is signed, because its own TcpIndex goes
        // into the signature.
        if (!isPreview()) {
            request = NewRequest<REQ_cmd_peoplecheckid_req>(report.peopleid, report.id);
            request->SetSign(request->TcpIndex, report.Sign);
        }
        Answer<Resp> answer = ask(request);
        Resp reply = co_await answer;
        auto* record = reply.as<Examination>();
        // mCurData stays empty then, which keeps Save and Print idle.
        if (!record) co_return;
        if (record->createtime == 0) co_return showNoFind(true);  // there is no such examination
        // A copy, because the reply ends with this routine, and because OnSuggestionChanged edits
        // the record later.
        mCurData = *record;
        RefreshBase(*record);
        for (const Finding& finding : findingsOf(*record, UserManager::Fuzzypoint))
            showFinding(m_column, finding);
        m_conclusion.setText(record->suggestion);
        // Each call moves its block to the end of the column, so the order of this list is the
        // order on the sheet: all five stand below the findings, with the signature at the very
        // bottom.
        for (const SceneObject& last : std::initializer_list<SceneObject>{
                 m_suggestion, m_facilityChart, m_fusionChart, m_stereoChart, m_signature})
            last.setAsLastSibling();
        m_suggestion.setActive(true);
        m_signature.setActive(true);
    }

    // The ticket is made from the record alone, so it doesn't wait for trends. Gives false if
    // there is no record to print.
    bool ThermalPrint() {
        if (mCurData) PrintRoad::printTicket(PrinterCheckData().SetData(*mCurData).job());
        return mCurData.has_value();
    }

    // Always gives false, since the output may begin later. PrintRoad::write notes it then.
    bool printOnA4() {
        if (mCurData) start(whileShown, putOut(&CheckRecordInfoView::printPage));
        return false;
    }

    // Puts the report out with all trends that the operator wants, or not at all. Then the operator is told
    // so, even after leaving the screen.
    Routine putOut(void (CheckRecordInfoView::*write)()) {
        // The guard speaks on every way out that doesn't reach dismiss(), also when the routine is
        // destroyed while it waits. The name is copied, since mCurData may be empty by then. The
        // message is started on the view itself and not whileShown, or leaving the screen would
        // end it too.
        auto tell = qScopeGuard([this, name = mCurData->realname] { start(*this, tellMissing(name)); });
        if (m_areMissing) load(showTrends());  // the operator tries again
        // The waiting is a run of its own, so that the cover can lie over the screen for just that
        // long. If it is still running once the cover is gone, the report is dropped, just as when
        // trends are missing.
        const auto loaded = start(whileShown, untilLoaded());
        if (loaded->running()) co_await coverWhile(m_saving, loaded);
        if (loaded->running() || m_areMissing) co_return;
        tell.dismiss();
        (this->*write)();
    }

    // The patient's name is taken by value: it then lives in the routine, which outlasts the guard
    // that started it.
    static Routine tellMissing(QString patient) {
        co_await nextFrame();  // a logout has destroyed the screen by then, and ended this routine
        co_await CommonTools::untilRead();
        CommonTools::tell(
            format(u"没有取到{0}的趋势图，报告没有生成。\n请重试，或关闭“在报告中插入趋势图”。", patient));
    }

    // Both writers read mCurData unchecked. They are reached through putOut, which is started only
    // when there is a record.
    void savePictures() {
        ReportViewScreenshot::PrintCheckRecordInfo(false, isInsertChart, *mCurData, m_trends);
    }
    void printPage() {
        QString page = HtmlReportGenerator().GenerateFullReportHtml(*mCurData, m_trends, isInsertChart);
        HtmlReportGenerator::SaveAndPrint(page, u"report.html"_s, mCurData->realname);
    }

    // The flag alone isn't enough: without a ready request, the report is fetched by its ids like
    // any other.
    bool isPreview() const {
        const auto& report = *params<CheckRecordInfoViewData>();
        return report.IsPreview && report.Req;
    }
    // In a preview the id comes from the request, so that the trends belong to the same patient as
    // the examination.
    quint32 peopleid() const {
        const auto& report = *params<CheckRecordInfoViewData>();
        return isPreview() ? report.Req->peopleid : report.peopleid;
    }

    // Also makes m_choice forget what a person chose, so the next report starts with the first eye
    // and size. The charts aren't touched here; showTrends hides them.
    void clearRecord() {
        mCurData.reset();
        m_choice.clear();
        for (const char* line : {"tx_Time", "tx_name", "tx_sex", "tx_userid", "tx_age"})
            m_head.find<Text>(QString::fromLatin1(line)).setText({});
        m_head.find<Text>(u"tx_Title"_s).setText(u"检查报告单"_s);
        showBasicValues({});
        clearFindings(m_column);
        m_suggestion.setActive(false);
        m_signature.setActive(false);
        m_viewport.scrollToTop();
        showNoFind(false);
    }

    // The notice and the sheet take turns: exactly one of them is active.
    void showNoFind(bool isMissing) {
        m_noFind.setActive(isMissing);
        m_sheet.setActive(!isMissing);
    }

    void RefreshBase(const Examination& record) {
        showPatient(m_head, record);
        m_head.find<Text>(u"tx_userid"_s).setText(u"用户ID："_s + record.usernumber);
        m_head.find<Text>(u"tx_Time"_s)
            .setText(u"检查日期："_s + Tool::GetDateStr(record.createtime, u"yyyy年MM月dd日 HH:mm:ss"_s));
        showBasicValues(record);
    }

    void showBasicValues(const Examination& record) {
        for (auto [node, field] : basicValues)
            child<Text>(inReport(format(u"Basic/{0}", node))).setText(record.*field);
    }

    // The edited conclusion is printed, and stored nowhere.
    void OnSuggestionChanged(const QString& text) {
        Logger::Log(u"OnSuggestionChanged ======>"_s + text);
        // Changes the copy from which the ticket, the pictures and the page are made, so all of
        // them carry the edited text.
        if (mCurData) mCurData->ChangeSuggestion(text);
    }

    void OnIsInsertChartChanged(bool on) {
        // When switched off, the load below fetches nothing, but it still empties m_trends and
        // hides the charts.
        storedInsertChart = isInsertChart = on;
        load(showTrends());
    }

    // Loads these trends in place of those that are still on their way.
    void load(Routine trends) {
        // Two loads at once would write to the same m_trends and m_areMissing. There is nothing to
        // stop the first time.
        if (m_loading) m_loading->stop();
        m_loading = start(whileShown, std::move(trends));
    }
    // Looks at m_loading anew in each frame, so if a load is replaced meanwhile, the wait goes on
    // to the end of the new one.
    Routine untilLoaded() {
        while (m_loading->running()) co_await nextFrame();
    }

    // Facility comes last: once there is a choice, nothing else is being loaded.
    Routine showTrends() {
        // Reset even when no trends are wanted. After a failed load, switching them off is
        // therefore enough to get the report out.
        m_areMissing = false;
        m_trends = {};
        // This hides the two dropdowns of m_choice as well, as they lie inside the facility chart.
        for (const SceneObject& chart :
             std::initializer_list<SceneObject>{m_facilityChart, m_fusionChart, m_stereoChart})
            chart.setActive(false);
        if (!isInsertChart) co_return;
        // The long facility list serves only to find the eyes and sizes to offer. The rows of its
        // chart are fetched by showFacility.
        constexpr int all = 99, newest = GameConst::IMPROVE_PAGE_ROW;
        Answer<Resp> facility = ask(NewRequest<REQ_cmd_peopleadjustlist_req>(peopleid(), 1, all));
        Answer<Resp> fusion = ask(NewRequest<REQ_cmd_peopleronghelist_req>(peopleid(), 1, newest));
        Answer<Resp> stereo = ask(NewRequest<REQ_cmd_peoplelitishilist_req>(peopleid(), 1, newest));
        Resp reply = co_await fusion;
        showRows<Model_cmd_peopleronghelist_over>(reply, m_fusionChart, m_trends.BlendImproves,
                                                  GetIndexByBlendNew);
        reply = co_await stereo;
        showRows<Model_cmd_peoplelitishilist_over>(reply, m_stereoChart, m_trends.StereopsisImproves,
                                                   GetIndexByStereNew);
        reply = co_await facility;
        auto* measured = reply.as<Model_cmd_peopleadjustlist_over>();
        if (!measured) co_return void(m_areMissing = true);
        m_choice.offer(measured->itemList);
        // A patient without facility results isn't a failure: the chart stays hidden, and
        // m_areMissing stays as it was.
        if (!m_choice.isEmpty()) co_await showFacility();
    }

    // While the new choice is being loaded, the chart keeps its place, but not the line of the last choice.
    Routine showFacility() {
        // The rows go before the request is made, so that if it fails, none of the last choice are
        // left for the report.
        m_trends.VisionImproves.clear();
        clearTrend(m_facilityChart);
        Answer<Resp> answer = ask(m_choice.request(peopleid(), 1));
        Resp reply = co_await answer;
        showRows<Model_cmd_peopleadjusteyelist_over>(reply, m_facilityChart, m_trends.VisionImproves,
                                                     GetIndexByVisionNew);
        // The dropdowns are set from a row that really came, so they agree with the chart.
        if (!m_trends.VisionImproves.isEmpty()) m_choice.follow(m_trends.VisionImproves.first());
    }

    // The rows come newest first, and are kept oldest first.
    template <class Page, class Row>
    void showRows(const Resp& reply, const SceneObject& chart, QList<Row>& rows, const AxisMapper& mapper) {
        auto* page = reply.as<Page>();
        if (!page) return void(m_areMissing = true);
        rows = page->itemList;
        // Reversing first settles rows of equal time, whose order a stable sort keeps. Say C(20),
        // B(10), A(10) arrive: reversed they are A, B, C, and the sort leaves them so. Without it,
        // B would stand before A.
        std::ranges::reverse(rows);
        std::ranges::stable_sort(rows, {}, &Row::createtime);
        showTrend(chart, trendOf(rows), mapper);
    }

    // Empty from clearRecord until showRecord has its reply. Whatever puts the report out checks
    // it first.
    std::optional<Examination> mCurData;
    bool isInsertChart = false;
    TrendRows m_trends;
    // Set by the first load() in OnShow. untilLoaded relies on that and doesn't check for null.
    std::shared_ptr<Run> m_loading;  // of the trends
    bool m_areMissing = false;       // some of them were refused or given up

    Child<> m_head{this, "topTitle"};
    Child<> m_sheet{this, "Scroll View"};
    Child<ScrollList> m_viewport{this, "Scroll View/Viewport"};
    Child<> m_noFind{this, "NoFind"};
    Child<> m_column{this, "Scroll View/Viewport/Content"};
    Child<> m_suggestion{this, inReport(u"Suggestion")};
    Child<InputField> m_conclusion{this, inReport(u"Suggestion/tx_suggestion")};
    Child<> m_facilityChart{this, inReport(u"AdjustChart")};
    Child<> m_fusionChart{this, inReport(u"RongheChart")};
    Child<> m_stereoChart{this, inReport(u"3DEyeChart")};
    Child<> m_signature{this, inReport(u"Signature")};
    Child<Toggle> m_insertChart{this, "IsInsertChart"};
    Child<> m_saving{this, "Saving"};
    FacilityChoice m_choice{this, inReport(u"AdjustChart")};
};

}  // namespace

const Screen CheckRecordInfoScreen = {
    .logic = E_LogicName::CheckRecordInfoLogic,
    .panel = UI_PANEL_NAME::PANEL_CHECK_RECORD_INFO_VIEW,
    .prefab = "UI/UserManager/CheckRecord/CheckRecordInfoPanel"_L1,
    .level = PanelLevel::Fourth,
    .open = PanelEvents::PANEL_CHECK_RECORD_INFO_VIEW_OPEN,
    .close = PanelEvents::PANEL_CHECK_RECORD_INFO_VIEW_CLOSE,
    .closeDestroys = true,
    .takes = takes<CheckRecordInfoViewData>,
    .buttons = {press("TitleImg/BackBt", &CheckRecordInfoView::OnBackBt),
                press("SaveBtn", &CheckRecordInfoView::OnSave),
                press("PrintBtn", &CheckRecordInfoView::OnPrint)},
    .newView = newView<CheckRecordInfoView>,
};
