/*
 * Turns a loosely written address into a full, percent-encoded URL. NormalizeUrl repairs the text,
 * has QUrl take it apart, and puts it together again with the added path and query, using the
 * other functions for the path, the query and the host. An empty address or one without a host
 * ends in an exception.
 */
#include "update/urlhelpers.h"

#include <QUrl>
#include <stdexcept>

#include "platform/text.h"

static QString escaped(const QString& text) { return QString::fromLatin1(QUrl::toPercentEncoding(text)); }

QString UrlHelpers::NormalizeUrl(const QString& rawUrl, const QString& pathAppend,
                                 const QueryParams& queryParams) {
    QString text = rawUrl.trimmed().replace(u'\\', u'/');
    if (text.isEmpty()) throw std::invalid_argument("rawUrl");
    auto begins = [&](const QString& scheme) { return text.startsWith(scheme, Qt::CaseInsensitive); };
    // Needed before parsing: without a scheme, QUrl takes "server/a" for a mere path and finds no
    // host.
    if (!begins(u"http://"_s) && !begins(u"https://"_s)) text.prepend(u"http://"_s);
    QUrl parsed(text);
    if (!parsed.isValid() || parsed.host().isEmpty())
        throw std::runtime_error((u"无法解析输入 URL: "_s + text).toStdString());

    QString path = parsed.path(QUrl::FullyEncoded);
    // Exactly one slash joins the two: "/api" and "/v1" give "/api/v1", as mid(true) drops one
    // character.
    if (!pathAppend.isEmpty())
        path += (path.endsWith(u'/') ? u""_s : u"/"_s) + pathAppend.mid(pathAppend.startsWith(u'/'));
    QStringList query{parsed.query(QUrl::FullyEncoded), BuildQueryString(queryParams)};
    query.removeAll(QString());

    QUrl result;
    result.setScheme(parsed.scheme());
    result.setHost(ToAsciiHost(parsed.host()));
    // Without a port, port() is -1, and setting -1 leaves it out; 443 is dropped for https.
    if (parsed.port() != (parsed.scheme() == u"https"_s ? 443 : 80)) result.setPort(parsed.port());
    result.setPath(path.isEmpty() ? u"/"_s : EncodePathSegments(path), QUrl::TolerantMode);
    if (!query.isEmpty()) result.setQuery(query.join(u'&'), QUrl::TolerantMode);
    return result.toString(QUrl::FullyEncoded);
}

// Segments that are escaped already stay as they are, whatever encoding their server has.
QString UrlHelpers::EncodePathSegments(const QString& path) {
    // Empty segments vanish: "/a//b/" becomes "/a/b".
    QStringList segments = path.split(u'/', Qt::SkipEmptyParts);
    for (QString& segment : segments) {
        // Decoding first avoids escaping twice: "%20" stays "%20" and doesn't become "%2520".
        auto plain = QByteArray::fromPercentEncoding(segment.toUtf8());
        segment = QString::fromLatin1(plain.toPercentEncoding());
    }
    return (path.startsWith(u'/') ? u"/"_s : u""_s) + segments.join(u'/');
}

QString UrlHelpers::BuildQueryString(const QueryParams& pairs) {
    QStringList parts;
    for (const auto& [key, value] : pairs) {
        if (key.isEmpty()) continue;
        // A null value gives the bare key, an empty one "key=".
        parts += value.isNull() ? escaped(key) : escaped(key) + u'=' + escaped(value);
    }
    return parts.join(u'&');
}

QString UrlHelpers::ToAsciiHost(const QString& host) {
    QString ascii = QString::fromLatin1(QUrl::toAce(host));
    // toAce gives nothing for a host it can't convert, which then stays as it was.
    return ascii.isEmpty() ? host : ascii;
}
