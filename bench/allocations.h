#pragma once

#include <atomic>

// All memory that this program has asked for, in calls.
extern std::atomic<long> allocations;
