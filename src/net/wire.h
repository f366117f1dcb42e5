#pragma once

#include "core/records/record.h"
#include "net/datastream.h"

// Records as message bodies: the fields follow each other in wire order, and a list runs to the end of the
// body. Yes and no travel as an Int32 of 1 and 0.
void writeRecord(DataStream& stream, const Record& record);

// False when the body ended inside the last item of a list; that item is left out.
bool readRecord(DataStream& stream, Record& record);
