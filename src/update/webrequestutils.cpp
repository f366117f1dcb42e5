/*
 * Fetches a URL in several attempts and hands the body back as bytes or as UTF-8 text.
 * GetUrlString builds on GetUrlBytes, which sends its requests through get and keeps the last
 * error text for the exception it throws in the end. DiagnosticMode adds lines about certificates
 * and successes, while failed requests go to the log file in either case.
 */
#include "update/webrequestutils.h"

#include <QFile>
#include <QStringDecoder>
#include <stdexcept>

#include "core/logger.h"
#include "core/ui/methodtool.h"
#include "platform/clock.h"
#include "platform/folders.h"
#include "platform/http.h"
#include "platform/native.h"
#include "platform/network.h"
#include "platform/worker.h"

static std::runtime_error failure(const QString& text) { return std::runtime_error(text.toStdString()); }

// Takes its arguments by value because it is started and not awaited: GetUrlBytes returns the body
// while the host lookup may still be going on.
static Routine RecordResponseDiagnostics(QString url, int attempt, int status) {
    auto lookup = waitingWork([name = QUrl(url).host()] { return lookUpHost(name); });
    HostAddresses host = co_await lookup;
    Tablet& tablet = Tablet::instance();
    WebRequestUtils::WriteDiagnosticLog(format(
        u"[UWR_OK] url={0} attempt={1} code={2} device={3} os={4} net={5} ips={6}", url, attempt, status,
        tablet.model(), tablet.operatingSystem(), isNetworkReachable() ? "Reachable" : "NotReachable",
        host.error.isEmpty() ? host.addresses.join(u',') : u"dns_failed:"_s + host.error));
}

static Task<HttpReply> get(QString url, double timeout, const char* userAgent) {
    HttpReply reply = co_await httpGet(QUrl(url), {.timeout = timeout, .userAgent = userAgent});
    if (WebRequestUtils::DiagnosticMode && !reply.certificate.isEmpty())
        WebRequestUtils::WriteDiagnosticLog(u"[HttpClient Cert] "_s + reply.certificate);
    // The timeout is tested first, so its fixed text replaces an error that the reply already had.
    if (reply.timedOut)
        reply.error = u"HttpClient request canceled/timeout."_s;
    else if (reply.ok() && reply.body.isEmpty())
        reply.error = u"HttpClient returned empty or null response."_s;
    co_return reply;
}

// With the defaults, two attempts of two requests at 8 seconds each, plus waits of 0.5 and 1
// second, a failure can take about 33.5 seconds. With maxRetries at 0 nothing is sent and the
// initial error text is thrown.
Task<QByteArray> WebRequestUtils::GetUrlBytes(QString url, int timeoutSeconds, int maxRetries) {
    if (url.isEmpty()) throw failure(u"url is null or empty"_s);
    QString lastError = u"request failed"_s;
    for (int attempt = 1; attempt <= maxRetries; ++attempt) {
        HttpReply reply = co_await get(url, timeoutSeconds, "Mozilla/5.0 (Linux) Tolvane");
        if (reply.ok()) {
            if (DiagnosticMode)
                start(MethTool::Instance(), RecordResponseDiagnostics(url, attempt, reply.status));
            co_return reply.body;
        }
        WriteDiagnosticLog(format(u"Request failed (attempt {0}): {1} url:{2}", attempt, reply.error, url));
        if (DiagnosticMode && !reply.body.isEmpty())
            WriteDiagnosticLog(u"Response: "_s + QString::fromUtf8(reply.body).left(512));

        // Asks again at once, under another client's name: some networks let only one of the two through.
        reply = co_await get(url, timeoutSeconds, "Tolvane/Linux");
        if (reply.ok()) {
            if (DiagnosticMode)
                WriteDiagnosticLog(format(u"HttpClient success (attempt {0}) url:{1} bytes={2}", attempt, url,
                                          reply.body.size()));
            co_return reply.body;
        }
        // Only the second request's error gets into the exception; the first one's is found in the
        // log alone.
        lastError = reply.error;
        WriteDiagnosticLog(format(u"HttpClient failed (attempt {0}): {1}", attempt, lastError));
        // The wait grows with the attempt and also follows the last one, before the throw.
        co_await seconds(attempt * 0.5);
    }
    throw failure(format(u"请求失败（重试 {0} 次后）：{1}", maxRetries, lastError));
}

Task<QString> WebRequestUtils::GetUrlString(QString url, int timeoutSeconds, int maxRetries) {
    QByteArray body = co_await GetUrlBytes(url, timeoutSeconds, maxRetries);
    QStringDecoder decoder(QStringDecoder::Utf8);
    QString text = decoder(body);
    // The decoder replaces bad bytes instead of stopping, so the error has to be asked for
    // afterwards.
    if (decoder.hasError()) throw failure(u"解码失败: the content is no UTF-8"_s);
    co_return text;
}

void WebRequestUtils::WriteDiagnosticLog(const QString& line) {
    // The literal zeros fill the milliseconds up to seven decimals: 123 ms become ".1230000Z".
    QString stamp = Clock::now().toUTC().toString(u"yyyy-MM-ddTHH:mm:ss.zzz0000Z"_s);
    QString text = format(u"[{0}] {1}\n", stamp, line);
    if (DiagnosticMode) Logger::Log(text.trimmed());
    // A file that cannot be opened loses the line silently, so logging does not make a request
    // fail.
    QFile file(Folders::persistent() + u'/' + DiagnosticLogFileName);
    if (file.open(QIODevice::Append)) file.write(text.toUtf8());
}
