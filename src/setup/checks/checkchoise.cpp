/*
 * Runs the panel on which the checks for one patient are ticked, put in order, set up and started.
 * OnShow takes the patient, clears what was shown and begins two reads; from then on m_pid decides
 * which replies count. Ticks and drags change mCheckItemList first, and RefreshView or showTicks
 * then copies it to the rows, so a start sends what the list says and not what the toggles show.
 * startCheck deals with a refusal, while success arrives through the messages bound in
 * CheckChoiseScreen and closes the panel.
 */
#include "setup/checks/checkchoise.h"

#include "core/gametool.h"
#include "core/ui/panelmanager.h"
#include "core/ui/saving.h"
#include "net/innernetbridge.h"
#include "net/link/clientserverproxy.h"
#include "patients/patientdialogs.h"
#include "patients/playerunit.h"
#include "setup/checks/checkchoiseview.h"
#include "setup/checks/checkrules.h"
#include "setup/checks/checksetting.h"

void CheckChoiseView::Init() {
    mCheckItemViewList.emplace(
        child("Scroll View/Viewport/Content"), u"UI/UserManager/CheckChoise/CheckItem"_s, 1,
        [this](CheckItemView& view, qsizetype row) {
            // The callbacks keep the row's index and not its check, because a drag sorts the list
            // anew and the row may then show another check.
            view.toggle.onToggle([this, row](bool isOn) { OnSelect(row, isOn); });
            view.press("Setting", [this, row] { OnSettingClick(row); });
        },
        [this](qsizetype dragged, qsizetype target) { OnChangeItemSuc(dragged, target); });
    initTemplates();
}

void CheckChoiseView::OnShow() {
    const PlayerUnit& p = *params<PlayerUnit>();
    m_pid = p.Pid;
    mNameText.setText(format(u"姓名:{0}    电话:{1}", p.Name, Tool::MaskPhoneNumber(p.Telphone)));
    mAddModelView.setActive(false);
    sendCommand(PanelEvents::PANEL_CHECK_SETTING_VIEW_CLOSE);

    // Nothing of the last patient stays on screen until the answers for this one are there.
    mCheckArgs.clear();
    showModes({});
    NotSelectMode();
    m_noModes.setActive(false);

    // m_pid has to be set by now, as readCheckArgs puts it into its request.
    start(whileShown, CheckModeListReq());
    start(whileShown, readCheckArgs());
}

void CheckChoiseView::OnHide() {
    m_fetch.endLife();
    sendCommand(PanelEvents::PANEL_CHECK_SETTING_VIEW_CLOSE);
}

// RefreshView and showTicks dereference mCheckItemViewList without a test, so neither may run
// after this.
void CheckChoiseView::OnDestroy() {
    mCheckItemViewList.reset();
    mModeList.reset();
}

void CheckChoiseView::OnBackBt() {
    // m_start is null until the start button is first pressed, and a run that has ended leaves
    // nothing to cancel.
    if (m_start && m_start->running()) ClientServerProxy::Current().cancelStart(m_pid);
    leave();
}

void CheckChoiseView::leave() { UIPanelManager::DestroyPanel(this); }

// Checks can be ticked meanwhile.
Routine CheckChoiseView::readCheckArgs() {
    m_loading.setActive(true);
    Answer<Resp> answer = ask(NewRequest<REQ_cmd_peoplecheckarg_req>(m_pid));
    Resp reply = co_await answer;
    auto* args = reply.as<Model_cmd_peoplecheckarg_over>();
    if (!args) co_return;
    for (const CheckArg& arg : args->itemList) mCheckArgs.insert(arg.checktype, arg);
    m_loading.setActive(false);
    // AC/A may have been ticked while the records were still on their way, so the demand on the
    // eye position is made again now that they are there.
    if (IsSelectACA()) requireHorizontalEyePosition();
}

// Replaces a record that has already been read. An accepted reply for another patient, or for a
// check without an entry, changes nothing.
void CheckChoiseView::OnRecieveCheckArgUp(const Resp& reply) {
    auto* stored = reply.as<CheckArg>();
    if (stored && reply.isAccepted() && stored->Peopleid == m_pid && mCheckArgs.contains(stored->checktype))
        mCheckArgs[stored->checktype] = *stored;
}

void CheckChoiseView::SetNomalData() {
    mCheckItemList.clear();
    // The list begins in ascending Sort, which OnChangeItemSuc relies on. No row is touched here,
    // so RefreshView has to follow.
    for (quint32 id = SubCheckEnum::NearVision; id <= SubCheckEnum::TitmusCheck; ++id)
        mCheckItemList += {id, false, id - 1};
}

void CheckChoiseView::RefreshView() {
    constexpr quint32 cellsALine = 6;
    mCheckItemViewList->resize(mCheckItemList.size());
    for (qsizetype row = 0; row < mCheckItemList.size(); ++row) {
        const CheckItem& item = mCheckItemList[row];
        const CheckItemView& view = (*mCheckItemViewList)[row];
        quint32 column = item.Sort % cellsALine, line = item.Sort / cellsALine;
        view.go.setPosition({column * 282.0 + 165, line * -206.0 - 120});
        view.title.setText(item.Title());
        view.icon.setPicture(item.Icon());
        view.setting.setActive(item.IsNeedSetting());
    }
    showTicks();
    if (IsSelectACA()) requireHorizontalEyePosition();
}

void CheckChoiseView::showTicks() {
    // This changes the list itself, so prerequisites are counted and sent as well. A check that is
    // unticked while another ticked one needs it is ticked again here.
    tickPrerequisites(mCheckItemList);
    for (qsizetype row = 0; row < mCheckItemList.size(); ++row) {
        const CheckItemView& view = (*mCheckItemViewList)[row];
        view.toggle.setOn(mCheckItemList[row].IsSelect);
        view.mask.setActive(!mCheckItemList[row].IsSelect);
    }
    m_chosen.setText(format(u"已选 {0} 项", selectedIds().size()));
}

void CheckChoiseView::selectAll(bool isOn) {
    for (CheckItem& item : mCheckItemList) item.IsSelect = isOn;
    RefreshView();
}

void CheckChoiseView::OnSelect(qsizetype row, bool isOn) {
    mCheckItemList[row].IsSelect = isOn;
    showTicks();
    if (isOn && mCheckItemList[row].Id == SubCheckEnum::ACA) requireHorizontalEyePosition();
}

bool CheckChoiseView::IsSelectACA() const {
    return selectedIds().contains(QString::number(SubCheckEnum::ACA));
}

// AC/A is worked out from the horizontal eye position.
void CheckChoiseView::requireHorizontalEyePosition() {
    constexpr int horizontal = 1;
    // The eye position is ticked along with AC/A by showTicks, but not if the list lacks it, and
    // then there is nothing to set.
    if (!selectedIds().contains(QString::number(SubCheckEnum::EyePosCheck))) return;
    CheckArg eyePosition = withUnanswered(mCheckArgs.value(SubCheckEnum::EyePosCheck));
    auto bits = bitsOf(eyePosition.arg);
    // Nothing is uploaded when the argument is no number or already has the bit.
    if (!bits || BitUtil::GetBit(*bits, horizontal)) return;
    eyePosition.arg = QString::number(BitUtil::SetBit(*bits, horizontal, true));
    uploadCheckArg(eyePosition);
}

void CheckChoiseView::OnSettingClick(qsizetype row) {
    // A check without a record is sent with nullopt, and CheckSettingLogic then shows a message in
    // place of the form.
    CheckSettingParam param{mCheckItemList[row], std::nullopt, IsSelectACA()};
    if (mCheckArgs.contains(param.item.Id))
        param.OurPeopleCheckArg = withUnanswered(mCheckArgs[param.item.Id]);
    sendCommand(PanelEvents::PANEL_CHECK_SETTING_VIEW_OPEN, param);
}

void CheckChoiseView::OnChangeItemSuc(qsizetype dragged, qsizetype target) {
    Logger::Log(u"检查项替换成功===================>"_s);
    // Gaps in Sort become None: Sorts 0, 1 and 3 give four places, with None at place 2. The size
    // is right because the list is sorted and its last item has the highest Sort.
    CheckOrder order(mCheckItemList.last().Sort + 1, SubCheckEnum::None);
    for (const CheckItem& item : std::as_const(mCheckItemList)) order[item.Sort] = item.Id;
    // The rows are turned into ids before the sort below gives them other checks.
    order = afterDrag(order, mCheckItemList[dragged].Id, mCheckItemList[target].Id);
    for (CheckItem& item : mCheckItemList) item.Sort = static_cast<quint32>(order.indexOf(item.Id));
    std::ranges::sort(mCheckItemList, {}, &CheckItem::Sort);
    RefreshView();
}

// The ids come in list order, so the request carries the arrangement too: checks 7 and 3, ticked
// and standing in that order, are sent as "7,3".
QStringList CheckChoiseView::selectedIds() const {
    QStringList ids;
    for (const CheckItem& item : mCheckItemList)
        if (item.IsSelect) ids += QString::number(item.Id);
    return ids;
}

void CheckChoiseView::OnStartCheckClick() {
    QStringList ids = selectedIds();
    if (ids.isEmpty()) return CommonTools::OneBtnTip(u"提示"_s, u"请选择检查项！！"_s, u"确定"_s);
    auto request =
        NewRequest<REQ_cmd_peoplechecksql_req>(m_pid, ids.join(u','), mIsWatchToggle.isOn() ? 1 : 0);
    // Unlike the cover below, the start belongs to the panel itself and not to whileShown.
    // OnBackBt asks m_start whether it still runs.
    m_start = start(*this, startCheck(request));
    start(whileShown, coverWhile(m_saving, m_start, std::numeric_limits<double>::infinity()));
}

// The choice for another patient may be open by the time of the answer.
Routine CheckChoiseView::startCheck(std::shared_ptr<REQ_cmd_peoplechecksql_req> request) {
    Answer<Resp> answer;
    ClientServerProxy::Current().startRun(request, answer);
    Resp reply = co_await answer;
    if (auto* refusal = reply.as<Model_cmd_peoplechecksql_err>())
        explainRefusal(request->Peopleid, refusal->err);
}

// Codes other than "1" (in training) and "2" (in a check) bring no message.
void CheckChoiseView::explainRefusal(quint32 pid, const QString& err) {
    if (err == u"1" || err == u"2")
        CommonTools::OneBtnTip(titleAbout(pid, u"提示"_s),
                               err == u"1" ? u"正在训练中!!!"_s : u"正在检查中!!!"_s, u"确定"_s);
}

using View = CheckChoiseView;

// The button paths are object names within the prefab, so a rename there has to be repeated here.
const Screen CheckChoiseScreen = {
    .logic = E_LogicName::CheckChoiseLogic,
    .panel = UI_PANEL_NAME::PANEL_CHECKCHOISE_VIEW,
    .prefab = "UI/UserManager/CheckChoise/CheckChoisePanel"_L1,
    .open = PanelEvents::PANEL_CHECK_CHOISE_OPEN,
    .close = PanelEvents::PANEL_CHECK_CHOISE_CLOSE,
    .takes = takes<PlayerUnit>,
    .hears = {hears(cmd_peoplecheckargup_suc, &View::OnRecieveCheckArgUp),
              hears(PanelEvents::EVENT_START_CHECK_SQL_OVER,
                    &View::OnRecieveStartCheck<Model_cmd_peoplechecksql_over>),
              hears(cmd_peoplestartcheck_suc, &View::OnRecieveStartCheck<Model_cmd_peoplestartcheck_suc>),
              hears(cmd_peoplestartcheck_err, &View::OnPeopleStartCheckErr)},
    .buttons = {press("TitleImg/BackBt", &View::OnBackBt), press("ConfirmBt", &View::OnStartCheckClick),
                press("SelectAll", &View::OnSelectAllClick), press("CancelAll", &View::OnCancelAllClick),
                press("SaveBtn", &View::OnSaveModeBtnClick), press("AddBtn", &View::OnAddModeBtnClick),
                press("DeleteBtn", &View::OnDeleteModeBtnClick),
                press("AddModelView/SureBtn", &View::OnSaveModelSureBtnClick),
                press("AddModelView/CloseBtn", &View::OnSaveModelCloseBtnClick)},
    .newView = newView<View>,
};
