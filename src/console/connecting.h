#pragma once

#include <functional>

#include "platform/handler.h"
#include "platform/routine.h"

// How the screens before a login reach the request server, and how the devices reach this tablet.

// One of the two is called in a later frame; on an open link onConnected at once.
void connectThen(const Handler<void()>& onConnected, const Handler<void()>& onFailed);
void tellOfNetwork(std::function<void()> tryAgain);

// Ends when the link is open. Each failure is told, and the dialog's button tries again.
Routine untilConnected();

void OpenHotspotSettings();  // the system's
