#pragma once

#include "core/ui/screen.h"
#include "platform/routine.h"

// The launcher's question to the operator; the common dialog comes only with the main scene.

extern const Screen MessageBoxScreen;

// True: confirmed. The box closes with the routine that awaits it.
Task<bool> askInMessageBox(QString title, QString text, QString confirm, QString cancel);
