/*
 * Drives the offline plan and training-start handlers through requests and compares what they
 * reply and store. The helpers reduce replies to lists of train type codes or to one text. The
 * requests of a test share one database and person 1, so their order matters: places, history and
 * snapshots depend on what was stored before.
 */
#include "core/records/fields.h"
#include "core/records/json.h"
#include "localdb/offline.h"
#include "net/messages/plans.h"
#include "net/messages/trainings.h"

namespace {

using testing::ElementsAre;

struct Plans : Offline {
    void SetUp() override {
        Offline::SetUp();
        database.ExecuteAsync(u"INSERT INTO kd_people (peopleid, exam_rh_divide) VALUES (1, -6)"_s);
    }
    Model_cmd_peopletrainchange_suc change(Int32 sort, Int32 code, Int32 seconds) {
        auto request = NewRequest<REQ_cmd_peopletrainchange_req>(1, sort, code, seconds);
        request->SetAdjust(1, 3, 4, 0, 1, 2, 3, 4, 5, 0, 1, 2, 1);
        return replyTo<Model_cmd_peopletrainchange_suc>(request);
    }
    QList<Int32> codes(const QList<PlanItem>& items) {
        QList<Int32> codes;
        for (const auto& item : items) codes += item.traintype;
        return codes;
    }
    QList<Int32> plan() {
        return codes(askFor<Model_cmd_peopletraininfo_over, REQ_cmd_peopletraininfo_req>(1).itemList);
    }
    QList<Int32> snapshot() {
        auto list = askFor<Model_cmd_peopletrainoldinfo_over, REQ_cmd_peopletrainoldinfo_req>(1);
        EXPECT_EQ(list.peopleid, 1u);
        EXPECT_EQ(list.totalnum, list.itemList.size());
        return codes(list.itemList);
    }
    // Folds the outcomes into one text: the error of a refusal, the Mac of a success, or a fixed
    // text when there is not exactly one reply. A successful start therefore equals the address
    // sent, aa:bb.
    QString startTraining() {
        auto replies = ask<REQ_cmd_peoplestarttrain_req>(1, u"aa:bb"_s);
        if (replies.size() != 1) return u"no reply"_s;
        auto* refusal = replies[0].as<Model_cmd_peoplestarttrain_err>();
        return refusal ? refusal->err : replies[0].as<Model_cmd_peoplestarttrain_suc>()->Mac;
    }
};

// A new item does not get the place asked for: 50 becomes 1 in an empty plan. Once the item
// exists, 50 is taken over, and 0 keeps the place it has. A new item sent with 0 goes behind the
// highest place, so 12 gets 50 + 1 = 51.
TEST_F(Plans, AnItemIsAddedOnceAndThenChanged) {
    auto added = change(50, 11, 300);
    EXPECT_EQ(added.userid, 7u);
    EXPECT_EQ(added.sort, 1u);
    EXPECT_EQ(added.ppicsize, 3u);
    EXPECT_EQ(added.npicsize, 4u);
    EXPECT_EQ(added.righteyenegative, 4u);
    EXPECT_EQ(added.tj_lockglass, 1u);
    EXPECT_EQ(added.stepspan, 2u);
    EXPECT_EQ(added.levelpos, u"0"_s);
    auto changed = change(50, 11, 600);
    EXPECT_EQ(changed.sort, 50u);
    EXPECT_EQ(changed.sumtime, 600u);
    EXPECT_EQ(change(0, 11, 600).sort, 50u);
    EXPECT_EQ(change(0, 12, 300).sort, 51u);
    EXPECT_THAT(plan(), ElementsAre(11, 12));
    EXPECT_EQ(count(u"kdvex_peopletrainhis WHERE state = 0"_s), 4);

    ask<REQ_cmd_peopletraindel_req>(1, 1, 11, 1);  // another place
    EXPECT_THAT(plan(), ElementsAre(11, 12));
    auto deleted = askFor<Model_cmd_peopletraindel_suc, REQ_cmd_peopletraindel_req>(1, 50, 11, 1);
    EXPECT_EQ(deleted.userid, 7u);
    EXPECT_EQ(deleted.traintype, 11u);
    EXPECT_THAT(plan(), ElementsAre(12));
    EXPECT_EQ(count(u"kdvex_peopletrainhis WHERE state = 1 AND sort = 50"_s), 2);
}

TEST_F(Plans, SimultaneousVisionForAnotherEyeTakesTheItemsPlace) {
    change(0, 21, 300);
    change(0, 31, 300);
    // 23 replaces 21 and inherits its place 1. The list does not follow the places: 31 comes first
    // although 23 now has the lower one.
    EXPECT_EQ(change(0, 23, 300).sort, 1u);
    EXPECT_THAT(plan(), ElementsAre(31, 23));
}

TEST_F(Plans, StoredItemsWithoutAPlaceGetOneAndKeepTheirOrder) {
    execute(
        uR"(INSERT INTO kdvex_peopletrain (peopleid, traintype, sort)
                VALUES (1, 11, 1), (1, 12, 0), (1, 13, 1), (2, 11, 40))"_s);
    database.Init({}, false, true);
    // Places are renumbered for person 1 by old place, then by row: 12 had 0 and gets 1, while 11
    // and 13 both had 1 and get 2 and 3. The 40 of person 2 stays.
    EXPECT_EQ(text(u"group_concat(sort) FROM kdvex_peopletrain"_s), u"2,1,3,40"_s);
}

TEST_F(Plans, APlanAskedForBehindAChangeHasIt) {
    auto request = NewRequest<REQ_cmd_peopletrainchange_req>(1, 1, 11, 300);
    // Nothing waits for this change and its reply is dropped, so the plan below is complete only
    // if requests are worked off in the order they came.
    answerOffline(*this, {request, database, Error::AnsweredHere, [](auto&) {}});
    EXPECT_THAT(plan(), ElementsAre(11));
}

TEST_F(Plans, ValuesThatAreMissingHaveTheirDefaults) {
    scalar<int>(u"INSERT INTO kdvex_peopletrain (peopleid, traintype, picsize) VALUES (1, 31, 3)"_s);
    auto list = askFor<Model_cmd_peopletraininfo_over, REQ_cmd_peopletraininfo_req>(1);
    EXPECT_EQ(list.totalnum, 1u);
    EXPECT_EQ(list.peopleid, 1u);
    EXPECT_EQ(list.itemList[0].npicsize, 3u);
    EXPECT_EQ(list.itemList[0].fusiondivide, 999u);
    EXPECT_EQ(list.itemList[0].verticalpos, u"0"_s);
    list = askFor<Model_cmd_peopletraininfo_over, REQ_cmd_peopletraininfo_req>(2);
    EXPECT_EQ(list.totalnum, 0u);
    EXPECT_EQ(bodies.size(), 1);
}

TEST_F(Plans, TheSnapshotHasEveryValueOfAnItem) {
    auto request = NewRequest<REQ_cmd_peopletrainchange_req>();
    // Numbers the item's own fields 1, 2, 3 and so on, so that two values swapped between plan and
    // snapshot make the JSON texts differ.
    for (quint32 value = 1; const Field& field : request->recordType().fields())
        if (field.type.kind == ValueKind::Int32 &&
            !TcpUserRequest::staticType()->field(QString::fromLatin1(field.name)))
            setFieldNumber(*request, field.name, value++);
    // Must follow the loop, which would overwrite the person with a running number.
    request->peopleid = 1;
    PlanItem planned = replyTo<Model_cmd_peopletrainchange_suc>(request);
    startTraining();
    auto today = askFor<Model_cmd_peopletrainoldinfo_over, REQ_cmd_peopletrainoldinfo_req>(1).itemList;
    EXPECT_EQ(toJsonText(today.value(0)).toStdString(), toJsonText(planned).toStdString());
}

TEST_F(Plans, ATrainingStartsWithASnapshotOfThePlan) {
    EXPECT_EQ(startTraining(), u"请添加训练方案。"_s);
    change(1, 11, 300);
    change(2, 12, 300);
    scalar<int>(u"UPDATE kd_people SET checkstatuspro = 1, trainstatuspro = 1"_s);
    EXPECT_EQ(startTraining(), u"正在检查中，请稍后。"_s);
    scalar<int>(u"UPDATE kd_people SET checkstatuspro = 0, trainstatuspro = 0"_s);
    EXPECT_EQ(startTraining(), u"aa:bb"_s);
    EXPECT_EQ(startTraining(), u"正在训练中，请稍后。"_s);
    EXPECT_THAT(snapshot(), ElementsAre(11, 12));

    // Marks the snapshot to tell it from a new one. A start from the pause keeps it, and 11 is not
    // listed as its time is 0; the later start from state 0 copies the plan afresh and brings 11
    // back.
    scalar<int>(u"UPDATE kdvex_peopletrainold SET sumtime = 0 WHERE traintype = 11"_s);
    scalar<int>(u"UPDATE kd_people SET trainstatuspro = 2"_s);
    EXPECT_EQ(startTraining(), u"aa:bb"_s);  // a pause ends
    EXPECT_THAT(snapshot(), ElementsAre(12));

    scalar<int>(u"UPDATE kd_people SET trainstatuspro = 0"_s);
    auto started = askFor<Model_cmd_peoplestarttrain_suc, REQ_cmd_peoplestarttrain_req>(1, u"aa:bb"_s);
    EXPECT_EQ(started.Pid, 1u);
    EXPECT_EQ(started.exam_rh_divide, 6u);
    EXPECT_EQ(started.exam_stere, 999u);
    EXPECT_EQ(started.levelpos, u"0"_s);
    EXPECT_THAT(snapshot(), ElementsAre(11, 12));
    EXPECT_TRUE(ask<REQ_cmd_peoplestarttrain_req>(2, u"aa:bb"_s).isEmpty());
}

}  // namespace
