#pragma once

#include "localdb/handlers/answering.h"

// A tablet that misses an answer asks again. So the answer to a change is kept for 30 days, in the
// transaction that makes the change: the same operator, protocol, index and content get it again, and nothing
// changes. A request that needs no login is never repeated, and its answer isn't kept.
OfflineResp::Around onlyOnce(const OfflineResp& resp);  // wraps what the response has as `around`
