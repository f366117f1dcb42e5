#pragma once

#include "localdb/sql/sql.h"

// How a plan follows the results of its trainings. The values are those of a REQ_cmd_peopletrainup_req.

// The code of the plan item that a device's result belongs to; 0: none.
quint32 planItemCode(quint32 gameType, quint32 eyeNMT, quint32 fusiontype);

// Carries what was reached into the item. A patient who reads well enough with both lenses of an eye goes on
// to that eye's accommodation training.
void advancePlan(SqlConnection& database, quint32 code, const SqlRow& values);
