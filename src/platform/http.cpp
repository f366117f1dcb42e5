/*
 * Runs HTTP requests through Qt's network classes and hands each result to whoever awaits it. The
 * Transfer constructor starts the request; readyRead leads to take, which gathers content in
 * memory or in an unfinished file, and finished leads to finish, which builds the reply. A
 * download without an error goes on to save, where a pool thread syncs and renames the file before
 * the answer is given. The time limit and the size limit both abort the request and so come back
 * through finish, which tells them apart by m_expired and m_excess.
 */
#include "platform/http.h"

#include <unistd.h>

#include <QCoreApplication>
#include <QFile>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QPointer>
#include <QSslCertificate>
#include <QSslConfiguration>
#include <QThreadPool>

#include "platform/frames.h"
#include "platform/text.h"
#include "platform/wholefile.h"

// It must go before the application object: connections that close later find no TLS library.
static QNetworkAccessManager& manager() {
    static QNetworkAccessManager* manager = nullptr;
    if (!manager) {
        manager = new QNetworkAccessManager;
        // Qt runs this while the application object is being destroyed; the exchange leaves no
        // dangling pointer behind.
        qAddPostRoutine([] { delete std::exchange(manager, nullptr); });
    }
    return *manager;
}

// One request from its start to its answer. HttpRequest holds it in a shared pointer, so a running
// request is aborted when the last copy goes.
class Transfer : public QObject, public Owner {
public:
    Transfer(const Answer<HttpReply>& answer, HttpRequest::Method method, const QUrl& url,
             const QString& file, const HttpOptions& options)
        : m_answer(answer), m_longest(options.longest), m_target(file), m_part(file + unfinishedEnding) {
        QNetworkRequest request(url);
        request.setRawHeader("Accept-Encoding", "identity");  // lengths are then those of the content
        request.setTransferTimeout(60'000);                   // of silence
        if (options.userAgent) request.setRawHeader("User-Agent", options.userAgent);
        m_reply = method == HttpRequest::Head ? manager().head(request) : manager().get(request);
        m_reply->setReadBufferSize(1 << 20);  // else a fast server keeps the thread of all requests busy
        connect(m_reply, &QNetworkReply::finished, this, &Transfer::finish);
        // The errors are only noted for the log. As nothing calls ignoreSslErrors, Qt still ends
        // the request.
        connect(m_reply, &QNetworkReply::sslErrors, this, [this](const QList<QSslError>& errors) {
            for (const QSslError& error : errors) m_certificateErrors += error.errorString();
        });
        connect(m_reply, &QNetworkReply::readyRead, this, &Transfer::take);
        // If the file can't be opened, the content is still received but not written, and save
        // reports the failure.
        if (!file.isEmpty()) m_written = m_part.open(QIODevice::WriteOnly);
        if (options.timeout > 0) start(*this, expire(options.timeout));
    }

    ~Transfer() override {
        if (!m_target.isEmpty()) m_part.remove();
        if (!m_reply) return;
        // This comes first, since abort emits finished at once and would run finish on an object
        // that is being destroyed.
        m_reply->disconnect(this);
        m_reply->abort();
        m_reply->deleteLater();
    }

    double progress() const {
        if (m_answer.settled()) return 1;
        // A missing header gives 0 here. With 500 of 2000 bytes received, the result is 0.25.
        double length = m_reply->header(QNetworkRequest::ContentLengthHeader).toDouble();
        return length > 0 ? static_cast<double>(received()) / length : 0;
    }
    qint64 received() const { return m_received; }

private:
    void take() {
        QByteArray data = m_reply->readAll();
        m_received += data.size();
        // The page that comes with an error isn't the content, and is allowed to be longer.
        bool isRefused = m_reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt() >= 400;
        // With the limit at 4194304 bytes, an error page may reach 4259840 before it fails.
        if (m_received > m_longest + (isRefused ? 64 << 10 : 0)) {
            m_excess = format(u"The answer is longer than {0} bytes", m_longest);
            // The abort is queued because a direct one would run finish in the middle of take.
            QMetaObject::invokeMethod(m_reply, &QNetworkReply::abort, Qt::QueuedConnection);
        } else if (m_target.isEmpty()) {
            m_body += data;
        } else {
            // One failed write spoils the file for good: later pieces are skipped.
            m_written = m_written && m_part.write(data) == data.size();
        }
    }

    Routine expire(double time) {
        co_await seconds(time);
        // The flag must be set before the abort, which calls finish before it returns.
        m_expired = true;
        m_reply->abort();
    }

    void finish() {
        // Fetches what is still buffered at the end. After an abort the reply is closed and can't
        // be read.
        if (m_reply->isOpen()) take();
        HttpReply reply;
        reply.status = m_reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
        auto length = m_reply->header(QNetworkRequest::ContentLengthHeader);
        if (length.isValid()) reply.length = length.toLongLong();
        reply.timedOut = m_expired;
        QSslCertificate certificate = m_reply->sslConfiguration().peerCertificate();
        if (!certificate.isNull())
            reply.certificate = format(
                u"Subject={0}, Issuer={1}, From={2}, To={3}, Errors={4}", certificate.subjectDisplayName(),
                certificate.issuerDisplayName(), certificate.effectiveDate().toString(Qt::ISODate),
                certificate.expiryDate().toString(Qt::ISODate), m_certificateErrors.join(u"; "_s));
        // The excess is tested first, or the abort that it caused would be reported as the reason.
        if (!m_excess.isEmpty()) {
            reply.error = m_excess;
            reply.status = 0;
        } else if (m_reply->error() != QNetworkReply::NoError) {
            reply.error = m_expired ? u"The request timed out"_s : m_reply->errorString();
            // A 200 whose connection broke becomes 0, while a 404 stays 404.
            if (reply.status < 400) reply.status = 0;
        } else if (reply.status == 0) {
            // Qt also opens addresses such as file: and data:, which end without an error but have
            // no HTTP status.
            reply.error = u"Not an HTTP address: "_s + m_reply->url().toDisplayString();
        }
        if (!m_target.isEmpty() && reply.ok()) return save(std::move(reply));
        reply.body = m_body;
        m_answer.give(std::move(reply));
    }

    void save(HttpReply reply) {
        // The flush stands first so that it runs even after a failed write.
        m_written = m_part.flush() && m_written;
        // A large file takes its time to reach the disk.
        QThreadPool::globalInstance()->start([answer = m_answer, reply = std::move(reply),
                                              written = m_written, part = m_part.fileName(),
                                              target = m_target]() mutable {
            QFile file(part);
            // WriteOnly would empty the file here. The sync comes before the rename, or a power
            // cut could leave an incomplete file under the final name.
            if (!written || !file.open(QIODevice::ReadWrite) || fsync(file.handle()) != 0 ||
                !renameOver(part, target))
                reply.error = u"The file can't be written: "_s + target;
            postToMain([answer = std::move(answer), reply = std::move(reply)] { answer.give(reply); });
        });
    }

    Answer<HttpReply> m_answer;
    QPointer<QNetworkReply> m_reply;
    const qint64 m_longest;
    qint64 m_received = 0;
    QByteArray m_body;  // unless a file gets it
    QString m_target;
    QFile m_part;
    bool m_written = false;
    bool m_expired = false;
    QString m_excess;
    QStringList m_certificateErrors;
};

// m_answer is declared before m_transfer, so it exists when it is passed on here.
HttpRequest::HttpRequest(Method method, const QUrl& url, const HttpOptions& options, const QString& file)
    : m_transfer(std::make_shared<Transfer>(m_answer, method, url, file, options)) {}

double HttpRequest::progress() const { return m_transfer->progress(); }

qint64 HttpRequest::received() const { return m_transfer->received(); }

HttpRequest httpGet(const QUrl& url, const HttpOptions& options) { return {HttpRequest::Get, url, options}; }
HttpRequest httpHead(const QUrl& url, const HttpOptions& options) {
    return {HttpRequest::Head, url, options};
}
HttpRequest httpDownload(const QUrl& url, const QString& file, const HttpOptions& options) {
    return {HttpRequest::Get, url, options, file};
}
