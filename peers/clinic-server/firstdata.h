#pragma once

#include "localdb/sql/sql.h"

// Gives the first account, to log in with. A database without accounts gets two operators and 37 patients
// with their training plans. Every database gets the patients' first history once.
SqlRow firstAccount(SqlConnection& database);
