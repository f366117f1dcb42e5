#pragma once

#include "localdb/handlers/answering.h"

// The requests that only a server answers, for addHandlers().
std::span<const OfflineHandler> serverHandlers();

// What the tablets of a clinic learn of a change, before the one that asked for it gets its reply.
struct Push {
    Bodies messages;
    QList<quint32> operators;  // of that clinic
};
// Gives the answer to the request, and fills in what is to be pushed for it.
Bodies answerAndPush(SqlConnection& database, int request, const SqlRow& values,
                     const std::function<Bodies()>& answer, Push& push);

// Stores the values of a REQ_cmd_manualentry_req.
void addManualRecord(SqlConnection& database, const SqlRow& values);
