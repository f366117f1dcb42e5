#pragma once

#include "localdb/handlers/answering.h"

// The course of an examination: its start, then for each check what to run and what came of it.
Replies startExamination(SqlConnection& database, const SqlRow& values, const TcpRequest& request);
// The same start, answered as a list of statements that has none.
Replies prepareExamination(SqlConnection& database, const SqlRow& values, const TcpRequest& request);
Replies nextCheck(SqlConnection& database, const SqlRow& values, const TcpRequest& request);
Replies takeCheckResult(SqlConnection& database, const SqlRow& values, const TcpRequest& request);
