#pragma once

#include "localdb/handlers/answering.h"

// What only a server does with a request: it keeps the databases of its tablets up to date.

// The starts, to whose answers a server adds the statements for the tablet's database. For addHandlers().
std::span<const OfflineHandler> serverHandlers();

// What the tablets of a clinic learn of a change, before the one that asked for it gets its reply.
struct Push {
    Bodies messages;
    QList<quint32> operators;  // of that clinic
};
// Gives the answer to the request, and fills in what is to be pushed for it.
Bodies answerAndPush(SqlConnection& database, int request, const SqlRow& values,
                     const std::function<Bodies()>& answer, Push& push);
