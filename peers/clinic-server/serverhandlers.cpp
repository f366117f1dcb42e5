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
    ChangeWatch watch(database, request, values);
    Bodies replies = answer();
    QStringList statements = watch.statements();
    if (statements.isEmpty()) return replies;
    for (const Reply& message : pagesOf<Model_cmd_sqlupdate_sucItem>(cmd_sqlupdate_suc, statements, {}))
        push.messages += writeReply(message.protocol, 0, 0, *message.model);
    for (const SqlRow& row : database.query(
             u"SELECT userid FROM kd_users_msg WHERE ifnull(ho_id, 0) = "_s + operatorsClinic, values))
        push.operators += row.at(0).to<quint32>();
    return replies;
}

static Replies prepareExamination(SqlConnection& database, const SqlRow& values, const TcpRequest& request) {
    Reply start = startExamination(database, values, request).first();
    SqlRow started = SqlRow::of(*start.model);
    if (start.protocol != cmd_peoplestartcheck_suc) return {newReply(cmd_peoplechecksql_err, started)};
    return pagesOf<Model_cmd_peoplechecksql_sucItem>(
        cmd_peoplechecksql_suc,
        patientStatements(database, started) + examinationStatements(database, started), started);
}

static Replies prepareTraining(SqlConnection& database, const SqlRow& values, const TcpRequest& request) {
    Replies start = startTraining(database, values, request);
    if (start.isEmpty()) return {};
    SqlRow started = SqlRow::of(*start.first().model);
    if (start.first().protocol != cmd_peoplestarttrain_suc)
        return {newReply(cmd_peoplestarttrainpre_err, started)};
    return pagesOf<Model_cmd_peoplestarttrainpre_sucItem>(cmd_peoplestarttrainpre_suc,
                                                          patientStatements(database, values), started);
}

void addManualRecord(SqlConnection& database, const SqlRow& values) {
    QList<Column> columns = columnsOf(u"peopleid createtime=now"_s);
    for (const Column& test :
         columnsOf(u"hirschbeng covertest dlp nlp aca bcc nrapra amp senadjustment npc rifr crfr worth4"_s))
        columns += columnsOf(format(u"{0} {0}arg", test.name));
    insertRow(database, u"kd_manualentry"_s, rowOf(columns, values));
}

static Replies takeManualRecord(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    addManualRecord(database, values);
    return {newReply(cmd_manualentryt_suc)};
}

std::span<const OfflineHandler> serverHandlers() {
    static const OfflineHandler handlers[] = {
        {cmd_peoplechecksql_req, CodeHandler{prepareExamination}},
        {cmd_peoplestarttrainpre_req, CodeHandler{prepareTraining}},
        {cmd_manualentry_req, CodeHandler{takeManualRecord}},
    };
    return handlers;
}
