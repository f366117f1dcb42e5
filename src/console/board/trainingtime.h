#pragma once

#include "core/ui/screen.h"

// Today's trainings of a device's patient, while he chooses the next one there. Opens with the device's
// record.
extern const Screen TrainingTimeScreen;

// A notice whose two buttons close it. Nothing opens it at present.
extern const Screen OpreteScreen;
