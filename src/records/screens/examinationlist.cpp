// A patient's examinations: a tab of the records. Single results of several can be ticked for one report.

#include "core/gametool.h"
#include "core/overlays/dialogs.h"
#include "core/ui/pagedlist.h"
#include "net/ask.h"
#include "net/netconfig.h"
#include "patients/checkrecordinfo.h"
#include "patients/playerunit.h"
#include "patients/subcheckenum.h"
#include "records/screens/daterange.h"
#include "records/screens/recordscreens.h"
#include "records/screens/uploads.h"

namespace {

// The checks of an examination that have a name, by rising number. They may be listed as game types.
QList<int> checksOf(const Model_cmd_peoplechecklist_sucItem& examination) {
    // Text that isn't a number becomes 0 and is dropped, as is a number beyond the table of names.
    // 3005 and 5 both mean check 5.
    QList<int> checks;
    for (const QString& piece : examination.realsortarg.split(u',')) {
        int check = piece.toInt() % 1000;
        if (check > 0 && check < SubCheckEnum::CHECK_TYPE_NAME.size()) checks += check;
    }
    std::ranges::sort(checks);
    return checks;
}

// A tick box together with the one result it stands for: an examination's id and a check.
struct CheckItemTagView {
    Toggle mToggle;
    CheckTypeIdItem mItem;
};

struct RecordGo : ListRow {
    using ListRow::ListRow;
    Text NumTx = child<Text>("Number");
    Text TimeTx = child<Text>("Time");
    SceneObject CkeckItemsGo = child("CkeckItems");
    Model_cmd_peoplechecklist_sucItem examination;
    QList<CheckItemTagView> tags;  // made when the row is first unfolded

    // The list is emptied before the toggles are destroyed, so the row holds none that are gone.
    void clear() {
        go.setActive(false);
        CkeckItemsGo.setActive(false);
        for (const CheckItemTagView& tag : std::exchange(tags, {})) tag.mToggle.destroy();
    }
};

class CheckRecordView : public BasePanel {
public:
    using BasePanel::BasePanel;
    // Goes both to the server and to the pager, which have to agree on the size of a page.
    static constexpr int PAGE_CONTENT = 10;

    // The dates are set first because loading a page reads them. Once the uploads are through, the
    // page is asked for again; the ticks are noted just before, since loading destroys the toggles
    // that hold them.
    void OnShow() override {
        m_dates.beginAWeekAgo();
        m_list.open();
        start(whileShown, afterUploads(params<PlayerUnit>()->Pid, [this] {
                  m_kept = chosenResults();
                  m_list.refresh();
              }));
    }

    void OnSearchClick() {
        // A view left open past midnight would otherwise still search up to yesterday.
        m_dates.followToday();
        m_list.open();
    }
    void OnPrintSettingClick() { sendCommand(PanelEvents::PANEL_PRINT_SETTING_VIEW_OPEN); }

    // Asks for the ticked results alone, which may belong to several examinations; "Operate" in a
    // row opens one examination as a whole.
    void OnPreviewClick() {
        QList<CheckTypeIdItem> results = chosenResults();
        if (results.isEmpty()) return CommonTools::OneBtnTip(u"请先选择检查项！！"_s);
        openReport({.IsPreview = true,
                    .Req = NewRequest<REQ_cmd_peoplechecktypelist_req>(params<PlayerUnit>()->Pid, results)});
    }

private:
    Routine showPage(int page) {
        // Taken out at once, so the kept ticks serve this one load and don't come back on a later
        // page.
        const QList<CheckTypeIdItem> kept = std::exchange(m_kept, {});
        // Done before waiting for the answer, so that nothing of the old page can be ticked or
        // previewed meanwhile. If the answer is of another type, the rows stay cleared.
        m_list.each([](RecordGo& row) { row.clear(); });
        m_viewport.scrollToTop();
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peoplechecklist_req>(
            params<PlayerUnit>()->Pid, m_dates.starttime(), m_dates.endtime(), page, PAGE_CONTENT));
        Resp reply = co_await answer;
        auto* examinations = reply.as<Model_cmd_peoplechecklist_over>();
        if (!examinations) co_return Logger::LogError(u"OnPeopelChargeList model==null"_s);
        m_list.show(examinations->totalnum, examinations->itemList, [&](RecordGo& row, const auto& shown) {
            row.clear();  // its tags are those of another examination
            row.examination = shown;
            row.NumTx.setText(QString::number(shown.id));
            row.TimeTx.setText(Tool::GetDateStr(shown.createtime, u"yyyy年MM月dd日 HH:mm:ss"_s));
            // Comes after `examination` is set, because choosing may have to make the tags from
            // it. Kept results whose examination is no longer on the page are dropped.
            for (const CheckTypeIdItem& result : kept)
                if (result.Checkid == shown.id) choose(row, result);
        });
    }

    // The handlers read the examination when pressed, so they follow whatever the row shows by
    // then. They hold the row by reference, so it must not move in memory.
    void prepare(RecordGo& row) {
        row.press("bg", [this, &row] { OnCkeckItemsBtnClick(row); });
        row.press("Operate", [&row] {
            openReport(
                {.Item = row.examination, .peopleid = row.examination.peopleid, .id = row.examination.id});
        });
    }

    // Later presses only fold and unfold. Ticks in a folded row remain, and still count as chosen.
    void OnCkeckItemsBtnClick(RecordGo& row) {
        if (row.tags.isEmpty())
            for (int check : checksOf(row.examination)) row.tags += newTag(row, check);
        row.CkeckItemsGo.setActive(!row.CkeckItemsGo.activeSelf());
    }

    CheckItemTagView newTag(const RecordGo& row, int check) {
        CheckItemTagView tag{Scene::instantiate(u"UI/UserManager/CheckRecord/CheckItemTg"_s).as<Toggle>(),
                             {}};
        tag.mItem.set(row.examination.id, check);
        tag.mToggle.setParent(row.CkeckItemsGo);
        tag.mToggle.find<Text>(u"Label"_s).setText(SubCheckEnum::CHECK_TYPE_NAME[check]);
        // A report takes one result of each check. The count includes the toggle just pressed: if
        // check 5 is ticked in examination 12 and then in 14, it is 2, and the second tick is
        // taken back. Unticking leaves at most 1, so it passes, also if setOn calls this handler
        // again.
        tag.mToggle.onToggle([this, check, toggle = tag.mToggle](bool) {
            if (std::ranges::count(chosenResults(), check, &CheckTypeIdItem::Checktype) <= 1) return;
            toggle.setOn(false);
            CommonTools::OneBtnTip(u"该检查类型已选择！"_s);
        });
        return tag;
    }

    // A row without tags is still folded, so the call that makes them also opens it and the
    // restored tick can be seen.
    void choose(RecordGo& row, const CheckTypeIdItem& result) {
        if (row.tags.isEmpty()) OnCkeckItemsBtnClick(row);
        for (const CheckItemTagView& tag : std::as_const(row.tags))
            if (tag.mItem.Checktype == result.Checktype) tag.mToggle.setOn(true);
    }

    // The toggles themselves are the only record of what is chosen, so this covers just the page
    // now loaded. Results come row by row, and by rising check within a row.
    QList<CheckTypeIdItem> chosenResults() {
        QList<CheckTypeIdItem> results;
        m_list.each([&](const RecordGo& row) {
            for (const CheckItemTagView& tag : row.tags)
                if (tag.mToggle.isOn()) results += tag.mItem;
        });
        return results;
    }

    // Both ways to a report pass through here, so that each carries the sign. The data is taken by
    // value, which leaves the caller's own unchanged.
    static void openReport(CheckRecordInfoViewData report) {
        report.Sign = NetConfig::SEND_TO_SERVER_SIGN;
        sendCommand(PanelEvents::PANEL_CHECK_RECORD_INFO_VIEW_OPEN, report);
    }

    QList<CheckTypeIdItem> m_kept;  // stay chosen when the page is asked for again
    DateRange m_dates{this};
    Child<ScrollList> m_viewport{this, "Scroll View/Viewport"};
    // The first function loads a page whenever the list asks for one; the second connects the
    // buttons of a row.
    PagedList<RecordGo> m_list{this,
                               {.row = "Item",
                                .rows = "Scroll View/Viewport/Content",
                                .noFind = "NoFind",
                                .rowsAPage = PAGE_CONTENT,
                                .pager = {0, 24}},
                               [this](int page) { m_list.load(showPage(page)); },
                               [this](RecordGo& row) { prepare(row); }};
};

}  // namespace

// The view reads the patient's Pid from its PlayerUnit when it is shown, loads a page or previews,
// so the screen has to be opened with one.
const Screen CheckRecordScreen = {
    .logic = E_LogicName::CheckRecordLogic,
    .panel = UI_PANEL_NAME::PANEL_CHECK_RECORD_VIEW,
    .prefab = "UI/UserManager/CheckRecord/CheckRecordPanel"_L1,
    .level = PanelLevel::Third,
    .open = PanelEvents::PANEL_CHECK_RECORD_VIEW_OPEN,
    .close = PanelEvents::PANEL_CHECK_RECORD_VIEW_CLOSE,
    .closeDestroys = true,
    .takes = takes<PlayerUnit>,
    .buttons = {press("Top/SearchBt", &CheckRecordView::OnSearchClick),
                press("Top/PreviewBt", &CheckRecordView::OnPreviewClick),
                press("Top/PrintSettingBt", &CheckRecordView::OnPrintSettingClick)},
    .newView = newView<CheckRecordView>,
};
