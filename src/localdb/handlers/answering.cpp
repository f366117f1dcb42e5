/*
 * Finds the handler of a request and turns what it selects or computes into message bodies. The
 * request, its named values and the handler are packed into a Job, which runs on the database's
 * thread, inside a transaction if the handler may change data. The finished bodies come back to a
 * coroutine that dispatches them in order. All requests share one table of handlers, filled on
 * first use and extended by addHandlers().
 */
#include "localdb/handlers/answering.h"

#include <QHash>

#include "core/deployment.h"
#include "core/logger.h"
#include "localdb/handlers/handlers.h"
#include "platform/clock.h"

quint32 OfflineResp::UserID() const {
    auto* request = dynamic_cast<const TcpUserRequest*>(ClientTcpRequest.get());
    return request ? request->OperatorId : 0;
}

SqlRow OfflineResp::values() const {
    SqlRow values = SqlRow::of(*ClientTcpRequest);
    values.set(u"userid"_s, UserID());
    values.set(u"verificationCode"_s, Deployment::text("verificationCode"));
    values.set(u"verificationId"_s, 8888);
    // Read once a request, so all its statements store the same time.
    values.set(u"now"_s, Clock::now());
    return values;
}

Reply newReply(int protocol, const SqlRow& values) {
    const RecordType* type = messageType(protocol)->record();
    // A message type without a record gets an empty model, so callers can fill and write any reply
    // alike.
    Reply reply{protocol, type ? type->make() : std::make_unique<EmptyModel>()};
    values.fill(*reply.model);
    return reply;
}

Replies ListHandler::operator()(SqlConnection& database, const SqlRow& values) const {
    for (const QString& change : changes) database.execute(change, values);

    Reply page = newReply(items);
    const Field* field = page.model->recordType().field(u"itemList");
    void* list = field->in(*page.model);
    QString sql = format(u"SELECT {0} FROM {1}", columns, from);
    if (!order.isEmpty()) sql += u" ORDER BY "_s + order;
    // With 10 rows a page, page 3 skips 20. Page 0 gives -10, which the mask turns into
    // 4294967286; SQLite would take a negative offset as 0 and send the first page.
    if (rows == Page)  // page 0 is past every row
        sql += u" LIMIT :pagecon OFFSET (:pagecon * (:curpage - 1)) & 0xFFFFFFFF"_s;
    database.readInto(*field->type.list, list, sql, values);

    qsizetype count = field->type.list->size(list);
    Replies replies;
    if (count > 0 || emptyItems) replies += page;
    // Counts without the page's limit: of 23 matching rows a page of 10 is sent, but 23 is
    // reported.
    if (total == Matching) count = database.scalar<int>(u"SELECT COUNT(*) FROM "_s + from, values);

    Reply last = newReply(messageType(items)->completeProtocol, values);
    SqlRow more = closing.isEmpty() ? SqlRow() : database.querySingle(closing, values).value_or(SqlRow());
    more.set(u"totalnum"_s, count);
    more.fill(*last.model);
    return replies += last;
}

Replies ReplyHandler::operator()(SqlConnection& database, const SqlRow& values) const {
    // Has to come before the changes, so that a refused request leaves the data as it was.
    if (!refuses.isEmpty()) {
        if (auto reason = database.querySingle(refuses, values)) {
            Reply reply = newReply(refusal, values);
            reason->fill(*reply.model);
            return {reply};
        }
    }
    for (const QString& change : changes) database.execute(change, values);
    Reply reply = newReply(success, values);
    if (!answer.isEmpty()) {
        auto rest = database.querySingle(answer, values);
        if (!rest) {
            Logger::Log_Yellow(u"未找到匹配的用户数据"_s);
            return {};
        }
        rest->fill(*reply.model);
    }
    return {reply};
}

namespace {

QHash<int, const OfflineHandler*>& handlers() {
    static auto handlers = [] {
        QHash<int, const OfflineHandler*> all;
        for (auto table :
             {accountHandlers(), patientHandlers(), planHandlers(), trainingHandlers(), templateHandlers()})
            for (const OfflineHandler& handler : table) all.insert(handler.request, &handler);
        // Inserting replaces an earlier entry for the same request, so the later table wins, and
        // addHandlers() can override a handler in the same way.
        return all;
    }();
    return handlers;
}

// What goes to the database's thread.
struct Job {
    const OfflineHandler* handler;
    std::shared_ptr<const TcpRequest> request;
    SqlRow values;
    quint16 code;
    OfflineResp::Around around;
};

Replies repliesOf(SqlConnection& database, const Job& job) {
    const auto& answer = job.handler->answer;
    if (auto* code = std::get_if<CodeHandler>(&answer))
        return code->answer(database, job.values, *job.request);
    if (auto* list = std::get_if<ListHandler>(&answer)) return (*list)(database, job.values);
    return std::get<ReplyHandler>(answer)(database, job.values);
}

Bodies work(SqlConnection& database, const Job& job) {
    // Replies are written to bytes here, still on the database's thread. The handler's code is
    // merged with the request's by OR, so a reply can say both that it was answered here and what
    // went wrong.
    auto answer = [&] {
        Bodies bodies;
        for (const Reply& reply : repliesOf(database, job))
            bodies += writeReply(reply.protocol, job.request->TcpIndex, job.code | reply.code, *reply.model);
        return bodies;
    };
    return job.around ? job.around(database, answer) : answer();
}

// Takes its argument by value, because the coroutine goes on after its caller has returned and
// needs dispatch then.
Routine answer(OfflineResp resp) {
    auto done = offlineReplies(resp);
    const Bodies bodies = co_await done;
    for (const QByteArray& body : bodies) resp.dispatch(body);
}

}  // namespace

void addHandlers(std::span<const OfflineHandler> more) {
    for (const OfflineHandler& handler : more) handlers().insert(handler.request, &handler);
}

bool hasHandler(int request) { return handlers().contains(request); }

// Decides whether offlineReplies() opens a transaction. A CodeHandler that only reads must say so,
// or it gets one too.
bool changesData(int request) {
    const OfflineHandler* handler = handlers().value(request);
    if (!handler) return false;
    if (auto* code = std::get_if<CodeHandler>(&handler->answer)) return code->access == CodeHandler::Changes;
    if (auto* list = std::get_if<ListHandler>(&handler->answer)) return !list->changes.isEmpty();
    return !std::get<ReplyHandler>(handler->answer).changes.isEmpty();
}

Answer<Bodies> offlineReplies(const OfflineResp& resp) {
    int protocol = resp.ClientTcpRequest->GetProtocol();
    // The request must have a handler, as the job uses the pointer untested; answerOffline()
    // checks this first. The values are collected here, before the work moves to the other thread.
    Job job{handlers().value(protocol), resp.ClientTcpRequest, resp.values(), resp.code, resp.around};
    return changesData(protocol) ? resp.Helper.TransactionAsync(work, job) : resp.Helper.RunAsync(work, job);
}

std::shared_ptr<Run> answerOffline(const Owner& owner, const OfflineResp& resp) {
    return hasHandler(resp.ClientTcpRequest->GetProtocol()) ? start(owner, answer(resp)) : nullptr;
}
