/*
 * Checks how the offline side turns SQL results into replies: lists with pages and totals, a
 * single row as a reply, and changes that are refused or stored as a whole. Seven patients are
 * added to the fixture's database, and operator 7 asks for them. For the changes, the test adds a
 * handler table of its own with a statement that can be made to fail, so it exercises the general
 * rules of a ReplyHandler.
 */
#include "localdb/offline.h"
#include "net/messages/account.h"
#include "net/messages/patients.h"

namespace {

using testing::ElementsAre;

struct Answers : Offline {
    void SetUp() override {
        Offline::SetUp();
        // Five of the seven can be listed for clinic 1: patient 1 belongs to clinic 2, and patient
        // 2 has state 0. As id / 2 drops the remainder, 6 and 7 share the creation day 3, and 4
        // and 5 share day 2, so the order within a day shows as well. Just patient 3 has a
        // hospitalcode.
        for (int id = 1; id <= 7; ++id) {
            database.ExecuteAsync(
                uR"(INSERT INTO kd_people (peopleid, realname, telphone, hospitalcode, createtime, lasttraintime)
                    VALUES (?,?,?,?,?,?))"_s,
                id, format(u"张{0}", id), format(u"1390000{0}", id), id == 3 ? u"Zk-3"_s : QString(),
                format(u"2024-01-0{0} 10:00:00", id / 2), u"2024-02-01 08:00:00"_s);
            // The relation names operator 9 while operator 7 asks, so a patient is listed by
            // clinic and not by who entered it.
            database.ExecuteAsync(
                u"INSERT INTO kd_peoplerelation (userid, peopleid, ho_id, trainnum, state) VALUES (?,?,?,?,?)"_s,
                9, id, id == 1 ? 2 : 1, 10 * id, id != 2);
        }
    }
    // Returns the numbers of the patients on the page and leaves the count of matches in total.
    QList<Int32> patients(const QString& text, Int32 page, Int32 rows) {
        auto list = askFor<Model_cmd_peoplelist_over, REQ_cmd_peoplelist_req>(text, page, rows);
        total = list.totalnum;
        QList<Int32> ids;
        for (const auto& item : list.itemList) ids += item.peopleid;
        return ids;
    }
    Int32 total = 0;
};

TEST_F(Answers, AListHasItsPageAndCountsAllThatMatches) {
    // A page with rows takes two packets, the rows and the closing message; an empty one takes
    // just the closing message. The total ignores the page: page 2 with 3 rows a page has patients
    // 4 and 3 but still tells 5. Pages 0 and 3 are empty and not an error. "zK" finds the code
    // "Zk-3", so case doesn't count.
    struct {
        QString text;
        Int32 page, rows;
        QList<Int32> patients;
        Int32 total;
        int packets;
    } cases[] = {
        {u""_s, 1, 3, {7, 6, 5}, 5, 2},  // newest first, then the higher number
        {u""_s, 2, 3, {4, 3}, 5, 2},
        {u""_s, 3, 3, {}, 5, 1},  // past the end
        {u""_s, 0, 3, {}, 5, 1},
        {u"张6"_s, 1, 3, {6}, 1, 2},
        {u"zK"_s, 1, 3, {3}, 1, 2},
        {u"张1"_s, 1, 3, {}, 0, 1},  // of another clinic
        {u"' OR 1=1 --"_s, 1, 3, {}, 0, 1},
    };
    for (const auto& [text, page, rows, expected, all, packets] : cases) {
        EXPECT_EQ(patients(text, page, rows), expected) << text.toStdString() << page;
        EXPECT_EQ(total, all);
        EXPECT_EQ(bodies.size(), packets);
    }
}

TEST_F(Answers, RowsFillTheItemsOfAList) {
    auto list = askFor<Model_cmd_peoplelist_over, REQ_cmd_peoplelist_req>(u"张5"_s, 1, 5);
    ASSERT_EQ(list.itemList.size(), 1);
    const auto& item = list.itemList.first();
    EXPECT_EQ(item.uid, 9u);
    EXPECT_EQ(item.realname, u"张5"_s);
    // The patient's number times ten, as SetUp stored it: 10 * 5.
    EXPECT_EQ(item.traiNnum, 50u);
    EXPECT_EQ(item.trainstatus, 0u);
    // The stored text is 08:00 in Shanghai, eight hours ahead of UTC.
    EXPECT_EQ(item.lasttraintime, 1706745600u);  // 2024-02-01 00:00 UTC
}

TEST_F(Answers, ARowFillsAReply) {
    auto user = askFor<Model_cmd_userinfo_suc, REQ_cmd_userinfo_req>();
    EXPECT_EQ(user.userid, 7u);
    EXPECT_EQ(user.account, u"kim"_s);
    EXPECT_EQ(user.password, u"pw"_s);
    EXPECT_EQ(user.ho_name, u"本地门诊"_s);
    EXPECT_EQ(user.logintime, 1709251200u);
    // There is no operator 8, and a query without a row gives no reply at all, not an empty one.
    TcpUserRequest::SetUserId(8);
    EXPECT_TRUE(ask<REQ_cmd_userinfo_req>().isEmpty());
}

// Locks the plan of a patient who isn't training.
const OfflineHandler lock[] = {
    {cmd_peoplelockscheme_req,
     ReplyHandler{
         .success = cmd_peoplelockscheme_suc,
         .changes =
             {u"UPDATE kd_people SET is_lockscheme = :is_lockscheme, updatetime = :now WHERE peopleid = :peopleid"_s,
              u"INSERT INTO kd_peopleclinicalhis (id, peopleid) VALUES (:is_lockscheme, :peopleid)"_s},
         .answer = u"SELECT is_lockscheme FROM kd_people WHERE peopleid = :peopleid"_s,
         .refusal = cmd_newpeople_err,
         .refuses =
             u"SELECT trainstatuspro + 1 AS szDescribe FROM kd_people WHERE peopleid = :peopleid AND trainstatuspro = 1"_s,
     }}};

TEST_F(Answers, ChangesAreRefusedOrStoredWhole) {
    // The sum over the patients shows a change that should have been undone, whichever patient it
    // was for.
    auto locked = [&] { return scalar<int>(u"SELECT SUM(is_lockscheme) FROM kd_people"_s); };
    addHandlers(lock);
    auto ask = [&](Int32 patient, Int32 value) {
        return repliesTo(NewRequest<REQ_cmd_peoplelockscheme_req>(patient, value));
    };
    // The handler stores the value also as the id of a history row, so this call takes id 1.
    auto replies = ask(1, 1);
    ASSERT_EQ(replies.size(), 1);
    auto* done = replies.first().as<Model_cmd_peoplelockscheme_suc>();
    ASSERT_TRUE(done);
    EXPECT_EQ(done->userid, 7u);
    EXPECT_EQ(done->peopleid, 1u);
    EXPECT_EQ(done->is_lockscheme, 1u);

    // The value 1 wants the same id again. The insert fails after the update has run, so patient 3
    // must be set back and the sum stays 1.
    EXPECT_TRUE(ask(3, 1).isEmpty());  // the second statement fails
    EXPECT_EQ(locked(), 1);
    // The value is 2 so that the id is free and the missing patient is the reason for the silence.
    EXPECT_TRUE(ask(99, 2).isEmpty());  // there is no such patient

    // Now the query in refuses finds a row. It selects trainstatuspro + 1, so 1 comes back as
    // szDescribe 2 and the lock isn't stored.
    scalar<int>(u"UPDATE kd_people SET trainstatuspro = 1 WHERE peopleid = ?"_s, 4);
    replies = ask(4, 3);
    ASSERT_EQ(replies.size(), 1);
    EXPECT_EQ(replies.first().as<Model_cmd_newpeople_err>()->szDescribe, 2u);
    EXPECT_EQ(locked(), 1);
}

}  // namespace
