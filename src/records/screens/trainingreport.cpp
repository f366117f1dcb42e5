// What a patient has trained on one day.

#include "core/overlays/dialogs.h"
#include "core/ui/pagedlist.h"
#include "net/ask.h"
#include "records/patientlines.h"
#include "records/screens/recordscreens.h"
#include "records/trainingrecords.h"
#include "reports/printroad.h"
#include "reports/sheets/reportviewscreenshot.h"
#include "reports/ticket/tickets.h"

namespace {

// Holds the block that shows the row's result. Each kind of training has a block of its own.
struct TrainingRow : ListRow {
    using ListRow::ListRow;
    // Empty until the row first shows a result, then replaced with each new one.
    SceneObject block;
};

// m_list asks for pages through showPage, and RefreshView puts the reply on screen and into
// mCurData. Saving and printing work from mCurData, so they cover the page on screen and not the
// whole day.
class UserTrianRecordInfoView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        tx_Title.setText(u"训练报告单"_s);
        for (const char* line : {"tx_Time", "tx_name", "tx_sex", "tx_age"})
            m_head.find<Text>(QString::fromLatin1(line)).setText({});
        // mCurData isn't reset here, as showPage does that before each request.
        m_list.open();
    }

    void OnSaveRecord() {
        // The result isn't needed, since PrintTrainRecord itself tells the operator when there is
        // nothing to save.
        if (!PrintRoad::refuses()) PrintTrainRecord(false);
    }

    void OnPrintRecord() {
        if (!PrintRoad::refuses())
            PrintRoad::choosePrinter({this, &UserTrianRecordInfoView::ThermalPrint},
                                     {this, &UserTrianRecordInfoView::printOnA4});
    }

    // False only while no page has come. A page without records still gives a ticket, whereas
    // printOnA4 turns it down.
    bool ThermalPrint() {
        if (mCurData) PrintRoad::printTicket(PrinterTrainData().SetData(*mCurData).job());
        return mCurData.has_value();
    }
    bool printOnA4() { return PrintTrainRecord(true); }

    // The page on screen. False: it has no records.
    bool PrintTrainRecord(bool isPrint) {
        // Covers both cases: no reply yet, or a reply without a single record.
        bool hasRecords = mCurData && !mCurData->itemList.isEmpty();
        if (hasRecords)
            ReportViewScreenshot::PrintTrainRecord(isPrint, day(), *mCurData);
        else
            CommonTools::tell(u"没有训练数据，请搜索出训练数据再试！！"_s);
        return hasRecords;
    }

    void OnBackBt() { sendCommand(screen.close); }

private:
    // Shared by the request and m_list, which have to agree on the size of a page.
    static constexpr int recordsAPage = 20;

    const Model_cmd_peopletraindaylist_sucItem& day() const {
        return *params<Model_cmd_peopletraindaylist_sucItem>();
    }

    Routine showPage(int page) {
        constexpr int everyKind = 0;
        // Dropped before the request, so that nobody can save or print the last page while the
        // next one is loading, or after it failed.
        mCurData.reset();
        m_list.each([](TrainingRow& row) { row.go.setActive(false); });
        auto request = NewRequest<REQ_cmd_peopletrainlist_req>(day().peopleid, day().createtime, page,
                                                               recordsAPage, everyKind);
        // Signed with the day's Sign and the request's own TcpIndex, which is why the request is
        // built first and sent after.
        request->SetSign(request->TcpIndex, day().Sign);
        Answer<Resp> answer = ask(request);
        Resp reply = co_await answer;
        if (auto* results = reply.as<Model_cmd_peopletrainlist_over>()) RefreshView(*results);
    }

    void RefreshView(const Model_cmd_peopletrainlist_over& data) {
        mCurData = data;
        // Sorts the kept copy, newest first, so that the screen, the sheet and the ticket get the
        // records in the same order.
        std::ranges::stable_sort(mCurData->itemList, std::greater(), &TrainingResult::createtime);
        tx_Time.setText(u"训练日期："_s + Tool::GetDateStr(day().createtime, u"yyyy - MM - dd"_s));
        showPatient(m_head, data);
        // Shows the sorted list of mCurData and not that of data, which is still in the order of
        // the reply.
        m_list.show(data.totalnum, mCurData->itemList, [](TrainingRow& row, const TrainingResult& result) {
            // The new block is added and stored first, and then the old one, which exchange hands
            // back, is destroyed. Without that, blocks would pile up in a row with each page.
            std::exchange(row.block, addTrainingBlock(row.go, result)).destroy();
        });
        // A new page starts at its top, wherever the last one was left.
        m_viewport.scrollToTop();
    }

    std::optional<Model_cmd_peopletrainlist_over> mCurData;  // the page on screen
    Child<> m_head{this, "topTitle"};
    Child<Text> tx_Title{this, "topTitle/tx_Title"};
    Child<Text> tx_Time{this, "topTitle/tx_Time"};
    Child<ScrollList> m_viewport{this, "Scroll View/Viewport"};
    PagedList<TrainingRow> m_list{this,
                                  {.row = "Record",
                                   .rows = "Scroll View/Viewport/Content",
                                   .noFind = "NoFind",
                                   .rowsAPage = recordsAPage,
                                   .pager = {0, -4},
                                   .takesTypedPages = false},
                                  [this](int page) { m_list.load(showPage(page)); }};
};

}  // namespace

// The parameter is the list item that a row of the training days sends with its Operate button;
// day() reads it from there.
const Screen UserTrianRecordInfoScreen = {
    .logic = E_LogicName::UserTrianRecordInfoLogic,
    .panel = UI_PANEL_NAME::PANEL_USERTRIANRECORD_INFO_VIEW,
    .prefab = "UI/UserManager/TrainRecord/TrainRecordInfoPanel"_L1,
    .level = PanelLevel::Fourth,
    .open = PanelEvents::PANEL_USERTRIANRECORD_INFO_OPEN,
    .close = PanelEvents::PANEL_USERTRIANRECORD_INFO_CLOSE,
    .closeDestroys = true,
    .takes = takes<Model_cmd_peopletraindaylist_sucItem>,
    .buttons = {press("TitleImg/BackBt", &UserTrianRecordInfoView::OnBackBt),
                press("SaveBtn", &UserTrianRecordInfoView::OnSaveRecord),
                press("PrintBtn", &UserTrianRecordInfoView::OnPrintRecord)},
    .newView = newView<UserTrianRecordInfoView>,
};
