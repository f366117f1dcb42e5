#pragma once

#include "localdb/sql/sql.h"

// The training days of the first patients.

// A day that begins at this time, for the operator and patient of the visit. Its results are the better the
// more days went before it.
void addTrainingDay(SqlConnection& database, SqlRow visit, QDateTime time, int daysBefore);
