/*
 * Takes a patient through eye examinations by sending requests, then checks both the replies and
 * the rows left in the database. begin opens an examination with a comma-separated order of
 * checks, next asks which check is due, and report delivers a result and tells whether that
 * examination goes on. Checks travel as 2000 plus their number, so check 5 is 2005. The fixture's
 * examination member holds the number that results are sent under, so a test can address an
 * earlier examination by putting its number back.
 */
#include "examrules/examination.h"

namespace {

TEST_F(Examination, StartsOnlyForAPatientWhoIsFree) {
    auto refusal = [&](Int32 patient) {
        return askFor<Model_cmd_peoplestartcheck_err, REQ_cmd_peoplestartcheck_req>(patient, u"1"_s, 0).err;
    };
    begin(u"1"_s);
    begin(u"2"_s);  // in the same second
    EXPECT_EQ(examination, 2u);
    EXPECT_EQ(refusal(1), u"2"_s);
    EXPECT_EQ(refusal(2), u"未查询到 kd_people 记录"_s);
    execute(u"UPDATE kd_people SET trainstatuspro = 1"_s);
    // The examination is still open, yet the code changes from 2 to 1: training outranks checking
    // as the reason. The count below shows that refused starts add no history row.
    EXPECT_EQ(refusal(1), u"1"_s);
    EXPECT_EQ(count(u"kdvex_peoplecheckhis"_s), 2);

    auto state = askFor<Model_cmd_peoplecheck_suc, REQ_cmd_peoplechecking_req>(1);
    EXPECT_EQ(state.checkstate, 1u);
    EXPECT_EQ(state.checkIndex, 2u);
    EXPECT_EQ(state.tjchecktime, 60u);
}

TEST_F(Examination, TheOlderStartKeepsItsSelectionAtThePatient) {
    auto start = [] {
        auto request = NewRequest<REQ_cmd_peopleexam_req>();
        fillIn(*request, u"peopleid=1 fusion_check=1 nra_pra_picsize=4 sort=3,1"_s);
        return request;
    };
    auto started = replyTo<Model_cmd_peoplecheck_suc>(start());
    EXPECT_EQ(format(u"{0} {1} {2} {3} {4}", started.checkstate, started.checkdays, started.fusion_check,
                     started.nra_pra_picsize, started.sort),
              u"1 3 1 4 3,1"_s);
    EXPECT_EQ(replyTo<Model_cmd_peoplecheck_err>(start()).err, u"正在检查中，请稍后。"_s);
    execute(u"UPDATE kd_people SET trainstatuspro = 1"_s);
    EXPECT_EQ(replyTo<Model_cmd_peoplecheck_err>(start()).err, u"正在训练中，请稍后。"_s);
}

TEST_F(Examination, GoesThroughItsChecksAndTheirPreCheck) {
    auto step = [&] {
        auto check = next();
        return format(u"{0} {1}", check.checktype, check.next);
    };
    begin(u"2,5"_s);
    EXPECT_EQ(step(), u"2002 1"_s);
    EXPECT_TRUE(report(2, u"leftpostime=+2.00"_s));
    // A repeated result is acknowledged but does not replace the first: the table keeps +2.00,
    // while the list of reports further down names check 2 twice.
    EXPECT_TRUE(report(2, u"leftpostime=+0.25"_s));
    EXPECT_EQ(text(u"group_concat(result) FROM kdvex_peoplechecknrapra"_s), u"+2.00"_s);
    // The order 2,5 runs as 2, 0, 5. The pre-check has to be reported like any other check here,
    // but it appears in neither half of lists().
    EXPECT_EQ(step(), u"2000 0"_s);
    EXPECT_TRUE(report(0));
    EXPECT_EQ(step(), u"2005 0"_s);
    EXPECT_TRUE(isOpen());
    EXPECT_FALSE(report(5));
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(lists(), u"2,2,5/2,5"_s);
    // After the close the type is 2000 as well, so the type alone does not tell a pre-check from
    // the end.
    EXPECT_EQ(step(), u"2000 0"_s);
    EXPECT_EQ(next().arg, QString());

    begin(u"14,1"_s);
    EXPECT_EQ(step(), u"2014 0"_s);
    EXPECT_TRUE(report(14));
    EXPECT_EQ(lists(), u"14/14"_s);
}

TEST_F(Examination, ASuppressedEyeLetsTheDeviceSkip) {
    begin(u"7,10,3"_s);
    report(7, u"left=1"_s);
    EXPECT_THAT(next().arg.toStdString(), testing::HasSubstr(R"("IsSkip":1)"));
    // The rightnegtime sent along with a skip must not count: exam_rh_fucou stays NULL, whereas an
    // unskipped check 10 fills it from that field.
    EXPECT_TRUE(report(10, u"IsSkipCheckResult=1 rightnegtime=9"_s));
    EXPECT_FALSE(report(3, u"IsSkipCheckResult=1"_s));
    // Before the slash stand the checks reported, after it those with a real result. Skipped
    // checks still count as done, which is why report(3) closes the examination.
    EXPECT_EQ(lists(), u"7,10,3/7"_s);
    EXPECT_EQ(count(u"kdvex_peoplecheckfusion"_s), 0);
    EXPECT_EQ(count(u"kdvex_peoplecheckbcc"_s), 1);
    EXPECT_EQ(count(u"kd_people WHERE exam_tongshishi = 1 AND exam_rh_fucou IS NULL"_s), 1);
}

TEST_F(Examination, ThePatientKeepsWhatTrainingsNeed) {
    begin(u"8,10,11"_s);
    // levelpos takes only the part before the comma, here -6. The second value has nothing before
    // its comma and is kept as ",1".
    report(8, u"leftpostime=-6,外隐斜 leftnegtime=,1"_s);
    report(10, u"rightpostime=18 rightnegtime=22"_s);
    report(11, u"left=60"_s);
    EXPECT_EQ(
        text(u"printf('%s %s %d %d %d', levelpos, verticalpos, exam_rh_divide, exam_rh_fucou, exam_stere)"
             u" FROM kd_people"_s),
        u"-6 ,1 18 22 60"_s);
}

TEST_F(Examination, WithoutAnEyePositionThePicturesOfAnItemStandAtZero) {
    begin(u"7"_s);
    report(7, u"left=1"_s);
    EXPECT_EQ(text(u"printf('%d %s %s', traintype, levelpos, verticalpos) FROM kdvex_peopletrain"_s),
              u"22 0 0"_s);
}

TEST_F(Examination, NearVisionFitsTheChecksThatFollow) {
    // The three sizes are left, right and both eyes, read from leftpostime, leftnegtime and
    // rightpostime. A missing single eye stands at 2, and a missing value for both takes the
    // larger of the two: 0.8 and 1.2 give 2 and 1, hence 2 for both.
    const struct {
        const char *result, *sizes, *arguments;
    } cases[] = {
        {"leftpostime=0.8 leftnegtime=1.2", "2 1 2", "8|8|0,1,2|0,1,2|2"},
        {"leftpostime=0.1 leftnegtime=0.12 rightpostime=0.25", "10 10 7", "8|8|0,1,2|0,1,2|2"},
        {"leftnegtime=0.5", "2 4 4", "4|4|1,,|1,,|2"},
        {"leftpostime=0.7", "1 2 2", "2|2|,0,|,0,|2"},
        {"rightpostime=1.0", "2 2 1", "2|2|,0,|,0,|2"},
    };
    const QString fitted = u" FROM kdvex_peoplecheckarg WHERE checktype IN (2, 4, 5, 6, 10)"_s;
    for (auto [result, sizes, arguments] : cases) {
        // Without the rows fitted by the previous case, begin fills in the defaults again, so each
        // case starts alike.
        execute(u"DELETE FROM kdvex_peoplecheckarg"_s);
        begin(u"1,2"_s);
        report(1, result);
        // DISTINCT folds equal triples, so a single one in the answer means that all the selected
        // checks got the same sizes.
        EXPECT_EQ(
            text(u"group_concat(DISTINCT printf('%d %d %d', leftpicsize, rightpicsize, bothpicsize))"_s +
                 fitted),
            sizes);
        EXPECT_EQ(text(u"group_concat(arg, '|')"_s + fitted), arguments);
    }
}

TEST_F(Examination, AResultAfterTheEndIsKeptAndOpensNothing) {
    begin(u"3,9,11"_s);
    auto ended = askFor<Model_cmd_peoplecheckend_suc, REQ_cmd_peoplecheckend_req>(1);
    EXPECT_EQ(format(u"{0} {1} {2} {3}", ended.userid, ended.PeopleId, ended.CheckState, ended.CheckDays),
              u"7 1 0 3"_s);
    EXPECT_FALSE(report(3));
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(lists(), u"3/3"_s);

    // Nor does a late result close the next examination.
    quint32 first = examination;
    begin(u"1"_s);
    // With the old number back, report(11) speaks for the ended examination while the new one
    // waits for check 1.
    examination = first;
    EXPECT_FALSE(report(11));
    EXPECT_TRUE(isOpen());
    EXPECT_EQ(count(u"kdvex_peoplecheckstereopsis"_s), 1);

    // When the last result comes late, the plan follows all the same.
    begin(u"7"_s);
    askFor<Model_cmd_peoplecheckend_suc, REQ_cmd_peoplecheckend_req>(1);
    EXPECT_FALSE(report(7, u"left=1"_s));
    EXPECT_EQ(count(u"kdvex_peopletrain"_s), 1);
    // The plan is removed so that a second one would show: the repeated result must not create it
    // again.
    execute(u"DELETE FROM kdvex_peopletrain"_s);
    report(7, u"left=1"_s);  // its device has missed the acknowledgement
    EXPECT_EQ(count(u"kdvex_peopletrain"_s), 0);
    EXPECT_EQ((askFor<Model_cmd_peoplecheckend_suc, REQ_cmd_peoplecheckend_req>(2)).PeopleId, 2u);
}

TEST_F(Examination, AResultIsStoredWholeOrNotAtAll) {
    begin(u"11"_s);
    execute(
        uR"(CREATE TRIGGER broken BEFORE UPDATE OF checkstatuspro ON kd_people
                BEGIN SELECT raise(ABORT, 'broken'); END)"_s);
    // Check 11 is the only one, so its result also closes the examination and updates kd_people,
    // where the trigger aborts. The result row written along with it has to vanish too, and no
    // reply goes out, so the device is not told that its result was stored.
    EXPECT_TRUE(repliesTo(NewRequest<REQ_cmd_peoplecheckmsgup_req>(1, 2011, examination)).isEmpty());
    EXPECT_EQ(count(u"kdvex_peoplecheckstereopsis"_s), 0);
    EXPECT_EQ(lists(), u"/"_s);
}

TEST_F(Examination, TheListHasThoseWithResultsInsideItsWindow) {
    execute(
        uR"(INSERT INTO kdvex_peoplecheckhis (peopleid, createtime, realsortarg) VALUES
                (1, '2024-03-01 08:00:00', '1'), (1, '2024-03-01 08:00:01', '2'), (1, '2024-03-01 08:00:02', NULL),
                (2, '2024-03-01 08:00:03', '4'), (1, '2024-03-01 08:00:04', '5'), (1, '2024-03-01 08:00:05', '6'))"_s);
    // 1709251200 is 08:00:00 at UTC+8. Both ends of the window are exclusive, which drops '1' and
    // '6'; the NULL row and patient 2 drop out as well, leaving '2' and '5' for the total.
    auto list =
        askFor<Model_cmd_peoplechecklist_over, REQ_cmd_peoplechecklist_req>(1, 1709251200, 1709251205, 1, 1);
    EXPECT_EQ(list.totalnum, 2u);
    ASSERT_EQ(list.itemList.size(), 1);
    EXPECT_EQ(list.itemList[0].realsortarg, u"5"_s);
    EXPECT_EQ(list.itemList[0].createtime, 1709251204u);
}

TEST_F(Examination, APatientsArgumentsBeginAsTheDefaultOnes) {
    auto all = [&] { return askFor<Model_cmd_peoplecheckarg_over, REQ_cmd_peoplecheckarg_req>(1).itemList; };
    ASSERT_EQ(all().size(), 15);
    auto stored =
        askFor<Model_cmd_peoplecheckargup_suc, REQ_cmd_peoplecheckarg_up>(1, 5, u"2,,"_s, 3, 4, 5, 30, 0);
    EXPECT_EQ(stored.userid, 7u);
    ASSERT_EQ(all().size(), 15);
    EXPECT_EQ(all()[5].arg, u"2,,"_s);
    EXPECT_EQ(all()[5].rightpicsize, 4u);
    EXPECT_EQ(all()[6].arg, u"0,1,2"_s);
    // Check numbers run from 0 to 14, so 15 gets no reply.
    EXPECT_TRUE(ask<REQ_cmd_peoplecheckarg_up>(1, 15, u""_s, 0, 0, 0, 0, 0).isEmpty());
    EXPECT_EQ(ask<REQ_cmd_peoplecheckarg_up>(2, 5, u""_s, 0, 0, 0, 0, 0).size(), 1);
}

TEST_F(Examination, APatientFromBeforeACheckExistedGetsItsArgumentsAtTheStart) {
    ask<REQ_cmd_peoplecheckarg_up>(1, 5, u"2,,"_s, 3, 4, 5, 30, 0);
    execute(u"DELETE FROM kdvex_peoplecheckarg WHERE checktype IN (11, 12)"_s);
    begin(u"12"_s);
    EXPECT_EQ(next().checktype, 2012u);
    // Equal counts prove that the start added just the two missing checks without doubling others,
    // and the argument stored for check 5 survives it.
    EXPECT_EQ(text(u"count(*) || ' ' || count(DISTINCT checktype) FROM kdvex_peoplecheckarg"_s), u"15 15"_s);
    EXPECT_EQ(text(u"arg FROM kdvex_peoplecheckarg WHERE checktype = 5"_s), u"2,,"_s);
}

}  // namespace
