/*
 * Drives the password recovery and registration screens by typing, pressing and feeding in server
 * answers, then checks complaints, dialogs, the front panel and the requests sent. BeforeLogin
 * points the configuration at a local listener and openLink() connects to it. Recovery and
 * Registration build on that, one starting at the recovery panel, the other with a code already
 * requested. Requests pile up until asked() reports them, so a test that inspects the last request
 * itself does so before calling asked().
 */
#include "console/account/accountscreens.h"

#include <QTcpServer>

#include "console/forms.h"
#include "console/login.h"
#include "core/deployment.h"
#include "core/versionconfig.h"
#include "net/link/clientserverproxy.h"
#include "net/link/netsockethelper.h"

namespace {

// The link is open, to a server that says nothing by itself.
struct BeforeLogin : FormTest {
    BeforeLogin()
        : FormTest(
              {&LoginScreen, &RegisterScreen, &PasswordScreen, &AgainPasswordScreen, &SuccsePasswordScreen}) {
        ClientServerProxy::online = []() -> AServer* { return new NoServer; };
        ClientServerProxy::Init({});
        // Without a port argument the system picks a free one, so the configuration can take its
        // port only after listen() has succeeded.
        EXPECT_TRUE(server.listen(QHostAddress::LocalHost));
        auto& config = VersionCtr::OutVersionConfig.Config;
        config.Host = u"127.0.0.1"_s;
        config.Port = server.serverPort();
    }
    static void openLink() {
        auto& config = VersionCtr::OutVersionConfig.Config;
        NetSocketHelper::GetInstance().Connect(config.Host, config.Port, {}, {});
        // Connecting finishes while ticks run, so the helper waits here. The assertion leaves only
        // this helper when it fails; the calling test carries on.
        ASSERT_TRUE(tickUntil([] { return NetSocketHelper::GetInstance().isConnect(); }));
    }

    QTcpServer server;
};

struct Recovery : BeforeLogin {
    Recovery() { sendCommand(PanelEvents::PANEL_PASSWORD_VIEW_OPEN); }

    void asksForCode(const char* phone = "13600130001") {
        openLink();
        type("PasswordGo/TelephoneInput", phone);
        presses("PasswordGo/FindCodeBt");
        EXPECT_EQ(asked(), std::string("10021 ") + phone);
    }
    // Returns the complaint the press brings up, or an empty text when the screen accepts the
    // entries and moves on.
    static std::string goesOn(const char* phone, const char* code) {
        type("PasswordGo/TelephoneInput", phone);
        type("PasswordGo/CodeInput", code);
        return presses("PasswordGo/LastBt");
    }
    void reachesSecondStep() {
        asksForCode();
        sendsCode(u"123456"_s);
        goesOn("13600130001", "123456");
        ASSERT_EQ(frontName(), "AgainPasswordPanel");
    }
    static std::string sets(const char* password, const char* again) {
        type("AgainPasswordGO/NewPasswordInput", password);
        type("AgainPasswordGO/ConfirmPasswordInput", again);
        return presses("AgainPasswordGO/ConfirmBt");
    }
};

// The attempts follow the order of the checks: the number's form (ten digits are too few), whether
// a code was fetched for this number, whether one is entered, and whether it matches.
TEST_F(Recovery, ACodeIsGoodForItsNumberAndOnce) {
    savePicture(u"console/recovery-phone"_s);
    EXPECT_EQ(goesOn("1360013000", ""), "请输入正确的手机号码");
    EXPECT_EQ(goesOn("13600130001", ""), "请先获取验证码");
    asksForCode();
    sendsCode(u"123456"_s);
    EXPECT_EQ(goesOn("13600130001", ""), "验证码不能为空");
    EXPECT_EQ(goesOn("13600130001", "123457"), "验证码错误");
    press("PasswordGo/CodeInput", front());
    QTest::keyClick(Scene::window(), '1');
    EXPECT_EQ(reads("PasswordGo/CodeInput"), "1");  // in place of the wrong code
    // The right code with another number counts as never fetched, yet the attempt doesn't spend
    // it: the next line still succeeds with the first number.
    EXPECT_EQ(goesOn("13600130002", "123456"), "请先获取验证码");
    EXPECT_EQ(goesOn("13600130001", "123456"), "");
    EXPECT_EQ(frontName(), "AgainPasswordPanel");

    // Going on has used the code up. Coming back shows an empty field and a button without
    // countdown, and the old code is no longer accepted.
    presses("TitleImg/BackBt");
    EXPECT_EQ(reads("PasswordGo/CodeInput"), "");
    EXPECT_EQ(reads("PasswordGo/FindCodeBt"), "获取验证码");
    EXPECT_EQ(goesOn("13600130001", "123456"), "请先获取验证码");
    EXPECT_EQ(complaints(), "");
}

TEST_F(Recovery, TheCountdownAndTheCodeOutlastAVisit) {
    asksForCode();
    sendsCode(u"123456"_s);
    presses("TitleImg/BackBt");
    EXPECT_EQ(frontName(), "AccountPanel");
    // After 30.5 seconds the button shows 29, which fits a countdown from 60 with the fraction
    // dropped. The panel is closed meanwhile, so the time must run on without it.
    tick(1, 30.5);
    sendCommand(PanelEvents::PANEL_PASSWORD_VIEW_OPEN);
    EXPECT_EQ(reads("PasswordGo/FindCodeBt"), "重新发送(29)");
    // During the countdown a press does nothing: no complaint and no request.
    EXPECT_EQ(andAsked(presses("PasswordGo/FindCodeBt")), "");
    tick(1, 30);
    // With 60.5 seconds gone the button works again. It complains about the number because the
    // reopened panel has an empty number field; the code that came before the visit still holds.
    EXPECT_EQ(andAsked(presses("PasswordGo/FindCodeBt")), "请输入正确的手机号码");
    EXPECT_EQ(goesOn("13600130001", "123456"), "");
}

TEST_F(Recovery, WithoutAServerTheClinicsOwnCodeIsMeant) {
    Deployment::set("offline", true);
    openLink();
    type("PasswordGo/TelephoneInput", "13600130001");
    // The press tells the user to enter the clinic's own code, but the request goes out all the
    // same, since its answer brings the code to compare with. No countdown starts.
    EXPECT_EQ(presses("PasswordGo/FindCodeBt"), "单机模式不发送短信，请输入本门诊设置的验证码。");
    EXPECT_EQ(asked(), "10021 13600130001");
    sendsCode(u"270519"_s);
    EXPECT_EQ(reads("PasswordGo/FindCodeBt"), "获取验证码");
    EXPECT_EQ(goesOn("13600130001", "270519"), "");
}

TEST_F(Recovery, NoCodeCountsForAnUnknownNumberARefusalOrAnotherRequest) {
    asksForCode();
    // An owner id of 0 marks a number that isn't registered; the code that comes with it must not
    // be kept.
    sendsCode(u"123456"_s, 0);
    EXPECT_EQ(dialog(), "手机号码未注册");
    EXPECT_EQ(goesOn("13600130001", "123456"), "请先获取验证码");

    asksForCode();  // at once
    // This answer carries the index before the current one, so it belongs to another request. The
    // next has the right index but is a refusal. Both hold a usable code, and neither may count.
    arrive(cmd_telphonecode_suc, with<Model_cmd_telphonecode_suc>(42, u"123456"_s, 1), index - 1);
    sendsCode(u"123456"_s, 42, refusal);
    EXPECT_EQ(goesOn("13600130001", "123456"), "请先获取验证码");
    asksForCode();  // at once, too
}

TEST_F(Recovery, EachFailureToConnectIsToldAndTriedAgain) {
    quint16 port = server.serverPort();
    server.close();
    type("PasswordGo/TelephoneInput", "13600130001");
    press("PasswordGo/FindCodeBt", front());
    for (int failures = 1; failures <= 2; ++failures) {
        ASSERT_TRUE(tickUntil(dialogIsOpen));
        // The listener returns on its old port while the second dialog is still open. Closing that
        // dialog starts the third attempt, which succeeds and sends the request without another
        // press. The `||` keeps listen() from being called in the first round.
        ASSERT_TRUE(failures < 2 || server.listen(QHostAddress::LocalHost, port));
        EXPECT_EQ(dialog(), "网络连接异常，请检查网络，并尝试再次连接");
    }
    ASSERT_TRUE(tickUntil([&] { return !requests.isEmpty(); }));
    EXPECT_EQ(asked(), "10021 13600130001");
}

TEST_F(Recovery, TheNewPasswordIsThatOfTheNumbersOwner) {
    reachesSecondStep();
    savePicture(u"console/recovery-password"_s);
    // Five characters, sixteen characters, a blank, a line break and non-ASCII letters all get the
    // same complaint. "a{1,2}" below has six characters and passes, so braces and commas are
    // allowed.
    for (const char* password : {"abc12", "abcdefgh12345678", "abc 123", "abc123\n", "密码密码密码"})
        EXPECT_EQ(sets(password, password), "请输入不少于6个字符的密码") << password;
    EXPECT_EQ(sets("a{1,2}", "a{1,3}"), "确认密码与新密码不一致");
    EXPECT_EQ(asked(), "");

    sets("a{1,2}", "a{1,2}");
    // The second press comes while the first request is unanswered and must not send another:
    // asked() lists just one below.
    presses("AgainPasswordGO/ConfirmBt");
    // The new password goes out under the id that came with the code, while the global user id
    // stays 0, as nobody has logged in.
    EXPECT_EQ(static_cast<TcpUserRequest&>(*requests.last()).OperatorId, 42u);
    EXPECT_EQ(TcpUserRequest::UserId, 0u);
    EXPECT_EQ(asked(), "10031 a{1,2}");
    answer(cmd_changepwd_suc, refusal);
    EXPECT_EQ(frontName(), "AgainPasswordPanel");

    // Neither a refusal nor silence locks the button for good.
    presses("AgainPasswordGO/ConfirmBt");
    // Eleven seconds without an answer are enough to free the button, so two requests are listed:
    // one after the refusal, one after the silence.
    tick(1, 11);
    presses("AgainPasswordGO/ConfirmBt");
    EXPECT_EQ(asked(), "10031 a{1,2}; 10031 a{1,2}");
    answer(cmd_changepwd_suc);
    savePicture(u"console/recovery-done"_s);
    presses("SuccsePasswordGO/ConfirmBt");
    EXPECT_EQ(frontName(), "AccountPanel");
    EXPECT_FALSE(viewOf(PasswordScreen) || viewOf(SuccsePasswordScreen));
}

TEST_F(Recovery, BackFromTheEndLeadsToTheBeginning) {
    reachesSecondStep();
    sets("abc123", "abc123");
    asked();
    answer(cmd_changepwd_suc);
    // From the last panel, back skips the step where the password was entered; its code is already
    // spent.
    presses("TitleImg/BackBt");
    EXPECT_EQ(frontName(), "PasswordPanel");
}

struct Registration : BeforeLogin {
    // Leaves the code requested but not delivered, so a test can look at the screen before and
    // after codeComes().
    Registration() {
        openLink();
        sendCommand(PanelEvents::PANEL_REGISTER_VIEW_OPEN);
        type("RegisterGO/TelephoneInput", "13600130002");
        presses("RegisterGO/FindCodeBt");
        EXPECT_EQ(asked(), "10022 13600130002");
    }
    void codeComes() {
        answer(cmd_newtelphonecode_suc, 0, with<Model_cmd_newtelphonecode_suc>(0, u"123456"_s, 1));
    }

    // The defaults are entries the screen accepts once the code has come. A case names only the
    // fields it spoils.
    struct Entries {
        const char *account = "li.na2", *name = "李娜", *password = "abc123", *phone = "13600130002",
                   *code = "123456";
    };
    static std::string registers(const Entries& entries) {
        type("RegisterGO/RegisterInput", entries.account);
        type("RegisterGO/NickNameInput", entries.name);
        type("RegisterGO/PasswordInput", entries.password);
        type("RegisterGO/TelephoneInput", entries.phone);
        type("RegisterGO/CodeInput", entries.code);
        return presses("RegisterGO/RegisterBt");
    }
};

TEST_F(Registration, SaysWhatIsWrongFirst) {
    savePicture(u"console/registration"_s);
    EXPECT_EQ(registers({.code = ""}), "请输正确的验证码");
    codeComes();
    const char* accountRule = "请输入字母加数字组合的账户名,以字母开头，不少于6个字符";
    // Several rows spoil more than one field, to show that the account is checked before the name,
    // the name before the password and the password before the code. Account names run from 6 to
    // 16 characters: "lina2" has 5, the one starting "a234" has 17, and the one full of signs has
    // exactly 16 and gets past the account check.
    const std::pair<Entries, const char*> cases[] = {
        {{.account = "", .name = ""}, "请输入账户名"},
        {{.account = "lina2", .name = ""}, accountRule},
        {{.account = "2li.na"}, accountRule},
        {{.account = "a2345678901234567"}, accountRule},
        {{.account = "li>na2"}, accountRule},
        {{.account = "a+,-./:;<=_!@#$%", .name = "", .password = ""}, "请输入昵称"},
        {{.password = "abc12", .code = ""}, "请输入不少于6个字符的密码"},
        {{.code = "123457"}, "请输正确的验证码"},
        {{.phone = "13600130003"}, "请输正确的验证码"},
    };
    for (const auto& [entries, complaint] : cases)
        EXPECT_EQ(registers(entries), complaint) << entries.account;
    EXPECT_EQ(asked(), "");
}

TEST_F(Registration, StaysUntilTheServerHasTakenIt) {
    codeComes();
    // Registers with valid entries and answers with an error, returning the dialog's text. The
    // same code serves for each refusal and for the final success, so a refusal must not use it
    // up.
    auto refused = [&](quint32 why, quint16 code) {
        registers({});
        EXPECT_EQ(static_cast<REQ_cmd_register_req&>(*requests.last()).Account, u"li.na2"_s);
        EXPECT_TRUE(asked().ends_with("李娜 abc123 13600130002"));
        answer(cmd_register_err, code, with<Model_cmd_register_err>(why));
        return dialog();
    };
    EXPECT_EQ(refused(1, 0), "手机号码已注册");
    EXPECT_EQ(refused(2, 0), "已存在该用户名");
    EXPECT_EQ(refused(0, refusal), "");

    registers({});
    asked();
    answer(cmd_register_suc);
    EXPECT_EQ(dialog(), "注册成功！！");
    EXPECT_EQ(frontName(), "AccountPanel");
    sendCommand(PanelEvents::PANEL_REGISTER_VIEW_OPEN);
    EXPECT_EQ(reads("RegisterGO/PasswordInput"), "");
    // Success has spent the code: the same entries fail when the panel is opened again.
    EXPECT_EQ(registers({}), "请输正确的验证码");
}

}  // namespace
