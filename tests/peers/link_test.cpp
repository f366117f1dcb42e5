/*
 * Checks that a request sent once takes effect once and is answered once, even when the connection
 * or the whole server goes away in between. The tests send each request a single time and then
 * only pump events, so sending it again is left to the code under test. The first fixture runs the
 * server inside the test, and the second builds on it with a server process that is killed and
 * started again over the same database file.
 */
#include "net/link.h"

#include <QCoreApplication>
#include <QProcess>
#include <QRandomGenerator>

#include "clinic-server/clinicserver.h"
#include "clinic-server/firstdata.h"
#include "core/deployment.h"

namespace {

// The tablet's link with the clinic server that answers from a database.
struct Lost : LinkTest {
    SQLiteAsyncHelper database{testFolder() + u"/clinic.db"_s};
    QString account, password;
    QStringList names;

    void logInToClinic() { SendRequest<REQ_cmd_login_req>(account, password, u"{}"_s); }
    void onPatient(const Resp& reply) { names += reply.as<Model_cmd_peopleinfo_suc>()->realname; }
};

TEST_F(Lost, ARequestThatBreaksTheLinkIsAnsweredOnceAfterTheNextLogin) {
    database.Init({}, false, true);
    SqlRow first = await(database.TransactionAsync(firstAccount));
    account = first[u"account"].text();
    password = first[u"password"].text();
    ClinicServer server(database, {.lose = 2});
    ASSERT_TRUE(server.listen(0));
    useServerAt(server.port());
    InnerNetBridge::Instance().Regist(cmd_peopleinfo_suc, {this, &Lost::onPatient});

    NetSocketHelper::GetInstance().Connect(u"127.0.0.1"_s, server.port(), {this, &Lost::logInToClinic}, {});
    ASSERT_TRUE(runUntil([&] { return login.password == password; }));
    TcpUserRequest::SetUserId(1);
    SendRequest<REQ_cmd_peopleinfo_req>(1);
    ASSERT_TRUE(runUntil([&] { return !names.isEmpty(); }));
    // Gives a second answer time to arrive; without it the count of one would prove nothing.
    tick(600);
    EXPECT_EQ(names.size(), 1);
    EXPECT_FALSE(names.first().isEmpty());
}

// The server as a program of its own, which dies with changes made and their answers unsent.
struct Killed : Lost {
    QProcess server;
    int done = 0, refused = 0;

    // Runs before the QProcess member is destroyed, so the server has ended by then, also when an
    // assertion left the test early.
    ~Killed() override { kill(); }
    void startServer() {
        server.start(QCoreApplication::applicationDirPath() + u"/clinic-server"_s,
                     {u"--port"_s, QString::number(VersionCtr::OutVersionConfig.Config.Port), u"--data"_s,
                      testFolder(), u"--delay"_s, u"20"_s});
        // Waits without a time limit for the server's first output. If the process ends first, the
        // wait fails and its error output is shown.
        ASSERT_TRUE(server.waitForReadyRead(-1)) << server.readAllStandardError().toStdString();
    }
    void kill() {
        server.kill();
        // The old process must be gone before another opens the same port and database.
        server.waitForFinished();
    }
    void onAnswer(const Resp& reply) { ++(reply.GetProtocol() == cmd_newpeople_err ? refused : done); }
};

TEST_F(Killed, EachTopUpAndEachNewPatientIsThereOnce) {
    constexpr int kills = 45, pairs = 3;
    // Below the ports that the system gives to clients, and those of the journeys.
    auto isFree = [](int port) { return QTcpServer().listen(QHostAddress::LocalHost, port); };
    int port;
    // Two neighbouring ports have to be free. Each probe closes its socket on return, which leaves
    // the port to the server.
    do port = QRandomGenerator::global()->bounded(2000, 8000);
    while (!isFree(port) || !isFree(port + 1));
    useServerAt(port);
    for (int protocol : {cmd_peoplerecharge_suc, cmd_newpeople_suc, cmd_newpeople_err})
        InnerNetBridge::Instance().Regist(protocol, {this, &Killed::onAnswer});
    startServer();
    login = {Deployment::text("operatorAccount"), Deployment::text("operatorPassword")};
    TcpUserRequest::SetUserId(1);
    // Reads the database directly, so changes can be counted while the server is down.
    SqlConnection file(testFolder() + u"/clinic.db"_s);
    auto made = [&] {
        return file.scalar<int>(
            uR"(SELECT (SELECT count(*) FROM kd_people WHERE sex = 'new') +
                                           (SELECT count(*) FROM kd_peoplerechargelist WHERE paynum = 777))"_s);
    };
    // The application's time runs fast only while the link is down: no request waits too long on a slow
    // machine.
    auto until = [](const std::function<bool()>& condition) {
        return pumpUntil([&] {
            tick(1, NetSocketHelper::GetInstance().isConnect() ? 0 : 0.1);
            takeLog();
            return condition();
        });
    };

    int asked = 0, lostAnswers = 0;
    for (int round = 0; round < kills; ++round) {
        // The number of changes at which the server dies moves through the six requests of a
        // round. In round 0 it is 0 + 1 + 0 = 1; in round 7, with 42 asked before, it is 42 + 1 +
        // 1 = 44.
        const int fatal = asked + 1 + round % (2 * pairs);
        for (int pair = 0; pair < pairs; ++pair, asked += 2) {
            SendRequest<REQ_cmd_peoplerecharge_req>(1, 777);
            auto patient = std::make_shared<REQ_cmd_newpeople_req>();
            patient->takeIndex();
            patient->realname = patient->telphone = QString::number(asked);
            patient->sex = u"new"_s;
            patient->Send();
        }
        ASSERT_TRUE(until([&] { return made() >= fatal; })) << round;
        kill();
        // Every earlier request was answered before this round began, so the difference is what
        // this round stored without its answer being counted.
        lostAnswers += made() - done;
        startServer();
        ASSERT_TRUE(until([&] { return done + refused >= asked; })) << round;
    }
    // Shows that some kills really fell between a change and its answer; otherwise the counts
    // below would pass without testing that.
    EXPECT_GT(lostAnswers, 0);
    EXPECT_EQ(refused, 0);
    EXPECT_EQ(done, asked);
    // A smaller number would mean a lost change, a larger one a change made twice.
    EXPECT_EQ(made(), asked);
}

}  // namespace
