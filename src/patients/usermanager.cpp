/*
 * Holds the operator's login data and the registry of patient records as static state. PlayerDic
 * shares ownership of the records, while ShowPlayerList keeps bare pointers to those on the
 * current page. New data about a known patient is written into the registered object, so pointers
 * to it stay good.
 */
#include "patients/usermanager.h"

#include "core/events.h"
#include "core/logger.h"
#include "net/messages/account.h"

void UserManager::Init(const Model_cmd_login_scuess& mod) {
    UserId = mod.userid;
    Logintime = mod.logintime;
    Faceid = mod.faceid;
    UserState = mod.userstat;
    UserType = mod.usertype;
    LastUpdateTime = mod.updatetime;
    HospitalName = mod.ho_name;
    UserName = mod.realname;
    Telphone = mod.telphone;
    UpdateVersion = mod.updateversion;
    LoginIp = mod.lastloginip;
    Account = mod.account;
    Password = mod.password;
    Voicecontrol = mod.voicecontrol;
    Keyboardcontrol = mod.keyboardcontrol;
    VoiceTipSpeed = mod.voiceTipSpeed;
    HasSelfLuRu = mod.manualentry;
    CanUpLog = mod.is_msg;
    Fuzzypoint = mod.fuzzypoint;
    Is_nearfarcheck = mod.is_nearfarcheck;
    TcpUserRequest::SetUserId(UserId);
    hasLeft = false;
}

void UserManager::ForgetPassword() {
    Password.clear();
    hasLeft = true;
}

void UserManager::ChangeInputControl(quint32 voicecontrol, quint32 keyboardcontrol) {
    Voicecontrol = voicecontrol;
    Keyboardcontrol = keyboardcontrol;
    Logger::Log(
        format(u"ChangeInputControl Voicecontrol:{0},Keyboardcontrol:{1}", voicecontrol, keyboardcontrol));
}

void UserManager::AddPlayer(const Model_cmd_peoplelist_over& mod) {
    PlayerCount = static_cast<int>(mod.totalnum);
    ShowPlayerList.clear();
    for (const auto& row : mod.itemList) AddPlayer(std::make_shared<PlayerUnit>(row));
}

void UserManager::AddPlayer(const Model_cmd_peopleinfo_suc& mod) {
    // A known patient only has his record updated; a new one is registered first and also joins
    // the page on screen.
    if (!PlayerDic.contains(mod.peopleid)) AddPlayer(std::make_shared<PlayerUnit>(mod));
    GetPlayerUnit(mod.peopleid)->Init(mod);
}

void UserManager::AddPlayer(const std::shared_ptr<PlayerUnit>& p) {
    AddPlayerDic(p);
    // When the id was already known, p was merged into the older record, so the page must point to
    // the registered object, which PlayerDic keeps alive.
    PlayerUnit* registered = GetPlayerUnit(p->Pid);
    if (!ShowPlayerList.contains(registered)) ShowPlayerList.append(registered);
}

void UserManager::AddPlayerDic(const std::shared_ptr<PlayerUnit>& p) {
    if (PlayerDic.contains(p->Pid)) return ChangePlayerBase(*p);
    PlayerDic.insert(p->Pid, p);
    // Reached only at first registration, because a known patient returns above.
    if (p->SvrTrainState == ServerDay::Training) p->RequestTrainingDay();
}

void UserManager::forgetPlayers(const std::function<bool(quint32 pid)>& stays) {
    PlayerCount = 0;
    ShowPlayerList.clear();
    // The page was emptied first, since its pointers do not own the records. The loop walks a
    // copy, so removing from PlayerDic cannot disturb the iteration.
    const auto all = PlayerDic;
    for (const auto& [pid, player] : all)
        if (!stays(pid)) PlayerDic.remove(pid);
}

void UserManager::ChangePlayerBase(const PlayerUnit& p) {
    if (PlayerUnit* registered = GetPlayerUnit(p.Pid))
        registered->Reset(p);
    else
        Logger::Log(u"p == null || !PlayerDic.ContainsKey(p.Pid) return"_s);
}

void UserManager::ReduceTrainNum(quint32 pid, quint32 num) {
    PlayerUnit* player = GetPlayerUnit(pid);
    if (!player) return;
    player->ReduceTrainNum(num);
    sendCommand(PanelEvents::PANEL_USERMAIN_REFRESH);
}
