#pragma once

#include "net/messages/examinations.h"

// A patient's settings of one check. What its fields mean depends on the check.
using CheckArg = Model_cmd_peoplecheckarg_sucItem;

// The known settings with the operator's changes that nobody has answered yet.
CheckArg withUnanswered(CheckArg known);

void uploadCheckArg(const CheckArg& changed);
