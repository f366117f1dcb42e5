// Top-ups of the trainings that a patient has left.

#include "core/gametool.h"
#include "core/ui/pagedlist.h"
#include "net/awaited.h"
#include "net/innernetbridge.h"
#include "patients/screens/patientfile.h"
#include "patients/usermanager.h"

namespace {

class RechargeNumView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        m_awaited.clear();
        ConfrimBt.setDimmed(false);
        mTxMsg.setText(format(u"您即将为{0}用户增加训练次数", params<PlayerUnit>()->Name));
        mAddNumInput.setText({});
        mAddNumInput.takeFocus();
    }

    void OnConfirm() {
        if (m_awaited.any()) return;
        bool isNumber = false;
        quint32 count = mAddNumInput.text().toUInt(&isNumber);
        if (!isNumber) return CommonTools::tell(u"请正确输入增加次数"_s);
        if (count == 0) return CommonTools::tell(u"增加训练的次数需大于0"_s);
        ConfrimBt.setDimmed(true);
        m_awaited.send(NewRequest<REQ_cmd_peoplerecharge_req>(params<PlayerUnit>()->Pid, count));
    }

    void OnToppedUp(const Resp& reply) {
        if (reply.Code & Error::SendAgain) return;
        bool isAnswer = m_awaited.isAnswer(reply);
        ConfrimBt.setDimmed(m_awaited.any());
        auto* model = reply.as<Model_cmd_peoplerecharge_suc>();
        if (!isAnswer || !reply.isAccepted() || !model || model->peopleid != params<PlayerUnit>()->Pid)
            return;

        mAddNumInput.setText({});
        tellSuccess(u"添加训练次数成功！"_s,
                    {PanelEvents::PANEL_RECHARGENUM_CLOSE, PanelEvents::PANEL_RECHARGERECORD_REFRESH,
                     PanelEvents::PANEL_USERMAIN_REFRESH});
    }

private:
    Awaited m_awaited;
    Child<Text> mTxMsg{this, "Bg/numTx"};
    Child<InputField> mAddNumInput{this, "Bg/AddNumInput"};
    Child<Button> ConfrimBt{this, "Bg/ConfrimBt"};
};

struct ChargeRecordGo : ListRow {
    using ListRow::ListRow;
    Text chargeNumTx = child<Text>("chargeNumTx");
    Text TrainTimeTx = child<Text>("TrainTimeTx");
};

class RechargeRecordView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override { m_list.open(); }
    void OnRefresh() { m_list.refresh(); }

    void OnPage(const Resp& reply) {
        auto* page = reply.as<Model_cmd_peoplerechargelist_over>();
        if (!m_awaited.isAnswer(reply) || !page) return;
        m_list.show(page->totalnum, page->itemList, [](ChargeRecordGo& row, const auto& item) {
            row.chargeNumTx.setText(QString::number(item.paynum));
            row.TrainTimeTx.setText(Tool::GetDateStr(item.createtime, u"yyyy年MM月dd日 HH:mm:ss"_s));
        });
    }

private:
    void request(int page) {
        m_awaited.clear();
        m_awaited.send(NewRequest<REQ_cmd_peoplerechargelist_req>(params<PlayerUnit>()->Pid, page,
                                                                  GameConst::PLAYER_PAGE_ROW));
    }

    Awaited m_awaited;
    PagedList<ChargeRecordGo> m_list{
        this, {.row = "ContentCell", .rows = "grid", .noFind = "NoFind", .pager = {0, 60}}, [this](int page) {
            request(page);
        }};
};

}  // namespace

const Screen RechargeNumScreen = {
    .logic = E_LogicName::RechargeNumLogic,
    .panel = UI_PANEL_NAME::PANEL_RECHARGENUM_VIEW,
    .prefab = "UI/UserManager/RechargeNumPanel"_L1,
    .type = EPanelType::Tips,
    .open = PanelEvents::PANEL_RECHARGENUM_OPEN,
    .close = PanelEvents::PANEL_RECHARGENUM_CLOSE,
    .onTop = true,
    .takes = takes<PlayerUnit>,
    .hears = {hears(cmd_peoplerecharge_suc, &RechargeNumView::OnToppedUp)},
    .buttons = {press("Bg/ConfrimBt", &RechargeNumView::OnConfirm), press("Bg/CloseBt", &BasePanel::Close)},
    .newView = newView<RechargeNumView>,
};

const Screen RechargeRecordScreen = {
    .logic = E_LogicName::RechargeRecordLogic,
    .panel = UI_PANEL_NAME::PANEL_RECHARGERECORD_VIEW,
    .prefab = "UI/UserManager/RechargeRecordPanel"_L1,
    .level = PanelLevel::Third,
    .open = PanelEvents::PANEL_RECHARGERECORD_OPEN,
    .close = PanelEvents::PANEL_RECHARGERECORD_CLOSE,
    .closeDestroys = true,
    .takes = takes<PlayerUnit>,
    .hears = {hears(PanelEvents::PANEL_RECHARGERECORD_REFRESH, &RechargeRecordView::OnRefresh),
              hears(cmd_peoplerechargelist_over, &RechargeRecordView::OnPage)},
    .newView = newView<RechargeRecordView>,
};
