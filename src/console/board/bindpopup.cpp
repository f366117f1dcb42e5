/*
 * Searches patients by text, shows them three to a page and hands the chosen id to the
 * BindViewParam's callback. A search stores its text in mFilter and opens the list, which loads
 * its pages through showPage; RefreshList then files the patients with UserManager and selects the
 * first row. Binding looks the id up in UserManager again, so the patients must be filed before
 * one can be bound. A patient whose training plan isn't loaded yet takes two presses: the first
 * requests the plan, a later one binds.
 */
#include "console/board/bindpopup.h"

#include "core/overlays/dialogs.h"
#include "core/ui/pagedlist.h"
#include "core/ui/panellogic.h"
#include "net/ask.h"
#include "patients/usermanager.h"

namespace {

struct FoundRow : ListRow {
    using ListRow::ListRow;
    Text name = child<Text>("name");
    Text telephone = child<Text>("telephone");
    Toggle Tg = child<Toggle>("Tg");
    // 0 means that no patient is in the row; GetBindPid returns the same value for no choice.
    quint32 pid = 0;
};

class MBindView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        // Cleared before the list opens: showPage returns at once on an empty filter, so the popup
        // starts without a request.
        mFilter.clear();
        Bindnput.setText({});
        Bindnput.takeFocus();
        BindImg.setProperty("searches", false);
        showRows(false);
        m_list.open();
    }

    void OnFindBtClick() {
        // Trimming serves this test alone; the text is searched for as it was typed.
        if (Bindnput.text().trimmed().isEmpty()) return CommonTools::tell(u"搜索内容不能为空！！"_s);
        mFilter = Bindnput.text();
        BindImg.setProperty("searches", true);
        showRows(false);
        m_list.open();
    }

    void OnBindBt() {
        quint32 pid = GetBindPid();
        if (pid == 0) return CommonTools::OneBtnTip(u"请先选择绑定对象！！！"_s);
        auto p = UserManager::PlayerDic.value(pid);
        if (!p) return Logger::LogError(format(u"OnBindBt Error pid:{0},but player==null", pid));
        if (p->TraiNnum == 0)
            return CommonTools::tell(u"训练次数不足，请先添加训练次数！！"_s,
                                     [p] { sendCommand(PanelEvents::PANEL_RECHARGENUM_OPEN, p); });
        if (p->TrainPlan.exists) return Bind(pid);
        // The binding waits for the plan. The hint to press again is shown, and once the plan has
        // arrived the next press passes the test above.
        SendRequest<REQ_cmd_peopletraininfo_req>(pid);
        m_pressAgain.setActive(true);
    }

private:
    static constexpr int PAGE_ROW = 3;

    static void SetPlayerGo(FoundRow& row, const Model_cmd_peoplelist_sucItem& item) {
        row.pid = item.peopleid;
        row.name.setText(item.realname);
        row.telephone.setText(item.telphone);
    }

    Routine showPage(int page) {
        if (mFilter.isEmpty()) co_return;
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peoplelist_req>(mFilter, page, PAGE_ROW));
        Resp reply = co_await answer;
        if (auto* found = reply.as<Model_cmd_peoplelist_over>()) RefreshList(*found);
    }

    void RefreshList(const Model_cmd_peoplelist_over& page) {
        // An empty page adds nobody; a patient must be filed here for OnBindBt to find him.
        if (page.totalnum != 0 && !page.itemList.isEmpty()) UserManager::AddPlayer(page);
        showRows(page.totalnum != 0);
        m_list.show(page.totalnum, page.itemList, SetPlayerGo);
        // Selects the first patient of the page. On an empty page value(0) yields a default item
        // instead of failing.
        choose(page.itemList.value(0).peopleid);
    }

    void showRows(bool areShown) {
        mHead.setActive(areShown);
        UserContent.setActive(areShown);
        m_pressAgain.setActive(false);
    }

    void choose(quint32 pid) {
        // Goes through all rows, so choosing one also switches the others off.
        m_list.each([pid](FoundRow& row) { row.Tg.setOn(row.pid == pid); });
        m_pressAgain.setActive(false);
    }

    quint32 GetBindPid() {
        quint32 pid = 0;
        m_list.each([&pid](FoundRow& row) {
            if (row.Tg.isOn()) pid = row.pid;
        });
        return pid;
    }

    void Bind(quint32 pid) {
        // The callback may refuse, for instance because the device has found other work; the popup
        // then stays open for another choice.
        if (!params<BindViewParam>()->CallBack(pid)) return;
        // A row of the list lacks values that the device needs: pupillary distance, age, dominant eye.
        SendRequest<REQ_cmd_peopleinfo_req>(pid);
        Close();
    }

    QString mFilter;  // of the last search; empty before the first one

    Child<> BindImg{this, "BindImg"};
    Child<InputField> Bindnput{this, "BindImg/Bindnput"};
    Child<> mHead{this, "BindImg/HeadImg"};
    Child<> UserContent{this, "BindImg/UserContent"};
    Child<> m_pressAgain{this, "BindImg/PressAgain"};
    PagedList<FoundRow> m_list{
        this,
        {.row = "FoundRow",
         .rows = "BindImg/UserContent",
         .noFind = "BindImg/NoFindTx",
         .rowsAPage = PAGE_ROW,
         .pager = {21, 320},
         .takesTypedPages = false},
        [this](int page) { m_list.load(showPage(page)); },
        [this](FoundRow& row) { row.Tg.onToggle([this, &row](bool) { choose(row.pid); }); }};
};

}  // namespace

const Screen BindScreen = {
    .logic = E_LogicName::MBindLogic,
    .panel = UI_PANEL_NAME::PANEL_CONTROLBIND_VIEW,
    .prefab = "UI/ControlUI/BindPanel"_L1,
    .open = PanelEvents::PANEL_CONTROLBIND_OPEN,
    .close = PanelEvents::PANEL_CONTROLBIND_CLOSE,
    .takes = takesOrBlank<BindViewParam>,
    .buttons = {press("BindImg/Bindnput/FindBt", &MBindView::OnFindBtClick),
                press("BindImg/BindBt", &MBindView::OnBindBt), press("BindImg/CloseBt", &BasePanel::Close)},
    .newView = newView<MBindView>,
};
