// Patients. All clinics share a patient's row. A relation with state 1 lists the patient in one clinic, and
// has the trainings that are left there.

#include "core/logger.h"
#include "localdb/handlers/handlers.h"
#include "net/messages/patients.h"

// Condition for the relation that lists a patient in the operator's own clinic. It is put after an
// AND and needs :userid among the values. An operator without a row in kd_users_msg falls back to
// clinic 0, which the recharge statements shut out with their extra ho_id > 0.
static const QString listed = u"state = 1 AND ho_id = "_s + operatorsClinic;

// What the patient form sends, as columns and as values.
static const QString profile =
    uR"(
    telphone, realname, sex, birthday, lrighteye, llefteye, jrighteye, jlefteye, ldc, lds, lquguang, rquguang,
    rdc, rds, pupillarydispro)"_s;
// Matches profile place by place, so a column added there needs its value at the same place here.
// The birthday comes from :born, a date that withDerived makes, because :birthday is the number
// from the message. Rows used with this text must therefore go through withDerived first.
static const QString profileValues =
    uR"(
    :telphone, :realname, :sex, :born, :lrighteye, :llefteye, :jrighteye, :jlefteye, :ldc, :lds, :lquguang,
    :rquguang, :rdc, :rds, :pupillarydis)"_s;

// Appends a row and leaves the older ones, so that each state of the form stays on record. It
// needs :peopleid, which addPatient has only after its first insert.
static const QString addHistory =
    format(u"INSERT INTO kd_peopleclinicalhis (peopleid, createtime, {0}) VALUES (:peopleid, :now, {1})",
           profile, profileValues);

// Adds what is stored beside the form's values: the birthday as a date, and the places of the corrected
// acuities in their list, with which the older kind of examination starts.
static SqlRow withDerived(SqlRow values) {
    // Best acuity first, so a smaller place means a better eye. The places are stored with the
    // patient, so reordering this list or inserting an entry would change the meaning of rows
    // already written.
    static const QStringList acuities =
        u"1.5 1.2 1.0 0.8 0.7 0.6 0.5 0.4 0.3 0.25 0.2 0.15 0.12 0.1"_s.split(u' ');
    auto place = [&](QStringView eye) {
        // The comparison is by text: "1.5" gives place 1, "0.8" gives 4 and "0.1" gives 14, but
        // "1" isn't found although "1.0" is listed.
        qsizetype found = acuities.indexOf(values[eye].text());
        // Places count from 1. An empty or unlisted acuity gets 2, the place of "1.2"; the answer
        // to cmd_peopleinfo_req puts the same 2 for a missing value.
        return found < 0 ? 2 : found + 1;
    };
    // The smaller place is the better eye: with 0.5 on the left (7) and 0.8 on the right (4), both
    // becomes 4.
    auto left = place(u"jlefteye"), right = place(u"jrighteye"), both = std::min(left, right);
    Logger::Log_Yellow(format(u"jlefteye:{0},jrighteye:{1},left:{2},right:{3},eye:{4}",
                              values[u"jlefteye"].text(), values[u"jrighteye"].text(), left, right, both));
    // addPatient stores all three places, and eyeSight a second time as nra_pra_picsize.
    // updatePatient uses eyeSight alone, for nra_pra_picsize, so the exam_ columns keep what they
    // had.
    values.set(u"leftSight"_s, left);
    values.set(u"rightSight"_s, right);
    values.set(u"eyeSight"_s, both);
    // East of Greenwich, 1 January 1970 begins before second 0: the unsigned field holds a negative number.
    values.set(u"born"_s, QDateTime::fromSecsSinceEpoch(values[u"birthday"].to<qint32>()));
    return values;
}

// Both arguments are SQL expressions that go into the text as they are, such as ":peopleid", not
// values. The default for isload copies the column of the default row; another expression replaces
// it for all copied rows. The caller's values must include :now.
QString copyOfDefaultArguments(const QString& patient, const QString& isload) {
    // The NOT EXISTS is checked per checktype, so arguments that a patient already has stay
    // untouched, and running the statement again fills only the gaps.
    return format(
        uR"(
        INSERT INTO kdvex_peoplecheckarg (peopleid, checktype, arg, leftpicsize, rightpicsize, bothpicsize,
                                          checktime, isload, createtime)
        SELECT {0}, checktype, arg, leftpicsize, rightpicsize, bothpicsize, checktime, {1}, :now
        FROM kdvex_peoplecheckargnormal n
        WHERE NOT EXISTS (SELECT 1 FROM kdvex_peoplecheckarg
                          WHERE peopleid = {0} AND checktype = n.checktype))",
        patient, isload);
}

// Writes the patient's row first, because the other tables refer to its id, then the arguments,
// the relation to the clinic, the history and the default check arguments. It doesn't look for an
// existing patient; newPatient does that before it calls this.
qint64 addPatient(SqlConnection& database, SqlRow values) {
    // Has to precede the first insert, which already uses :born, :leftSight, :rightSight and
    // :eyeSight.
    values = withDerived(values);
    database.execute(format(uR"(
        INSERT INTO kd_people ({0}, createtime, updatetime, exam_leftSightParam, exam_rightSightParam,
                               exam_eyeSightParam, nra_pra_picsize, intervalbreaktime, hospitalcode)
        VALUES ({1}, :now, :now, :leftSight, :rightSight, :eyeSight, :eyeSight, :intervalbreaktime,
                :people_number))",
                            profile, profileValues),
                     values);
    qint64 id = database.insertedId();
    // From here on the same row of values serves the remaining statements, which all name
    // :peopleid.
    values.set(u"peopleid"_s, id);
    // Starting arguments, the same for each new patient except for pupillarydispro. That one is
    // kept here and in kd_people, so whatever changes it has to write both tables, as
    // updatePatient and cmd_peoplechangejp_req do.
    database.execute(
        uR"(
        INSERT INTO kd_peoplearg (peopleid, pupillarydispro, adjust, adjusttime, scieropia, scieropiatime,
                                  tongshishi, tongshishitime, ronghe, ronghetime, litishi, litishitime,
                                  lefteye, righteye, ResponseTime, fuse, fusionsize,
                                  glassindexl, glassindexr, esizeindexl, esizeindexr)
        VALUES (:peopleid, :pupillarydis, 1, 900, 1, 900, 1, 900, 1, 900, 1, 900, 1, 1, 1, 2, 0,
                1, 1, 1, 1))"_s,
        values);
    // Lists the patient in the operator's clinic with no trainings left; cmd_peoplerecharge_req
    // adds them later. The state isn't named, so it comes from the table's default.
    database.execute(format(uR"(
        INSERT INTO kd_peoplerelation (userid, peopleid, createtime, trainnum, comtimees, ho_id)
        VALUES (:userid, :peopleid, :now, 0, 0, {0}))",
                            operatorsClinic),
                     values);
    database.execute(addHistory, values);
    database.execute(copyOfDefaultArguments(u":peopleid"_s), values);
    return id;
}

// Refuses a patient whose telephone and name are already listed in some clinic, not just the
// operator's own. Such a patient joins a further clinic through cmd_peoplesomebind_req, which adds
// a relation instead of a second row.
static Replies newPatient(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    // Counts relations, not patients: someone listed in two clinics gives 2, so only the
    // comparison with 0 matters. A patient whose relations all have state 0 isn't counted and
    // doesn't block a new row.
    int known = database.scalar<int>(
        uR"(
        SELECT count(*) FROM kd_people p JOIN kd_peoplerelation r ON r.peopleid = p.peopleid AND r.state = 1
        WHERE p.telphone = :telphone AND p.realname = :realname)"_s,
        values);
    if (known > 0) {
        Model_cmd_newpeople_err refusal;
        refusal.szDescribe = 1;
        return {newReply(cmd_newpeople_err, refusal)};
    }
    addPatient(database, values);
    return {newReply(cmd_newpeople_suc)};
}

// Changes the form's values of an existing patient in both tables and appends them to the history.
// What depends on the request is worked out here and handed to the fixed statements as values.
static Replies updatePatient(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    // Built once and reused, so it must hold nothing that belongs to a single request. The refusal
    // looks for the telephone and name together, but lets the request pass when the patient
    // already has that telephone: a new name under the old number goes through, while moving to a
    // number and name that are already stored is refused.
    static const ReplyHandler update{
        .success = cmd_peopleupdate_suc,
        .changes = {format(uR"(
            UPDATE kd_people SET ({0}, nra_pra_picsize, updatetime, intervalbreaktime, checkstatuspro,
                                  trainstatuspro, hospitalcode)
                               = ({1}, :eyeSight, :now, :intervalbreaktime, :checkstatus,
                                  :trainstatus, :people_number)
            WHERE peopleid = :peopleid)",
                           profile, profileValues),
                    u"UPDATE kd_peoplearg SET pupillarydispro = :pupillarydis WHERE peopleid = :peopleid"_s,
                    addHistory},
        .refusal = cmd_peopleupdate_err,
        .refuses =
            uR"(
            SELECT 1 AS ErrorCode FROM kd_people
            WHERE telphone = :telphone AND realname = :realname
              AND NOT EXISTS (SELECT 1 FROM kd_people
                              WHERE telphone = :telphone AND peopleid = :peopleid))"_s,
    };
    SqlRow changed = withDerived(values);
    // The message's number can't express every birthday: a missing one reads 0. When the number comes back
    // unchanged, the stored birthday stays.
    auto known = database.querySingle(
        uR"(
        SELECT birthday FROM kd_people
        WHERE peopleid = :peopleid AND ifnull(strftime('%s', birthday, 'utc'), 0) & 0xFFFFFFFF = :birthday)"_s,
        values);
    // The mask in the query turns the stored seconds into the message's unsigned form: -86400
    // becomes 4294880896. A stored null counts as 0, so a birthday of 0 in the message keeps the
    // null instead of writing 1 January 1970.
    if (known) changed.set(u"born"_s, known->at(0));
    return update(database, changed);
}

// Removing a patient only sets the relation's state to 0. Binding sets it back to 1 and inserts a
// relation only where the clinic has none, so the trainings left there survive a removal.
std::span<const OfflineHandler> patientHandlers() {
    // The details are also given for a patient listed only in another clinic, but the sort puts
    // the operator's own relation first, so that its trainnum is preferred. A recharge writes its
    // record and raises trainnum under the same condition, so neither happens without the other: 3
    // left and a paynum of 10 give 13.
    static const OfflineHandler handlers[] = {
        {cmd_peoplelist_req,
         ListHandler{
             .items = cmd_peoplelist_suc,
             .columns = uR"(
                 r.userid AS uid, r.peopleid, p.telphone, p.realname, r.trainnum, r.comtimees,
                 p.trainstatuspro AS trainstatus, p.checkdays, p.checkstatuspro AS checkstatus,
                 p.intervalbreaktime, strftime('%s', p.lasttraintime, 'utc') AS lasttraintime)"_s,
             // CROSS JOIN: patients first, in the order of their index, so that a full page ends the search.
             .from = format(uR"(
                 kd_people p CROSS JOIN kd_peoplerelation r ON r.peopleid = p.peopleid
                 WHERE r.state = 1 AND r.ho_id = {0}
                   AND (p.realname LIKE '%' || :fuzzystr || '%' OR p.telphone LIKE '%' || :fuzzystr || '%'
                        OR p.hospitalcode LIKE '%' || :fuzzystr || '%'))",
                            operatorsClinic),
             .order = u"p.createtime DESC, p.peopleid DESC"_s,
             .rows = ListHandler::Page,
             .total = ListHandler::Matching,
             .emptyItems = false,
         }},
        {cmd_peopleinfo_req,
         ReplyHandler{
             .success = cmd_peopleinfo_suc,
             .answer = format(uR"(
                 SELECT p.*, :userid AS userid, r.trainnum, r.comtimees,
                        strftime('%s', p.birthday, 'utc') AS birthday, p.hospitalcode AS people_number,
                        p.pupillarydispro AS pupillarydis, p.trainstatuspro AS trainstatus,
                        p.checkstatuspro AS checkstatus,
                        ifnull(p.exam_tongshishi, 999) AS exam_tongshishi,
                        ifnull(p.exam_rh_fucou, 999) AS exam_rh_fucou,
                        ifnull(abs(p.exam_rh_divide), 999) AS exam_rh_divide,
                        ifnull(p.exam_stere, 999) AS exam_stere,
                        ifnull(p.exam_leftSightParam, 2) AS exam_leftSightParam,
                        ifnull(p.exam_rightSightParam, 2) AS exam_rightSightParam,
                        ifnull(p.exam_eyeSightParam, 2) AS exam_eyeSightParam,
                        ifnull(p.levelpos, '0') AS levelpos, ifnull(p.verticalpos, '0') AS verticalpos
                 FROM kd_people p JOIN kd_peoplerelation r ON r.peopleid = p.peopleid
                 WHERE r.state = 1 AND p.peopleid = :peopleid
                 ORDER BY r.ho_id = {0} DESC, r.id)",
                              operatorsClinic),
         }},
        {cmd_newpeople_req, CodeHandler{newPatient}},
        {cmd_peopleupdate_req, CodeHandler{updatePatient}},
        {cmd_peoplechangejp_req,
         ReplyHandler{
             .success = cmd_peoplechangejp_suc,
             .changes =
                 {u"UPDATE kd_people SET pupillarydispro = :Pupillarydis WHERE peopleid = :PeopleId"_s,
                  u"UPDATE kd_peoplearg SET pupillarydispro = :Pupillarydis WHERE peopleid = :PeopleId"_s},
             .answer = u"SELECT :userid AS userid FROM kd_peoplearg WHERE peopleid = :PeopleId"_s,
         }},
        {cmd_peoplechangedomeye_req,
         ReplyHandler{
             .success = cmd_peoplechangedomeye_suc,
             .changes = {u"UPDATE kd_people SET dominanteye = :dominanteye WHERE peopleid = :peopleid"_s},
             .answer = u"SELECT :userid AS userid FROM kd_people WHERE peopleid = :peopleid"_s,
         }},
        {cmd_peoplesome_req,
         ReplyHandler{
             .success = cmd_peoplesome_suc,
             .answer = uR"(
                 SELECT peopleid AS pid, telphone AS phone, :verificationCode AS code,
                        :verificationId AS codeId
                 FROM kd_people WHERE telphone = :Telphone AND realname = :Name ORDER BY peopleid)"_s,
             .refusal = cmd_peoplesome_err,
             .refuses = uR"(
                 SELECT 1 WHERE NOT EXISTS (SELECT 1 FROM kd_people
                                            WHERE telphone = :Telphone AND realname = :Name))"_s,
         }},
        {cmd_peoplesomebind_req,
         ReplyHandler{
             .success = cmd_peoplesomebind_suc,
             .changes = {format(uR"(
                 UPDATE kd_peoplerelation SET state = 1 WHERE peopleid = :peopleid AND ho_id = {0})",
                                operatorsClinic),
                         format(uR"(
                 INSERT INTO kd_peoplerelation (userid, peopleid, createtime, ho_id)
                 SELECT :userid, :peopleid, :now, {0}
                 WHERE NOT EXISTS (SELECT 1 FROM kd_peoplerelation
                                   WHERE peopleid = :peopleid AND ho_id = {0}))",
                                operatorsClinic)},
             .refusal = cmd_peoplesomebind_err,
             .refuses = u"SELECT 1 WHERE :code <> :verificationCode OR :codeid <> :verificationId"_s,
         }},
        {cmd_peopledel_req,
         ReplyHandler{
             .success = cmd_peopledel_suc,
             .changes = {u"UPDATE kd_peoplerelation SET state = 0 WHERE peopleid = :pid AND "_s + listed},
         }},
        {cmd_peoplerecharge_req,
         ReplyHandler{
             .success = cmd_peoplerecharge_suc,
             .changes = {format(uR"(
                 INSERT INTO kd_peoplerechargelist (peopleid, createtime, paynum, userid)
                 SELECT :peopleid, :now, :paynum, :userid
                 WHERE EXISTS (SELECT 1 FROM kd_peoplerelation
                               WHERE peopleid = :peopleid AND ho_id > 0 AND {0}))",
                                listed),
                         format(uR"(
                 UPDATE kd_peoplerelation SET trainnum = ifnull(trainnum, 0) + :paynum
                 WHERE peopleid = :peopleid AND ho_id > 0 AND {0})",
                                listed)},
             .answer = u"SELECT trainnum FROM kd_peoplerelation WHERE peopleid = :peopleid AND "_s + listed,
         }},
        {cmd_peoplerechargelist_req,
         ListHandler{
             .items = cmd_peoplerechargelist_suc,
             .columns =
                 u":userid AS userid, peopleid, strftime('%s', createtime, 'utc') AS createtime, paynum"_s,
             .from = u"kd_peoplerechargelist r WHERE peopleid = :peopleid"_s,
             .order = u"r.createtime, r.id"_s,
             .rows = ListHandler::Page,
             .total = ListHandler::Matching,
         }},
    };
    // The span only points at the table, which therefore has to be static to outlive the call.
    return handlers;
}
