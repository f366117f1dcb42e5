// The course of a training day, and its records.

#include "localdb/handlers/handlers.h"
#include "localdb/handlers/progression.h"
#include "localdb/sql/rows.h"
#include "patients/gametypes.h"

// Dates a result by the time it was reported with, but never later than the present. With now at
// 10:05, a reported 10:00 replaces it, while 10:10 is ignored. A timestamp of 0 leaves now as it
// is. Both times are compared as text, which works because one format with the largest unit first
// sorts like the times themselves.
SqlRow asReported(SqlRow values) {
    if (qint64 seconds = values[u"cratetimestamp"].integer()) {
        SqlValue reported = QDateTime::fromSecsSinceEpoch(seconds);
        if (reported.text() < values[u"now"].text()) values.set(u"now"_s, reported);
    }
    return values;
}

// The argument is SQL text, not a value, and may bring date() modifiers along, as the record list
// does with 'unixepoch' and 'localtime'. For 2024-05-03 10:00 the range runs from 2024-05-03 up
// to, but not including, 2024-05-04. A row that holds just the date 2024-05-03 is inside it.
static QString onDayOf(const QString& time) {
    return format(u"createtime >= date({0}) AND createtime < date({0}, '+1 day')", time);
}

// Writes one record for the result, then adds its time to the patient's total for that day. The
// day is that of :now, which asReported() may have moved back, so a late report counts for the day
// of the training.
void storeTrainingResult(SqlConnection& database, const SqlRow& values) {
    // A bare word is both the column and the value's name; column=name takes the value from
    // another name, so createtime=now stores :now as the time of the record.
    static const auto columns = columnsOf(
        uR"(
        peopleid createtime=now traintype traintime sumtime accuracy correctcount wrongcount totalcount
        averageperiod picsize=PPicSize leftposmirror leftnegmirror rightposmirror rightnegmirror
        exam_tongshishi exam_rh_fucou exam_stere score EyeNMT sightingmarktype tj_responsetime
        tj_locksightingmarksize tj_lockglass stimulatebackground=tss_stimulatebackground
        alternateflashingtime=tss_alternateflashingtime fusiontype speed levelpos verticalpos fusiondivide
        fusionconverge stere isflash inhibitionarg stepspan picsizetype fusiontraintype gameid poripicsize
        noripicsize npicsize poscorrectcount postotalcount posaccuracy negcorrectcount negtotalcount
        negaccuracy relax nervous)"_s);
    SqlRow result = rowOf(columns, values);
    result.set(u"exam_rh_divide"_s, values[u"exam_rh_divide"].to<qint32>());  // divergence may be negative
    result.set(u"mactype"_s, 1);
    // Set after rowOf(), so for this type the mark type replaces whatever picsizetype the request
    // brought.
    if (values[u"traintype"].integer() == GAME_TYPE_ENUM::PN_READING_TRAIN)
        result.set(u"picsizetype"_s, values[u"sightingmarktype"]);
    insertRow(database, u"kdvex_peopletrainlist"_s, result);

    // A patient has one total a day, whichever operators were there.
    int raised = database.execute(format(uR"(
        UPDATE kdvex_peopledaytrainlist SET playtime = ifnull(playtime, 0) + :traintime
        WHERE rowid = (SELECT rowid FROM kdvex_peopledaytrainlist WHERE peopleid = :peopleid AND {0}))",
                                         onDayOf(u":now"_s)),
                                  values);
    // No row changed means that this is the patient's first result of the day. The new row then
    // gets date(:now) as its createtime, which lies exactly on the lower bound of onDayOf(), so
    // the next result finds it and raises it instead.
    if (raised) return;
    database.execute(
        uR"(
        INSERT INTO kdvex_peopledaytrainlist (userid, peopleid, createtime, playtime)
        VALUES (:userid, :peopleid, date(:now), :traintime))"_s,
        values);
}

// Nobody trains the same item twice in the time that it takes once.
static bool isRepeated(SqlConnection& database, const SqlRow& values) {
    // Compares everything that identifies an item, and the distance in seconds between the two
    // times. With a traintime of 300 and a record at 10:00:00, the same result at 10:04:00 is a
    // repeat (240 < 300), and at 10:05:00 it is new. A traintime of 0 is never a repeat, nor is a
    // record from the day before.
    return database.scalar<bool>(format(uR"(
        SELECT count(*) FROM kdvex_peopletrainlist
        WHERE peopleid = :peopleid AND {0} AND traintype = :traintype AND traintime = :traintime
          AND EyeNMT = :EyeNMT AND fusiontype = :fusiontype
          AND abs(strftime('%s', createtime, 'utc') - strftime('%s', :now, 'utc')) < :traintime)",
                                        onDayOf(u":now"_s)),
                                 values);
}

// The check for a repeat must come before the record is stored, or the result would find itself. A
// repeat is not stored, yet it gets the same success reply as a new result.
static Replies takeResult(SqlConnection& database, const SqlRow& asked, const TcpRequest&) {
    SqlRow values = asReported(asked);
    auto number = [&](QStringView name) { return values[name].to<quint32>(); };
    bool isNew = !isRepeated(database, values);
    if (isNew) storeTrainingResult(database, values);

    quint32 patient = number(u"peopleid");
    quint32 code = planItemCode(number(u"traintype"), number(u"EyeNMT"), number(u"fusiontype"));
    // The plan's rows are found by the combined code, not by the request's traintype. A repeat
    // adds 0 to playtime but still sets sumtime back to 0.
    database.execute(
        uR"(
        UPDATE kdvex_peopletrainold SET sumtime = 0, playtime = ifnull(playtime, 0) + ?
        WHERE peopleid = ? AND traintype = ?)"_s,
        isNew ? number(u"traintime") : 0, patient, code);

    auto lock = database.querySingle(u"SELECT is_lockscheme FROM kd_people WHERE peopleid = ?"_s, patient);
    // A tablet that has missed the start of the day doesn't have the patient, and the day goes on all the
    // same.
    if (lock && lock->at(0).integer() == 0) advancePlan(database, code, values);
    // The reply is filled by field name and calls the patient Pid, while the request says
    // peopleid.
    values.set(u"Pid"_s, patient);
    return {newReply(cmd_peopletrainup_suc, values)};
}

// The end of a training touches three tables. With state 0, lasttraintime becomes the time of the
// newest record, or :now when there is none; with another state it stays. In the operator's clinic
// comtimees rises by one, from NULL to 1, and trainnum falls by one but not below zero: 3 becomes
// 2, 0 stays 0. A pause only sets trainstatuspro to 2.
std::span<const OfflineHandler> trainingHandlers() {
    // In the record list, a :kind of 0 takes every type, and another one takes the types whose
    // number begins with it: 2 matches 2, 21 and 205. Missing exam_rh values become 999 when a
    // kind is asked for and 0 otherwise. The order names d.createtime and r.createtime in full,
    // because the plain name is also the selected column in epoch seconds.
    static const OfflineHandler handlers[] = {
        {cmd_peopletrainup_req, CodeHandler{takeResult}},
        {cmd_peopleendtrain_req,
         ReplyHandler{
             .success = cmd_peopleendtrain_suc,
             .changes = {uR"(
                 UPDATE kd_people SET trainstatuspro = 0, lasttraintime = iif(:state = 0, ifnull(
                     (SELECT max(createtime) FROM kdvex_peopletrainlist WHERE peopleid = :peopleid), :now),
                     lasttraintime)
                 WHERE peopleid = :peopleid)"_s,
                         uR"(
                 UPDATE kd_peoplerelation
                 SET comtimees = ifnull(comtimees, 0) + 1, trainnum = iif(trainnum >= 1, trainnum - 1, trainnum)
                 WHERE peopleid = :peopleid AND state = 1 AND ho_id = )"_s +
                             operatorsClinic,
                         u"UPDATE kdvex_peopletrainold SET sumtime = 0 WHERE peopleid = :peopleid"_s},
             .answer = u"SELECT :peopleid AS Pid"_s,
         }},
        {cmd_peoplepausetrain_req,
         ReplyHandler{
             .success = cmd_peoplepausetrain_suc,
             .changes = {u"UPDATE kd_people SET trainstatuspro = 2 WHERE peopleid = :peopleid"_s},
         }},
        {cmd_peopletraininginfo_req,
         ListHandler{
             .items = cmd_peopletraininginfo_suc,
             .columns = u"peopleid, sort, traintype, sumplaytime AS sumtime, eyeNMT, playtime"_s,
             .from = u"kdvex_peopletrainold WHERE peopleid = :peopleid"_s,
             .order = u"rowid"_s,
         }},
        {cmd_peopletraindaylist_req,
         ListHandler{
             .items = cmd_peopletraindaylist_suc,
             .columns = uR"(
                 :userid AS uid, peopleid, strftime('%s', createtime, 'utc') AS createtime,
                 playtime AS traintime)"_s,
             .from = uR"(
                 kdvex_peopledaytrainlist d
                 WHERE peopleid = :peopleid
                   AND date(d.createtime) BETWEEN date(:starttime, 'unixepoch', 'localtime')
                                              AND date(:endtime, 'unixepoch', 'localtime'))"_s,
             .order = u"d.createtime DESC"_s,
             .rows = ListHandler::Page,
             .total = ListHandler::Matching,
         }},
        {cmd_peopletrainlist_req,
         ListHandler{
             .items = cmd_peopletrainlist_suc,
             .columns = uR"(
                 *, :userid AS userid, strftime('%s', createtime, 'utc') AS createtime,
                 leftposmirror AS lefteyepositive, leftnegmirror AS lefteyenegative,
                 rightposmirror AS righteyepositive, rightnegmirror AS righteyenegative,
                 ifnull(exam_rh_fucou, iif(:kind, 999, 0)) AS exam_rh_fucou,
                 ifnull(abs(exam_rh_divide), iif(:kind, 999, 0)) AS exam_rh_divide,
                 ifnull(levelpos, '0') AS levelpos, ifnull(verticalpos, '0') AS verticalpos,
                 ifnull(fusiondivide, 999) AS fusiondivide, ifnull(fusionconverge, 999) AS fusionconverge,
                 ifnull(poripicsize, picsize) AS poripicsize, ifnull(noripicsize, picsize) AS noripicsize,
                 ifnull(npicsize, picsize) AS npicsize, correctcount AS correct, wrongcount AS wrong)"_s,
             .from = format(uR"(
                 kdvex_peopletrainlist r
                 WHERE peopleid = :peopleid AND {0} AND (:kind = 0 OR traintype LIKE :kind || '%'))",
                            onDayOf(u":starttime, 'unixepoch', 'localtime'"_s)),
             .order = u"r.createtime DESC, r.rowid DESC"_s,
             .rows = ListHandler::Page,
             .total = ListHandler::Matching,
             .closing = uR"(
                 SELECT *, strftime('%s', birthday, 'utc') AS birthday FROM kd_people
                 WHERE peopleid = :peopleid)"_s,
         }},
    };
    return handlers;
}
