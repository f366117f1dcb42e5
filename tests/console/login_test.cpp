/*
 * Plays an operator at the login screen against a scripted clinic server and checks the form, the
 * dialogs, the remembered accounts and what is sent. A login that succeeds asks for the login,
 * then the games, then the print settings, and only then sends the command that opens the shell. A
 * test sets clinic.onRequest, presses, and lets frames pass with runUntil or tick until the
 * outcome shows. The shell itself is not among the opened screens, so its opening is read from the
 * commands that the fixture notes.
 */
#include "console/login.h"

#include "console/shell.h"
#include "device/subgamedatamanager.h"
#include "net/link.h"
#include "patients/usermanager.h"
#include "platform/folders.h"
#include "platform/native.h"

using testing::Contains;

namespace {

// A person at the login screen, with a clinic server that says what the test wants.
struct LoginTest : LinkTest {
    LoginTest() {
        Folders::setRoot(testFolder());
        static const Screen* const screens[] = {&TipPanelScreen, &LoginScreen};
        openScreens(screens);
        // Stands in for the shell: the command to open it is noted in commands, where
        // isShellOpen() looks for it.
        PanelEventsCenter::sNotifier.Regist(PanelEvents::PANEL_CONTROLCOMMON_OPEN, {this, &LoginTest::note});
        sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
        // Drops what the opening of the login screen itself has noted, so a test starts with an
        // empty list.
        commands.clear();
    }

    // Searches the scene again at each call, so it also finds the widgets of a panel that was
    // destroyed and opened anew.
    template <class Widget = SceneObject>
    static Widget at(const char* name) {
        return Scene::find(u"Canvas/AccountPanel/"_s + QLatin1StringView(name)).as<Widget>();
    }
    // Sets the texts directly and returns right after the press, before a frame has run. What a
    // test checks next is therefore the work of the press alone.
    static void logInAs(const QString& account, const QString& password) {
        at<InputField>("AccountInput").setText(account);
        at<InputField>("PasswordInput").setText(password);
        pressLogin();
    }
    // Raises the signal on the button itself, so the cover over the form does not matter. Tests
    // with real keys and clicks must first send CHECK_UPDATE_COMPLETE with 0 to take the cover
    // away.
    static void pressLogin() { raise(at("LoginBt"), "clicked"); }
    static bool canPress() { return at<Button>("LoginBt").interactable(); }
    // A request that is already in the list counts at once. To wait for a second one of the same
    // protocol, clear clinic.requests first.
    bool hears(int protocol) {
        return runUntil([&] { return !requests(protocol).isEmpty(); });
    }
    // The pointers are borrowed from clinic.requests, so don't use them after that list was
    // cleared.
    QList<const TcpRequest*> requests(int protocol) const {
        QList<const TcpRequest*> found;
        for (const auto& request : clinic.requests)
            if (request->GetProtocol() == protocol) found += request.get();
        return found;
    }
    // Stays true once the command was noted, until commands is cleared.
    bool isShellOpen() const { return commands.contains(u"PANEL_CONTROLCOMMON_OPEN"_s); }

    // Answers each step of a login so that it gets to the shell. The number of games is only the
    // total that is reported: the page holds one game for any number above 0, and with 0 it is
    // sent empty. The handler copies the number because it runs long after this call has returned.
    void answerAll(quint32 games = 1) {
        clinic.onRequest = [this, games](const TcpRequest& request) {
            Model_cmd_gameinfo_over over;
            over.totalnum = games;
            Model_cmd_userprintarg_suc print;
            // LeadsToTheShellWithGamesAndPrintSettings expects the 0 as PrintShowSuggest and the
            // 18 as PrintFontSize, so change them together.
            print.set(42, 0, 1, 18);
            switch (request.GetProtocol()) {
                case cmd_login_req: return acceptLogin(request);
                case cmd_gameinfo_req: {
                    ListPage<Model_cmd_gameinfo_sucItem> page;
                    if (games) page.itemList.emplaceBack().set(11, 1, u"a"_s);
                    clinic.reply(cmd_gameinfo_suc, request.TcpIndex, page);
                    return clinic.reply(cmd_gameinfo_over, request.TcpIndex, over);
                }
                case cmd_userprintarg_req: return clinic.reply(cmd_userprintarg_suc, request.TcpIndex, print);
                default: return;
            }
        };
    }
    // Title, message and button, joined with slashes as dialog() gives them.
    static inline const QString networkTrouble = u"网络异常/网络连接异常，请检查网络，并尝试再次连接/确认"_s;
};

TEST_F(LoginTest, TheFormIsCoveredUntilRequestsCanBeAnswered) {
    EXPECT_TRUE(at("msk").activeSelf());
    // A result of 1 must leave the cover in place; only the 0 further down takes it away.
    PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHECK_UPDATE_COMPLETE, 1);
    EXPECT_TRUE(at("msk").activeSelf());
    // Has to be set before the event, after which the label is expected to show it behind "Res
    // V:".
    VersionCtr::mLocalVersionConfig.Config.ApkA.AppVersionCode = u"1.0.3"_s;
    PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHECK_UPDATE_COMPLETE, 0);
    EXPECT_FALSE(at("msk").activeSelf());
    EXPECT_EQ(at<Text>("VersionText").text(), u"Res V:1.0.3"_s);
}

struct Android : Tablet {
    QString operatingSystem() override { return u"Android OS 12"_s; }
    void openTetherSettings() override {
        // Counts before it throws, so the test sees the attempt although it fails.
        ++opened;
        throw std::runtime_error("no such page");
    }
    int opened = 0;
};

TEST_F(LoginTest, RemindsOfTheHotspotAtEachOpening) {
    // Static, because Tablet::replace gets its address and the object has to outlive the body of
    // the test.
    static Android tablet;
    Tablet::replace(&tablet);
    // The second round shows that a failed attempt doesn't stop the reminder from coming back. The
    // exception must end as a line in the log and not leave the button's handler.
    for (int opening = 1; opening <= 2; ++opening) {
        sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
        pressInDialog("group/CancelButton");
        EXPECT_EQ(tablet.opened, opening);
        EXPECT_THAT(takeLog(), Contains(u"[Error]无法打开热点设置界面: no such page"_s));
    }
}

TEST_F(LoginTest, LeadsToTheShellWithGamesAndPrintSettings) {
    answerAll();
    // The space in front must reach the server as typed. An account that is nothing but a space
    // counts as missing, as the next test shows.
    logInAs(u" wang"_s, u"1"_s);
    // No frame has run since the press, so the button must be locked by the press itself.
    EXPECT_FALSE(canPress());
    ASSERT_TRUE(runUntil([&] { return isShellOpen(); }));
    EXPECT_EQ(login.account, u" wang"_s);
    EXPECT_EQ(SubGameDataManager::Instance().GetGameInfo(1).size(), 1);
    EXPECT_EQ(UserManager::PrintShowSuggest, 0);
    EXPECT_EQ(UserManager::PrintFontSize, 18);
    EXPECT_FALSE(isShown(UI_PANEL_NAME::PANEL_LOGIN_VIEW));

    // The box for remembering was not ticked here, so the account comes back without its password,
    // under a new cover and with the button free again.
    sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
    EXPECT_EQ(at<InputField>("AccountInput").text(), u" wang"_s);
    EXPECT_EQ(at<InputField>("PasswordInput").text(), QString());
    EXPECT_TRUE(at("msk").activeSelf());
    EXPECT_TRUE(canPress());
}

TEST_F(LoginTest, NothingIsSentWithoutAccountAndPassword) {
    for (const auto& [account, password] : {std::pair(u" "_s, u"1"_s), std::pair(u"wang"_s, u""_s)}) {
        logInAs(account, password);
        ASSERT_TRUE(runUntil([&] { return !dialog().isEmpty(); }));
        EXPECT_EQ(dialog(), u"提示/请正确输入账号或者密码/确认"_s);
        press();
    }
    EXPECT_TRUE(canPress());
    // Gives a request that was sent by mistake the time to reach the clinic before heard is
    // checked.
    tick(10);
    EXPECT_EQ(clinic.heard, QStringList());
}

// The link logs in by itself after it was lost. That must not open the shell over this screen.
TEST_F(LoginTest, ALoginThatIsNotItsOwnIsNothingToIt) {
    answerAll();
    // Comes before the operator has pressed. If the screen took it for its own login, it would ask
    // for the games here and again after the real login, which makes two requests in place of one.
    sendCommand(PanelEvents::LOGIN_SUCCESS);
    logInAs(u"wang"_s, u"1"_s);
    ASSERT_TRUE(runUntil([&] { return isShellOpen(); }));
    EXPECT_EQ(requests(cmd_gameinfo_req).size(), 1);
}

TEST_F(LoginTest, ASilentServerIsToldAndTriedAgain) {
    logInAs(u"wang"_s, u"1"_s);
    ASSERT_TRUE(hears(cmd_login_req));
    ASSERT_TRUE(runUntil([&] { return !dialog().isEmpty(); }));
    EXPECT_EQ(dialog(), networkTrouble);
    EXPECT_TRUE(canPress());
    // Must be set before the dialog is confirmed, since confirming it connects and logs in again
    // without another press of the login button. The first connection and this one make the 2
    // below.
    answerAll();
    press();
    ASSERT_TRUE(runUntil([&] { return isShellOpen(); }));
    EXPECT_EQ(clinic.connections, 2);
}

TEST_F(LoginTest, ABrokenLinkIsTold) {
    logInAs(u"wang"_s, u"1"_s);
    ASSERT_TRUE(hears(cmd_login_req));
    // Taken just before the cut, so the difference holds only the wait from the loss to the
    // dialog.
    double before = Frames::instance().time();
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return !dialog().isEmpty(); }));
    EXPECT_EQ(dialog(), networkTrouble);
    EXPECT_LT(Frames::instance().time() - before, 9);
}

TEST_F(LoginTest, OneDialogForEachPressWithoutAServer) {
    clinic.stop();
    pressLogin();
    ASSERT_TRUE(runUntil([&] { return !dialog().isEmpty(); }));
    EXPECT_EQ(dialog(), networkTrouble);
    press();
    ASSERT_TRUE(runUntil([&] { return canPress(); }));
    // This press has had its dialog. If connecting fails again after the confirmation, that stays
    // silent until the operator presses anew.
    EXPECT_EQ(dialog(), QString());
    pressLogin();
    EXPECT_TRUE(runUntil([&] { return !dialog().isEmpty(); }));
}

TEST_F(LoginTest, WithoutGamesTheOperatorIsTold) {
    // A total of 0 doesn't keep the operator out: the shell opens and the dialog comes with it.
    answerAll(0);
    logInAs(u"wang"_s, u"1"_s);
    ASSERT_TRUE(runUntil([&] { return isShellOpen(); }));
    EXPECT_EQ(dialog(), u"提示/服务器数据异常，请重新登陆/确认"_s);
}

TEST_F(LoginTest, AStatusCodeInPlaceOfAnAnswer) {
    const struct {
        int request, reply, code;
        bool entersShell;
    } cases[] = {
        {cmd_gameinfo_req, cmd_gameinfo_over, 0x0200, false},
        {cmd_gameinfo_req, cmd_gameinfo_over, 0x0280, false},
        {cmd_userprintarg_req, cmd_userprintarg_suc, 0x0200, false},
        {cmd_userprintarg_req, cmd_userprintarg_suc, 0x0280, false},
        {cmd_gameinfo_req, cmd_gameinfo_over, 0x0001, true},
    };
    // The row that enters the shell has to stay last. Nothing clears commands between the rows, so
    // a row after it would find the shell open already.
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        answerAll();
        // Keeps a copy of the handler from answerAll(), so that only the request of this row is
        // answered differently. The row is copied too, since the handler is called later from the
        // clinic.
        clinic.onRequest = [this, c, answer = clinic.onRequest](const TcpRequest& request) {
            if (request.GetProtocol() != c.request) return answer(request);
            if (c.reply == cmd_gameinfo_over)
                return clinic.reply(c.reply, request.TcpIndex, EmptyModel(), c.code);
            clinic.reply(c.reply, request.TcpIndex, Model_cmd_userprintarg_suc(), c.code);
        };
        // Otherwise an entry from the row before could end the wait below too early.
        plain.calls.clear();
        logInAs(u"wang"_s, u"1"_s);
        ASSERT_TRUE(
            runUntil([&] { return !plain.calls.filter(format(u"answered {0}", c.request)).isEmpty(); }));
        if (c.entersShell) runUntil([&] { return isShellOpen(); });
        // Goes straight into the inbox and belongs to no request. After a refusal it must not open
        // the shell.
        Inbox::instance().add(writeReply(cmd_userprintarg_suc, 0, 0, Model_cmd_userprintarg_suc()));  // late
        tick(2);
        EXPECT_EQ(isShellOpen(), c.entersShell);
        // A status code is not an empty list of games, so the dialog for a total of 0 must not
        // appear.
        EXPECT_FALSE(dialog().contains(u"服务器数据异常"_s));
        EXPECT_TRUE(c.entersShell || canPress());
    }
}

TEST_F(LoginTest, WhoIsRefusedHisPrintSettingsGetsTheDefaults) {
    answerAll();
    clinic.onRequest = [this, answer = clinic.onRequest](const TcpRequest& request) {
        if (request.GetProtocol() != cmd_userprintarg_req) return answer(request);
        clinic.reply(cmd_userprintarg_suc, request.TcpIndex, EmptyModel(), 5);
    };
    // 24 differs both from the 18 that answerAll() would send and from the default, so the 15
    // below can come from neither the old setting nor the server.
    UserManager::ChangePrintFontSize(24);  // by the operator before
    logInAs(u"wang"_s, u"1"_s);
    ASSERT_TRUE(runUntil([&] { return isShellOpen(); }));
    EXPECT_EQ(UserManager::PrintFontSize, 15);
}

TEST_F(LoginTest, ALateAnswerToAnAttemptBeforeOpensNoShell) {
    answerAll();
    std::optional<quint16> late;
    // The first attempt gets its games, but its request for print settings is only remembered by
    // index and left open. When the second attempt asks for its games, it gets the answer to that
    // old request instead.
    clinic.onRequest = [&, answer = clinic.onRequest](const TcpRequest& request) {
        if (request.GetProtocol() == cmd_userprintarg_req)
            late = request.TcpIndex;
        else if (request.GetProtocol() == cmd_gameinfo_req && late)
            clinic.reply(cmd_userprintarg_suc, *late, Model_cmd_userprintarg_suc());
        else
            answer(request);
    };
    logInAs(u"wang"_s, u"1"_s);
    ASSERT_TRUE(hears(cmd_userprintarg_req));
    // The first attempt has to be given up before the second can begin.
    ASSERT_TRUE(runUntil([&] { return canPress(); }));
    plain.calls.clear();
    logInAs(u"li"_s, u"1"_s);
    ASSERT_TRUE(runUntil([&] { return !plain.calls.filter(u"answered 10581"_s).isEmpty(); }));
    tick(2);
    EXPECT_FALSE(isShellOpen());
}

// An operator who could press again meanwhile would begin anew each time, and never get in.
TEST_F(LoginTest, EachAnswerOfASlowServerHasItsOwnTime) {
    answerAll();
    // Takes the handler out and leaves a mute one, so the requests pile up and the test answers
    // each by hand.
    const auto answer = std::exchange(clinic.onRequest, [](auto&) {});
    logInAs(u"wang"_s, u"1"_s);
    for (int protocol : {cmd_login_req, cmd_gameinfo_req, cmd_userprintarg_req}) {
        ASSERT_TRUE(hears(protocol));
        // 60 ticks of 0.1 make 6 for each answer and 18 for all three. The button stays locked
        // throughout, so the waiting time must start anew with each request.
        tick(60, 0.1);
        EXPECT_FALSE(canPress()) << protocol;
        answer(*requests(protocol).last());
    }
    EXPECT_TRUE(runUntil([&] { return isShellOpen(); }));
}

// Otherwise the link would log in an operator again whose shell hasn't opened yet.
TEST_F(LoginTest, ANewAttemptForgetsTheOneBefore) {
    // Only the login is answered. The attempt therefore hangs at the games, with the login
    // accepted and the shell still closed, when the link is cut.
    acceptLogins();
    logInAs(u"wang"_s, u"1"_s);
    ASSERT_TRUE(hears(cmd_gameinfo_req));
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return canPress(); }));
    EXPECT_EQ(login.password, u"1"_s);
    logInAs(u"li"_s, u"2"_s);
    // Checked before a frame has run: the press must drop the old password at once, not when the
    // new login goes out.
    EXPECT_EQ(login.password, QString());
}

// The link may come back by itself and close the login screen. Then its dialog must not connect again.
TEST_F(LoginTest, TheDialogMayOutliveTheScreen) {
    clinic.stop();
    pressLogin();
    ASSERT_TRUE(runUntil([&] { return !dialog().isEmpty(); }));
    sendCommand(PanelEvents::PANEL_LOGIN_VIEW_CLOSE);
    // Empties the log, so that only a connection made after the confirmation would be found.
    takeLog();
    press();
    EXPECT_TRUE(takeLog().filter(u"Connect serverIp"_s).isEmpty());
}

TEST_F(LoginTest, AChosenAccountFillsTheForm) {
    for (const char* account : {"wang", "li"}) {
        // Only wang is remembered with a password.
        at<Toggle>("RememberPasswordTg").setOn(account[0] == 'w');
        logInAs(QString::fromLatin1(account), u"1"_s);
        ASSERT_TRUE(hears(cmd_login_req));
        // Without this, the second round would take wang's request for li's.
        clinic.requests.clear();
        sendCommand(PanelEvents::LOGIN_FAILED);
    }
    // Destroyed and not just closed, so the form is built again from what was stored. Both logins
    // failed, so the accounts must have been kept without waiting for a success.
    UIPanelManager::DestroyPanel(UIPanelManager::panel(UI_PANEL_NAME::PANEL_LOGIN_VIEW));
    sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
    auto accounts = at<Dropdown>("AccountDropdown");
    // The account used last stands first, and the form starts with it: li, whose box was not
    // ticked.
    EXPECT_EQ(accounts.options(), (QStringList{u"li"_s, u"wang"_s}));
    EXPECT_FALSE(at<Toggle>("RememberPasswordTg").isOn());

    accounts.setIndex(1);
    // Setting the index from code doesn't emit activated, which Qt keeps for a choice by the user,
    // so it is raised by hand. The choice moves wang to the front.
    QMetaObject::invokeMethod(accounts.item(), "activated", Q_ARG(int, 1));
    EXPECT_EQ(accounts.options(), (QStringList{u"wang"_s, u"li"_s}));
    EXPECT_EQ(at<InputField>("AccountInput").text(), u"wang"_s);
    EXPECT_EQ(at<InputField>("PasswordInput").text(), u"1"_s);
    EXPECT_TRUE(at<Toggle>("RememberPasswordTg").isOn());

    // What is typed then is the password, though an account begins like it.
    PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHECK_UPDATE_COMPLETE, 0);
    // Tab and Enter must both lead from the list to the password. The keys before them must not
    // switch the account to li, and the two after them replace the password that stands there.
    for (char end : {'\t', '\r'}) {
        accounts.takeFocus();
        for (char key : {'l', 'i', ' ', end, 'l', 'i'}) QTest::keyClick(Scene::window(), key);
        EXPECT_EQ(at<InputField>("AccountInput").text(), u"wang"_s);
        EXPECT_EQ(at<InputField>("PasswordInput").text(), u"li"_s);
    }
}

TEST_F(LoginTest, EnterInThePasswordLogsIn) {
    PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHECK_UPDATE_COMPLETE, 0);
    at<InputField>("AccountInput").setText(u"wang"_s);
    auto password = at<InputField>("PasswordInput");
    password.setText(u"refused"_s);
    // The click must select the whole text. Otherwise the keys would be added to "refused" and not
    // replace it.
    QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(password));
    for (char key : {'a', 'b', 'c', '1', '2', '3', '\r', '\r'}) QTest::keyClick(Scene::window(), key);
    EXPECT_EQ(password.text(), u"abc123"_s);
    ASSERT_TRUE(hears(cmd_login_req));
    tick(5);
    // The second Enter falls into a login that is already under way and must not send another.
    EXPECT_EQ(requests(cmd_login_req).size(), 1);
}

// The next operator types in a form that has the last operator's account and password.
TEST_F(LoginTest, ARememberedPasswordIsThatOfItsAccountAlone) {
    at<Toggle>("RememberPasswordTg").setOn(true);
    logInAs(u"wang"_s, u"abc123"_s);
    ASSERT_TRUE(hears(cmd_login_req));
    struct Typed {
        const char *field, *text;
    };
    // The form starts with wang, abc123 and the tick. In the third row def456 is typed behind
    // abc123, so the text still holds wang's password and goes with the account. In the fourth,
    // six backspaces remove abc123 first, so def456 is the operator's own and stays, but the tick
    // goes. In the last, x and a backspace leave wang as it was, and nothing is lost.
    const struct {
        QList<Typed> typed;  // behind what stands there
        QString password;
        bool remembers;
    } cases[] = {
        {{{"AccountInput", "li"}}, {}, false},
        {{{"AccountInput", "li"}, {"PasswordInput", "def456"}}, u"def456"_s, false},
        {{{"PasswordInput", "def456"}, {"AccountInput", "li"}}, {}, false},
        {{{"PasswordInput", "\b\b\b\b\b\bdef456"}, {"AccountInput", "li"}}, u"def456"_s, false},
        {{{"PasswordInput", "\b\b\b\b\b\bdef456"}}, u"def456"_s, true},
        {{{"AccountInput", "x\b"}}, u"abc123"_s, true},
    };
    for (int row = 0; const auto& c : cases) {
        // No row logs in, so each new form starts from the same stored account and password.
        UIPanelManager::DestroyPanel(UIPanelManager::panel(UI_PANEL_NAME::PANEL_LOGIN_VIEW));
        sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
        PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHECK_UPDATE_COMPLETE, 0);
        for (auto [field, text] : c.typed) {
            at(field).takeFocus();
            for (; *text; ++text) QTest::keyClick(Scene::window(), *text);
        }
        // Takes the focus out of the last field, so its typing counts as finished before the
        // results are read.
        at("LoginBt").takeFocus();
        EXPECT_EQ(at<InputField>("PasswordInput").text(), c.password) << row;
        EXPECT_EQ(at<Toggle>("RememberPasswordTg").isOn(), c.remembers) << row++;
    }
}

TEST_F(LoginTest, TheNextOperatorTakesTheTickOffWithOneClick) {
    PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHECK_UPDATE_COMPLETE, 0);
    at<Toggle>("RememberPasswordTg").setOn(true);
    logInAs(u"wang"_s, u"abc123"_s);
    ASSERT_TRUE(hears(cmd_login_req));
    UIPanelManager::DestroyPanel(UIPanelManager::panel(UI_PANEL_NAME::PANEL_LOGIN_VIEW));
    sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
    PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHECK_UPDATE_COMPLETE, 0);
    at("AccountInput").takeFocus();
    // The focus stays in the account, so the change has not been dealt with when the mouse comes.
    QTest::keyClick(Scene::window(), 'x');
    // The first click also ends the typing in the account, which by itself takes the tick off. If
    // the click then toggled the box as well, it would be on again, so it must end off. The second
    // click is an ordinary one and sets it.
    for (bool isOn : {false, true}) {  // the next operator's own tick stays
        QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, middleOf(at("RememberPasswordTg")));
        EXPECT_EQ(at<Toggle>("RememberPasswordTg").isOn(), isOn);
    }
    // The changed account was dealt with at the first click. Moving on must not do it again and
    // take off the new tick.
    at("PasswordInput").takeFocus();
    EXPECT_EQ(at<InputField>("PasswordInput").text(), QString());
    EXPECT_TRUE(at<Toggle>("RememberPasswordTg").isOn());
}

}  // namespace
