#pragma once

#include "core/ui/screen.h"

// The list of patients.

extern const Screen UserMainScreen;  // the patient list, the first tab of the shell
