#pragma once

#include "localdb/sql/sql.h"

// The training days of the first patients.

// A day that begins at this time, for the operator and patient of the visit. The results get better with the
// number of days before.
void addTrainingDay(SqlConnection& database, SqlRow visit, QDateTime time, int daysBefore);
