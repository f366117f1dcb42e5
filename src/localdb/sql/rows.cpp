#include "localdb/sql/rows.h"

QList<Column> columnsOf(const QString& text) {
    QList<Column> columns;
    for (const QString& column : text.simplified().split(u' ', Qt::SkipEmptyParts))
        columns += Column{column.section(u'=', 0, 0), column.section(u'=', -1)};
    return columns;
}

SqlRow rowOf(const QList<Column>& columns, const SqlRow& values) {
    SqlRow row;
    for (const auto& [name, from] : columns) row.set(name, values[from]);
    return row;
}

QString sqlLiteral(const SqlValue& value) {
    QString literal;
    value.visit([&]<class Value>(const Value& plain) {
        if constexpr (std::is_same_v<Value, std::monostate>) {
            literal = u"NULL"_s;
        } else if constexpr (std::is_same_v<Value, QString>) {
            QString text = plain;
            text.replace(u'\'', u"''"_s).replace(QChar::Null, u"'||char(0)||'"_s);
            literal = u'\'' + text + u'\'';
        } else {
            literal = value.text();
        }
    });
    return literal;
}

namespace {

// How a column's value stands in a statement.
using Written = QString (*)(const SqlRow& row, qsizetype place);
QString bound(const SqlRow& row, qsizetype place) { return u':' + row.name(place); }
QString literal(const SqlRow& row, qsizetype place) { return sqlLiteral(row.at(place)); }
QString quotedName(const SqlRow& row, qsizetype place) { return u'`' + row.name(place) + u'`'; }

QString listed(const SqlRow& row, Written written) {
    QStringList parts;
    for (qsizetype i = 0; i < row.size(); ++i) parts += written(row, i);
    return parts.join(u", "_s);
}

QString equal(const SqlRow& row, Written value) {
    return format(u"({0}) = ({1})", listed(row, quotedName), listed(row, value));
}

QString into(const QString& table, const SqlRow& row, Written value) {
    return format(u"INTO {0} ({1}) VALUES ({2})", table, listed(row, quotedName), listed(row, value));
}

QString update(const QString& table, const SqlRow& row, const SqlRow& key, Written value) {
    return format(u"UPDATE {0} SET {1} WHERE {2}", table, equal(row, value), equal(key, value));
}

}  // namespace

qint64 insertRow(SqlConnection& database, const QString& table, const SqlRow& row) {
    database.execute(u"INSERT "_s + into(table, row, bound), row);
    return database.insertedId();
}

void updateRows(SqlConnection& database, const QString& table, const SqlRow& row, const SqlRow& key) {
    SqlRow values = row;
    values.set(key);
    database.execute(update(table, row, key, bound), values);
}

QList<SqlRow> selectRows(SqlConnection& database, const QString& table, const SqlRow& key) {
    return database.query(format(u"SELECT * FROM {0} WHERE {1} ORDER BY rowid", table, equal(key, bound)),
                          key);
}

QString insertStatement(const QString& table, const SqlRow& row) {
    return u"INSERT OR REPLACE "_s + into(table, row, literal);
}

QString updateStatement(const QString& table, const SqlRow& row, const SqlRow& key) {
    return update(table, row, key, literal);
}

QString deleteStatement(const QString& table, const SqlRow& key) {
    return format(u"DELETE FROM {0} WHERE {1}", table, equal(key, literal));
}
