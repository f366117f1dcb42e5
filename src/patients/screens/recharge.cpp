// Top-ups of a patient's paid trainings.

#include "core/gametool.h"
#include "core/ui/pagedlist.h"
#include "net/ask.h"
#include "patients/patientdialogs.h"
#include "patients/playerunit.h"
#include "patients/screens/patientfile.h"
#include "platform/frames.h"

namespace {

// Asks for a number of trainings and books them for the patient in params. Whether a top-up is
// under way is read from the unanswered requests and not from a flag here, so it is also known
// after the popup was closed and opened again.
class RechargeNumView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        mTxMsg.setText(format(u"您即将为{0}用户增加训练次数", params<PlayerUnit>()->Name));
        mAddNumInput.setText({});
        mAddNumInput.takeFocus();
        start(whileShown, followTopUp());
    }

    void OnConfirm() {
        // followTopUp dims the button once per frame, so a second press could still arrive before
        // the next one.
        if (isOnItsWay()) return;
        bool isNumber = false;
        // toUInt refuses empty text, a minus sign and numbers above 4294967295, so those end in
        // the first message. 0 is a number and needs its own test.
        quint32 count = asciiNumber(mAddNumInput.text()).toUInt(&isNumber);
        if (!isNumber) return CommonTools::tell(u"请正确输入增加次数"_s);
        if (count == 0) return CommonTools::tell(u"增加训练的次数需大于0"_s);
        // Belongs to the view and not to whileShown, as the booking has to be followed up even
        // when the popup is hidden. It takes copies, since params may hold another patient by the
        // time the reply comes.
        start(*this, topUp(params<PlayerUnit>()->Pid, count, params<PlayerUnit>()->Name));
    }

private:
    bool isOnItsWay() const {
        return newestChange<REQ_cmd_peoplerecharge_req>([pid = params<PlayerUnit>()->Pid](auto& topUp) {
                   return topUp.peopleid == pid;
               }) != nullptr;
    }

    // Follows a top-up even if it was sent before the popup was opened, or before the tablet was restarted.
    Routine followTopUp() {
        constexpr double moment = 0.4;  // seconds; only a longer wait is shown
        // rested is the time of the last frame without a top-up. If that was 10.0, the button is
        // dimmed in the next frame, but the caption still says 确认 at 10.3 and changes at 10.5. A
        // popup opened during a top-up starts with rested at 0, so the caption needn't wait. The
        // loop has no end of its own; it lives in whileShown.
        for (double rested = 0;;) {
            double now = Frames::instance().time();
            bool isResting = !isOnItsWay();
            if (isResting) rested = now;
            ConfrimBt.setInteractable(isResting);
            m_caption.setText(now > rested + moment ? u"充值中…"_s : u"确认"_s);
            co_await nextFrame();
        }
    }

    Routine topUp(quint32 pid, quint32 count, QString name) {
        // Taken before the wait, so that the messages below can tell whether the operator has done
        // something else since the press.
        const Intent intent;
        const QString typed = mAddNumInput.text();
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peoplerecharge_req>(pid, count));
        Resp reply = co_await answer;
        if (reply.model) {
            // After another key the popup stays open, and a second press would book the number once more.
            if (params<PlayerUnit>()->Pid == pid && mAddNumInput.text() == typed) mAddNumInput.setText({});
            start(*this, tell({.text = u"添加训练次数成功！"_s,
                               .closes = {PanelEvents::PANEL_RECHARGENUM_CLOSE},
                               .refreshes = {PanelEvents::PANEL_RECHARGERECORD_REFRESH,
                                             PanelEvents::PANEL_USERMAIN_REFRESH}},
                              intent, name));
        } else {
            start(*this, tellRefusal(reply, intent, name));
        }
    }

    Child<Text> mTxMsg{this, "Bg/numTx"};
    Child<InputField> mAddNumInput{this, "Bg/AddNumInput"};
    Child<Button> ConfrimBt{this, "Bg/ConfrimBt"};
    // The same path as the button: this is the text on it.
    Child<Text> m_caption{this, "Bg/ConfrimBt"};
};

struct ChargeRecordGo : ListRow {
    using ListRow::ListRow;
    Text chargeNumTx = child<Text>("chargeNumTx");
    Text TrainTimeTx = child<Text>("TrainTimeTx");
};

// Shows a patient's past top-ups page by page. m_list calls its callback with a page number,
// showPage fetches that page, and the rows are filled from the reply. A successful top-up sends
// the event that leads to OnRefresh.
class RechargeRecordView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override { m_list.open(); }
    void OnRefresh() { m_list.refresh(); }

private:
    Routine showPage(int page) {
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peoplerechargelist_req>(params<PlayerUnit>()->Pid, page,
                                                                             GameConst::PLAYER_PAGE_ROW));
        Resp reply = co_await answer;
        auto* topUps = reply.as<Model_cmd_peoplerechargelist_over>();
        // Any other reply leaves the list as it is.
        if (!topUps) co_return;
        m_list.show(topUps->totalnum, topUps->itemList, [](ChargeRecordGo& row, const auto& item) {
            row.chargeNumTx.setText(QString::number(item.paynum));
            row.TrainTimeTx.setText(Tool::GetDateStr(item.createtime, u"yyyy年MM月dd日 HH:mm:ss"_s));
        });
    }

    PagedList<ChargeRecordGo> m_list{
        this, {.row = "ContentCell", .rows = "grid", .noFind = "NoFind", .pager = {0, 60}}, [this](int page) {
            m_list.load(showPage(page));
        }};
};

}  // namespace

// One event opens the popup, and the payload has to carry the PlayerUnit that OnShow and OnConfirm
// read from params.
const Screen RechargeNumScreen = {
    .logic = E_LogicName::RechargeNumLogic,
    .panel = UI_PANEL_NAME::PANEL_RECHARGENUM_VIEW,
    .prefab = "UI/UserManager/RechargeNumPanel"_L1,
    .type = EPanelType::Tips,
    .open = PanelEvents::PANEL_RECHARGENUM_OPEN,
    .close = PanelEvents::PANEL_RECHARGENUM_CLOSE,
    .onTop = true,
    .takes = takes<PlayerUnit>,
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
    .hears = {hears(PanelEvents::PANEL_RECHARGERECORD_REFRESH, &RechargeRecordView::OnRefresh)},
    .newView = newView<RechargeRecordView>,
};
