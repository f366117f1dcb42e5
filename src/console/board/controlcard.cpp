/*
 * Shows one training device with its patient and turns presses into orders. A press goes the same
 * way for most buttons: the current facts go to a rule, follow shows the rule's text in a dialog
 * if there is one, and take carries out the step. Update compares what would be drawn now with the
 * m_drawn snapshot and redraws on a difference, so changes without an event reach the card too.
 * The patient is looked up by the device's Pid each time and isn't stored, so a new binding takes
 * effect at once.
 */
#include "console/board/controlcard.h"

#include "console/board/bindpopup.h"
#include "core/gamecontrol.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/messages/trainings.h"
#include "device/records/livestates.h"
#include "device/subgamedatamanager.h"
#include "engine/relays.h"
#include "engine/subgame.h"
#include "net/messages/trainings.h"
#include "patients/lenses.h"
#include "patients/patientdialogs.h"
#include "patients/screenparams.h"
#include "patients/usermanager.h"

void MControlItemView::SetParams(const ControlItemParam& param) {
    mConnectedData = param.BD;
    // The patient offered for binding, who isn't the one bound to the device; that one comes from
    // patient().
    mPlayer = param.UIParame.Param;
}

PlayerUnit* MControlItemView::patient() const {
    return mConnectedData ? UserManager::GetPlayerUnit(mConnectedData->Pid) : nullptr;
}

// Holds the values whose change calls for a redraw. Something new that RefrshView draws must be
// added here, or a change to it stays unseen until an event redraws the card. Without a patient
// the device's state alone counts.
MControlItemView::Drawn MControlItemView::toDraw() const {
    CardFacts card = facts();
    const PlayerUnit* p = card.patient;
    if (!p) return {shownState(card)};
    return {shownState(card), p, p->CurTrain.get(), p->TrainState(), p->ToWorking, card.device->GameType};
}

bool MControlItemView::Update() {
    if (!mIsOpen || !mConnectedData) return true;
    // Redrawing first also renews m_drawn, so the lines below work with the present patient.
    if (toDraw() != m_drawn) RefrshView();
    if (const PlayerUnit* p = m_drawn.patient) {
        // Time and progress change all the while, so they are set directly and kept out of the
        // snapshot.
        SliderValueTx.setText(u'≈' + p->GetCurTrainedTimeLeftStr());
        // Percent becomes a fraction for the slider: 45 gives 0.45.
        slider.setValue(p->GetCurTrainPec() / 100.0);
    } else if (mConnectedData->State == DEVICE_STATE::GAME_UPDATE) {
        UpdateSlider.setValue(devices().GetUpdateProgress(mConnectedData->Mac));
    }
    return true;
}

void MControlItemView::RefrshView() {
    if (!mConnectedData) return;
    const ConnectedDeviceData& device = *mConnectedData;
    CardFacts card = facts();
    WorkStateingImg.setPicture(GetStateIconPath(shownState(card)));
    WorkStateingTx.setMarkup(DeviceUtil::GetBluetoothStateLanguage(shownState(card)));
    mWorkPatternButton.setPicture(u"Texture/ControlItem/OTG_"_s + device.OTGPattern);
    ToolNameTx.setText(devices().GetBluetoothDeviceName(device.Mac));
    // Asks the same rule as the press does, so the look and the effect of the button can't drift
    // apart.
    ChangeSizeBt.setDimmed(!enlargePress(card).text.isEmpty());
    Logger::Log(u"mConnectedData:"_s + device.Tostring());

    PlayerUnit* p = patient();
    StateingGo.setActive(p);
    StateOffGo.setActive(!p);
    if (p) {
        showPatient(*p, showsExamination(card));
    } else {
        AddUserBt.setText(mPlayer ? u"＋ 绑定 "_s + mPlayer->Name : u"＋ 绑定用户"_s);
        UpdateGo.setActive(device.State == DEVICE_STATE::GAME_UPDATE);
        // Starts from zero; during an update of the device the next Update sets the real progress.
        UpdateSlider.setValue(0);
    }
    // Worked out after showPatient, which may correct the patient's training state. The facts
    // point to the patient, so they see the correction.
    DayState iconState = playIconState(card);
    PlayChangeBtIcon.setPicture(GetPlayChangeBtIconPath(iconState));
    PlayChangeBt.setText(iconState == DayState::Idle     ? u"开始"_s
                         : iconState == DayState::Paused ? u"继续"_s
                                                         : u"暂停"_s);
    // Taken last, so that a state corrected while drawing is already in it and doesn't cause
    // another redraw.
    m_drawn = toDraw();
}

void MControlItemView::showPatient(PlayerUnit& p, bool isExamined) {
    CheckText.setActive(isExamined);
    TrainGo.setActive(!isExamined);
    if (isExamined) {
        CheckText.setText(examinationLine(p));
    } else {
        // Comes before the name and the time, as it may put the patient into another item or
        // state.
        resynchronise(p);
        AlikeEyeTx.setText(p.currentItemName());
        SliderValueTx.setActive(p.CurTrain != nullptr);  // before the start there is no time to show
    }
    p.SetMac(mConnectedData->Mac);
    UserName.setText(p.Name);
}

QString MControlItemView::examinationLine(const PlayerUnit& p) const {
    const ConnectedDeviceData& device = *mConnectedData;
    auto param = SubGameDataManager::Instance().GetCurTrainingUseBTParam(device.Mac);
    // A device that went on while the tablet started again may not tell its parameters.
    const quint32 game = param ? param->GameType : device.IsChecking() ? device.GameType : 0;
    if (p.ToWorking == Errand::Examination) return game ? device.gameNameAndEye(game) : u"未开始"_s;
    return game ? SubGameConfig::GetGameTypeName(game) : QString();
}

// The device has gone on while the tablet didn't hear it.
void MControlItemView::resynchronise(PlayerUnit& p) {
    const ConnectedDeviceData& device = *mConnectedData;
    auto* training = device.trainingAheadOf(p);
    if (!training) return;
    Logger::Log(format(u"断线重连==》GameType:{0},GameId:{1},CostTime:{2},State:{3},TrainState:{4}",
                       device.GameType, device.GameId, training->CostTime, nameOf(device.State),
                       p.TrainState()));
    if (device.State == DEVICE_STATE::GAME_PAUSE) {
        p.ReSetTrainState(DayState::Paused, training->GameEnum, training->CostTime);
    } else if (device.State == DEVICE_STATE::GAME_PLAYING) {
        p.ReSetTrainState(DayState::Running, training->GameEnum, training->CostTime);
        // The distance is told for a running training and not for a paused one.
        tellDistance(p.Pid);
    }
}

// Serves both the search popup and the handed-over patient. Both devices have a say: this one must
// be able to take a patient, and the one he is bound to must be able to let him go. The result
// false keeps the popup open.
bool MControlItemView::BindPlayer(quint32 pid) {
    // While the operator was looking for the patient, this device may have found other work.
    CardOutcome here = addPress(facts(), false);
    auto other = devices().GetBluetoothConnectedData(devices().BoundBluetoothDeviceMac(pid));
    CardOutcome there = other ? movePatient(factsOf(other.get())) : CardOutcome();
    // The first refusal with a text is shown and ends the attempt before anything has changed.
    for (const CardOutcome& refusal : {here, there}) {
        if (refusal.text.isEmpty()) continue;
        follow(refusal);
        return false;
    }
    // Released there before he is bound here, so that he isn't at two devices at once.
    if (other) devices().unbind(other->Mac);
    devices().UpdateConnectedDeviceDataPid(mConnectedData->Mac, pid);
    if (PlayerUnit* p = patient()) p->SetMac(mConnectedData->Mac);
    // Redraws all cards, as the other device's card changes too, and lets the board drop the
    // handed-over patient now that he is bound.
    sendCommand(PanelEvents::PANEL_USERCONTROL_REFRESH);
    return true;
}

// Unlike the other buttons it goes on without a device, because playPress has an answer for that
// case: a message and then Quit.
void MControlItemView::OnPlayChangeBt() {
    CardFacts card = facts();
    if (card.device)
        Logger::Log(
            format(u"OnPlayChangeBt mac:{0}, noConnectedDevice:{1}", card.device->Mac, !card.isListed));
    else
        Logger::LogError(u"OnPlayChangeBt mConnectedData == null return"_s);
    CardOutcome outcome = playPress(card);
    if (outcome.step == CardStep::AddPlanItem) Logger::LogError(u"该用户没有训练项目，请添加"_s);
    follow(outcome);
}

void MControlItemView::OnPauseBt() {
    if (!mConnectedData) return;
    if (const PlayerUnit* p = patient())
        Logger::Log(format(u"OnPauseBt p:{0},{1}", p->Pid, p->SvrCheckState()));
    else
        Logger::Log(
            format(u"可能存在连续点击的情况。mConnectedData.Pid:{0},PlayerUnit==null", mConnectedData->Pid));
    follow(stopPress(facts()));
}

void MControlItemView::OnChangeSizeBt() {
    if (mConnectedData) follow(enlargePress(facts()));
}

void MControlItemView::OnAddUserBt() {
    if (mConnectedData)
        follow(addPress(facts(), mPlayer && devices().BoundBluetoothDeviceMac(mPlayer->Pid).isEmpty()));
}

void MControlItemView::OnChangeOTGPattern() {
    if (!mConnectedData || !mConnectedData->ChangeOTGPattern()) return;
    QString target = mConnectedData->OTGPattern == u"peripheral" ? u"host"_s : u"peripheral"_s;
    // Mac and target are copied, so the answer applies to the device and the mode that the
    // question named, even if the card has changed by then.
    auto change = [mac = mConnectedData->Mac, target] {
        NewDeviceRequest<REQ_cmd_req_bt_change_otg_pattern>(mac, target)->Send();
    };
    CommonTools::ask(format(u"是否将设备OTG模式切换为:{0}？", target), change);
}

void MControlItemView::follow(const CardOutcome& outcome) {
    if (outcome.text.isEmpty()) return take(outcome.step);

    // The answer counts for the patient whom the dialog was about: his work may end while it is open.
    auto boundPid = [this] { return mConnectedData ? mConnectedData->Pid : 0; };
    // The pid is fixed when the dialog opens and compared when it is answered. If patient 12 was
    // released meanwhile, the card now has 0, and the answer is dropped.
    auto next = [this, boundPid, step = outcome.step, pid = boundPid()] {
        if (boundPid() != pid) return;
        // The patient's work may also have begun meanwhile, and would go on at a device without a patient.
        take(step == CardStep::Release ? stopPress(facts()).step : step);
    };
    if (outcome.canCancel)
        CommonTools::TwoBtnTip(titleAbout(boundPid(), outcome.title), outcome.text, outcome.sure, u"取消"_s,
                               next);
    else
        CommonTools::OneBtnTip(outcome.title, outcome.text, outcome.sure, next);
}

// Steps that use the patient rely on the rules, which yield them only after testing for him. A new
// rule that leads to one of them has to do the same.
void MControlItemView::take(CardStep step) {
    using enum CardStep;
    // A copy, since some steps remove the device or its binding while the mac is still in use.
    const QString mac = mConnectedData ? mConnectedData->Mac : QString();
    PlayerUnit* p = patient();
    auto order = [&](quint16 state) { NewDeviceRequest<REQ_cmd_req_bt_running_state>(mac, state)->Send(); };
    switch (step) {
        case None: break;
        case Redraw: return RefrshView();
        case Quit: return GameControl::Instance().AppQuit();
        case RemoveDevice: return devices().RemoveBluetoothConnectedData(mac);

        case ChooseChecks: return sendCommand(PanelEvents::PANEL_CHECK_CHOISE_OPEN, p->shared_from_this());
        case BeginCheck: return SubGame::Instance().BeginCheck(mac, p->Pid);
        case PrepareTraining:
            // The server is asked first; the device gets no order from here.
            return ClientServerProxy::Current().startRun(
                NewRequest<REQ_cmd_peoplestarttrainpre_req>(p->Pid, mac));
        case BeginTraining: return SubGame::Instance().continueTraining(p->Pid, mac);
        case Pause: return order(RUNNING_STATE::PAUSE);
        case Resume: return order(RUNNING_STATE::RESUME);
        case EndCheck: return SubGame::Instance().EndCheck(p->Pid);
        case EndTraining: return SubGame::Instance().EndTraining(p->Pid, mac, EndedBy::Operator);

        // The result can be ignored, because BindPlayer shows a refusal itself and no popup is
        // waiting for the answer.
        case BindHandedOver: BindPlayer(mPlayer->Pid); break;
        case FindPatient:
            // The popup calls BindPlayer with the chosen patient, so the tests are repeated at
            // that moment.
            return sendCommand(PanelEvents::PANEL_CONTROLBIND_OPEN,
                               BindViewParam{{this, &MControlItemView::BindPlayer}});
        case ListPatients: return sendCommand(PanelEvents::PANEL_CONTROLBIND_OPEN);
        case Release: return devices().unbind(mac);

        case AddPlanItem: return sendCommand(PanelEvents::PANEL_ADDPROJECT_OPEN, UserAddProjectViewMod{p});
        case TopUp: return sendCommand(PanelEvents::PANEL_RECHARGENUM_OPEN, p->shared_from_this());
        case ShowLiveView: return sendCommand(PanelEvents::PANEL_TRAINING_OPEN, mConnectedData);
        case ShowTimes: return sendCommand(PanelEvents::PANEL_TRAIN_TIME_OPEN, mConnectedData);
    }
}

// Has no open or close event: the board creates the cards itself and shows them inside its own
// panel.
const Screen ControlCardScreen = {
    .prefab = "UI/ControlUI/ControlCell"_L1,
    .type = EPanelType::Component,
    .fills = false,
    .buttons = {press("WorkPatternButton", &MControlItemView::OnChangeOTGPattern),
                press("ChangeSizeBt", &MControlItemView::OnChangeSizeBt),
                press("StateingGo/PlayChangeBt", &MControlItemView::OnPlayChangeBt),
                press("StateingGo/PauseBt", &MControlItemView::OnPauseBt),
                press("StateOffGo/AddUserBt", &MControlItemView::OnAddUserBt)},
    .newView = newView<MControlItemView>,
};
