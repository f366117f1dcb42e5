/*
 * Answers the requests around examinations from the local database. One table pairs each command
 * with its handler, many of which are just SQL for the changes, the answer and the refusal. These
 * requests share the patient's row in kd_people: cmd_peopleexam_req writes the starting values
 * there and sets checkstatuspro to 1, cmd_peoplechecking_req reads them back, and
 * cmd_peoplecheckend_req sets checkstatuspro to 0. Manual records are kept apart from this, in
 * kd_manualentry.
 */
#include "examrules/examinationhandlers.h"

#include "examrules/course.h"
#include "examrules/report.h"
#include "examrules/trendlists.h"
#include "localdb/handlers/handlers.h"
#include "localdb/sql/rows.h"

// The values with which the older kind of examination starts. The patient's row keeps them.
static const QString selection =
    uR"(
    adjust_check, simultaneousvision_check, fusion_check, stereopsis_check, nra_pra_check, exam_leftSightParam,
    exam_rightSightParam, exam_eyeSightParam, eyepos_check, rightsort, leftsort, eyesort, adjusttime,
    is_horizontal, is_vertical, nra_pra_picsize, sort)"_s;

// Derives the parameters from the column list, so that names and values keep the same order.
// simplified() first turns line breaks and indents into single spaces, so that ", " stands between
// the names throughout; "rightsort, leftsort" then becomes ":rightsort, :leftsort". The first name
// has no separator before it and gets its colon separately.
static QString selectionValues() { return u':' + selection.simplified().replace(u", "_s, u", :"_s); }

// `patient` is the name of a parameter, such as ":peopleid", not the patient's number, and is
// pasted into the SQL as text. The join adds the columns of one row of kd_peoplecheckarg; if that
// table were empty, there would be no row at all. checkIndex is NULL before the patient's first
// examination.
static QString examinationState(QStringView patient) {
    return format(
        uR"(
        SELECT {1}, checkdays, checkstatuspro AS checkstate, a.*,
               (SELECT max(id) FROM kdvex_peoplecheckhis WHERE peopleid = {0}) AS checkIndex
        FROM kd_people, (SELECT * FROM kd_peoplecheckarg LIMIT 1) a WHERE peopleid = {0})",
        patient, selection);
}

// When the patient has no such record, the reply is empty, and even its peopleid is 0.
static Replies manualRecord(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    // Both the id and the patient must match, so the id of another patient's record counts as not
    // found.
    auto record = database.querySingle(
        u"SELECT * FROM kd_manualentry WHERE id = :id AND peopleid = :peopleid"_s, values);
    if (!record) return {newReply(cmd_manualentryt_idsuc)};
    // The record was found just before, and the LEFT JOIN keeps its row even when kd_people has no
    // such patient, so there is a row to dereference. An inner join would break this. With 'utc',
    // SQLite reads the stored text as local time and gives Unix seconds.
    record->set(
        *database.querySingle(uR"(
        SELECT :userid AS userid, strftime('%s', m.createtime, 'utc') AS createtime, realname, sex,
               strftime('%s', birthday, 'utc') AS birthday, telphone, lrighteye, llefteye, jrighteye, jlefteye,
               ldc, lds, lquguang, rquguang, rdc, rds
        FROM kd_manualentry m LEFT JOIN kd_people USING (peopleid) WHERE m.id = :id)"_s,
                              values));
    return {newReply(cmd_manualentryt_idsuc, *record)};
}

void addManualRecord(SqlConnection& database, const SqlRow& values) {
    QList<Column> columns = columnsOf(u"peopleid createtime=now"_s);
    // Each test fills two columns: "npc" gives "npc npcarg", which columnsOf() splits at the
    // space.
    for (const Column& test :
         columnsOf(u"hirschbeng covertest dlp nlp aca bcc nrapra amp senadjustment npc rifr crfr worth4"_s))
        columns += columnsOf(format(u"{0} {0}arg", test.name));
    insertRow(database, u"kd_manualentry"_s, rowOf(columns, values));
}

static Replies takeManualRecord(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    addManualRecord(database, values);
    return {newReply(cmd_manualentryt_suc)};
}

std::span<const OfflineHandler> examinationHandlers() {
    // Shared by the UPDATE and the answer of cmd_peoplecheckarg_up, so that the client gets back
    // the row that was just written.
    static const QString oneArgument = u"WHERE peopleid = :Peopleid AND checktype = :checktype"_s;
    // cmd_peopleexam_req is refused while trainstatuspro or checkstatuspro is 1; with both at 1
    // the text speaks of the training. In cmd_peoplecheckarg_up the copy of the default arguments
    // comes before the UPDATE, which changes only rows that exist. The lists of examinations and
    // manual records leave out a record made exactly at either end of the period, and sort by id
    // after the time, so that records of the same second keep their order from page to page.
    static const OfflineHandler handlers[] = {
        {cmd_peoplestartcheck_req, CodeHandler{startExamination}},
        {cmd_peoplechecksql_req, CodeHandler{prepareExamination}},
        {cmd_manualentry_req, CodeHandler{takeManualRecord}},
        {cmd_peoplenextcheckarg_req, CodeHandler{nextCheck, CodeHandler::Reads}},
        {cmd_peoplecheckmsgup_req, CodeHandler{takeCheckResult}},
        {cmd_peoplecheckid_req, CodeHandler{examinationReport, CodeHandler::Reads}},
        {cmd_peoplechecktypelist_req, CodeHandler{chosenResultsReport, CodeHandler::Reads}},
        {cmd_peoplecheckend_req,
         ReplyHandler{
             .success = cmd_peoplecheckend_suc,
             .changes = {u"UPDATE kd_people SET checkstatuspro = 0 WHERE peopleid = :peopleid"_s},
             .answer = u"SELECT (SELECT checkdays FROM kd_people WHERE peopleid = :peopleid) AS CheckDays"_s,
         }},
        {cmd_peopleexam_req,
         ReplyHandler{
             .success = cmd_peoplecheck_suc,
             .changes = {format(
                 u"UPDATE kd_people SET (checkstatuspro, {0}) = (1, {1}) WHERE peopleid = :peopleid",
                 selection, selectionValues())},
             .answer = examinationState(u":peopleid"),
             .refusal = cmd_peoplecheck_err,
             .refuses = uR"(
                 SELECT iif(trainstatuspro = 1, '正在训练中，请稍后。', '正在检查中，请稍后。') AS err
                 FROM kd_people WHERE peopleid = :peopleid AND 1 IN (trainstatuspro, checkstatuspro))"_s,
         }},
        {cmd_peoplechecking_req,
         ReplyHandler{
             .success = cmd_peoplechecking_suc,
             .answer = examinationState(u":PeopleId"),
         }},
        {cmd_peoplechecklist_req,
         ListHandler{
             .items = cmd_peoplechecklist_suc,
             .columns = uR"(
                 :userid AS userid, peopleid, id, strftime('%s', createtime, 'utc') AS createtime, realsortarg)"_s,
             .from = uR"(
                 kdvex_peoplecheckhis h
                 WHERE peopleid = :peopleid AND realsortarg IS NOT NULL
                   AND h.createtime > datetime(:starttime, 'unixepoch', 'localtime')
                   AND h.createtime < datetime(:endtime, 'unixepoch', 'localtime'))"_s,
             .order = u"h.createtime DESC, id DESC"_s,
             .rows = ListHandler::Page,
             .total = ListHandler::Matching,
         }},
        {cmd_peopleronghelist_req, fusionResults()},
        {cmd_peoplelitishilist_req, stereoResults()},
        {cmd_peopleadjusteyelist_req, facilityResults()},
        {cmd_peopleadjustlist_req, CodeHandler{facilityOverview, CodeHandler::Reads}},
        {cmd_manualentryt_listreq,
         ListHandler{
             .items = cmd_manualentryt_listsuc,
             .columns = u":userid AS userid, peopleid, id, strftime('%s', createtime, 'utc') AS createtime"_s,
             .from = uR"(
                 kd_manualentry m
                 WHERE peopleid = :peopleid AND m.createtime > datetime(:createtime, 'unixepoch', 'localtime')
                   AND m.createtime < datetime(:endtime, 'unixepoch', 'localtime'))"_s,
             .order = u"m.createtime DESC, id DESC"_s,
             .rows = ListHandler::Page,
         }},
        {cmd_manualentryt_idreq, CodeHandler{manualRecord, CodeHandler::Reads}},
        {cmd_peoplecheckarg_req,
         ListHandler{
             .items = cmd_peoplecheckarg_suc,
             .changes = {copyOfDefaultArguments(u":Peopleid"_s)},
             .columns = u"*, :userid AS userid"_s,
             .from = u"kdvex_peoplecheckarg WHERE peopleid = :Peopleid"_s,
             .order = u"rowid"_s,
         }},
        {cmd_peoplecheckarg_up,
         ReplyHandler{
             .success = cmd_peoplecheckargup_suc,
             .changes = {copyOfDefaultArguments(u":Peopleid"_s, u":isload"_s),
                         uR"(
                 UPDATE kdvex_peoplecheckarg
                 SET (arg, leftpicsize, rightpicsize, bothpicsize, checktime, isload)
                   = (:arg, :leftpicsize, :rightpicsize, :bothpicsize, :checktime, :isload) )"_s +
                             oneArgument},
             .answer = u"SELECT * FROM kdvex_peoplecheckarg "_s + oneArgument,
         }},
    };
    // The result only points at the array, which is static and so outlives the call.
    return handlers;
}
