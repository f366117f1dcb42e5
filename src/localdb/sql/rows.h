#pragma once

#include "localdb/sql/sql.h"

// Rows of any table, by the names of their columns. Tables and columns are our own names, never input.

// Which value goes into which column.
struct Column {
    QString name;
    QString from;
};
// "left=leftpostime sort": a column without "=" takes the value of its own name.
QList<Column> columnsOf(const QString& text);
SqlRow rowOf(const QList<Column>& columns, const SqlRow& values);

qint64 insertRow(SqlConnection& database, const QString& table, const SqlRow& row);  // gives its key

// Sets the columns of `row` in all rows that have the values of `key`. The two share no column.
void updateRows(SqlConnection& database, const QString& table, const SqlRow& row, const SqlRow& key);
QList<SqlRow> selectRows(SqlConnection& database, const QString& table, const SqlRow& key);  // oldest first

// As statements that have their values in the text, for the database at the other end of a link. An insert
// takes the place of a row with the same primary key.
QString insertStatement(const QString& table, const SqlRow& row);
QString updateStatement(const QString& table, const SqlRow& row, const SqlRow& key);
QString deleteStatement(const QString& table, const SqlRow& key);
QString sqlLiteral(const SqlValue& value);
