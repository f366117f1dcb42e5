/*
 * Tests the server that the tablet itself plays when it is deployed offline: requests are answered
 * from a local SQLite database and no clinic is connected. The fixture switches the deployment to
 * offline, starts the server and logs the operator in; the tests then send requests the usual way
 * and compare the database, the log or a dialog. Several of them damage or change the database
 * through a second connection and log in again, because a login also makes up for data that is
 * lacking.
 */
#include "engine/offlineserver.h"

#include "core/deployment.h"
#include "device/bindings.h"
#include "examrules/examinationhandlers.h"
#include "localdb/sql/setup.h"
#include "net/link.h"
#include "net/messages/catalogue.h"
#include "net/messages/checktemplates.h"
#include "net/messages/examinations.h"
#include "net/messages/trainings.h"
#include "patients/gametypes.h"
#include "patients/usermanager.h"

namespace {

struct WithoutServer : LinkTest {
    // The comma sets the deployment to offline before the instance is fetched. Members are
    // initialized in the order of declaration, so the path of the database below is asked for with
    // that setting as well.
    OfflineServer& server = (Deployment::set("offline", true), OfflineServer::Instance());
    SqlConnection database{SQLiteAsyncHelper::OFFLINE_DB_PATH()};
    int logins = 0;

    // The first request comes before the database is there.
    WithoutServer() {
        operatorLink.Init = [this](const Model_cmd_login_scuess& model) {
            UserManager::Init(model);
            ++logins;
        };
        ClientServerProxy::online = []() -> AServer* { return &OfflineServer::Instance(); };
        ClientServerProxy::Init({});
        enters();
    }
    ~WithoutServer() override { server.UnInit(); }

    // Waits until the login count has risen, and then for a trivial statement. That one is queued
    // behind the statements the login has given to the database, so they are done when it returns.
    void enters() {
        SendRequest<REQ_cmd_login_req>(Deployment::text("operatorAccount"),
                                       Deployment::text("operatorPassword"), u"{}"_s);
        EXPECT_TRUE(runUntil([&, before = logins] { return logins > before; }));
        await(SQLiteAsyncHelper::Instance().ExecuteAsync(u"SELECT 1"_s));
    }
    // One entry for each template, as name, number of lines and selected types:
    // "调节模板:13:1,2,3,4,5,6" has 13 lines, six of them selected. group_concat leaves out the NULL
    // of those not selected. Without templates the text is empty.
    QString templates() {
        return database.scalar<QString>(
            uR"(
            SELECT group_concat(line, ' ') FROM (
                SELECT templatename || ':' || count(*) || ':' || group_concat(iif(is_selected, checktype, NULL)) AS line
                FROM kdvex_usertemplate t JOIN kdvex_usertemplatelist ON checkid = t.id
                GROUP BY t.id ORDER BY templatesort DESC))"_s);
    }
};

// The comparison works both ways: it also fails when the one protocol that is excepted gets a
// handler.
TEST_F(WithoutServer, EveryRequestHasAHandler) {
    addHandlers(examinationHandlers());
    for (const MessageType* type : messageTypes()) {
        if (type->kind != MessageKind::Request || !dynamic_cast<TcpRequest*>(type->record()->make().get()))
            continue;
        // No screen sends the results of the older form of an examination.
        EXPECT_EQ(hasHandler(type->protocol), type->protocol != cmd_peoplecheck_up) << type->protocol;
    }
}

TEST_F(WithoutServer, TheOperatorIsMadeOnceAndGetsAllTemplatesOrNone) {
    const QString all =
        u"调节模板:13:1,2,3,4,5,6 三级视功能模板:13:7,10,11 视功能全套:13:1,2,3,4,5,6,7,8,9,10,11,12,13"_s;
    // A second start and login find everything in place and mustn't add the operator or the
    // templates again.
    ClientServerProxy::Init({});
    enters();
    EXPECT_EQ(templates(), all);
    EXPECT_EQ(database.scalar<int>(u"SELECT count(*) FROM kd_users"_s), 1);

    // The trigger stops the third template after two have gone in. The login must take those two
    // back, because a later login fills in the templates when it finds none.
    database.executeAll(
        uR"(DELETE FROM kdvex_usertemplate; DELETE FROM kdvex_usertemplatelist;
        CREATE TRIGGER third BEFORE INSERT ON kdvex_usertemplate WHEN new.templatename = '视功能全套'
        BEGIN SELECT raise(ABORT, 'no'); END)"_s);
    enters();
    EXPECT_EQ(templates(), QString());
    database.execute(u"DROP TRIGGER third"_s);
    enters();
    EXPECT_EQ(templates(), all);
}

TEST_F(WithoutServer, ARequestThatNobodyAnswersIsLoggedAndDropped) {
    takeLog();
    SendRequest<REQ_cmd_peoplecheck_up>();
    SendRequest<REQ_cmd_peopleinfo_req>(5);
    enters();
    // Lets thirty seconds pass. Request 10121 must still be in the log just once, so it isn't
    // repeated like one to a real server.
    tick(30, 1);
    enters();
    const QStringList log = takeLog();
    for (const QString& line :
         {u"no register protocol : "_s, u"Not answered: request 10121"_s, u"cmd req:10121"_s})
        EXPECT_EQ(log.filter(line).size(), 1) << line.toStdString();
    EXPECT_TRUE(log.filter(u"ReConnectAndLogin"_s).isEmpty());
    EXPECT_EQ(clinic.connections, 0);
}

TEST_F(WithoutServer, AResultOfWorkThatBeganElsewhereIsLeftToNoPatient) {
    addHandlers(examinationHandlers());
    // Sends a training result and a vision result for patient 1 and gives the number of rows in
    // both tables together. It is 0 while no day or examination has been begun here, and 2 once
    // both exist.
    auto stored = [&] {
        auto item = NewRequest<REQ_cmd_peopletrainup_req>();
        item->peopleid = 1;
        item->Send();
        SendRequest<REQ_cmd_peoplecheckmsgup_req>(1, GAME_TYPE_ENUM::NEAR_VISION_CHECK, 1, u"A"_s);
        enters();
        return database.scalar<int>(
            u"SELECT (SELECT count(*) FROM kdvex_peopletrainlist) + count(*) FROM kdvex_peoplecheckvision"_s);
    };
    EXPECT_EQ(stored(), 0);
    database.executeAll(
        uR"(INSERT INTO kdvex_peopletrainold (peopleid) VALUES (1);
                            INSERT INTO kdvex_peoplecheckhis (id, peopleid, sortarg) VALUES (1, 1, '1'))"_s);
    EXPECT_EQ(stored(), 2);
}

TEST_F(WithoutServer, ALoginMakesUpForASetUpThatFailed) {
    // In SQLite an index and a table can't share a name, so this index keeps the set-up from
    // creating the table again.
    database.executeAll(u"DROP TABLE owed_ends; CREATE INDEX owed_ends ON kd_users (account)"_s);
    ClientServerProxy::Init({});
    ASSERT_TRUE(pumpUntil([] { return dialog().contains(u"平板无法保存数据"_s); }));
    database.execute(u"DROP INDEX owed_ends"_s);
    enters();
    EXPECT_NO_THROW(database.query(u"SELECT * FROM owed_ends"_s));
}

TEST_F(WithoutServer, TheClinicHasTheNameOfTheSettings) {
    EXPECT_EQ(UserManager::HospitalName, u"本地门诊"_s);
    Deployment::set("clinicName", u"视光中心"_s);  // later, too
    ClientServerProxy::Init({});
    enters();
    EXPECT_EQ(UserManager::HospitalName, u"视光中心"_s);
}

TEST_F(WithoutServer, ItsDatabaseAndBindingsStandApart) {
    EXPECT_TRUE(SQLiteAsyncHelper::DB_FOLDER_PATH().endsWith(u"/Offline/"_s) && isMarkedAsOffline(database));
    // The first pass stores 5 while offline. The second must find nothing at the same mac when
    // online, and stores 6. Back offline, 5 is still there.
    for (bool isOffline : {true, false}) {
        Deployment::set("offline", isOffline);
        EXPECT_EQ(CacheUtil::GetPidByMac(u"A"_s) + CacheUtil::othersPatientAt(u"A"_s), 0u);
        CacheUtil::SaveMacAndPid(u"A"_s, isOffline ? 5 : 6);
    }
    Deployment::set("offline", true);
    EXPECT_EQ(CacheUtil::GetPidByMac(u"A"_s), 5u);
}

TEST_F(WithoutServer, FindsTheFirstAccount) {
    // The second pass runs after the accounts are deleted and expects both parts empty. The slash
    // keeps the text from being empty, so the wait can still tell that the callback has run.
    for (const QString& expected : {u"wang.yi/shiguang"_s, u"/"_s}) {
        QString found;
        server.SearchAccount(
            [&](const QString& account, const QString& password) { found = account + u'/' + password; });
        ASSERT_TRUE(pumpUntil([&] { return !found.isEmpty(); }));
        EXPECT_EQ(found, expected);
        database.execute(u"DELETE FROM kd_users"_s);
    }
}

}  // namespace
