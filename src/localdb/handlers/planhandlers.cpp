// Training plans. A training works through a snapshot of the plan, in which sumtime 0 marks what is done.

#include "localdb/handlers/handlers.h"
#include "localdb/sql/queryrecords.h"
#include "localdb/sql/rows.h"
#include "net/messages/trainings.h"
#include "patients/gametypes.h"
#include "patients/playerunit.h"

// What an item of a plan has, as columns, as the values of a request and as the fields of a reply.
static const QString item =
    uR"(
    traintype, sumtime, eyeNMT, picsize, sightingmarktype, lefteyepositive, lefteyenegative, righteyepositive,
    righteyenegative, tj_responsetime, tj_locksightingmarksize, tj_lockglass, tss_stimulatebackground,
    tss_alternateflashingtime, fusiontype, speed, fusiondivide, fusionconverge, stere, isflash, inhibitionarg,
    stepspan, picsizetype, fusiontraintype)"_s;
// Matches item place by place, so both lists must change together. Some names differ from their
// columns, such as :ppicsize for picsize and :iinhibitionarg for inhibitionarg. negpicsize is in
// neither list; the statements that need it add it themselves.
static const QString itemValues =
    uR"(
    :traintype, :sumtime, :eyeNMT, :ppicsize, :sightingmarktype, :lefteyepositive, :lefteyenegative,
    :righteyepositive, :righteyenegative, :tj_responsetime, :tj_locksightingmarksize, :tj_lockglass,
    :stimulatebackground, :tss_alternateflashingtime, :fusiontype, :speed, :fusiondivide, :fusionconverge,
    :stere, :isFlash, :iinhibitionarg, :stepspan, :picsizetype, :fusiontraintype)"_s;
// Serves the plan and its snapshot alike, so both tables need the columns named here. Nulls are
// replaced for the reply: a picsize of 3 without a negpicsize gives 3 for both sizes, and missing
// fusion limits read 999.
static const QString itemFields =
    uR"(
    *, picsize AS ppicsize, ifnull(negpicsize, picsize) AS npicsize,
    tss_stimulatebackground AS stimulatebackground, inhibitionarg AS iinhibitionarg,
    ifnull(levelpos, '0') AS levelpos, ifnull(verticalpos, '0') AS verticalpos,
    ifnull(fusiondivide, 999) AS fusiondivide, ifnull(fusionconverge, 999) AS fusionconverge)"_s;

// Places begin at 1, and no two items share one. Otherwise an item couldn't be moved.
static const QString lastPlace =
    u"(SELECT ifnull(max(sort), 0) + 1 FROM kdvex_peopletrain WHERE peopleid = :peopleid)"_s;

// The names in the item become columns of two tables, so it may hold only columns that both have.
// It is taken by value because a place may be filled in.
void putPlanItem(SqlConnection& database, SqlRow item) {
    database.execute(u"DELETE FROM kdvex_peopletrain WHERE peopleid = :peopleid AND traintype = :traintype"_s,
                     item);
    // Comes after the delete, so the replaced item no longer counts. With places 1, 2 and 3,
    // replacing the item at 3 gives 3 again, while replacing the one at 1 gives 4.
    if (item[u"sort"].integer() == 0)
        item.set(u"sort"_s, database.scalar<int>(u"SELECT "_s + lastPlace, item));
    insertRow(database, u"kdvex_peopletrain"_s, item);
    insertRow(database, u"kdvex_peopletrainhis"_s, item);
}

// Builds the handler that changes an item or adds it when the plan lacks it. The update and the
// insert both run, and the insert's NOT EXISTS makes it do nothing when the item is there.
static ReplyHandler changeItem() {
    // The items whose place this one takes
    QStringList codes;
    for (quint32 code : codesOfSimultaneousVision) codes += QString::number(code);
    // Ready to follow a table's name, for the plan and for its history. The last condition makes
    // it match nothing when the requested item isn't in the list itself, so other items never push
    // one out.
    const QString rival = format(
        uR"(
        WHERE peopleid = :peopleid AND traintype <> :traintype AND traintype IN ({0}) AND :traintype IN ({0}))",
        codes.join(u','));
    // With a rival at place 2 the new item gets 2; without one, min gives null and the item goes
    // last.
    const QString newPlace =
        format(u"ifnull((SELECT min(sort) FROM kdvex_peopletrain {0}), {1})", rival, lastPlace);
    // The order matters: the insert reads the rival's place before the delete removes it, and the
    // history copies the stored row last, with the place it ended up with. A :sort of 0 leaves an
    // existing item where it is.
    return {
        .success = cmd_peopletrainchange_suc,
        .changes = {format(uR"(
            UPDATE kdvex_peopletrain
            SET (sort, updatetime, negpicsize, {0})
              = (iif(:sort, :sort, sort), :now, :npicsize, {1})
            WHERE peopleid = :peopleid AND traintype = :traintype)",
                           item, itemValues),
                    format(uR"(
            INSERT INTO kdvex_peopletrain
              (peopleid, sort, createtime, updatetime, negpicsize, {0})
            SELECT :peopleid, {2}, :now, :now, :npicsize, {1}
            WHERE NOT EXISTS (SELECT 1 FROM kdvex_peopletrain
                              WHERE peopleid = :peopleid AND traintype = :traintype))",
                           item, itemValues, newPlace),
                    u"DELETE FROM kdvex_peopletrain"_s + rival,
                    u"UPDATE kdvex_peopletrainhis SET state = 1"_s + rival,
                    format(uR"(
            INSERT INTO kdvex_peopletrainhis (peopleid, sort, createtime, negpicsize, {0})
            SELECT peopleid, sort, :now, negpicsize, {0} FROM kdvex_peopletrain
            WHERE peopleid = :peopleid AND traintype = :traintype LIMIT 1)",
                           item)},
        .answer = format(uR"(
            SELECT {0} FROM kdvex_peopletrain WHERE peopleid = :peopleid AND traintype = :traintype)",
                         itemFields),
    };
}

// Takes the snapshot and marks the patient as training. Gives the reason when the training can't begin.
static QString beginTraining(SqlConnection& database, const SqlRow& values) {
    auto patient = database.querySingle<DB_PeopleStatusResult>(
        uR"(
        SELECT trainstatuspro AS trainstatus, checkstatuspro AS checkstatus FROM kd_people
        WHERE peopleid = :peopleid)"_s,
        values);
    // An empty text means that nothing stands in the way. An unknown patient gets it too, without
    // a snapshot or a change of status.
    if (!patient) return {};
    if (patient->checkstatus == ServerCheck::Running) return u"正在检查中，请稍后。"_s;
    if (patient->trainstatus == ServerDay::Training) return u"正在训练中，请稍后。"_s;
    if (patient->trainstatus != ServerDay::None) return {};  // a paused training goes on with its snapshot

    // Reached only when no training is under way, so no unfinished snapshot is lost.
    database.execute(u"DELETE FROM kdvex_peopletrainold WHERE peopleid = :peopleid"_s, values);
    // Copying in the order of rowid gives the snapshot the plan's order, by which
    // cmd_peopletrainoldinfo_req lists it. sumplaytime receives the planned seconds as well, so
    // they remain known when sumtime becomes 0.
    int items = database.execute(format(uR"(
        INSERT INTO kdvex_peopletrainold
          (peopleid, createtime, updatetime, sort, levelpos, verticalpos, sumplaytime, negpicsize, {0})
        SELECT peopleid, createtime, updatetime, sort, levelpos, verticalpos, sumtime,
               ifnull(negpicsize, picsize), {0}
        FROM kdvex_peopletrain WHERE peopleid = :peopleid ORDER BY rowid)",
                                        item),
                                 values);
    // Returns before the status changes, so the patient can start once the plan has an item.
    if (items == 0) return u"请添加训练方案。"_s;
    database.execute(u"UPDATE kd_people SET trainstatuspro = 1 WHERE peopleid = :peopleid"_s, values);
    return {};
}

static Replies startTraining(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    static const ReplyHandler started{
        .success = cmd_peoplestarttrain_suc,
        .answer =
            uR"(
            SELECT peopleid AS Pid, stere, ifnull(exam_tongshishi, 999) AS exam_tongshishi,
                   ifnull(exam_rh_fucou, 999) AS exam_rh_fucou,
                   ifnull(abs(exam_rh_divide), 999) AS exam_rh_divide, ifnull(exam_stere, 999) AS exam_stere,
                   ifnull(levelpos, '0') AS levelpos, ifnull(verticalpos, '0') AS verticalpos,
                   ifnull(fusiondivide, 999) AS fusiondivide, ifnull(fusionconverge, 999) AS fusionconverge
            FROM kd_people WHERE peopleid = :peopleid)"_s,
    };
    Model_cmd_peoplestarttrain_err refusal;
    refusal.err = beginTraining(database, values);
    if (!refusal.err.isEmpty()) return {newReply(cmd_peoplestarttrain_err, refusal)};
    return started(database, values);
}

// Does all that startTraining does, including the snapshot and the status, and only renames the
// outcome.
Replies prepareTraining(SqlConnection& database, const SqlRow& values, const TcpRequest& request) {
    Replies replies = startTraining(database, values, request);
    // The fields are carried over by way of a row, since the new protocol has its own message
    // type. Anything but a success becomes the error reply.
    for (Reply& reply : replies)
        reply = newReply(reply.protocol == cmd_peoplestarttrain_suc ? cmd_peoplestarttrainpre_over
                                                                    : cmd_peoplestarttrainpre_err,
                         SqlRow::of(*reply.model));
    return replies;
}

std::span<const OfflineHandler> planHandlers() {
    // All four values must fit, so a request with an outdated place or eye removes nothing.
    static const QString chosen =
        u"WHERE peopleid = :peopleid AND traintype = :traintype AND sort = :sort AND eyeNMT = :eyeNMT"_s;
    // The plan is listed by rowid, not by sort. The snapshot's list leaves out items with sumtime
    // 0, so it shows only what is still to be done.
    static const OfflineHandler handlers[] = {
        {cmd_peopletrainchange_req, changeItem()},
        {cmd_peopletraindel_req,
         ReplyHandler{
             .success = cmd_peopletraindel_suc,
             .changes = {u"DELETE FROM kdvex_peopletrain "_s + chosen,
                         u"UPDATE kdvex_peopletrainhis SET state = 1 "_s + chosen},
         }},
        {cmd_peopletraininfo_req,
         ListHandler{
             .items = cmd_peopletraininfo_suc,
             .columns = itemFields,
             .from = u"kdvex_peopletrain WHERE peopleid = :peopleid"_s,
             .order = u"rowid"_s,
             .emptyItems = false,
         }},
        {cmd_peopletrainoldinfo_req,
         ListHandler{
             .items = cmd_peopletrainoldinfo_suc,
             .columns = itemFields,
             .from = u"kdvex_peopletrainold WHERE peopleid = :peopleid AND sumtime > 0"_s,
             .order = u"rowid"_s,
         }},
        {cmd_peoplelockscheme_req,
         ReplyHandler{
             .success = cmd_peoplelockscheme_suc,
             .changes = {u"UPDATE kd_people SET is_lockscheme = :is_lockscheme WHERE peopleid = :peopleid"_s},
             .answer = u"SELECT peopleid FROM kd_people WHERE peopleid = :peopleid"_s,
         }},
        {cmd_peoplestarttrain_req, CodeHandler{startTraining}},
        {cmd_peoplestarttrainpre_req, CodeHandler{prepareTraining}},
    };
    return handlers;
}
