#pragma once

#include "localdb/offlineresp.h"

// The requests that a database answers, one table a subject.
std::span<const OfflineHandler> accountHandlers();
std::span<const OfflineHandler> patientHandlers();
