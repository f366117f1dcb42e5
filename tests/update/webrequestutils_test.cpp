/*
 * Fetches texts from a local HTTP server through the coroutine GetUrlString and checks the text or
 * the error, the number of requests and the lines in the diagnostic log. Fetch holds one such run
 * and removes the old log first, so that what is read there belongs to this run.
 */
#include "update/webrequestutils.h"

#include <gmock/gmock.h>

#include <QFile>

#include "platform/folders.h"
#include "support/httpserver.h"
#include "support/support.h"

namespace {

QString diaryFile() { return Folders::persistent() + u'/' + WebRequestUtils::DiagnosticLogFileName; }
std::string diary() { return contentOf(diaryFile()).toStdString(); }

struct Fetch : Owner {
    explicit Fetch(const QString& url) {
        QFile::remove(diaryFile());
        run = start(*this, fetch(url));
    }

    std::string result() {
        for (int attempt = 1; attempt <= 2; ++attempt) {
            std::string failed = "HttpClient failed (attempt " + std::to_string(attempt);
            // After the log line of a failed attempt, time has to move by the pause before the
            // next one starts: 0.5 s, then 1 s. A finished run ends the wait at once.
            EXPECT_TRUE(
                pumpUntil([&] { return !run->running() || diary().find(failed) != std::string::npos; }));
            tick(1, attempt * 0.5);  // the pause after it
        }
        EXPECT_FALSE(run->running());
        return text.toStdString();
    }

    QString text;  // what came, or why nothing did
    std::shared_ptr<Run> run;

private:
    // url is taken by value, as the coroutine can outlive the constructor's argument.
    Routine fetch(QString url) try {
        text = co_await WebRequestUtils::GetUrlString(url);
    } catch (const std::exception& error) {
        text = QString::fromUtf8(error.what());
    }
};

using testing::HasSubstr;

TEST(WebRequestUtils, GivesTheContentAndNotesWhereItCameFrom) {
    HttpServer server(httpAnswer("200 OK", 6, "版本"));
    EXPECT_EQ(Fetch(server.url().toString()).result(), "版本");
    EXPECT_EQ(server.request.count("GET "), 1);
    EXPECT_TRUE(tickUntil([] { return !diary().empty(); }));
    EXPECT_THAT(diary(),
                testing::MatchesRegex("\\[.*T.*0000Z\\] \\[UWR_OK\\] url=.* code=200 .*127.0.0.1.*\n"));
}

TEST(WebRequestUtils, AsksAgainAtOnceAsAnotherClient) {
    HttpServer server(httpAnswer("200 OK", 3, "yes"));
    server.answersFirst += httpAnswer("403 Forbidden", 2, "no");
    Fetch fetch(server.url().toString());
    EXPECT_TRUE(pumpUntil([&] { return !fetch.run->running(); })) << "without a frame between";
    EXPECT_EQ(fetch.text, u"yes"_s);
    EXPECT_THAT(diary(), HasSubstr("HttpClient success (attempt 1) url:"));
}

TEST(WebRequestUtils, SaysWhyNothingCame) {
    const std::pair<QByteArray, const char*> cases[] = {
        {httpAnswer("404 Not Found", 4, "none"), "请求失败（重试 2 次后）：Error transferring"},
        {httpAnswer("200 OK", 0, ""), "请求失败（重试 2 次后）：HttpClient returned empty or null response."},
        {httpAnswer("200 OK", 2, "\xC3("), "解码失败"},
    };
    for (const auto& [answer, reason] : cases) {
        HttpServer server(answer);
        EXPECT_THAT(Fetch(server.url().toString()).result(), testing::StartsWith(reason));
        // One request by the first client and three by HttpClient, its first and two retries, make
        // 4. Bytes that aren't valid UTF-8 have arrived nonetheless, so they aren't asked for
        // again.
        EXPECT_EQ(server.request.count("GET "), answer.contains("\xC3(") ? 1 : 4);
    }
    EXPECT_EQ(Fetch(QString()).result(), "url is null or empty");
}

}  // namespace
