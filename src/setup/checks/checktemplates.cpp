// The operator's templates in the choice of checks: stored selections with their order.

#include "core/overlays/dialogs.h"
#include "setup/checks/checkchoiseview.h"

static QList<REQ_cmd_usernewchecktemplate_req_CheckItem> onTheWire(const QList<CheckItem>& items) {
    QList<REQ_cmd_usernewchecktemplate_req_CheckItem> list;
    for (const CheckItem& item : items) list.emplaceBack().set(item.Id, item.IsSelect, item.Sort);
    return list;
}

void CheckChoiseView::initTemplates() {
    mModeList.emplace(
        child("SelectModel/Scroll View/Viewport/Content"), u"UI/UserManager/CheckChoise/ModleItem"_s, 0,
        [this](CheckModeView& view, qsizetype row) {
            view.toggle.onToggle([this, row](bool isOn) { OnModeToggled(row, isOn); });
        },
        [this](qsizetype dragged, qsizetype target) { OnChangeModeSuc(dragged, target); });
}

void CheckChoiseView::CheckModeListReq() { SendRequest<REQ_cmd_userchecktemplate_req>(1, MAX_MODEL_COUNT); }

void CheckChoiseView::RefreshCheckMode(const Model_cmd_userchecktemplate_over& reply) {
    showModes(reply.itemList);
    Logger::Log(format(u"RefreshSelect===================>{0}", curCheckModeId));
    rowOfMode(curCheckModeId) < 0 ? NotSelectMode() : switchOn(curCheckModeId);
}

void CheckChoiseView::showModes(QList<CheckMode> modes) {
    std::ranges::stable_sort(modes, {}, &CheckMode::templatesort);
    mCheckModeData = std::move(modes);
    mModeList->resize(mCheckModeData.size());
    for (qsizetype row = 0; row < mCheckModeData.size(); ++row) {
        CheckModeView& view = (*mModeList)[row];
        view.mCheckMode = mCheckModeData[row];
        view.go.setPosition({static_cast<double>(row) * 209, 0});
        view.title.setText(view.mCheckMode.templatename);
    }
    m_noModes.setActive(mCheckModeData.isEmpty());
}

qsizetype CheckChoiseView::rowOfMode(int id) const {
    auto mode = std::ranges::find(mCheckModeData, static_cast<quint32>(id), &CheckMode::templateid);
    return mode == mCheckModeData.end() ? -1 : mode - mCheckModeData.begin();
}

QString CheckChoiseView::GetCurModeTitle() const {
    return mCheckModeData.value(rowOfMode(curCheckModeId)).templatename;
}

void CheckChoiseView::switchOn(int id) {
    for (qsizetype row = 0; row < mCheckModeData.size(); ++row)
        (*mModeList)[row].toggle.setOn(row == rowOfMode(id));
}

void CheckChoiseView::useMode(int id) {
    curCheckModeId = id;
    switchOn(id);
    mSaveBtn.setActive(id == noMode);
    mAddBtn.setActive(id != noMode);
    mDeleteBtn.setActive(id != noMode);
}

void CheckChoiseView::NotSelectMode() {
    useMode(noMode);
    SetNomalData();
    RefreshView();
}

void CheckChoiseView::OnModeToggled(qsizetype row, bool isOn) {
    if (!isOn) return NotSelectMode();
    switchOn(static_cast<int>(mCheckModeData[row].templateid));
    SendRequest<REQ_cmd_userchecktemplateid_req>(mCheckModeData[row].templateid);
}

void CheckChoiseView::ChangeMode(const Model_cmd_userchecktemplateid_over& reply) {
    int id = static_cast<int>(reply.templateid);
    qsizetype row = rowOfMode(id);
    if (row < 0 || !(*mModeList)[row].toggle.isOn()) return;  // the operator wants another one by now
    useMode(id);

    Logger::Log(format(u"checkTemplateId.Startcheckitem:{0}", reply.itemList.size()));
    mCheckItemList.clear();
    for (int i = 0; const auto& item : reply.itemList) {
        Logger::Log(format(u"i:{0},Checktype:{1},IsSelected:{2}", i++, item.checktype, item.is_selected));
        bool isCheck =
            item.checktype >= SubCheckEnum::NearVision && item.checktype <= SubCheckEnum::TitmusCheck;
        if (isCheck && !std::ranges::count(mCheckItemList, item.checktype, &CheckItem::Id))
            mCheckItemList += {item.checktype, item.is_selected == 1, item.sort};
    }
    std::ranges::stable_sort(mCheckItemList, {}, &CheckItem::Sort);
    for (quint32 place = 0; CheckItem & item : mCheckItemList) item.Sort = place++;
    RefreshView();
}

void CheckChoiseView::OnSaveModeBtnClick() {
    if (selectedIds().isEmpty()) return CommonTools::OneBtnTip(u"请先选择检查项！"_s);
    if (curCheckModeId != noMode)
        return SendRequest<REQ_cmd_changechecktemplate_req>(curCheckModeId, GetCurModeTitle(),
                                                            onTheWire(mCheckItemList));
    if (mCheckModeData.size() >= MAX_MODEL_COUNT)
        return CommonTools::OneBtnTip(u"检查模板数量已达上限，请调整后再添加！"_s);
    mModelNameInput.setText({});
    mAddModelView.setActive(true);
}

void CheckChoiseView::OnSaveModelSureBtnClick() {
    if (mModelNameInput.text().isEmpty()) return CommonTools::OneBtnTip(u"请输入模板名！"_s);
    SendRequest<REQ_cmd_usernewchecktemplate_req>(mModelNameInput.text(), 1, onTheWire(mCheckItemList));
    mAddModelView.setActive(false);
}

void CheckChoiseView::OnDeleteModeBtnClick() {
    if (qsizetype row = rowOfMode(curCheckModeId); row >= 0) (*mModeList)[row].OnDelClick();
}

void CheckChoiseView::CheckModeView::OnDelClick() const {
    CommonTools::TwoBtnTip(
        format(u"确定要删除\"{0}\"模板吗？", mCheckMode.templatename),
        [id = mCheckMode.templateid] { SendRequest<REQ_cmd_userchecktemplatedel_req>(id); });
}

void CheckChoiseView::OnChangeModeSuc(qsizetype dragged, qsizetype target) {
    const CheckMode &start = mCheckModeData[dragged], &end = mCheckModeData[target];
    Logger::Log(format(u"(uint)endView.mCheckMode.Sort:{0},(uint)startView.mCheckMode.Sort:{1}",
                       end.templatesort, start.templatesort));
    SendRequest<REQ_cmd_userchecktemplatesort_req>(start.templateid, end.templatesort, end.templateid,
                                                   start.templatesort);
}

void CheckChoiseView::reportSuccess(const QString& text) {
    CommonTools::OneBtnTip(text);
    CheckModeListReq();
}
