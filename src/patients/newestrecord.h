#pragma once

#include "patients/playerunit.h"

// A patient's record with all changes that nobody has answered yet.
Model_cmd_peopleinfo_suc newestRecord(const PlayerUnit& player);

// Writes those changes into a record with the same field names. The patient form's changes that are newer
// than `lastForm` are left out.
void layUnanswered(Record& patient, quint32 pid, const TcpRequest* lastForm = nullptr);
