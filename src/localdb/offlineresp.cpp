/*
 * Looks up the handler for a request by its protocol number, runs the handler's statements and
 * sends the replies. Names tie the steps together: values() supplies the arguments of the
 * statements, and newReply() and the selected rows fill reply fields of the same names. list() and
 * replyTo() only collect replies; the answerWith() coroutines send them in order once the database
 * work is done.
 */
#include "localdb/offlineresp.h"

#include <QHash>

#include "core/deployment.h"
#include "core/logger.h"
#include "localdb/handlers.h"
#include "platform/clock.h"

quint32 OfflineResp::UserID() const {
    auto* request = dynamic_cast<const TcpUserRequest*>(ClientTcpRequest.get());
    return request ? request->OperatorId : 0;
}

// The request's fields go in first, so the operator's id and the other names set here win over a
// field of the same name.
SqlRow OfflineResp::values() const {
    SqlRow values = SqlRow::of(*ClientTcpRequest);
    values.set(u"userid"_s, UserID());
    values.set(u"verificationCode"_s, Deployment::text("verificationCode"));
    values.set(u"verificationId"_s, 8888);
    values.set(u"now"_s, Clock::now());
    return values;
}

void OfflineResp::reply(int protocol, const Record& model) const {
    dispatch(writeReply(protocol, ClientTcpRequest->TcpIndex, code, model));
}

namespace {

struct Reply {
    int protocol;
    std::shared_ptr<Record> model;
};

// A message without a record type gets an EmptyModel, so callers can fill and send the model
// without testing it.
Reply newReply(int protocol, const SqlRow& values) {
    const RecordType* type = messageType(protocol)->record();
    Reply reply{protocol, type ? type->make() : std::make_unique<EmptyModel>()};
    values.fill(*reply.model);
    return reply;
}

// The message with the rows must have an itemList field; the rows are read straight into it.
QList<Reply> list(SqlConnection& database, const ListHandler* handler, const SqlRow& values) {
    Reply items = newReply(handler->items, {});
    const Field* field = items.model->recordType().field(u"itemList");
    void* rows = field->in(*items.model);
    QString sql = format(u"SELECT {0} FROM {1}", handler->columns, handler->from);
    if (!handler->order.isEmpty()) sql += u" ORDER BY "_s + handler->order;
    // With 10 rows a page, page 3 starts at offset 20. Page 0 gives -10, which the mask turns into
    // 4294967286.
    if (handler->rows == ListHandler::Page)  // page 0 is past every row
        sql += u" LIMIT :pagecon OFFSET (:pagecon * (:curpage - 1)) & 0xFFFFFFFF"_s;
    database.readInto(*field->type.list, rows, sql, values);

    // Counts the rows that are sent. Matching replaces it by a count without LIMIT: with 45
    // matches and pages of 10, totalnum is 45.
    qsizetype total = field->type.list->size(rows);
    QList<Reply> replies;
    if (total > 0 || handler->emptyItems) replies += items;
    if (handler->total == ListHandler::Matching)
        total = database.scalar<int>(u"SELECT COUNT(*) FROM "_s + handler->from, values);

    Reply closing = newReply(messageType(handler->items)->completeProtocol, values);
    if (!handler->closing.isEmpty()) {
        auto more = database.querySingle(handler->closing, values);
        if (!more) return replies;
        more->fill(*closing.model);
    }
    SqlRow count;
    count.set(u"totalnum"_s, total);
    count.fill(*closing.model);
    return replies += closing;
}

// The refusal is looked for before any change, and its reply is filled from the request first and
// the reason after, so the reason wins where names coincide.
QList<Reply> replyTo(SqlConnection& database, const ReplyHandler* handler, const SqlRow& values) {
    if (!handler->refuses.isEmpty()) {
        if (auto reason = database.querySingle(handler->refuses, values)) {
            Reply refusal = newReply(handler->refusal, values);
            reason->fill(*refusal.model);
            return {refusal};
        }
    }
    for (const QString& change : handler->changes) database.execute(change, values);
    Reply success = newReply(handler->success, values);
    if (!handler->answer.isEmpty()) {
        auto answer = database.querySingle(handler->answer, values);
        if (!answer) {
            Logger::Log_Yellow(u"未找到匹配的用户数据"_s);
            return {};
        }
        answer->fill(*success.model);
    }
    return {success};
}

using Handlers = QHash<int, const OfflineHandler*>;
// Built at the first request. The pointers stay valid because each table is static in its
// function. If two tables had the same protocol, the later one would win.
const Handlers& handlers() {
    static const Handlers handlers = [] {
        Handlers all;
        for (auto table : {accountHandlers(), patientHandlers(), planHandlers()})
            for (const OfflineHandler& handler : table) all.insert(handler.request, &handler);
        return all;
    }();
    return handlers;
}

}  // namespace

// The request context and the values are copies, since the coroutine goes on after its caller has
// returned. The handler is only referred to and must outlive it.
Routine answerWith(const ListHandler& handler, OfflineResp resp, SqlRow values) {
    const auto replies = co_await resp.Helper.RunAsync(list, &handler, values);
    for (const Reply& reply : replies) resp.reply(reply.protocol, *reply.model);
}

Routine answerWith(const ReplyHandler& handler, OfflineResp resp, SqlRow values) {
    // With changes, the refusal query runs in the same transaction as they do. Without changes no
    // transaction is needed.
    auto work = handler.changes.isEmpty() ? resp.Helper.RunAsync(replyTo, &handler, values)
                                          : resp.Helper.TransactionAsync(replyTo, &handler, values);
    const auto replies = co_await work;
    for (const Reply& reply : replies) resp.reply(reply.protocol, *reply.model);
}

// A handler in code gets the bare request context and builds its own values; the other two kinds
// get values() here.
std::shared_ptr<Run> answerOffline(const Owner& owner, const OfflineResp& resp) {
    const OfflineHandler* handler = handlers().value(resp.ClientTcpRequest->GetProtocol());
    if (!handler) return nullptr;
    if (auto* code = std::get_if<Routine (*)(OfflineResp)>(&handler->answer))
        return start(owner, (*code)(resp));
    if (auto* list = std::get_if<ListHandler>(&handler->answer))
        return start(owner, answerWith(*list, resp, resp.values()));
    return start(owner, answerWith(std::get<ReplyHandler>(handler->answer), resp, resp.values()));
}
