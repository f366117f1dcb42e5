/*
 * Fills a database that has no account with a clinic to begin with, and returns its first account.
 * firstAccount() calls addAll() only when no account is found; that adds the operators, then the
 * patients, then their training plans, each step relying on rows of the one before. The history
 * has its own mark, SQLite's user_version, so a database that already has accounts but no mark
 * gets it as well. Values travel in an SqlRow, whose names are the parameters of the SQL
 * statements.
 */
#include "clinic-server/firstdata.h"

#include "clinic-server/firsthistory.h"
#include "core/deployment.h"
#include "localdb/handlers/handlers.h"
#include "net/messages/patients.h"
#include "platform/clock.h"

namespace {

// Name, sex, birthday, phone number, pupillary distance; right and left eye with visual acuity without and
// with correction, sphere, cylinder and axis; trainings done and left.
const QString patients =
    uR"(
李明轩 男 2016-03-18 13800132045 60  0.5  0.8 +1.50 -0.25 175  0.7  1.0 +0.75 -0.50 5    12 18
周雨桐 女 2017-01-31 15900137712 59  0.8  1.2 -0.25 -1.00 180  0.12 1.0 -4.50 0.00  0    3 27
陈思远 男 2013-05-29 13600130098 63  0.5  1.2 -1.25 -0.75 90   0.2  1.0 -3.00 -1.00 10   20 0
赵一诺 女 2012-10-15 18700136630 61  0.12 1.0 -4.50 -1.00 175  0.4  1.0 -1.25 -0.50 90   8 12
孙浩然 男 2012-10-21 13300134417 63  0.3  1.0 -2.25 -0.25 180  0.3  1.2 -2.25 0.00  0    0 30
王梓涵 女 2018-08-04 13900132490 58  0.12 1.0 +3.00 -0.25 180  0.8  0.8 0.00  -0.50 5    5 27
刘子墨 男 2011-12-26 15000131064 64  0.3  1.0 -2.25 -1.00 170  0.5  1.0 -1.50 -0.50 90   0 27
张语嫣 女 2014-05-28 18600130965 62  0.2  0.8 -3.25 -0.50 170  0.2  1.0 -2.75 -0.25 10   16 12
杨博文 男 2004-12-15 15800136804 62  0.5  1.0 -1.25 0.00  0    0.25 1.0 -2.75 -0.50 175  5 0
黄诗琪 女 2017-10-01 13500132386 59  0.4  1.2 -1.75 0.00  0    0.8  1.0 -0.25 0.00  0    16 20
吴俊熙 男 2017-07-21 17700136521 59  0.15 1.0 -3.50 0.00  0    0.15 1.0 -3.75 0.00  0    20 0
徐若曦 女 2011-10-18 18800131677 64  0.2  0.8 +3.00 -0.75 5    0.25 1.0 -2.75 -1.00 90   8 27
朱天佑 男 2012-09-06 13800132012 64  0.6  1.0 -0.50 0.00  0    0.15 1.0 -4.00 -0.25 170  0 10
马欣怡 女 2016-03-16 15900138654 60  0.7  0.8 -0.50 -0.25 180  0.3  1.0 -2.25 0.00  0    3 30
胡宇航 男 2019-06-18 13600138873 57  0.25 1.0 -2.75 0.00  0    0.5  1.2 -1.50 0.00  0    12 18
郭静姝 女 2011-05-24 18700130474 61  0.6  1.0 -0.50 -0.75 90   0.4  1.0 +1.50 0.00  0    8 10
何嘉懿 男 2020-11-08 13300137907 56  0.12 0.8 -4.00 -0.25 180  0.15 1.0 -3.50 0.00  0    2 20
高雅楠 女 2000-07-21 13900135447 66  0.6  1.0 -0.50 0.00  0    0.2  1.2 +0.75 -1.00 10   20 27
林泽宇 男 2013-10-08 15000135741 63  0.7  1.0 +1.50 -0.75 180  0.5  0.8 -1.25 0.00  0    5 10
罗婉清 女 2019-05-04 18600134799 57  0.8  0.8 0.00  -0.50 10   0.4  1.2 -1.25 -0.75 170  2 30
郑凯文 男 2019-09-19 15800132487 57  0.12 1.0 -4.00 -0.75 5    0.2  1.2 -3.00 -1.00 5    0 18
梁梦洁 女 2019-10-12 13500138492 57  0.6  1.0 -0.75 0.00  0    0.25 1.2 +1.50 -0.75 170  0 4
谢承志 男 2016-11-09 17700137262 60  0.7  1.0 -0.50 -1.00 90   0.7  1.2 -0.50 -0.75 10   5 30
宋佳宁 女 2018-03-12 18800133319 58  0.5  1.0 -1.25 -0.25 5    0.5  1.0 -1.25 -0.25 5    8 8
唐睿哲 男 2013-08-28 13800134146 63  0.25 1.0 -2.75 -0.50 170  0.25 1.0 -2.50 -0.75 170  10 10
许安琪 女 2016-02-17 15900135842 60  0.4  0.8 -1.50 -0.50 170  0.5  0.8 -1.00 -0.25 175  0 10
韩逸飞 男 2000-05-15 13600131716 61  0.3  1.0 -2.00 0.00  0    0.2  1.0 -2.75 -1.00 90   16 30
冯可心 女 2018-12-25 18700139348 58  0.4  1.0 -1.50 -1.00 10   0.15 1.0 -3.50 -1.00 5    0 10
邓子轩 男 2015-03-04 13300131091 61  0.6  1.0 -0.75 -0.75 170  0.8  1.0 +2.25 0.00  0    5 0
曹沐晴 女 2014-06-09 13900132967 62  0.3  1.2 -2.25 -0.25 170  0.2  1.0 -2.75 0.00  0    0 0
彭家豪 男 2019-10-10 15000130302 57  0.25 1.0 -2.75 -0.50 5    0.6  1.0 -1.00 -0.50 175  3 10
曾紫萱 女 2014-12-28 18600135614 62  0.2  1.0 -2.75 0.00  0    0.12 1.0 -4.25 -0.25 170  0 4
萧景行 男 2019-12-10 15800136240 57  0.3  1.0 -2.25 -0.25 5    0.2  1.0 -3.00 0.00  0    8 18
田甜   女 2016-05-05 13500138963 60  0.12 0.8 -4.00 0.00  0    0.4  1.0 +3.00 -0.75 180  3 30
董建国 男 1979-05-16 17700130081 64  0.15 1.0 -3.75 0.00  0    0.12 0.8 -4.00 0.00  0    16 8
袁丽华 女 1984-06-15 18800139774 61  0.6  1.0 -0.75 -0.75 180  0.12 1.2 -4.50 -1.00 170  16 30
潘志强 男 1979-12-18 13800139313 66  0.8  1.0 -0.25 -1.00 180  0.15 1.0 +3.00 0.00  0    12 30)"_s;

// Matched by position with the 17 pieces of a patient's line: in the first line the sixth piece,
// 0.5, becomes lrighteye. A new column needs a piece in every line at the same place, and a line
// with fewer pieces would be read past its end.
const QStringList fields =
    u"realname sex born telphone pupillarydis lrighteye jrighteye rds rdc rquguang llefteye jlefteye lds ldc "
    "lquguang comtimees trainnum"_s.split(u' ');

// Four plans in turn: accommodation, lens reading, fusion, and eye movement with stereo vision.
const QString plans =
    uR"(
WITH item (plan, sort, traintype, sumtime, eyeNMT, picsize, lefteyepositive, lefteyenegative, righteyepositive,
           righteyenegative, tj_responsetime, fusiontype, speed, fusiondivide, fusionconverge, stere) AS (VALUES
  (0, 11,  11, 180, 0, 3, 2, 2, 0, 0, 4, 0, 0, 0, 0, 0),
  (0, 12,  12, 180, 1, 3, 0, 0, 2, 2, 4, 0, 0, 0, 0, 0),
  (0, 13,  13, 180, 2, 3, 2, 2, 2, 2, 4, 0, 0, 0, 0, 0),
  (1,  1, 211, 240, 0, 4, 1, 0, 0, 0, 4, 0, 0, 0, 0, 0),
  (1,  3, 212, 240, 1, 4, 0, 1, 0, 0, 4, 0, 0, 0, 0, 0),
  (1,  2, 213, 240, 2, 4, 0, 0, 1, 0, 4, 0, 0, 0, 0, 0),
  (1,  4, 214, 240, 3, 4, 0, 0, 0, 1, 4, 0, 0, 0, 0, 0),
  (2, 41,  21, 600, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0),
  (2, 52,  32, 600, 0, 0, 0, 0, 0, 0, 0, 1, 8, 0, 25, 0),
  (3, 31, 121, 300, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0),
  (3, 33, 141, 300, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0),
  (3, 61,  41, 600, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 200))
INSERT INTO kdvex_peopletrain
  (peopleid, sort, traintype, sumtime, eyeNMT, picsize, lefteyepositive, lefteyenegative, righteyepositive,
   righteyenegative, tj_responsetime, fusiontype, speed, fusiondivide, fusionconverge, stere)
SELECT peopleid, i.sort, traintype, sumtime, eyeNMT, picsize, lefteyepositive, lefteyenegative, righteyepositive,
       righteyenegative, tj_responsetime, fusiontype, speed, i.fusiondivide, i.fusionconverge, i.stere
FROM kd_people p JOIN item i ON plan = peopleid % 4)"_s;

// A second operator, to hand the tablet on to, with the same clinic and password as the first one.
void addColleague(SqlConnection& database) {
    // Copies from every row of kd_users, so it must run while the first operator is the only one.
    // The same holds for kd_users_msg below.
    database.execute(
        u"INSERT INTO kd_users (account, password) SELECT 'chen.jing', password FROM kd_users"_s);
    // last_insert_rowid() is the id of the account just added, so no other insert may come between
    // these two statements.
    database.execute(
        uR"(
        INSERT INTO kd_users_msg (userid, realname, telphone, ho_id, ho_name, faceid, userstat, usertype)
        SELECT last_insert_rowid(), '陈医生', '13600130007', ho_id, ho_name, 2, userstat, usertype
        FROM kd_users_msg)"_s);
}

void addAll(SqlConnection& database) {
    // One row serves all patients. It starts with the fields of a default new-patient request, and
    // whatever differs between patients has to be set again in each round of the loop, or the
    // value of the patient before would stay.
    SqlRow values = SqlRow::of(REQ_cmd_newpeople_req());
    database.execute(u"UPDATE kd_hospital SET ho_name = '视光中心' WHERE ho_id = 1"_s);
    // The id stays in the row for every addPatient() below, so the operator has to be added before
    // the patients.
    values.set(u"userid"_s, addFirstOperator(database, u"王医生"_s, 1));
    addColleague(database);

    QDateTime created = Clock::now();
    for (const QString& line : patients.split(u'\n', Qt::SkipEmptyParts)) {
        // simplified() turns the runs of spaces that align the columns into single ones; otherwise
        // split() would give empty pieces and shift the fields. For the same reason a name can't
        // contain a space.
        QStringList texts = line.simplified().split(u' ');
        for (qsizetype i = 0; i < fields.size(); ++i) values.set(fields[i], texts[i]);
        // The same date as born, but in seconds from the epoch to the start of that day in local
        // time: 2016-03-18 gives 1458259200 where local time is UTC.
        values.set(u"birthday"_s, QDate::fromString(texts[2], Qt::ISODate).startOfDay().toSecsSinceEpoch());
        values.set(u"intervalbreaktime"_s, 300);
        // Made from the hour of creation, so it differs between patients only because created
        // moves by more than an hour each round.
        values.set(u"people_number"_s, created.toString(u"yyMMddHH"_s));
        values.set(u"now"_s, created);
        // The update below finds its row by this id, so the patient has to be added first.
        values.set(u"peopleid"_s, addPatient(database, values));
        database.execute(
            u"UPDATE kd_peoplerelation SET comtimees = :comtimees, trainnum = :trainnum WHERE peopleid = :peopleid"_s,
            values);
        // 49 hours also move the hour of the day: after 24051015 the next number is 24050814. The
        // first patient in the list is the newest, and the last of the 37 came 36 steps, or 73 and
        // a half days, earlier.
        created = created.addSecs(-49 * 3600);  // the next one came two days earlier
    }
    // Runs once, after the loop, because it selects from all of kd_people. The plan is the
    // remainder of the id by 4: patient 5 gets plan 1 and with it four rows, patient 6 gets plan 2
    // and two rows.
    database.execute(plans);
}

}  // namespace

SqlRow firstAccount(SqlConnection& database) {
    // The lowest id comes first, so the colleague, who is added later, isn't the one returned. The
    // LEFT JOIN keeps an account without a row in kd_users_msg; its telphone is then null.
    QString first =
        u"SELECT userid, account, password, telphone FROM kd_users LEFT JOIN kd_users_msg USING (userid) ORDER BY userid"_s;
    auto account = database.querySingle(first);
    if (!account) {
        addAll(database);
        // Asked again, so that a new database gives a row with the same columns as an existing
        // one.
        account = database.querySingle(first);
    }
    // user_version is 0 in a new SQLite database. It is raised only after the history is in, so if
    // adding it throws, the next call tries again.
    if (database.scalar<int>(u"PRAGMA user_version"_s) < 1) {
        addFirstHistory(database, (*account)[u"userid"].integer());
        database.execute(u"PRAGMA user_version = 1"_s);
    }
    // This operator may upload logs, unless the database already says otherwise.
    database.execute(u"UPDATE kd_users_msg SET is_msg = 1 WHERE userid = :userid AND is_msg IS NULL"_s,
                     *account);
    // Read before the update, which changes none of the columns selected here.
    return *account;
}
