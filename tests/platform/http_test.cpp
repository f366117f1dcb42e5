#include "platform/http.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QSslConfiguration>
#include <QSslKey>
#include <QSslServer>
#include <atomic>
#include <thread>

#include "platform/frames.h"
#include "support/httpserver.h"
#include "support/support.h"

namespace {

TEST(Http, TellsContentStatusAndConnectionErrorsApart) {
    struct Case {
        QByteArray answer;
        int status;
        bool ok;
        QByteArray body;
    };
    for (const Case& c : {Case{httpAnswer("200 OK", 4, "text"), 200, true, "text"},
                          Case{httpAnswer("404 Not Found", 4, "none"), 404, false, "none"},
                          Case{httpAnswer("200 OK", 9, "text"), 0, false, "text"}, Case{"", 0, false, ""}}) {
        HttpServer server(c.answer);
        HttpReply reply = await(httpGet(server.url()));
        EXPECT_EQ(reply.status, c.status) << c.answer.constData();
        EXPECT_EQ(reply.ok(), c.ok) << c.answer.constData();
        EXPECT_EQ(reply.body, c.body);
    }
}

TEST(Http, AsksForTheHeadAlone) {
    HttpServer server(httpAnswer("200 OK", 5'000, ""));
    HttpReply reply = await(httpHead(server.url()));
    EXPECT_TRUE(reply.ok());
    EXPECT_EQ(reply.length, 5'000);
    EXPECT_TRUE(server.request.startsWith("HEAD /file "));
}

TEST(Http, GivesUpAfterItsTime) {
    HttpServer server("", true);
    HttpRequest request = httpGet(server.url(), {.timeout = 2});
    ASSERT_TRUE(pumpUntil([&] { return !server.request.isEmpty(); }));
    tick(1, 1.9);
    EXPECT_FALSE(request.done());
    tick(1, 0.2);
    ASSERT_TRUE(request.done());
    HttpReply reply = await(request);
    EXPECT_EQ(reply.status, 0);
    EXPECT_FALSE(reply.ok());
    EXPECT_TRUE(reply.timedOut);
    EXPECT_TRUE(pumpUntil([&] { return server.isLeft(); }));
}

TEST(Http, ADownloadTakesItsPlaceOnlyWhenWhole) {
    QString file = testFolder() + u"/download/package"_s;
    QDir().mkpath(testFolder() + u"/download"_s);
    for (auto [answer, expected] : {std::pair{httpAnswer("404 Not Found", 3, "bad"), ""},
                                    {httpAnswer("200 OK", 3, "old"), "old"},
                                    {httpAnswer("200 OK", 9, "half"), "old"},
                                    {httpAnswer("200 OK", 3, "new"), "new"}}) {
        HttpServer server(answer);
        await(httpDownload(server.url(), file));
        EXPECT_EQ(contentOf(file), expected);
        EXPECT_EQ(QDir(testFolder() + u"/download"_s).entryList(QDir::Files).size(), *expected ? 1 : 0);
    }
    HttpServer server(httpAnswer("200 OK", 3, "new"));
    EXPECT_FALSE(await(httpDownload(server.url(), testFolder() + u"/none/package"_s)).ok());
}

TEST(Http, TakesNoMoreThanTheCallerExpects) {
    constexpr qint64 usual = HttpOptions().longest;
    QString file = testFolder() + u"/large"_s;
    HttpServer server("HTTP/1.1 200 OK\r\n\r\n" + QByteArray(usual + 1, 'x'), true);  // and more may come
    EXPECT_FALSE(await(httpGet(server.url())).ok());
    EXPECT_TRUE(pumpUntil([&] { return server.isLeft(); }));
    EXPECT_FALSE(await(httpDownload(server.url(), file)).ok());
    EXPECT_TRUE(pumpUntil([&] { return server.isLeft(); }));
    EXPECT_TRUE(QDir(testFolder()).entryList(QDir::Files).isEmpty());

    HttpServer large(server.answer);
    EXPECT_TRUE(await(httpDownload(large.url(), file, {.longest = usual + 1})).ok());
    EXPECT_EQ(QFileInfo(file).size(), usual + 1);
}

TEST(Http, LetsGoOfAServerThatNeverStops) {
    constexpr qint64 enough = 1 << 30;
    std::atomic<quint16> port = 0;
    qint64 sent = 0;
    std::thread server([&] {
        QTcpServer listener;
        listener.listen(QHostAddress::LocalHost);
        port = listener.serverPort();
        listener.waitForNewConnection(-1);
        QTcpSocket* client = listener.nextPendingConnection();
        client->write("HTTP/1.1 200 OK\r\n\r\n");
        const QByteArray piece(1 << 20, 'x');
        while (sent < enough && client->write(piece) > 0 && client->waitForBytesWritten())
            sent += piece.size();
    });
    while (!port) std::this_thread::yield();
    EXPECT_FALSE(await(httpGet(QUrl(format(u"http://127.0.0.1:{0}", port.load())))).ok());
    server.join();
    EXPECT_LT(sent, enough);
}

TEST(Http, TellsItsProgressAndEndsWithItsRoutine) {
    struct Update : Owner {
        Routine run(QUrl url) {
            HttpRequest download = httpDownload(url, testFolder() + u"/package"_s);
            while (!download.done()) {
                progress = download.progress();
                co_await nextFrame();
            }
        }
        double progress = 0;
    } update;
    HttpServer server(httpAnswer("200 OK", 8, "ab"), true);
    auto run = start(update, update.run(server.url()));
    EXPECT_TRUE(tickUntil([&] { return update.progress == 0.25; }));
    run->stop();
    EXPECT_TRUE(pumpUntil([&] { return server.isLeft(); }));
    EXPECT_TRUE(QDir(testFolder()).entryList(QDir::Files).isEmpty());
}

TEST(Http, TrustsOnlyKnownCertificates) {
    auto der = [](const char* text) { return QByteArray::fromBase64(text); };
    QSslKey key(der("MHcCAQEEICJySpkt9amkN8JUdz/sY8nyv/lxsV67p8HfePoZpLltoAoGCCqGSM49AwEHoUQDQgAEhAobnuLQfW"
                    "hDQ95YSmTdzdmQwu+Bz/XVOZqVfmEz2igcdFK0FI2bV9Pq2NZ72pDXi4oRiGddMNiHOT4S7r3XRg=="),
                QSsl::Ec, QSsl::Der);
    QSslCertificate certificate(
        der("MIIBXzCCAQSgAwIBAgIBATAKBggqhkjOPQQDAjAUMRIwEAYDVQQDDAlsb2NhbGhvc3QwIBcNMjAwMTAxMDAwMDAwWhgPMjEy"
            "MDAxMDEwMDAwMDBaMBQxEjAQBgNVBAMMCWxvY2FsaG9zdDBZMBMGByqGSM49AgEGCCqGSM49AwEHA0IABIQKG57i0H1oQ0Pe"
            "WEpk3c3ZkMLvgc/11TmalX5hM9ooHHRStBSNm1fT6tjWe9qQ14uKEYhnXTDYhzk+Eu6910ajRTBDMBQGA1UdEQQNMAuCCWxv"
            "Y2FsaG9zdDAMBgNVHRMEBTADAQH/MB0GA1UdDgQWBBRKBs/Pf98yn0YEP6rYUeR9rwiIeDAKBggqhkjOPQQDAgNJADBGAiEA"
            "2DqiX/0MJ+tqZCgT4x/JOvZiY2iLFMDwM4phITfHW4oCIQD/rm/zAwESb/r66FSaZk+RFmyAu5EPXR5mjOiKzm6s9Q=="),
        QSsl::Der);
    for (bool known : {false, true}) {
        auto secure = std::make_unique<QSslServer>();
        QSslConfiguration configuration;
        configuration.setPrivateKey(key);
        configuration.setLocalCertificate(certificate);
        secure->setSslConfiguration(configuration);
        HttpServer server(httpAnswer("200 OK", 4, "text"), false, std::move(secure));
        if (known) {
            auto trusting = QSslConfiguration::defaultConfiguration();
            trusting.addCaCertificate(certificate);
            QSslConfiguration::setDefaultConfiguration(trusting);
        }
        HttpReply reply = await(httpGet(server.url(u"https"_s)));
        EXPECT_EQ(reply.status, known ? 200 : 0);
        EXPECT_TRUE(reply.certificate.startsWith(u"Subject=localhost, Issuer=localhost, From=2020"_s));
        EXPECT_EQ(reply.certificate.endsWith(u"Errors="_s), known) << reply.certificate.toStdString();
        EXPECT_EQ(server.request.isEmpty(), !known);
    }
}

}  // namespace
