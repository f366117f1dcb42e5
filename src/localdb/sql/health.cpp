/*
 * Finds out whether a database file is intact and can be written. Both checks drop the connection
 * when the answer is no, so that the next statement opens the file afresh.
 */
#include "localdb/sql/health.h"

#include <QFile>
#include <QFileInfo>

#include "core/logger.h"
#include "platform/clock.h"

static bool isDamaged(SqlConnection& database) try {
    return database.scalar<QString>(u"PRAGMA quick_check(1)"_s) != u"ok";
} catch (const SqlFailed& failure) {
    // A failure for another reason, such as a lock, says nothing about the file, which then stays
    // in place.
    return failure.cause == SqlFailed::Damage;
}

QString setAsideIfDamaged(SqlConnection& database) {
    if (!isDamaged(database)) return {};
    // The connection lets go of the file before it is renamed.
    database.abandon();
    const QString& path = database.path();
    QString aside = path + u".damaged-"_s + Clock::now().toString(u"yyyyMMdd_HHmmss"_s);
    while (QFile::exists(aside)) aside += u'_';
    // The log first: SQLite deletes one that it finds beside a new file.
    for (const QString& suffix : {u"-wal"_s, u"-shm"_s, QString()})
        if (QFile::exists(path + suffix) && !QFile::rename(path + suffix, aside + suffix)) return {};
    Logger::LogError(u"The database is damaged, and stands aside as "_s + aside);
    return QFileInfo(aside).fileName();
}

bool canStore(SqlConnection& database) try {
    // Writes the version number back unchanged: a real write that alters no content.
    database.execute(format(u"PRAGMA user_version = {0}", database.scalar<int>(u"PRAGMA user_version"_s)));
    return true;
} catch (const SqlFailed&) {
    database.abandon();
    return false;
}
