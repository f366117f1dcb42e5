#pragma once

#include "localdb/sql/sql.h"

// The first clinic's history: examinations, training days, manual records and the operator's templates.
// Whoever has some of a kind already gets no more of it.
void addFirstHistory(SqlConnection& database, qint64 userid);
