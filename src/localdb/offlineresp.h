#pragma once

#include "localdb/sqliteasynchelper.h"
#include "net/request.h"
#include "net/resp.h"

// A server request that is answered from a database, on the tablet or by the clinic server, and all that its
// handler needs for it.
struct OfflineResp {
    std::shared_ptr<const TcpRequest> ClientTcpRequest;
    SQLiteAsyncHelper& Helper;
    quint16 code;  // of every reply: Error::AnsweredHere on the tablet, else 0
    std::function<void(const QByteArray&)> dispatch;  // takes the replies, one message body each

    quint32 UserID() const;  // the operator who asks; 0 before the login
    // Named arguments for statements: the request's fields, ":userid" (the operator), ":now" (local time)
    // and, in place of a text message that nobody sends, ":verificationCode" with its ":verificationId".
    SqlRow values() const;

    void reply(int protocol, const Record& model = EmptyModel()) const;
};

// Most requests are answered by statements alone. In them the request's fields and the other values() stand
// by name, and what they select fills the reply's fields of the same names.

// Replies with a list: the rows, then a closing message.
struct ListHandler {
    enum Rows { All, Page };  // a page: :pagecon rows, and :curpage counts from 1
    enum Total { Sent, Matching };

    int items;  // the message with the rows; the closing one completes it
    QString columns;
    QString from;  // the tables, and the condition behind WHERE
    QString order = {};
    Rows rows = All;
    Total total = Sent;      // what the closing message counts
    bool emptyItems = true;  // send the rows also when there are none

    // More of the closing message. When it selects nothing, there is no closing message.
    QString closing = {};
};

// Replies with one message, which repeats the request's fields as far as it has them.
struct ReplyHandler {
    int success;
    QStringList changes = {};  // all of them are stored or none

    // The rest of the reply. When it selects nothing, there is no reply.
    QString answer = {};

    // When this selects something, nothing changes and the reply is a refusal.
    int refusal = 0;
    QString refuses = {};
};

// For a handler in code that has more values than the request. The tables' rows outlive every request.
Routine answerWith(const ListHandler& handler, OfflineResp resp, SqlRow values);
Routine answerWith(const ReplyHandler& handler, OfflineResp resp, SqlRow values);
Routine answerWith(const ListHandler&&, OfflineResp, SqlRow) = delete;
Routine answerWith(const ReplyHandler&&, OfflineResp, SqlRow) = delete;

struct OfflineHandler {
    int request;
    std::variant<ListHandler, ReplyHandler, Routine (*)(OfflineResp)> answer;
};

// Begins to answer the request; the replies follow while the owner lives. Nothing when no handler has it.
std::shared_ptr<Run> answerOffline(const Owner& owner, const OfflineResp& resp);
