/*
 * Gives transfer tests repeatable bytes, files in the test folder, the text of a TransferError and
 * a fixed clock.
 */
#pragma once

#include <gmock/gmock.h>

#include <QRandomGenerator>

#include "platform/clock.h"
#include "platform/wholefile.h"
#include "support/sftpserver.h"
#include "support/support.h"

// What the tests of transfers share.

using testing::HasSubstr;
using testing::StartsWith;

inline QByteArray noise(qsizetype size) {
    // Four spare bytes let whole 32-bit words cover every requested byte: size 5 makes 9 bytes, of
    // which two words fill 8. The size is also the seed, so equal sizes give equal bytes.
    QByteArray bytes(size + 4, 0);
    QRandomGenerator(size).fillRange(reinterpret_cast<quint32*>(bytes.data()), bytes.size() / 4);
    return bytes.first(size);
}

inline QString fileWith(const QString& name, const QByteArray& content) {
    QString path = testFolder() + u'/' + name;
    QDir().mkpath(QFileInfo(path).path());
    writeWhole(path, content);
    return path;
}

// Empty: it didn't fail.
inline std::string failureOf(const std::function<void()>& operation) {
    try {
        operation();
        return {};
    } catch (const TransferError& error) {
        return error.what();
    }
}

inline void setTheClock() {
    Clock::set([] { return QDateTime({2024, 1, 5}, {8, 30, 0, 123}); });
}
