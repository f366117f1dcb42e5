#pragma once

#include "localdb/offlineresp.h"

// The requests of examinations, for addHandlers().
std::span<const OfflineHandler> examinationHandlers();
