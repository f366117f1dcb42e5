// The form of an examination that was entered by hand.

#include "core/logger.h"
#include "core/ui/panel.h"
#include "core/ui/panelmanager.h"
#include "net/ask.h"
#include "records/clinicname.h"
#include "records/reportfilling.h"
#include "records/screens/recordscreens.h"
#include "reports/printroad.h"
#include "reports/sheets/reportviewscreenshot.h"
#include "reports/ticket/tickets.h"

namespace {

// Shows one record, which showRecord fetches anew each time the view is shown. mModel tells
// whether it has come, and Save and Print rest on that.
class CheckSelfRecordInfoView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        mModel.reset();
        m_title.setText({});
        // An empty form wipes the lines of the record shown before, so they aren't on screen
        // during the request.
        showManualForm(m_form, {});
        m_noFind.setActive(false);
        start(whileShown, showRecord());
    }

    void OnBackBt() { UIPanelManager::DestroyPanel(this); }

    void OnSave() {
        // Needs nothing but the record, so unlike the examination report it has no trends to wait
        // for.
        if (!PrintRoad::refuses() && mModel) ReportViewScreenshot::PrintCheckSelfRecordInfo(false, *mModel);
    }

    void OnPrint() {
        if (!PrintRoad::refuses() && mModel)
            PrintRoad::printTicket(PrinterCheckSelfData().SetData(*mModel).job());
    }

private:
    Routine showRecord() {
        const auto& row = *params<Model_cmd_manualentryt_listsucItem>();
        // The row from the list serves only for its two ids; the form is filled from the full
        // record in the reply.
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_manualentryt_idreq>(row.peopleid, row.id));
        Resp reply = co_await answer;
        auto* record = reply.as<Model_cmd_manualentryt_idsuc>();
        if (!record) co_return Logger::LogError(u"CheckSelfRecordInfoView RefreshModel mod==null"_s);
        // The form stays blank and mModel empty, so there is nothing to save or print beside the
        // notice.
        if (record->peopleid == 0) co_return m_noFind.setActive(true);  // there is no such record
        // Copied, as the reply ends with this routine while the buttons need the record later.
        mModel = *record;
        m_title.setText(clinicName() + u"检查结果记录表"_s);
        showManualForm(m_form, manualForm(*record));
    }

    // Empty from OnShow until a valid record arrives, and for good if none does.
    std::optional<Model_cmd_manualentryt_idsuc> mModel;
    Child<Text> m_title{this, "tx_hospitalName"};
    Child<> m_form{this, "ScrollView/Viewport/Content/info"};
    Child<> m_noFind{this, "NoFind"};
};

}  // namespace

const Screen CheckSelfRecordInfoScreen = {
    .logic = E_LogicName::CheckSelfRecordInfoLogic,
    .panel = UI_PANEL_NAME::PANEL_CHECKSELFRECORDINFO_VIEW,
    .prefab = "UI/UserManager/CheckRecord/CheckSelfRecordInfoPanel"_L1,
    .open = PanelEvents::PANEL_CHECKSELFRECORDINFO_OPEN,
    .close = PanelEvents::PANEL_CHECKSELFRECORDINFO_CLOSE,
    .takes = takes<Model_cmd_manualentryt_listsucItem>,
    .buttons = {press("TitleImg/BackBt", &CheckSelfRecordInfoView::OnBackBt),
                press("SaveBt", &CheckSelfRecordInfoView::OnSave),
                press("PrintBt", &CheckSelfRecordInfoView::OnPrint)},
    .newView = newView<CheckSelfRecordInfoView>,
};
