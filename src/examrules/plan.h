#pragma once

#include "localdb/sql/sql.h"

// Replaces the patient's training plan by what follows from the results of a completed examination.
void rebuildPlan(SqlConnection& database, qint64 patient, qint64 examination);
