/*
 * Follows a message from its bytes to the handlers. `receive` encodes a reply and gives it to
 * ProtoManager, which decodes it, gathers the pages of a list until the final message, and hands
 * the result to InnerNetBridge. There the hooks of `netLink` see it before the registered handlers
 * do. The tests fix which pages belong together, who hears a message when handlers change, throw
 * or take only the record, and what the log may show. ProtoManager and the bridge are single
 * instances, so pages left open in one test could turn up in the next.
 */
#include <gmock/gmock.h>

#include <QStringList>

#include "net/innernetbridge.h"
#include "net/messages/account.h"
#include "net/messages/patients.h"
#include "net/netconfig.h"
#include "net/netlink.h"
#include "net/protomanager.h"
#include "support/screens.h"
#include "support/support.h"

using testing::ElementsAre;
using testing::Not;

namespace {

struct DispatchListener : Owner {
    QList<int> heard;
    // Runs inside the handler, so a test can look at the message or change the registrations while
    // it is being delivered. Empty by default, so it can be called unchecked.
    std::function<void(const Resp&)> also = [](auto&) {};
    void hear(const Resp& message) {
        // Noted before `also` runs, so a call that throws is counted too.
        heard += message.GetProtocol();
        also(message);
    }
    RespHandler handler() { return {this, &DispatchListener::hear}; }
};

void receive(int protocol, const Record& model = Model_cmd_peoplelist_over(), quint16 index = 0,
             quint16 code = 0) {
    ProtoManager::Instance().TryDeserialize(writeReply(protocol, index, code, model) + "\r\n");
}

ListPage<Model_cmd_peoplelist_sucItem> page(std::initializer_list<Int32> patients) {
    ListPage<Model_cmd_peoplelist_sucItem> page;
    for (Int32 patient : patients) page.itemList.emplaceBack().peopleid = patient;
    return page;
}

QList<Int32> patientsIn(const Resp& message) {
    QList<Int32> patients;
    // Needs a message with the list's record; `as` gives null for any other.
    for (auto& item : message.as<Model_cmd_peoplelist_over>()->itemList) patients += item.peopleid;
    return patients;
}

struct Dispatch : testing::Test {
    InnerNetBridge& bridge = InnerNetBridge::Instance();
    DispatchListener listener;
};

TEST_F(Dispatch, TheFinalMessageHasTheItemsOfAllPages) {
    QList<QList<Int32>> lists;
    listener.also = [&](const Resp& message) { lists += patientsIn(message); };
    bridge.Regist(cmd_peoplelist_over, listener.handler());

    receive(cmd_peoplelist_over);
    receive(cmd_peoplelist_suc, page({1, 2}));
    receive(cmd_peoplelist_suc, page({}));
    // Ends a different list and must not use up the pages 1 and 2 gathered so far.
    receive(cmd_peoplerechargelist_over);  // of another list
    receive(cmd_peoplelist_suc, page({3}));
    receive(cmd_peoplelist_over);
    // The final message before took the pages with it, so this one comes out empty.
    receive(cmd_peoplelist_over);
    receive(cmd_peoplelist_suc, page({4}));
    // Page 4 is forgotten, so the last final message has no items either.
    ProtoManager::Instance().dropServerPages();
    receive(cmd_peoplelist_over);
    EXPECT_THAT(lists, ElementsAre(ElementsAre(), ElementsAre(1, 2, 3), ElementsAre(), ElementsAre()));
}

TEST_F(Dispatch, TheTabletsPagesAndTheServersAreKeptApart) {
    QList<QList<Int32>> lists;
    listener.also = [&](const Resp& message) { lists += patientsIn(message); };
    bridge.Regist(cmd_peoplelist_over, listener.handler());

    receive(cmd_peoplelist_suc, page({1}));
    auto& decoder = ProtoManager::Instance();
    // Same protocol and index as the server's page 1; the code AnsweredHere alone keeps the two
    // apart. The tablet's list ends first and holds 2, then the server's holds 1.
    decoder.TryDeserialize(writeReply(cmd_peoplelist_suc, 0, Error::AnsweredHere, page({2})));
    decoder.TryDeserialize(
        writeReply(cmd_peoplelist_over, 0, Error::AnsweredHere, Model_cmd_peoplelist_over()));
    receive(cmd_peoplelist_over);
    EXPECT_THAT(lists, ElementsAre(ElementsAre(2), ElementsAre(1)));
}

// One answer may break off, and two may interleave. What the server pushes has no index to go by.
TEST_F(Dispatch, PagesBelongToTheAnswerWithTheirIndex) {
    QList<QList<Int32>> lists;
    listener.also = [&](const Resp& message) { lists += patientsIn(message); };
    bridge.Regist(cmd_peoplelist_over, listener.handler());
    receive(cmd_peoplelist_suc, page({1}), 5);
    receive(cmd_peoplelist_suc, page({2}), 6);
    // The answers end in the opposite order to their beginning, so neither "latest" nor "oldest"
    // would find the right page.
    receive(cmd_peoplelist_over, Model_cmd_peoplelist_over(), 6);
    receive(cmd_peoplelist_over, Model_cmd_peoplelist_over(), 5);
    EXPECT_THAT(lists, ElementsAre(ElementsAre(2), ElementsAre(1)));

    qsizetype pushed = 0;
    listener.also = [&](const Resp& message) {
        pushed = message.as<Model_cmd_sqlupdate_over>()->itemList.size();
    };
    bridge.Regist(cmd_sqlupdate_over, listener.handler());
    ListPage<Model_cmd_sqlupdate_sucItem> statement;
    statement.itemList.resize(1);
    // Page and end have different indexes, 7 and 8, and still belong together, because this list
    // is pushed and answers no request.
    receive(cmd_sqlupdate_suc, statement, 7);
    receive(cmd_sqlupdate_over, Model_cmd_sqlupdate_over(), 8);
    EXPECT_EQ(pushed, 1);
}

TEST_F(Dispatch, AnItemCutShortIsLeftOut) {
    QByteArray body = writeReply(cmd_peoplelist_suc, 0, 0, page({1, 2, 3}));
    // Takes five bytes off the third item and puts the line end behind the rest. The two whole
    // items before it are kept.
    ProtoManager::Instance().TryDeserialize(body.chopped(5) + "\r\n");
    listener.also = [](const Resp& message) { EXPECT_THAT(patientsIn(message), ElementsAre(1, 2)); };
    bridge.Regist(cmd_peoplelist_over, listener.handler());
    receive(cmd_peoplelist_over);
    // Without this the test would also pass if the handler, which holds the real check, were never
    // called.
    EXPECT_EQ(listener.heard.size(), 1);
}

TEST_F(Dispatch, HandlersChangeFromTheNextMessageOn) {
    DispatchListener other;
    listener.also = [&](auto&) {
        // `other` is removed during the first message and still hears it; the change counts from
        // the second one on.
        bridge.Remove(cmd_newpeople_suc, other.handler());
        bridge.Regist(cmd_newpeople_suc, listener.handler());
        bridge.Regist(cmd_peopledel_suc, listener.handler());
    };
    bridge.Regist(cmd_newpeople_suc, listener.handler());
    bridge.Regist(cmd_newpeople_suc, other.handler());
    receive(cmd_newpeople_suc);
    EXPECT_EQ(listener.heard.size(), 1);
    EXPECT_EQ(other.heard.size(), 1);
    receive(cmd_newpeople_suc);
    // The handler is now registered twice and is called twice: 1 + 2 = 3. What these two calls
    // register in turn doesn't add to the count any more.
    EXPECT_EQ(listener.heard.size(), 3);
    EXPECT_EQ(other.heard.size(), 1);
}

struct ReplyView : BasePanel {
    using BasePanel::BasePanel;
    void OnReply(const Resp&) { ++replies; }
    // Static because the screen builds its own view and the test holds no pointer to it.
    static inline int replies = 0;
};

TEST_F(Dispatch, AScreenHearsRepliesWhileItIsShown) {
    // Borrows the names of the login view and the prefab of the tip panel. The entry under test is
    // `hears`, which must work between the open and the close command and at no other time.
    static const Screen screen = {
        .logic = E_LogicName::LoginLogic,
        .panel = UI_PANEL_NAME::PANEL_LOGIN_VIEW,
        .prefab = "UI/Prefabs/TipPanel"_L1,
        .open = PanelEvents::PANEL_LOGIN_VIEW_OPEN,
        .close = PanelEvents::PANEL_LOGIN_VIEW_CLOSE,
        .hears = {hears(cmd_newpeople_suc, &ReplyView::OnReply)},
        .newView = newView<ReplyView>,
    };
    static const Screen* const screens[] = {&screen};
    openScreens(screens);
    receive(cmd_newpeople_suc);
    EXPECT_EQ(ReplyView::replies, 0);
    sendCommand(screen.open);
    receive(cmd_newpeople_suc);
    EXPECT_EQ(ReplyView::replies, 1);
    sendCommand(screen.close);
    receive(cmd_newpeople_suc);
    EXPECT_EQ(ReplyView::replies, 1);
}

TEST_F(Dispatch, AFailingHandlerEndsItsMessageOnly) {
    DispatchListener other;
    listener.also = [](auto&) { throw std::runtime_error("out of order"); };
    bridge.Regist(cmd_newpeople_suc, listener.handler());
    bridge.Regist(cmd_newpeople_suc, other.handler());
    receive(cmd_newpeople_suc);
    // The exception skips the handlers that come after the one that threw, and leaves one line in
    // the log.
    EXPECT_EQ(other.heard.size(), 0);
    EXPECT_EQ(takeLog().filter(u"out of order"_s).size(), 1);
    receive(cmd_newpeople_suc);
    // The handler stays registered after its failure.
    EXPECT_EQ(listener.heard.size(), 2);
}

TEST_F(Dispatch, TheLinkSettlesAndReleasesReplies) {
    QStringList calls;
    // The two hooks write into one list, which shows that the code is dealt with first and the
    // request settled after it.
    netLink.dealWithCode = [&](const Resp& reply) { calls += format(u"code {0}", reply.Code); };
    netLink.settle = [&](const Resp& reply) {
        calls += format(u"settle {0} {1}", reply.GetMatchReqProtocol(), reply.Index);
    };
    // Holds back the reply with code 7. It is still settled, but the listener hears only the other
    // one.
    netLink.release = [&](const Resp& reply) { return reply.Code != 7; };
    bridge.Regist(cmd_newpeople_suc, listener.handler());
    receive(cmd_newpeople_suc, EmptyModel(), 5, 7);
    // 0x8000 must arrive as 32768; read as a signed number it would be negative.
    receive(cmd_newpeople_suc, EmptyModel(), 6, 0x8000);
    EXPECT_THAT(calls, ElementsAre(u"code 7"_s, u"settle 10101 5"_s, u"code 32768"_s, u"settle 10101 6"_s));
    EXPECT_EQ(listener.heard.size(), 1);
}

TEST_F(Dispatch, WhatCantBeReadReachesNobody) {
    bridge.Regist(cmd_peoplerecharge_suc, listener.handler());
    auto& table = ProtoManager::Instance();
    EXPECT_FALSE(table.TryDeserialize(QByteArray::fromHex("0000 ffff")));
    // Asked at once, before the lines below can log anything: the bytes above are refused in
    // silence.
    EXPECT_TRUE(takeLog().isEmpty());
    EXPECT_FALSE(table.TryDeserialize({}));
    EXPECT_FALSE(table.TryDeserialize("\r\n"));
    EXPECT_FALSE(table.TryDeserialize(writeReply(20441, 0, 0)));
    EXPECT_FALSE(table.TryDeserialize(writeReply(cmd_login_req, 0, 0)));
    // Returns true although no handler is called, so the result doesn't tell whether anybody heard
    // the message.
    EXPECT_TRUE(table.TryDeserialize(writeReply(cmd_peoplerecharge_suc, 0, 0)));
    EXPECT_TRUE(listener.heard.isEmpty());
}

TEST_F(Dispatch, AMethodMayTakeTheRecordAlone) {
    struct Screen : Owner {
        quint32 total = 0;
        void show(const Model_cmd_peoplelist_over& page) { total += page.totalnum; }
    } screen;
    // The handler takes the record and not the Resp around it, so it can only be called when the
    // record has this type.
    bridge.Regist({{cmd_peoplelist_over, {&screen, &Screen::show}}});
    Model_cmd_peoplelist_over list;
    list.totalnum = 3;
    receive(cmd_peoplelist_over, list);
    // Carries no list, so `show` is left out and the total stays at 3.
    receive(cmd_peoplelist_over, EmptyModel());  // an error of the server
    EXPECT_EQ(screen.total, 3);
    // A handler made anew from the same object and method is enough to find the registered one.
    bridge.Remove(cmd_peoplelist_over, {&screen, &Screen::show});
    receive(cmd_peoplelist_over, list);
    EXPECT_EQ(screen.total, 3);
}

TEST_F(Dispatch, SecretsStayOutOfTheLog) {
    Model_cmd_login_scuess login;
    login.account = u"zhang"_s;
    login.password = u"hunter2"_s;
    receive(cmd_login_scuess, login, 9);
    EXPECT_EQ(NetConfig::TCPIndex, 9);  // the server's count goes on

    ListPage<Model_cmd_sqlupdate_sucItem> statements;
    statements.itemList.resize(2);
    // In the second item, so hiding the first alone wouldn't do.
    statements.itemList[1].sql_statement = u"hunter2"_s;
    receive(cmd_sqlupdate_suc, statements);
    // The pages end once with an empty record and once with the list's own, and neither way may
    // give the text away.
    receive(cmd_sqlupdate_over, EmptyModel());
    receive(cmd_sqlupdate_suc, statements);
    receive(cmd_sqlupdate_over, Model_cmd_sqlupdate_over());

    QString log = takeLog().join(u'\n');
    EXPECT_TRUE(log.contains(u"\"account\":\"zhang\""_s));
    EXPECT_TRUE(log.contains(u"cmd resp:20393 RESP_cmd_sqlupdate_over data:2 index:0"_s));
    EXPECT_FALSE(log.contains(u"hunter2"_s));
    // These bytes are "hunt" in hex, so a dump of the raw message would be caught too.
    EXPECT_FALSE(log.contains(u" 68 75 6e 74"_s));
}

}  // namespace
