#pragma once

#include <QString>
#include <optional>

#include "platform/interfaces.h"
#include "platform/routine.h"

// Any interface is up. The loopback counts: on a desktop the other side may run on the same machine.
bool isNetworkReachable();

// Whether the host has found that the internet answers; throws when the host can't say. A desktop knows no
// more than isNetworkReachable.
bool isInternetValidated();
void setInternetCheck(bool (*check)());  // nothing: the host's own

// The first IPv4 address of the host's own name; empty when it has none.
QString hostAddress();

// Milliseconds until the address answers an ICMP echo; nothing when it doesn't within these seconds, or when
// the system doesn't let the application ask.
Task<std::optional<double>> echo(QString address, double timeout);
