#pragma once

#include "patients/playerunit.h"

// A patient's record as it will be once everything is answered that was changed in it.
Model_cmd_peopleinfo_suc newestRecord(const PlayerUnit& player);

// Lays those changes over a record that names its fields likewise; of the forms' only those up to `lastForm`.
void layUnanswered(Record& patient, quint32 pid, const TcpRequest* lastForm = nullptr);
