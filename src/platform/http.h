#pragma once

#include <QByteArray>
#include <QString>
#include <QUrl>
#include <memory>

#include "platform/routine.h"

// Requests over HTTP, for routines to await.

struct HttpOptions {
    double timeout = 0;  // seconds for the whole request; 0: as long as the server keeps sending
    const char* userAgent = nullptr;
    qint64 longest = 4 << 20;  // bytes of content, beyond which the request fails
};

struct HttpReply {
    int status = 0;      // 0 when there was no whole answer
    QString error;       // empty when all went well; an HTTP status from 400 up is an error
    qint64 length = -1;  // of the content, as the server names it; -1 when it doesn't
    QByteArray body;     // what httpGet fetched
    bool timedOut = false;
    QString certificate;  // of a secure server, for the log: "Subject=…, Issuer=…, From=…, To=…, Errors=…"

    bool ok() const { return error.isEmpty(); }
};

// A request under way. It is aborted when this object goes, so also with the routine that awaits it.
//
//     HttpReply reply = co_await httpGet(url, {.timeout = 8});
//
//     HttpRequest download = httpDownload(url, file);
//     while (!download.done()) {
//         show(download.progress());
//         co_await nextFrame();
//     }
//     HttpReply reply = co_await download;
class HttpRequest {
public:
    enum Method { Get, Head };

    HttpRequest(Method method, const QUrl& url, const HttpOptions& options, const QString& file = {});

    double progress() const;  // 0 to 1; stays 0 while the length is unknown
    qint64 received() const;  // bytes of content, while it isn't done
    bool done() const { return m_answer.settled(); }
    auto operator co_await() const { return m_answer.operator co_await(); }

private:
    Answer<HttpReply> m_answer;
    std::shared_ptr<class Transfer> m_transfer;
};

HttpRequest httpGet(const QUrl& url, const HttpOptions& options = {});
HttpRequest httpHead(const QUrl& url, const HttpOptions& options = {});

// The file is written beside its place, and takes it when it is whole.
HttpRequest httpDownload(const QUrl& url, const QString& file, const HttpOptions& options = {});
