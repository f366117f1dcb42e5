#include "examrules/plan.h"

// No check has a rule so far, and without one the plan stays.
void rebuildPlan(SqlConnection&, qint64, qint64) {}
