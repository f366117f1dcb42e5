#pragma once

#include "localdb/sql/sql.h"

// What the first clinic has behind it: examinations, training days, manual records and the operator's
// templates. Who has any of a kind already gets none of it.
void addFirstHistory(SqlConnection& database, qint64 userid);
