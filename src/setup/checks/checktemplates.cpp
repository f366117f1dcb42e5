// The operator's templates in the choice of checks: stored selections with their order.

#include "core/overlays/dialogs.h"
#include "core/ui/saving.h"
#include "platform/intent.h"
#include "setup/checks/checkchoiseview.h"

// The whole list goes out, unselected items too, each with its own flag and place. A template
// therefore keeps the order of all checks and not just of the selected ones.
static QList<REQ_cmd_usernewchecktemplate_req_CheckItem> onTheWire(const QList<CheckItem>& items) {
    QList<REQ_cmd_usernewchecktemplate_req_CheckItem> list;
    for (const CheckItem& item : items) list.emplaceBack().set(item.Id, item.IsSelect, item.Sort);
    return list;
}

void CheckChoiseView::initTemplates() {
    // With 0 fixed rows every template can be dragged and dropped on.
    mModeList.emplace(
        child("SelectModel/Scroll View/Viewport/Content"), u"UI/UserManager/CheckChoise/ModleItem"_s, 0,
        [this](CheckModeView& view, qsizetype row) {
            view.choice = this;
            // Rows are added and removed only at the end of the list, so a row keeps the index it
            // got here for life. What it stands for may change, so the handler looks the template
            // up by row when it is pressed.
            view.toggle.onToggle([this, row](bool isOn) { OnModeToggled(row, isOn); });
        },
        [this](qsizetype dragged, qsizetype target) { OnChangeModeSuc(dragged, target); });
}

Routine CheckChoiseView::CheckModeListReq() {
    Answer<Resp> answer = ask(NewRequest<REQ_cmd_userchecktemplate_req>(1, MAX_MODEL_COUNT));
    // A reply of another kind, such as a failure, leaves the shown list as it is.
    Resp reply = co_await answer;
    if (auto* modes = reply.as<Model_cmd_userchecktemplate_over>()) RefreshCheckMode(*modes);
}

void CheckChoiseView::RefreshCheckMode(const Model_cmd_userchecktemplate_over& reply) {
    showModes(reply.itemList);
    Logger::Log(format(u"RefreshSelect===================>{0}", curCheckModeId));
    // The chosen template may have been deleted meanwhile. Only the choice and the buttons are
    // given up then: the check items on the screen stay, unlike in NotSelectMode.
    if (rowOfMode(curCheckModeId) < 0) useMode(noMode);
}

void CheckChoiseView::showModes(QList<CheckMode> modes) {
    // Templates that were just exchanged keep their new places, also when the server doesn't know of it yet.
    for (const auto& change : unansweredChanges())
        if (auto* moved = dynamic_cast<const REQ_cmd_userchecktemplatesort_req*>(change.get()))
            for (CheckMode& mode : modes) {
                // The sorts in the request are the new ones. If template 7 had sort 1 and template
                // 9 had sort 3, it carries 7 with 3 and 9 with 1, so a list with the old sorts
                // still shows 9 before 7.
                if (mode.templateid == moved->templateid) mode.templatesort = moved->sort;
                if (mode.templateid == moved->templateid1) mode.templatesort = moved->sort1;
            }
    std::ranges::stable_sort(modes, {}, &CheckMode::templatesort);
    // When the templates and their order are the same as before, a drag that is under way goes on.
    constexpr auto id = &CheckMode::templateid;
    // Compared by id and order only, and before the new list replaces the old one. A template that
    // was merely renamed counts as the same and still gets its new title below.
    const bool areSame = std::ranges::equal(modes, mCheckModeData, {}, id, id);
    mCheckModeData = std::move(modes);
    if (!areSame) mModeList->resize(mCheckModeData.size());
    for (qsizetype row = 0; row < mCheckModeData.size(); ++row) {
        CheckModeView& view = (*mModeList)[row];
        view.mCheckMode = mCheckModeData[row];
        view.title.setText(view.mCheckMode.templatename);
        // Rows stand side by side, 209 apart: row 0 at x = 0, row 2 at 418. With an unchanged list
        // the positions are left alone, or a row being dragged would jump back.
        if (!areSame) view.go.setPosition({static_cast<double>(row) * 209, 0});
    }
    m_noModes.setActive(mCheckModeData.isEmpty());
    // Rows are used again by index and may now show another template, so the toggles are set anew
    // from the chosen id.
    switchOn(curCheckModeId);
}

// Gives -1 for an id that isn't in the list.
qsizetype CheckChoiseView::rowOfMode(int id) const {
    auto mode = std::ranges::find(mCheckModeData, static_cast<quint32>(id), &CheckMode::templateid);
    return mode == mCheckModeData.end() ? -1 : mode - mCheckModeData.begin();
}

QString CheckChoiseView::GetCurModeTitle() const {
    // With no such row, value(-1) gives an empty template and so an empty title.
    return mCheckModeData.value(rowOfMode(curCheckModeId)).templatename;
}

// Turns on at most one toggle; an id that isn't in the list turns all of them off.
void CheckChoiseView::switchOn(int id) {
    for (qsizetype row = 0; row < mCheckModeData.size(); ++row)
        (*mModeList)[row].toggle.setOn(row == rowOfMode(id));
}

// Sets the choice, the toggles and the buttons, but no check items. Those come from ChangeMode, or
// from NotSelectMode when the choice is dropped.
void CheckChoiseView::useMode(int id) {
    curCheckModeId = id;
    switchOn(id);
    mSaveBtn.setActive(id == noMode);
    mAddBtn.setActive(id != noMode);
    mDeleteBtn.setActive(id != noMode);
}

void CheckChoiseView::NotSelectMode() {
    // A template still being fetched would otherwise replace the check items after they were
    // reset.
    m_fetch.endLife();
    useMode(noMode);
    SetNomalData();
    RefreshView();
}

void CheckChoiseView::OnModeToggled(qsizetype row, bool isOn) {
    if (!isOn) return NotSelectMode();
    // Ends the fetch of the template pressed before, so that a late reply can't overwrite the one
    // chosen now. It has to come before the new fetch, which runs under the same m_fetch.
    m_fetch.endLife();
    auto fetching = start(m_fetch, fetchMode(static_cast<int>(mCheckModeData[row].templateid)));
    start(m_fetch, coverWhile(m_fetching, fetching));
}

Routine CheckChoiseView::fetchMode(int id) {
    useMode(id);
    // useMode has just shown the delete button; it stays hidden until the template has arrived.
    mDeleteBtn.setActive(false);
    Resp reply = co_await askWithin(10, NewRequest<REQ_cmd_userchecktemplateid_req>(id));
    auto* mode = reply.as<Model_cmd_userchecktemplateid_over>();
    // Without the template the toggle would claim a choice whose items aren't on the screen, so
    // the choice is dropped.
    if (!mode) co_return NotSelectMode();
    mDeleteBtn.setActive(true);
    ChangeMode(*mode);
}

void CheckChoiseView::ChangeMode(const Model_cmd_userchecktemplateid_over& reply) {
    Logger::Log(format(u"checkTemplateId.Startcheckitem:{0}", reply.itemList.size()));
    mCheckItemList.clear();
    for (int i = 0; const auto& item : reply.itemList) {
        Logger::Log(format(u"i:{0},Checktype:{1},IsSelected:{2}", i++, item.checktype, item.is_selected));
        bool isCheck =
            item.checktype >= SubCheckEnum::NearVision && item.checktype <= SubCheckEnum::TitmusCheck;
        // Types outside the range NearVision to TitmusCheck are left out, and of a type that comes
        // twice the first one counts.
        if (isCheck && !std::ranges::count(mCheckItemList, item.checktype, &CheckItem::Id))
            mCheckItemList += {item.checktype, item.is_selected == 1, item.sort};
    }
    std::ranges::stable_sort(mCheckItemList, {}, &CheckItem::Sort);
    // After sorting, the places are numbered without gaps from 0, so that Sort equals the index:
    // sorts 2, 5, 5 become 0, 1, 2.
    for (quint32 place = 0; CheckItem & item : mCheckItemList) item.Sort = place++;
    RefreshView();
}

void CheckChoiseView::OnSaveModeBtnClick() {
    if (selectedIds().isEmpty()) return CommonTools::OneBtnTip(u"请先选择检查项！"_s);
    // A chosen template is overwritten under its present title; without one the operator is first
    // asked for a name.
    if (curCheckModeId != noMode) {
        auto change = NewRequest<REQ_cmd_changechecktemplate_req>(curCheckModeId, GetCurModeTitle(),
                                                                  onTheWire(mCheckItemList));
        start(*this, changeModes(change, u"创建成功！！"_s, false));
    } else if (mayAddMode()) {
        mModelNameInput.setText({});
        mAddModelView.setActive(true);
        mModelNameInput.takeFocus();
    }
}

// Tells the operator itself when the list is full, so callers only have to stop.
bool CheckChoiseView::mayAddMode() const {
    const bool hasRoom = mCheckModeData.size() < MAX_MODEL_COUNT;
    if (!hasRoom) CommonTools::OneBtnTip(u"检查模板数量已达上限，请调整后再添加！"_s);
    return hasRoom;
}

void CheckChoiseView::OnSaveModelSureBtnClick() {
    QString name = mModelNameInput.text();
    if (name.isEmpty()) return CommonTools::OneBtnTip(u"请输入模板名！"_s);
    if (!mayAddMode()) return mAddModelView.setActive(false);  // a full list came while the operator typed
    // The list shows a new template only after the server's answer. Until then a second press with
    // the same name is caught by looking at the requests sent.
    auto isSame = [&](const REQ_cmd_usernewchecktemplate_req& sent) {
        return sent.OperatorId == TcpUserRequest::UserId && sent.templatename == name;
    };
    if (newestChange<REQ_cmd_usernewchecktemplate_req>(isSame))
        return CommonTools::OneBtnTip(format(u"模板“{0}”正在保存，请稍后。", name));
    save(NewRequest<REQ_cmd_usernewchecktemplate_req>(name, 1, onTheWire(mCheckItemList)), u"创建成功！！"_s);
    mAddModelView.setActive(false);
}

void CheckChoiseView::OnDeleteModeBtnClick() {
    if (qsizetype row = rowOfMode(curCheckModeId); row >= 0) (*mModeList)[row].OnDelClick();
}

void CheckChoiseView::CheckModeView::OnDelClick() const {
    // Id and choice are copied, because the row may show another template, or be gone, by the time
    // the operator answers.
    auto remove = [choice = choice, id = mCheckMode.templateid] {
        choice->save(NewRequest<REQ_cmd_userchecktemplatedel_req>(id), u"删除成功！！"_s);
    };
    CommonTools::TwoBtnTip(format(u"确定要删除\"{0}\"模板吗？", mCheckMode.templatename), remove);
}

void CheckChoiseView::OnChangeModeSuc(qsizetype dragged, qsizetype target) {
    // Both refer into mCheckModeData, which is emptied at the end of this method, so they can't be
    // used after that.
    const CheckMode &from = mCheckModeData[dragged], &to = mCheckModeData[target];
    Logger::Log(format(u"(uint)endView.mCheckMode.Sort:{0},(uint)startView.mCheckMode.Sort:{1}",
                       to.templatesort, from.templatesort));
    auto exchange = NewRequest<REQ_cmd_userchecktemplatesort_req>(from.templateid, to.templatesort,
                                                                  to.templateid, from.templatesort);
    start(*this, changeModes(exchange, u"修改成功！！"_s, false));
    // The exchange is started first, since showModes takes the new places from the unanswered
    // changes. Passing the list on leaves mCheckModeData empty, so the rows count as different and
    // are all laid out again, the dragged one included.
    showModes(std::exchange(mCheckModeData, {}));
}

void CheckChoiseView::save(const std::shared_ptr<TcpRequest>& change, const QString& success) {
    // The change belongs to the view and the cover to the time it is shown: leaving the screen
    // ends the cover but not the change.
    start(whileShown, coverWhile(m_saving, start(*this, changeModes(change, success, true))));
}

// The operator is told also when he has left the choice.
Routine CheckChoiseView::changeModes(std::shared_ptr<TcpRequest> change, QString success, bool beginsAnew) {
    // Made before the first wait, so that it stands for the moment of the press.
    const Intent press;
    Answer<Resp> answer = ask(change);
    Resp reply = co_await answer;
    const bool isMade = reply.type;
    if (mIsOpen) {
        if (isMade && beginsAnew && press.holds()) NotSelectMode();
        // Read again after a failure too: an exchange that was refused has already been shown and
        // is undone by the server's list.
        start(whileShown, CheckModeListReq());
    }
    if (!isMade) co_return;
    co_await CommonTools::untilRead();
    CommonTools::OneBtnTip(success);
}
