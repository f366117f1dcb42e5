#pragma once

#include "localdb/sql/sql.h"

// A tablet answers the steps of examinations and trainings from its own database. The server keeps that
// up to date by statements.

// Rows of a table that the values of a request name.
struct Rows {
    QString table;
    QString key;  // for columnsOf()

    QList<SqlRow> in(SqlConnection& database, const SqlRow& values) const;
    // Statements that put the server's rows in place of the tablet's.
    QStringList replacement(SqlConnection& database, const SqlRow& values) const;
};

// All that a tablet needs of the patient :peopleid and the operator :userid.
QStringList patientStatements(SqlConnection& database, const SqlRow& values);
// The examination :checkindex of that patient, which has no results yet.
QStringList examinationStatements(SqlConnection& database, const SqlRow& values);

// Notes how things stand before a request is carried out, to send the tablets only the values that the
// request has changed: their other values may be newer than the server's.
class ChangeWatch {
public:
    ChangeWatch(SqlConnection& database, int request, const SqlRow& values);
    QStringList statements() const;

private:
    struct Watched;

    SqlConnection& m_database;
    const Watched* m_watched = nullptr;
    SqlRow m_values;
    SqlRow m_before;
};
