#pragma once

#include <span>

#include "localdb/sql/sqliteasynchelper.h"
#include "net/request.h"
#include "net/resp.h"

using Bodies = QList<QByteArray>;  // of messages

// A server request that is answered from a database, on the tablet or by the clinic server.
struct OfflineResp {
    std::shared_ptr<const TcpRequest> ClientTcpRequest;
    SQLiteAsyncHelper& Helper;
    quint16 code;  // of every reply: Error::AnsweredHere on the tablet, else 0
    std::function<void(const QByteArray&)> dispatch;  // takes the replies, one message body each

    // Runs in the handler's place, on the database's thread and in the same transaction, and decides whether
    // to call the handler: for what must be stored together with the handler's changes.
    using Around = std::function<Bodies(SqlConnection&, const std::function<Bodies()>& answer)>;
    Around around = {};

    quint32 UserID() const;  // the operator who asks; 0 before the login
    // Named arguments for statements: the request's fields, ":userid" (the operator), ":now" (local time)
    // and, in place of a text message that nobody sends, ":verificationCode" with its ":verificationId".
    SqlRow values() const;
};

struct Reply {
    int protocol;
    std::shared_ptr<Record> model;
    quint16 code = 0;  // what the tablet is to tell the operator
};
using Replies = QList<Reply>;

// A reply whose fields are the values of the same names.
Reply newReply(int protocol, const SqlRow& values = {});

template <std::derived_from<Record> Model>
Reply newReply(int protocol, Model model) {
    return {protocol, std::make_shared<Model>(std::move(model))};
}
template <class Item>
Reply newPage(int protocol, QList<Item> items) {
    ListPage<Item> page;
    page.itemList = std::move(items);
    return newReply(protocol, std::move(page));
}

// A handler runs on the database's thread. Either all that it changes is stored, or nothing, and then there
// is no reply.
//
// Most requests are answered by statements alone. In them the request's fields and the other values() stand
// by name, and what they select fills the reply's fields of the same names.

// Replies with a list: the rows, then a closing message.
struct ListHandler {
    enum Rows { All, Page };  // a page: :pagecon rows, and :curpage counts from 1
    enum Total { Sent, Matching };

    int items;                 // the message with the rows; the closing one completes it
    QStringList changes = {};  // made first
    QString columns;
    QString from;  // the tables, and the condition behind WHERE
    QString order = {};
    Rows rows = All;
    Total total = Sent;      // what the closing message counts
    bool emptyItems = true;  // send the rows also when there are none
    QString closing = {};    // more of the closing message, if it selects anything

    Replies operator()(SqlConnection& database, const SqlRow& values) const;
};

// Replies with one message, which repeats the request's fields as far as it has them.
struct ReplyHandler {
    int success;
    QStringList changes = {};

    // The rest of the reply. When it selects nothing, there is no reply.
    QString answer = {};

    // When this selects something, nothing changes and the reply is a refusal.
    int refusal = 0;
    QString refuses = {};

    Replies operator()(SqlConnection& database, const SqlRow& values) const;
};

struct CodeHandler {
    enum Access { Changes, Reads };

    Replies (*answer)(SqlConnection& database, const SqlRow& values, const TcpRequest& request);
    Access access = Changes;
};

struct OfflineHandler {
    int request;
    std::variant<ListHandler, ReplyHandler, CodeHandler> answer;
};

// For the handlers of peers and of libraries above this one. Their table must outlive every request.
void addHandlers(std::span<const OfflineHandler> handlers);
bool hasHandler(int request);
bool changesData(int request);  // also when its handler does so only at times

// The replies to a request that has a handler, without dispatching them. Throws what the handler throws.
Answer<Bodies> offlineReplies(const OfflineResp& resp);

// Begins to answer the request; the replies follow while the owner lives. nullptr: there is no handler.
std::shared_ptr<Run> answerOffline(const Owner& owner, const OfflineResp& resp);
