#pragma once

#include "localdb/sql/sql.h"
#include "patients/gametypes.h"
#include "patients/reportedvalues.h"

// How the rules read what devices have reported.

std::optional<double> ExtractNumber(const QString& text);    // at its beginning: "12.5(重影)"
std::optional<double> ParseFirstValue(const QString& text);  // before the first ","
std::optional<int> arcSeconds(QString text);                 // 200"

// A blur, break or recovery point of fusion. One that is no number wasn't measured.
quint32 fusionPoint(const SqlValue& value);

constexpr bool divergesPoorly(quint32 breakPoint) { return breakPoint < leastDivergence.breaks; }
constexpr bool convergesPoorly(quint32 breakPoint) { return breakPoint < leastConvergence.breaks; }

// The eyes' horizontal position. At a limit it is trained, but a report marks it in red only beyond that.
constexpr bool turnsOutwards(double prism) { return prism <= normalAcross.least; }
constexpr bool turnsInwards(double prism) { return prism >= normalAcross.most && prism != notMeasured; }
