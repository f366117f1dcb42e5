// An examination: the tablet's database names the next step, the device runs it, its result is stored, and so
// on until none is left.

#include "core/overlays/dialogs.h"
#include "core/records/json.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/messages/examinations.h"
#include "device/records/gamerecords.h"
#include "device/subgamecheckdatamanager.h"
#include "engine/openwork.h"
#include "engine/subgame.h"
#include "net/innernetbridge.h"
#include "net/link/clientserverproxy.h"
#include "net/messages/examinations.h"
#include "patients/gametypes.h"
#include "patients/newestrecord.h"
#include "patients/usermanager.h"

static SubGameCheckDataManager& checks() { return SubGameCheckDataManager::Instance(); }

// One step goes round through these handlers: cmd_peoplenextcheckarg_suc brings its parameters and
// sends it to the device, cmd_resp_bt_sys_check_result brings the result, which is stored, and
// cmd_peoplecheckmsgup_suc then asks for the next step or completes the examination.
void SubGame::RegistCheck() {
    InnerNetBridge::Instance().Regist({
        {cmd_peoplechecksql_over, {this, &SubGame::OnPeopleStartCheckSqlOver}},
        {cmd_peoplestartcheck_suc, {this, &SubGame::OnPeopleStartCheckSuc}},
        {cmd_peoplenextcheckarg_suc, {this, &SubGame::OnPeopleNextCheckArgSuc}},
        {cmd_resp_bt_sys_check_result, {this, &SubGame::OnBtSysCheckResult}},
        {cmd_peoplecheckmsgup_suc, {this, &SubGame::OnPeopleCheckMsgUpSuc}},
        {cmd_peoplecheckend_suc, {this, &SubGame::OnPeopleEndCheckSuc}},
        {cmd_peoplecheck_suc, {this, &SubGame::OnTCPGetCheckParamSuc}},
        {cmd_peoplecheck_err, {this, &SubGame::OnTCPGetCheckParamErr}},
        {cmd_peoplechecking_suc, {this, &SubGame::OnTCPGetCheckingParamSuc}},
    });
}

static void refuse(const QString& text) {
    CommonTools::OneBtnTip(u"错误"_s, text, u"退出"_s);
    sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
}

// Tells the operator when the device has no patient.
static bool hasPatient(const QString& mac) {
    auto device = devices().GetBluetoothConnectedData(mac);
    quint32 pid = device ? device->Pid : 0;
    // A pid can be set while no patient is loaded under it. The two failures get different texts:
    // without a pid the device has no patient, with one the patient's data is missing.
    if (pid != 0 && UserManager::GetPlayerUnit(pid)) return true;
    Logger::LogError(format(pid ? u"BeginCheck player==null mac:{0},pid:{1}"
                                : u"BeginCheck bd.HadPlayerUnit()==false mac:{0},pid:{1}",
                            mac, pid));
    refuse(pid ? u"数据错误，用户数据异常"_s : u"所使用的设备未绑定检查用户"_s);
    return false;
}

static void chooseAgain(quint32 peopleid) {
    Logger::LogError(format(u"SubGameCheckDataManager Init hadBoundDevice==false peopleid:{0}", peopleid));
    sendCommand(PanelEvents::PANEL_CHECK_CHOISE_OPEN, UserManager::PlayerDic.value(peopleid));
    sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
}

// The start

void SubGame::OnPeopleStartCheckSqlOver(const Resp& message) {
    auto* model = message.as<Model_cmd_peoplechecksql_over>();
    // The mark of an earlier end is lifted only when the proxy accepts the start; otherwise the
    // patient's state stays as it was.
    if (!ClientServerProxy::Current().StartCheckOver(model)) return;
    checks().setEnded(model->peopleid, false);
    sendCommand(PanelEvents::EVENT_START_CHECK_SQL_OVER, model);
}

void SubGame::OnPeopleStartCheckSuc(const Model_cmd_peoplestartcheck_suc& reply) {
    // The mark of an earlier end has to go first, because OnPeopleNextCheckArgSuc() drops the step
    // of a patient who still counts as ended.
    checks().setEnded(reply.peopleid, false);
    SendRequest<REQ_cmd_peoplenextcheckarg_req>(reply.peopleid, reply.checkIndex);
}

// A step

static void complete(const Model_cmd_peoplecheckmsgup_suc& last) {
    // From here on isOver() is true for this patient whatever the check index, so late messages
    // lead to no further step.
    checks().setEnded(last.peopleid, true);
    // The device may already serve someone else, and the end noted here would then fall on that
    // patient's work.
    if (!devices().servesAnother(last.mac, last.peopleid)) reports().noteEnd(last.mac);
    ClientServerProxy::Current().PeopleCheckMsgUpSucEnd(last);
}

void SubGame::OnPeopleNextCheckArgSuc(const Model_cmd_peoplenextcheckarg_suc& reply) {
    Logger::Log(
        format(u"开始检查========================OnPeopleNextCheckArgSuc========================》 {0} : {1}",
               reply.checktype, reply.arg));
    // The examination may have ended while this reply was on its way; going on would set the
    // device to work again.
    if (checks().hasEnded(reply.peopleid)) return sendCommand(PanelEvents::PANEL_LOADING_CLOSE);

    auto param = readGameParam(reply.checktype, reply.arg.trimmed());
    if (!param) {  // no check is left, and no result has closed the examination in the databases
        Model_cmd_peoplecheckmsgup_suc last;
        // Stands in for the reply to a last result, which never came. The mac comes from the
        // present binding and is empty when no device is bound.
        last.set(reply.userid, reply.peopleid, 0, devices().BoundBluetoothDeviceMac(reply.peopleid),
                 reply.checkIndex);
        sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
        // complete() does what the last result would have done; EndCheck() then ends the
        // examination through the proxy, as the operator's command does.
        complete(last);
        EndCheck(reply.peopleid);
        return sendCommand(PanelEvents::PANEL_USERMAIN_REFRESH);
    }
    if (PlayerUnit* player = UserManager::GetPlayerUnit(reply.peopleid)) {
        player->UpdateCheckState(ServerCheck::Running, 0);
        player->SetToWorking(Errand::Examination);
    }
    // Stored before the step goes out, so that its result is recognised: with 12 stored, a result
    // for 12 counts and one for 11 is over.
    checks().setCheckIndex(reply.peopleid, reply.checkIndex);
    StartCheck(reply.checkIndex, reply.next, std::move(param));
}

void SubGame::StartCheck(quint32 checkIndex, quint32 next, std::shared_ptr<SubGameBaseTrainingParam> param) {
    QString mac = devices().BoundBluetoothDeviceMac(param->PeopleId);
    // The step isn't sent, but the index that the caller stored stays, so BeginCheck() can ask for
    // it again once a device is bound.
    if (mac.isEmpty()) return chooseAgain(param->PeopleId);
    if (!hasPatient(mac)) return;
    takeOver(mac, param->PeopleId);
    // Both reports describe the running step, so those of the previous step go before the device
    // hears of the new one. The null confirmation clears the last motion as well.
    checks().SetCurBlendInitParam(mac, nullptr);
    checks().SetBendConfirmParam(mac, nullptr);
    // A changed pupillary distance isn't in the database before the server has answered the change.
    Model_cmd_peopleinfo_suc patient;
    // layUnanswered() works on a patient's record, so the distance passes through a temporary one
    // and comes back into the step's parameters.
    patient.pupillarydis = param->Pupillarydis;
    layUnanswered(patient, param->PeopleId);
    param->Pupillarydis = patient.pupillarydis;
    NewDeviceRequest<REQ_cmd_req_bt_begin_check>(mac, checkIndex, next, param->GameType, param)->Send();
}

void SubGame::OnBtSysCheckResult(const Resp& message) {
    auto* result = message.as<Model_cmd_resp_bt_sys_check_result>();
    if (!result) return;
    const QString& sign = result->RandOnlyOneSign;
    // The same sign goes to admit(), acknowledge() and store(), which ties all three to this one
    // report.
    if (!admit(DeviceReports::Check, message, sign, "OnBtSysCheckResult")) return;

    // These two kinds may come without a record and are stored all the same. For any other kind,
    // an empty SaveData means that the result couldn't be read.
    bool needsRecord =
        result->GameType != GAME_TYPE_ENUM::ADJUST_CHECK_PRE && result->GameType != GAME_TYPE_ENUM::RDSCHECK;
    if (needsRecord && !result->SaveData) {
        Logger::LogError(
            format(u"The result of check {0} from {1} can't be read", result->GameType, result->Mac));
        // Nothing gets stored, so no reply will carry the examination on; the next step is
        // requested from here unless the examination is over. The report is acknowledged in either
        // case.
        if (!checks().isOver(result->PeopleID, result->CheckIndex))
            SendRequest<REQ_cmd_peoplenextcheckarg_req>(result->PeopleID, result->CheckIndex);
        return acknowledge(message, sign);
    }
    auto request = NewRequest<REQ_cmd_peoplecheckmsgup_req>(result->PeopleID, result->GameType,
                                                            result->CheckIndex, result->Mac);
    if (result->SaveData) request->SetCheckResult(*result->SaveData);
    // There is no acknowledge() on this path: the message and its sign go to store() together with
    // the request.
    start(*this, store(request, result->PeopleID, message, sign));
}

void SubGame::OnPeopleCheckMsgUpSuc(const Model_cmd_peoplecheckmsgup_suc& reply) {
    start(*this, afterResult(reply));
}

// Takes the reply by value because the routine may wait for the patient, and a reference could be
// dangling by the time it goes on.
Routine SubGame::afterResult(Model_cmd_peoplecheckmsgup_suc reply) {
    // A device that went on while the tablet restarted tells its result before its patient is known here.
    if (isResuming(reply.mac) && !UserManager::GetPlayerUnit(reply.peopleid))
        co_await fetchPatient(reply.peopleid);

    // Asked after the wait, since the examination can end or give way to another one in the
    // meantime. The result is stored by now; this only decides what follows it.
    if (checks().isOver(reply.peopleid, reply.checkindex)) {
        ClientServerProxy::Current().SendCacheDelayUSendReq(reply.peopleid);
    } else if (reply.next == 1) {
        // A next of 1 means that steps remain. Any other value leads to the branch below, which
        // completes the examination.
        SendRequest<REQ_cmd_peoplenextcheckarg_req>(reply.peopleid, reply.checkindex);
    } else {
        complete(reply);
        workOperators().close(reply.peopleid);
    }
    sendCommand(PanelEvents::PANEL_USERMAIN_REFRESH);
}

// The operator ends the examination

void SubGame::EndCheck(quint32 peopleid) {
    // Set before the proxy is told, so that a step or result already on its way finds the
    // examination over and starts nothing.
    checks().setEnded(peopleid, true);
    ClientServerProxy::Current().EndCheck(peopleid);
}

void SubGame::OnPeopleEndCheckSuc(const Model_cmd_peoplecheckend_suc& reply) {
    Logger::Log(u"OnPeopleEndCheckSuc=================================>"_s);
    // The patient's state is updated even when no device is bound; the rest of the method needs
    // one.
    if (PlayerUnit* player = UserManager::GetPlayerUnit(reply.PeopleId))
        player->UpdateCheckState(reply.CheckState, reply.CheckDays);
    QString mac = devices().BoundBluetoothDeviceMac(reply.PeopleId);
    Logger::Log(format(u"OnPeopleEndCheckSuc hadBoundDevice:{0},{1}", !mac.isEmpty(), mac));
    if (mac.isEmpty()) return Logger::Log(u"OnPeopleEndCheckSuc but touple.hadBoundDevice==false return"_s);
    // Any other state means that the server doesn't regard the examination as ended. The device
    // then keeps its patient and isn't told to stop.
    if (reply.CheckState != ServerCheck::None)
        return Logger::LogError(u"OnPeopleEndCheckSuc Error checkstate!=0,服务器出问题了。"_s);

    // The device is told while it is still bound to the patient. unbind() comes after both
    // requests and after the examination's entry has been dropped, and the panel is refreshed
    // last, when all of this has changed.
    NewDeviceRequest<REQ_cmd_req_bt_check_end_to_b>(mac, reply.PeopleId, 0)->Send();
    NewDeviceRequest<REQ_cmd_req_bt_running_state>(mac, RUNNING_STATE::OVER)->Send();
    reports().noteEnd(mac);
    checks().ClearCheck(reply.PeopleId);
    devices().unbind(mac);
    sendCommand(PanelEvents::PANEL_USERMAIN_REFRESH);
}

// An examination that was under way before

void SubGame::BeginCheck(const QString& mac, quint32 pid) {
    // Which step comes next depends on the result that is still being stored, so none is requested
    // until that is done.
    if (reports().isStoringResult(mac)) return tellThatItIsStoring(pid);
    if (hasPatient(mac)) checks().BeginCheck(pid);
}

void SubGame::OnTCPGetCheckingParamSuc(const Model_cmd_peoplecheck_suc& reply) {
    Logger::Log(u"OnTCPGetCheckParamSuc model:"_s + QString::fromUtf8(toJsonText(reply)));
    start(*this, pickUp(reply));
}

Routine SubGame::pickUp(Model_cmd_peoplecheck_suc reply) {
    quint32 pid = reply.peopleid;
    // Read before the wait, because the block below may add the entry itself. The later test asks
    // whether the patient was known when the reply came.
    bool wasKnown = checks().HadCheckParam(pid);
    if (reply.checkstate == ServerCheck::Running && !wasKnown) {
        // An examination that was started on another tablet can't go on here, only be ended.
        bool isHere = co_await ClientServerProxy::Current().hasExamination(pid, reply.checkIndex);
        // The operator can end the examination while the database is being asked, and storing the
        // index would then revive it.
        if (checks().hasEnded(pid)) co_return;
        // Without an entry the path through SetData() ends in the manager's BeginCheck(), which
        // finds nothing to ask for and closes the loading panel.
        if (isHere) checks().setCheckIndex(pid, reply.checkIndex);
        if (PlayerUnit* player = UserManager::GetPlayerUnit(pid)) player->SetToWorking(Errand::Examination);
    }
    // An examination that was already known, or one whose device is resuming, goes on by its own
    // messages; asking here could start a second step beside it.
    if (wasKnown || isResuming(devices().BoundBluetoothDeviceMac(pid))) co_return;
    if (reply.checkstate == ServerCheck::Running && devices().BluetoothDeviceIsWorking(pid))
        sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
    else
        SetData(pid, true);
}

void SubGame::SetData(quint32 peopleid, bool isReconnected) {
    if (!UserManager::GetPlayerUnit(peopleid)) {
        Logger::LogError(format(u"SubGameCheckDataManager Init player==null peopleid:{0}", peopleid));
        return sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
    }
    QString mac = devices().BoundBluetoothDeviceMac(peopleid);
    // Only a start by the operator opens the choice of a device. After a reconnection the loading
    // panel is just closed.
    if (mac.isEmpty() && !isReconnected) return chooseAgain(peopleid);
    if (mac.isEmpty()) return sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
    if (isReconnected) {
        using enum DEVICE_STATE;
        DEVICE_STATE state = devices().BoundBluetoothDeviceState(peopleid);
        // A device that plays, pauses or shows a result still has its step, and requesting another
        // would start it over the present one.
        if (state == GAME_PLAYING || state == GAME_RESULT || state == GAME_PAUSE)
            return Logger::Log(u"SetData 当前工作中。那直接返回。因为他在工作中"_s);
        Logger::Log(u"SetData 没有工作，那么就需要走下去。"_s);
    }
    Logger::Log(format(u"will to beginCheck.mac:{0},peopleid:{1}", mac, peopleid));
    BeginCheck(mac, peopleid);
}

// Answers to the older way of starting an examination

void SubGame::OnTCPGetCheckParamSuc(const Model_cmd_peoplecheck_suc& reply) {
    Logger::Log(u"OnTCPGetCheckParamSuc model:"_s + QString::fromUtf8(toJsonText(reply)));
    if (PlayerUnit* player = UserManager::GetPlayerUnit(reply.peopleid))
        player->UpdateCheckState(reply.checkstate, reply.checkdays, reply.exam_leftSightParam,
                                 reply.exam_rightSightParam, reply.exam_eyeSightParam);
    // A running examination is refused only while its device is at work. With an idle device it
    // goes on to SetData(), which can request the step again.
    if (reply.checkstate == ServerCheck::Running && devices().BluetoothDeviceIsWorking(reply.peopleid))
        refuse(u"当前用户正在检查"_s);
    else
        SetData(reply.peopleid, false);
}

void SubGame::OnTCPGetCheckParamErr(const Model_cmd_peoplecheck_err& reply) {
    Logger::Log(u"OnTCPGetCheckParamErr model:"_s + QString::fromUtf8(toJsonText(reply)));
    refuse(reply.err);
}
