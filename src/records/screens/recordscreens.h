#pragma once

#include "core/ui/screen.h"

// The screens of a patient's records.
extern const Screen UserTrianRecordScreen;      // the training days
extern const Screen UserTrianRecordInfoScreen;  // the report of one day
extern const Screen CheckRecordScreen;          // the examinations
extern const Screen CheckRecordInfoScreen;      // the report of one, or of chosen results
extern const Screen CheckRecordChartScreen;     // results over time
extern const Screen CheckSelfRecordInfoScreen;  // an examination that was entered by hand
