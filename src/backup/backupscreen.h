#pragma once

#include "core/ui/screen.h"

// Where the operator backs the local database up or restores it.
extern const Screen BackupScreen;
