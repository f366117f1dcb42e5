#pragma once

#include "platform/routine.h"

// What the engine passes on for examinations and trainings alike: from the devices to the screens, and from
// the clinic server to the patients' records and the devices.
void registRelays();

// The patient's device gets the distance of his record, once it is there.
Routine tellDistance(quint32 pid);
