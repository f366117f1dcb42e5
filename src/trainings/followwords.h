#pragma once

#include <QStringList>

// The characters and words of line tracing. Devices name them by their index: the order must stay.
const QStringList& SINGLE_CHAR_LIST();
const QStringList& DUOBLE_CHAR_LIST();
