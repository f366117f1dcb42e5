#pragma once

#include "platform/drawings.h"

// Optotypes, random dots, and the pictures of the examinations.
extern const std::span<const Drawing> viewDrawings;
