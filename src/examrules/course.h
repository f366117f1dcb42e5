#pragma once

#include "localdb/handlers/answering.h"

// The course of an examination: its start, then for each check what to run and what came of it.
Replies startExamination(SqlConnection& database, const SqlRow& values, const TcpRequest& request);
// The same start, answered as an empty list of statements: only the clinic server adds any.
Replies prepareExamination(SqlConnection& database, const SqlRow& values, const TcpRequest& request);
Replies nextCheck(SqlConnection& database, const SqlRow& values, const TcpRequest& request);
Replies takeCheckResult(SqlConnection& database, const SqlRow& values, const TcpRequest& request);
