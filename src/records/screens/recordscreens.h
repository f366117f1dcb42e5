#pragma once

#include "core/ui/screen.h"

// The screens of a patient's records.
extern const Screen UserTrianRecordScreen;      // the training days
extern const Screen UserTrianRecordInfoScreen;  // the report of one day
