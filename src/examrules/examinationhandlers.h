#pragma once

#include "localdb/handlers/answering.h"

// The requests of examinations, for addHandlers().
std::span<const OfflineHandler> examinationHandlers();

// Stores the values of a REQ_cmd_manualentry_req.
void addManualRecord(SqlConnection& database, const SqlRow& values);
