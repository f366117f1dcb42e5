// Whole examinations and training days between the tablet's request server and the clinic's, without devices.

#include "clinic-server/clinicserver.h"
#include "clinic-server/firstdata.h"
#include "engine/onlineserver.h"
#include "localdb/offline.h"
#include "net/link.h"
#include "net/messages/account.h"
#include "net/messages/examinations.h"
#include "net/messages/plans.h"
#include "net/messages/trainings.h"

namespace {

// Runs both servers in one process, each with its own database. A test asks through the tablet's
// messages, takes the replies in their order from a queue, and then compares the two databases
// through direct connections.
struct Road : LinkTest {
    SQLiteAsyncHelper database{testFolder() + u"/clinic.db"_s};
    // Declared after the database it is given, so it is destroyed before it.
    ClinicServer server{database, {}};
    OnlineServer& online = OnlineServer::Instance();
    SqlConnection atClinic{testFolder() + u"/clinic.db"_s}, atTablet{SQLiteAsyncHelper::OFFLINE_DB_PATH()};
    SqlRow account;
    // Replies that no test has taken yet, oldest first. One that is left here is what the next
    // take() gets.
    QList<Resp> heard;
    int pushes = 0;

    void SetUp() override {
        database.Init({}, false, true);
        account = await(database.TransactionAsync(firstAccount));
        ASSERT_TRUE(server.listen(0));
        useServerAt(server.port());
        ClientServerProxy::online = []() -> AServer* { return &OnlineServer::Instance(); };
        bool ready = false;
        ClientServerProxy::Init([&] { ready = true; });
        ASSERT_TRUE(pumpUntil([&] { return ready; }));
        // Listens to every type that is not a request, errors included, so an unexpected answer
        // fails the next take() instead of passing unnoticed.
        for (const MessageType* type : messageTypes())
            if (type->kind != MessageKind::Request)
                InnerNetBridge::Instance().Regist(type->protocol, {this, &Road::hear});
        NetSocketHelper::GetInstance().Connect(u"127.0.0.1"_s, server.port(), {this, &Road::logInToClinic},
                                               {});
        // Takes the login's reply out of the queue, so that the first ask() of a test gets its
        // own.
        take<Model_cmd_login_scuess>();
        TcpUserRequest::SetUserId(1);
    }
    void TearDown() override { online.UnInit(); }

    void logInToClinic() {
        SendRequest<REQ_cmd_login_req>(account[u"account"].text(), account[u"password"].text(), u"{}"_s);
    }
    void hear(const Resp& message) {
        // Pushes are applied to the tablet's database at once and only counted, so they never
        // stand in the queue before a reply.
        if (auto* push = message.as<Model_cmd_sqlupdate_over>()) {
            ++pushes;
            online.UpdateLocalSql(push);
        } else if (message.type->kind != MessageKind::Page &&
                   !message.is(cmd_peopletraininfo_over)) {  // the tablet's own question before a change
            heard += message;
        }
    }
    // The tablet's time stands still, so nothing waits too long on a slow machine.
    static bool until(const std::function<bool()>& condition) {
        // The comma makes the tick come first and returns the condition as it is after it.
        return pumpUntil([&] { return tick(1, 0), condition(); });
    }
    template <class Model>
    Model take() {
        // When nothing comes, or something of another type, the expectation fails and a default
        // Model is returned. An ASSERT can't be used in a function that returns a value, so the
        // test goes on.
        bool came = until([&] { return !heard.isEmpty(); });
        Resp message = came ? heard.takeFirst() : Resp();
        EXPECT_TRUE(message.as<Model>()) << Model::staticType()->name();
        return message.as<Model>() ? *message.as<Model>() : Model();
    }
    template <class Model, class Request>
    Model ask(const QString& fields) {
        // The fields are given as "name=value" text. The reply is simply the next message in the
        // queue, so earlier replies must have been taken before.
        auto request = std::make_shared<Request>();
        request->takeIndex();
        fillIn(*request, fields);
        request->Send();
        return take<Model>();
    }
    // An ASSERT that fails here leaves only this helper; the calling test continues.
    void startTraining() {
        auto day =
            ask<Model_cmd_peoplestarttrainpre_over, REQ_cmd_peoplestarttrainpre_req>(u"peopleid=2 mac=A"_s);
        EXPECT_EQ(format(u"{0} {1} {2}", day.Pid, day.Mac, day.exam_stere), u"2 A 999"_s);
        EXPECT_EQ(day.totalnum, day.itemList.size());
        // The statements sent for the plan must not carry the password of the clinic's account.
        for (const auto& item : day.itemList)
            EXPECT_FALSE(item.sql_statements.contains(account[u"password"].text()));
        bool isReady = false;
        // A plan that did not arrive whole leaves isReady false, so the wait below fails. The day
        // is passed by address and stays alive until that wait is over.
        online.StartTrainOver(&day, [&](bool isWhole) { isReady = isWhole; });
        ASSERT_TRUE(until([&] { return isReady; }));
    }
    void upload() {
        // Starts sending what the tablet has kept back; an empty cache table is the sign that it
        // has all gone.
        online.SendCacheDelayUSendReq(0);
        ASSERT_TRUE(
            until([&] { return !atTablet.querySingle(u"SELECT 1 FROM cached_delayUSend_request"_s); }));
    }
    // Puts a selection into one line: blanks between values, "; " between rows, as in "21 0; 32
    // 28". Selections that can give several rows need an ORDER BY to have a fixed text.
    static std::string rows(SqlConnection& side, const QString& selection) {
        QStringList rows;
        for (const SqlRow& row : side.query(u"SELECT "_s + selection)) {
            QStringList values;
            for (qsizetype i = 0; i < row.size(); ++i) values += row.at(i).text();
            rows += values.join(u' ');
        }
        return rows.join(u"; "_s).toStdString();
    }
    // The comparison is done in here, so callers without an expected value may ignore the result.
    std::string onBothSides(const QString& selection) {
        // Comes behind what was pushed.
        await(SQLiteAsyncHelper::Instance().ExecuteScalarAsync<int>(u"SELECT 1"_s));
        EXPECT_EQ(rows(atTablet, selection), rows(atClinic, selection));
        return rows(atTablet, selection);
    }
};

TEST_F(Road, AnExaminationRunsOnTheTabletAndReachesTheServer) {
    // A quote, a statement, a line break, a null character and a Chinese letter: the name is
    // damaged if it is pasted into SQL unescaped or cut at the null on its way.
    const QString name = u"O'Neil'); DELETE FROM kd_people; --\n"_s + QChar::Null + u'丽';
    atClinic.execute(u"UPDATE kd_people SET realname = ? WHERE peopleid = 1"_s, name);
    // Another server's examination had the number that comes next.
    int number = atClinic.scalar<int>(u"SELECT max(id) + 1 FROM kdvex_peoplecheckhis"_s);
    // The tablet already uses the coming number for patient 2, and holds an old examination of
    // patient 1.
    atTablet.execute(u"INSERT INTO kdvex_peoplecheckhis (id, peopleid) VALUES (?, 2), (999, 1)"_s, number);
    atTablet.execute(u"INSERT INTO kdvex_peoplecheckbcc (checkindex, result) VALUES (?, 'old')"_s, number);

    const QString start = u"Peopleid=1 Arg=1,2,3 IsLoad=1"_s;
    auto examination = ask<Model_cmd_peoplechecksql_over, REQ_cmd_peoplechecksql_req>(start);
    EXPECT_EQ(examination.checkIndex, number);
    // While the examination runs, neither a second one nor a training may start for the patient.
    EXPECT_EQ((ask<Model_cmd_peoplechecksql_err, REQ_cmd_peoplechecksql_req>(start)).err, u"2"_s);
    EXPECT_EQ((ask<Model_cmd_peoplestarttrainpre_err, REQ_cmd_peoplestarttrainpre_req>(u"peopleid=1"_s)).err,
              u"正在检查中，请稍后。"_s);
    online.StartCheckOver(&examination);
    // Each round takes the arguments of one check, sends its result and asks for the next. The
    // last result says that nothing follows, so nothing more is asked after 2003.
    for (quint32 type = 2001; type <= 2003; ++type) {
        auto step = take<Model_cmd_peoplenextcheckarg_suc>();
        EXPECT_EQ(step.checktype, type);
        EXPECT_EQ(step.arg.contains(uR"("LeftPicsize":4)"_s), type == 2002);
        auto taken = ask<Model_cmd_peoplecheckmsgup_suc, REQ_cmd_peoplecheckmsgup_req>(
            format(u"peopleid=1 checktype={0} checkindex={1} leftpostime=0.5 leftnegtime=1.0", type, number));
        EXPECT_EQ(taken.next, type < 2003);
        if (taken.next) SendRequest<REQ_cmd_peoplenextcheckarg_req>(1, number);
    }
    // The clinic still has the patient as being examined, because the tablet's changes travel only
    // with the upload.
    EXPECT_EQ(rows(atClinic, u"checkstatuspro FROM kd_people WHERE peopleid = 1"_s), "1");
    upload();

    EXPECT_EQ(atTablet.scalar<QString>(u"SELECT realname FROM kd_people"_s), name);
    EXPECT_EQ(onBothSides(u"checkstatuspro FROM kd_people WHERE peopleid = 1"_s), "0");
    EXPECT_EQ(onBothSides(u"temparg, realsortarg FROM kdvex_peoplecheckhis WHERE peopleid = 1"_s),
              "1,2,3 1,2,3");
    // A row left over from the tablet's earlier examination would make this "old; 0.5" or the
    // like.
    EXPECT_EQ(onBothSides(format(u"result FROM kdvex_peoplecheckbcc WHERE checkindex = {0}", number)), "0.5");
    onBothSides(u"* FROM kdvex_peoplecheckvision WHERE peopleid = 1"_s);
    onBothSides(u"* FROM kdvex_peoplecheckarg WHERE peopleid = 1"_s);
    onBothSides(
        u"traintype, sort, sumtime, picsize FROM kdvex_peopletrain WHERE peopleid = 1 ORDER BY sort"_s);
}

TEST_F(Road, ATrainingDayRunsOnTheTabletAndReachesTheServer) {
    // The tablet has other rows under the server's numbers, and an old plan.
    atTablet.execute(
        uR"(WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 200)
                         INSERT INTO kdvex_peopletrain (peopleid, traintype, sort) SELECT i, 11, 1 FROM n)"_s);
    startTraining();
    // The rows went to patients 1 to 200, one each. Only the row of patient 2 may give way to the
    // new plan, which leaves 199.
    EXPECT_EQ(rows(atTablet, u"count(*) FROM kdvex_peopletrain WHERE peopleid <> 2"_s), "199");
    for (const char* result : {"traintype=1002", "traintype=1003 fusiontype=1 fusionconverge=28"})
        ask<Model_cmd_peopletrainup_suc, REQ_cmd_peopletrainup_req>(u"peopleid=2 mac=A traintime=600 "_s +
                                                                    result);
    auto items =
        ask<Model_cmd_peopletraininginfo_over, REQ_cmd_peopletraininginfo_req>(u"peopleid=2"_s).itemList;
    ASSERT_EQ(items.size(), 2);
    // Two results of 600 each; the same 1200 has to reach the clinic's daily list after the
    // upload.
    EXPECT_EQ(items[0].playtime + items[1].playtime, 1200u);
    ask<Model_cmd_peopleendtrain_suc, REQ_cmd_peopleendtrain_req>(u"peopleid=2 mac=A"_s);
    upload();

    EXPECT_EQ(
        onBothSides(u"traintype, fusionconverge FROM kdvex_peopletrain WHERE peopleid = 2 ORDER BY sort"_s),
        "21 0; 32 28");
    EXPECT_EQ(onBothSides(u"trainnum, comtimees FROM kd_peoplerelation WHERE peopleid = 2"_s), "26 4");
    EXPECT_EQ(onBothSides(u"sum(playtime) FROM kdvex_peopledaytrainlist WHERE peopleid = 2"_s), "1200");
    EXPECT_EQ(onBothSides(u"trainstatuspro FROM kd_people WHERE peopleid = 2"_s), "0");
    onBothSides(u"* FROM kdvex_peopletrainlist WHERE peopleid = 2"_s);
}

TEST_F(Road, ChangesOnTheServerArePushedAndLeaveTheTabletsNewerValues) {
    startTraining();
    // These values are written on the tablet alone and not uploaded. The pushes that follow must
    // leave them as they are.
    atTablet.execute(u"UPDATE kd_people SET exam_stere = 40"_s);
    atTablet.execute(u"UPDATE kdvex_peopletrain SET fusionconverge = 33 WHERE traintype = 32"_s);

    ask<EmptyModel, REQ_cmd_peopleupdate_req>(u"peopleid=2 realname=周 telphone=1 trainstatus=1"_s);
    // The push was counted before ask() returned, so the tablet's database is already being
    // brought up to date when the reply is heard.
    EXPECT_EQ(pushes, 1);  // before the reply
    ask<Model_cmd_peoplechangejp_suc, REQ_cmd_peoplechangejp_req>(u"PeopleId=2 Pupillarydis=70"_s);
    ask<Model_cmd_peoplelockscheme_suc, REQ_cmd_peoplelockscheme_req>(u"peopleid=2 is_lockscheme=1"_s);
    ask<Model_cmd_peoplechangecontrol_suc, REQ_cmd_peoplechangecontrol_req>(u"voiceTipSpeed=3"_s);
    ask<Model_cmd_peoplecheckargup_suc, REQ_cmd_peoplecheckarg_up>(u"Peopleid=2 checktype=8 arg=2"_s);
    for (int code : {22, 41, 121})
        ask<Model_cmd_peopletrainchange_suc, REQ_cmd_peopletrainchange_req>(
            format(u"peopleid=2 traintype={0}", code));
    ask<Model_cmd_peopletraindel_suc, REQ_cmd_peopletraindel_req>(u"peopleid=2 traintype=41 sort=53"_s);

    EXPECT_EQ(onBothSides(u"realname, pupillarydispro, is_lockscheme FROM kd_people WHERE peopleid = 2"_s),
              "周 70 1");
    EXPECT_EQ(onBothSides(u"voicespeed FROM kd_users_msg WHERE userid = 1"_s), "3");
    EXPECT_EQ(onBothSides(u"arg FROM kdvex_peoplecheckarg WHERE peopleid = 2 AND checktype = 8"_s), "2");
    // The plan began with 21 and 32. Code 22 stands in place of 21, 41 was added as 53 and deleted
    // again, and 121 keeps 54: the numbers are not closed up after a deletion.
    EXPECT_EQ(onBothSides(u"traintype, sort FROM kdvex_peopletrain WHERE peopleid = 2 ORDER BY sort"_s),
              "22 41; 32 52; 121 54");
    // Reads the tablet only, where the newer values are. The tables are joined without a patient,
    // so a second patient or a second row of type 32 would show as more text.
    EXPECT_EQ(
        rows(atTablet,
             u"exam_stere, t.fusionconverge FROM kd_people, kdvex_peopletrain t WHERE traintype = 32"_s),
        "40 33");
}

TEST_F(Road, TheServerKeepsAManualRecord) {
    // Separators and signs have to be stored as they were sent, even where a field is nothing but
    // separators. The bcc that was not sent is stored as 0.
    ask<EmptyModel, REQ_cmd_manualentry_req>(u"peopleid=2 nrapra=1 nrapraarg=+2.00;-1.75; worth4arg=;;"_s);
    EXPECT_EQ(rows(atClinic, u"bcc, nrapra, nrapraarg, worth4arg FROM kd_manualentry WHERE peopleid = 2"_s),
              "0 1 +2.00;-1.75; ;;");
}

}  // namespace
