#pragma once

#include <QDateTime>
#include <functional>
#include <memory>
#include <optional>
#include <variant>

#include "core/records/record.h"
#include "platform/routine.h"
#include "platform/text.h"

// A connection to a database, its values and its rows.

namespace SQLite {
class Database;
class Statement;
}  // namespace SQLite

// A value as SQLite holds it: nothing, a whole number, a real or a text. It can be read as another kind: a
// text as the whole number that it begins with, or as a real if it is one; nothing as 0 or an empty text. A
// date-time is a text like those of SQLite's datetime().
class SqlValue {
public:
    SqlValue() = default;
    SqlValue(std::nullptr_t) {}
    SqlValue(const QString& text) : m_value(text) {}
    SqlValue(const QDateTime& time);
    template <class T>
    requires std::is_integral_v<T> || std::is_enum_v<T> SqlValue(T number)
        : m_value(static_cast<qint64>(number)) {}
    template <class T>
    requires std::is_floating_point_v<T> SqlValue(T number) : m_value(static_cast<double>(number)) {}

    bool isNull() const { return m_value.index() == 0; }
    template <class T>
    T to() const {
        if constexpr (std::is_same_v<T, QString>)
            return text();
        else if constexpr (std::is_floating_point_v<T>)
            return static_cast<T>(real());
        else
            return static_cast<T>(integer());
    }
    qint64 integer() const;
    double real() const;
    QString text() const;
    template <class Action>
    void visit(Action action) const {
        std::visit(action, m_value);
    }

private:
    std::variant<std::monostate, qint64, double, QString> m_value;
};

// Values by name, letter case ignored, in their order: a row of a result, or the arguments of a statement
// with named places (":peopleid", spelled like the name). Arguments for the places "?" have no names.
class SqlRow {
public:
    template <class... Values>
    static SqlRow unnamed(const Values&... values) {
        SqlRow row;
        (row.m_values.append({QString(), SqlValue(values)}), ...);
        return row;
    }
    static SqlRow of(const Record& record);  // its fields, without lists and nested records

    qsizetype size() const { return m_values.size(); }
    const QString& name(qsizetype place) const { return m_values[place].first; }
    const SqlValue& at(qsizetype place) const { return m_values[place].second; }
    const SqlValue* find(QStringView name) const;
    const SqlValue& operator[](QStringView name) const;  // nothing when there is no such name
    void set(const QString& name, const SqlValue& value);
    void set(const SqlRow& values);   // all of them
    void fill(Record& record) const;  // the fields that have a value here

private:
    friend class SqlConnection;
    QList<std::pair<QString, SqlValue>> m_values;
};

// Thrown by a statement that fails; the log says why. It ends the routine that awaits the statement, unless
// the routine catches it.
struct SqlFailed : EndRoutine {
    enum Cause {
        Statement,
        Storage,  // full, read-only or out of reach: it may pass
        Damage,   // the file is corrupt, or no database
    };
    QString reason;
    Cause cause = Statement;
};

class SqlConnection;

// What a function gives; true when it gives nothing.
template <class Function>
auto resultOf(Function& function, SqlConnection& database) {
    if constexpr (std::is_void_v<std::invoke_result_t<Function&, SqlConnection&>>) {
        function(database);
        return true;
    } else {
        return function(database);
    }
}

// The statements of one database file, on the thread that uses it. The file is opened with the first one.
//
// Values never stand in the statement's text: they follow it, in the order of its "?", or as one SqlRow for
// named places. A result comes as rows by name, or as records whose fields have the names of the columns.
class SqlConnection {
public:
    // With a key the file is enciphered. Where the installed SQLite can't do that, every statement fails.
    explicit SqlConnection(const QString& path, const QString& key = {});
    ~SqlConnection();

    template <class... Values>
    int execute(const QString& sql, const Values&... values) {  // the number of rows it changed
        return run(sql, arguments(values...));
    }
    void executeAll(const QString& text);  // several statements, without places; all other functions take one
    qint64 insertedId();                   // the key of the row inserted last

    template <class T = SqlRow, class... Values>
    QList<T> query(const QString& sql, const Values&... values) {
        QList<T> rows;
        if constexpr (std::is_same_v<T, SqlRow>)
            read(sql, arguments(values...), [&](const SqlRow& row) { rows.append(row); });
        else
            readInto(detail::listAccess<T>, &rows, sql, arguments(values...));
        return rows;
    }
    template <class T = SqlRow, class... Values>
    std::optional<T> querySingle(const QString& sql, const Values&... values) {
        QList<T> rows = query<T>(sql, values...);
        return rows.isEmpty() ? std::nullopt : std::optional<T>(std::move(rows.first()));
    }
    template <class T, class... Values>
    T scalar(const QString& sql, const Values&... values) {
        auto row = querySingle(sql, values...);
        return row ? row->at(0).template to<T>() : T();
    }

    // Appends the rows to any list of records.
    void readInto(const ListAccess& list, void* rows, const QString& sql, const SqlRow& arguments);

    // What the function does is stored whole or, when it throws, not at all.
    template <class Function>
    auto transaction(Function function) {
        std::optional<decltype(resultOf(function, *this))> result;
        transact([&] { result = resultOf(function, *this); });
        return std::move(*result);
    }

    const QString& path() const { return m_path; }
    void abandon();  // closes it and leaves its log as it is; the next statement opens the file anew

    // Copies the next piece of the database into another file, and gives the part that is there by now.
    double backUp(const QString& path, const QString& databaseName);

    // Afterwards the file has the whole database, and can be moved or replaced. The next statement opens it
    // again.
    void close();

private:
    struct Copy;

    static const SqlRow& arguments(const SqlRow& named) { return named; }
    template <class... Values>
    static SqlRow arguments(const Values&... values) {
        return SqlRow::unnamed(values...);
    }
    void transact(const std::function<void()>& statements);
    int run(const QString& sql, const SqlRow& arguments);
    void read(const QString& sql, const SqlRow& arguments, const std::function<void(const SqlRow&)>& take);
    template <class Take>
    void step(const QString& sql, const SqlRow& arguments, Take take);
    template <class Action>
    auto guarded(const QString& sql, const SqlRow& arguments, Action action);
    SQLite::Database& database();

    QString m_path;
    QString m_key;
    std::unique_ptr<SQLite::Database> m_database;
    std::unique_ptr<Copy> m_copy;
};
