/*
 * Sends the requests for check templates and reads them back as short texts: names by pages of
 * two, contents as check:selected. Templates belong to the operator who made them, so the user id
 * set at the time decides the answers.
 */
#include "localdb/offline.h"
#include "net/messages/checktemplates.h"

namespace {

struct Templates : Offline {
    using Items = QList<REQ_cmd_usernewchecktemplate_req_CheckItem>;

    static Items items(std::initializer_list<std::tuple<Int32, bool, Int32>> all) {
        Items items;
        for (auto [check, selected, place] : all) items.emplaceBack().set(check, selected, place);
        return items;
    }
    void add(const QString& name, const Items& checks) {
        askFor<EmptyModel, REQ_cmd_usernewchecktemplate_req>(name, 1, checks);
    }
    QString names(Int32 page = 1) {
        QStringList names;
        for (auto& item :
             askFor<Model_cmd_userchecktemplate_over, REQ_cmd_userchecktemplate_req>(page, 2).itemList)
            names += item.templatename;
        return names.join(u' ');
    }
    QString content(Int32 id) {
        auto list = askFor<Model_cmd_userchecktemplateid_over, REQ_cmd_userchecktemplateid_req>(id);
        EXPECT_EQ(list.templateid, id);
        QString text = list.templatename;
        for (const auto& item : list.itemList) text += format(u" {0}:{1}", item.checktype, item.is_selected);
        return text;
    }
};

TEST_F(Templates, AreMadeMovedChangedAndDeleted) {
    add(u"a"_s, items({{1, true, 1}, {2, false, 0}}));
    add(u"b"_s, items({{3, true, 0}}));
    add(u"empty"_s, {});
    add(u"c"_s, items({{4, true, 0}}));
    EXPECT_EQ(names(), u"a b"_s);
    EXPECT_EQ(names(2), u"c"_s);
    // Checks come by place, not by number: 2 has place 0 and 1 has place 1. A template without
    // checks uses up id 3 but appears in no list.
    EXPECT_EQ(content(1), u"a 2:0 1:1"_s);
    EXPECT_EQ(content(3), QString());

    // Exchanges templates 1 and 4, so c comes first. The change below then updates check 2 and
    // ignores 9, which the template does not have.
    ask<REQ_cmd_userchecktemplatesort_req>(1, 1, 4, 4);
    ask<REQ_cmd_changechecktemplate_req>(1, u"o'a"_s, items({{2, true, 2}, {9, true, 0}}));
    ask<REQ_cmd_userchecktemplatedel_req>(2);
    EXPECT_EQ(names(), u"c o'a"_s);
    EXPECT_EQ(content(1), u"o'a 1:1 2:1"_s);
    EXPECT_EQ(content(2), u"b 3:1"_s);
}

TEST_F(Templates, AreTheirOperatorsAlone) {
    add(u"a"_s, items({{1, true, 0}}));
    TcpUserRequest::SetUserId(8);
    EXPECT_EQ(names() + content(1), QString());
    ask<REQ_cmd_changechecktemplate_req>(1, u"b"_s, items({{1, false, 0}}));
    ask<REQ_cmd_userchecktemplatedel_req>(1);
    TcpUserRequest::SetUserId(7);
    // The list gives "a" and the content "a 1:1", unchanged by operator 8.
    EXPECT_EQ(names() + content(1), u"aa 1:1"_s);
}

}  // namespace
