#pragma once

#include "examrules/subchecks.h"

// The results of an examination, which is known by its id in kdvex_peoplecheckhis.

// A row of the check's table. Read as texts what may be one: "+2.50", "12.5(重影)", "-" for no blur point.
std::optional<SqlRow> storedResult(SqlConnection& database, const SubCheck& check, qint64 examination);

struct TakenResult {
    const SubCheck& check;
    std::optional<SqlRow> row;
};
// In the order in which they were taken.
std::vector<TakenResult> takenResults(SqlConnection& database, qint64 examination);

// Stores the values of a REQ_cmd_peoplecheckmsgup_req, in the check's table and in the patient's row.
void storeResult(SqlConnection& database, const SubCheck& check, const SqlRow& values);
