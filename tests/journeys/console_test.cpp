/*
 * Goes through what operators do with their accounts and devices: replacing a password,
 * registering, changing their data, setting the interaction and managing known devices. Most
 * helpers do nothing themselves but return commands as text, each ending with a newline, so that a
 * test can join them into one script for does(). confirmsPhone() acts at once instead, because it
 * has to watch the log between two steps. The effects are checked on the screen, in the clinic's
 * database and in what the devices received.
 */
#include "journeys/journey.h"
#include "support/support.h"

namespace {

// Commands on the screen whose path {0} stands for; {1} is the common dialog.
QString on(const char* screen, QStringView commands) {
    // For AccountPanel, "press {0}LoginBt" becomes "press Canvas/AccountPanel/LoginBt".
    return format(commands, u"Canvas/"_s + QLatin1StringView(screen) + u'/', dialog) + u'\n';
}
QString isTold(const char* text) {
    // Also closes the dialog, so the commands after it reach the screen behind.
    return format(u"expect {0}ContentText {1}\npress {0}group/SureButton\n", dialog, text);
}
QString inCentre(const char* button) {
    return format(u"press {0}PersonManagerBt\npress Canvas/PersonMianPanel/WhiteBgImg/{1}\n", tabs, button);
}
// No screen shows when the code has come, but the tablet's log has the reply.
void confirmsPhone(Operator& person, const char* form, const char* phone, const char* button) {
    // Counts the replies, since the log keeps those to earlier requests and finding one would
    // prove nothing.
    auto codes = [&] {
        return contentOf(person.folder + u"/files/Logs/Tolvane_log.log"_s).count("cmd resp:2002");
    };
    // The text is filled twice. Here {0} is replaced by itself and {1} by the number, so that on()
    // can put in the path of the screen afterwards.
    person.does(on(form, format(u"type {0}TelephoneInput {1}", "{0}", phone)));
    // Counted before the press, so that even an immediate reply is seen as new.
    qsizetype before = codes();
    person.does(on(form, u"press {0}FindCodeBt"));
    person.waitsUntil(u"the code comes"_s, [&] { return codes() > before; });
    // Offline a dialog explains that no message is sent, and it has to be closed before the code
    // can be typed.
    if (person.settings.value(u"offline"_s).toBool())
        person.does(isTold("单机模式不发送短信，请输入本门诊设置的验证码。"));
    person.does(on(form, format(u"type {0}CodeInput 270519\npress {0}{1}", "{0}", button)));
}
const QString seesPatients = u"wait Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row\n"_s;

struct ForgottenPassword : testing::TestWithParam<bool> {};
INSTANTIATE_TEST_SUITE_P(Offline, ForgottenPassword, testing::Bool());

TEST_P(ForgottenPassword, IsReplaced) {
    const bool isOffline = GetParam();
    Clinic clinic;
    Operator wang(clinic);
    wang.settings[u"offline"_s] = isOffline;
    if (isOffline) clinic.stop();
    // Offline the tablet has neither a running server nor an address for one.
    if (isOffline) wang.settings.remove(u"Url"_s);
    wang.does(u"press Canvas/AccountPanel/MissPasswordBt\n"_s +
              on("PasswordPanel/PasswordGo", u"type {0}TelephoneInput 13600139999\npress {0}FindCodeBt") +
              isTold("手机号码未注册") + u"pass 60"_s);
    confirmsPhone(wang, "PasswordPanel/PasswordGo", "13600130001", "LastBt");
    wang.does(on("AgainPasswordPanel/AgainPasswordGO",
                 u"type {0}NewPasswordInput xin.mima\ntype {0}ConfirmPasswordInput xin.mima\n"
                 "press {0}ConfirmBt") +
              u"press Canvas/SuccsePasswordPanel/SuccsePasswordGO/ConfirmBt"_s);
    // Tries the old password first: it must be refused before the new one is accepted.
    wang.logsIn();
    wang.does(isTold("您的密码输入有误，请查证后再次尝试登录！"));
    wang.logsIn(u"xin.mima"_s);
    // The list of patients is expected only with a server.
    wang.does(isOffline ? u"wait Canvas/UserMainPanel"_s : seesPatients);
}

TEST(Account, ANewOneCanLogIn) {
    Clinic clinic({u"--registration"_s});
    Operator li(clinic);
    li.does(u"gone Canvas/AccountPanel/msk\nopen PANEL_REGISTER_VIEW_OPEN\n"_s +
            on("RegisterPanel/RegisterGO",
               u"type {0}RegisterInput wang.yi\ntype {0}NickNameInput 李娜\ntype {0}PasswordInput abc123"));
    // The name typed above is taken, which shows only after the code is confirmed. Afterwards the
    // name alone is typed anew, and the same code still serves.
    confirmsPhone(li, "RegisterPanel/RegisterGO", "13600130002", "RegisterBt");
    li.does(
        isTold("已存在该用户名") +
        on("RegisterPanel/RegisterGO", u"type {0}RegisterInput li.na2\npress {0}RegisterBt") +
        isTold("注册成功！！") +
        on("AccountPanel", u"type {0}AccountInput li.na2\ntype {0}PasswordInput abc123\npress {0}LoginBt") +
        u"wait Canvas/M_CommonPanel"_s);
}

TEST(Account, WhoChangedAllOfItIsStillInWhenTheLinkHasBeenCut) {
    Clinic clinic;
    // A second account whose number is in use, for the refusal further down.
    clinic.change(R"(
        INSERT INTO kd_users (userid, account, password) VALUES (90, 'li.na', 'pw');
        INSERT INTO kd_users_msg (userid, telphone, ho_id, userstat) VALUES (90, '13600130090', 1, 0))");
    Operator wang(clinic);
    wang.logsIn();
    wang.does(inCentre("GrayBGimg/ChangeNameBt") +
              on("PChangeDataPanel/PChangeDataGo", u"type {0}UserNameInput 王主任\npress {0}ConfirmBt") +
              inCentre("GrayBGimg/HeadImg") +
              on("ChangeHeadPanel/ChangeHead", u"press {0}HeadGridGroup/head7\npress {0}ConfirmBt") +
              inCentre("GrayBGimg/ChangePasswordBt") +
              on("PChangePasswordPanel/PChangePasswordGo",
                 u"type {0}OriginalPasswordInput shiguang\ntype {0}NewPasswordInput xin.mima\n"
                 "type {0}ConfirmPasswordInput xin.mima\npress {0}ConfirmBt") +
              isTold("修改密码成功") + inCentre("GrayBGimg/ChangeTelePhoneBt"));
    // The present number has to be confirmed before a new one can be given.
    confirmsPhone(wang, "PChangePhonePanel/PChangePhoneGo", "13600130001", "LastBt");
    confirmsPhone(wang, "PChangeNewPhonePanel/PChangePhoneGo", "13600130090", "ConfirmBt");
    wang.does(isTold("该手机号码已被其他账号使用") + u"pass 60"_s);
    confirmsPhone(wang, "PChangeNewPhonePanel/PChangePhoneGo", "13600130002", "ConfirmBt");
    wang.does(u"press Canvas/SuccsePhonePanel/SuccsePhoneGo/BackBt\nshot changed.png"_s);
    // All four changes must be at the clinic; the picture head7 is stored as 6, so counting starts
    // at zero.
    EXPECT_EQ(clinic.ask(u"SELECT realname, faceid, password, telphone FROM kd_users JOIN kd_users_msg "
                         "USING (userid) WHERE account = 'wang.yi'"_s),
              u"王主任 6 xin.mima 13600130002"_s);

    // Restarting the server cuts the link. The tablet has to log in again by itself and with the
    // new password, which the second entry in the login log proves.
    clinic.stop();
    clinic.start();
    wang.waitsUntil(u"the link logs in again"_s,
                    [&] { return clinic.ask(u"SELECT count(*) FROM kd_loginlog"_s) == u"2"; });
    // No tip about a failure may show, and the bar must carry the new name.
    wang.does(format(u"press {0}UserManagerBt\n{1}gone TopCanvas/TipPanel 0\n", tabs, seesPatients) +
              u"expect Canvas/M_CommonPanel/UpImg/Operator 视光中心 · 王主任"_s);
    wang.leaves();
    // Read after the tablet has ended, so that the log includes its last lines.
    QByteArray log = contentOf(wang.folder + u"/files/Logs/Tolvane_log.log"_s);
    EXPECT_FALSE(log.contains("xin.mima") || log.contains("270519\""));
}

TEST(InteractionSettings, ReachEveryDevice) {
    Clinic clinic;
    Operator wang(clinic);
    Device first(clinic), second(clinic, u"--hold"_s, 2);
    wang.logsIn();
    // Both devices have to be connected before the settings are confirmed, as the order goes out
    // to them then.
    for (Device* device : {&first, &second}) wang.waitsFor(*device, u"< REQ_cmd_req_bt_is_need_update"_s);
    wang.does(
        inCentre("CenterBts/SettingBt") +
        on("InputSettingPanel",
           u"press {0}VoiceToggle\ndrag {0}VoiceTipSpeed/Slider 150 0\nshot set.png\npress {0}SureButton"));
    for (Device* device : {&first, &second}) {
        // The order carries all three values, also that of the keyboard, which wasn't touched.
        QString order = wang.waitsFor(*device, u"< REQ_cmd_req_bt_changeinputcontrol"_s);
        EXPECT_TRUE(order.contains(uR"("Voicecontrol":0,"Keyboardcontrol":1,"voiceTipSpeed":3)"_s))
            << order.toStdString();
    }
    EXPECT_EQ(
        clinic.ask(u"SELECT voicecontrol, keyboardcontrol, voicespeed FROM kd_users_msg WHERE userid = 1"_s),
        u"0 1 3"_s);
}

TEST(KnownDevices, OneIsRenamedKilledAndForgotten) {
    const char* row = "ToolMainPanel/WhiteBgImg/ToolContent/Row";
    Clinic clinic;
    Operator wang(clinic);
    wang.logsIn();
    wang.does(format(u"press {0}ToolManagerBt", tabs));
    Device device(clinic);
    wang.waitsFor(device, u"< REQ_cmd_req_bt_is_need_update"_s);
    wang.does(on(row, u"expect {0}ToolnameTx 1号训练仪"));
    // Renamed while it is away, the device must get its new name when it comes back.
    device.dies();
    wang.does(on(row, u"expect {0}StateTx 已断开\npress {0}ChangeNameBt") +
              on("ChangeNamePanel", u"type {0}NameInput 2号训练仪\npress {0}Bg/ConfirmBt"));
    device.start();
    wang.waitsFor(device, u"> RESP_cmd_resp_bt_change_devicename"_s);
    // A comma and a blank in the name must survive the way to the device and back.
    wang.does(
        on(row, u"expect {0}StateTx 参数设置中\nexpect {0}ToolnameTx 2号训练仪\npress {0}ChangeNameBt") +
        on("ChangeNamePanel", u"type {0}NameInput 诊室, 左\npress {0}Bg/ConfirmBt"));
    wang.waitsFor(device, u"> RESP_cmd_resp_bt_change_devicename"_s);
    // The name has to hold when only the link is lost and the device goes on running.
    device.losesItsLink();
    wang.waitsFor(device, u"< REQ_cmd_req_bt_is_need_update"_s);
    wang.does(on(row, u"expect {0}ToolnameTx 诊室, 左\nshot renamed.png"));

    device.dies();
    wang.does(on(row, u"expect {0}StateTx 已断开\npress {0}DleteBt\nshot forget.png") +
              isTold("确认要删除该仪器吗？") + on(row, u"gone {0}ToolnameTx"));
    // A new login shows that the device stays forgotten. The panel is waited for first, as a row
    // is also missing from a panel that isn't open yet.
    wang.leaves();
    wang.logsIn();
    wang.does(format(u"press {0}ToolManagerBt\nwait Canvas/ToolMainPanel\n", tabs) +
              on(row, u"gone {0}ToolnameTx 0"));
}

}  // namespace
