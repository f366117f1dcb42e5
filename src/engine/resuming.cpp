// Goes on with the examination or training day of a device that logs in again: after a lost link, after its
// own restart, or after the tablet's. Also goes on with a training day when the operator presses the button
// for it.

#include "core/deployment.h"
#include "core/deviceserver.h"
#include "core/gamecontrol.h"
#include "device/bindings.h"
#include "device/devicedatamanager.h"
#include "device/devicereports.h"
#include "device/messages/control.h"
#include "device/messages/trainings.h"
#include "device/subgamecheckdatamanager.h"
#include "device/subgamedatamanager.h"
#include "engine/openwork.h"
#include "engine/relays.h"
#include "engine/requestserver.h"
#include "engine/subgame.h"
#include "net/ask.h"
#include "net/link/clientserverproxy.h"
#include "net/link/pendingrequests.h"
#include "net/messages/examinations.h"
#include "net/messages/trainings.h"
#include "patients/patientdialogs.h"
#include "patients/usermanager.h"
#include "platform/intent.h"

bool SubGame::isDayUnderWay(const PlayerUnit& player) {
    return player.SvrCheckState() != ServerCheck::Running &&
           (player.TrainState() != DayState::Idle || player.SvrTrainState == ServerDay::Training);
}

// What is noted here may be of an earlier day, which has ended on another tablet. Without a clinic server
// there is no other tablet.
bool SubGame::isDayElsewhere(const PlayerUnit& player) {
    if (Deployment::flag("offline") || owedEnds().hasStart(player.Pid) || !isDayUnderWay(player))
        return false;
    return !workOperators().isOpen(player.Pid) || workOperators().isCharged(player.Pid, player.Comtimees());
}

// The device may have been away when his work ended. Once it is back, its reports mark him as training.
bool SubGame::hasEnded(const PlayerUnit& player) {
    return workOperators().isOver(player.Pid) && player.SvrTrainState == ServerDay::None &&
           player.SvrCheckState() != ServerCheck::Running;
}

// A paused item waits for the operator, and so do the day of another tablet and one that he has just ended.
bool SubGame::goesOnByItself(const PlayerUnit& player) {
    return isDayUnderWay(player) && !isDayElsewhere(player) && !workOperators().isPaused(player.Pid) &&
           games().dayEnd(player.Pid) != DayEnd::AwaitsResult;
}

// After a lost link, what the device did before doesn't count until it reports again.
bool SubGame::isAtTraining(quint32 pid) const {
    auto device = devices().GetBluetoothConnectedData(devices().BoundBluetoothDeviceMac(pid));
    if (!device || !workOperators().isOpen(pid) || games().dayEnd(pid) != DayEnd::None) return false;
    return isResuming(device->Mac) ? reports().isAtWork(device->Mac)
                                   : device->State != DEVICE_STATE::PARAMING;
}

bool SubGame::awaitsDevice(quint32 pid) const {
    const QString mac = devices().BoundBluetoothDeviceMac(pid);
    const bool isThere =
        DeviceServer::current->isConnected(mac) && !isResuming(mac) && m_followed.contains(pid);
    return workOperators().isOpen(pid) && !isThere;
}

// What the device has reported since its login stays known.
void SubGame::resumeWork(const QString& mac) {
    if (isResuming(mac)) m_resuming[mac]->stop();
    auto run = start(*this, resume(mac));
    m_resuming[mac] = run;
}

// Bindings are stored for each operator. A patient at work keeps his device also when another operator bound
// him.
quint32 SubGame::storedPatient(const QString& mac) {
    if (quint32 own = CacheUtil::GetPidByMac(mac)) return own;
    quint32 others = CacheUtil::othersPatientAt(mac);
    return workOperators().isOpen(others) ? others : 0;
}

// At an examination or a training day
static bool hasWork(const PlayerUnit* player) {
    return player && (SubGame::isDayUnderWay(*player) || player->SvrCheckState() == ServerCheck::Running);
}

quint32 SubGame::bindAgain(const QString& mac) {
    quint32 pid = storedPatient(mac);
    PlayerUnit* present = patientAt(mac);
    if (pid == 0 && hasWork(present)) pid = present->Pid;
    if (auto reported = games().GetCurTrainingUseBTParam(mac)) pid = reported->GameParam->PeopleId;
    if (QString boundTo = devices().BoundBluetoothDeviceMac(pid); !boundTo.isEmpty() && boundTo != mac) {
        CacheUtil::DelMacAndPid(mac);  // the patient has moved to another device meanwhile
        pid = 0;
    }
    return devices().UpdateConnectedDeviceDataPid(mac, pid) ? pid : 0;
}

// Ends when the server has the patient's results. The server answers in order, so its answer to a question
// that follows the uploads shows that it has them. After a broken link the question may come first: hence the
// rounds.
Routine SubGame::uploadAll(quint32 pid) {
    constexpr int mostRounds = 3;  // an upload that the server never takes must not hold up the work
    AServer& server = ClientServerProxy::Current();
    for (int round = 0; round < mostRounds; ++round) {
        while (RequestServer::isPlanChanging(pid))
            co_await nextFrame();  // a result may have to wait for that
        bool isLeft = co_await server.hasUploads(pid);
        if (!isLeft) break;
        Answer<bool> sent;
        server.SendCacheDelayUSendReq(pid, [sent] { sent.give(true); });
        co_await sent;
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peopletraininfo_req>(pid));
        co_await answer;
    }
}

template <class Question>
static std::shared_ptr<Question> about(quint32 pid, quint32 asker) {
    auto question = NewRequest<Question>(pid);
    question->OperatorId = asker;
    return question;
}

// Asks where the patient's work stands, once the server has the tablet's results. The tablet's database
// answers for another operator's work, except for a day that was taken over from another tablet.
Routine SubGame::fetchPatient(quint32 pid) {
    quint32 asker = workOperators().of(pid);
    Answer<Resp> answer;
    if (asker != UserManager::UserId) {
        answer = ask(about<REQ_cmd_peopleinfo_req>(pid, asker));
        Resp reply = co_await answer;
        auto* known = reply.as<Model_cmd_peopleinfo_suc>();
        bool beganHere =
            known && (known->trainstatus != ServerDay::None || known->checkstatus != ServerCheck::None);
        if (!beganHere) asker = UserManager::UserId;
    }
    if (asker == UserManager::UserId) {
        co_await uploadAll(pid);
        SendRequest<REQ_cmd_peopleinfo_req>(pid);
    }
    answer = ask(about<REQ_cmd_peopletraininfo_req>(pid, asker));
    co_await answer;

    PlayerUnit* player = UserManager::GetPlayerUnit(pid);
    if (player && player->SvrCheckState() == ServerCheck::Running) {
        about<REQ_cmd_peoplechecking_req>(pid, asker)->Send();
    } else if (player && isDayUnderWay(*player)) {
        answer = ask(about<REQ_cmd_peopletrainoldinfo_req>(pid, asker));
        co_await answer;
    }
}

// The next patient would get the former one's item and lenses.
bool SubGame::stopFormerWork(const QString& mac) {
    const quint32 former = reports().formerPatient(mac);
    if (!former || !reports().isAtWork(mac)) return false;
    const bool isOpen = workOperators().isOpen(former);
    const bool isOfAnotherTablet = !isOpen && !m_followed.contains(former);
    const bool isStillThere = isOpen && !devices().GetBluetoothConnectedData(mac)->HadPlayerUnit() &&
                              devices().BoundBluetoothDeviceMac(former).isEmpty();
    if (isOfAnotherTablet || isStillThere) return false;
    NewDeviceRequest<REQ_cmd_req_bt_running_state>(mac, RUNNING_STATE::OVER)->Send();
    reports().noteEnd(mac);
    return true;
}

// Also before the next patient is bound: the device would seem to work for him.
Routine SubGame::freeDevice(QString mac) {
    co_await seconds(timeToReport);
    stopFormerWork(mac);
}

Routine SubGame::resume(QString mac) {
    co_await firstLogin();  // the bindings are the operator's
    quint32 pid = bindAgain(mac);
    if (pid == 0) {
        start(*this, freeDevice(mac));
        co_return Logger::Log(format(u"mac:{0}没有需要断线重连的情况。pid:{1}", mac, pid));
    }
    Logger::Log(u"缓存记录，有需要重新设置的重连数据"_s);
    while (owedEnds().hasStart(pid)) co_await nextFrame();  // the patient is marked as busy, but not at work
    bool isNew = !m_followed.contains(pid);
    // Without a clinic server all work begins here. Any other work is of another database, where the
    // patient's number was somebody else's.
    if (isNew && Deployment::flag("offline") && !workOperators().isOpen(pid) &&
        games().GetCurTrainingUseBTParam(mac))
        co_return leaveDay(pid, mac);
    if (isNew) co_await fetchPatient(pid);
    PlayerUnit* player = patientAt(mac, pid);
    // The tablet's last run ended between the day's last result and the day's end, which must come before the
    // wait below: a day without items left starts over as soon as anybody asks for its current item.
    if (isNew && player && goesOnByItself(*player) && player->TrainingPlan.exists &&
        !player->IsHaveTraining())
        co_return EndTraining(pid, mac, EndedBy::LastItem);
    co_await seconds(timeToReport);

    player = patientAt(mac, pid);
    const bool hasStopped = stopFormerWork(mac);
    const bool isAtWork = reports().isAtWork(mac);
    if (isAtWork && reports().formerPatient(mac)) co_return;  // for another tablet
    // His work here is over, but another tablet may have begun some since: only the server can tell.
    if (isAtWork && workOperators().isOver(pid)) {
        while (!ClientServerProxy::Current().isConnect()) co_await nextFrame();
        if (!isNew) co_await fetchPatient(pid);
        player = patientAt(mac, pid);
        if (player && hasEnded(*player)) {
            if (reports().worksFor(mac) == pid) leaveDay(pid, mac);
            co_return;  // else it works for somebody whom it hasn't named
        }
    }
    if (!isNew && !isAtWork && player && isDayUnderWay(*player) && ClientServerProxy::Current().isConnect()) {
        auto answer = askWithin(PendingRequests::REQ_ERRO_OVER_TIME, NewRequest<REQ_cmd_peopleinfo_req>(pid));
        co_await answer;
        player = patientAt(mac, pid);
        if (player && !isDayUnderWay(*player)) co_return leaveDay(pid, mac);
    }
    // Below, a result that is being stored brings the next step. The former patient's brings none for this
    // one.
    while (hasStopped && reports().isStoringResult(mac)) co_await nextFrame();
    player = patientAt(mac, pid);
    if (!player) co_return;
    m_followed.insert(pid);
    player->SetMac(mac);
    if (isAtWork) {
        workOperators().takeOn(pid);
        if (isDayUnderWay(*player)) player->SetToWorking(Errand::Training);  // he may have been examined here
        bool isPaused = devices().BoundBluetoothDeviceState(pid) == DEVICE_STATE::GAME_PAUSE;
        workOperators().setPaused(pid, isPaused);
        if (isPaused && isDayUnderWay(*player)) player->PauseCurTrain();
        nameGame(mac);
        if (isNew) tellDistance(pid);  // a change may have waited for the device in the tablet's last run
    } else if (reports().isStoringResult(mac)) {
        // The next step begins when the result is stored. On a full disk that takes a while.
    } else if (player->IsHaveCheck()) {
        BeginCheck(mac, pid);
    } else if (player->SvrCheckState() == ServerCheck::Running) {
        SubGameCheckDataManager::Instance().ReconnectRequestCheckData(pid);
    } else if (goesOnByItself(*player) && player->IsHaveTraining()) {
        BeginTraining(mac);
    } else if (isDayUnderWay(*player)) {
        player->PauseCurTrain();
        player->CompletedTime = 0;  // the item will begin anew
    }
}

void SubGame::continueTraining(quint32 peopleid, const QString& mac) {
    if (reports().isStoringResult(mac)) return tellThatItIsStoring(peopleid);
    PlayerUnit* player = patientAt(mac);
    if (owedEnds().hasStart(peopleid))  // the start isn't answered yet, or is being taken back
        ClientServerProxy::Current().startRun(NewRequest<REQ_cmd_peoplestarttrainpre_req>(peopleid, mac));
    else if (player && player->TrainState() != DayState::Idle && !isDayElsewhere(*player))
        BeginTraining(mac);
    else
        startAnew(peopleid, continueDay(peopleid, mac));
}

// Replaces the routine that an earlier press for this patient has begun.
void SubGame::startAnew(quint32 pid, Routine routine) {
    GameControl::Instance().UIStartCoroutine(format(u"continueDay {0}", pid), std::move(routine), *this);
}

// What is in memory may be of an earlier day, or lack what is left of this one: the server is asked first.
Routine SubGame::continueDay(quint32 pid, QString mac) {
    const Intent intent;
    if (ClientServerProxy::Current().isConnect()) co_await fetchPatient(pid);
    const PlayerUnit* player = patientToGoOn(pid, mac);
    if (!player) co_return;
    if (!isDayElsewhere(*player)) co_return BeginTraining(mac);
    if (!intent.holds()) co_return;
    CommonTools::ask(format(u"{0}正在另一台平板上训练，是否改在这里继续？", player->Name),
                     [=, this] { startAnew(pid, takeOverDay(pid, mac)); });
}

// The day may have gone on or ended on the other tablet while the operator was asked.
Routine SubGame::takeOverDay(quint32 pid, QString mac) {
    constexpr int patience = PendingRequests::REQ_ERRO_OVER_TIME;
    if (ClientServerProxy::Current().isConnect()) {
        auto day = askWithin(patience, NewRequest<REQ_cmd_peopleinfo_req>(pid));
        const Resp reply = co_await day;
        if (!patientToGoOn(pid, mac)) co_return;  // a day ended in the patient's form still has its items
        auto question = NewRequest<REQ_cmd_peopletrainoldinfo_req>(pid);
        auto rest = askWithin(patience, question);
        if (reply.model) co_await rest;
        RequestServer::neverSendAgain(*question);  // a late answer would set back the day that runs by then
    }
    const PlayerUnit* player = patientToGoOn(pid, mac);
    if (!player) co_return;
    workOperators().close(pid);  // what is noted may be of an earlier day
    if (player->IsHaveTraining() || !player->TrainingPlan.exists) co_return BeginTraining(mac);
    workOperators().takeOn(pid);  // the last item has ended, but the other tablet may never end the day
    EndTraining(pid, mac, EndedBy::LastItem);
}

// The patient, if his day can go on at this device. None: he has left it, or trains there already. Or the day
// is over: then the device is freed, and the operator is told.
const PlayerUnit* SubGame::patientToGoOn(quint32 pid, const QString& mac) {
    const PlayerUnit* player = patientAt(mac, pid);
    if (!player || isAtTraining(pid)) return nullptr;
    if (isDayUnderWay(*player)) return player;
    leaveDay(pid, mac);
    tellAbout(pid, u"该用户的这次训练已经结束。"_s);
    return nullptr;
}

// A device begins a game, or reports work. When the tablet hasn't seen the patient's work, or has seen it
// end, the server is asked: another tablet may have begun some.
void SubGame::OnWorkReported(const Model_cmd_resp_bt_sys_cur_param& report) {
    reports().noteWork(report);
    auto reported = games().GetCurTrainingUseBTParam(report.Mac);
    if (!reported || isResuming(report.Mac)) return;
    const quint32 pid = reported->GameParam->PeopleId;
    if (!m_followed.contains(pid) || !workOperators().isOpen(pid)) resumeWork(report.Mac);
}

// The questions of the last operator get no answer any more, so what waits for one begins again.
void SubGame::OnLogin(const EventArguments&) {
    quint32 last = std::exchange(m_operator, UserManager::UserId);
    if (last == 0 || last == m_operator) return;
    for (const QString& mac : m_resuming.keys())
        if (isResuming(mac)) resumeWork(mac);
}

// What a device reports counts from its login on, also before it tells its versions. A login may come twice.
void SubGame::OnDeviceLogin(const BluetoothIModelCmd& device) {
    const bool isRepeated = isResuming(device.Mac);
    reports().noteLogin(device.Mac, isRepeated);
    if (isRepeated) resumeWork(device.Mac);  // waits anew
}

void SubGame::OnPictureReported(const Model_cmd_resp_bt_e_orientation& picture) {
    if (reports().notePicture(picture)) nameGame(picture.Mac);
}

// A device that went on while the tablet started again may tell its picture alone.
void SubGame::nameGame(const QString& mac) const {
    auto device = devices().GetBluetoothConnectedData(mac);
    const auto [game, id] = reports().shownGame(mac);
    if (device && device->GameType == 0 && game != 0 && hasWork(patientAt(mac)))
        device->SetGameTypeAndId(game, id);
}

bool SubGame::isResuming(const QString& mac) const {
    auto run = m_resuming.value(mac);
    return run && run->running();
}

void SubGame::stopResuming(const QString& mac) {
    if (auto run = m_resuming.take(mac)) run->stop();
}

void SubGame::takeOver(const QString& mac, quint32 pid) {
    stopFormerWork(mac);  // else the device would drop it, and its minutes would be lost
    stopResuming(mac);
    reports().noteOrder(mac);
    m_followed.insert(pid);
    workOperators().takeOn(pid);
    workOperators().setPaused(pid, false);
}
