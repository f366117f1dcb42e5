#pragma once

#include <functional>
#include <memory>

#include "core/containers.h"
#include "platform/handler.h"

// The frame timer: what runs in each frame, and what runs after a time.

// A pending timeout: the handle that its maker keeps.
struct TimeoutInfo {
    float mElapsedTime = 0;
    float mTotalTime = 0;
    std::function<void(TimeoutInfo*)> mCallback;
    int repeatingtimes = 0;  // calls still to come; 0 for a single one
    bool cancel = false;

    void Cancel() { cancel = true; }
};

// What happens later, or on every frame, on the main thread. Time advances only by the frame times given to
// Tick. Changes made during a tick take effect afterwards; the newest handler and the newest timeout come
// first.
class XTimerFloat {
public:
    using UpdateHandler = Handler<bool(float)>;  // gets the seconds; true: remove me
    using Callback = std::function<void(TimeoutInfo*)>;

    static constexpr float MIN_DELTA = 1.0f / 60;

    float TimeScale = 1;

    void AddUpdateHandler(const UpdateHandler& handler) { mUpdateItems.AddDelay(handler); }
    void RemoveUpdateHandler(const UpdateHandler& handler) { mUpdateItems.RemoveDelay(handler); }

    // A delay of up to MIN_DELTA calls back at once, with nullptr, and gives nullptr.
    std::shared_ptr<TimeoutInfo> SetTimeout(Callback callback, float delay) {
        return InvokeRepeating(std::move(callback), delay, 0);
    }
    std::shared_ptr<TimeoutInfo> InvokeRepeating(Callback callback, float delay, int repeatingtimes);
    void DelTimeout(const std::shared_ptr<TimeoutInfo>& info) {
        if (info) info->Cancel();
    }

    void Tick(float seconds);

private:
    XArray<UpdateHandler> mUpdateItems;
    XArray<std::shared_ptr<TimeoutInfo>> mTimeoutlist;
};

struct GlobalFunction {
    // The one timer of the application, which ticks it once a frame.
    static inline XTimerFloat& GTimer = *new XTimerFloat;
};
