/*
 * Runs the sync client against a real WebSocket server on localhost, in the same process. The
 * fixture keeps the last message heard and lets a test choose how the server reacts to it;
 * outcome() then pumps the event loop until the client's coroutine ends, and returns its value or
 * leaves the exception's text in error. So a test sets the reaction first, runs the request, and
 * looks at heard and error afterwards. The cipher is checked against the openssl program, and the
 * parsing of acknowledgements needs no server.
 */
#include "update/websocketclient.h"

#include <gmock/gmock.h>

#include <QProcess>
#include <QTcpServer>
#include <QWebSocket>
#include <QWebSocketServer>

#include "platform/text.h"
#include "support/support.h"

namespace {

using SyncClient = PureSyncWebSocketClient;
using Json = SyncClient::Json;
using testing::HasSubstr;

// What "openssl enc" makes of it, with Base64 on the enciphered side.
QByteArray openssl(const char* way, const QByteArray& input, const QByteArray& key, const QByteArray& iv) {
    QProcess process;
    process.start(u"openssl"_s, format(u"enc {0} -aes-256-cbc -base64 -A -K {1} -iv {2}", way,
                                       QString::fromLatin1(key.toHex()), QString::fromLatin1(iv.toHex()))
                                    .split(u' '));
    process.write(input);
    // openssl reads to the end of its input, so with the channel left open it would wait for more
    // until waitForFinished() gives up.
    process.closeWriteChannel();
    EXPECT_TRUE(process.waitForFinished() && process.exitCode() == 0);
    return process.readAll().trimmed();
}

struct SyncServer : testing::Test, Owner {
    SyncServer() {
        EXPECT_TRUE(server.listen(QHostAddress::LocalHost));
        QObject::connect(&server, &QWebSocketServer::newConnection, [this] {
            QWebSocket* peer = server.nextPendingConnection();
            peer->setParent(&server);
            // 视 takes three bytes and 999 is a multiple of three, so 50'000 of them, 150'000
            // bytes, leave as 151 frames that end between characters.
            peer->setOutgoingFrameSize(999);  // Qt 6.4 refuses a frame that ends inside a character
            QObject::connect(peer, &QWebSocket::textMessageReceived, &server, [=, this](const QString& text) {
                heard = text.toStdString();
                reacts(*peer);
            });
            QObject::connect(peer, &QWebSocket::disconnected, &server,
                             [=, this] { goodbye = peer->closeReason(); });
        });
    }
    QString address() const { return server.serverUrl().toString(); }
    void answers(const QString& text) {
        reacts = [text](QWebSocket& peer) { peer.sendTextMessage(text); };
    }

    // What the task gives or throws. Time passes only once `isSilent` holds.
    template <class T>
    T outcome(Task<T> task) {
        T value{};
        // Takes parameters and captures nothing, because a coroutine keeps its parameters in its
        // own frame while captures would stay in the lambda object. value and error are
        // references, so the routine has to end before outcome() returns.
        auto wait = [](Task<T> task, T& value, std::string& error) -> Routine {
            try {
                value = co_await task;
            } catch (const std::exception& thrown) {
                error = thrown.what();
            }
        };
        error.clear();
        auto run = start(*this, wait(std::move(task), value, error));
        EXPECT_TRUE(pumpUntil([&] { return tick(1, isSilent ? 1 : 0), !run->running(); }));
        return value;
    }

    std::function<void(QWebSocket&)> reacts;
    std::string heard, error;
    QString goodbye;
    bool isSilent = false;
    const QByteArray key = SyncClient::GenerateRandomAes256Key();
    // Declared last and so destroyed first, while the strings its handlers write to still exist.
    QWebSocketServer server{u"sync"_s, QWebSocketServer::NonSecureMode};
};

TEST_F(SyncServer, AnswersPlainRequests) {
    SyncClient client(address(), {{u"X-Clinic"_s, u"南山"_s}});
    const QString long_ = QString(50'000, u'视');
    answers(long_);
    EXPECT_EQ(outcome(client.SendGetAsync(u"/state"_s)), long_);
    EXPECT_EQ(heard, R"({"method":"GET","path":"/state","headers":{"X-Clinic":"南山"}})");
    EXPECT_TRUE(pumpUntil([&] { return goodbye == u"bye"; }));

    SyncClient bare(address());
    // Keys are matched whatever their case. 9007199254740993 is 2^53 + 1, which a double cannot
    // hold, so it comes back intact only when read as an integer.
    answers(
        uR"({"acks":[{"recorduuid":"a","result":"ok","serverSeq":9007199254740993},{"RecordUUID":"b","ServerId":7}]})"_s);
    EXPECT_EQ(
        outcome(bare.SendPostAsync(u"/up"_s, {{"id", 1}})),
        uR"({"RecordUUID":"a","Result":"ok","ServerSeq":9007199254740993,"ServerId":null,"Message":null})"_s);
    EXPECT_EQ(heard, R"({"method":"POST","path":"/up","body":[{"id":1}]})");
    auto acks = outcome(bare.SendBatchPostAsync(u"/up"_s, {1, 2}));
    ASSERT_EQ(acks.size(), 2);
    EXPECT_EQ(acks[1].ServerId, 7);
    answers(u"[]"_s);
    EXPECT_EQ(outcome(bare.SendPostAsync(u"/up"_s, 1)), std::nullopt);
    // After a throw outcome() would return nullopt as well, so only the empty error shows that an
    // empty list is no failure.
    EXPECT_EQ(error, "");
}

TEST_F(SyncServer, SpeaksTheCipherOfOpenssl) {
    const QByteArray iv(16, 'v');
    answers(format(uR"({"reply":[{"encrypted":{"iv":"{0}","data":"{1}"}}]})",
                   QString::fromLatin1(iv.toBase64()),
                   QString::fromLatin1(openssl("-e", R"([{"RecordUUID":"甲"}])", key, iv))));
    SyncClient client(address(), {}, key);
    QSet<QByteArray> vectors;
    for (int i = 0; i < 2; ++i) {
        // value(0) gives an empty acknowledgement for an empty list, so a failed request fails the
        // comparison instead of reading past the end.
        EXPECT_EQ(outcome(client.SendBatchPostAsync(u"/up"_s, {"左眼", 2})).value(0).RecordUUID, u"甲"_s);
        const Json envelope = Json::parse(heard);
        EXPECT_FALSE(envelope.contains("body"));
        auto part = [&](const char* name) {
            return QByteArray::fromStdString(envelope.at("encrypted").at(name));
        };
        EXPECT_EQ(openssl("-d", part("data"), key, QByteArray::fromBase64(part("iv"))), R"(["左眼",2])");
        vectors += part("iv");
    }
    EXPECT_EQ(vectors.size(), 2);
}

TEST_F(SyncServer, ThatClosesSaysTooMuchOrNothingEndsTheRequest) {
    SyncClient client(address());
    auto failure = [&](std::stop_token token = {}) {
        return outcome(client.SendGetAsync(u"/"_s, 3000, token)), error;
    };
    reacts = [](QWebSocket& peer) { peer.close(); };
    EXPECT_EQ(failure(), "WebSocket closed before a full message was received.");
    answers(QString(SyncClient::longestAnswer + 1, u'x'));
    EXPECT_THAT(failure(), HasSubstr("at the most"));
    std::stop_source caller;
    reacts = [&](QWebSocket&) { caller.request_stop(); };
    EXPECT_EQ(failure(caller.get_token()), "The request was cancelled.");
    // From here on time passes and the 3000 ms run out. Waiting too long for an answer reads the
    // same as a cancellation by the caller.
    reacts = [this](QWebSocket&) { isSilent = true; };
    EXPECT_EQ(failure(), "The request was cancelled.");

    // TCP connects here but nobody answers the WebSocket handshake, so it is the connecting that
    // times out. This needs isSilent to hold still.
    QTcpServer mute;
    mute.listen(QHostAddress::LocalHost);
    client = SyncClient(format(u"ws://127.0.0.1:{0}", mute.serverPort()));
    EXPECT_EQ(failure(), "WebSocket connect timed out after 3000ms.");
    mute.close();
    isSilent = false;
    EXPECT_THAT(failure(), HasSubstr("refused"));
}

TEST_F(SyncServer, WhatCannotBeDecipheredComesAsItIs) {
    SyncClient client(address(), {}, key);
    auto [iv, data] = SyncClient::EncryptAes256CbcToBase64(u"text"_s, key);
    auto sealed = [](const QByteArray& iv, const QByteArray& data) {
        return format(uR"({"encrypted":{"iv":"{0}","data":"{1}"}})", QString::fromLatin1(iv),
                      QString::fromLatin1(data));
    };
    EXPECT_EQ(client.TryDecryptIfEncrypted(sealed(iv, data)), u"text"_s);
    EXPECT_EQ(SyncClient(address()).TryDecryptIfEncrypted(sealed(iv, data)), sealed(iv, data));
    // What cannot be opened comes back unchanged instead of throwing. AAAA decodes to 3 bytes,
    // where a vector or a block takes 16, and the 200'000 open brackets would strain the stack of
    // a search that recursed at each one.
    for (const QString& text : {sealed("", data), sealed("AAAA", data), sealed(iv, "AAAA"), sealed(iv, "?"),
                                uR"({"encrypted":7})"_s, uR"(["encrypted"])"_s,
                                QString(QString(200'000, u'[') + uR"("encrypted")"_s)})
        EXPECT_EQ(client.TryDecryptIfEncrypted(text), text);

    EXPECT_THROW(SyncClient(u""_s), std::invalid_argument);
    EXPECT_THROW(SyncClient(address(), {}, key.first(16)), std::invalid_argument);
    outcome(client.SendBatchPostAsync(u"/"_s, nullptr));
    EXPECT_EQ(error, "items");
}

TEST(Acknowledgements, AreFoundInEveryFormOfAnswer) {
    // Where several forms meet, one wins: resultList over data, and a record's own RecordUUID over
    // its numbered entries. Numbered entries keep the order they are written in, hence "b a", and
    // the plain 3 between them is skipped. One entry of the wrong type, such as the ServerId
    // "many", costs the whole array, even the good "a".
    const std::pair<const char*, const char*> cases[] = {
        {R"({"data":[{"RecordUUID":"d"}],"items":7,"resultList":[{"RecordUUID":"r"}]})", "r"},
        {R"({"RecordUUID":"own","0":{"RecordUUID":"x"}})", "own"},
        {R"({"1":{"RecordUUID":"b"},"n":3,"0":{"RecordUUID":"a"}})", "b a"},
        {R"([{"RecordUUID":"a"},{"ServerId":"many"}])", ""},
        {R"({"RecordUUID":""})", ""},
        {"7", ""},
        {"[{", ""},
        {" ", ""},
    };
    for (auto [answer, expected] : cases) {
        QStringList records;
        for (const auto& ack : SyncClient::ParseAckArray(QString::fromUtf8(answer)))
            records += ack.RecordUUID;
        EXPECT_EQ(records.join(u' ').toStdString(), expected) << answer;
    }
}

}  // namespace
