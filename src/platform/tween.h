#pragma once

#include <algorithm>
#include <cmath>

#include "platform/frames.h"

// Moves a value evenly from one end to the other, a step a frame:
//
//     co_await tween(from, to, 0.2, [=](QPointF place) { moveTo(place); });
//     arrived();
//
// A tween that is stopped, or whose owner goes, leaves the value where it is and doesn't arrive.
template <class T, class Set>
Routine tween(T from, T to, double time, Set set) {
    double begin = Frames::instance().time();
    double part = 0;
    while (part < 1) {
        co_await nextFrame();
        part = time > 0 ? std::min((Frames::instance().time() - begin) / time, 1.0) : 1;
        set(part < 1 ? from + (to - from) * part : to);
    }
}

// There and back without end, each way in that time.
template <class T, class Set>
Routine pingPong(T from, T to, double time, Set set) {
    double begin = Frames::instance().time();
    for (;;) {
        co_await nextFrame();
        double part = std::fmod((Frames::instance().time() - begin) / time, 2);
        set(from + (to - from) * (part < 1 ? part : 2 - part));
    }
}
