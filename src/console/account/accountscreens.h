#pragma once

#include "core/ui/screen.h"

// What an operator can do before a login.

extern const Screen RegisterScreen;  // its entry on the login screen is hidden

// A forgotten password, step by step. The second opens with the operator's id, a UIntValue.
extern const Screen PasswordScreen;
extern const Screen AgainPasswordScreen;
extern const Screen SuccsePasswordScreen;
