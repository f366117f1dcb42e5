#pragma once

#include "localdb/handlers/answering.h"

// The requests of examinations, for addHandlers().
std::span<const OfflineHandler> examinationHandlers();
