/*
 * Takes patients through the offline handlers: entering, updating, removing, finding again and
 * topping up their trainings. The fixture's helpers send whole forms and reduce the replies to a
 * number, which is 0 when the change was stored. Tests then read the patient back through requests
 * and look into the tables for what a reply doesn't show, such as history rows or a half-stored
 * patient. The first patient of a test gets number 1, the second number 2.
 */
#include "localdb/offline.h"
#include "net/messages/patients.h"

namespace {

using testing::ElementsAre;

struct Patients : Offline {
    // 2016-03-18 in Shanghai
    static constexpr Int32 birthday = 1'458'230'400;

    // The refusal's number, 0 when the patient is stored.
    Int32 add(const QString& name, const QString& phone, const QString& left = u"1.0"_s,
              const QString& right = u"0.8"_s, Int32 born = birthday) {
        // Fills in a whole form from name=value pairs; the parameters are the fields that the
        // tests vary. left and right go to jlefteye and jrighteye.
        auto patient = NewRequest<REQ_cmd_newpeople_req>();
        fillIn(*patient, format(uR"(telphone={0} realname={1} sex=女 birthday={2} lrighteye=0.5 llefteye=0.4
                                    jrighteye={3} jlefteye={4} ldc=-0.50 lds=-1.25 lquguang=5 rquguang=175
                                    rdc=0.00 rds=+2.50 pupillarydis=58 intervalbreaktime=300
                                    people_number=A-77)",
                                phone, name, born, right, left));
        auto replies = repliesTo(patient);
        // 999 stands for no reply or more than one, as after a failed statement, and can't be
        // mistaken for the refusal 1 that the tests expect.
        if (replies.size() != 1) return 999;
        auto* refusal = replies[0].as<Model_cmd_newpeople_err>();
        return refusal ? refusal->szDescribe : 0;
    }
    // Sends other values than add() does, such as 61 for the distance instead of 58, so that a
    // stored update can be told from the first form. The result is read as in add().
    Int32 update(Int32 patient, const QString& name, const QString& phone, Int32 born = birthday) {
        auto change = NewRequest<REQ_cmd_peopleupdate_req>();
        fillIn(*change, format(uR"(peopleid={0} telphone={1} realname={2} sex=男 birthday={3} lrighteye=0.5
                                   llefteye=0.4 jrighteye=0.8 jlefteye=1.5 pupillarydis=61
                                   intervalbreaktime=600 checkstatus=1 trainstatus=2 people_number=B-78)",
                               patient, phone, name, born));
        auto replies = repliesTo(change);
        if (replies.size() != 1) return 999;
        auto* refusal = replies[0].as<Model_cmd_peopleupdate_err>();
        return refusal ? refusal->ErrorCode : 0;
    }
    Model_cmd_peopleinfo_suc info(Int32 patient) {
        return askFor<Model_cmd_peopleinfo_suc, REQ_cmd_peopleinfo_req>(patient);
    }
    // The total counts the patients of the whole list, not just those on a page of five.
    Int32 listed() { return askFor<Model_cmd_peoplelist_over, REQ_cmd_peoplelist_req>(u""_s, 1, 5).totalnum; }
};

TEST_F(Patients, ANewPatientIsStoredOnceWithAllThatBelongsToIt) {
    EXPECT_EQ(add(u"李明轩"_s, u"13800132045"_s, u"0.1"_s, u"1.5"_s), 0u);
    // Name and phone number together make a patient: the same pair is refused with 1, while the
    // same name with another number is a new patient.
    EXPECT_EQ(add(u"李明轩"_s, u"13800132045"_s), 1u);
    EXPECT_EQ(add(u"李明轩"_s, u"13800132046"_s), 0u);
    EXPECT_EQ(listed(), 2u);

    auto patient = info(1);
    EXPECT_EQ(patient.userid, 7u);
    EXPECT_EQ(patient.realname, u"李明轩"_s);
    EXPECT_EQ(patient.birthday, birthday);
    EXPECT_EQ(patient.rds, u"+2.50"_s);
    EXPECT_EQ(patient.pupillarydis, 58u);
    EXPECT_EQ(patient.people_number, u"A-77"_s);
    // Sight is turned into a step of a scale: 0.1 on the left becomes 14 and 1.5 on the right
    // becomes 1.
    EXPECT_EQ(patient.exam_leftSightParam, 14u);
    EXPECT_EQ(patient.exam_rightSightParam, 1u);
    EXPECT_EQ(patient.exam_eyeSightParam, 1u);
    EXPECT_EQ(patient.nra_pra_picsize, 1u);
    EXPECT_EQ(patient.exam_stere, 999u);
    EXPECT_EQ(patient.levelpos, u"0"_s);
    // The request has the birthday in seconds, the table as the local date at midnight.
    EXPECT_EQ(scalar<QString>(u"SELECT birthday FROM kd_people"_s), u"2016-03-18 00:00:00"_s);
    // Two patients were stored and one was refused, so each of these tables must have two rows.
    for (const char* table : {"kd_peoplearg", "kd_peoplerelation", "kd_peopleclinicalhis"})
        EXPECT_EQ(count(QString::fromLatin1(table)), 2) << table;
    EXPECT_EQ(count(u"kdvex_peoplecheckarg WHERE peopleid = 1"_s), 15);
}

TEST_F(Patients, SightAndBirthdayAtTheirLimits) {
    // Midnight in Shanghai was eight hours before the start of Unix time, so this is -28,800
    // seconds. It must come out as the right date in the table and as the same number in the
    // reply.
    constexpr Int32 firstOfJanuary1970 = static_cast<Int32>(-8 * 3600);
    // The right eye is left empty, which must not keep the patient from being stored.
    EXPECT_EQ(add(u"a"_s, u"1"_s, u"1"_s, u""_s, firstOfJanuary1970), 0u);
    EXPECT_EQ(info(1).exam_eyeSightParam, 2u);
    EXPECT_EQ(info(1).birthday, firstOfJanuary1970);
    EXPECT_EQ(scalar<QString>(u"SELECT birthday FROM kd_people"_s), u"1970-01-01 00:00:00"_s);
}

TEST_F(Patients, AFailureLeavesNoHalfPatient) {
    // Storing a patient needs this table, so it now fails partway; the sum of the other three
    // tables must then be 0.
    scalar<int>(u"ALTER TABLE kd_peopleclinicalhis RENAME TO elsewhere"_s);
    EXPECT_EQ(add(u"李明轩"_s, u"13800132045"_s), 999u);
    EXPECT_EQ(count(u"kd_people"_s) + count(u"kd_peoplearg"_s) + count(u"kd_peoplerelation"_s), 0);
    scalar<int>(u"ALTER TABLE elsewhere RENAME TO kd_peopleclinicalhis"_s);
    // A patient can still be entered when this table has no rows.
    scalar<int>(u"DELETE FROM kdvex_peoplecheckargnormal"_s);
    EXPECT_EQ(add(u"李明轩"_s, u"13800132045"_s), 0u);
}

TEST_F(Patients, AnUpdateIsRefusedWhenItNamesAnotherPatient) {
    add(u"李明轩"_s, u"13800132045"_s);
    add(u"周雨桐"_s, u"15900137712"_s);
    // Patient 2 would get the name and phone number of patient 1, so the update is refused and the
    // old name stays.
    EXPECT_EQ(update(2, u"李明轩"_s, u"13800132045"_s), 1u);
    EXPECT_EQ(info(2).realname, u"周雨桐"_s);
    // Its own phone number must not count as that of another patient.
    EXPECT_EQ(update(2, u"周小桐"_s, u"15900137712"_s), 0u);
    auto patient = info(2);
    EXPECT_EQ(patient.realname, u"周小桐"_s);
    EXPECT_EQ(patient.birthday, birthday);
    EXPECT_EQ(patient.pupillarydis, 61u);
    EXPECT_EQ(patient.checkstatus, 1u);
    EXPECT_EQ(patient.trainstatus, 2u);
    EXPECT_EQ(patient.exam_leftSightParam, 3u);  // as the first form had it
    EXPECT_EQ(patient.nra_pra_picsize, 1u);
    EXPECT_EQ(info(1).realname, u"李明轩"_s);
    // The distance is also stored in kd_peoplearg, which has to follow the update.
    EXPECT_EQ(scalar<int>(u"SELECT pupillarydispro FROM kd_peoplearg WHERE peopleid = 2"_s), 61);
    // One history row is from entering the patient and one from the accepted update; the refused
    // one left none.
    EXPECT_EQ(count(u"kd_peopleclinicalhis WHERE peopleid = 2"_s), 2);
}

// Not every birthday fits into the number that tells it.
TEST_F(Patients, AChangeOfSomethingElseLeavesTheBirthday) {
    add(u"李明轩"_s, u"13800132045"_s);
    // ifnull tells a missing birthday from an empty one, as text() would have to show both as
    // strings.
    const QString born = u"ifnull(birthday, 'none') FROM "_s;
    // These birthdays are written straight into the table, since a request might not be able to
    // carry them.
    for (const char* stored : {"'1900-01-01 00:00:00'", "'1960-07-01 00:00:00'", "''", "NULL"}) {
        execute(format(u"UPDATE kd_people SET birthday = {0}", stored));
        QString before = text(born + u"kd_people"_s);
        // Sends back the very birthday that info() gave, as a form does in which just the name was
        // changed. The stored text must then stay as it is, even where the number can't express
        // it.
        EXPECT_EQ(update(1, u"李小轩"_s, u"13800132045"_s, info(1).birthday), 0u);
        EXPECT_EQ(text(born + u"kd_people"_s), before) << stored;
        // The newest history row comes first, and it's the first row that is read: the one this
        // update has just added.
        EXPECT_EQ(text(born + u"kd_peopleclinicalhis ORDER BY rowid DESC"_s), before) << stored;
        // A birthday that differs from what info() gave is a real change and must replace the
        // stored one.
        EXPECT_EQ(update(1, u"李小轩"_s, u"13800132045"_s), 0u);
        EXPECT_EQ(text(born + u"kd_people"_s), u"2016-03-18 00:00:00"_s) << stored;
    }
}

TEST_F(Patients, SingleValuesChangeAndComeBack) {
    add(u"李明轩"_s, u"13800132045"_s);
    auto distance = askFor<Model_cmd_peoplechangejp_suc, REQ_cmd_peoplechangejp_req>(1, 63);
    EXPECT_EQ(distance.userid, 7u);
    EXPECT_EQ(distance.Pupillarydis, 63u);
    auto eye = askFor<Model_cmd_peoplechangedomeye_suc, REQ_cmd_peoplechangedomeye_req>(1, 20);
    EXPECT_EQ(eye.dominanteye, 20u);
    EXPECT_EQ(info(1).pupillarydis, 63u);
    EXPECT_EQ(info(1).dominanteye, 20u);
    // There is no patient 2, so neither request is answered.
    EXPECT_TRUE(ask<REQ_cmd_peoplechangejp_req>(2, 63).isEmpty());
    EXPECT_TRUE(ask<REQ_cmd_peoplechangedomeye_req>(2, 20).isEmpty());
}

TEST_F(Patients, ARemovedPatientComesBackWithTheRightCode) {
    add(u"李明轩"_s, u"13800132045"_s);
    // The ten trainings are there to show later whether the patient came back with what it had.
    ask<REQ_cmd_peoplerecharge_req>(1, 10);
    EXPECT_EQ(ask<REQ_cmd_peopledel_req>(1).size(), 1);
    EXPECT_EQ(listed(), 0u);
    // A removed patient can't be read by its number either.
    EXPECT_TRUE(ask<REQ_cmd_peopleinfo_req>(1).isEmpty());

    auto find = [&](const QString& name) { return ask<REQ_cmd_peoplesome_req>(u"13800132045"_s, name); };
    // Part of the name isn't enough; the phone number and the full name are needed.
    EXPECT_EQ(find(u"李明"_s)[0].GetProtocol(), cmd_peoplesome_err);
    auto found = find(u"李明轩"_s);
    ASSERT_EQ(found.size(), 1);
    auto patient = *found[0].as<Model_cmd_peoplesome_suc>();
    EXPECT_EQ(patient.pid, 1u);
    EXPECT_EQ(patient.phone, u"13800132045"_s);
    EXPECT_EQ(patient.name, u"李明轩"_s);
    EXPECT_EQ(patient.code.size(), 6);

    // Gives the command of the reply, which tells success from refusal.
    auto bind = [&](const QString& code, Int32 id) {
        return ask<REQ_cmd_peoplesomebind_req>(1, code, id)[0].GetProtocol();
    };
    EXPECT_EQ(bind(u"000000"_s, patient.codeId), cmd_peoplesomebind_err);
    // The code is right but belongs to another codeId, so both have to match. After the two
    // refusals the patient is still not listed.
    EXPECT_EQ(bind(patient.code, 1), cmd_peoplesomebind_err);
    EXPECT_EQ(listed(), 0u);
    // Binding twice succeeds twice, and the ten trainings are neither lost nor doubled.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(bind(patient.code, patient.codeId), cmd_peoplesomebind_suc);
    EXPECT_EQ(info(1).trainnum, 10u);

    scalar<int>(u"UPDATE kd_users_msg SET ho_id = 2"_s);  // in another clinic it begins anew
    EXPECT_EQ(bind(patient.code, patient.codeId), cmd_peoplesomebind_suc);
    EXPECT_EQ(info(1).trainnum, 0u);
    // The relation with the first clinic stays beside the new one.
    EXPECT_EQ(count(u"kd_peoplerelation WHERE peopleid = 1"_s), 2);
}

TEST_F(Patients, ATopUpCountsWhereThePatientIsListed) {
    add(u"李明轩"_s, u"13800132045"_s);
    // A missing number counts as 0, so the four top-ups make 3 + 4 + 5 + 6 = 18.
    scalar<int>(u"UPDATE kd_peoplerelation SET trainnum = NULL"_s);
    for (Int32 number : {3, 4, 5}) ask<REQ_cmd_peoplerecharge_req>(1, number);
    EXPECT_EQ((askFor<Model_cmd_peoplerecharge_suc, REQ_cmd_peoplerecharge_req>(1, 6).traiNnum), 18u);
    // An unknown patient gets no reply, and the count at the end shows that no top-up was stored
    // for it.
    EXPECT_TRUE(ask<REQ_cmd_peoplerecharge_req>(2, 5).isEmpty());

    // Puts the total first and the amounts of the page after it, with three to a page. Page 1 is
    // then 4, 3, 4, 5, page 2 has the one left over, and page 3 still tells the total.
    auto page = [&](Int32 number) {
        auto list = askFor<Model_cmd_peoplerechargelist_over, REQ_cmd_peoplerechargelist_req>(1, number, 3);
        QList<Int32> rows{list.totalnum};
        for (const auto& item : list.itemList) rows += item.paynum;
        return rows;
    };
    EXPECT_THAT(page(1), ElementsAre(4, 3, 4, 5));
    EXPECT_THAT(page(2), ElementsAre(4, 6));
    EXPECT_THAT(page(3), ElementsAre(4));
    EXPECT_EQ(count(u"kd_peoplerechargelist"_s), 4);
}

}  // namespace
