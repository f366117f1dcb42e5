// The list of a patient's plan: its items, their order and its lock.

#include "core/overlays/dialogs.h"
#include "core/ui/pagedlist.h"
#include "core/ui/panellogic.h"
#include "net/innernetbridge.h"
#include "net/link/clientserverproxy.h"
#include "patients/screenparams.h"
#include "platform/tween.h"
#include "setup/plan/planchanges.h"
#include "setup/plan/planscreens.h"

namespace {

constexpr double MOVE_TIME = 0.2, rowHeight = 70;

// One row of the list. Rows are reused: a refresh may give the same row another item, so its
// buttons read trainType when they are pressed.
struct ProjectGo : ListRow {
    using ListRow::ListRow;
    SceneObject bg = child("bg");
    SceneObject grip = child("Grip");
    SceneObject opt = child("opt");
    Text nameTx = child<Text>("TrainNameTx");
    Text timeTx = child<Text>("TrainTimeTx");
    Text eyeTx = child<Text>("EyeTx");
    Text paramTx = child<Text>("ParamTx");
    Text sizeTx = child<Text>("SizeTx");
    int idx = 0;
    quint32 trainType = 0;
};

// Places count downwards from the top, with y falling: the row with idx 3 stands at y = -210.
QPointF placeOf(int idx) { return {0, -rowHeight * idx}; }

// Draws the plan in a pool of rows and turns presses and drags into changes of it. Whatever alters
// the plan ends in RefreshView, which reads the plan anew. A move by button or by finger goes
// through Change: it blocks refreshes, passes the new order to PlanChanges, lets the rows slide,
// and then redraws. Rows are matched to items by train type, since places shift.
class UserChangeProjectView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        m_rows.clear();
        // takeRow decides whether a press takes hold of a row. The other three follow the finger
        // through mStartGo, from beginDrag to drop.
        m_list.content().parent().as<DragArea>().setDrag({{this, &UserChangeProjectView::takeRow},
                                                          {this, &UserChangeProjectView::beginDrag},
                                                          {this, &UserChangeProjectView::drag},
                                                          {this, &UserChangeProjectView::drop}});
        mLockTg.onToggle([this](bool) { OnLockChanged(true); });
        mUnLockTg.onToggle([this](bool) { OnLockChanged(false); });
    }

    void OnShow() override {
        mLogic->SetIsNeedUpdate(true);
        m_playerText.setText(player().nameAndPhone());
        m_selected = 0;
        m_list.scrollToTop();
        // A held row or a running move makes RefreshView return early, so both are cleared before
        // it is called.
        mStartGo = nullptr;
        setMoving(false);
        RefreshView();
        Update();
        SendRequest<REQ_cmd_peopleinfo_req>(player().Pid);  // only this says whether the plan is locked
        fetchProgress();
    }

    // The patient's day may begin or end while the list is open, also on another tablet.
    bool Update() override {
        if (!mIsOpen) return false;
        m_hint.setProperty("isTraining", player().IsTraining() || player().SvrTrainState != ServerDay::None);
        return true;
    }

    // Results change the plan when they reach the server. Sent only at the day's end, they would undo what
    // the operator has prescribed since.
    void fetchProgress() {
        if (!player().IsTraining()) return;
        // The pid is copied into the callback, so the answer is asked for the same patient even if
        // the panel has since been given another.
        ClientServerProxy::Current().SendCacheDelayUSendReq(
            player().Pid, [pid = player().Pid] { SendRequest<REQ_cmd_peopletraininfo_req>(pid); });
    }

    void OnRefresh() { RefreshView(); }

    void OnPatientChanged(quint32 pid) {
        // News of other patients arrives here as well and must not redraw this list.
        if (pid == player().Pid) RefreshView();
    }

    void OnAddClick() { sendCommand(PanelEvents::PANEL_ADDPROJECT_OPEN, UserAddProjectViewMod{&player()}); }

    void OnCloseBt() {
        Close();
        sendCommand(PanelEvents::PANEL_USERMAIN_OPEN);
    }

private:
    PlayerUnit& player() const { return *params<PlayerUnit>(); }

    void RefreshView() {
        showLock();
        // The lock is drawn even during a move, but the rows are left alone: placing them now
        // would pull a row from under the finger or break off its slide.
        if (m_isMoving || mStartGo) return;  // what ends the move draws the list
        const Plan plan = player().planAsLeft();
        // Order and contents come from this one copy of the plan, so the lookup by train type
        // below finds an item for each entry of mShowList.
        mShowList = inOrder(plan);
        while (std::ssize(m_rows) < mShowList.size()) AddProjectGos();
        quint32 seconds = 0;
        for (int idx = 0; ProjectGo & row : m_rows) {
            // The pool grows but does not shrink: with five rows and three items, the rows 3 and 4
            // are switched off and kept. idx has to be set before SetProjectGo, which places the
            // row by it.
            row.idx = idx++;
            row.go.setActive(row.idx < mShowList.size());
            if (row.idx >= mShowList.size()) continue;
            SetProjectGo(row, *plan.value(mShowList[row.idx].traintype));
            seconds += mShowList[row.idx].sumtime;
        }
        // Comes after the rows have their new train types, so that the mark stays with its item
        // when the item has changed places.
        SetSelect(m_selected);
        m_grid.setProperty("height", rowHeight * mShowList.size());
        m_none.setActive(mShowList.isEmpty());
        // Whole minutes, rounded down: 1170 seconds show as 19.
        m_sum.setText(format(u"共 {0} 项，{1} 分钟", mShowList.size(), seconds / 60));
    }

    void AddProjectGos() {
        // The handlers keep a reference to the row. A deque leaves its elements where they are
        // when it grows at the end; in a vector these references would dangle.
        ProjectGo& row = m_rows.emplace_back(Root.clone(u"ContentCeil"_s, m_grid));
        row.press("InfoBtn", [this, &row] { OnInfoClick(row.trainType); });
        row.press("DelBtn", [this, &row] { OnDeletClick(row.trainType); });
        row.press("opt/up", [this, &row] { step(row, -1); });
        row.press("opt/down", [this, &row] { step(row, 1); });
    }

    static void SetProjectGo(ProjectGo& row, const TrainParamUnit& item) {
        row.trainType = item.TrainType;
        row.nameTx.setText(item.GetTrainKindName());
        row.timeTx.setText(item.GetSumTimeStr());
        row.eyeTx.setText(item.GetEyeNMTName());
        row.paramTx.setText(item.GetParamStr());
        row.sizeTx.setText(item.GetPicSizeStr());
        row.go.setPosition(placeOf(row.idx));
        // Takes back the raising done by a drag or a move.
        row.go.setOverSiblings(false);
    }

    // Marks the row of this train type and shows its up and down buttons. 0 stands for no
    // selection.
    void SetSelect(quint32 trainType) {
        m_selected = trainType;
        for (const ProjectGo& row : m_rows) {
            row.bg.setActive(row.trainType == trainType);
            row.opt.setActive(row.trainType == trainType);
        }
    }

    // The toggles stay as they were while the question stands.
    void showLock() { (player().isPlanLocked() ? mLockTg : mUnLockTg).setOn(true); }

    void OnLockChanged(bool isOn) {
        // The press has already flipped the toggle, so it is set back to the patient's present
        // state. The wish lives on in isOn.
        showLock();
        CommonTools::TwoBtnTip(isOn ? u"是否确定锁定训练方案？"_s : u"是否确定解锁训练方案？"_s,
                               [this, pid = player().Pid, isOn] { start(whileShown, lock(pid, isOn)); });
    }

    Routine lock(quint32 pid, bool isOn) {
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peoplelockscheme_req>(pid, isOn));
        showLock();
        Resp reply = co_await answer;
        // On any other reply the patient's info is requested again, so that the lock is shown as
        // the server has it.
        if (!reply.is(cmd_peoplelockscheme_suc)) SendRequest<REQ_cmd_peopleinfo_req>(pid);
    }

    void OnInfoClick(quint32 trainType) {
        // The item is looked up at the press. If it has left the plan meanwhile, nothing opens.
        if (PlanUnit item = player().planAsLeft().value(trainType))
            sendCommand(PanelEvents::PANEL_ADDPROJECT_OPEN, UserAddProjectViewMod{&player(), false, item});
    }

    void OnDeletClick(quint32 trainType) {
        // The lookup waits for the confirmation, because the plan may change while the question is
        // open. An item that is gone by then is skipped.
        auto SendDelect = [patient = &player(), trainType] {
            if (PlanUnit item = patient->planAsLeft().value(trainType)) PlanChanges::remove(item->item());
        };
        CommonTools::ask(u"是否确认删除"_s, SendDelect);
    }

    // The row changes places with its neighbour. The first and the last row count as neighbours.
    void step(ProjectGo& row, int direction) {
        qsizetype count = mShowList.size();
        // Adding count keeps the sum from going negative. With 5 items, up from place 0 gives (0 +
        // 5 - 1) % 5 = 4, and down from place 4 gives 10 % 5 = 0. The modulus is the number of
        // items, not of rows, so spare rows are not reached.
        if (!m_isMoving && count > 1)
            start(whileShown, Change(&row, &m_rows[(row.idx + count + direction) % count]));
    }

    ProjectGo* rowAt(QPointF place) {
        if (!m_list.covers(place)) return nullptr;
        // The held row lies under the finger and would hide the row below it, so it is passed
        // over.
        for (ProjectGo& row : m_rows)
            if (&row != mStartGo && row.go.covers(place)) return &row;
        return nullptr;
    }

    // A list that is longer than its room scrolls under the finger, and its rows are dragged by their grips.
    bool takeRow(QPointF place) {
        ProjectGo* row = m_isMoving ? nullptr : rowAt(place);
        if (!row) return false;
        // The press selects the row even when it does not start a drag.
        SetSelect(row->trainType);
        return m_grid.size().height() <= m_list.size().height() || row->grip.covers(place);
    }

    void beginDrag(QPointF place) {
        mStartGo = m_isMoving ? nullptr : rowAt(place);
        lastPos = place;
        if (mStartGo) mStartGo->go.setOverSiblings(true);
    }

    void drag(QPointF place) {
        // The row moves by the finger's way since the last call, and so keeps the point at which
        // it was gripped. From y = 300 to 288 it moves by -12; sideways movement is ignored.
        double way = place.y() - std::exchange(lastPos, place).y();
        if (mStartGo) mStartGo->go.setPosition(mStartGo->go.position() + QPointF(0, way));
    }

    void drop(QPointF place) {
        if (!mStartGo) return;
        // Has to run while mStartGo is still set, or rowAt could return the held row itself.
        ProjectGo* target = rowAt(place);
        ProjectGo* held = std::exchange(mStartGo, nullptr);
        // Without a target the row is exchanged with itself, which just slides it back to its
        // place.
        start(whileShown, Change(held, target ? target : held));
    }

    // Two rows change places, or one goes back to its own.
    Routine Change(ProjectGo* row, ProjectGo* other) {
        // Set before the plan is touched: a refresh caused by exchangeItems would otherwise place
        // the rows at once and spoil the slide.
        setMoving(true);
        row->go.setOverSiblings(true);
        if (row != other) {
            exchangeItems(row->trainType, other->trainType);
            // Runs beside the slide below and takes the same time. idx keeps its old value in both
            // rows until RefreshView hands the items out anew.
            start(whileShown, slide(other, row->idx));
        }
        co_await slide(row, other->idx);
        // RefreshView does nothing while the flag is set, so it has to fall first.
        setMoving(false);
        RefreshView();
    }

    void exchangeItems(quint32 code, quint32 other) {
        // Read afresh instead of from mShowList, which may be older than the plan.
        const QList<PlanItem> items = inOrder(player().planAsLeft());
        // Gives an index in items, unlike the function of the same name outside. A missing item
        // gives items.size(), which the check below catches.
        auto placeOf = [&](quint32 item) {
            return std::ranges::find(items, item, &PlanItem::traintype) - items.begin();
        };
        const qsizetype begin = placeOf(code), end = placeOf(other);
        if (std::max(begin, end) == items.size()) return;  // one was deleted meanwhile
        for (const PlanItem& item : exchanged(items, begin, end)) PlanChanges::move(item);
    }

    static Routine slide(ProjectGo* row, int idx) {
        // Starts where the row is now, so a dropped row glides on from the finger.
        return tween(row->go.position(), placeOf(idx), MOVE_TIME,
                     [row](QPointF at) { row->go.setPosition(at); });
    }

    void setMoving(bool isMoving) {
        m_isMoving = isMoving;
        m_grid.setProperty("enabled", !isMoving);
    }

    // An element's index equals its idx after a refresh; step relies on this.
    std::deque<ProjectGo> m_rows;  // by their places
    QList<PlanItem> mShowList;
    // The train type of the marked item, not its place.
    quint32 m_selected = 0;
    ProjectGo* mStartGo = nullptr;  // under the finger
    QPointF lastPos;
    bool m_isMoving = false;

    Child<Text> m_playerText{this, "PlayerText"};
    Child<> m_hint{this, "content/LockHint"};
    Child<Text> m_sum{this, "content/Sum"};
    Child<> m_none{this, "content/iconNone"};
    Child<ScrollList> m_list{this, "content/Scroll View"};
    Child<> m_grid{this, "content/Scroll View/Content/grid"};
    Child<Toggle> mUnLockTg{this, "content/LockPlan/UnLockToggle"};
    Child<Toggle> mLockTg{this, "content/LockPlan/LockToggle"};
};

}  // namespace

// Two patient events lead to the same redraw. The reply to an upload of results leads to
// fetchProgress, which does something only while the patient is training.
const Screen UserChangeProjectScreen = {
    .logic = E_LogicName::UserChangeProjectLogic,
    .panel = UI_PANEL_NAME::PANEL_USERCHANGEPROJECT_VIEW,
    .prefab = "UI/UserManager/UserChangeProjectPanel"_L1,
    .level = PanelLevel::Second,
    .open = PanelEvents::PANEL_USERCHANGEPROJECT_OPEN,
    .close = PanelEvents::PANEL_USERCHANGEPROJECT_CLOSE,
    .takes = takes<PlayerUnit>,
    .hears = {hears(PanelEvents::PANEL_USERCHANGEPROJECT_REFRESH, &UserChangeProjectView::OnRefresh),
              hears(PanelEvents::EVENT_GET_PEOPLE_INFO, &UserChangeProjectView::OnPatientChanged),
              hears(PanelEvents::EVENT_TRAININFO_REFRESH, &UserChangeProjectView::OnPatientChanged),
              hears(cmd_peopletrainup_suc, &UserChangeProjectView::fetchProgress)},
    .buttons = {press("TitleImg/BackBt", &UserChangeProjectView::OnCloseBt),
                press("content/AddBtn", &UserChangeProjectView::OnAddClick)},
    .newView = newView<UserChangeProjectView>,
};
