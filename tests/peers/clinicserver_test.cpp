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
#include "platform/folders.h"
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
        return write(*NewRequest<Request>(values...));
    }
    quint16 write(TcpRequest& request) {
        if (auto* named = dynamic_cast<TcpUserRequest*>(&request)) named->OperatorId = userid;
        DataStream body;
        request.Serialize(body);
        socket.write(frameOf(body.ToByteArray()));
        return request.TcpIndex;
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
    template <class Request, class... Values>
    quint16 codeFor(const Values&... values) {
        send<Request>(values...);
        return next().Code;
    }
    void logIn(const QString& account, const QString& password) {
        userid = ask<Model_cmd_login_scuess, REQ_cmd_login_req>(account, password, u"{}"_s).userid;
    }
};

struct Clinic : testing::Test, Owner {
    SQLiteAsyncHelper database{testFolder() + u"/clinic.db"_s};
    QString account, password;
    bool takesRegistrations = true;

    void SetUp() override {
        database.Init({}, false, true);
        SqlRow first = await(database.TransactionAsync(firstAccount));
        account = first[u"account"].text();
        password = first[u"password"].text();
        ASSERT_FALSE(account.isEmpty());
    }
    std::unique_ptr<ClinicServer> serve(const Trouble& trouble = {}) {
        auto server = std::make_unique<ClinicServer>(database, trouble, takesRegistrations);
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

    // Right behind a login
    tablet.send<REQ_cmd_login_req>(account, password, u"{}"_s);
    tablet.send<REQ_cmd_peopleinfo_req>(1);
    tablet.take<Model_cmd_login_scuess>();
    tablet.take<Model_cmd_peopleinfo_suc>();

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

// The first operator, a colleague of his, and one of another clinic, each on a link of his own.
struct Access : Clinic {
    enum : quint32 { Wang = 1, Colleague = 12, Foreigner };
    std::unique_ptr<ClinicServer> server;
    std::optional<Tablet> wang, colleague, foreigner, nobody;
    std::optional<SqlConnection> file;

    void SetUp() override {
        Clinic::SetUp();
        file.emplace(testFolder() + u"/clinic.db"_s);
        file->executeAll(
            uR"(
            INSERT INTO kd_users (userid, account, password) VALUES (12, 'li.na', 'pw'), (13, 'he.yu', 'pw');
            INSERT INTO kd_users_msg (userid, telphone, ho_id, userstat)
            VALUES (12, '13600130002', 1, 0), (13, '13600130003', 2, 0))"_s);
        takesRegistrations = false;
        server = serve();
        wang.emplace(*server).logIn(account, password);
        colleague.emplace(*server).logIn(u"li.na"_s, u"pw"_s);
        foreigner.emplace(*server).logIn(u"he.yu"_s, u"pw"_s);
        nobody.emplace(*server);
    }

    // Each request that the server answers after a login, about the first patient if it names one.
    static QList<std::shared_ptr<TcpRequest>> everyRequest() {
        SqlRow values;
        for (const QString& name : {u"peopleid"_s, u"pid"_s}) values.set(name, 1);
        QList<std::shared_ptr<TcpRequest>> requests;
        for (auto handlers : {accountHandlers(), patientHandlers(), planHandlers(), trainingHandlers(),
                              templateHandlers(), examinationHandlers(), serverHandlers()})
            for (const OfflineHandler& handler : handlers) {
                if (!needsLogin(handler.request)) continue;
                auto made = messageType(handler.request)->record()->make();
                values.fill(*made);
                requests.emplaceBack(static_cast<TcpRequest*>(made.release()))->takeIndex();
            }
        return requests;
    }
    static void expectRefusal(Tablet& tablet, TcpRequest& request, quint16 code) {
        SCOPED_TRACE(request.GetProtocol());
        tablet.write(request);
        Resp reply = tablet.next();
        ASSERT_TRUE(reply.type);
        EXPECT_EQ(reply.type->answers, request.GetProtocol());
        EXPECT_EQ(reply.Index, request.TcpIndex);
        EXPECT_EQ(reply.Code, code);
    }
    int version() { return file->scalar<int>(u"PRAGMA data_version"_s); }  // rises with each change
};

TEST_F(Access, NothingIsDoneInTheNameOfAnotherClinicsOperator) {
    const int before = version();
    for (quint32 named : {quint32(Wang), 0u, 99u}) {
        foreigner->userid = named;
        for (const auto& request : everyRequest()) expectRefusal(*foreigner, *request, Error::LogIn);
    }
    EXPECT_EQ(version(), before);
}

TEST_F(Access, AColleagueBringsChangesButNeitherReadsNorTouchesTheAccount) {
    colleague->userid = Wang;
    const int before = version();
    for (const auto& request : everyRequest()) {
        int protocol = request->GetProtocol();
        if (!isLastingChange(protocol) || (protocol >= 10041 && protocol <= 10081))
            expectRefusal(*colleague, *request, Error::LogIn);
    }
    EXPECT_EQ(version(), before);

    colleague->ask<Model_cmd_peoplerecharge_suc, REQ_cmd_peoplerecharge_req>(1, 777);
    EXPECT_EQ(file->scalar<quint32>(u"SELECT userid FROM kd_peoplerechargelist WHERE paynum = 777"_s), Wang);
    EXPECT_EQ(colleague->codeFor<REQ_cmd_peopleendtrain_req>(1, u"mac"_s, 0), 0);
}

TEST_F(Access, ARefusedChangeIsMadeWhenItsOperatorBringsIt) {
    auto topUp = NewRequest<REQ_cmd_peoplerecharge_req>(1, 2);
    foreigner->userid = Wang;
    expectRefusal(*foreigner, *topUp, Error::LogIn);
    wang->write(*topUp);
    EXPECT_EQ(wang->take<Model_cmd_peoplerecharge_suc>().traiNnum, 20u);
    expectRefusal(*foreigner, *topUp, Error::LogIn);  // not even the kept answer
}

TEST_F(Access, APatientIsOnlyThoseClinicsThatHaveOrHadHim) {
    foreigner->codeFor<REQ_cmd_peoplesome_req>(u"15900137712"_s, u"周雨桐"_s);  // another patient
    const int before = version();
    int refused = 0;
    for (const auto& request : everyRequest()) {
        SqlRow values = SqlRow::of(*request);
        if (!values.find(u"peopleid") && !values.find(u"pid")) continue;
        expectRefusal(*foreigner, *request, Error::NotYourPatient);
        ++refused;
    }
    EXPECT_GT(refused, 30);
    EXPECT_EQ(version(), before);

    wang->ask<EmptyModel, REQ_cmd_peopledel_req>(1);
    EXPECT_EQ(wang->codeFor<REQ_cmd_peopleinfo_req>(1), Error::NotYourPatient);
    EXPECT_EQ(wang->codeFor<REQ_cmd_peopletraininfo_req>(1), 0);
    EXPECT_EQ(wang->codeFor<REQ_cmd_peoplerecharge_req>(1, 5), Error::NotYourPatient);
}

TEST_F(Access, APatientIsBoundByWhoHasFoundHim) {
    const QString code = Deployment::text("verificationCode");
    wang->ask<Model_cmd_peoplesome_suc, REQ_cmd_peoplesome_req>(u"13800132045"_s, u"李明轩"_s);
    EXPECT_EQ(foreigner->codeFor<REQ_cmd_peoplesomebind_req>(1, code, 8888), Error::NotYourPatient);
    foreigner->ask<Model_cmd_peoplesome_suc, REQ_cmd_peoplesome_req>(u"13800132045"_s, u"李明轩"_s);
    EXPECT_EQ(foreigner->codeFor<REQ_cmd_peopleinfo_req>(1), Error::NotYourPatient);

    auto restarted = serve();
    Tablet again(*restarted);
    again.logIn(u"he.yu"_s, u"pw"_s);
    EXPECT_EQ(again.codeFor<REQ_cmd_peoplesomebind_req>(1, code, 8888), 0);
    EXPECT_EQ(again.codeFor<REQ_cmd_peopleinfo_req>(1), 0);
}

TEST_F(Access, AnOwnPatientDoesNotLeadToAnothersExamination) {
    auto examination = file->scalar<quint32>(u"SELECT id FROM kdvex_peoplecheckhis WHERE peopleid = 4"_s);
    auto report = NewRequest<REQ_cmd_peoplechecktypelist_req>();
    report->peopleid = 1;
    report->list.emplaceBack().set(examination, 1);
    wang->write(*report);
    EXPECT_EQ(wang->take<Model_cmd_peoplecheckid_over>().itemList.value(0).leftpostime, QString());

    const int before = version();
    auto next = file->scalar<quint32>(u"SELECT max(id) + 1 FROM kdvex_peoplecheckhis"_s);
    for (quint32 number : {examination, next})
        EXPECT_EQ(wang->codeFor<REQ_cmd_peoplecheckmsgup_req>(1, 2001, number), Error::NotYourPatient);
    EXPECT_EQ(version(), before);

    report->peopleid = 4;
    wang->write(*report);
    EXPECT_NE(wang->take<Model_cmd_peoplecheckid_over>().itemList.value(0).leftpostime, QString());
}

TEST_F(Access, AForgottenPasswordIsReplacedOnceWithinTenMinutesOfItsCode) {
    static QDateTime now = Clock::now();
    Clock::set([] { return now; });
    auto asksCode = [&](const QString& phone) {
        return nobody->ask<Model_cmd_telphonecode_suc, REQ_cmd_telphonecode_req>(phone).userid;
    };
    auto sets = [](Tablet& tablet, quint32 userid, const QString& password) {
        tablet.userid = userid;
        return tablet.codeFor<REQ_cmd_changepwd_req>(password);
    };
    EXPECT_EQ(sets(*nobody, Wang, u"stolen"_s), Error::CodeExpired);
    EXPECT_EQ(asksCode(u"13999999999"_s), 0u);
    EXPECT_EQ(sets(*nobody, 0, u"stolen"_s), Error::CodeExpired);

    EXPECT_EQ(asksCode(u"13600130001"_s), Wang);
    EXPECT_EQ(sets(*nobody, Colleague, u"stolen"_s), Error::CodeExpired);
    EXPECT_EQ(sets(*wang, Wang, u"stolen"_s), Error::CodeExpired);  // another link
    now = now.addSecs(601);
    EXPECT_EQ(sets(*nobody, Wang, u"stolen"_s), Error::CodeExpired);

    asksCode(u"13600130001"_s);
    now = now.addSecs(599);
    for (const QString& unfit : {u""_s, u"12345"_s, u"0123456789abcdef"_s, u"two words"_s, u"123456\n"_s})
        EXPECT_EQ(sets(*nobody, Wang, unfit), Error::UnfitPassword);
    EXPECT_EQ(sets(*nobody, Wang, u"{new,1}"_s), 0);
    EXPECT_EQ(sets(*nobody, Wang, u"stolen"_s), Error::CodeExpired);
    nobody->logIn(account, u"{new,1}"_s);
}

TEST_F(Access, NobodyRegistersUnlessTheServerTakesIt) {
    const int before = version();
    nobody->send<REQ_cmd_register_req>(u"stranger"_s, u"某"_s, u"secret"_s, u"13600130009"_s);
    Resp reply = nobody->next();
    EXPECT_EQ(reply.GetProtocol(), cmd_register_err);
    EXPECT_EQ(reply.Code, Error::NoRegistration);
    EXPECT_EQ(version(), before);
}

TEST_F(Access, NobodyTakesWhatAnotherOperatorLogsInWith) {
    for (const QString& taken : {u"13600130003"_s, u"he.yu"_s}) {
        EXPECT_EQ(wang->codeFor<REQ_cmd_updateusertel_req>(taken), Error::PhoneTaken);
        nobody->logIn(taken, u"pw"_s);
    }
    EXPECT_EQ(wang->codeFor<REQ_cmd_updateusertel_req>(u"13600130001"_s), 0);  // his own
}

TEST_F(Clinic, TellsOnlyThePackagedPasswordAndCode) {
    auto firstLine = [](const QStringList& options) {
        QByteArray line;
        for (int port = 8000; line.isEmpty() && port < 8100; port += 2) {  // until two are free
            QProcess program;
            program.start(
                QCoreApplication::applicationDirPath() + u"/clinic-server"_s,
                QStringList{u"--port"_s, QString::number(port), u"--data"_s, testFolder()} + options);
            program.waitForReadyRead(-1);
            line = program.readLine();
            program.kill();
            program.waitForFinished(-1);
        }
        return line.mid(line.indexOf("Log in")).toStdString();
    };
    EXPECT_EQ(
        firstLine({}),
        "Log in as wang.yi with the password shiguang. The verification code is 270519, the phone number "
        "13600130001.\n");

    await(database.ExecuteAsync(u"UPDATE kd_users SET password = 'secret'"_s));
    QString settings = testFolder() + u"/settings.json"_s;
    writeWhole(settings, R"({"verificationCode": "123456", "operatorPassword": "secret"})");
    EXPECT_EQ(firstLine({u"--settings"_s, settings}), "Log in as wang.yi.\n");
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
