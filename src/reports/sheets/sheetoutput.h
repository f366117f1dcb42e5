#pragma once

#include "reports/sheets/paging.h"

// Where the sheets of a report go: into the album, and to the printer.

// A new, empty report of a template below UI/Report, where the operator doesn't see it.
PagedReport newPagedReport(const QString& patient, const QString& prefab, const QString& column);

// Writes the report's sheets, prints them or says that they are saved, and destroys the report.
void putOut(PagedReport report, bool isPrint);
