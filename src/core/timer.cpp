#include "core/timer.h"

#include "platform/log.h"

std::shared_ptr<TimeoutInfo> XTimerFloat::InvokeRepeating(Callback callback, float delay,
                                                          int repeatingtimes) {
    if (delay <= MIN_DELTA) {
        callback(nullptr);
        return nullptr;
    }
    auto info = std::make_shared<TimeoutInfo>(0.0f, delay, std::move(callback), repeatingtimes);
    mTimeoutlist.AddDelay(info);
    return info;
}

void XTimerFloat::Tick(float seconds) {
    seconds *= TimeScale;

    mUpdateItems.Flush();
    for (qsizetype i = mUpdateItems.size(); i-- > 0;) {
        const UpdateHandler& handler = mUpdateItems.at(i);
        guarded("An update handler failed: ", [&] {
            if (!handler.alive() || handler(seconds)) mUpdateItems.RemoveDelay(handler);
        });
    }

    mTimeoutlist.Flush();
    for (qsizetype i = mTimeoutlist.size(); i-- > 0;) {
        TimeoutInfo& info = *mTimeoutlist.at(i);
        if (info.cancel) continue;
        info.mElapsedTime += seconds;
        if (info.mElapsedTime < info.mTotalTime) continue;
        // Settled before the call, so that a failing callback doesn't come again on every tick.
        info.mElapsedTime = 0;
        if (info.repeatingtimes-- <= 1) info.Cancel();
        guarded("A timeout failed: ", [&] { info.mCallback(&info); });
    }
    mTimeoutlist.removeIf([](const auto& info) { return info->cancel; });
}
