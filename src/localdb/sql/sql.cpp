#include "localdb/sql/sql.h"

#include <SQLiteCpp/Backup.h>
#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

#include <QDir>
#include <QFileInfo>
#include <QRegularExpression>

#include "core/logger.h"
#include "localdb/sql/rows.h"

SqlValue::SqlValue(const QDateTime& time) : m_value(time.toString(u"yyyy-MM-dd HH:mm:ss"_s)) {}

qint64 SqlValue::integer() const {
    if (auto* number = std::get_if<qint64>(&m_value)) return *number;
    if (auto* number = std::get_if<double>(&m_value)) return static_cast<qint64>(*number);
    if (auto* text = std::get_if<QString>(&m_value)) return std::strtoll(text->toLatin1(), nullptr, 10);
    return 0;
}

double SqlValue::real() const {
    if (auto* number = std::get_if<double>(&m_value)) return *number;
    if (auto* text = std::get_if<QString>(&m_value)) return text->toDouble();
    return static_cast<double>(integer());
}

QString SqlValue::text() const {
    if (auto* text = std::get_if<QString>(&m_value)) return *text;
    if (auto* number = std::get_if<double>(&m_value)) return format(u"{0}", *number);
    return isNull() ? QString() : QString::number(integer());
}

static void store(const SqlValue& from, const Field& field, Record& record) {
    if (field.type.isPlain())
        visitPlain(field.type.kind, field.in(record), [&]<class T>(T& value) { value = from.to<T>(); });
}

SqlRow SqlRow::of(const Record& record) {
    SqlRow row;
    for (const Field& field : record.recordType().fields()) {
        if (!field.type.isPlain()) continue;
        auto value =
            visitPlain(field.type.kind, field.in(record), [](const auto& plain) { return SqlValue(plain); });
        row.m_values.append({QString::fromLatin1(field.name), value});
    }
    return row;
}

const SqlValue* SqlRow::find(QStringView name) const {
    for (const auto& [key, value] : m_values)
        if (name.compare(key, Qt::CaseInsensitive) == 0) return &value;
    return nullptr;
}

const SqlValue& SqlRow::operator[](QStringView name) const {
    static const SqlValue nothing;
    auto* value = find(name);
    return value ? *value : nothing;
}

void SqlRow::set(const QString& name, const SqlValue& value) {
    if (auto* old = const_cast<SqlValue*>(find(name)))
        *old = value;
    else
        m_values.append({name, value});
}

void SqlRow::set(const SqlRow& values) {
    for (const auto& [name, value] : values.m_values) set(name, value);
}

void SqlRow::fill(Record& record) const {
    for (const auto& [name, value] : m_values)
        if (const Field* field = record.recordType().field(name)) store(value, *field, record);
}

// The log is uploaded, and a statement without arguments may carry a patient's data in its text. Only the
// definition of a table or an index can't.
static bool mayShow(const QString& sql, const SqlRow& arguments) {
    static const QRegularExpression definition(uR"(^\s*(create|alter)\s)"_s,
                                               QRegularExpression::CaseInsensitiveOption);
    return arguments.size() > 0 || definition.match(sql).hasMatch();
}

// The statement as the log may have it: whole, or its verb and its table.
static QString described(const QString& sql, const SqlRow& arguments) {
    if (mayShow(sql, arguments)) return sql.simplified();
    static const QRegularExpression start(
        uR"(^\s*(insert[\w\s]+into|replace\s+into|delete\s+from|select\s[^'"]*?\sfrom|\w+)(?:\s+[`"]?(\w+))?)"_s,
        QRegularExpression::CaseInsensitiveOption);
    auto match = start.match(sql);
    return match.captured(1).section(QChar::Space, 0, 0).toUpper() + u' ' + match.captured(2);
}

struct SqlConnection::Copy {
    QString path;
    SQLite::Database target;
    SQLite::Backup backup;

    Copy(const QString& path, const QString& name, SQLite::Database& source)
        : path(path),
          target(path.toStdString(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE),
          backup(target, "main", source, name.toStdString()) {}
};

SqlConnection::SqlConnection(const QString& path, const QString& key) : m_path(path), m_key(key) {}

SqlConnection::~SqlConnection() = default;

// Closing moves the log into the file. With a damaged file that must not happen.
static void keepLogAtClose(SQLite::Database& database, bool keeps) {
    sqlite3_db_config(database.getHandle(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, int{keeps}, nullptr);
}

void SqlConnection::abandon() {
    if (m_database) keepLogAtClose(*m_database, true);
    m_copy.reset();
    m_database.reset();
}

static SqlFailed::Cause causeOf(const SQLite::Exception& error) {
    switch (error.getErrorCode()) {
        case SQLITE_CORRUPT:
        case SQLITE_NOTADB: return SqlFailed::Damage;
        case SQLITE_BUSY:
        case SQLITE_CANTOPEN:
        case SQLITE_FULL:
        case SQLITE_IOERR:
        case SQLITE_PERM:
        case SQLITE_READONLY: return SqlFailed::Storage;
        default: return SqlFailed::Statement;
    }
}

// A plain SQLite ignores a key, and reports no error.
static bool canEncipher() {
    SQLite::Database probe(":memory:");
    return SQLite::Statement(probe, "PRAGMA cipher_version").executeStep();
}

SQLite::Database& SqlConnection::database() {
    if (m_path.isEmpty()) throw SQLite::Exception("the database is closed", SQLITE_CANTOPEN);
    if (!m_database) {
        if (!m_key.isEmpty() && !canEncipher())
            throw SQLite::Exception("a key is set, but the installed SQLite doesn't encipher",
                                    SQLITE_CANTOPEN);
        QDir().mkpath(QFileInfo(m_path).path());
        constexpr int patience = 5000;  // with other programs that have the file open
        auto opened = std::make_unique<SQLite::Database>(
            m_path.toStdString(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE, patience);
        if (!m_key.isEmpty()) opened->exec("PRAGMA key = " + sqlLiteral(m_key).toStdString());
        keepLogAtClose(*opened, true);
        // A commit waits for the disk once instead of four times, and then outlasts a power cut.
        opened->exec("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
        keepLogAtClose(*opened, false);
        m_database = std::move(opened);
    }
    return *m_database;
}

template <class Action>
auto SqlConnection::guarded(const QString& sql, const SqlRow& arguments, Action action) {
    try {
        return action(database());
    } catch (const SQLite::Exception& error) {
        // SQLite's error text may quote the statement, unless the file didn't even open.
        bool show = !m_database || mayShow(sql, arguments);
        QString reason = QString::fromUtf8(show ? error.what() : sqlite3_errstr(error.getErrorCode()));
        Logger::LogError(reason + u": "_s + described(sql, arguments));
        throw SqlFailed{{}, reason, causeOf(error)};
    }
}

// As the statement names it: ":peopleid", else "?3".
static QString nameOfPlace(const SQLite::Statement& statement, int place) {
    static const QRegularExpression name(u":\\w+"_s);
    for (const auto& match : name.globalMatch(QString::fromStdString(statement.getQuery())))
        if (statement.getIndex(match.captured().toUtf8()) == place) return match.captured();
    return u'?' + QString::number(place);
}

static void bind(SQLite::Statement& statement, const SqlRow& arguments) {
    const int places = statement.getBindParameterCount();
    std::vector<bool> isBound(places + 1);
    for (int i = 0; i < arguments.size(); ++i) {
        const QString& name = arguments.name(i);
        int place = name.isEmpty() ? i + 1 : statement.getIndex((u':' + name).toUtf8());
        if (place == 0) continue;
        arguments.at(i).visit([&](const auto& value) {
            using Value = std::decay_t<decltype(value)>;
            if constexpr (std::is_same_v<Value, std::monostate>)
                statement.bind(place);
            else if constexpr (std::is_same_v<Value, qint64>)
                statement.bind(place, static_cast<int64_t>(value));
            else if constexpr (std::is_same_v<Value, double>)
                statement.bind(place, value);
            else
                statement.bind(place, value.toStdString());
        });
        isBound[place] = true;
    }
    QStringList empty;
    for (int place = 1; place <= places; ++place)
        if (!isBound[place]) empty += nameOfPlace(statement, place);
    if (!empty.isEmpty())
        throw SQLite::Exception("no value for " + empty.join(u", "_s).toStdString(), SQLITE_RANGE);
}

static SqlValue valueOf(const SQLite::Column& column) {
    switch (column.getType()) {
        case SQLITE_NULL: return {};
        case SQLITE_INTEGER: return column.getInt64();
        case SQLITE_FLOAT: return column.getDouble();
        default: return QString::fromUtf8(column.getText(), column.getBytes());
    }
}

// A ";" ends a statement, unless it stands in a literal, a comment or a trigger. Blanks and comments alone
// are no statement.
static QStringList statementsIn(const QString& text) {
    static const QRegularExpression nothing(uR"(^(?:[\s;]|--[^\n]*+|/\*.*?\*/)*+$)"_s,
                                            QRegularExpression::DotMatchesEverythingOption);
    QStringList statements;
    qsizetype begin = 0;
    for (qsizetype end = 0; (end = text.indexOf(u';', end) + 1) > 0;) {
        QString statement = text.sliced(begin, end - begin);
        if (!sqlite3_complete(statement.toUtf8())) continue;
        statements += statement;
        begin = end;
    }
    statements += text.sliced(begin);
    statements.removeIf([](const QString& statement) { return nothing.match(statement).hasMatch(); });
    return statements;
}

// SQLite itself would run the first statement and pass over the rest.
static SQLite::Statement prepared(SQLite::Database& database, const QString& sql, const SqlRow& arguments) {
    if (sql.contains(u';') && statementsIn(sql).size() > 1)
        throw SQLite::Exception("more than one statement", SQLITE_MISUSE);
    SQLite::Statement statement(database, sql.toStdString());
    bind(statement, arguments);
    return statement;
}

void SqlConnection::executeAll(const QString& text) {
    for (const QString& statement : statementsIn(text)) run(statement, {});
}

int SqlConnection::run(const QString& sql, const SqlRow& arguments) {
    Logger::Log_Yellow(described(sql, arguments));
    int rows = guarded(sql, arguments, [&](SQLite::Database& database) {
        SQLite::Statement statement = prepared(database, sql, arguments);
        int before = database.getTotalChanges();
        while (statement.executeStep()) {
        }
        return database.getTotalChanges() == before ? 0 : database.getChanges();
    });
    Logger::Log_Yellow(format(u"受影响行数: {0}", rows));
    return rows;
}

qint64 SqlConnection::insertedId() { return database().getLastInsertRowid(); }

template <class Take>
void SqlConnection::step(const QString& sql, const SqlRow& arguments, Take take) {
    Logger::Log_Yellow(described(sql, arguments));
    guarded(sql, arguments, [&](SQLite::Database& database) {
        SQLite::Statement statement = prepared(database, sql, arguments);
        while (statement.executeStep()) take(statement);
    });
}

void SqlConnection::read(const QString& sql, const SqlRow& arguments,
                         const std::function<void(const SqlRow&)>& take) {
    SqlRow row;
    step(sql, arguments, [&](SQLite::Statement& statement) {
        if (row.m_values.isEmpty())
            for (int i = 0; i < statement.getColumnCount(); ++i)
                row.m_values.append({QString::fromUtf8(statement.getColumnName(i)), {}});
        for (int i = 0; i < row.size(); ++i) row.m_values[i].second = valueOf(statement.getColumn(i));
        take(row);
    });
}

void SqlConnection::readInto(const ListAccess& list, void* rows, const QString& sql,
                             const SqlRow& arguments) {
    const RecordType* type = list.element.record();
    QList<const Field*> fields;
    step(sql, arguments, [&](SQLite::Statement& statement) {
        if (fields.isEmpty())
            for (int i = 0; i < statement.getColumnCount(); ++i)
                fields.append(type->field(QString::fromUtf8(statement.getColumnName(i))));
        auto& record = *static_cast<Record*>(list.append(rows));
        for (int i = 0; i < fields.size(); ++i)
            if (fields[i]) store(valueOf(statement.getColumn(i)), *fields[i], record);
    });
}

void SqlConnection::transact(const std::function<void()>& statements) {
    guarded(u"BEGIN"_s, {}, [&](SQLite::Database& database) {
        SQLite::Transaction transaction(database, SQLite::TransactionBehavior::IMMEDIATE);
        statements();
        transaction.commit();
    });
}

double SqlConnection::backUp(const QString& path, const QString& databaseName) {
    return guarded(u"BACKUP"_s, {}, [&](SQLite::Database& database) {
        auto copy = std::move(m_copy);
        if (!copy || copy->path != path) copy = std::make_unique<Copy>(path, databaseName, database);
        constexpr int pages = 256;
        if (copy->backup.executeStep(pages) == SQLITE_DONE) return 1.0;
        double left = copy->backup.getRemainingPageCount();
        double part = 1 - left / copy->backup.getTotalPageCount();
        m_copy = std::move(copy);
        return part;
    });
}

void SqlConnection::close() {
    // SQLite's own close reports no error when it can't empty the log.
    guarded(u"CLOSE"_s, {}, [](SQLite::Database& database) {
        bool isBusy = database.execAndGet("PRAGMA wal_checkpoint(TRUNCATE)").getInt();
        if (isBusy) throw SQLite::Exception("another program has the file", SQLITE_BUSY);
    });
    m_copy.reset();
    m_database.reset();
}
