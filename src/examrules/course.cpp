/*
 * Leads an examination from its start through its checks to a new training plan.
 * startExamination() opens it, nextCheck() tells the device what to run, and takeCheckResult()
 * stores what came back and closes the examination after the last check. The state between
 * requests is in the database: sortarg holds the planned checks, temparg those already reported,
 * and checkstatuspro whether the patient has an open examination. A result must therefore be
 * recorded before the next check is looked up.
 */
#include "examrules/course.h"

#include "examrules/plan.h"
#include "examrules/progress.h"
#include "examrules/results.h"
#include "localdb/handlers/handlers.h"
#include "net/messages/examinations.h"
#include "patients/gametypes.h"

Replies startExamination(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    // The history row has to stay the last insert, because the answer takes its id from
    // last_insert_rowid(). In the refusal query, the LEFT JOIN from a single row yields a row even
    // for an unknown patient, so that case can be reported as well. A patient in both training and
    // examination gets '1', since CASE stops at the first match.
    static const ReplyHandler start{
        .success = cmd_peoplestartcheck_suc,
        .changes = {u"UPDATE kd_people SET checkstatuspro = 1 WHERE peopleid = :Peopleid"_s,
                    copyOfDefaultArguments(u":Peopleid"_s),
                    uR"(
            INSERT INTO kdvex_peoplecheckhis (peopleid, sortarg, isload, createtime)
            VALUES (:Peopleid, :Arg, :IsLoad, :now))"_s},
        .answer = u"SELECT last_insert_rowid() AS checkIndex"_s,
        .refusal = cmd_peoplestartcheck_err,
        .refuses =
            uR"(
            SELECT CASE WHEN peopleid IS NULL THEN '未查询到 kd_people 记录'
                        WHEN trainstatuspro = 1 THEN '1'
                        WHEN checkstatuspro = 1 THEN '2' END AS err
            FROM (SELECT 1) LEFT JOIN kd_people ON peopleid = :Peopleid WHERE err IS NOT NULL)"_s,
    };
    return start(database, values);
}

// This really starts the examination, with its database changes; only the protocol of the answer
// differs. A startExamination() afterwards would meet checkstatuspro = 1, the case for refusal
// '2'.
Replies prepareExamination(SqlConnection& database, const SqlRow& values, const TcpRequest& request) {
    Reply start = startExamination(database, values, request).first();
    return {newReply(
        start.protocol == cmd_peoplestartcheck_suc ? cmd_peoplechecksql_over : cmd_peoplechecksql_err,
        SqlRow::of(*start.model))};
}

// toUInt() gives 0 on failure too, but 0 has a meaning of its own for both callers, so failure is
// reported separately.
static std::optional<quint32> numberOf(const QString& entry) {
    bool isNumber;
    quint32 number = entry.toUInt(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

Replies nextCheck(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    // The LEFT JOIN keeps the examination if the user has no row in kd_users_msg, and ifnull
    // supplies defaults, such as 2 for voicespeed. The examination's isload is renamed to demo
    // because the row of arguments merged in later has an isload too.
    auto state = database.querySingle(
        uR"(
        SELECT sortarg, temparg, h.isload AS demo, p.peopleid, pupillarydispro AS pupillarydis,
               ifnull(levelpos, '0') AS levelpos, ifnull(voicecontrol, 1) AS voicecontrol,
               ifnull(keyboardcontrol, 1) AS keyboardcontrol, ifnull(voicespeed, 2) AS voicespeed,
               ifnull(fuzzypoint, 2) AS fuzzypoint,
               (SELECT count(*) FROM kdvex_peoplecheckworth
                WHERE checkindex = h.id AND result IN (0, 1)) AS suppressions
        FROM kdvex_peoplecheckhis h JOIN kd_people p USING (peopleid)
             LEFT JOIN kd_users_msg ON userid = :userid
        WHERE h.id = :Checkindex AND h.peopleid = :Peopleid)"_s,
        values);
    if (!state) return {};
    QString planned = (*state)[u"sortarg"].text();
    QString entry = FindNextNumber(planned, (*state)[u"temparg"].text());
    auto number = numberOf(entry);
    if (!number) return {};

    Model_cmd_peoplenextcheckarg_suc reply;
    values.fill(reply);
    reply.checktype = checkGameType(*number);
    const SubCheck* check = *number == 0 ? nullptr : subCheck(*number);
    // Number 0 and checks that need no argument are answered with the check type alone.
    if (!check || check->argument.isEmpty()) return {newReply(cmd_peoplenextcheckarg_suc, reply)};

    SqlRow stored =
        database
            .querySingle(u"SELECT * FROM kdvex_peoplecheckarg WHERE peopleid = ? AND checktype = ?"_s,
                         reply.peopleid, *number)
            .value_or(SqlRow());
    state->set(stored);
    // While isload is 1, the preliminary check runs in place of the planned one. Its result makes
    // record() clear isload without touching temparg, so the next request finds the same entry and
    // gets the real check.
    if (check->gameType == GAME_TYPE_ENUM::ADJUST_CHECK && stored[u"isload"].integer() == 1)
        check = subCheck(checkNumber(GAME_TYPE_ENUM::ADJUST_CHECK_PRE));
    auto argument = deviceArgument(*check, *state);
    if (!argument) return {};
    reply.checktype = check->gameType;
    // Tells whether the plan goes on after this check, by comparing it with the last planned
    // entry.
    reply.next = entry != FindLastCommaNumber(planned);
    reply.arg = *argument;
    return {newReply(cmd_peoplenextcheckarg_suc, reply)};
}

// The checks that follow near vision show what each eye can read, and leave out an eye without a result.
static void fitChecksToSight(SqlConnection& database, const SqlRow& values) {
    static const QStringList acuities = u"1.0 0.8 0.6 0.5 0.4 0.3 0.25 0.2 0.15 0.12 0.1"_s.split(u' ');
    // The size is the position in the list, from 1 to 10: 1.0 gives 1, 0.5 gives 4, and 0.1, the
    // eleventh, is cut to 10. A text not in the list has index -1 and ends up at 1.
    auto size = [](const QString& acuity) {
        return std::clamp<qsizetype>(acuities.indexOf(acuity) + 1, 1, 10);
    };
    const SqlValue& patient = values[u"peopleid"];
    // An eye without acuity gets size 2, and the arg of four checks is rewritten: eyeOrder for 5
    // and 6, eyeBits for 2 and 4.
    auto eye = [&](QStringView field, const QString& eyeOrder, const QString& eyeBits) -> qsizetype {
        QString acuity = values[field].text();
        if (!acuity.isEmpty()) return size(acuity);
        database.execute(
            uR"(
            UPDATE kdvex_peoplecheckarg SET arg = iif(checktype IN (5, 6), ?, ?)
            WHERE peopleid = ? AND checktype IN (2, 4, 5, 6))"_s,
            eyeOrder, eyeBits, patient);
        return 2;
    };
    qsizetype left = eye(u"leftpostime", u"1,,"_s, u"4"_s);
    qsizetype right = eye(u"leftnegtime", u",0,"_s, u"2"_s);
    QString both = values[u"rightpostime"].text();
    // Without a result for both eyes the larger size is taken, so that the weaker eye can read it:
    // 0.5 and 0.8 give 4 and 2, hence 4.
    database.execute(
        uR"(
        UPDATE kdvex_peoplecheckarg SET leftpicsize = ?, rightpicsize = ?, bothpicsize = ?
        WHERE peopleid = ? AND checktype IN (2, 4, 5, 6, 10))"_s,
        left, right, both.isEmpty() ? std::max(left, right) : size(both), patient);
}

// A column name can't be bound as a parameter, so it is formatted into the statement; pass only
// names fixed in the code. NULL || ',' is NULL, so the first entry gets no leading comma: NULL
// becomes 5, then 5,6.
static void append(SqlConnection& database, QStringView list, quint32 number, qint64 examination) {
    database.execute(
        format(u"UPDATE kdvex_peoplecheckhis SET {0} = ifnull({0} || ',', '') || ? WHERE id = ?", list),
        number, examination);
}

// Stores the result, unless it is there already, and notes its check in the examination's lists.
static void record(SqlConnection& database, quint32 number, const SqlRow& values) {
    if (checkGameType(number) == GAME_TYPE_ENUM::ADJUST_CHECK_PRE) {
        database.execute(
            u"UPDATE kdvex_peoplecheckarg SET isload = 0 WHERE peopleid = :peopleid AND checktype = 5"_s,
            values);
        return;
    }
    qint64 examination = values[u"checkindex"].integer(), skip = values[u"IsSkipCheckResult"].integer();
    // Comes before the test for a stored result, so a repeated result is noted twice.
    // takeCheckResult() recognizes repetitions by this.
    append(database, u"temparg", number, examination);

    const SubCheck* check = subCheck(number);
    // A skipped check stores nothing if it may be skipped; otherwise its result is stored despite
    // the skip flag.
    if (check && !check->columns.isEmpty() && !(check->maySkip && skip != 0)) {
        // The first result stays. A repetition also leaves realsortarg, checkdays and the picture
        // sizes alone.
        if (storedResult(database, *check, examination)) return;
        storeResult(database, *check, values);
        if (check->gameType == GAME_TYPE_ENUM::NEAR_VISION_CHECK) fitChecksToSight(database, values);
    }
    // realsortarg lists only checks that were not skipped, whereas temparg has the skipped ones as
    // well.
    if (skip == 0) append(database, u"realsortarg", number, examination);
    if (skip <= 1)
        database.execute(u"UPDATE kd_people SET checkdays = 0 WHERE peopleid = :peopleid"_s, values);
}

Replies takeCheckResult(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    // Must run before the query below, which reads the temparg that this call has just extended.
    quint32 number = checkNumber(values[u"checktype"].to<quint32>());
    record(database, number, asReported(values));

    auto state = database.querySingle(
        uR"(
        SELECT sortarg, temparg, is_lockscheme,
               checkstatuspro = 1 AS isOpen,
               id = (SELECT max(id) FROM kdvex_peoplecheckhis WHERE peopleid = :peopleid) AS isNewest
        FROM kdvex_peoplecheckhis JOIN kd_people USING (peopleid)
        WHERE id = :checkindex AND peopleid = :peopleid)"_s,
        values);
    if (!state) return {};
    Model_cmd_peoplecheckmsgup_suc reply;
    values.fill(reply);

    // After the examination's end, a result opens no further check. The last check's result still makes a new
    // plan, but its repetition doesn't: the operator may have changed the plan since.
    if ((*state)[u"isNewest"].integer()) {
        auto next = numberOf(FindNextNumber((*state)[u"sortarg"].text(), (*state)[u"temparg"].text(),
                                            QString::number(number)));
        if (!next) return {};
        const bool isOpen = (*state)[u"isOpen"].integer();
        reply.next = *next != 0 && isOpen;
        const QStringList passed = (*state)[u"temparg"].text().split(u',');
        // The result just recorded is in the list already, so only a second entry shows a
        // repetition. Splitting at the commas keeps 1 from matching 11.
        const bool isRepeated = passed.count(QString::number(number)) > 1;
        if (*next == 0 && (isOpen || !isRepeated)) {
            // Closing the examination here lets startExamination() accept the patient again.
            database.execute(
                u"UPDATE kd_people SET checkstatuspro = 0, checkdays = 0 WHERE peopleid = :peopleid"_s,
                values);
            // A locked scheme keeps its plan; the examination is closed all the same.
            if ((*state)[u"is_lockscheme"].integer() != 1)
                rebuildPlan(database, reply.peopleid, reply.checkindex);
        }
    }
    return {newReply(cmd_peoplecheckmsgup_suc, reply)};
}
