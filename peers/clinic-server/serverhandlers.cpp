/*
 * Adds to the answers of the shared handlers what keeps the tablets' databases in step. The two
 * start handlers run the usual preparation and, if it succeeds, replace its reply by pages of SQL
 * statements and a completing message with the reply's values. answerAndPush does the same for
 * changes: it watches the rows around the answer and collects messages for the operators of the
 * clinic.
 */
#include "clinic-server/serverhandlers.h"

#include "clinic-server/statements.h"
#include "examrules/course.h"
#include "localdb/handlers/handlers.h"
#include "localdb/sql/rows.h"
#include "net/messages/account.h"
#include "net/messages/examinations.h"
#include "net/messages/trainings.h"

// The statements in pages, and the message that completes them, with these values.
template <class Item>
static Replies pagesOf(int page, const QStringList& statements, SqlRow values) {
    constexpr qsizetype perPage = 20;
    Replies replies;
    // 45 statements make pages of 20, 20 and 5, and the completing message says 45. Without
    // statements there is no page, only that message with 0.
    for (qsizetype first = 0; first < statements.size(); first += perPage) {
        QList<Item> items;
        for (const QString& statement : statements.mid(first, perPage)) items.emplaceBack().set(statement);
        replies += newPage(page, items);
    }
    values.set(u"totalnum"_s, statements.size());
    return replies += newReply(messageType(page)->completeProtocol, values);
}

Bodies answerAndPush(SqlConnection& database, int request, const SqlRow& values,
                     const std::function<Bodies()>& answer, Push& push) {
    // Must be made before answer() runs, because it notes the values as they stand before the
    // change. The statements are read after it.
    ChangeWatch watch(database, request, values);
    Bodies replies = answer();
    QStringList statements = watch.statements();
    // An unwatched request, or one that changed nothing, leaves push as it was.
    if (statements.isEmpty()) return replies;
    for (const Reply& message : pagesOf<Model_cmd_sqlupdate_sucItem>(cmd_sqlupdate_suc, statements, {}))
        push.messages += writeReply(message.protocol, 0, 0, *message.model);
    for (const SqlRow& row : database.query(
             u"SELECT userid FROM kd_users_msg WHERE ifnull(ho_id, 0) = "_s + operatorsClinic, values))
        push.operators += row.at(0).to<quint32>();
    return replies;
}

static Replies examinationWithStatements(SqlConnection& database, const SqlRow& values,
                                         const TcpRequest& request) {
    Reply start = prepareExamination(database, values, request).first();
    // Any other reply means that the examination didn't start, and it goes out alone, without
    // statements.
    if (start.protocol != cmd_peoplechecksql_over) return {start};
    SqlRow started = SqlRow::of(*start.model);
    // The reply's values bring the new checkindex, but patientStatements also looks for the
    // operator.
    started.set(u"userid"_s, values[u"userid"]);
    return pagesOf<Model_cmd_peoplechecksql_sucItem>(
        cmd_peoplechecksql_suc,
        patientStatements(database, started) + examinationStatements(database, started), started);
}

static Replies trainingWithStatements(SqlConnection& database, const SqlRow& values,
                                      const TcpRequest& request) {
    Replies start = prepareTraining(database, values, request);
    if (start.isEmpty() || start.first().protocol != cmd_peoplestarttrainpre_over) return start;
    return pagesOf<Model_cmd_peoplestarttrainpre_sucItem>(
        cmd_peoplestarttrainpre_suc, patientStatements(database, values), SqlRow::of(*start.first().model));
}

std::span<const OfflineHandler> serverHandlers() {
    // The array is static because the span only points to it and is used after the return.
    static const OfflineHandler handlers[] = {
        {cmd_peoplechecksql_req, CodeHandler{examinationWithStatements}},
        {cmd_peoplestarttrainpre_req, CodeHandler{trainingWithStatements}},
    };
    return handlers;
}
