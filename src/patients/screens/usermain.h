#pragma once

#include "core/screen.h"

extern const Screen UserMainScreen;  // the patient list, the first tab of the shell
