/*
 * Tests how the online server brings work from the tablet to the clinic's server over lost links,
 * restarts, refusals and changes of operator. Results are answered on the tablet and kept in
 * cached_delayUSend_request, changes are kept in cached_noback_request, and a row goes when the
 * server has answered or the change is given up. Each test scripts the clinic through
 * clinic.onRequest and reads what it heard, the two tables, the log and the dialogs. The fixtures
 * derived from Online add a patient's record, a plan of trainings, the start of a day and its end.
 * Work runs asynchronously, so tests wait for a condition before they compare.
 */
#include "engine/onlineserver.h"

#include "core/deviceserver.h"
#include "device/devicedatamanager.h"
#include "device/messages/catalogue.h"
#include "device/messages/control.h"
#include "device/messages/examinations.h"
#include "device/messages/trainings.h"
#include "device/subgamedatamanager.h"
#include "engine/formrefusals.h"
#include "engine/openwork.h"
#include "engine/runends.h"
#include "net/ask.h"
#include "net/link.h"
#include "net/link/networkquality.h"
#include "net/messages/account.h"
#include "net/messages/plans.h"
#include "net/messages/trainings.h"
#include "patients/checkrecordinfo.h"
#include "patients/usermanager.h"
#include "platform/clock.h"
#include "platform/intent.h"
#include "platform/preferences.h"
#include "support/records.h"

using testing::ElementsAre;

namespace {

// Starts the server but doesn't log in, so that a test can first put rows into the tables as if an
// earlier run had left them.
struct Online : LinkTest {
    OnlineServer& server = OnlineServer::Instance();
    QList<quint16> ended;  // indexes of the answers that onEnd has heard

    Online() {
        ClientServerProxy::online = []() -> AServer* { return &OnlineServer::Instance(); };
        bool ready = false;
        ClientServerProxy::Init([&] { ready = true; });
        // Waits for the set-up to report back, since tests go to the database directly right after
        // this.
        EXPECT_TRUE(pumpUntil([&] { return ready; }));
        InnerNetBridge::Instance().Regist(cmd_peoplecheckend_suc, {this, &Online::onEnd});
        // This handler gives no replies. When onEnd hears an answer before the clinic has accepted
        // the result, the answer can't have come from the handler.
        static const OfflineHandler silent[] = {{cmd_peoplecheckend_req, CodeHandler{storesSilently}}};
        addHandlers(silent);
        acceptLogins();
    }
    // For patient 13 the second statement fails after the first has inserted a row. That shows
    // whether the row is taken back when a handler fails.
    static Replies storesSilently(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
        database.execute(u"INSERT INTO kd_msg (state) VALUES (:peopleid)"_s, values);
        if (values[u"peopleid"].integer() == 13) database.execute(u"DELETE FROM missing"_s);
        return {};
    }
    // Sets the operator for new requests and for the user manager alike. The log is emptied before
    // the login, because finishUpload() would otherwise take the end of an earlier upload for this
    // one.
    void logInAs(quint32 userid) {
        TcpUserRequest::SetUserId(UserManager::UserId = userid);
        login = {};
        takeLog();
        logIn();
        finishUpload();
    }
    ~Online() override { server.UnInit(); }
    void onEnd(const Resp& reply) { ended += reply.Index; }

    // Opens a connection of its own for each query, so it sees what the server has committed and
    // nothing of a transaction that is still open.
    static QList<SqlRow> rows(const QString& sql) {
        return SqlConnection(SQLiteAsyncHelper::OFFLINE_DB_PATH()).query(sql);
    }
    static qsizetype uploads() { return rows(u"SELECT id FROM cached_delayUSend_request"_s).size(); }
    static qsizetype unanswered() { return rows(u"SELECT id FROM cached_noback_request"_s).size(); }
    // Writes a row as an earlier run would have left it. The table decides the protocol: a search
    // for patients among the unanswered requests, the end of an examination among the results.
    static void insert(const QString& table, const QString& json, int index) {
        SqlConnection(SQLiteAsyncHelper::OFFLINE_DB_PATH())
            .execute(format(u"INSERT INTO {0} (protocol, request_data, tcp_index) VALUES (?,?,?)", table),
                     table.contains(u"noback"_s) ? cmd_peoplesome_req : cmd_peoplecheckend_req, json, index);
    }
    // Waits for the end of the uploads that follow a login, and gives the log until then.
    static QStringList finishUpload() {
        // takeLog() empties the log, so the lines are gathered over the rounds and handed back. A
        // test that needs an earlier line finds it here.
        QStringList log;
        EXPECT_TRUE(runUntil([&] {
            log += takeLog();
            return log.contains(u"[Log]SendCacheDelayUSendReq complete"_s);
        }));
        return log;
    }
    qsizetype count(const QString& heard) { return clinic.heard.count(heard); }
};

TEST_F(Online, AResultIsAnsweredHereAndKeptUntilTheServerHasIt) {
    logIn();
    finishUpload();
    // The server asks to log in first: it doesn't have the result.
    clinic.onRequest = [&](const TcpRequest& copy) {
        clinic.reply(cmd_peoplecheckend_suc, copy.TcpIndex, Model_cmd_peoplecheckend_suc(), Error::LogIn);
    };
    auto request = NewRequest<REQ_cmd_peoplecheckend_req>(5);
    const quint16 index = request->TcpIndex;
    const QString heard = format(u"10345 {0}", index);
    request->Send();
    ASSERT_TRUE(runUntil([&] { return commands.contains(u"PANEL_LOGIN_VIEW_OPEN"_s); }));
    EXPECT_THAT(ended, ElementsAre(index));  // although its handler says nothing
    // An upload for patient 6 must leave the result of patient 5 alone: the clinic has still heard
    // it once and its row is still there.
    bool done = false;
    server.SendCacheDelayUSendReq(6, [&] { done = true; });
    ASSERT_TRUE(runUntil([&] { return done; }));
    tick(5);
    EXPECT_EQ(count(heard), 1);
    EXPECT_EQ(uploads(), 1);

    clinic.onRequest = [&](const TcpRequest& copy) {
        EXPECT_EQ(static_cast<const REQ_cmd_peoplecheckend_req&>(copy).peopleid, 5u);
        clinic.reply(cmd_peoplecheckend_suc, copy.TcpIndex, Model_cmd_peoplecheckend_suc());
    };
    // With 0 the upload isn't limited to one patient, so the result of patient 5 goes out a second
    // time.
    server.SendCacheDelayUSendReq(0);
    ASSERT_TRUE(runUntil([&] { return uploads() == 0; }));
    EXPECT_EQ(count(heard), 2);
    // The clinic's late answer clears the row but isn't passed on, because listeners have had
    // their answer from the tablet.
    EXPECT_THAT(ended, ElementsAre(index));
}

TEST_F(Online, AResultThatCannotBeStoredHereIsStillKeptForTheServer) {
    SendRequest<REQ_cmd_peoplecheckend_req>(13);
    SendRequest<REQ_cmd_peoplecheckend_req>(5);
    ASSERT_TRUE(runUntil([&] { return uploads() == 2; }));
    // Both results wait for the server, but the handler's table holds just the 5: the row for 13
    // went back with the failed statement.
    EXPECT_EQ(rows(u"SELECT group_concat(state) FROM kd_msg"_s).first().at(0).text(), u"5"_s);
}

// Also when the tablet doesn't know the patient.
TEST_F(Online, ATrainingResultIsAnsweredAndItsSignIsKeptWithIt) {
    // Runs a question to its end and gives its answer. The coroutine gets the task and the result
    // as parameters, since captures would end with the temporary lambda. A question that isn't
    // answered in time fails the test.
    auto isSo = [&](Task<bool> question) {
        std::optional<bool> answer;
        start(*this, [](Task<bool> question, std::optional<bool>& answer) -> Routine {
            answer = co_await std::move(question);
        }(std::move(question), answer));
        EXPECT_TRUE(pumpUntil([&] { return answer.has_value(); }));
        return answer.value_or(false);
    };
    InnerNetBridge::Instance().Regist(cmd_peopletrainup_suc, {static_cast<Online*>(this), &Online::onEnd});
    // An INSERT that relies on the number of columns would fail on this table.
    rows(u"ALTER TABLE last_training_result ADD COLUMN later"_s);  // by a later version
    // Both results are for device A, so the second sign has to take the place of the first.
    for (const QString& sign : {u"older"_s, u"last"_s}) {
        auto result = NewRequest<REQ_cmd_peopletrainup_req>();
        result->peopleid = 5;
        result->mac = u"A"_s;
        result->RandOnlyOneSign = sign;
        result->Send();
    }
    ASSERT_TRUE(runUntil([&] { return ended.size() == 2; }));
    EXPECT_TRUE(isSo(server.hasResult(u"A"_s, u"last"_s)));
    EXPECT_FALSE(isSo(server.hasResult(u"A"_s, u"older"_s)) || isSo(server.hasResult(u"B"_s, u"last"_s)));
    // The question is asked by patient: 5 has results waiting, 6 has none.
    EXPECT_TRUE(isSo(server.hasUploads(5)));
    EXPECT_FALSE(isSo(server.hasUploads(6)));
}

TEST_F(Online, WhatAnEarlierRunKeptGoesOutAfterTheLogin) {
    // The stored text has a field that the request doesn't know, which mustn't keep it from being
    // read. The next row isn't a request at all; it stays in the table and mustn't hold up the
    // others.
    insert(u"cached_delayUSend_request"_s, uR"({"peopleid":5,"Sign":0,"TcpIndex":800,"Old":null})"_s, 800);
    insert(u"cached_delayUSend_request"_s, u"no request"_s, 801);
    // Quotes and a comment mark in the values would break a statement that was put together from
    // text.
    insert(u"cached_noback_request"_s, uR"({"Telphone":"'--","Name":"O'Neil","TcpIndex":900,"Sign":1})"_s,
           900);
    clinic.onRequest = [&](const TcpRequest& request) {
        if (request.GetProtocol() == cmd_login_req) return acceptLogin(request);
        if (auto* search = dynamic_cast<const REQ_cmd_peoplesome_req*>(&request)) {
            EXPECT_EQ(search->Name, u"O'Neil"_s);
            // An error is an answer too, so the row of the search goes.
            return clinic.reply(cmd_peoplesome_err, request.TcpIndex);
        }
        clinic.reply(cmd_peoplecheckend_suc, request.TcpIndex, Model_cmd_peoplecheckend_suc());
    };
    logIn();
    ASSERT_TRUE(runUntil([&] { return unanswered() == 0 && uploads() == 1; }));
    // After the login come the unanswered request and then the result, each with the index it was
    // stored with.
    EXPECT_THAT(clinic.heard, ElementsAre(u"10001 1"_s, u"10301 900"_s, u"10345 800"_s));
    EXPECT_TRUE(ended.isEmpty());
    // New indexes go on above the highest one kept, 900. An answer could otherwise be matched to
    // the wrong request.
    EXPECT_EQ(NewRequest<REQ_cmd_peopleinfo_req>(5)->TcpIndex, 901);
}

TEST_F(Online, OfAnotherOperatorOnlyChangesGoOutAndNobodysStart) {
    // Indexes tell the requests apart: 1 and 2 are operator 7's, 3 and 4 are operator 8's, and 5
    // is the login. Of the first pair the deletion goes out and the question doesn't; of the
    // second pair the question goes out and the start doesn't.
    TcpUserRequest::SetUserId(7);
    server.AddCacheReq(*NewRequest<REQ_cmd_peopleinfo_req>(5));
    server.AddCacheReq(*NewRequest<REQ_cmd_peopledel_req>(5));
    TcpUserRequest::SetUserId(8);
    server.AddCacheReq(*NewRequest<REQ_cmd_peoplestarttrainpre_req>(5, u"A"_s));
    server.AddCacheReq(*NewRequest<REQ_cmd_peopleinfo_req>(6));
    logIn();
    ASSERT_TRUE(runUntil([&] { return count(u"10121 4"_s) == 1 && unanswered() == 2; }));
    EXPECT_THAT(clinic.heard, ElementsAre(u"10001 5"_s, u"10321 2"_s, u"10121 4"_s));
}

TEST_F(Online, AChangeIsKeptFromItsSendingUntilTheServerHasIt) {
    logIn();
    finishUpload();
    // The clinic stays silent, so a row can't go because of an answer.
    clinic.onRequest = [](auto&) {};
    SendRequest<REQ_cmd_peopleinfo_req>(5);
    SendRequest<REQ_cmd_peoplestarttrainpre_req>(5, u"A"_s);
    auto topUp = NewRequest<REQ_cmd_peoplerecharge_req>(5, 10);
    topUp->Send();
    // Waits until the clinic has heard the top-up that many times, then sends an upload request
    // after it and waits for its end, so the tables can be compared.
    auto isHeard = [&](int times) {
        bool isOver = false;  // then the database has done all that it was given before
        if (!runUntil([&] { return count(format(u"10211 {0}", topUp->TcpIndex)) == times; })) return false;
        server.SendCacheDelayUSendReq(0, [&] { isOver = true; });
        return runUntil([&] { return isOver; });
    };
    ASSERT_TRUE(isHeard(1));
    // Three requests are under way but one row is kept, that of the top-up. The question and the
    // start aren't stored.
    EXPECT_EQ(unanswered(), 1);

    Model_cmd_peoplerecharge_suc reply;
    // An answer that asks for a repeat leaves the row in place. The top-up isn't sent again until
    // the dialog is pressed, which is why it has still been heard once.
    clinic.reply(cmd_peoplerecharge_suc, topUp->TcpIndex, reply, Error::SendAgain | Error::ShowDialog);
    ASSERT_TRUE(runUntil([&] { return !dialog().isEmpty(); }));
    ASSERT_TRUE(isHeard(1));
    EXPECT_EQ(unanswered(), 1);

    press();
    ASSERT_TRUE(isHeard(2));
    // The same index with no error is what clears the row.
    clinic.reply(cmd_peoplerecharge_suc, topUp->TcpIndex, reply);
    EXPECT_TRUE(runUntil([&] { return unanswered() == 0; }));
}

TEST_F(Online, AKeptChangeGoesBeforeNewerOnesWhichDoNotWaitForItsAnswer) {
    server.AddCacheReq(*NewRequest<REQ_cmd_peoplerecharge_req>(5, 1));
    server.AddCacheReq(*NewRequest<REQ_cmd_peoplechangejp_req>(5, 60));
    clinic.onRequest = [&](const TcpRequest& request) {
        if (request.GetProtocol() != cmd_login_req) return;
        // These ten are sent while the login is still unanswered, so they are newer than the two
        // kept changes but could overtake them.
        for (int distance = 61; distance <= 70; ++distance)
            SendRequest<REQ_cmd_peoplechangejp_req>(5, distance);
        acceptLogin(request);
    };
    logIn();
    // Thirteen requests are the login, the top-up, the kept distance 60 and the distances 61 to
    // 70. The clinic answers none but the login, so waiting for an answer in between would stop
    // the row short.
    ASSERT_TRUE(runUntil([&] { return clinic.heard.size() == 13; }));
    EXPECT_EQ(clinic.heard[1], u"10211 1"_s);
    for (quint32 distance = 60; const auto& change : clinic.requests.sliced(2))
        EXPECT_EQ(dynamic_cast<REQ_cmd_peoplechangejp_req&>(*change).Pupillarydis, distance++);
}

TEST_F(Online, AChangeIsGivenUpAfterThreeRepeatsInAllRunsAndTheOperatorIsTold) {
    UserManager::AddPlayerDic(std::make_shared<PlayerUnit>(5));
    UserManager::GetPlayerUnit(5)->Name = u"李明轩"_s;
    logInAs(7);
    // The login before this took index 1, so the top-up has index 2, which the last line counts.
    server.AddCacheReq(*NewRequest<REQ_cmd_peoplerecharge_req>(5, 10));
    auto added = NewRequest<REQ_cmd_newpeople_req>();
    added->realname = u"周雨桐"_s;
    server.AddCacheReq(*added);
    // The status counts the repeats. Setting it to 1 stands for one repeat in an earlier run; the
    // two logins of the loop bring it to 2 and 3.
    SQLiteAsyncHelper::Instance().ExecuteAsync(u"UPDATE cached_noback_request SET status = 1"_s);
    for (int repeats : {2, 3}) {
        logInAs(7);
        ASSERT_TRUE(runUntil([&] {
            return rows(u"SELECT status FROM cached_noback_request"_s).value(0)[u"status"].integer() ==
                   repeats;
        }));
    }
    struct List : Owner {
        void onRefresh(const EventArguments&) { ++refreshes; }
        int refreshes = 0;
    } list;
    PanelEventsCenter::sNotifier.Regist(PanelEvents::PANEL_USERMAIN_REFRESH, {&list, &List::onRefresh});
    // This login finds three repeats done, so it gives both changes up and doesn't send them. The
    // list is refreshed once for the two together.
    logInAs(7);
    ASSERT_TRUE(runUntil([&] { return unanswered() == 0 && !dialog().isEmpty(); }));
    EXPECT_EQ(list.refreshes, 1);
    const QString told = dialog();
    // One message names both: the top-up by the known patient's name, the new patient by the name
    // in the request itself.
    EXPECT_TRUE(told.contains(u"充值（李明轩）、用户信息（周雨桐）"_s));
    // Another message covers this one before it was read. It has to come back after the press, and
    // stay away once it has been pressed itself.
    CommonTools::tell(u"检查已结束"_s);  // takes its place
    press();
    tick(2);
    EXPECT_EQ(dialog(), told);
    press();
    tick(2);
    EXPECT_EQ(dialog(), QString());
    // The two are from the passes of the loop.
    EXPECT_EQ(count(u"10211 2"_s), 2);
}

// Nothing else says why the patient waits.
TEST_F(Online, ThatAResultHasToWaitForRoomIsToldUntilItIsRead) {
    // The trigger makes storing fail for patient 5 alone, as a lack of room would, while results
    // of other patients can still be stored.
    SqlConnection(SQLiteAsyncHelper::OFFLINE_DB_PATH())
        .execute(
            u"CREATE TRIGGER full BEFORE INSERT ON cached_delayUSend_request WHEN new.peopleid = 5"
            u" BEGIN SELECT RAISE(FAIL, 'full'); END"_s);
    // Stores a result of patient 7 and then lets three more seconds of frame time go by, which
    // leaves the result of patient 5 time for another attempt.
    auto anotherIsStored = [] {  // and the first is tried again
        const qsizetype before = uploads();
        SendRequest<REQ_cmd_peoplecheckend_req>(7);
        ASSERT_TRUE(runUntil([&] { return uploads() > before; }));
        const double end = Frames::instance().time() + 3;
        runUntil([&] { return Frames::instance().time() > end; });
    };
    SendRequest<REQ_cmd_peoplecheckend_req>(5);
    ASSERT_TRUE(runUntil([&] { return !dialog().isEmpty(); }));
    anotherIsStored();
    const QString told = dialog();
    EXPECT_TRUE(told.contains(u"结果暂时无法保存"_s));
    CommonTools::tell(u"检查已结束"_s);  // takes its place
    press();
    tick(2);
    EXPECT_EQ(dialog(), told);
    press();
    // The result still can't be stored, but the message has been read and mustn't come up at the
    // next attempt.
    anotherIsStored();
    EXPECT_EQ(dialog(), QString());
}

// A device may have the refused distance already.
TEST_F(Online, ARefusedPupillaryDistanceGivesWayToTheStoredOne) {
    logIn();
    finishUpload();
    clinic.onRequest = [&](const TcpRequest& request) {
        if (request.GetProtocol() == cmd_peoplechangejp_req)
            clinic.reply(cmd_peoplechangejp_suc, request.TcpIndex, EmptyModel(), Error::NotYourPatient);
    };
    // The refusal must lead to a question for the patient's record, from which the stored distance
    // can be taken.
    SendRequest<REQ_cmd_peoplechangejp_req>(5, 71);
    EXPECT_TRUE(runUntil([&] { return clinic.requests.back()->GetProtocol() == cmd_peopleinfo_req; }));
}

TEST_F(Online, WhatTheServerRefusesOfAnotherOperatorWaitsForHisLogin) {
    TcpUserRequest::SetUserId(7);
    server.AddCacheReq(*NewRequest<REQ_cmd_peoplerecharge_req>(5, 10));
    insert(u"cached_delayUSend_request"_s, uR"({"peopleid":5,"OperatorId":7})"_s, 800);
    insert(u"cached_delayUSend_request"_s, uR"({"peopleid":6,"OperatorId":8})"_s, 801);
    // This clinic accepts just what belongs to the operator who is logged in, and asks for a login
    // otherwise. The protocol of an answer is that of the request plus 10000: 10345 is answered by
    // 20345.
    clinic.onRequest = [&](const TcpRequest& request) {
        auto* asked = dynamic_cast<const TcpUserRequest*>(&request);
        if (request.GetProtocol() == cmd_login_req) return acceptLogin(request);
        int reply = request.GetProtocol() + 10000;
        if (asked->OperatorId != UserManager::UserId)
            return clinic.reply(reply, request.TcpIndex, EmptyModel(), Error::LogIn);
        clinic.reply(reply, request.TcpIndex, *messageType(reply)->record()->make());
    };
    // Five logins are more than the three repeats after which a change is given up. A refusal
    // because of the operator mustn't count as one of them.
    for (int logins = 1; logins <= 5; ++logins) {
        logInAs(8);
        ASSERT_TRUE(runUntil([&] { return count(u"10345 800"_s) == logins; }));
        qsizetype refusals = 0;
        // This answer belongs to no request and serves as a mark. Once it appears in the log, the
        // refusals that were sent before it have been dealt with.
        clinic.reply(cmd_peopledel_suc, 0);
        ASSERT_TRUE(runUntil([&] { return (refusals += takeLog().filter(u"cmd resp:20321"_s).size()) > 0; }));
    }
    tick(30 * 60);
    // The result of operator 8 has been accepted. That of operator 7 and his top-up are still
    // waiting, and nobody has been told or asked to log in.
    ASSERT_TRUE(runUntil([&] { return uploads() == 1; }));
    EXPECT_EQ(unanswered(), 1);
    EXPECT_TRUE(takeLog().filter(u"no back"_s).isEmpty());
    EXPECT_TRUE(commands.isEmpty() && dialog().isEmpty());
    logInAs(7);
    EXPECT_TRUE(runUntil([&] { return uploads() + unanswered() == 0; }));
}

TEST_F(Online, ARequestIsKeptOnceAndNeverWithAPassword) {
    auto request = NewRequest<REQ_cmd_peopleinfo_req>(5);
    // A change of password isn't stored, because its text would put the passwords into the
    // database.
    server.AddCacheReq(*NewRequest<REQ_cmd_updateuserpwd_req>(u"new"_s, u"old"_s));
    auto uploaded = NewRequest<REQ_cmd_peoplecheckend_req>(5);
    // The sign marks a request that is itself an upload of a kept result, so it mustn't be stored
    // again.
    uploaded->SetSign(7, NetConfig::SEND_TO_SERVER_SIGN);
    server.AddCacheReq(*uploaded);
    server.AddCacheReq(*request);
    // The same request twice makes one row. With another patient but the same index it counts as a
    // different request, because indexes of separate runs can coincide.
    server.AddCacheReq(*request);
    request->peopleid = 6;  // of another run
    server.AddCacheReq(*request);
    // An answer that matches nothing mustn't remove a row.
    server.DealCache(0, 0, 0);
    bool done = false;
    // Used to wait for the database: when the callback runs, the additions above have been carried
    // out.
    server.SendCacheDelayUSendReq(0, [&] { done = true; });
    ASSERT_TRUE(runUntil([&] { return done; }));
    EXPECT_EQ(unanswered(), 2);
}

TEST_F(Online, AResultThatTheServerIgnoresIsKeptAndLeavesTheLinkInPeace) {
    logIn();
    finishUpload();
    insert(u"cached_delayUSend_request"_s, uR"({"peopleid":5})"_s, 800);
    server.SendCacheDelayUSendReq(0);
    // The clinic gives no answer to the result. Each time eleven minutes have passed it is sent
    // again, until it has been heard five times.
    for (int sent = 1; sent <= 5; ++sent) {
        ASSERT_TRUE(runUntil([&] { return count(u"10345 800"_s) == sent; }));
        tick(11 * 60);
    }
    tick(60 * 60);
    EXPECT_TRUE(NetSocketHelper::GetInstance().isConnect());
    // The first link and four renewals. In the hour after the fifth attempt there are no more, so
    // one unanswered result can't keep breaking the link, and its row remains.
    EXPECT_EQ(clinic.connections, 5);
    EXPECT_EQ(uploads(), 1);
}

TEST_F(Online, AQuestionAboutADaysEndThatStaysUnansweredRenewsNoLink) {
    logIn();
    finishUpload();
    SendRequest<REQ_cmd_peopleendtrain_req>(5, u"A"_s, 0);
    ASSERT_TRUE(runUntil([] { return uploads() == 1; }));
    // Before the end of the day goes out, the server is asked about the patient, which is request
    // 10121. The clinic doesn't answer it.
    server.SendCacheDelayUSendReq(5);
    for (int asked = 1; asked <= 3; ++asked) {
        ASSERT_TRUE(runUntil([&] { return clinic.heard.filter(u"10121 "_s).size() == asked; }));
        tick(12 * 60);
        tick(60, 1);  // a minute later it asks again
    }
    // Three unanswered questions, and still the first link. The end of the day stays in the table.
    EXPECT_EQ(clinic.connections, 1);
    EXPECT_EQ(uploads(), 1);
}

TEST_F(Online, AGoodProbeHidesOnlyItsOwnWarning) {
    // A second Init mustn't subscribe to the network quality again, or each report would be
    // handled twice.
    ClientServerProxy::Init([] {});
    const auto& subscribers = NetworkQualityMonitor::Instance().OnNetworkQualityChanged;
    ASSERT_EQ(subscribers.size(), 1);
    // Reports a probe with a delay of 250 and a jitter of 12.5, shown rounded as 13, and gives the
    // text of the warning strip, or an empty one when it isn't open.
    auto report = [&](NetworkWarningLevel level) {
        subscribers.first()({level, 250, 12.5});
        auto* strip = UIPanelManager::panel(UI_PANEL_NAME::PANEL_NET_WARN_VIEW);
        return strip && strip->mIsOpen ? strip->params<NetWarnPanelParam>()->Content : QString();
    };
    EXPECT_EQ(report(NetworkWarningLevel::Orange), u"网络出现较大波动，请注意(延迟:250,抖动:13)"_s);
    // Yellow hides the strip that orange has opened, just as None does after red.
    EXPECT_EQ(report(NetworkWarningLevel::Yellow), QString());
    EXPECT_EQ(report(NetworkWarningLevel::Red), u"网络连接不稳定，存在断开风险(延迟:250,抖动:13)"_s);
    EXPECT_EQ(report(NetworkWarningLevel::None), QString());

    // Now the strip is shown by the attempt to reconnect. A good probe mustn't take it away while
    // the link is gone.
    clinic.stop();
    login = {u"zhang"_s, u"hunter2"_s};
    NetSocketHelper::GetInstance().ReConnectAndLogin();
    ASSERT_TRUE(runUntil([] { return isShown(UI_PANEL_NAME::PANEL_NET_WARN_VIEW); }));
    EXPECT_EQ(report(NetworkWarningLevel::None), u"网络有点波动，正在尝试恢复连接…"_s);
}

TEST_F(Online, ALoginDoesNotAskAgainForWhatIsBeingAnsweredHere) {
    logIn();
    finishUpload();
    SendRequest<REQ_cmd_peoplecheckend_req>(5);
    tick();
    takeLog();
    quint16 next = 0;
    clinic.onRequest = [&](const TcpRequest& request) {
        // The first request is the login; everything after it is left unanswered.
        if (next) return;
        // Takes an index in the middle of the login. If the login set the counter back, the
        // request at the end of the test would get a lower one.
        next = NewRequest<REQ_cmd_peoplecheckend_req>(6)->TcpIndex;  // before the login's answer
        acceptLogin(request);
    };
    clinic.cut();
    QStringList log = finishUpload();
    tick(5);
    log += takeLog();
    // The result has its answer from the tablet, so the new link mustn't bring it out again as an
    // unsigned request. The log was gathered from before the login, so none is missed.
    EXPECT_EQ(log.filter(u"cmd req:10345"_s).filter(u"\"Sign\":0"_s).size(), 0);
    EXPECT_GT(NewRequest<REQ_cmd_peoplecheckend_req>(7)->TcpIndex, next);
}

// Changes that a form has made of a patient's record

// A server that has patient 5.
struct FormChanges : Online {
    Model_cmd_peopleinfo_suc patient;

    FormChanges() {
        fillIn(patient, u"peopleid=5 realname=李明轩 sex=男 pupillarydis=60 trainstatus=1"_s);
        clinic.onRequest = [this](const TcpRequest& request) { answer(request); };
    }
    // Copies each field of an update into the record, touched or not, as it has no way of telling.
    // If the tablet sent the form's old values along, they would show in record().
    void answer(const TcpRequest& request) {
        if (request.GetProtocol() == cmd_login_req) acceptLogin(request);
        if (request.GetProtocol() == cmd_peopleinfo_req)
            clinic.reply(cmd_peopleinfo_suc, request.TcpIndex, patient);
        if (auto* change = dynamic_cast<const REQ_cmd_peopleupdate_req*>(&request)) {
            copyFields(*change, patient);
            clinic.reply(cmd_peopleupdate_suc, request.TcpIndex);
        }
        if (auto* distance = dynamic_cast<const REQ_cmd_peoplechangejp_req*>(&request)) {
            patient.pupillarydis = distance->Pupillarydis;
            clinic.reply(cmd_peoplechangejp_suc, request.TcpIndex, Model_cmd_peoplechangejp_suc());
        }
    }
    static Model_cmd_peoplestarttrainpre_over started() {
        Model_cmd_peoplestarttrainpre_over model;
        model.Pid = 5;
        return model;
    }
    void onStarted(const Model_cmd_peoplestarttrainpre_over& model) {
        server.StartTrainOver(&model, [](bool) {});
    }
    // With the values that the form showed when it was saved, which are older than the server's.
    static std::shared_ptr<REQ_cmd_peopleupdate_req> change(const QString& touched) {
        auto change = NewRequest<REQ_cmd_peopleupdate_req>();
        fillIn(*change, u"peopleid=5 realname=李 sex=女 pupillarydis=55 "_s + touched);
        for (const QString& word : touched.split(u' ')) change->touched += word.section(u'=', 0, 0);
        return change;
    }
    // Once the server has answered everything.
    QString record() {
        EXPECT_TRUE(runUntil([] { return unanswered() == 0 && unansweredChanges().empty(); }));
        return format(u"{0} {1} {2} {3} {4}", patient.realname, patient.sex, patient.pupillarydis,
                      patient.trainstatus, patient.checkstatus);
    }
};

// At the server, the patient's lens has gone on from 1 to 4 since the tablet asked.
struct PrescribedItems : Online {
    QList<PlanItem> plan{item(u"traintype=11 sort=1 sumtime=300 lefteyenegative=4"_s),
                         item(u"traintype=41 sort=2 sumtime=600"_s)};

    PrescribedItems() {
        clinic.onRequest = [this](const TcpRequest& request) { answer(request); };
    }
    static PlanItem item(const QString& fields) {
        PlanItem item;
        fillIn(item, u"peopleid=5 "_s + fields);
        return item;
    }
    // Plays the server's plan. A change is matched by training type alone and adds an item when
    // the type is new, so a change to an item that was deleted elsewhere would bring it back if it
    // were sent.
    void answer(const TcpRequest& request) {
        if (request.GetProtocol() == cmd_login_req) acceptLogin(request);
        if (request.GetProtocol() == cmd_peopletraininfo_req) {
            ListPage<PlanItem> page;
            page.itemList = plan;
            clinic.reply(cmd_peopletraininfo_suc, request.TcpIndex, page);
            Model_cmd_peopletraininfo_over list;
            list.peopleid = 5;
            clinic.reply(cmd_peopletraininfo_over, request.TcpIndex, list);
        }
        if (auto* change = dynamic_cast<const REQ_cmd_peopletrainchange_req*>(&request)) {
            auto changed = std::ranges::find(plan, change->traintype, &PlanItem::traintype);
            if (changed == plan.end()) changed = plan.insert(plan.end(), PlanItem());
            copyFields(*change, *changed);
            clinic.reply(cmd_peopletrainchange_suc, request.TcpIndex, Model_cmd_peopletrainchange_suc());
        }
        if (request.GetProtocol() == cmd_peoplelockscheme_req)
            clinic.reply(cmd_peoplelockscheme_suc, request.TcpIndex, Model_cmd_peoplelockscheme_suc());
        // Type and place must both match. A deletion that names an old place removes nothing.
        if (auto* deletion = dynamic_cast<const REQ_cmd_peopletraindel_req*>(&request)) {
            plan.removeIf([&](const PlanItem& item) {
                return item.traintype == deletion->traintype && item.sort == deletion->sort;
            });
            clinic.reply(cmd_peopletraindel_suc, request.TcpIndex, Model_cmd_peopletraindel_suc());
        }
    }
    static auto change(const QString& fields, const QStringList& touched) {
        auto change = NewRequest<REQ_cmd_peopletrainchange_req>();
        copyFields(item(fields), *change);
        change->touched = touched;
        return change;
    }
    // Stores the change without sending it, as if it came from an earlier run.
    void keeps(const QString& fields, const QStringList& touched) {
        server.AddCacheReq(*change(fields, touched));
    }
};

TEST_F(PrescribedItems, AreCompletedFromThePlanOneAfterTheOther) {
    // Each change touches one field, and the rest comes from the plan. Training 11 goes from 1,
    // 300, lens 4 to 420 seconds, then to place 2, and keeps lens 4 although the tablet still says
    // 1.
    keeps(u"traintype=11 sort=1 sumtime=420 lefteyenegative=1"_s, {u"sumtime"_s});
    keeps(u"traintype=11 sort=2 sumtime=300 lefteyenegative=1"_s, {u"sort"_s});
    keeps(u"traintype=121 sort=1 sumtime=60"_s, {u"sort"_s});  // deleted elsewhere
    keeps(u"traintype=41 sort=1 sumtime=60"_s, {u"sumtime"_s});
    // It names place 1, but training 41 is at place 2 in the plan. The deletion has to go out with
    // the current place to remove it.
    server.AddCacheReq(*NewRequest<REQ_cmd_peopletraindel_req>(5, 1, 41, 0));  // it has moved since
    logIn();
    finishUpload();
    ASSERT_TRUE(runUntil([] { return unanswered() == 0 && unansweredChanges().empty(); }));
    // The deleted 121 hasn't come back and 41 is gone, which leaves training 11.
    ASSERT_EQ(plan.size(), 1);
    const PlanItem& left = plan.first();
    EXPECT_EQ(format(u"{0} {1} {2} {3}", left.traintype, left.sort, left.sumtime, left.lefteyenegative),
              u"11 2 420 4"_s);
}

// Each change loses one link. A single change that lost so many would be given up.
TEST_F(PrescribedItems, KeepTheirOrderOverLostLinks) {
    logIn();
    finishUpload();
    quint32 lost = 0;
    clinic.onRequest = [&](const TcpRequest& request) {
        auto* change = dynamic_cast<const REQ_cmd_peopletrainchange_req*>(&request);
        // Cuts the link when a time comes for the first time and answers when the same time comes
        // again. For 60, lost goes from 0 to 60 and the link is cut; the repeat finds 60 and is
        // answered.
        if (!change || std::exchange(lost, change->sumtime) == change->sumtime) return answer(request);
        clinic.cut();
    };
    for (int time : {60, 120, 180, 240, 300, 360})
        change(format(u"traintype=11 sort=1 sumtime={0}", time), {u"sumtime"_s})->Send();
    ASSERT_TRUE(runUntil([] { return unanswered() == 0 && unansweredChanges().empty(); }));
    // 360 was sent last. An earlier change that was repeated after it would have left a smaller
    // time.
    EXPECT_EQ(plan.first().sumtime, 360u);
}

// The server needs the earlier results before it changes the plan.
TEST_F(PrescribedItems, AndTheLockGoBehindTheResultsThatWait) {
    SendRequest<REQ_cmd_peoplecheckend_req>(5);
    ASSERT_TRUE(runUntil([] { return uploads() == 1; }));
    server.AddCacheReq(*NewRequest<REQ_cmd_peoplelockscheme_req>(5, 1));
    // With nothing touched the item goes out as it is, so the new training is added as the third
    // of the plan.
    server.AddCacheReq(*change(u"traintype=121 sort=0 sumtime=60"_s, {}));
    logIn();
    ASSERT_TRUE(runUntil([&] { return plan.size() == 3; }));
    QStringList order;
    // Keeps just the protocol of each entry: 10345 is the result, 10601 the lock and 10131 the
    // change of the plan.
    for (const QString& heard : std::as_const(clinic.heard)) order += heard.section(u' ', 0, 0);
    EXPECT_LT(order.indexOf(u"10345"_s), order.indexOf(u"10601"_s));
    EXPECT_LT(order.indexOf(u"10601"_s), order.indexOf(u"10131"_s));
}

// All go out in the order in which they came while the link was away. Only a training's result doesn't wait
// for an earlier change, unless that is a lock.
TEST_F(PrescribedItems, AndTheResultsGoOutInTurn) {
    logIn();
    finishUpload();
    for (bool isLock : {false, true}) {
        // Stopping keeps the tablet from connecting again after the cut, so the four requests
        // below gather while there is no link.
        clinic.stop();
        clinic.cut();
        ASSERT_TRUE(runUntil([] { return !NetSocketHelper::GetInstance().isConnect(); }));
        const auto earlier = NewRequest<REQ_cmd_peoplecheckend_req>(5);
        std::shared_ptr<TcpRequest> change = NewRequest<REQ_cmd_peopletraindel_req>(5, 2, 41, 0);
        if (isLock) change = NewRequest<REQ_cmd_peoplelockscheme_req>(5, 1);
        const auto training = NewRequest<REQ_cmd_peopletrainup_req>();
        training->peopleid = 5;
        const auto later = NewRequest<REQ_cmd_peoplecheckend_req>(5);
        const qsizetype kept = uploads();
        earlier->Send();
        change->Send();
        training->Send();
        later->Send();
        // Three of the four are results and go into this table. The change isn't one of them.
        ASSERT_TRUE(runUntil([&] { return uploads() == kept + 3; }));
        clinic.open();
        auto place = [&](const auto& request) {
            return clinic.heard.indexOf(format(u"{0} {1}", request->GetProtocol(), request->TcpIndex));
        };
        ASSERT_TRUE(runUntil([&] { return place(later) >= 0 && place(training) >= 0; }));
        EXPECT_LT(place(earlier), place(change));
        EXPECT_LT(place(change), place(later));
        // The results before and after the change keep their places around it. The training's
        // result overtakes a deletion but stays behind a lock.
        EXPECT_EQ(place(change) < place(training), isLock);
    }
}

TEST_F(PrescribedItems, HoldUpNoResultWhenAChangeIsGivenUp) {
    logIn();
    finishUpload();
    // The lock is the one request that gets no answer, so it holds the result back until it is
    // given up.
    clinic.onRequest = [this](const TcpRequest& request) {
        if (request.GetProtocol() != cmd_peoplelockscheme_req) answer(request);
    };
    SendRequest<REQ_cmd_peoplelockscheme_req>(5, 1);
    SendRequest<REQ_cmd_peoplecheckend_req>(5);
    // Every renewed link repeats the lock. On the links up to the fourth the result hasn't been
    // heard; it follows after the fifth is logged in.
    for (int links = 2; links <= 5; ++links) {
        EXPECT_TRUE(clinic.heard.filter(u"10345 "_s).isEmpty());
        tick(11 * 60);
        ASSERT_TRUE(runUntil(
            [&] { return clinic.connections == links && NetSocketHelper::GetInstance().isLoggedIn(); }));
    }
    EXPECT_TRUE(runUntil([&] { return !clinic.heard.filter(u"10345 "_s).isEmpty(); }));
}

TEST_F(PrescribedItems, AreChangedBeforeADayBegins) {
    devices().AddBluetoothConnectedData(std::make_shared<ConnectedDeviceData>(u"A"_s, u"Lamp"_s, u"host"_s));
    devices().UpdateConnectedDeviceDataPid(u"A"_s, 5);
    logIn();
    finishUpload();
    std::optional<qsizetype> begunWith;
    clinic.onRequest = [&](const TcpRequest& request) {
        // Notes the length of the plan when the start arrives. It is 1 if the deletion came first
        // and 2 if the start overtook it.
        if (request.GetProtocol() == cmd_peoplestarttrainpre_req) begunWith = plan.size();
        answer(request);
    };
    SendRequest<REQ_cmd_peopletraindel_req>(5, 2, 41, 0);
    server.startRun(NewRequest<REQ_cmd_peoplestarttrainpre_req>(5, u"A"_s));
    ASSERT_TRUE(runUntil([&] { return begunWith.has_value(); }));
    EXPECT_EQ(begunWith, 1);
}

// The patient may still be training under the next operator.
TEST_F(PrescribedItems, OfTheLastOperatorAreHeardByTheNext) {
    // Unlike the answer to a result, that to a kept change must reach the listeners, even though
    // another operator is logged in by now.
    InnerNetBridge::Instance().Regist(cmd_peopletrainchange_suc,
                                      {static_cast<Online*>(this), &Online::onEnd});
    TcpUserRequest::SetUserId(7);
    keeps(u"traintype=11 sort=1 sumtime=420"_s, {u"sumtime"_s});
    logInAs(8);
    EXPECT_TRUE(runUntil([&] { return !ended.isEmpty(); }));
    EXPECT_EQ(plan.first().sumtime, 420u);
}

TEST_F(PrescribedItems, GoOutFromATabletThatCannotReadItsDatabase) {
    logIn();
    finishUpload();
    // Without its database the tablet can't store the change first, and still has to send it.
    server.UnInit();
    change(u"traintype=11 sort=1 sumtime=420"_s, {u"sumtime"_s})->Send();
    EXPECT_TRUE(runUntil([&] { return plan.first().sumtime == 420; }));
}

TEST_F(FormChanges, OnlyWhatWasTouchedIsChangedAtOnceAndInALaterRun) {
    // The two kept changes carry the old values 李, 女 and 55 as well. 女 and 李明 arrive because they
    // were touched, and the distance stays at 60.
    server.AddCacheReq(*change(u"sex=女"_s));
    server.AddCacheReq(*change(u"realname=李明"_s));
    logIn();
    finishUpload();
    EXPECT_EQ(record(), u"李明 女 60 1 0"_s);
    change(u"trainstatus=0"_s)->Send();
    EXPECT_EQ(record(), u"李明 女 60 0 0"_s);

    auto olderVersions = change(u"sex=男"_s);
    // A request with no list of touched fields goes out with all of its values, so 李 and 55 now do
    // reach the server.
    olderVersions->touched.clear();
    olderVersions->Send();
    EXPECT_EQ(record(), u"李 男 55 0 0"_s);
}

// Each of them is under way before any is answered.
TEST_F(FormChanges, TheNewestOfSeveralHolds) {
    server.AddCacheReq(*change(u"pupillarydis=70"_s));
    clinic.onRequest = [&](const TcpRequest& request) {
        if (request.GetProtocol() == cmd_login_req) {
            // These come before the answer to the login, while the kept distance 70 hasn't gone
            // out. The newer 71 has to win, and the later of the two names.
            SendRequest<REQ_cmd_peoplechangejp_req>(5, 71);
            change(u"realname=李明"_s)->Send();
            change(u"realname=李明轩轩 sex=女"_s)->Send();
        }
        answer(request);
    };
    logIn();
    EXPECT_EQ(record(), u"李明轩轩 女 71 1 0"_s);

    bool isFirst = true;
    clinic.onRequest = [&](const TcpRequest& request) {
        // Sends a second change at the first request that the clinic hears of the first one, so
        // that the two overlap. The newer name has to be the one that stays.
        if (std::exchange(isFirst, false)) change(u"realname=李明轩"_s)->Send();
        answer(request);
    };
    change(u"realname=李明"_s)->Send();
    EXPECT_EQ(record(), u"李明轩 女 71 1 0"_s);

    // A distance goes out at once, and the form behind it.
    for (const QString& touched : {u"realname=李明轩"_s, u"pupillarydis=72"_s}) {
        isFirst = true;
        clinic.onRequest = [&](const TcpRequest& request) {
            // The distance 73 is sent while the form is under way. The form must not put back the
            // 60 that it has read, nor its own touched 72.
            if (std::exchange(isFirst, false)) SendRequest<REQ_cmd_peoplechangejp_req>(5, 73);
            answer(request);
        };
        patient.pupillarydis = 60;
        change(touched)->Send();
        EXPECT_EQ(record(), u"李明轩 女 73 1 0"_s) << touched.toStdString();
    }
}

// The first one is under way when the link goes, and the second still asks for the patient's record.
TEST_F(FormChanges, HoldInTheirOrderAlsoOverANewLink) {
    logIn();
    finishUpload();
    bool isAsked = false, isSent = false;
    clinic.onRequest = [&](const TcpRequest& request) {
        isSent |= request.GetProtocol() == cmd_peopleupdate_req;
        // Answers just the first request, the question for the patient's record. The first change
        // then goes out and stays unanswered.
        if (!std::exchange(isAsked, true)) answer(request);
    };
    change(u"realname=李明"_s)->Send();
    change(u"sex=女"_s)->Send();
    ASSERT_TRUE(runUntil([&] { return isSent; }));
    clinic.onRequest = [this](const TcpRequest& request) { answer(request); };
    // Cuts the link once the clinic answers everything again. The first change must be repeated
    // and the second must still follow it.
    clinic.cut();
    EXPECT_EQ(record(), u"李明 女 60 1 0"_s);
}

TEST_F(FormChanges, OneIsGivenUpWithoutThePatientsRecordAndNothingWaitsBehindIt) {
    logIn();
    finishUpload();
    UserManager::AddPlayerDic(std::make_shared<PlayerUnit>(5));
    UserManager::GetPlayerUnit(5)->Name = u"李明轩"_s;
    enum { Refuses, TellsOfAnother, IsMute };
    // Three ways in which the record can't be had: a refusal, the record of patient 6, and no
    // answer at all. In each the form is given up, since its untouched fields can't be filled in.
    for (int way : {Refuses, TellsOfAnother, IsMute}) {
        const bool isMute = way == IsMute;
        clinic.onRequest = [&](const TcpRequest& request) {
            if (request.GetProtocol() != cmd_peopleinfo_req) return answer(request);
            Model_cmd_peopleinfo_suc told = patient;
            if (way == TellsOfAnother) told.peopleid = 6;
            const quint16 code = way == Refuses ? Error::NotYourPatient : 0;
            if (!isMute) clinic.reply(cmd_peopleinfo_suc, request.TcpIndex, told, code);
        };
        change(u"realname=李"_s)->Send();
        // Different in each pass, 71, 72 and 73, so the wait below can't be met by the distance of
        // an earlier pass.
        const quint32 distance = 71 + way;
        SendRequest<REQ_cmd_peoplechangejp_req>(5, distance);
        EXPECT_TRUE(runUntil([&] { return patient.pupillarydis == distance; }));
        // Silence takes four renewals of the link before the form is given up. The other two ways
        // are settled by the answer.
        for (int links = 2; isMute && links <= 5; ++links) {
            tick(11 * 60);
            ASSERT_TRUE(runUntil(
                [&] { return clinic.connections == links && NetSocketHelper::GetInstance().isLoggedIn(); }));
        }
        ASSERT_TRUE(runUntil([] { return dialog().contains(u"用户信息（李明轩）"_s); }));
        press();
        // The name is unchanged, so the form wasn't sent with guessed values, but the distance
        // behind it has arrived.
        EXPECT_EQ(record(), format(u"李明轩 男 {0} 1 0", distance));
    }
}

// By then the form is closed, and another operator may be logged in.
TEST_F(FormChanges, ARefusedOneIsToldWithThePatientsName) {
    FormRefusals::Instance().Init();
    clinic.onRequest = [&](const TcpRequest& request) {
        Model_cmd_peopleupdate_err refusal;
        refusal.ErrorCode = 1;
        if (request.GetProtocol() != cmd_peopleupdate_req) return answer(request);
        clinic.reply(cmd_peopleupdate_err, request.TcpIndex, refusal);
    };
    // The refusal is told in the same way whether the operator of the change logs in again or
    // another one does.
    for (quint32 next : {7, 8}) {
        TcpUserRequest::SetUserId(7);
        server.AddCacheReq(*change(u"telphone=13800001111"_s));
        logInAs(next);
        // The name is 李, from the refused form, and not 李明轩 as the server has it.
        EXPECT_TRUE(runUntil([] { return dialog() == u"失败 李/修改的电话号码已存在/确认"_s; }));
        press();
    }
}

// The server's answer about the patient is from before the end or the start.
TEST_F(FormChanges, AnEndOrAStartThatIsOnItsWayMeanwhileHolds) {
    logIn();
    finishUpload();
    std::optional<quint16> question;
    std::function<void()> meanwhile;
    clinic.onRequest = [&](const TcpRequest& request) {
        const int protocol = request.GetProtocol();
        // Holds back the first question for the record and sends the end or the start in the
        // meantime.
        if (protocol == cmd_peopleinfo_req && !question) {
            question = request.TcpIndex;
            return meanwhile();
        }
        if (protocol == cmd_peopleendtrain_req || protocol == cmd_peoplestarttrainpre_req) {
            // Answers the held question now, with the status from before the end or the start.
            // Only then does the record change, so the form works with an outdated status.
            clinic.reply(cmd_peopleinfo_suc, *question, patient);
            patient.trainstatus = protocol == cmd_peoplestarttrainpre_req;
            if (patient.trainstatus)
                clinic.reply(cmd_peoplestarttrainpre_over, request.TcpIndex, started());
            else
                clinic.reply(cmd_peopleendtrain_suc, request.TcpIndex, Model_cmd_peopleendtrain_suc());
        }
        answer(request);
    };

    WorkOperator over;
    over.set(5, 0, 1, 0, 0);
    workOperators().load({over});
    meanwhile = [] {
        auto end = NewRequest<REQ_cmd_peopleendtrain_req>(5, QString(), 0);
        // Signs the end as one that is going to the server, so it is sent instead of being kept as
        // a new result.
        end->SetSign(end->TcpIndex, NetConfig::SEND_TO_SERVER_SIGN);
        end->Send();
    };
    change(u"realname=李明"_s)->Send();
    // The old answer said 1 for the training status. The form must not write it back over the 0
    // that the end has set.
    EXPECT_EQ(record(), u"李明 男 60 0 0"_s);

    InnerNetBridge::Instance().Regist(cmd_peoplestarttrainpre_over,
                                      {static_cast<FormChanges*>(this), &FormChanges::onStarted});
    devices().AddBluetoothConnectedData(std::make_shared<ConnectedDeviceData>(u"A"_s, u"A"_s, QString()));
    devices().UpdateConnectedDeviceDataPid(u"A"_s, 5);
    // Makes the clinic hold the next question too, this time for a start that sets the status from
    // 0 to 1.
    question.reset();
    meanwhile = [&] { server.startRun(NewRequest<REQ_cmd_peoplestarttrainpre_req>(5, u"A"_s)); };
    change(u"realname=李"_s)->Send();
    EXPECT_EQ(record(), u"李 男 60 1 0"_s);
}

// Statements of the server

template <class Final, class Item>
Final statements(QString Item::*statement, std::initializer_list<const char*> texts) {
    Final model;
    for (const char* text : texts) model.itemList.emplaceBack().*statement = QString::fromLatin1(text);
    return model;
}
// The wrong statement names a table that doesn't exist, and carries a word by which the log can be
// searched for its values.
constexpr auto make = "CREATE TABLE t (a)", one = "INSERT INTO t VALUES (1)", two = "UPDATE t SET a = a + 1",
               wrong = "INSERT INTO missing VALUES ('secret')";

TEST_F(Online, StatementsRunInOrderAndAllOrNone) {
    auto start = [&](std::initializer_list<const char*> texts) {
        auto model = statements<Model_cmd_peoplestarttrainpre_over>(
            &Model_cmd_peoplestarttrainpre_sucItem::sql_statements, texts);
        std::optional<bool> result;
        static quint32 patients = 0;
        // Each call is for a patient of his own, so no start meets one that was made before.
        model.Pid = ++patients;
        server.StartTrainOver(&model, [&](bool good) { result = good; });
        EXPECT_TRUE(pumpUntil([&] { return result.has_value(); }));
        return result.value_or(false);
    };
    EXPECT_TRUE(start({}));
    EXPECT_TRUE(start({make, one, two}));
    EXPECT_FALSE(start({two, wrong, two}));
    // The good run inserted 1 and raised it to 2. The failed one would have left 3 if its first
    // statement had not been taken back.
    EXPECT_EQ(rows(u"SELECT a FROM t"_s).first()[u"a"].integer(), 2);
    EXPECT_FALSE(takeLog().join(u' ').contains(u"secret"_s));

    bool called = false;
    // Without a model the callback still runs, and reports success.
    server.StartTrainOver(nullptr, [&](bool good) { called = good; });
    EXPECT_TRUE(called);
}

TEST_F(Online, AnExaminationStartsOnlyOnWholeData) {
    auto model = statements<Model_cmd_peoplechecksql_over>(&Model_cmd_peoplechecksql_sucItem::sql_statements,
                                                           {make, wrong});
    server.StartCheckOver(&model);
    ASSERT_TRUE(pumpUntil([] { return dialog() == u"提示/数据异常/确认"_s; }));
    tick();
    QStringList log = takeLog();
    EXPECT_TRUE(log.filter(u"cmd req:10491"_s).isEmpty());
    // The model names no patient, so the start is entered under 0. It is owed although the
    // examination didn't begin, as the server has to be told.
    EXPECT_TRUE(owedEnds().hasStart(0));

    // Statements that don't mark the patient as being examined will do.
    model.itemList.clear();
    model.peopleid = 5;
    // Gives the patient a row, in which the mark can be seen: the list of statements is empty, and
    // checkstatuspro still becomes 1.
    rows(u"INSERT INTO kd_people (peopleid) VALUES (5)"_s);
    server.StartCheckOver(&model);
    EXPECT_TRUE(runUntil([] { return !takeLog().filter(u"cmd req:10491"_s).isEmpty(); }));
    EXPECT_EQ(rows(u"SELECT checkstatuspro FROM kd_people"_s).first().at(0).integer(), 1);
}

// Starts

struct Starts : Online {
    Starts() {
        devices().AddBluetoothConnectedData(
            std::make_shared<ConnectedDeviceData>(u"A"_s, u"Lamp"_s, u"host"_s));
        // The database comes from a later version.
        for (const char* table : {"work_operators", "owed_ends"})
            rows(format(u"ALTER TABLE {0} ADD COLUMN later", table));
        logInAs(7);
    }
    // Gives the start's index, once the server has heard of it.
    quint16 starts() {
        devices().UpdateConnectedDeviceDataPid(u"A"_s, 5);
        auto request = NewRequest<REQ_cmd_peoplestarttrainpre_req>(5, u"A"_s);
        server.startRun(request);
        EXPECT_EQ(next(cmd_peoplestarttrainpre_req), request->TcpIndex);
        return request->TcpIndex;
    }
    // Waits until the newest request has this protocol, and gives its index for the reply. It
    // returns at once if that is already so, so a repeat has to be awaited in another way.
    quint16 next(int protocol) {
        EXPECT_TRUE(runUntil([&] { return clinic.requests.last()->GetProtocol() == protocol; })) << protocol;
        return clinic.requests.last()->TcpIndex;
    }
    // Replies to the newest question about the patient that his day is running, which for a start
    // without an answer means that the server has taken it.
    void saysThatHeTrains() {
        Model_cmd_peopleinfo_suc patient;
        patient.peopleid = 5;
        patient.trainstatus = ServerDay::Training;
        clinic.reply(cmd_peopleinfo_suc, next(cmd_peopleinfo_req), patient);
    }
    static bool isOwed() { return !rows(u"SELECT 1 FROM owed_ends"_s).isEmpty(); }
};

TEST_F(Starts, OneThatWasRefusedLeavesTheDayOfAnotherTabletAlone) {
    quint16 index = starts();
    EXPECT_TRUE(isOwed());
    // The start has no answer yet, so the tablet can't know whether there is a day to end and asks
    // about the patient. The refusal then settles it: nothing is owed.
    server.EndTraining(5, u"A"_s, EndedBy::Operator);
    next(cmd_peopleinfo_req);
    clinic.reply(cmd_peoplestarttrainpre_err, index, Model_cmd_peoplestarttrainpre_err());
    ASSERT_TRUE(runUntil([] { return !isOwed(); }));

    // Nor is the next start taken for the one that was asked about.
    devices().UpdateConnectedDeviceDataPid(u"A"_s, 5);
    server.startRun(NewRequest<REQ_cmd_peoplestarttrainpre_req>(5, u"A"_s));
    EXPECT_FALSE(owedEnds().hasStart(5));
    // This answers the question about the first start. It mustn't count for the second one, which
    // then goes out undisturbed.
    saysThatHeTrains();
    next(cmd_peoplestarttrainpre_req);
    // Request 10111 would take the start back, and a row among the results would end the day.
    // Neither may happen to a day that another tablet is running.
    EXPECT_TRUE(clinic.heard.filter(u"10111 "_s).isEmpty());
    EXPECT_EQ(uploads(), 0);
}

TEST_F(Starts, OneThatIsCancelledLeavesThePatientAtHisDevice) {
    starts();
    server.cancelStart(5);
    // The server has the start, so the cancellation has to be made good by an update of the
    // patient. The start stops being owed when that is answered.
    saysThatHeTrains();
    clinic.reply(cmd_peopleupdate_suc, next(cmd_peopleupdate_req));
    EXPECT_TRUE(runUntil([] { return !isOwed(); }));

    // Without a link, a cancelled start doesn't go out at all.
    clinic.stop();
    clinic.cut();
    ASSERT_TRUE(runUntil([] { return !NetSocketHelper::GetInstance().isConnect(); }));
    server.startRun(NewRequest<REQ_cmd_peoplestarttrainpre_req>(5, u"A"_s));
    tick();
    server.cancelStart(5);
    clinic.open();
    finishUpload();
    tick(5);
    // Just the first start was heard. The one that was cancelled without a link didn't go out when
    // the link came back.
    EXPECT_EQ(clinic.heard.filter(u"10235 "_s).size(), 1);
    EXPECT_EQ(devices().BoundBluetoothDeviceMac(5), u"A"_s);
}

TEST_F(Starts, OneIsTakenBackInItsOperatorsNameAndStaysOwedWhenThatIsRefused) {
    starts();
    logInAs(8);
    saysThatHeTrains();
    quint16 index = next(cmd_peopleupdate_req);
    // Operator 8 is logged in, but the request carries operator 7, who made the start.
    EXPECT_EQ(dynamic_cast<TcpUserRequest&>(*clinic.requests.last()).OperatorId, 7u);
    clinic.reply(cmd_peopleupdate_suc, index, EmptyModel(), Error::LogIn);
    saysThatHeTrains();
    EXPECT_TRUE(isOwed());

    logInAs(7);
    // Waits for the third question, because next() would be content with the second one, which is
    // already there.
    ASSERT_TRUE(runUntil([&] { return clinic.heard.filter(u"10121 "_s).size() >= 3; }));
    saysThatHeTrains();
    clinic.reply(cmd_peopleupdate_suc, next(cmd_peopleupdate_req));
    EXPECT_TRUE(runUntil([] { return !isOwed(); }));
    // One that was refused under operator 8 and one that was accepted under operator 7.
    EXPECT_EQ(clinic.heard.filter(u"10111 "_s).size(), 2);
}

// Ends

struct Ends : Online, DeviceServer {
    DeviceDataManager& devices = DeviceDataManager::Instance();
    std::shared_ptr<ConnectedDeviceData> device =
        std::make_shared<ConnectedDeviceData>(u"A"_s, u"Lamp"_s, u"host"_s);
    QList<std::shared_ptr<Request>> told;  // what devices were told

    Ends() {
        addDeviceMessages();
        devices.AddBluetoothConnectedData(device);
        UserManager::AddPlayerDic(std::make_shared<PlayerUnit>(5));
        work(5);
        DeviceServer::current = this;
    }
    bool isThere = true;
    bool isConnected(const QString&) const override { return isThere; }
    void SendPrivateMessage(const QString&, const QByteArray& frame) override {
        // Takes off four bytes in front and two at the end before reading the request: of a frame
        // of 10 bytes, the 4 in the middle remain.
        told += readRequest(frame.sliced(4).chopped(2));
    }
    // The device runs a game for this patient.
    void work(quint32 pid) const {
        device->SetPid(pid);
        device->SetGameTypeAndId(2001, 0);
        player().SetMac(u"A"_s);
    }
    // Both sides have to be released, the device's patient and the patient's device.
    bool isFree() const { return !device->HadPlayerUnit() && player().Mac.isEmpty(); }
    static bool remembersGame(const QString& mac) {
        return Preferences::has(format(u"{0}|{1}|GameType", UserManager::UserId, mac));
    }
    static PlayerUnit& player() { return *UserManager::GetPlayerUnit(5); }
};

TEST_F(Ends, TwoPatientsMayEndTogether) {
    server.EndCheck(5);
    server.EndCheck(6);
    server.EndTraining(7, {}, 1);
    // Counts the finished uploads since the last call, as takeLog() empties the log. The wait
    // below adds them up until there are five: four for the two examinations and one for the
    // training.
    auto passes = [] { return takeLog().filter(u"SendCacheDelayUSendReq complete"_s).size(); };
    qsizetype done = 0;
    ASSERT_TRUE(runUntil([&] { return (done += passes()) == 5; }));  // two for each examination
    EXPECT_EQ(dialog(), QString());
    // The first end of patient 7 had no device and offered nothing. This one names a device, and
    // the report is offered.
    server.EndTraining(7, u"A"_s, 0);
    auto asked = [] {
        return !takeLog().filter(u"title:训练结束,content:训练已结束，是否查看训练报告"_s).isEmpty();
    };
    EXPECT_TRUE(runUntil(asked));
}

TEST_F(Ends, ADayCostsNothingMoreWhenItHasEndedOnAnotherTablet) {
    constexpr int unknown = -1;
    // In the first case 12 trainings at the start and 13 now, with no day running, mean that
    // another tablet has ended it: nothing is sent. With 12 still there, or with an unknown number
    // at the start, the end is sent. In the last case the day still runs and was begun by operator
    // 8, so the end is kept and not sent under 7.
    struct {
        quint32 begunBy;
        int trainingsAtStart;
        quint32 trainstatus, comtimees;
        int isSent, isKept;
    } cases[] = {{7, 12, 0, 13, 0, 0}, {7, 12, 1, 13, 0, 0},      {7, 12, 0, 12, 1, 0},
                 {8, 12, 0, 13, 0, 0}, {7, unknown, 0, 13, 1, 0}, {8, 12, 1, 13, 0, 1}};
    logInAs(7);
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        WorkOperator work;
        work.set(5, c.begunBy, 0, c.trainingsAtStart, 0);
        workOperators().load({work});
        clinic.heard.clear();
        takeLog();
        clinic.onRequest = [&](const TcpRequest& request) {
            Model_cmd_peopleinfo_suc patient;
            std::tie(patient.peopleid, patient.trainstatus, patient.comtimees) =
                std::tuple(5, c.trainstatus, c.comtimees);
            if (request.GetProtocol() == cmd_peopleinfo_req)
                clinic.reply(cmd_peopleinfo_suc, request.TcpIndex, patient);
            if (request.GetProtocol() == cmd_peopleendtrain_req)
                clinic.reply(cmd_peopleendtrain_suc, request.TcpIndex, Model_cmd_peopleendtrain_suc());
        };
        server.EndTraining(5, {}, EndedBy::LastItem);
        // Waits for the upload to be through before counting, since a case in which nothing is
        // sent has no request to wait for.
        ASSERT_TRUE(
            runUntil([] { return !takeLog().filter(u"SendCacheDelayUSendReq complete"_s).isEmpty(); }));
        ASSERT_TRUE(runUntil([&] { return uploads() == c.isKept; }));
        EXPECT_EQ(clinic.heard.filter(u"10241 "_s).size(), c.isSent);
    }
}

TEST_F(Ends, AnExaminationsEndFreesItsDeviceAndOffersTheReport) {
    struct Report : Owner {
        quint32 id = 0;
        bool isCovered = true;  // by the settings of another patient
        void onOpen(const EventArguments& command) {
            id = command.param.as<const CheckRecordInfoViewData>()->id;
        }
        void onClose(const EventArguments&) { isCovered = false; }
    } report;
    PanelEventsCenter::sNotifier.Regist(PanelEvents::PANEL_CHECK_RECORD_INFO_VIEW_OPEN,
                                        {&report, &Report::onOpen});
    PanelEventsCenter::sNotifier.Regist(PanelEvents::PANEL_GAMEITEM_CLOSE, {&report, &Report::onClose});
    // The live view belongs to device B, so the examination that ends at A isn't the one being
    // looked at.
    games().SetCurOpenTrainViewMac(u"B"_s);
    auto& parameters = SubGameDataManager::Instance();
    // Gives device A a parameter that the end has to clear along with the game that is remembered.
    parameters.SetCurTrainingUseBTParam(u"A"_s, std::make_shared<Model_cmd_resp_bt_sys_cur_param>());
    Model_cmd_peoplecheckmsgup_suc model;
    model.set(42, 5, 0, u"A"_s, 77);
    player().Name = u"李明轩"_s;
    server.PeopleCheckMsgUpSucEnd(model);
    EXPECT_TRUE(isFree());
    EXPECT_FALSE(remembersGame(u"A"_s));
    EXPECT_FALSE(parameters.GetCurTrainingUseBTParam(u"A"_s));
    EXPECT_EQ(dialog(), u"检查结束 李明轩/检查已结束，是否查看检查报告/是"_s);
    // The other patient's settings stay open while the report is merely offered, and close when
    // the offer is accepted.
    EXPECT_TRUE(report.isCovered);
    const Intent before;
    press();
    EXPECT_FALSE(before.holds()) << "a late answer mustn't close the report";
    EXPECT_EQ(report.id, 77u);
    EXPECT_FALSE(report.isCovered);
    ASSERT_TRUE(runUntil([&] { return !told.isEmpty(); }));
    // The device is told which examination has ended, by patient 5 and the same index 77 that
    // opens the report.
    auto& end = dynamic_cast<REQ_cmd_req_bt_check_end_to_b&>(*told.first());
    EXPECT_EQ(end.peopleid, 5u);
    EXPECT_EQ(end.CheckIndex, 77u);

    // Patient 6 isn't known here and no work of his is on record, so his result is an error.
    model.peopleid = 6;
    server.PeopleCheckMsgUpSucEnd(model);
    EXPECT_EQ(dialog(), u"错误/训练用户数据错误/确定"_s);
}

TEST_F(Ends, ADaysReportIsThatOfTheDayThatEndedWheneverItIsWanted) {
    struct Report : Owner {
        quint32 day = 0;
        void onOpen(const EventArguments& command) {
            day = command.param.as<const Model_cmd_peopletraindaylist_sucItem>()->createtime;
        }
    } report;
    PanelEventsCenter::sNotifier.Regist(PanelEvents::PANEL_USERTRIANRECORD_INFO_OPEN,
                                        {&report, &Report::onOpen});
    // Static, because the clock goes on reading it after the test has returned.
    static QDateTime now = QDateTime::currentDateTime();
    Clock::set([] { return now; });
    player().Name = u"李明轩"_s;
    offerTrainingReport(5);
    EXPECT_EQ(dialog(), u"训练结束 李明轩/训练已结束，是否查看训练报告/是"_s);
    const auto ended = now.toSecsSinceEpoch();
    // The offer is accepted a day later. The report must be that of the day on which it was made,
    // so the time has to be taken with the offer.
    now = now.addDays(1);
    press();
    EXPECT_EQ(report.day, ended);
}

TEST_F(Ends, AnOfferWaitsForTheOpenQuestionAndItsReportAndComesUntilItIsAnswered) {
    static const Screen report = {.logic = E_LogicName::UserTrianRecordInfoLogic,
                                  .panel = UI_PANEL_NAME::PANEL_USERTRIANRECORD_INFO_VIEW,
                                  .prefab = "UI/Prefabs/TipPanel"_L1,
                                  .level = PanelLevel::Fourth,
                                  .open = PanelEvents::PANEL_USERTRIANRECORD_INFO_OPEN,
                                  .close = PanelEvents::PANEL_USERTRIANRECORD_INFO_CLOSE};
    static const Screen live = {.logic = E_LogicName::TrainingPanelLogic,
                                .panel = UI_PANEL_NAME::PANEL_TRAINING_VIEW,
                                .prefab = "UI/Prefabs/TipPanel"_L1,
                                .open = PanelEvents::PANEL_TRAINING_OPEN,
                                .closesAlone = true};
    static const Screen* const screens[] = {&TipPanelScreen, &report, &live};
    openScreens(screens);
    auto end = [](quint32 patient) {
        // Names each patient after his number, so the title of a dialog shows whose offer it is.
        UserManager::AddPlayerDic(std::make_shared<PlayerUnit>(patient));
        UserManager::GetPlayerUnit(patient)->Name = QString::number(patient);
        offerTrainingReport(patient);
        tick(5);
    };
    auto offers = [](int patient) {
        return runUntil(
            [&] { return dialog() == format(u"训练结束 {0}/训练已结束，是否查看训练报告/是", patient); });
    };
    CommonTools::tell(u"?"_s);
    // Four offers gather behind the open question. It stays on top, and the offers come one at a
    // time and in order.
    for (quint32 patient : {1, 2, 3, 4}) end(patient);
    EXPECT_EQ(dialog(), u"提示/?/确认"_s);
    press();
    EXPECT_TRUE(offers(1));
    sendCommand(report.open);  // from the records
    sendCommand(live.open);    // of a patient who has called
    // Accepts the offer of patient 1. His report covers the live view, and for five seconds no
    // further offer may appear over it.
    press();
    EXPECT_TRUE(UIPanelManager::isCovered(live.panel));
    tick(5, 1);
    EXPECT_EQ(dialog(), QString());
    sendCommand(report.close);
    EXPECT_TRUE(UIPanelManager::IsOpen(live.panel));
    EXPECT_TRUE(offers(2));
    press();
    sendCommand(live.open);  // of a patient who has called: the report is still open below
    tick(5, 1);
    EXPECT_EQ(dialog(), QString());
    sendCommand(report.close);
    EXPECT_TRUE(offers(3));
    // Closing the dialog from elsewhere isn't an answer, so the same offer comes back.
    sendCommand(PanelEvents::PANEL_TIP_CLOSE);  // as another patient's live view does at his next step
    EXPECT_TRUE(offers(3));
    // Cancelling is an answer. The next offer comes after a pause, not in the same place at once.
    pressInDialog("group/CancelButton");
    tick(5);
    EXPECT_EQ(dialog(), QString()) << "a second press would dismiss the next offer unread";
    EXPECT_TRUE(offers(4));
    sendCommand(PanelEvents::PANEL_TIP_CLOSE);  // as a logout does
    // After the operator has left, the offer of patient 4, which was closed without an answer,
    // must not return.
    UserManager::hasLeft = true;
    tick(5);
    EXPECT_EQ(dialog(), QString());
}

// The tablet died before it had acknowledged the result, and doesn't know the patient any more.
TEST_F(Ends, ALastResultThatComesAgainAfterARestartIsNoError) {
    // The record of patient 6's work is what makes the difference: without one, the same unknown
    // patient gets an error dialog in the test of the report above.
    WorkOperator ended;
    ended.set(6, 42, 1, 0, 0);
    workOperators().load({ended});
    Model_cmd_peoplecheckmsgup_suc model;
    model.set(42, 6, 0, u"B"_s, 77);
    server.PeopleCheckMsgUpSucEnd(model);
    EXPECT_EQ(dialog(), QString());
}

TEST_F(Ends, TheOperatorEndsATraining) {
    using enum DEVICE_STATE;
    // The end waits for a result when the patient himself is playing or has paused at a device
    // that is connected. In the other cases no result can be expected, and it goes out at once.
    struct {
        quint32 pid;  // at the device
        DEVICE_STATE state;
        bool isThere;
        bool waitsForResult;
    } cases[] = {
        {5, GAME_PLAYING, true, true},  {5, GAME_PAUSE, true, true}, {5, GAME_PLAYING, false, false},
        {5, GAME_CHOISE, true, false},  {5, PARAMING, true, false},  {0, PARAMING, true, false},
        {6, GAME_PLAYING, true, false},
    };
    auto ends = [] { return takeLog().filter(u"cmd req:10241"_s).size(); };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        work(c.pid);
        device->SetState(c.state);
        isThere = c.isThere;
        player().SetTrainState(DayState::Running);
        told.clear();
        takeLog();
        server.EndTraining(5, player().Mac, 1);  // which the end itself clears
        tick(5);
        // Request 10241 is the end of the day. It is missing here just in the cases that wait for
        // a result.
        EXPECT_EQ(ends(), !c.waitsForResult);
        EXPECT_EQ(player().TrainState(), DayState::Idle);
        // When patient 6 has taken over the device, he stays there with his game, and the device
        // gets no order to stop.
        EXPECT_EQ(device->Pid, c.pid == 6 ? 6 : 0);
        EXPECT_EQ(remembersGame(u"A"_s), c.pid == 6);
        ASSERT_EQ(told.size(), c.pid == 5);
        for (const auto& order : told)
            EXPECT_EQ(dynamic_cast<REQ_cmd_req_bt_running_state&>(*order).State, RUNNING_STATE::OVER);
        if (!c.waitsForResult) continue;
        // Lets ten seconds pass in one step. After that the end goes out without the result, so a
        // silent device can't hold the day open.
        tick(1, 10);  // the result never comes
        tick(5);
        EXPECT_EQ(ends(), 1);
    }
}

}  // namespace
