#pragma once

#include "patients/playerunit.h"

// A patient's record as it will be once everything is answered that was changed in it.
Model_cmd_peopleinfo_suc newestRecord(const PlayerUnit& player);

// Lays those changes over a record that names its fields likewise; not those that came after the `last` one.
void layUnanswered(Record& patient, quint32 pid, const TcpRequest* last = nullptr);
