#pragma once

#include "localdb/sql/sql.h"

// What the first clinic has behind it: examinations, training days, manual records and the operator's
// templates. Whoever has some of a kind already gets no more of it.
void addFirstHistory(SqlConnection& database, qint64 userid);
