// The form of an examination that was entered by hand.

#include "core/logger.h"
#include "core/ui/panel.h"
#include "core/ui/panelmanager.h"
#include "net/awaited.h"
#include "net/innernetbridge.h"
#include "records/clinicname.h"
#include "records/reportfilling.h"
#include "records/screens/recordscreens.h"
#include "reports/printroad.h"
#include "reports/sheets/reportviewscreenshot.h"
#include "reports/ticket/tickets.h"

namespace {

class CheckSelfRecordInfoView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        mModel.reset();
        m_title.setText({});
        showManualForm(m_form, {});
        m_noFind.setActive(false);
        const auto& row = *params<Model_cmd_manualentryt_listsucItem>();
        m_awaited.clear();
        m_awaited.send(NewRequest<REQ_cmd_manualentryt_idreq>(row.peopleid, row.id));
    }

    void OnBackBt() { UIPanelManager::DestroyPanel(this); }

    void OnSave() {
        if (!PrintRoad::refuses() && mModel) ReportViewScreenshot::PrintCheckSelfRecordInfo(false, *mModel);
    }

    void OnPrint() {
        if (!PrintRoad::refuses() && mModel)
            PrintRoad::printTicket(PrinterCheckSelfData().SetData(*mModel).job());
    }

    void RefreshModel(const Resp& reply) {
        if (!m_awaited.isAnswer(reply)) return;
        auto* record = reply.as<Model_cmd_manualentryt_idsuc>();
        if (!record) return Logger::LogError(u"CheckSelfRecordInfoView RefreshModel mod==null"_s);
        if (record->peopleid == 0) return m_noFind.setActive(true);  // there is no such record
        mModel = *record;
        m_title.setText(clinicName() + u"检查结果记录表"_s);
        showManualForm(m_form, manualForm(*record));
    }

private:
    std::optional<Model_cmd_manualentryt_idsuc> mModel;
    Awaited m_awaited;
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
    .hears = {hears(cmd_manualentryt_idsuc, &CheckSelfRecordInfoView::RefreshModel)},
    .buttons = {press("TitleImg/BackBt", &CheckSelfRecordInfoView::OnBackBt),
                press("SaveBt", &CheckSelfRecordInfoView::OnSave),
                press("PrintBt", &CheckSelfRecordInfoView::OnPrint)},
    .newView = newView<CheckSelfRecordInfoView>,
};
