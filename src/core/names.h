#pragma once

#include <QString>

#include "core/foreach.h"

// In a struct: constants whose text is their own name.
#define OWN_NAMES(...) FOR_EACH_GROUP(OWN_NAME, (QLatin1StringView, __VA_ARGS__))
#define OWN_NAME(Type, name) static constexpr Type name{#name};
