#pragma once

#include "core/ui/screen.h"

// How the operator wants an examination's report on A4, and the dialog that changes it.
struct PrintSettings {
    static constexpr int smallestFont = 15, largestFont = 24;

    static PrintSettings ofOperator();

    bool isLeftReference;  // the reference stands to the left of the results
    bool isSuggest;        // with the column of advice
    int fontSize;
};

extern const Screen PrintSettingScreen;
