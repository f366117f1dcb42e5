/*
 * Follows training results from the device's report into the database: the totals of the day, the
 * snapshot of the running training, the plan and the patient's sessions. A test writes a plan as
 * short text, reports results and reads the tables back as one line of text. The clock stands
 * still five days after the first morning, so that late, missing and future times of a report have
 * fixed outcomes.
 */
#include "localdb/handlers/progression.h"
#include "localdb/offline.h"
#include "net/messages/patients.h"
#include "net/messages/trainings.h"
#include "platform/clock.h"

namespace {

// This is midnight in UTC, so the tests count on a local time eight hours ahead; the local day
// begins at morning - 8 * 3600.
constexpr int morning = 1709251200;  // 2024-03-01 08:00:00
constexpr int day = 24 * 3600;

struct Trainings : Offline {
    void SetUp() override {
        Offline::SetUp();
        Clock::set([] { return QDateTime::fromSecsSinceEpoch(morning + 5 * day); });
        execute(
            u"INSERT INTO kd_people (peopleid, realname, birthday) VALUES (1, '张', '2024-03-01 08:00:00')"_s);
    }
    // Replaces the whole plan. Items are separated by semicolons, and a value given later wins
    // over an earlier one of the same name, also over the two defaults put in front.
    void plan(const QString& items) {
        execute(u"DELETE FROM kdvex_peopletrain"_s);
        for (const QString& item : items.split(u';')) {
            SqlRow row;
            for (const auto& [name, value] : columnsOf(u"peopleid=1 sumtime=300 "_s + item))
                row.set(name, value);
            await(database.RunAsync(insertRow, u"kdvex_peopletrain"_s, row));
        }
    }
    void begin() { ask<REQ_cmd_peoplestarttrain_req>(1, u"aa:bb"_s); }
    // A time of 0 stands for a report without one. Fields come last, so that a test can replace
    // the default traintime of 300.
    void report(const QString& fields, qint64 time = 0) {
        auto request = NewRequest<REQ_cmd_peopletrainup_req>();
        fillIn(*request, format(u"peopleid=1 mac=aa:bb traintime=300 cratetimestamp={0} {1}", time, fields));
        auto reply = replyTo<Model_cmd_peopletrainup_suc>(request);
        EXPECT_EQ(format(u"{0} {1}", reply.Pid, reply.Mac), u"1 aa:bb"_s);
    }
    QString days() {
        return text(
            u"group_concat(substr(createtime, 6) || '=' || playtime, ' ') FROM kdvex_peopledaytrainlist"_s);
    }
};

TEST(PlanItemCode, FollowsGameAndEye) {
    // The columns are game, eye, fusion type and expected code. Mostly the code is (game - 1000) *
    // 10 + eye + 1, so 1021 with eye 3 gives 214; 0 means that no item belongs to the result.
    const quint32 cases[][4] = {
        {1001, 2, 0, 13},  {1001, 3, 0, 0},   {1002, 1, 0, 22},  {1003, 0, 2, 33},
        {1003, 1, 0, 34},  {1003, 2, 0, 0},   {1003, 0, 3, 0},   {1004, 1, 0, 42},
        {1004, 2, 0, 0},   {1011, 2, 1, 113}, {1012, 9, 0, 121}, {1013, 3, 0, 131},
        {1014, 1, 0, 141}, {1021, 3, 0, 214}, {1021, 4, 0, 0},   {1005, 0, 0, 0},
    };
    for (auto [game, eye, fusion, code] : cases) EXPECT_EQ(planItemCode(game, eye, fusion), code) << game;
}

TEST_F(Trainings, AResultCountsOnceAndForTheDayOfItsReport) {
    plan(u"traintype=11; traintype=12"_s);
    begin();
    report(u"traintype=1001"_s, morning);
    // This report and the next lie less than 300 seconds from the first, after and before it, and
    // count as the same result. So the snapshot loses 300 once and has 0 left.
    report(u"traintype=1001"_s, morning + 299);
    report(u"traintype=1001"_s, morning - 299);
    EXPECT_EQ(days(), u"03-01=300"_s);
    EXPECT_EQ(text(u"sumtime || ' ' || playtime FROM kdvex_peopletrainold"_s), u"0 300"_s);

    report(u"traintype=1001 EyeNMT=1"_s, morning + 299);
    TcpUserRequest::SetUserId(8);
    report(u"traintype=1001"_s, morning + 300);
    report(u"traintype=1001"_s, morning + day);
    report(u"traintype=1005"_s, 0);
    report(u"traintype=1012"_s, morning + 9 * day);
    // Another eye, or a distance of the full 300 seconds, makes a new result: 3 * 300 = 900 on the
    // first day. The report without a time and the one from the future both go to the clock's day,
    // 03-06.
    EXPECT_EQ(days(), u"03-01=900 03-02=300 03-06=600"_s);
    EXPECT_EQ(count(u"kdvex_peopletrainlist"_s), 6);

    auto list = askFor<Model_cmd_peopletraindaylist_over, REQ_cmd_peopletraindaylist_req>(
        1, morning + 60, morning + day - 60, 1, 1);
    EXPECT_EQ(list.totalnum, 2u);
    EXPECT_EQ(list.itemList.value(0).createtime, morning + day - 8 * 3600);
    EXPECT_EQ(list.itemList.value(0).traintime, 300u);
}

TEST_F(Trainings, ThePlanTakesOverWhatWasReached) {
    // Each case has the plan's code, the result, the columns read and their expected values. In
    // the third, fusion type 0 belongs to item 31, so item 32 keeps its 30; in the fifth no stere
    // is reported and the planned 200 stays.
    const struct {
        int code;
        const char *result, *columns, *values;
    } cases[] = {
        {12, "traintype=1001 EyeNMT=1",
         "lefteyepositive, lefteyenegative, righteyepositive, righteyenegative, "
         "picsize, negpicsize, stepspan",
         "[1,9,3,4,5,6,2]"},
        {32, "traintype=1003 fusiontype=1 fusionconverge=7", "fusiondivide, fusionconverge, picsize",
         "[20,7,8]"},
        {32, "traintype=1003 fusiontype=0 fusionconverge=7", "fusiondivide, fusionconverge", "[20,30]"},
        {41, "traintype=1004 stere=60", "stere", "[60]"},
        {41, "traintype=1004", "stere", "[200]"},
        {213, "traintype=1021 EyeNMT=2 sightingmarktype=2",
         "righteyepositive, lefteyenegative, picsize, sightingmarktype", "[9,null,5,2]"},
        {21, "traintype=1002", "picsize", "[8]"},
    };
    auto train = [&](const auto& c) {
        plan(format(u"traintype={0} picsize=8 fusiondivide=20 fusionconverge=30 stere=200", c.code));
        report(
            u"LeftPosMirror=1 LeftNegMirror=9 RightPosMirror=3 RightNegMirror=4 PPicSize=5 NPicSize=6 "
            u"stepspan=2 "_s +
            c.result);
        return text(format(u"json_array({0}) FROM kdvex_peopletrain", c.columns)).toStdString();
    };
    for (const auto& c : cases) EXPECT_EQ(train(c), c.values) << c.result;
    ask<REQ_cmd_peoplelockscheme_req>(1, 1);
    // With the scheme locked, the result that gave 60 before leaves the 200 alone.
    EXPECT_EQ(train(cases[3]), "[200]");
}

TEST_F(Trainings, WhoReadsWellGoesOnToAccommodation) {
    // The plus goes into item 213, the minus into 214 and the result into the report, each
    // spoiling one condition. The limits show in pairs: accuracy 0.9 passes and 0.89 does not,
    // LeftNegMirror passes from 11 on, or from 15 on if 214 has fusion type 1.
    const struct {
        const char *plus, *minus, *result;
        bool graduates;
    } cases[] = {
        {"", "", "", true},
        {"righteyepositive=3", "", "", false},
        {"picsize=2", "", "", false},
        {"sightingmarktype=0", "", "", false},
        {"", "", "accuracy=0.89", false},
        {"", "", "accuracy=good", false},
        {"", "", "LeftNegMirror=10", false},
        {"", "", "PPicSize=2", false},
        {"", "", "sightingmarktype=0", false},
        {"", "fusiontype=1", "LeftNegMirror=14", false},
        {"", "fusiontype=1", "LeftNegMirror=15", true},
    };
    for (auto [plus, minus, result, graduates] : cases) {
        plan(format(
            uR"(traintype=211 sort=1; traintype=213 sort=2 righteyepositive=4 picsize=1 sightingmarktype=1 {0};
                        traintype=214 sort=4 {1}; traintype=12 sort=12)",
            plus, minus));
        report(u"traintype=1021 EyeNMT=3 LeftNegMirror=11 PPicSize=1 sightingmarktype=1 accuracy=0.9 "_s +
               result);
        EXPECT_EQ(
            text(
                u"group_concat(traintype || '@' || sort, ' ') FROM (SELECT * FROM kdvex_peopletrain ORDER BY id)"_s),
            graduates ? "211@1 12@2" : "211@1 213@2 214@4 12@12")
            << plus << minus << result;
    }
    // Two of the cases succeed, and each leaves one history row with these starting values for
    // item 12.
    EXPECT_EQ(count(uR"(kdvex_peopletrainhis WHERE traintype = 12 AND sumtime = 180 AND eyeNMT = 1
                        AND lefteyepositive = 0 AND righteyenegative = 2 AND tj_responsetime = 4)"_s),
              2);
}

TEST_F(Trainings, TheEndUsesUpASessionOfTheOperatorsClinic) {
    execute(u"INSERT INTO kd_peoplerelation (peopleid, ho_id, trainnum) VALUES (1, 1, 1), (1, 2, 5)"_s);
    plan(u"traintype=11; traintype=12"_s);
    // Returns sessions left and used for both clinics, the training state, the last training day
    // and the time left in the snapshot.
    auto end = [&](Int32 state) {
        begin();
        EXPECT_EQ(
            (askFor<Model_cmd_peopleendtrain_suc, REQ_cmd_peopleendtrain_req>(1, u"aa:bb"_s, state)).Pid, 1u);
        return text(
            uR"(printf('%s %d %s %d', group_concat(r.trainnum || '/' || r.comtimees), trainstatuspro,
                               date(lasttraintime), (SELECT sum(sumtime) FROM kdvex_peopletrainold))
                        FROM kd_peoplerelation r, kd_people)"_s);
    };
    EXPECT_EQ(end(1), u"0/1,5/0 0  0"_s);
    // The sessions left stop at 0 while those used go on to 2, and clinic 2 keeps its 5. The day
    // is stored for state 0 but was not for state 1.
    EXPECT_EQ(end(0), u"0/2,5/0 0 2024-03-06 0"_s);

    // The rest counts from the last result, although the end may come days later.
    report(u"traintype=1001"_s, morning + day);
    report(u"traintype=1002"_s, morning);
    EXPECT_EQ(end(0), u"0/3,5/0 0 2024-03-02 0"_s);

    begin();
    report(u"traintype=1001 traintime=120"_s);
    ask<REQ_cmd_peoplepausetrain_req>(1);
    EXPECT_EQ(count(u"kd_people WHERE trainstatuspro = 2"_s), 1);
    auto items = askFor<Model_cmd_peopletraininginfo_over, REQ_cmd_peopletraininginfo_req>(1).itemList;
    ASSERT_EQ(items.size(), 2);
    // The reply gives the planned 300 next to the 120 already played.
    EXPECT_EQ(format(u"{0} {1} {2}", items[0].sumtime, items[0].playtime, items[1].playtime), u"300 120 0"_s);
}

TEST_F(Trainings, ADaysResultsComeNewestFirstWithThePatient) {
    // The first two reports lie on the first and the last second of the local day, the third on
    // the first second of the next, so the list has two.
    report(u"traintype=1021 sightingmarktype=1 picsizetype=2"_s, morning - 8 * 3600);
    report(
        uR"(traintype=1003 exam_rh_divide=-6 RightNegMirror=4 NOriPicSize=3 wrongcount=2 PosAccuracy=0.50
               Nervous=+1.0)"_s,
        morning + 16 * 3600 - 1);
    report(u"traintype=1004"_s, morning + 16 * 3600);
    auto results = [&](Int32 patient, Int32 kind) {
        return askFor<Model_cmd_peopletrainlist_over, REQ_cmd_peopletrainlist_req>(patient, morning, 1, 5,
                                                                                   kind);
    };
    auto list = results(1, 0);
    EXPECT_EQ(format(u"{0} {1} {2}", list.totalnum, list.realname, list.birthday), u"2 张 1709251200"_s);
    ASSERT_EQ(list.itemList.size(), 2);
    const auto& last = list.itemList[0];
    EXPECT_EQ(format(u"{0} {1} {2} {3} {4} {5}", last.exam_rh_divide, last.righteyenegative, last.NOriPicSize,
                     last.wrong, last.PosAccuracy, last.Nervous),
              u"6 4 3 2 0.50 +1.0"_s);
    EXPECT_EQ(list.itemList[1].PicsizeType, 1u);
    EXPECT_EQ(results(1, 102).totalnum, 1u);

    execute(u"DELETE FROM kd_people"_s);  // the list is closed all the same
    EXPECT_EQ(results(1, 0).itemList.size(), 2);
}

}  // namespace
