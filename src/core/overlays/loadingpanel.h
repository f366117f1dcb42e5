#pragma once

#include "core/pooled.h"
#include "core/ui/screen.h"

// The overlay that stands while the operator has to wait.

// What the loading overlay shows: take one, fill it and dispatch it with PANEL_LOADING_OPEN.
class LoadingParame {
public:
    static std::shared_ptr<LoadingParame> Get() { return pooled<LoadingParame>(); }

    LoadingParame& Init(const QString& content, float needBg, float time);
    LoadingParame& Dispose() { return Init({}, 0.6f, 0); }

    QString Content;
    float NeedBg = 0;  // how much of what lies below is covered: 0 to 1
    float Time = 0;    // the overlay closes itself after so many seconds; 0: never
};

extern const Screen LoadingScreen;
