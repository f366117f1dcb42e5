#pragma once

#include "localdb/sql/sql.h"

// Brings the database to the shape that the application expects: creates the tables that are missing, fills
// those that are empty, and runs the migrations whose condition holds. All of it is packaged with the
// application. What was done before a failure stays, and the next time goes on from there.
void setUpDatabase(SqlConnection& database);

// A mark in the file, which its copies keep, says that it belongs to a tablet without a clinic server.
void markAsOffline(SqlConnection& database);
bool isMarkedAsOffline(SqlConnection& database);

// The steps of the set-up, each with the packaged text.
QByteArray readSetUpAsset(const QString& name);  // deciphered
void createTables(SqlConnection& database, const QString& schemaSql);
void insertDefaultRows(SqlConnection& database, const QString& schemaDataSql);
void runMigrations(SqlConnection& database, const QByteArray& schemaDataJsonSql);

// The tables come as a dump in MySQL's dialect.
QStringList ExtractCreateTableStatements(const QString& schemaSql);
QString ConvertMySQLToSQLite(QString sql);
QStringList ExtractInsertStatements(const QString& sqlData);
QString GetTableNameFromInsert(const QString& insertStatement);

// The condition of a migration: "true", or a comparison of the value like ">=1".
bool EvalCondition(int checkValue, const QString& condition);
