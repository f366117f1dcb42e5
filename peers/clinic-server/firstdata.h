#pragma once

#include "localdb/sql/sql.h"

// An operator and 37 patients with their training plans, for a database that has no operator, and once
// what they have behind them. Gives the account to log in with: the first one there is.
SqlRow firstAccount(SqlConnection& database);
