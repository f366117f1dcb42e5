/*
 * Gives the tests of the offline handlers a database with one operator and the means to ask it.
 * Requests go through repliesTo, which runs them with answerOffline, collects the encoded bodies
 * and decodes them; ask and askFor build the request from plain values. The remaining helpers
 * query the tables directly and wait for the result. Both ways use the same database, so a test
 * can compare a reply with what was stored.
 */
#pragma once

#include <gmock/gmock.h>

#include "localdb/handlers/answering.h"
#include "localdb/sql/rows.h"
#include "net/protomanager.h"
#include "support/records.h"
#include "support/support.h"

// A database with its tables and default rows, and one operator (7, of clinic 1) who asks for things.
struct Offline : testing::Test, Owner {
    SQLiteAsyncHelper database{testFolder() + u"/test.db"_s};
    // Pages are kept here too, though repliesTo leaves them out of its result, so a test can count
    // the packets of a list.
    QList<QByteArray> bodies;  // of the last request's replies

    // The inserts are queued behind Init without waiting, and the flag is awaited at the end. A
    // fixture with a SetUp of its own has to call this one first.
    void SetUp() override {
        bool ready = false;
        database.Init([&] { ready = true; }, false, true);
        // The id is shared by the whole program, so it's set anew for each test; one of them
        // changes it.
        TcpUserRequest::SetUserId(7);
        database.ExecuteAsync(u"INSERT INTO kd_users (userid, account, password) VALUES (?,?,?)"_s, 7,
                              u"kim"_s, u"pw"_s);
        database.ExecuteAsync(
            uR"(INSERT INTO kd_users_msg (userid, realname, telphone, ho_id, userstat, usertype, logintime)
                VALUES (?,?,?,?,?,?,?))"_s,
            7, u"金"_s, u"13800000007"_s, 1, 0, 0, u"2024-03-01 08:00:00"_s);
        ASSERT_TRUE(pumpUntil([&] { return ready; }));
    }
    void TearDown() override { database.UnInit(); }

    // The replies as the tablet decodes them, a list's rows with its closing message.
    template <class Request, class... Values>
    QList<Resp> ask(const Values&... values) {
        return repliesTo(NewRequest<Request>(values...));
    }
    QList<Resp> repliesTo(const std::shared_ptr<TcpRequest>& request) {
        bodies.clear();
        auto take = [this](const QByteArray& body) { bodies += body; };
        // run may be null, which fails the check instead of being followed. The bodies come in
        // through take while the event loop is pumped.
        auto run = answerOffline(*this, {request, database, Error::AnsweredHere, take});
        EXPECT_TRUE(run && pumpUntil([&] { return !run->running(); }));
        QList<Resp> replies;
        for (const QByteArray& body : bodies) {
            // Pages must be decoded as well, in their order, because their rows are handed out
            // with the closing message.
            auto reply = ProtoManager::Instance().TryDeserialize(body);
            // The index ties a reply to its request, as the tablet has more than one under way.
            EXPECT_EQ(reply->Index, request->TcpIndex);
            EXPECT_TRUE(reply->isLocal());
            if (reply->type->kind != MessageKind::Page) replies += *reply;
        }
        return replies;
    }
    // The same, when it is one reply with this model.
    template <class Model, class Request, class... Values>
    Model askFor(const Values&... values) {
        return replyTo<Model>(NewRequest<Request>(values...));
    }
    template <class Model>
    Model replyTo(const std::shared_ptr<TcpRequest>& request) {
        auto replies = repliesTo(request);
        // With no reply, several, or one of another model the check fails and an empty model is
        // returned, so the test can go on without a null pointer.
        const Model* model = replies.size() == 1 ? replies.first().template as<Model>() : nullptr;
        EXPECT_TRUE(model);
        return model ? *model : Model();
    }
    // Also serves for statements without a result, such as ALTER TABLE, when the test has to wait
    // for them.
    template <class T, class... Values>
    T scalar(const QString& sql, const Values&... values) {
        return await(database.ExecuteScalarAsync<T>(sql, values...));
    }
    void execute(const QString& sql) { await(database.ExecuteAsync(sql)); }
    QString text(const QString& sql) { return scalar<QString>(u"SELECT "_s + sql); }
    // The text after FROM may bring its own condition, as in "kd_users WHERE userid = 7".
    int count(const QString& from) { return scalar<int>(u"SELECT count(*) FROM "_s + from); }
};
