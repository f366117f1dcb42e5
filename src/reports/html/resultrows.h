#pragma once

#include "records/findings.h"
#include "reports/html/html.h"
#include "reports/html/printsettings.h"

// The rows of the A4 report's table: two columns for the check, one for the reference, two for the result,
// and one for the advice, if that is printed.

Html headingRow(const PrintSettings& settings);
Html resultRows(const Finding& finding, const PrintSettings& settings);  // none when nothing was measured

QString SafeValue(const QString& val);                     // "/" for an empty cell
QString ColorByRange(double val, double min, double max);  // the class of a value's span
