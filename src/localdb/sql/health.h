#pragma once

#include "localdb/sql/sql.h"

// Whether a database file can be relied on.

// A file that SQLite calls corrupt or no database gets another name, and so does its log. The next statement
// begins a new file. Gives the other name, or nothing when the file stays.
QString setAsideIfDamaged(SqlConnection& database);

// Tries to write. After a failure the file is opened anew: a connection that was opened for reading alone
// would stay so.
bool canStore(SqlConnection& database);
