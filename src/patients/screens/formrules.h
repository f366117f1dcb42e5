#pragma once

#include <QStringList>

#include "platform/widgets.h"

// How the patient form reads and writes its values.

const QStringList& acuityOptions();  // the last one, DEFAULT_SIGHT, is blank
constexpr int DEFAULT_SIGHT = 16;
int acuityOption(const QString& acuity);  // the first option that isn't below this acuity

// With its sign and two decimals, halves to even: "1.015" is "+1.02". Empty for what is no number.
QString lensPower(const QString& typed);

// Leaves a number with two decimals, and nothing of any other text.
void EndInputDecimal(const InputField& input);
