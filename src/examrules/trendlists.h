#pragma once

#include "localdb/handlers/answering.h"

// A patient's results of one check over all examinations, newest first. What wasn't measured is neither
// listed nor counted.

ListHandler fusionResults();
ListHandler stereoResults();
ListHandler facilityResults();  // of one eye at one size

// Two lists: the eyes and sizes that have results of facility, then the newest twelve of those results.
Replies facilityOverview(SqlConnection& database, const SqlRow& values, const TcpRequest&);
