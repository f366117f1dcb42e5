// The report of one examination, or of chosen results of several, with the patient's trends if they are
// wanted.

#include "core/logger.h"
#include "core/playerprefs.h"
#include "core/ui/pageset.h"
#include "core/ui/panelmanager.h"
#include "net/awaited.h"
#include "net/innernetbridge.h"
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

constexpr StoredInt storedInsertChart{"isInsertChart"};

constexpr std::pair<QStringView, QString Examination::*> basicValues[] = {
    {u"tx_JzOD", &Examination::jrighteye}, {u"tx_JzOS", &Examination::jlefteye},
    {u"tx_QGOD", &Examination::rquguang},  {u"tx_QGOS", &Examination::lquguang},
    {u"tx_RQGDS", &Examination::rds},      {u"tx_LQGDS", &Examination::lds},
    {u"tx_RQGDC", &Examination::rdc},      {u"tx_LQGDC", &Examination::ldc},
};

QString inReport(QStringView name) { return format(u"Scroll View/Viewport/Content/{0}", name); }

class CheckRecordInfoView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        m_insertChart.onToggle([this](bool on) { OnIsInsertChartChanged(on); });
        m_conclusion.onEdit([this](const QString& text) { OnSuggestionChanged(text); });
        m_choice.onChoose([this] { askForFacility(); });
    }

    void OnShow() override {
        clearRecord();
        const auto& report = *params<CheckRecordInfoViewData>();
        std::shared_ptr<TcpRequest> request = report.Req;
        if (!isPreview()) {
            request = NewRequest<REQ_cmd_peoplecheckid_req>(report.peopleid, report.id);
            request->SetSign(request->TcpIndex, report.Sign);
        }
        m_awaitedRecord.send(request);

        isInsertChart = storedInsertChart == 1;
        m_insertChart.setOn(isInsertChart);
        askForTrends();
        start(whileShown, afterUploads(peopleid(), [this] { askForTrends(); }));
    }

    void OnBackBt() { UIPanelManager::DestroyPanel(this); }

    void OnSave() {
        if (!PrintRoad::refuses() && mCurData)
            ReportViewScreenshot::PrintCheckRecordInfo(false, isInsertChart, *mCurData, m_trends);
    }

    void OnPrint() {
        if (!PrintRoad::refuses() && mCurData)
            PrintRoad::choosePrinter({this, &CheckRecordInfoView::ThermalPrint},
                                     {this, &CheckRecordInfoView::printOnA4});
    }

    void RefreshView(const Resp& reply) {
        auto* record = reply.as<Examination>();
        if (!m_awaitedRecord.isAnswer(reply) || !record) return;
        if (record->createtime == 0) return showNoFind(true);  // there is no such examination
        mCurData = *record;
        RefreshBase(*record);
        for (const Finding& finding : findingsOf(*record, UserManager::Fuzzypoint))
            showFinding(m_column, finding);
        m_conclusion.setText(record->suggestion);
        for (const SceneObject& last : std::initializer_list<SceneObject>{
                 m_suggestion, m_facilityChart, m_fusionChart, m_stereoChart, m_signature})
            last.setAsLastSibling();
        m_suggestion.setActive(true);
        m_signature.setActive(true);
    }

    void OnFacilityOverview(const Resp& reply) {
        auto* newest = reply.as<Model_cmd_peopleadjustlist_over>();
        if (!m_awaitedTrends.isAnswer(reply) || !newest) return;
        m_choice.offer(newest->itemList);
        if (!m_choice.isEmpty()) askForFacility();
    }

    void RefreshAdjust(const Resp& reply) {
        auto* page = reply.as<Model_cmd_peopleadjusteyelist_over>();
        if (!m_awaitedFacility.isAnswer(reply) || !page) return;
        showRows(m_facilityChart, m_trends.VisionImproves = page->itemList, GetIndexByVisionNew);
        if (!page->itemList.isEmpty()) m_choice.follow(m_trends.VisionImproves.first());
    }

    void RefreshMixEye(const Resp& reply) {
        auto* page = reply.as<Model_cmd_peopleronghelist_over>();
        if (m_awaitedTrends.isAnswer(reply) && page)
            showRows(m_fusionChart, m_trends.BlendImproves = page->itemList, GetIndexByBlendNew);
    }

    void Refresh3DEye(const Resp& reply) {
        auto* page = reply.as<Model_cmd_peoplelitishilist_over>();
        if (m_awaitedTrends.isAnswer(reply) && page)
            showRows(m_stereoChart, m_trends.StereopsisImproves = page->itemList, GetIndexByStereNew);
    }

private:
    bool ThermalPrint() {
        if (mCurData) PrintRoad::printTicket(PrinterCheckData().SetData(*mCurData).job());
        return mCurData.has_value();
    }

    bool printOnA4() {
        if (!mCurData) return false;
        QString page = HtmlReportGenerator().GenerateFullReportHtml(*mCurData, m_trends, isInsertChart);
        HtmlReportGenerator::SaveAndPrint(page, u"report.html"_s);
        return true;
    }

    bool isPreview() const {
        const auto& report = *params<CheckRecordInfoViewData>();
        return report.IsPreview && report.Req;
    }
    quint32 peopleid() const {
        const auto& report = *params<CheckRecordInfoViewData>();
        return isPreview() ? report.Req->peopleid : report.peopleid;
    }

    void clearRecord() {
        m_awaitedRecord.clear();
        mCurData.reset();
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

    // It is printed, and stored nowhere.
    void OnSuggestionChanged(const QString& text) {
        Logger::Log(u"OnSuggestionChanged ======>"_s + text);
        if (mCurData) mCurData->ChangeSuggestion(text);
    }

    void OnIsInsertChartChanged(bool on) {
        storedInsertChart = isInsertChart = on;
        askForTrends();
    }

    void askForTrends() {
        m_awaitedTrends.clear();
        m_awaitedFacility.clear();
        m_trends = {};
        m_choice.clear();
        for (const SceneObject& chart :
             std::initializer_list<SceneObject>{m_facilityChart, m_fusionChart, m_stereoChart})
            chart.setActive(false);
        if (!isInsertChart) return;
        constexpr int all = 99;
        m_awaitedTrends.send(NewRequest<REQ_cmd_peopleadjustlist_req>(peopleid(), 1, all));
        m_awaitedTrends.send(
            NewRequest<REQ_cmd_peopleronghelist_req>(peopleid(), 1, GameConst::IMPROVE_PAGE_ROW));
        m_awaitedTrends.send(
            NewRequest<REQ_cmd_peoplelitishilist_req>(peopleid(), 1, GameConst::IMPROVE_PAGE_ROW));
    }

    // Meanwhile the chart keeps its place, but not the line of the last choice.
    void askForFacility() {
        m_trends.VisionImproves.clear();
        clearTrend(m_facilityChart);
        m_awaitedFacility.clear();
        m_awaitedFacility.send(m_choice.request(peopleid(), 1));
    }

    // The rows come newest first, and are kept oldest first.
    template <class Row>
    static void showRows(const SceneObject& chart, QList<Row>& rows, const AxisMapper& mapper) {
        std::ranges::reverse(rows);
        std::ranges::stable_sort(rows, {}, &Row::createtime);
        showTrend(chart, trendOf(rows), mapper);
    }

    std::optional<Examination> mCurData;
    bool isInsertChart = false;
    TrendRows m_trends;
    Awaited m_awaitedRecord, m_awaitedTrends, m_awaitedFacility;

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
    .hears = {hears(cmd_peoplecheckid_over, &CheckRecordInfoView::RefreshView),
              hears(cmd_peoplechecktypelist_over, &CheckRecordInfoView::RefreshView),
              hears(cmd_peopleadjustlist_over, &CheckRecordInfoView::OnFacilityOverview),
              hears(cmd_peopleadjusteyelist_over, &CheckRecordInfoView::RefreshAdjust),
              hears(cmd_peopleronghelist_over, &CheckRecordInfoView::RefreshMixEye),
              hears(cmd_peoplelitishilist_over, &CheckRecordInfoView::Refresh3DEye)},
    .buttons = {press("TitleImg/BackBt", &CheckRecordInfoView::OnBackBt),
                press("SaveBtn", &CheckRecordInfoView::OnSave),
                press("PrintBtn", &CheckRecordInfoView::OnPrint)},
    .newView = newView<CheckRecordInfoView>,
};
