#pragma once

#include <QStringList>

// For scripts: sends a screen's open command, also that of a screen which no button leads to. The words name
// its parameter, as the table in openings.cpp says. Gives what is wrong with them, or nothing.
QString openScreen(const QString& command, const QStringList& words);
