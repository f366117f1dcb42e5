#pragma once

#include "core/ui/screen.h"

// Which checks a patient's examination runs and in which order, and its start. Opens with the patient.
extern const Screen CheckChoiseScreen;
