// A training day: the device runs the patient's current item, its result is stored, and so on until none is
// left.

#include <nlohmann/json.hpp>

#include "core/gamecontrol.h"
#include "core/records/json.h"
#include "device/bindings.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/messages/trainings.h"
#include "device/subgamedatamanager.h"
#include "engine/itemparams.h"
#include "engine/openwork.h"
#include "engine/subgame.h"
#include "net/ask.h"
#include "net/innernetbridge.h"
#include "net/link/clientserverproxy.h"
#include "net/messages/trainings.h"
#include "net/netconfig.h"
#include "patients/gametypes.h"
#include "patients/patientdialogs.h"
#include "patients/screenparams.h"
#include "patients/usermanager.h"

// Moves a training day forward one message at a time, with handlers registered here for the
// server's answers and the devices' reports. A stored or confirmed start leads through beginDay to
// BeginTraining, which sends one item to the device. The item's result goes through takeResult to
// the server, and the server's answer reaches afterItem, which begins the next item or calls
// EndTraining. OnPeopleEndTrainSuc then frees the device. The steps share two things: which
// patient a device is bound to, and the patient's DayEnd mark, which tells whether an end is
// awaited, requested or answered. Each handler checks them again, since either may change between
// messages.
void SubGame::registTraining() {
    InnerNetBridge::Instance().Regist({
        {cmd_peoplestarttrainpre_over, {this, &SubGame::OnPeopleStartTrainPreOver}},
        {cmd_peoplestarttrain_suc, {this, &SubGame::OnPeopleStartTrainSuc}},
        {cmd_peoplestarttrainpre_err,
         {this, &SubGame::OnPeopleStartTrainErr<Model_cmd_peoplestarttrainpre_err>}},
        {cmd_peoplestarttrain_err, {this, &SubGame::OnPeopleStartTrainErr<Model_cmd_peoplestarttrain_err>}},
        {cmd_resp_bt_after_setparams_serial, {this, &SubGame::OnAfterSetTrainingParam}},
        {cmd_resp_bt_begin_training_confirmed, {this, &SubGame::OnTrainingBeginConfirmed}},
        {cmd_resp_bt_running_state, {this, &SubGame::OnBtRunStateChange}},
        {cmd_resp_bt_sys_restart_time_param, {this, &SubGame::OnBtSysRestartTimeParam}},
        {cmd_req_bt_send_b_reading, {this, &SubGame::OnSendArticleToB}},
        {cmd_resp_bt_training_results, {this, &SubGame::OnBtTrainResults}},
        {cmd_peopletrainup_suc, {this, &SubGame::OnPeopleTrainUpSuc}},
        {cmd_peopleendtrain_suc, {this, &SubGame::OnPeopleEndTrainSuc}},
    });
}

// The start

static void refuseParameters(quint32 pid) {
    CommonTools::OneBtnTip(titleAbout(pid, u"<b>提示</b>"_s), u"训练参数异常"_s, u"确定"_s);
}

void SubGame::OnPeopleStartTrainPreOver(const Resp& message) {
    auto* model = message.as<Model_cmd_peoplestarttrainpre_over>();
    if (!model) return Logger::LogError(u"OnPeopleStartTrainSuc mod==null"_s);
    // The reply is copied into the callback, because storing finishes after this handler has
    // returned. The callback isn't called at all when the start is being taken back, or when the
    // operator or the device has changed by the time the storing is done; then no day begins here.
    ClientServerProxy::Current().StartTrainOver(model, [this, reply = *model](bool isStored) {
        if (isStored)
            OnPeopleStartTrainSuc(reply);
        else
            refuseParameters(reply.Pid);
    });
}

void SubGame::OnPeopleStartTrainSuc(const Model_cmd_peoplestarttrain_suc& reply) {
    start(*this, beginDay(reply));
}

// Takes the reply by value: the coroutine may still be waiting when the caller's reference is
// gone.
Routine SubGame::beginDay(Model_cmd_peoplestarttrain_suc reply) {
    // Clears the mark of the patient's former day. With a leftover Requested, EndTraining would
    // return at once, and with any mark but None afterItem would treat this day's results as late.
    games().setDayEnd(reply.Pid, DayEnd::None);
    if (PlayerUnit* player = UserManager::GetPlayerUnit(reply.Pid)) {
        // A day that was paused on the server goes on with what is left of it.
        if (player->SvrTrainState == ServerDay::Paused && !player->IsHaveTraining()) {
            auto rest = ask(NewRequest<REQ_cmd_peopletrainoldinfo_req>(reply.Pid));
            co_await rest;
            // During the wait the device may have been freed or given to somebody else, or the
            // patient's record replaced. Comparing the pointers catches all of these before the
            // old one is used again.
            if (patientAt(reply.Mac) != player) co_return;
        }
        player->SetToWorking(Errand::Training);
        player->StartTrain();
        player->SetTrainState(DayState::Started);
        player->InitParam(reply.exam_tongshishi, reply.exam_rh_fucou, reply.exam_rh_divide, reply.exam_stere,
                          reply.levelpos, reply.verticalpos);
    }
    // The patient's record is prepared in either case, but a device that serves somebody else by
    // now isn't interrupted with this patient's item.
    if (!devices().servesAnother(reply.Mac, reply.Pid)) BeginTraining(reply.Mac);
}

// One body serves both refusals of a start, which differ only in the message type. Nothing has
// been begun at this point, so there is only the reason to show.
template <class Refusal>
void SubGame::OnPeopleStartTrainErr(const Resp& reply) {
    auto* refusal = reply.as<Refusal>();
    const bool leadsAway = reply.Code & (Error::LogIn | Error::Quit);  // at once, or by its dialog's button
    if (refusal && !leadsAway) CommonTools::tell(refusal->err);
}

// An item

void SubGame::BeginTraining(const QString& mac) {
    auto device = devices().GetBluetoothConnectedData(mac);
    if (!device || !device->HadPlayerUnit())
        return Logger::LogError(format(u"bd.HadPlayerUnit()==false mac:{0},pid:0", mac));
    // A device can be bound to a patient whose record is missing, so this needs its own test after
    // HadPlayerUnit.
    PlayerUnit* player = patientAt(mac);
    if (!player)
        return Logger::LogError(format(u"BeginTraining player==null mac:{0},pid:{1}", mac, device->Pid));

    // The patient list may show a day whose start isn't answered yet, or is being taken back.
    if (owedEnds().hasStart(player->Pid)) return;

    player->trainAsPlanned();  // also with changes that the server hasn't answered yet
    PlanUnit item = player->currentItem();
    if (!item) {
        Logger::LogError(u"该用户没有训练项目，请添加"_s);
        if (UserManager::hasLeft) return;
        return tellAbout(player->Pid, u"该用户暂无训练项目，请前往添加"_s, [player] {
            sendCommand(PanelEvents::PANEL_ADDPROJECT_OPEN, UserAddProjectViewMod{player});
        });
    }
    Logger::Log(format(u"Get kind:{0} gameinfo", item->GetTrainKind()));
    // The device gets the games of the item's kind along with the item's parameters. If there are
    // none, no item of this kind can be run, and the tip's callback quits the application.
    auto list = nlohmann::ordered_json::array();
    for (const auto& game : games().GetGameInfo(item->GetTrainKind())) list += toJson(game);
    if (list.empty())
        return CommonTools::tell(u"服务器数据异常，请重新登陆"_s, [] { GameControl::Instance().AppQuit(); });
    auto param = trainingParamOf(*item, *player);
    if (!param) {
        Logger::LogError(u"BeginTraining Error"_s);
        return refuseParameters(player->Pid);
    }

    // The device's work, the day's mark and the articles change only from here on. The returns
    // above leave them as they were, so a failed attempt doesn't disturb what is under way.
    takeOver(mac, player->Pid);
    // The operator goes on with a day that he has just ended. Its noted end is dropped: else the next login
    // would make it in mid-item.
    if (games().dayEnd(player->Pid) == DayEnd::AwaitsResult) owedEnds().forget(player->Pid);
    // Must follow the test above, which needs the old mark. It also calls off the pending end:
    // endDayWithoutResult looks at the mark after its 10 seconds, finds None instead of
    // AwaitsResult, and leaves the day running.
    games().setDayEnd(player->Pid, DayEnd::None);
    // The next request for an article then creates a new stock, so nothing is carried over from
    // the item before.
    mArticles.remove(mac);
    device->SetCurGameTypeParam(param->GameType);  // an earlier live state would set the clock forward again
    player->CompletedTime = 0;
    player->ResetTime();

    QString dataJson = QString::fromUtf8(toJsonText(*param)), listJson = QString::fromStdString(list.dump());
    Logger::Log(format(u"BeginTraining mac:{0},gameType:{1},dataJson:{2},listJson:{3}", mac, param->GameType,
                       dataJson, listJson));
    NewDeviceRequest<REQ_cmd_req_bt_training_params>(mac, param->GameType, dataJson, listJson)->Send();
}

void SubGame::OnAfterSetTrainingParam(const Model_cmd_resp_bt_after_setparams_serial& model) {
    PlayerUnit* player = patientAt(model.Mac);
    // While a result is being stored, the item it belongs to is still the current one, and
    // beginning now would run it twice. In that case afterItem begins the next one when the server
    // has answered.
    if (model.State == 2 && player && goesOnByItself(*player) && !reports().isStoringResult(model.Mac))
        BeginTraining(model.Mac);
    sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
}

void SubGame::OnTrainingBeginConfirmed(const Model_cmd_resp_bt_begin_training_confirmed& model) {
    sendCommand(PanelEvents::RECEIVE_B_BEGIN_CONFIRMED, model.Mac);
    devices().ChangeConnectedDeviceState(model.Mac, DEVICE_STATE::GAME_PLAYING);
    // The device gets this answer even when no patient is bound to it; the log line below only
    // records which was the case.
    NewDeviceRequest<REQ_cmd_req_bt_begin_training_confirmed>(model.Mac)->Send();
    Logger::Log(format(u"进入训练界面后确认开始训练===========>11111111111111111111111111{0}",
                       patientAt(model.Mac) != nullptr));
}

void SubGame::OnBtRunStateChange(const Model_cmd_resp_bt_running_state& model) {
    PlayerUnit* player = patientAt(model.Mac);
    // These reports would change the patient's training state, so those that don't belong to his
    // training are dropped: the device has no patient, is still at a former patient's work, or is
    // at an examination.
    if (!player || reports().formerPatient(model.Mac) || player->SvrCheckState() == ServerCheck::Running ||
        devices().GetBluetoothConnectedData(model.Mac)->GameType >= GAME_TYPE_ENUM::ADJUST_CHECK_PRE)
        return;
    auto state = static_cast<DEVICE_STATE>(model.State);
    switch (state) {
        case DEVICE_STATE::GAME_PLAYING: player->StartTrain(); break;
        case DEVICE_STATE::GAME_PAUSE: player->PauseCurTrain(); break;
        case DEVICE_STATE::GAME_CHOISE:
            player->StartTrain();
            player->SetTrainState(DayState::Started);
            break;
        default: return;
    }
    // Of the states that get this far only GAME_PAUSE sets the mark, while GAME_PLAYING and
    // GAME_CHOISE clear it. Other states have returned above and leave it unchanged.
    workOperators().setPaused(player->Pid, state == DEVICE_STATE::GAME_PAUSE);
}

void SubGame::OnBtSysRestartTimeParam(const Model_cmd_resp_bt_sys_restart_time_param& model) {
    PlayerUnit* player = patientAt(model.Mac);
    if (model.isStartRestart == 1 && player) player->ResetTime();
}

void SubGame::OnSendArticleToB(const Model_cmd_resp_bt_send_b_reading& model) {
    PlayerUnit* player = patientAt(model.Mac);
    if (model.State != 1 || model.Type != u"Reading" || !player) return;
    // The stock is created on the first request after BeginTraining has removed it. If it yields
    // no article, the device gets no answer.
    if (auto article = mArticles[model.Mac].take(*player))
        NewDeviceRequest<REQ_cmd_req_bt_give_article>(model.Mac, *article, model.Type)->Send();
}

// An item's result

static std::shared_ptr<TcpUserRequest> requestOf(const Model_cmd_resp_bt_training_results& result) {
    auto request = NewRequest<REQ_cmd_peopletrainup_req>();
    fromJson(*request, toJson(result));  // the fields of the same name, in whatever letter case
    // These fields are set by hand because their names differ by more than letter case:
    // ExamRHFucou doesn't match exam_rh_fucou, so fromJson passes it over. A new field with such a
    // difference needs its own line here.
    request->traintype = result.GameType;
    request->exam_tongshishi = result.ExamTongShiShi;
    request->exam_rh_fucou = result.ExamRHFucou;
    request->exam_rh_divide = result.ExamRHDivide;
    request->exam_stere = result.ExamStere;
    request->tj_responsetime = result.TJResponsetime;
    request->tj_locksightingmarksize = result.TJLockSightingMakeSize;
    request->tj_lockglass = result.TJLockGlass;
    request->tss_stimulatebackground = result.TSSStimulatebackground;
    request->tss_alternateflashingtime = result.TSSAlternateFlashingTime;
    return request;
}

void SubGame::OnBtTrainResults(const Resp& message) {
    auto* result = message.as<Model_cmd_resp_bt_training_results>();
    if (result && admit(DeviceReports::Training, message, result->RandOnlyOneSign, "OnBtTrainResults"))
        start(*this, takeResult(message));
}

Routine SubGame::takeResult(Resp message) {
    // Read again from the coroutine's own copy of the message, which lasts through the waits
    // below.
    auto* result = message.as<Model_cmd_resp_bt_training_results>();
    // The tablet's last run may have stored the result, and ended before it could acknowledge it.
    bool isStored = co_await ClientServerProxy::Current().hasResult(result->Mac, result->RandOnlyOneSign);
    // The sign identifies a result of this device. One that is known already is only acknowledged,
    // so that it isn't stored and uploaded a second time.
    if (isStored) co_return acknowledge(message, result->RandOnlyOneSign);
    workOperators().setPaused(result->PeopleId, false);

    auto device = devices().GetBluetoothConnectedData(result->Mac);
    // A result may arrive after the device has passed to another patient. The present patient's
    // resuming, reports and device state must then stay as they are, while the result is still
    // stored for the one who earned it.
    if (device && device->Pid == result->PeopleId) {
        stopResuming(device->Mac);  // the answer to the result says what follows
        reports().forget(device->Mac);
        device->SetState(DEVICE_STATE::GAME_RESULT);
    }
    Logger::Log(format(u"OnBtTrainResults trainType:{0}", result->GameType));
    co_await store(requestOf(*result), result->PeopleId, message, result->RandOnlyOneSign);
}

void SubGame::OnPeopleTrainUpSuc(const Resp& message) {
    // Drops a repeated answer. If index 57 comes twice in a row, the first sets HadBackTCPIndex to
    // 57 and the second stops here; otherwise afterItem would close two items for one result.
    if (message.Index == NetConfig::HadBackTCPIndex)
        return Logger::LogError(format(u"OnPeopleTrainUpSuc rsp.Index:{0}==NetConfig.HadBackTCPIndex:{1}",
                                       message.Index, NetConfig::HadBackTCPIndex));
    NetConfig::SetHadBackTCPIndex(message.Index);
    auto* reply = message.as<Model_cmd_peopletrainup_suc>();
    if (!reply) return;

    sendCommand(PanelEvents::PANEL_USERMAIN_REFRESH);
    // A device that has passed to another patient is told only if it is still at the former one's
    // work. With patient 7's result and the device bound to 9, it is told when formerPatient gives
    // 7, but not when it gives 0. The day of patient 7 moves on below in both cases.
    if (!devices().servesAnother(reply->Mac, reply->Pid) ||
        reports().formerPatient(reply->Mac) == reply->Pid) {
        NewDeviceRequest<REQ_cmd_req_bt_training_results>(reply->Mac)->Send();
        games().closeLiveView(reply->Mac);
    }
    afterItem(reply->Pid, reply->Mac);
}

void SubGame::afterItem(quint32 pid, const QString& mac) {
    auto device = devices().GetBluetoothConnectedData(mac);
    Logger::Log(format(u"bd:{0},mod.Pid:{1}", device ? device->Tostring() : QString(), pid));
    if (games().dayEnd(pid) == DayEnd::AwaitsResult) {
        Logger::Log(u"OnPeopleTrainUpSuc 已完成训练的解绑"_s);
        // This is the result that the operator's end was waiting for. LastItem is needed here, as
        // EndTraining turns away other states while the mark is AwaitsResult. The mark then
        // becomes Requested, so the 10-second wait doesn't end the day again.
        return EndTraining(pid, mac, EndedBy::LastItem);
    }
    // The day began in the tablet's last run: the server says what is left.
    if (!m_followed.contains(pid) && (storedPatient(mac) == pid || (device && device->Pid == pid))) {
        reports().noteItemEnd(mac);
        return resumeWork(mac);
    }

    PlayerUnit* player = UserManager::GetPlayerUnit(pid);
    QString boundTo = devices().BoundBluetoothDeviceMac(pid);
    if (player) Logger::Log(format(u"player.TrainState:{0}", player->TrainState()));
    // The device has gone on with a day that had ended.
    if (player && player->TrainState() != DayState::Idle && boundTo == mac && hasEnded(*player))
        leaveDay(pid, mac);
    // leaveDay has just set the mark to Answered, so a day left above counts as late too. A
    // patient without a device isn't late: his day still has to be ended below.
    bool isLate = !player || player->TrainState() == DayState::Idle || games().dayEnd(pid) != DayEnd::None ||
                  (!boundTo.isEmpty() && boundTo != mac);
    if (isLate) return ClientServerProxy::Current().SendCacheDelayUSendReq(pid);

    // Closes the item that the result belongs to. With two items planned, the first result leaves
    // the day running and BeginTraining sends the second; after the second the state is Idle and
    // the day ends.
    player->EndTrain();
    if (player->TrainState() == DayState::Idle) return EndTraining(pid, mac, EndedBy::LastItem);
    if (boundTo == mac) return BeginTraining(mac);
    Logger::Log(format(u"走到了 EndAllTrain upPlayerID:{0}", pid));
    // Items are left but the patient has no device to run them on, so the day ends as if the
    // operator had ended it.
    EndTraining(pid, mac, EndedBy::Operator);
}

// The end

void SubGame::EndTraining(quint32 peopleid, const QString& mac, quint32 state) {
    Logger::Log(format(u"EndTraining peopleid:{0},mac:{1},state:{2}", peopleid, mac, state));
    PlayerUnit* player = UserManager::GetPlayerUnit(peopleid);
    DayEnd end = games().dayEnd(peopleid);
    // Both states must agree. A day that is paused on the server can be idle here, and the
    // operator must still be able to end it.
    bool isIdle =
        player && player->TrainState() == DayState::Idle && player->SvrTrainState == ServerDay::None;
    // Requested stops every further call. LastItem passes the other two tests, because the state
    // is already Idle after the last item, and because an awaited result ends the day with it.
    if (end == DayEnd::Requested || (state != EndedBy::LastItem && (isIdle || end == DayEnd::AwaitsResult)))
        return;
    if (player && hasEnded(*player)) return leaveDay(peopleid, mac);  // it would cost a second session
    // Set without waiting for the answer, so that a later call by the operator finds an idle
    // patient's day over and returns.
    if (player) player->SvrTrainState = ServerDay::None;
    ClientServerProxy::Current().EndTraining(peopleid, mac, state);
}

void SubGame::leaveDay(quint32 pid, const QString& mac) {
    // Does on the tablet what the answer to an end would do, without sending the server a request.
    // The mark also keeps afterItem from beginning another item.
    games().setDayEnd(pid, DayEnd::Answered);
    workOperators().close(pid);
    if (PlayerUnit* player = UserManager::GetPlayerUnit(pid)) player->leaveTrainingDay();
    CacheUtil::DelGameTypeByMac(mac);
    devices().unbind(mac);
    NewDeviceRequest<REQ_cmd_req_bt_running_state>(mac, RUNNING_STATE::OVER)->Send();
}

void SubGame::OnPeopleEndTrainSuc(const Model_cmd_peopleendtrain_suc& reply) {
    Logger::Log(u"=====================>训练结束"_s);
    // A device that is away has its stored game type removed as well, although the rest is skipped
    // for it. If it serves another patient, the stored type is that patient's and stays.
    if (!devices().servesAnother(reply.Mac, reply.Pid)) CacheUtil::DelGameTypeByMac(reply.Mac);
    auto device = devices().GetBluetoothConnectedData(reply.Mac);
    if (!device || device->Pid != reply.Pid) {
        Logger::Log(u"OnPeopleEndTrainSuc do else"_s);
        return ClientServerProxy::Current().SendCacheDelayUSendReq(reply.Pid);
    }
    PlayerUnit* player = patientAt(reply.Mac);
    if (!player) return;
    // After the last item the state is Idle already. It is something else when the day was ended
    // early, and then the remaining items are closed here.
    if (player->TrainState() != DayState::Idle) {
        Logger::Log(u"=====================>停止训练"_s);
        player->EndAllTrain();
    }
    NewDeviceRequest<REQ_cmd_req_bt_running_state>(reply.Mac, RUNNING_STATE::OVER)->Send();
    devices().unbind(reply.Mac);
}
