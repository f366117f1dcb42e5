/*
 * Drives the network link against a local test server and checks how it connects, logs in, times
 * out, recovers and treats status codes. A typical test accepts logins, logs in, sends requests,
 * then cuts or silences the server and compares what was heard, logged and shown. The server notes
 * each request as protocol and index, so 10121 2 heard twice means the same request was sent
 * twice. Indexes start at 1 with the first login. Time passes in frames, sixty to the second
 * unless tick() gets another length, and takeLog() hands out only the lines since its last call,
 * so the order of ticks, waits and log reads matters.
 */
#include "net/link.h"

#include "core/overlays/dialogs.h"
#include "net/link/statuscodes.h"
#include "net/messages/trainings.h"
#include "support/deaf.h"

using testing::ElementsAre;

namespace {

// GoogleTest builds a new fixture for each test, so the three counters start at zero, while link
// refers to the one instance that all tests share.
struct Link : LinkTest {
    NetSocketHelper& link = NetSocketHelper::GetInstance();
    int connected = 0, failed = 0, answers = 0;
    void onConnected() { ++connected; }
    void onFailed() { ++failed; }
    void onAnswer(const Resp&) { ++answers; }

    // Both outcomes report to the fixture, so a test can check that one counter moved and the
    // other did not.
    void connectTo(const QString& ip, int port) {
        link.Connect(ip, port, {this, &Link::onConnected}, {this, &Link::onFailed});
    }
    // Must run before an answer is expected: without this handler the counter stays 0 whatever the
    // server replies.
    void countAnswers() { InnerNetBridge::Instance().Regist(cmd_peopleinfo_suc, {this, &Link::onAnswer}); }
    void ask() { SendRequest<REQ_cmd_peopleinfo_req>(5); }
    // Compares whole entries, so 10121 2 does not also count 10121 23.
    qsizetype count(const char* heard) { return clinic.heard.count(QString::fromLatin1(heard)); }
};

// The request keeps its index over the loss. The login takes 1, the question 2 and the login on
// the way back 3, so the new link must carry 10001 3 and then 10121 2.
TEST_F(Link, AnOpenRequestIsSentAgainWhenALostLinkIsBack) {
    countAnswers();
    acceptLogins();
    logIn();
    bool lost = false;
    clinic.onRequest = [&](auto&) {
        // The server stops listening before the link is cut. In the other order the link could be
        // back at once and the warning would never show.
        clinic.stop();
        clinic.cut();
        lost = true;
    };
    ask();
    ASSERT_TRUE(runUntil([&] { return lost; }));
    auto warns = [] { return isShown(UI_PANEL_NAME::PANEL_NET_WARN_VIEW); };
    ASSERT_TRUE(runUntil(warns));
    // The warning comes with the second failed attempt, not with the first.
    EXPECT_EQ(takeLog().filter(u"mErroReConnectCount"_s).size(), 2);

    TcpUserRequest::SetUserId(77);  // the open request keeps its own operator
    clinic.heard.clear();
    clinic.onRequest = [&](const TcpRequest& request) {
        // The recovery login passes through this handler too and has to be accepted first, since
        // the open question follows only after it.
        if (request.GetProtocol() == cmd_login_req) return acceptLogin(request);
        EXPECT_EQ(static_cast<const TcpUserRequest&>(request).OperatorId, 0);
        clinic.reply(cmd_peopleinfo_suc, request.TcpIndex, Model_cmd_peopleinfo_suc());
    };
    clinic.open();
    ASSERT_TRUE(runUntil([&] { return answers == 1; }));
    EXPECT_TRUE(runUntil([&] { return !warns(); }));
    EXPECT_FALSE(link.isWarning());
    EXPECT_THAT(clinic.heard, ElementsAre(u"10001 3"_s, u"10121 2"_s));
    // Twenty seconds are longer than the wait for an answer, so a request still held as open would
    // be sent again here.
    tick(20 * 60);
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(clinic.heard.size(), 2);
}

// The fixture asks twice and is told once, the other screen is told too, and the server sees a
// single connection.
TEST_F(Link, WhoAsksDuringAnAttemptJoinsIt) {
    struct Screen : Owner {
        int connected = 0;
        void onConnected() { ++connected; }
    } other;
    connectTo(clinic.host(), clinic.port());
    connectTo(clinic.host(), clinic.port());
    link.Connect(clinic.host(), clinic.port(), {&other, &Screen::onConnected}, {});
    // Nobody is told within the call while the attempt is still running.
    EXPECT_EQ(connected, 0);
    ASSERT_TRUE(runUntil([&] { return link.isConnect(); }));
    EXPECT_EQ(connected, 1);
    EXPECT_EQ(other.connected, 1);
    // With the link already up the answer comes within the call itself, so no frame has to pass
    // before the count is 2.
    connectTo(clinic.host(), clinic.port());
    EXPECT_EQ(connected, 2);
    EXPECT_EQ(failed, 0);
    EXPECT_TRUE(pumpUntil([&] { return clinic.connections == 1; }));
}

// A caller may rely on its failure handler not running inside Connect(), even where the address is
// unusable from the start. The three hosts are text that is no address, an empty one, and a valid
// one where nobody listens.
TEST_F(Link, AFailedAttemptIsToldInALaterFrame) {
    clinic.stop();
    for (const QString& host : {u"no name"_s, QString(), clinic.host()}) {
        // Reset in each round, because each host must report exactly one failure of its own.
        failed = 0;
        connectTo(host, clinic.port());
        EXPECT_EQ(failed, 0);
        EXPECT_TRUE(runUntil([&] { return failed == 1; })) << host.toStdString();
    }
    EXPECT_EQ(connected, 0);
    EXPECT_EQ(takeLog().filter(u"[Error]Invalid server IP: no name, ex: "_s).size(), 1);
}

TEST_F(Link, AHostMayHaveAName) {
    QTcpServer named;
    ASSERT_TRUE(named.listen(QHostAddress::LocalHost));
    connectTo(u"localhost"_s, named.serverPort());
    EXPECT_TRUE(runUntil([&] { return connected == 1; }));
}

// Each silence of more than ten seconds costs the link: it is made again, logged in, and the
// request goes out once more. After the first sending and three repeats it is given up, though the
// link still recovers.
TEST_F(Link, ARequestWithoutAnswerIsKeptAndSentThreeTimesMore) {
    acceptLogins();
    logIn();
    // The first login has already caused an upload. Clearing here leaves only the calls that
    // belong to the recoveries.
    plain.calls.clear();
    ask();
    tick();
    ASSERT_TRUE(pumpUntil([&] { return count("10121 2") == 1; }));
    // Ten seconds are still within the limit, so nothing may be kept or uploaded yet.
    tick(10 * 60);
    EXPECT_TRUE(plain.calls.isEmpty());
    for (int sent = 2; sent <= 4; ++sent) {
        tick(11 * 60);
        ASSERT_TRUE(runUntil([&] { return count("10121 2") == sent; }));
    }
    tick(11 * 60);
    // The fourth recovery has its login and upload like the three before, but 10121 2 stays at
    // four sendings.
    ASSERT_TRUE(runUntil([&] { return plain.calls.count(u"upload"_s) == 4; }));
    tick(20 * 60);
    EXPECT_EQ(count("10121 2"), 4);
    EXPECT_EQ(plain.calls.count(u"keep 2"_s), 4);
    EXPECT_EQ(takeLog().filter(u"已经重发过3次了，不重发了"_s).size(), 1);
}

// Two requests of different age must not each bring down the link, and requests made during a
// recovery must not start attempts of their own.
TEST_F(Link, RequestsDoNotDisturbTheWayBack) {
    acceptLogins();
    logIn();
    clinic.onRequest = [](auto&) {};  // also the next login stays without answer
    ask();
    tick(2 * 60);
    ask();
    CommonTools::tell(u"?"_s);
    // The first request is now 11.5 seconds old and over the limit, the second only 9.5.
    tick(9 * 60 + 30);
    EXPECT_FALSE(dialogIsOpen());  // the link that it was opened over is dead
    ASSERT_TRUE(runUntil([&] { return clinic.connections == 2 && link.isConnect(); }));
    tick(5 * 60);  // the second request is late, too, but the new link gets its time
    EXPECT_TRUE(link.isConnect());

    clinic.stop();
    clinic.cut();
    // Reading the log here also empties it, so the check below sees only attempts made after the
    // twenty requests.
    ASSERT_TRUE(runUntil([&] { return !takeLog().filter(u"mErroReConnectCount:1"_s).isEmpty(); }));
    for (int i = 0; i < 20; ++i) ask();
    tick(20);
    // Twenty frames are a third of a second. Twenty new requests in that time must not start a
    // single attempt.
    EXPECT_TRUE(takeLog().filter(u"Connect serverIp"_s).isEmpty());
    CommonTools::tell(u"?"_s);
    tick(12 * 60);
    EXPECT_FALSE(takeLog().filter(u"CheckReqDelayState Error"_s).isEmpty());
    // This dialog was opened when the link was already down, so the late requests leave it open,
    // unlike the one above.
    EXPECT_TRUE(dialogIsOpen());
}

// A server that takes links and says nothing, while no request waits.
TEST_F(Link, ItsOwnLoginIsMadeAgainWhenNoAnswerComes) {
    acceptLogins();
    logIn();
    clinic.onRequest = [](auto&) {};
    clinic.cut();
    // The first login used connection 1. Each silent link is replaced after eleven seconds, which
    // gives connections 2, 3 and 4.
    for (int logins = 2; logins <= 4; ++logins) {
        ASSERT_TRUE(runUntil([&] { return clinic.connections == logins && link.isConnect(); }));
        tick(11 * 60);
    }
    EXPECT_TRUE(isShown(UI_PANEL_NAME::PANEL_NET_WARN_VIEW));
    acceptLogins();
    ASSERT_TRUE(runUntil([&] { return link.isLoggedIn(); }));
    EXPECT_TRUE(runUntil([&] { return !isShown(UI_PANEL_NAME::PANEL_NET_WARN_VIEW); }));
}

// The question is 10 seconds old when the login goes out and 15 at the end, the login only 5. The
// younger login decides, so the link is not made again.
TEST_F(Link, AnOldRequestDoesNotCutOffALogin) {
    acceptLogins();
    logIn();
    clinic.onRequest = [](auto&) {};
    ask();
    tick(10 * 60);
    takeLog();
    sendLogin();
    tick(5 * 60);
    EXPECT_TRUE(takeLog().filter(u"ReConnectAndLogin"_s).isEmpty());
}

TEST_F(Link, AnUploadedCopyIsLeftToTheNextUpload) {
    acceptLogins();
    logIn();
    auto copy = NewRequest<REQ_cmd_peopleinfo_req>(5);
    // Gives the copy index 900 and marks it as one that belongs to the upload. The link must then
    // not repeat it by itself after a recovery.
    copy->SetSign(900, NetConfig::SEND_TO_SERVER_SIGN);
    copy->Send();
    ASSERT_TRUE(runUntil([&] { return count("10121 900") == 1; }));
    plain.calls.clear();
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return plain.calls.contains(u"upload"_s); }));
    tick(10);
    // Gives a wrongly repeated copy time to arrive. The result is not needed, as the count in the
    // next line decides.
    pumpUntil([&] { return count("10121 900") > 1; }, 100);
    EXPECT_EQ(count("10121 900"), 1);
    // The counter has moved up to the copy's index, so a later request cannot get a number that is
    // already taken.
    EXPECT_GE(NetConfig::TCPIndex, 900);
}

// Opening the login screen ends the session but not the link: the deletion still goes out. Once
// the link is lost, though, nothing tries to bring it back until somebody logs in.
TEST_F(Link, AfterALogoutItServesOnAndThenWaitsQuietly) {
    acceptLogins();
    logIn();
    SendRequest<REQ_cmd_updateuserpwd_req>(u"secret"_s, u"hunter2"_s);
    ASSERT_TRUE(runUntil([&] { return count("10061 2") == 1; }));
    sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
    SendRequest<REQ_cmd_peopledel_req>(5);
    ASSERT_TRUE(runUntil([&] { return count("10321 3") == 1; }));

    takeLog();
    // Being pushed off means nothing to somebody who has already left, so the message is read but
    // shows no dialog.
    clinic.reply(cmd_logoned_squeeze, 1);
    ASSERT_TRUE(runUntil([&] { return !takeLog().filter(u"cmd resp:20001"_s).isEmpty(); }));
    EXPECT_EQ(dialog(), QString());
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return !link.isConnect(); }));
    CommonTools::tell(u"stays"_s);
    // Sixty frames of one second each, far beyond any pause between attempts seen in these tests.
    tick(60, 1);
    EXPECT_TRUE(takeLog().filter(u"Connect serverIp"_s).isEmpty());
    EXPECT_FALSE(isShown(UI_PANEL_NAME::PANEL_NET_WARN_VIEW));
    EXPECT_EQ(dialog(), u"提示/stays/确认"_s);

    clinic.heard.clear();
    login = {};
    logIn();
    ASSERT_TRUE(runUntil([&] { return count("10321 3") == 1; }));
    // The deletion with index 3 is still open and follows the new login. The password change with
    // index 2 is not sent again.
    EXPECT_THAT(clinic.heard, ElementsAre(u"10001 4"_s, u"10321 3"_s));
}

// The link is up but nobody is logged in, so the question has to wait. Its age must not count as a
// missing answer, or thirty seconds of waiting would cut the link.
TEST_F(Link, WhatWaitsForALoginDoesNotCutOffARecovery) {
    acceptLogins();
    logIn();
    sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
    tick(2, 1);
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return !link.isConnect(); }));
    tick();
    connectTo(clinic.host(), clinic.port());
    ASSERT_TRUE(runUntil([&] { return link.isConnect(); }));
    ask();
    tick(30, 1);
    SendRequest<REQ_cmd_telphonecode_req>(u"13800000007"_s);
    // The second entry is the request for a code, which needs no login. The question asked before
    // it has still not been sent.
    ASSERT_TRUE(runUntil([&] { return clinic.heard.size() == 2; }));
    EXPECT_TRUE(clinic.heard.last().startsWith(u"10021"_s));
}

// The operator opens the login screen while the automatic login is under way. Its answer, whether
// it accepts or refuses, must neither send commands nor fill in the cleared login again.
TEST_F(Link, ALateAnswerDoesNotLogInWhoHasLeft) {
    for (const bool accepted : {true, false}) {
        acceptLogins();
        logIn();
        std::shared_ptr<TcpRequest> automatic;
        clinic.onRequest = [&](auto&) { automatic = clinic.requests.last(); };
        clinic.cut();
        ASSERT_TRUE(runUntil([&] { return automatic != nullptr; }));
        sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
        login = {};
        commands.clear();
        takeLog();
        if (accepted)
            acceptLogin(*automatic);
        else
            clinic.reply(cmd_login_fialed, automatic->TcpIndex, Model_cmd_login_fialed());
        // Waits until the answer has really been read. Without that the two checks below would
        // hold simply because nothing had happened yet.
        ASSERT_TRUE(runUntil([&] { return !takeLog().filter(u"cmd resp:"_s).isEmpty(); }));
        EXPECT_TRUE(commands.isEmpty());
        EXPECT_EQ(login.password, QString());
    }
}

// The automatic login has index 2, the question 3 and the request for a code 4. The last overtakes
// the question, which shows that 10121 3 is held back and not merely slow.
TEST_F(Link, ARequestBehindTheLoginWaitsForItsAnswer) {
    countAnswers();
    acceptLogins();
    logIn();
    std::shared_ptr<TcpRequest> automatic;
    clinic.onRequest = [&](auto&) { automatic = clinic.requests.last(); };
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return automatic != nullptr; }));
    clinic.onRequest = [](auto&) {};
    ask();
    SendRequest<REQ_cmd_telphonecode_req>(u"13800000007"_s);
    ASSERT_TRUE(runUntil([&] { return count("10021 4") == 1; }));
    EXPECT_EQ(count("10121 3"), 0);
    acceptLogin(*automatic);
    ASSERT_TRUE(runUntil([&] { return count("10121 3") == 1; }));
    clinic.reply(cmd_peopleinfo_suc, 3, Model_cmd_peopleinfo_suc());
    EXPECT_TRUE(runUntil([&] { return answers == 1; }));
}

// The link is lost again while the answer to its login waits to be read, behind others.
TEST_F(Link, TheLoginOfALostLinkSendsNothingOverTheNext) {
    acceptLogins();
    logIn();
    clinic.onRequest = [](auto&) {};
    ask();
    ASSERT_TRUE(runUntil([&] { return count("10121 2") == 1; }));
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return count("10001 3") == 1; }));
    tick(70);
    // A thousand replies to an index that nobody uses put the login's answer at the end of a long
    // queue, so the link can be cut before it is read.
    for (int i = 0; i < 1000; ++i) clinic.reply(cmd_peopleinfo_suc, 99, Model_cmd_peopleinfo_suc());
    acceptLogin(*clinic.requests.last());
    ASSERT_TRUE(pumpUntil([] { return Inbox::instance().isBehind(); }));
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return count("10001 4") == 1; }));
    // 1100 frames are enough for the thousand replies and the login's answer even at one per
    // frame, yet they last only 1.1 seconds and so bring no timeout.
    tick(1100, 0.001);
    // The answer belongs to the login of the lost link. Taking it for the new one would send 10121
    // 2 before the server has accepted 10001 4.
    EXPECT_FALSE(link.isLoggedIn());
    acceptLogin(*clinic.requests.last());
    ASSERT_TRUE(runUntil([&] { return count("10121 2") == 2; }));
    EXPECT_THAT(clinic.heard,
                ElementsAre(u"10001 1"_s, u"10121 2"_s, u"10001 3"_s, u"10001 4"_s, u"10121 2"_s));
}

// When the network holds something up. A login that came so late would push the operator off.
TEST_F(Link, WhatALinkHadToSendDoesNotArriveAfterTheNextLogin) {
    acceptLogins();
    logIn();
    const QTcpSocket& first = clinic.link();
    // The server stops reading from this socket, so the question stays under way until the link is
    // given up after more than ten seconds.
    setDeaf(first, true);
    ask();
    tick(15, 1);
    ASSERT_TRUE(runUntil([&] { return count("10121 2") == 1; }));
    setDeaf(first, false);
    // The first socket is read again, but what was held up there must not appear. The wait has to
    // run to its end for this to hold.
    EXPECT_FALSE(pumpUntil([&] { return count("10121 2") == 2; }, 1000));
}

// The stored password goes at once, but the login screen opens only when the dialog is confirmed,
// so the operator can read why.
TEST_F(Link, WhoseLoginIsRefusedOnTheWayBackReturnsToTheLoginScreen) {
    acceptLogins();
    logIn();
    clinic.onRequest = [&](const TcpRequest& request) {
        clinic.reply(cmd_login_fialed, request.TcpIndex, Model_cmd_login_fialed());
    };
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return !dialog().isEmpty(); }));
    EXPECT_EQ(login.password, QString());
    EXPECT_FALSE(commands.contains(u"PANEL_LOGIN_VIEW_OPEN"_s));
    press();
    EXPECT_TRUE(commands.contains(u"PANEL_LOGIN_VIEW_OPEN"_s));
}

// The change was sent but never answered. If the server carried it out, the old password no longer
// fits, and the dialog has to mention that the new one may already be valid.
TEST_F(Link, WhosePasswordMayHaveChangedHearsSo) {
    acceptLogins();
    logIn();
    SendRequest<REQ_cmd_updateuserpwd_req>(u"new"_s, u"old"_s);
    ASSERT_TRUE(runUntil([&] { return clinic.heard.size() == 2; }));
    clinic.onRequest = [&](const TcpRequest& request) {
        clinic.reply(cmd_login_fialed, request.TcpIndex, Model_cmd_login_fialed());
    };
    clinic.cut();
    QString told;
    // Keeps the text that ended the wait, so the check below looks at the very same dialog.
    ASSERT_TRUE(runUntil([&] { return !(told = dialog()).isEmpty(); }));
    EXPECT_TRUE(told.contains(u"新密码可能已经生效"_s)) << told.toStdString();
}

// Operator 7 leaves requests 2, 3 and 4 open. After the login of operator 8 only the deletion is
// sent again, still under number 7, while the question and the start of a training are dropped.
TEST_F(Link, WhatAnOperatorLeftOpenIsNothingToTheNext) {
    for (int protocol : {cmd_peopleinfo_suc, cmd_peopledel_suc})
        InnerNetBridge::Instance().Regist(protocol, {this, &Link::onAnswer});
    acceptLogins();
    logIn();
    TcpUserRequest::SetUserId(7);
    ask();
    SendRequest<REQ_cmd_peopledel_req>(5);
    NewRequest<REQ_cmd_peoplestarttrainpre_req>(5, u"A"_s)->Send();
    ASSERT_TRUE(runUntil([&] { return clinic.heard.size() == 4; }));

    clinic.heard.clear();
    TcpUserRequest::SetUserId(8);
    sendLogin();
    ASSERT_TRUE(runUntil([&] { return count("10321 3") == 1; }));
    EXPECT_EQ(static_cast<const TcpUserRequest&>(*clinic.requests.last()).OperatorId, 7u);
    clinic.reply(cmd_peopleinfo_suc, 2, Model_cmd_peopleinfo_suc());  // late
    clinic.reply(cmd_peopledel_suc, 3, EmptyModel(), 0x0095);
    // 149 is 0x0095 in decimal. The failure is recorded as answered, but operator 8 sees no
    // dialog, although this code shows one in the StatusCodes test.
    ASSERT_TRUE(runUntil([&] { return plain.calls.contains(u"answered 10321 3 149"_s); }));
    EXPECT_EQ(answers, 0);
    EXPECT_EQ(dialog(), QString());

    ask();
    ASSERT_TRUE(runUntil([&] { return count("10121 6") == 1; }));
    clinic.reply(cmd_peopleinfo_suc, 6, Model_cmd_peopleinfo_suc());
    EXPECT_TRUE(runUntil([&] { return answers == 1; }));
    EXPECT_THAT(clinic.heard, ElementsAre(u"10001 5"_s, u"10321 3"_s, u"10121 6"_s));
}

// The request for a code and the two password changes have the indexes 2, 3 and 4. Request 3 is
// answered with an error and the others stay open, yet the next login repeats none of them.
TEST_F(Link, RecoveryBelongsToNoLogin) {
    InnerNetBridge::Instance().Regist(cmd_changepwd_suc, {this, &Link::onAnswer});
    acceptLogins();
    logIn();
    TcpUserRequest::SetUserId(7);
    SendRequest<REQ_cmd_telphonecode_req>(u"13600130008"_s);
    for (int i = 0; i < 2; ++i) {
        auto request = NewRequest<REQ_cmd_changepwd_req>(u"secret"_s);
        request->OperatorId = 8;
        request->Send();
    }
    ASSERT_TRUE(runUntil([&] { return clinic.heard.size() == 4; }));
    clinic.reply(cmd_changepwd_suc, 3, EmptyModel(), Error::CodeExpired);
    ASSERT_TRUE(runUntil([&] { return answers == 1; }));
    EXPECT_EQ(dialog(), u"错误/验证已失效，请重新获取验证码/确定"_s);

    clinic.heard.clear();
    sendLogin();
    // One upload per login, so the second shows that the new login is through and anything to be
    // repeated would have had its turn.
    ASSERT_TRUE(runUntil([&] { return plain.calls.count(u"upload"_s) == 2; }));
    ask();
    ASSERT_TRUE(runUntil([&] { return count("10121 6") == 1; }));
    EXPECT_THAT(clinic.heard, ElementsAre(u"10001 5"_s, u"10121 6"_s));
}

// A refusal also counts as an answer: the request is closed with code 26, so twenty more seconds
// neither repeat it nor cost the link.
TEST_F(Link, ARefusedQuestionShowsNothingAndIsNotAskedAgain) {
    countAnswers();
    acceptLogins();
    logIn();
    ask();
    ASSERT_TRUE(runUntil([&] { return count("10121 2") == 1; }));
    clinic.reply(cmd_peopleinfo_suc, 2, EmptyModel(), Error::NotYourPatient);
    ASSERT_TRUE(runUntil([&] { return plain.calls.contains(u"answered 10121 2 26"_s); }));
    tick(20, 1);
    EXPECT_TRUE(link.isConnect());
    EXPECT_EQ(answers, 0);
    EXPECT_EQ(dialog(), QString());
}

// Pages come after 8, 16, 24 and 32 seconds, and each starts the wait anew, also for the second
// request that gets no answer at all. At 40 seconds the last page is 8 seconds old, at 45 it is 13
// and over the limit.
TEST_F(Link, EachPageIsASignOfLife) {
    acceptLogins();
    logIn();
    SendRequest<REQ_cmd_peoplelist_req>(QString(), 1, 5);
    ask();
    for (int page = 0; page < 4; ++page) {
        tick(8, 1);
        Inbox::instance().add(writeReply(cmd_peoplelist_suc, 2, 0, ListPage<Model_cmd_peoplelist_sucItem>()));
    }
    tick(8, 1);
    EXPECT_TRUE(takeLog().filter(u"no back"_s).isEmpty());
    tick(5, 1);
    EXPECT_EQ(takeLog().filter(u"protocol:10091 no back"_s).size(), 1);
}

TEST_F(Link, WhateverEndsTheDialogSendsTheRequestAgain) {
    auto request = NewRequest<REQ_cmd_peopleinfo_req>(5);
    // The plus signs turn both lambdas into plain function pointers. Without them the list would
    // hold two different types and not compile.
    for (auto end : {+[] { CommonTools::OneBtnTip(u"另一件事"_s); },
                     +[] { sendCommand(PanelEvents::PANEL_TIP_CLOSE); }}) {
        // Enters the request as waiting for an answer without sending it, so the one sending
        // counted below can only be the repeat.
        link.AddReqDelayTm(request);
        Inbox::instance().add(writeReply(cmd_peopleinfo_suc, request->TcpIndex, 0x0185));
        tick();
        takeLog();
        end();
        tick(90);
        EXPECT_EQ(takeLog().filter(u"cmd req:10121"_s).size(), 1);
    }
}

TEST_F(Link, WhoIsPushedOffReturnsToTheLoginScreen) {
    acceptLogins();
    logIn();
    clinic.reply(cmd_logoned_squeeze, 1);
    ASSERT_TRUE(runUntil([&] { return dialog() == u"提示/账号在另一台设备上登录已被挤下线/确认"_s; }));
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return !link.isConnect(); }));
    commands.clear();
    sendCommand(PanelEvents::PANEL_TIP_CLOSE);  // as a late answer does it
    // Closing the dialog from outside must have the same effect as pressing its button.
    EXPECT_THAT(commands, ElementsAre(u"PANEL_CONTROLCOMMON_CLOSE"_s, u"PANEL_LOGIN_VIEW_OPEN"_s,
                                      u"CHECK_UPDATE_COMPLETE 0"_s));
    tick(10);
    pumpUntil([&] { return clinic.heard.size() > 1; }, 100);
    EXPECT_EQ(clinic.heard.size(), 1);
}

TEST_F(Link, AServerThatHangsUpAtOnceIsLeftInPeaceForASecond) {
    acceptLogins();
    logIn();
    clinic.closesAtOnce = true;
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return clinic.connections == 2; }));
    // Measured from the second connection. Four more within less than three seconds would mean
    // attempts without a pause.
    double begin = Frames::instance().time();
    ASSERT_TRUE(runUntil([&] { return clinic.connections == 6; }));
    EXPECT_GE(Frames::instance().time() - begin, 3);
    EXPECT_TRUE(isShown(UI_PANEL_NAME::PANEL_NET_WARN_VIEW));
}

// Bytes that cannot be read as a message make the link start over with a new connection and login.
// The answer after that arrives only if nothing of the old stream is left in front of it.
TEST_F(Link, AStreamThatLostItsPlaceBeginsAfresh) {
    countAnswers();
    acceptLogins();
    logIn();
    clinic.write(QByteArray::fromHex("00000003 ffff"));
    ASSERT_TRUE(runUntil([&] { return clinic.heard.size() == 2; }));
    ASSERT_TRUE(runUntil([&] { return link.isConnect(); }));
    clinic.reply(cmd_peopleinfo_suc, 1, Model_cmd_peopleinfo_suc());
    EXPECT_TRUE(runUntil([&] { return answers == 1; }));
}

// List 2 comes from the server and list 3 from this program, each with a page of two entries.
// Losing the link drops the half-received list 2, so its end reports 0 entries, while list 3 still
// reports 2.
TEST_F(Link, ALostPageOfTheServerIsForgottenAndALocalOneKept) {
    QList<Int32> patients;
    struct Screen : Owner {
        QList<qsizetype> sizes;
        void onList(const Resp& reply) { sizes += reply.as<Model_cmd_peoplelist_over>()->itemList.size(); }
    } screen;
    InnerNetBridge::Instance().Regist(cmd_peoplelist_over, {&screen, &Screen::onList});
    ListPage<Model_cmd_peoplelist_sucItem> page;
    page.itemList.resize(2);
    acceptLogins();
    logIn();
    clinic.reply(cmd_peoplelist_suc, 2, page);
    SocketHelper::Instance().AddToReceiveQueue(writeReply(cmd_peoplelist_suc, 3, Error::AnsweredHere, page));
    qsizetype pages = 0;
    // Each reading empties the log, so the lines found have to be added up over the frames until
    // both pages are in.
    ASSERT_TRUE(runUntil([&] { return (pages += takeLog().filter(u"<===="_s).size()) == 2; }));
    clinic.cut();
    ASSERT_TRUE(runUntil([&] { return clinic.heard.size() == 2; }));
    clinic.reply(cmd_peoplelist_over, 2, Model_cmd_peoplelist_over());
    ASSERT_TRUE(runUntil([&] { return !screen.sizes.isEmpty(); }));
    SocketHelper::Instance().AddToReceiveQueue(
        writeReply(cmd_peoplelist_over, 3, Error::AnsweredHere, Model_cmd_peoplelist_over()));
    ASSERT_TRUE(runUntil([&] { return screen.sizes.size() == 2; }));
    EXPECT_THAT(screen.sizes, ElementsAre(0, 2));
}

TEST_F(Link, PasswordsAndCodesStayOutOfTheLog) {
    acceptLogins();
    logIn();
    SendRequest<REQ_cmd_updateuserpwd_req>(u"hunter2"_s, u"hunter2"_s);
    SendRequest<REQ_cmd_peoplesomebind_req>(1, u"hunter2"_s, 8888);  // the code that also recovers passwords
    ASSERT_TRUE(runUntil([&] { return clinic.heard.size() == 3; }));
    clinic.cut();
    // The login and both open requests go out a second time, so the log also covers the repeats.
    ASSERT_TRUE(runUntil([&] { return clinic.heard.size() == 6; }));
    QString log = takeLog().join(u'\n');
    EXPECT_TRUE(log.contains(u"cmd req:10061"_s));
    EXPECT_FALSE(log.contains(u"hunter2"_s));
    // The log may also show messages as bytes, so the word has to be absent in that form too.
    EXPECT_FALSE(log.contains(u" 68 75 6e 74"_s));
}

TEST_F(Link, ARefusedLoginSaysWhy) {
    // The texts 1 and 2 stand for fixed messages and a blank one gets the general message.
    // Anything else is shown as it comes, markup included.
    const std::pair<QString, QString> cases[] = {
        {u"1"_s, u"您的帐号不存在，请查证后再次尝试登录！"_s},
        {u"2"_s, u"您的密码输入有误，请查证后再次尝试登录！"_s},
        {u" "_s, u"登陆异常，请确认输入的登陆信息是否正确"_s},
        {u"<b>停用</b>"_s, u"<b>停用</b>"_s},
    };
    for (const auto& [text, shown] : cases) {
        Model_cmd_login_fialed model;
        model.szDescribe = text;
        commands.clear();
        SocketHelper::Instance().AddToReceiveQueue(writeReply(cmd_login_fialed, 1, 0, model));
        tick();
        EXPECT_EQ(dialog(), format(u"提示/{0}/确认", shown));
        EXPECT_TRUE(commands.contains(u"LOGIN_FAILED"_s));
    }
}

TEST_F(Link, ADialogGoesWithTheScreenThatAsked) {
    CommonTools::OneBtnTip(u"请先配置训练方案！！"_s);
    LogInAgain();
    EXPECT_EQ(dialog(), QString());
}

// In these rows a dialog appears exactly where the bit 0x80 is set, and the number in a general
// text is the lowest seven bits: 0x00E0 gives 0x60, which is 96.
TEST_F(Link, StatusCodes) {
    struct Case {
        int code;
        const char16_t* dialog;
        const char* commands;  // of the dialog's button, or at once when there is none
        bool sendsAgain = false;
    };
    // Hides the fixture's method of the same name within this test. Here it is the list of
    // commands that leads back to the login screen.
    static constexpr auto logIn = "PANEL_CONTROLCOMMON_CLOSE PANEL_LOGIN_VIEW_OPEN CHECK_UPDATE_COMPLETE 0";
    const Case cases[] = {
        {0, u"", ""},
        {0x8000, u"", ""},
        {0x8001, u"", ""},
        {0x0095, u"错误/手机号码未注册/确定", ""},
        {0x00E0, u"错误/网络异常NORMAL,96/确定", ""},
        {0x0105, u"", "", true},
        {0x0185, u"错误/网络异常REPEAT_SEND,5/确定", "", true},
        {0x0300, u"", "", true},
        {0x0200, u"", logIn},
        {0x0681, u"错误/网络异常RELOGIN,1/确定", logIn},
        {0x0481, u"错误/网络异常QUIT_APP,1/确定", nullptr},
    };
    auto request = NewRequest<REQ_cmd_peopleinfo_req>(5);
    for (const Case& c : cases) {
        SCOPED_TRACE(c.code);
        link.AddReqDelayTm(request);
        commands.clear();
        SocketHelper::Instance().AddToReceiveQueue(
            writeReply(cmd_peopleinfo_suc, request->TcpIndex, c.code, Model_cmd_peopleinfo_suc()));
        takeLog();
        tick();
        EXPECT_EQ(dialog(), QString::fromUtf16(c.dialog));
        // The row with null ends here without pressing the button. It stands last, so its open
        // dialog cannot disturb another row.
        if (!c.commands) continue;
        if (*c.dialog) {
            EXPECT_TRUE(commands.isEmpty());
            press();
        }
        EXPECT_EQ(commands.join(u' '), QString::fromLatin1(c.commands));
        tick();
        const QStringList log = takeLog();
        // Lets a second pass before the next row uses the same request, as repeats are limited to
        // about one a second. The log was taken before, so a repeat has to show up by then.
        tick(60);
        // The top bit does not count: 0x8000 leaves 0 and logs nothing, while 0x8001 leaves 1 and
        // is logged although nothing is shown.
        EXPECT_EQ(log.filter(u"[Error]DealWithTCPCode protocol:10121,code:"_s).size(),
                  (c.code & 0x7FFF) != 0);
        EXPECT_EQ(log.filter(u"cmd req:10121"_s).size(), c.sendsAgain);
    }
    link.AddReqDelayTm(request);
    for (int i = 0; i < 180; ++i) {  // three seconds of a server that never takes it
        SocketHelper::Instance().AddToReceiveQueue(
            writeReply(cmd_peopleinfo_suc, request->TcpIndex, Error::SendAgain, Model_cmd_peopleinfo_suc()));
        tick();
    }
    // 180 replies ask for a repeat, but only about one a second may go out, or client and server
    // would keep each other busy.
    const auto repeats = takeLog().filter(u"cmd req:10121"_s).size();
    EXPECT_TRUE(repeats >= 2 && repeats <= 4) << repeats;
    EXPECT_EQ(Error::GetErrorContent(10104), u"当前服务不支持"_s);
    EXPECT_EQ(Error::GetErrorContent(7), u"错误，错误码7"_s);
}

}  // namespace
