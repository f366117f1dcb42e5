#pragma once

#include <optional>

#include "core/versionconfig.h"
#include "platform/routine.h"

// The copies of the version configuration: in the application, on the tablet, and on the clinic's server.

VersionConfig packagedConfiguration();               // empty when it can't be read
std::optional<VersionConfig> cachedConfiguration();  // nothing when there is none to read
void cacheConfiguration(const VersionConfig& config);

// From the first address that has a readable one. Throws a std::runtime_error when none has.
Task<VersionConfig> fetchConfiguration(QStringList addresses);
