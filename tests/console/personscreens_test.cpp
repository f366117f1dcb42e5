/*
 * Drives the operator's own pages through their controls and checks what the operator reads, what
 * is sent to the server and what UserManager holds afterwards. OwnPage logs in one fixed operator
 * over a fake link and opens the tab; InteractionSettings and OwnLog build on it for the settings
 * form and the log upload. The tests press and type, read the outgoing requests with asked(), then
 * play the server with answer(). The order matters, since an answer belongs to a request that is
 * already out, and asked() hands over each request once.
 */
#include "console/person/personscreens.h"

#include <QFile>

#include "console/devicetools/scanneddevice.h"
#include "console/forms.h"
#include "console/shell.h"
#include "core/deployment.h"
#include "core/logserver.h"
#include "core/overlays/loadingpanel.h"
#include "core/versionconfig.h"
#include "net/link/clientserverproxy.h"
#include "patients/usermanager.h"
#include "platform/clock.h"
#include "platform/folders.h"
#include "platform/network.h"
#include "platform/sound.h"

namespace {

// Server link whose connection is a switch for the tests. The flag is static because the factory
// in OwnPage creates the instance out of a test's reach. It outlives the test, so whoever sets it
// to false has to set it back.
struct LinkedServer : NoServer {
    bool isConnect() const override { return isThere; }
    static inline bool isThere = true;
};

struct OwnPage : FormTest {
    // Everything the page shows is set before openTab(): the link, the operator and the version. A
    // test that changes one of them later has to open the tab again to see it.
    OwnPage()
        : FormTest({&LoadingScreen, &ControlCommonScreen, &PersonMianScreen, &HospitalMianScreen,
                    &CopyRightScreen, &InputControlScreen, &PChangeDataScreen, &PChangeHeadScreen,
                    &PChangePasswordScreen, &PChangePhoneScreen, &PChangeNewPhoneScreen, &PSuccsePhoneScreen,
                    &HospitalCgDataScreen, &PRechargeRecordScreen}) {
        ClientServerProxy::online = []() -> AServer* { return new LinkedServer; };
        ClientServerProxy::Init({});
        Model_cmd_login_scuess login;
        login.userid = 42;
        // Faces count from zero, pictures and grid cells from one: face 2 is the picture
        // touxiang_3 and the cell head3.
        login.faceid = 2;
        login.realname = u"王医生"_s;
        login.ho_name = u"视光中心"_s;
        login.telphone = u"13600130001"_s;
        login.password = u"shiguang"_s;
        // With these values the settings form opens with voice control and spoken tips on and the
        // keyboard off; speed 2 is the middle of the slider, 0.5.
        login.voicecontrol = login.is_msg = 1;
        login.voiceTipSpeed = 2;
        UserManager::Init(login);
        VersionCtr::mLocalVersionConfig.Config.ApkA.AppVersionCode = u"1.0.3"_s;
        Sound::set([](Sound::Source, const QString&) { ++clicks; });
        openTab();
    }
    // Goes through the shell's command, as a choice of the tab would. Called again after a change
    // in UserManager, it makes the page show the new values.
    static void openTab() {
        sendCommand(PanelEvents::PANEL_CONTROLCOMMON_OPEN, ControlCommonParame{CONTROL_ENUM::PersonManager});
    }
    // Keeps what follows the last slash of the picture's path, so the result is empty when the
    // image has no picture.
    static std::string avatar() {
        return at<Image>("WhiteBgImg/GrayBGimg/HeadImg", front()).picture().section(u'/', -1).toStdString();
    }

    // Fills in all three fields, so that nothing of an earlier attempt remains, and returns what
    // presses() reports: the refusal's text where the form turns the input down.
    static std::string changesPassword(const char* old, const char* password, const char* again) {
        type("PChangePasswordGo/OriginalPasswordInput", old);
        type("PChangePasswordGo/NewPasswordInput", password);
        type("PChangePasswordGo/ConfirmPasswordInput", again);
        return presses("PChangePasswordGo/ConfirmBt");
    }
    // Serves both phone pages, whose fields have the same paths. They differ in the button that
    // goes on: LastBt for the old number, ConfirmBt for the new one.
    static std::string withPhone(const char* phone, const char* code, const char* button) {
        type("PChangePhoneGo/TelephoneInput", phone);
        type("PChangePhoneGo/CodeInput", code);
        return presses((std::string("PChangePhoneGo/") + button).c_str());
    }

    // Static, so it carries on from test to test; set it to zero before comparing.
    static inline int clicks = 0;
};

TEST_F(OwnPage, ShowsWhoIsLoggedInAndKeepsTwoEntriesHidden) {
    EXPECT_EQ(reads("WhiteBgImg/GrayBGimg/Name") + avatar(), "王医生touxiang_3");
    EXPECT_EQ(reads("WhiteBgImg/CenterBts/VersionBt/Text"), "Res V:1.0.3");
    EXPECT_TRUE(shows("WhiteBgImg/CenterBts/VersionBt/Next", front()));
    savePicture(u"console/person"_s);
    presses("WhiteBgImg/CenterBts/BanQuanBt");
    savePicture(u"console/notice"_s);
    presses("TitleImg/BackBt");
    EXPECT_EQ(frontName(), "PersonMianPanel");
    EXPECT_EQ(complaints(), "");

    EXPECT_FALSE(shows("WhiteBgImg/CenterBts/BackupBt", front()) ||
                 shows("WhiteBgImg/CenterBts/ClearBt", front()));
    // raise() hands the click to the hidden button itself, so its wiring is covered too. The
    // backup command has no listener and logs an error, which is why complaints() was checked just
    // before. The clear entry stops at a question.
    raise(at("WhiteBgImg/CenterBts/BackupBt", front()), "clicked");
    EXPECT_EQ(complaints(), "[Error]No screen hears PANEL_BACKUP_OPEN");
    raise(at("WhiteBgImg/CenterBts/ClearBt", front()), "clicked");
    EXPECT_EQ(dialog(), "清除数据后将找不到以往的数据，您确认清除吗？");
}

TEST_F(OwnPage, LeadsToTheBackupWithoutAClinicServer) {
    Deployment::set("offline", true);
    UserManager::CanUpLog = 0;
    // The constructor has already built this page. It is destroyed so that opening the tab builds
    // it under the two new settings.
    UIPanelManager::DestroyPanel(UIPanelManager::panel(PersonMianScreen.panel));
    openTab();
    savePicture(u"console/person-offline"_s);
    EXPECT_FALSE(shows("WhiteBgImg/CenterBts/VersionBt/Next", front()));
    presses("WhiteBgImg/CenterBts/BackupBt");
    EXPECT_EQ(complaints(), "[Error]No screen hears PANEL_BACKUP_OPEN");
}

TEST_F(OwnPage, TheReducedOneHasSettingsAndNoticeOnly) {
    // For this type of user the same tab leads to HospitalMianPanel. The two buttons in the loop
    // can be pressed there but lead nowhere, as the front page shows afterwards.
    UserManager::UserType = 1;
    openTab();
    savePicture(u"console/person-reduced"_s);
    for (const char* unused : {"WhiteBgImg/BackBt", "WhiteBgImg/GrayBGimg/ChangePasswordBt"})
        EXPECT_EQ(presses(unused), "");
    EXPECT_EQ(frontName(), "HospitalMianPanel");
    presses("WhiteBgImg/SettingBt");
    presses("CloseButton");
    presses("WhiteBgImg/BanQuanBt");
    presses("TitleImg/BackBt");
    EXPECT_EQ(frontName() + complaints(), "HospitalMianPanel");
}

TEST_F(OwnPage, ScreensThatNothingOpensWorkAllTheSame) {
    sendCommand(PanelEvents::PANEL_PRECHARGERECORD_OPEN);
    savePicture(u"console/top-ups"_s);
    // No list creates this cell here, so it is made by hand, given its data and hung into the
    // front page. The expected text is three fields in a row: "one,-60,12", then "0A", then the
    // state.
    auto cell = PRechargeRecordCellScreen.newView(PRechargeRecordCellScreen);
    cell->SetParams(takes<DeviceData>(DeviceData{{u"0A"_s, u"one"_s}, -60, 12}));
    cell->ShowPanel(front());
    EXPECT_EQ(textAt("UserCellTx", cell->Root) + textAt("rechargeCellTime", cell->Root) +
                  textAt("rechargeCellNum", cell->Root),
              "one,-60,120A已断开");
    // The cell hangs in the front page, so it is given up before that page is left.
    cell.reset();
    presses("TitleImg/BackBt");
    EXPECT_EQ(frontName(), "PersonMianPanel");
    sendCommand(PanelEvents::PANEL_HOSPITALCGDATA_OPEN);
    savePicture(u"console/hospital-data"_s);
    EXPECT_EQ(complaints(), "");
}

TEST_F(OwnPage, TheNameThatWasSentIsStored) {
    presses("WhiteBgImg/GrayBGimg/ChangeNameBt");
    savePicture(u"console/name"_s);
    EXPECT_EQ(reads("PChangeDataGo/UserNameInput"), "王医生");
    // Only the last of the three names may go out. The unchanged one and the blank one are dropped
    // without a message, and asked() proves it by holding a single request.
    for (const char* name : {"王医生", "  ", "王主任"}) {
        type("PChangeDataGo/UserNameInput", name);
        EXPECT_EQ(presses("PChangeDataGo/ConfirmBt"), "");
    }
    EXPECT_EQ(asked(), "10051 王主任");
    // The field changes between request and answer, because the name to store is the one that was
    // sent. The answer with an error code leaves the page open; the one without stores the name
    // and refreshes both the page and the shell's header.
    type("PChangeDataGo/UserNameInput", "typed since");
    answer(cmd_updateusername_suc, Error::SendAgain);
    EXPECT_EQ(frontName(), "PChangeDataPanel");
    answer(cmd_updateusername_suc);
    EXPECT_EQ(reads("WhiteBgImg/GrayBGimg/Name"), "王主任");
    EXPECT_EQ(textAt("UpImg/Operator", viewOf(ControlCommonScreen)), "视光中心 · 王主任");
}

TEST_F(OwnPage, TheAvatarsMarkBeginsAtThePresentOneAndStaysWhereItWasLeft) {
    presses("WhiteBgImg/GrayBGimg/HeadImg");
    EXPECT_TRUE(shows("ChangeHead/HeadGridGroup/head3/selectHeadObj", front()));
    savePicture(u"console/avatar"_s);
    // Confirming the present avatar sends nothing and leaves the page open: the next asked() holds
    // only the request for head10, which is face 9.
    presses("ChangeHead/ConfirmBt");
    presses("ChangeHead/HeadGridGroup/head10");
    presses("ChangeHead/ConfirmBt");
    EXPECT_EQ(asked(), "10071 9");
    // Keeps the number of this request, so that its answer can be played after a second request
    // has gone out.
    const quint16 first = index;
    presses("ChangeHead/HeadGridGroup/head1");  // the page waits for the answer
    presses("ChangeHead/CloseBt");
    presses("WhiteBgImg/GrayBGimg/HeadImg");
    EXPECT_TRUE(shows("ChangeHead/HeadGridGroup/head10/selectHeadObj", front()));
    // Face 2 is still the stored one, yet this time it is sent, unlike at the start of the test:
    // the request for face 9 is out and unanswered.
    presses("ChangeHead/HeadGridGroup/head3");
    presses("ChangeHead/ConfirmBt");
    EXPECT_EQ(asked(), "10071 2");
    // The answer to the first request comes under its own number and must not close the page,
    // which now waits for the second. Only the second answer leads back.
    arrive(cmd_updateuserface_suc, EmptyModel(), first);
    EXPECT_EQ(frontName(), "ChangeHeadPanel");
    answer(cmd_updateuserface_suc);
    EXPECT_EQ(avatar() + frontName() + complaints(), "touxiang_3PersonMianPanel");

    // A mark that was set but not confirmed also survives closing: head1 is marked on return,
    // although the avatar is still face 2.
    presses("WhiteBgImg/GrayBGimg/HeadImg");
    presses("ChangeHead/HeadGridGroup/head1");
    presses("ChangeHead/CloseBt");
    presses("WhiteBgImg/GrayBGimg/HeadImg");
    EXPECT_TRUE(shows("ChangeHead/HeadGridGroup/head1/selectHeadObj", front()));
}

TEST_F(OwnPage, AFaceWithoutAnAvatarHasNoMark) {
    // head10 is face 9, so 10 is the first number past the pictures. The page then shows no avatar
    // and logs the index, and the choice opens without a mark.
    UserManager::Faceid = 10;
    openTab();
    EXPECT_EQ(avatar() + complaints(), "[Error]index10");
    presses("WhiteBgImg/GrayBGimg/HeadImg");
    EXPECT_FALSE(shows("selectHeadObj", front()));
}

TEST_F(OwnPage, ThePasswordChangesOnlyWhenTheServerSaysSo) {
    presses("WhiteBgImg/GrayBGimg/ChangePasswordBt");
    // The checks run in a fixed order: old password, length, repetition. The first input fails all
    // three and gets only the message about the old password.
    EXPECT_EQ(changesPassword("wrong", "abc", ""), "原密码不正确");
    EXPECT_EQ(changesPassword("shiguang", "abc", ""), "请输入不少于6个字符的密码");
    EXPECT_EQ(changesPassword("shiguang", "abc123", ""), "确认密码与新密码不一致");
    savePicture(u"console/password"_s);
    // Plays one whole round and joins the dialog's text, the front page and the stored password.
    // The dialog is read into a variable first: dialog() also confirms it, which may change the
    // front page, and the order in which arguments are evaluated is not fixed.
    auto isAnswered = [&](NetProtocols protocol, quint16 code, quint32 why = 0) {
        changesPassword("shiguang", "abc123", "abc123");
        EXPECT_EQ(asked(), "10061 abc123 shiguang");
        answer(protocol, code, with<Model_cmd_updateuserpwd_err>(why));
        std::string said = dialog();
        return format(u"{0}/{1}/{2}", said.c_str(), front().name(), UserManager::Password).toStdString();
    };
    // Reason 1 has a message, while reason 2 and a refused success reply are silent; none of them
    // touches the password. A success reply with Error::AnsweredHere counts as carried out, so the
    // password is stored and the page closes.
    EXPECT_EQ(isAnswered(cmd_updateuserpwd_err, 0, 1), "原始密码错误/PChangePasswordPanel/shiguang");
    EXPECT_EQ(isAnswered(cmd_updateuserpwd_err, 0, 2), "/PChangePasswordPanel/shiguang");
    EXPECT_EQ(isAnswered(cmd_updateuserpwd_suc, refusal), "/PChangePasswordPanel/shiguang");
    EXPECT_EQ(isAnswered(cmd_updateuserpwd_suc, Error::AnsweredHere), "修改密码成功/PersonMianPanel/abc123");
}

TEST_F(OwnPage, ThePasswordIsChangedOnceHoweverLongItTakes) {
    presses("WhiteBgImg/GrayBGimg/ChangePasswordBt");
    changesPassword("shiguang", "abc123", "abc123");
    EXPECT_EQ(asked(), "10061 abc123 shiguang");
    // Neither a thousand ticks without an answer nor leaving and reopening the page releases the
    // form. A second change in the meantime would name an old password that may no longer hold.
    tick(1000, 1);
    EXPECT_EQ(andAsked(changesPassword("shiguang", "abc123", "abc123")), "密码正在修改，请稍后。");
    presses("TitleImg/BackBt");
    presses("WhiteBgImg/GrayBGimg/ChangePasswordBt");
    EXPECT_EQ(andAsked(changesPassword("shiguang", "def456", "def456")), "密码正在修改，请稍后。");
    answer(cmd_updateuserpwd_suc);
    EXPECT_EQ(dialog(), "修改密码成功");
    tick();
    // After the answer the form takes a change again, and abc123, stored a moment ago, is now the
    // old password.
    changesPassword("abc123", "def456", "def456");
    EXPECT_EQ(asked(), "10061 def456 abc123");
}

TEST_F(OwnPage, ALateReplyIsStoredButNotAfterALogout) {
    presses("WhiteBgImg/GrayBGimg/ChangePasswordBt");
    changesPassword("shiguang", "abc123", "abc123");
    asked();
    // The page is left and opened anew while the request is out. The reply is then stored and
    // announced but does not close the page, which the operator may be using for something else;
    // without this detour the same reply leads back to PersonMianPanel.
    presses("TitleImg/BackBt");
    presses("WhiteBgImg/GrayBGimg/ChangePasswordBt");
    EXPECT_EQ(reads("PChangePasswordGo/NewPasswordInput"), "");
    answer(cmd_updateuserpwd_suc);
    EXPECT_EQ(UserManager::Password, u"abc123"_s);
    EXPECT_EQ(dialog() + frontName(), "修改密码成功PChangePasswordPanel");

    changesPassword("abc123", "def456", "def456");
    EXPECT_EQ(asked(), "10061 def456 abc123");
    // Stands for the logout. The reply to a change sent before it must not bring def456 back for
    // an operator who has left.
    UserManager::ForgetPassword();
    answer(cmd_updateuserpwd_suc);
    EXPECT_EQ(UserManager::Password, QString());
}

TEST_F(OwnPage, ThePhoneChangesWithACodeForEachNumber) {
    const char *old = "13600130001", *next = "13600130002", *wrongCode = "请输正确的验证码";
    presses("WhiteBgImg/GrayBGimg/ChangeTelePhoneBt");
    // No code has been sent yet, so an empty field must not pass as equal to a code that does not
    // exist.
    EXPECT_EQ(withPhone("", "", "LastBt"), wrongCode);
    EXPECT_EQ(withPhone(next, "", "FindCodeBt"), "请输入原来的手机号码");
    // Without a connection the button keeps its label and no countdown starts, so the next attempt
    // can follow at once. asked() still lists that attempt, hence two equal requests below.
    LinkedServer::isThere = false;
    withPhone(old, "", "FindCodeBt");
    EXPECT_EQ(reads("PChangePhoneGo/FindCodeBt"), "获取验证码");
    LinkedServer::isThere = true;
    withPhone(old, "", "FindCodeBt");
    EXPECT_EQ(reads("PChangePhoneGo/FindCodeBt"), "重新发送(60)");
    EXPECT_EQ(asked(), "10021 13600130001; 10021 13600130001");
    clicks = 0;
    // During the countdown a press does nothing: no request, no click sound, and no message
    // either, although the field holds a number that was refused before.
    EXPECT_EQ(andAsked(withPhone(next, "", "FindCodeBt")), "");
    EXPECT_EQ(clicks, 0);
    sendsCode(u"111111"_s);
    savePicture(u"console/phone-old"_s);
    withPhone(old, "111111", "LastBt");

    // Ten digits instead of eleven are refused, and so is the number the operator already has.
    EXPECT_EQ(withPhone("1360013000", "", "FindCodeBt"), "请输入正确的手机号码");
    EXPECT_EQ(withPhone(old, "", "FindCodeBt"), "请输入不同的手机号码");
    EXPECT_EQ(andAsked(withPhone(next, "", "FindCodeBt")), "10021 13600130002");
    sendsCode(u"222222"_s, 0);
    savePicture(u"console/phone-new"_s);
    // A code counts only for the number it was requested for. 111111 belongs to the old number,
    // and 222222 is refused as soon as the field holds a third one.
    EXPECT_EQ(withPhone(next, "111111", "ConfirmBt"), wrongCode);
    EXPECT_EQ(withPhone("13600130003", "222222", "ConfirmBt"), wrongCode);
    // The first round is refused, the second succeeds. The check at the head of the loop runs
    // before each answer, so in the second round it shows that the refusal left the old number in
    // place. Typing a third number after the request shows that the number sent is the one stored.
    for (quint16 code : {refusal, quint16(0)}) {
        EXPECT_EQ(UserManager::Telphone.toStdString(), old);
        withPhone(next, "222222", "ConfirmBt");
        EXPECT_EQ(asked(), "10081 13600130002");
        type("PChangePhoneGo/TelephoneInput", "13600130003");
        answer(cmd_updateusertel_suc, code);
    }
    EXPECT_EQ(UserManager::Telphone.toStdString(), next);
    savePicture(u"console/phone-done"_s);

    // On the way back through both pages the countdowns are gone and the codes are used up: 222222
    // and 111111, both accepted before, are now refused.
    presses("TitleImg/BackBt");
    EXPECT_EQ(reads("PChangePhoneGo/FindCodeBt"), "获取验证码");
    EXPECT_EQ(withPhone(next, "222222", "ConfirmBt"), wrongCode);
    presses("TitleImg/BackBt");
    EXPECT_EQ(reads("PChangePhoneGo/FindCodeBt"), "获取验证码");
    EXPECT_EQ(withPhone(old, "111111", "LastBt"), wrongCode);
    EXPECT_EQ(asked() + complaints(), "");
}

// Begins with the settings form open in front of the operator's page.
struct InteractionSettings : OwnPage {
    InteractionSettings() { presses("WhiteBgImg/CenterBts/SettingBt"); }
    static Slider speed() { return at<Slider>("VoiceTipSpeed/Slider", front()); }
    // One digit for each toggle, in the order voice, keyboard, spoken tips, then the slider's
    // place if it is visible. The login of OwnPage gives "101 0.5"; with the tips off the slider
    // is hidden and the text is "100".
    static std::string toggles() {
        std::string all;
        for (const char* toggle : {"VoiceToggle", "KeyboardToggle", "VoiceTipToggle"})
            all += at<Toggle>(toggle, front()).isOn() ? '1' : '0';
        return all + (speed().activeInHierarchy() ? format(u" {0}", speed().value()).toStdString() : "");
    }
};

TEST_F(InteractionSettings, OneWayToAnswerMustStay) {
    EXPECT_EQ(toggles(), "101 0.5");
    savePicture(u"console/interaction"_s);
    presses("VoiceTipToggle");
    EXPECT_EQ(toggles(), "100");
    // The refused press puts the form back to its opening state: voice control stays on, and the
    // tips, switched off a moment ago, are on again. That is why SureButton then finds nothing to
    // send.
    EXPECT_EQ(presses("VoiceToggle"), "请至少选择一种交互控制方式");
    EXPECT_EQ(toggles(), "101 0.5");
    EXPECT_EQ(andAsked(presses("SureButton")), "");  // nothing has changed
    EXPECT_EQ(frontName(), "InputSettingPanel");

    presses("CancelButton");
    // With this stored value and the keyboard off, the form opens with neither way chosen. No
    // toggle is pressed, so SureButton has to make the check itself.
    UserManager::Voicecontrol = 2;
    presses("WhiteBgImg/CenterBts/SettingBt");
    EXPECT_EQ(andAsked(presses("SureButton")), "请至少选择一种交互控制方式");
}

TEST_F(InteractionSettings, TheSliderSnapsToThreeSpeeds) {
    // One limit lies between 0.33 and 0.4, the other between 0.65 and 0.66. Setting the value
    // alone is not a drag, so "moved" is raised by hand to trigger the snapping.
    for (auto [place, snapped] : {std::pair{0.33, 0.0}, {0.4, 0.5}, {0.65, 0.5}, {0.66, 1.0}}) {
        speed().setValue(place);
        raise(speed(), "moved");
        EXPECT_EQ(speed().value(), snapped) << place;
    }
    speed().takeFocus();
    // The last drag left the slider at 1.0, so Left goes one speed down to 0.5 and Right back up.
    for (auto [key, place] : {std::pair{Qt::Key_Left, 0.5}, {Qt::Key_Right, 1.0}}) {
        QTest::keyClick(Scene::window(), key);
        EXPECT_EQ(speed().value(), place);
    }
    presses("KeyboardToggle");
    presses("SureButton");
    // The last number is the speed: place 1.0 is sent as 3, and switched-off tips are sent as 0
    // further down.
    EXPECT_EQ(asked() + frontName(), "10391 1 1 3PersonMianPanel");
    EXPECT_EQ(UserManager::VoiceTipSpeed, 2u);  // until the reply

    // No reply has come, yet the form shows the values that were sent, not the stored ones. They
    // belong to the user who chose them: under another id the form is back at "101 0.5".
    presses("WhiteBgImg/CenterBts/SettingBt");
    EXPECT_EQ(toggles(), "111 1");
    presses("VoiceTipToggle");
    presses("SureButton");
    EXPECT_EQ(asked(), "10391 1 1 0");

    TcpUserRequest::SetUserId(43);  // another operator has settings of his own
    presses("WhiteBgImg/CenterBts/SettingBt");
    EXPECT_EQ(toggles(), "101 0.5");
}

// Runs the upload on a clock that the tests move and with a SendFile that only notes its
// arguments. The upload stays open until a test settles it through result, which leaves time to
// look at the state in between.
struct OwnLog : OwnPage {
    OwnLog() {
        setInternetCheck([] { return true; });
        Clock::set([] { return now; });
        LoggerTool::Open();
        logServer.SendFile = [this](const QString& path, const QString& as) {
            file = path;
            name = as;
            // The new answer is both kept and returned, so that give() on the member reaches the
            // caller waiting for it.
            return result = {};
        };
    }
    ~OwnLog() override { LoggerTool::Close(); }

    static std::string pressesVersion() { return presses("WhiteBgImg/CenterBts/VersionBt"); }
    // Forgets the path of an earlier upload before waiting, so that it is not taken for the new
    // one. False means that SendFile was not called in time.
    bool isBeingSent() {
        file.clear();
        return pumpUntil([this] { return !file.isEmpty(); });
    }
    static bool isWaiting() { return UIPanelManager::IsOpen(UI_PANEL_NAME::PANEL_LOADING_VIEW); }

    static inline QDateTime now = QDateTime::currentDateTime();
    QString file, name;
    Answer<bool> result;
};

TEST_F(OwnLog, NeedsTheRightAndTheInternet) {
    setInternetCheck([] { return false; });
    EXPECT_EQ(pressesVersion(), "当前网络不可用，请检查网络设置后再提交日志");
    // Without the right the entry is dead: it makes no click and does not even report the missing
    // network.
    UserManager::CanUpLog = clicks = 0;
    EXPECT_EQ(pressesVersion(), "");
    EXPECT_EQ(clicks, 0);
}

TEST_F(OwnLog, ACopyIsSentWhileTheLogGoesOn) {
    Logger::Log(u"before the upload"_s);
    EXPECT_EQ(pressesVersion(), "是否提交日志文件？");
    // Written after the entry was pressed and before the file is looked at. It must be missing
    // from the copy but reach the log itself while the upload is still open.
    Logger::Log(u"during the upload"_s);
    ASSERT_TRUE(isBeingSent());
    EXPECT_TRUE(isWaiting());
    EXPECT_EQ(name, u"Tolvane_log.log"_s);
    QByteArray copy = contentOf(file);
    EXPECT_TRUE(copy.contains("before the upload") && copy.endsWith("\r\n") && !copy.contains("during"));
    QString log = Folders::persistent() + u"/Logs/Tolvane_log.log"_s;
    EXPECT_TRUE(pumpUntil([&] { return contentOf(log).contains("during the upload"); }));
    result.give(false);
    EXPECT_EQ(dialog(), "日志提交失败");
    EXPECT_FALSE(isWaiting() || QFile::exists(file));

    // 120 seconds later the question still speaks of a recent upload, although that one failed;
    // 121 seconds after the second upload the plain question is back.
    now = now.addSecs(120);
    EXPECT_EQ(pressesVersion(), "系统检测到您近期提交了日志，是否继续提交日志文件？");
    ASSERT_TRUE(isBeingSent());
    result.give(true);
    EXPECT_EQ(dialog(), "日志提交成功");

    now = now.addSecs(121);
    // With the log gone the upload fails without any answer from the test, and the log file exists
    // again afterwards.
    QFile::remove(log);
    EXPECT_EQ(pressesVersion(), "是否提交日志文件？");
    EXPECT_EQ(dialog(), "日志提交失败");
    EXPECT_TRUE(QFile::exists(log));
}

}  // namespace
