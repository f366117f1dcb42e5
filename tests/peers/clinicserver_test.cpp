#include "clinic-server/clinicserver.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QProcess>

#include "clinic-server/firstdata.h"
#include "clinic-server/serverhandlers.h"
#include "core/deployment.h"
#include "examrules/examinationhandlers.h"
#include "examrules/results.h"
#include "localdb/handlers/handlers.h"
#include "net/messages/account.h"
#include "net/messages/examinations.h"
#include "net/messages/patients.h"
#include "net/messages/plans.h"
#include "net/messages/trainings.h"
#include "net/netconfig.h"
#include "net/protomanager.h"
#include "net/requestkinds.h"
#include "platform/clock.h"
#include "support/support.h"

namespace {

using testing::ElementsAre;

// A tablet's end of the link.
struct Tablet {
    QTcpSocket socket;
    DataHolder received;
    quint32 userid = 0;
    QStringList pushed;  // statements

    explicit Tablet(const ClinicServer& server) {
        socket.connectToHost(QHostAddress::LocalHost, server.port());
        EXPECT_TRUE(pumpUntil([this] { return isConnected(); }));
    }
    bool isConnected() const { return socket.state() == QTcpSocket::ConnectedState; }

    template <class Request, class... Values>
    quint16 send(const Values&... values) {
        auto request = NewRequest<Request>(values...);
        if constexpr (std::is_base_of_v<TcpUserRequest, Request>) request->OperatorId = userid;
        DataStream body;
        request->Serialize(body);
        socket.write(frameOf(body.ToByteArray()));
        return request->TcpIndex;
    }
    // The next message that isn't a part of a list.
    Resp next() {
        for (;;) {
            bool whole = pumpUntil([this] {
                QByteArray bytes = socket.readAll();
                received.PushData(bytes.constData(), bytes.size());
                return received.IsFinished();
            });
            if (!whole) return {};
            QByteArray body = received.mRecvData;
            received.RemoveFromHead();
            auto message = ProtoManager::Instance().TryDeserialize(body);
            if (!message || message->type->kind == MessageKind::Page) continue;
            auto* push = message->as<Model_cmd_sqlupdate_over>();
            if (!push) return *message;
            for (const auto& item : push->itemList) pushed += item.sql_statement;
        }
    }
    template <class Model>
    Model take() {
        Resp message = next();
        EXPECT_TRUE(message.as<Model>());
        EXPECT_EQ(message.Code, 0);
        return message.as<Model>() ? *message.as<Model>() : Model();
    }
    template <class Model, class Request, class... Values>
    Model ask(const Values&... values) {
        send<Request>(values...);
        return take<Model>();
    }
    void logIn(const QString& account, const QString& password) {
        userid = ask<Model_cmd_login_scuess, REQ_cmd_login_req>(account, password, u"{}"_s).userid;
    }
};

struct Clinic : testing::Test, Owner {
    SQLiteAsyncHelper database{testFolder() + u"/clinic.db"_s};
    QString account, password;

    void SetUp() override {
        database.Init({}, false, true);
        SqlRow first = await(database.TransactionAsync(firstAccount));
        account = first[u"account"].text();
        password = first[u"password"].text();
        ASSERT_FALSE(account.isEmpty());
    }
    std::unique_ptr<ClinicServer> serve(const Trouble& trouble = {}) {
        auto server = std::make_unique<ClinicServer>(database, trouble);
        EXPECT_TRUE(server->listen(0));
        return server;
    }
};

TEST_F(Clinic, HasPatientsWithPlansFromTheStart) {
    auto server = serve();
    Tablet tablet(*server);
    tablet.logIn(account, password);
    auto list = tablet.ask<Model_cmd_peoplelist_over, REQ_cmd_peoplelist_req>(u""_s, 8, 5);
    EXPECT_EQ(list.totalnum, 37u);
    ASSERT_EQ(list.itemList.size(), 2);
    for (Int32 patient = 1; patient <= 37; ++patient) {
        auto plan = tablet.ask<Model_cmd_peopletraininfo_over, REQ_cmd_peopletraininfo_req>(patient);
        EXPECT_GT(plan.totalnum, 0u) << patient;
    }
    SetUp();  // a second start
    EXPECT_EQ(
        (tablet.ask<Model_cmd_peoplelist_over, REQ_cmd_peoplelist_req>(u"13800132045"_s, 1, 5)).totalnum, 1u);
}

TEST_F(Clinic, TwoOperatorsAtOnceGetTheirOwnAnswers) {
    auto server = serve();
    Tablet one(*server), two(*server);
    one.ask<EmptyModel, REQ_cmd_register_req>(u"li.na"_s, u"李娜"_s, u"pw"_s, u"13600130002"_s);
    one.logIn(account, password);
    two.logIn(u"li.na"_s, u"pw"_s);
    ASSERT_NE(one.userid, two.userid);

    Tablet* tablets[] = {&one, &two};
    for (int round = 0; round < 20; ++round) {
        for (Tablet* tablet : tablets) {
            tablet->send<REQ_cmd_peopleinfo_req>(3);
            tablet->send<REQ_cmd_userprintarg_req>();
            tablet->send<REQ_cmd_peoplechangejp_req>(3, 60);
        }
    }
    for (int round = 0; round < 20; ++round) {
        for (Tablet* tablet : tablets) {
            EXPECT_EQ(tablet->take<Model_cmd_peopleinfo_suc>().userid, tablet->userid);
            EXPECT_EQ(tablet->take<Model_cmd_userprintarg_suc>().userid, tablet->userid);
            EXPECT_EQ(tablet->take<Model_cmd_peoplechangejp_suc>().userid, tablet->userid);
        }
    }
}

TEST_F(Clinic, AChangeIsPushedToTheLoggedInTabletsOfItsClinic) {
    auto server = serve();
    Tablet sender(*server), colleague(*server), stranger(*server), nobody(*server);
    nobody.ask<EmptyModel, REQ_cmd_register_req>(u"li.na"_s, u"李娜"_s, u"pw"_s, u"13600130002"_s);
    nobody.ask<EmptyModel, REQ_cmd_register_req>(u"he.yu"_s, u"何宇"_s, u"pw"_s, u"13600130003"_s);
    await(database.ExecuteAsync(u"UPDATE kd_users_msg SET ho_id = 2 WHERE realname = '何宇'"_s));
    sender.logIn(account, password);
    colleague.logIn(u"li.na"_s, u"pw"_s);
    stranger.logIn(u"he.yu"_s, u"pw"_s);

    sender.ask<Model_cmd_peoplechangejp_suc, REQ_cmd_peoplechangejp_req>(3, 70);
    for (Tablet* other : {&colleague, &stranger, &nobody})
        other->ask<Model_cmd_newtelphonecode_suc, REQ_cmd_newtelphonecode_req>(u"1"_s);
    EXPECT_EQ(sender.pushed.size(), 1);
    EXPECT_EQ(colleague.pushed, sender.pushed);
    EXPECT_THAT(stranger.pushed + nobody.pushed, ElementsAre());
}

TEST_F(Clinic, AnOlderFolderGetsItsHistoryAndKeepsWhatPeopleDid) {
    SqlConnection file(testFolder() + u"/clinic.db"_s);
    auto examinations = [&](int patient) {
        return file.scalar<int>(u"SELECT count(*) FROM kdvex_peoplecheckhis WHERE peopleid = ?"_s, patient);
    };
    for (const SubCheck& check : subChecks())
        EXPECT_TRUE(check.columns.isEmpty() || storedResult(file, check, 1)) << check.number;
    EXPECT_EQ(file.scalar<QString>(u"SELECT group_concat(nullif(trainstatuspro, 0)) FROM kd_people"_s),
              u"1,2"_s);

    file.execute(u"DELETE FROM kdvex_peoplecheckhis WHERE id > 1"_s);
    file.transaction(firstAccount);
    EXPECT_EQ(examinations(8), 0);
    file.execute(u"PRAGMA user_version = 0"_s);
    file.transaction(firstAccount);
    EXPECT_EQ(examinations(8), 3);
    EXPECT_EQ(examinations(4), 1);
    EXPECT_EQ(file.scalar<int>(u"SELECT count(*) FROM kdvex_usertemplate"_s), 3);
}

TEST_F(Clinic, ASecondLoginPushesTheFirstLinkOff) {
    auto server = serve();
    Tablet first(*server), second(*server);
    first.logIn(account, password);
    quint16 index = first.send<REQ_cmd_userprintarg_req>();
    first.take<Model_cmd_userprintarg_suc>();
    second.logIn(account, password);
    Resp message = first.next();
    EXPECT_EQ(message.GetProtocol(), cmd_logoned_squeeze);
    EXPECT_EQ(message.Index, index);  // the tablet goes on counting from there
    EXPECT_TRUE(pumpUntil([&] { return !first.isConnected(); }));
    second.logIn(account, password);  // once more on the same link
    second.ask<Model_cmd_userprintarg_suc, REQ_cmd_userprintarg_req>();
}

TEST_F(Clinic, AForgottenPasswordIsReplacedForWhoHasThePhoneNumber) {
    auto server = serve();
    Tablet tablet(*server);
    auto code = tablet.ask<Model_cmd_telphonecode_suc, REQ_cmd_telphonecode_req>(u"13999999999"_s);
    EXPECT_EQ(code.userid, 0u);
    EXPECT_EQ(code.code, Deployment::text("verificationCode"));
    tablet.send<REQ_cmd_changepwd_req>(u"new"_s);
    EXPECT_EQ(tablet.next().Code, 0x0095);
    tablet.logIn(account, password);

    tablet.userid = 0;
    tablet.userid = tablet.ask<Model_cmd_telphonecode_suc, REQ_cmd_telphonecode_req>(u"13600130001"_s).userid;
    tablet.ask<EmptyModel, REQ_cmd_changepwd_req>(u"new"_s);
    tablet.logIn(account, u"new"_s);
}

TEST_F(Clinic, TheSameChangeIsMadeOnceAndAnsweredAgain) {
    static QDateTime now = Clock::now();
    Clock::set([] { return now; });
    auto server = serve();
    Tablet tablet(*server);
    tablet.logIn(account, password);
    auto topUp = [&](quint16 index, quint32 sessions) {
        NetConfig::TCPIndex = index - 1;
        return tablet.ask<Model_cmd_peoplerecharge_suc, REQ_cmd_peoplerecharge_req>(1, sessions).traiNnum;
    };
    quint32 before = topUp(100, 1);
    EXPECT_EQ(topUp(101, 10), before + 10);
    EXPECT_EQ(topUp(101, 10), before + 10);
    EXPECT_EQ(topUp(101, 20), before + 30);
    EXPECT_EQ(topUp(102, 10), before + 40);
    now = now.addDays(29);
    EXPECT_EQ(topUp(101, 10), before + 10);
    now = now.addDays(2);
    EXPECT_EQ(topUp(101, 10), before + 50);
}

// Else the link would forget a change, or bring one operator's question to the next.
TEST_F(Clinic, TheLinkKnowsWhichRequestsOnlyAsk) {
    auto server = serve();
    for (auto handlers : {accountHandlers(), patientHandlers(), planHandlers(), trainingHandlers(),
                          templateHandlers(), examinationHandlers(), serverHandlers()})
        for (const OfflineHandler& handler : handlers) {
            // A login is never kept, and the defaults that this question writes can wait for the next one.
            if (handler.request == cmd_login_req || handler.request == cmd_peoplecheckarg_req) continue;
            EXPECT_NE(changesNothing(handler.request), changesData(handler.request)) << handler.request;
        }
}

TEST_F(Clinic, AnswersOnlyOnALinkWithALogin) {
    auto server = serve();
    Tablet tablet(*server);
    tablet.userid = 1;
    auto isRefused = [&](int request) {
        Resp reply = tablet.next();
        return reply.Code == Error::LogIn && reply.type->answers == request && !reply.model;
    };
    auto topUps = [&] {
        return await(database.ExecuteScalarAsync<int>(u"SELECT count(*) FROM kd_peoplerechargelist"_s));
    };
    const int before = topUps();
    tablet.send<REQ_cmd_peoplelist_req>(u""_s, 1, 5);
    EXPECT_TRUE(isRefused(cmd_peoplelist_req));

    // Right behind a login, and in the name of somebody else
    tablet.userid = 99;
    tablet.send<REQ_cmd_login_req>(account, password, u"{}"_s);
    tablet.send<REQ_cmd_peopleinfo_req>(1);
    tablet.take<Model_cmd_login_scuess>();
    tablet.take<Model_cmd_peopleinfo_suc>();

    tablet.userid = 1;
    tablet.send<REQ_cmd_login_req>(account, u"wrong"_s, u"{}"_s);
    tablet.send<REQ_cmd_peoplerecharge_req>(1, 10);
    tablet.take<Model_cmd_login_fialed>();
    EXPECT_TRUE(isRefused(cmd_peoplerecharge_req));
    EXPECT_EQ(topUps(), before);
}

TEST_F(Clinic, GoesOnAfterWhatItCannotAnswer) {
    auto server = serve();
    Tablet tablet(*server);
    tablet.logIn(account, password);
    takeLog();
    tablet.send<REQ_cmd_peoplecheck_up>();
    for (const char* body : {"", "27", "2711", "2711000000090001", "4e22000000090001"})  // a login, a reply
        tablet.socket.write(frameOf(QByteArray::fromHex(body)));
    tablet.logIn(account, password);
    QStringList warnings = takeLog().filter(u"[Warning]"_s);
    EXPECT_EQ(warnings.size(), 6);
    EXPECT_EQ(warnings.value(0), u"[Warning]Not answered: request 10342"_s);

    Tablet broken(*server);
    broken.socket.write("GET / HTTP/1.1\r\n\r\n");
    EXPECT_TRUE(pumpUntil([&] { return !broken.isConnected(); }));
    tablet.ask<Model_cmd_userprintarg_suc, REQ_cmd_userprintarg_req>();
}

TEST_F(Clinic, MakesTroubleWhenAsked) {
    auto server = serve({.lose = 3, .delay = 40});
    {
        Tablet tablet(*server);
        QElapsedTimer time;
        time.start();
        tablet.logIn(account, password);
        EXPECT_GE(time.elapsed(), 40);
        tablet.ask<Model_cmd_userprintarg_suc, REQ_cmd_userprintarg_req>();
        tablet.send<REQ_cmd_userprintarg_req>();
        EXPECT_TRUE(pumpUntil([&] { return !tablet.isConnected(); }));
    }
    Tablet again(*server);
    again.logIn(account, password);

    auto refusing = serve({.refuses = true});
    QTcpSocket refused;
    refused.connectToHost(QHostAddress::LocalHost, refusing->port());
    EXPECT_TRUE(pumpUntil([&] { return refused.state() == QTcpSocket::UnconnectedState; }));
}

TEST(ClinicServerProgram, EndsWithOneLineWhenItCannotServe) {
    QTcpServer other;
    ASSERT_TRUE(other.listen(QHostAddress::LocalHost));
    QString port = QString::number(other.serverPort()), data = testFolder();
    const QStringList cases[] = {
        {u"--port"_s, port, u"--data"_s, data},
        {u"--port"_s, u"9000"_s, u"--data"_s, data, u"--loose"_s, u"3"_s},
        {u"--port"_s, u"x"_s, u"--data"_s, data},
        {u"--port"_s, u"9000"_s},
    };
    for (const QStringList& arguments : cases) {
        QProcess program;
        program.start(QCoreApplication::applicationDirPath() + u"/clinic-server"_s, arguments);
        ASSERT_TRUE(program.waitForFinished());
        EXPECT_EQ(program.exitCode(), 2) << arguments.join(u' ').toStdString();
        EXPECT_EQ(program.readAllStandardError().count('\n'), 1);
    }
}

}  // namespace
