#pragma once

#include "patients/playerunit.h"

struct Model_cmd_login_scuess;

// The operator who logged in last, and every patient whom he has seen. A registered record stays the same
// object until a logout, and across it while its patient is at work. Main thread only.
struct UserManager {
    inline static quint32 UserId = 0;
    inline static quint32 Logintime = 0;
    inline static quint32 Faceid = 0;
    inline static quint32 UserState = 0;
    inline static quint32 UserType = 0;  // 0: a hospital's account
    inline static quint32 LastUpdateTime = 0;
    inline static QString HospitalName;
    inline static QString UserName;
    inline static QString Telphone;
    inline static QString UpdateVersion;
    inline static QString LoginIp;
    inline static QString Account;
    inline static QString Password;      // for the login after a lost link; gone with the logout
    inline static bool hasLeft = false;  // the operator has logged out: no patient may be shown

    // How a device is answered, and its voice prompts: off 0, speeds 1 to 3
    inline static quint32 Voicecontrol = 0;
    inline static quint32 Keyboardcontrol = 0;
    inline static quint32 VoiceTipSpeed = 1;

    inline static quint32 HasSelfLuRu = 1;  // examination records may be entered by hand
    inline static quint32 CanUpLog = 0;
    inline static quint32 Fuzzypoint = 0;       // 7: near fusion has blur, break and recovery points
    inline static quint32 Is_nearfarcheck = 0;  // 1: examinations near and far

    // Printed reports
    inline static quint32 PrintShowSuggest = 1;
    inline static quint32 PrintRefValueLeft = 1;
    inline static quint32 PrintFontSize = 15;

    inline static int PlayerCount = 0;  // patients that the last list query matches on all its pages
    inline static PlaceMap<quint32, std::shared_ptr<PlayerUnit>> PlayerDic;
    inline static QList<PlayerUnit*> ShowPlayerList;  // the page on screen

    static bool IsHospitalAccount() { return UserType == 0; }
    static void Init(const Model_cmd_login_scuess& mod);
    static void ForgetPassword();  // the operator leaves

    static void ChangeUserName(const QString& name) { UserName = name; }
    static void ChangeTelPhone(const QString& phone) { Telphone = phone; }
    static void ChangePassword(const QString& password) { Password = password; }
    static void ChangeFace(quint32 face) { Faceid = face; }
    static void ChangePrintShowSuggest(quint32 showSuggest) { PrintShowSuggest = showSuggest; }
    static void ChangePrintRefValueLeft(quint32 refValueLeft) { PrintRefValueLeft = refValueLeft; }
    static void ChangePrintFontSize(quint32 fontSize) { PrintFontSize = fontSize; }
    static void ChangeInputControl(quint32 voicecontrol, quint32 keyboardcontrol);
    static void ChangeVoiceTipSpeed(quint32 voiceTipSpeed) { VoiceTipSpeed = voiceTipSpeed; }

    static void AddPlayer(const Model_cmd_peoplelist_over& mod);
    static void AddPlayer(const Model_cmd_peopleinfo_suc& mod);
    static void AddPlayer(const std::shared_ptr<PlayerUnit>& p);     // also to the page on screen
    static void AddPlayerDic(const std::shared_ptr<PlayerUnit>& p);  // merged into the record of the same id
    static void forgetPlayers(const std::function<bool(quint32 pid)>& stays);
    static void ChangePlayerBase(const PlayerUnit& p);
    static PlayerUnit* GetPlayerUnit(quint32 pid) { return PlayerDic.value(pid).get(); }
    static void ReduceTrainNum(quint32 pid, quint32 num);

    // Not kept: the time choice of a live view starts afresh each time.
    static int GetCurPlayerPlanTime(quint32) { return 0; }
    static int GetCurTrainedTime(quint32) { return 0; }
    static int GetCurTrainedPec(quint32) { return 0; }
};
