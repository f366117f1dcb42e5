#pragma once

#include <span>

#include "localdb/offlineresp.h"

// The requests that a database answers, one table a subject.
std::span<const OfflineHandler> accountHandlers();
std::span<const OfflineHandler> patientHandlers();
std::span<const OfflineHandler> planHandlers();

// Adds a patient with the values of a REQ_cmd_newpeople_req, and gives the new id.
qint64 addPatient(SqlConnection& database, SqlRow values);
