#pragma once

#include <QList>
#include <QString>

// Turns what a deployment has as an address into a well-formed one.
struct UrlHelpers {
    using QueryParams = QList<std::pair<QString, QString>>;  // a null value: the key alone

    // Without a scheme it is an http address. Throws a std::runtime_error when the text is none.
    static QString NormalizeUrl(const QString& rawUrl, const QString& pathAppend = {},
                                const QueryParams& queryParams = {});
    static QString EncodePathSegments(const QString& path);
    static QString BuildQueryString(const QueryParams& pairs);
    static QString ToAsciiHost(const QString& host);
};
