#pragma once

#include "localdb/handlers/answering.h"

// Results in words: those of one examination, and those that were chosen from several.
Replies examinationReport(SqlConnection& database, const SqlRow& values, const TcpRequest& request);
Replies chosenResultsReport(SqlConnection& database, const SqlRow& values, const TcpRequest& request);
