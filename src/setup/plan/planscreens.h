#pragma once

#include "core/ui/screen.h"

// The screens of a patient's training plan.

extern const Screen UserChangeProjectScreen;  // a patient's training plan; takes the patient
extern const Screen UserAddProjectScreen;  // adds items to it, or changes one; takes a UserAddProjectViewMod
