#pragma once

#include "core/ui/screen.h"

extern const Screen UserMainScreen;  // the patient list, the first tab of the shell
