#pragma once

#include <QRegularExpression>

// What a new password must look like, to the tablet and to the clinic server.
inline bool followsPasswordRule(const QString& password) {
    static const QRegularExpression rule(QStringLiteral(R"(\A[a-zA-Z0-9{},!@#$%^&*.]{6,15}\z)"));
    return rule.match(password).hasMatch();
}
