#include "net/link.h"

#include "clinic-server/clinicserver.h"
#include "clinic-server/firstdata.h"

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
    VersionCtr::OutVersionConfig.Config.Port = server.port();
    InnerNetBridge::Instance().Regist(cmd_peopleinfo_suc, {this, &Lost::onPatient});

    NetSocketHelper::GetInstance().Connect(u"127.0.0.1"_s, server.port(), {this, &Lost::logInToClinic}, {});
    ASSERT_TRUE(runUntil([&] { return login.password == password; }));
    TcpUserRequest::SetUserId(1);
    SendRequest<REQ_cmd_peopleinfo_req>(1);
    ASSERT_TRUE(runUntil([&] { return !names.isEmpty(); }));
    tick(600);
    EXPECT_EQ(names.size(), 1);
    EXPECT_FALSE(names.first().isEmpty());
}

}  // namespace
