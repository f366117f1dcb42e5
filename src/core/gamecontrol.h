#pragma once

#include <deque>
#include <functional>
#include <mutex>

#include "core/containers.h"
#include "core/singleton.h"
#include "platform/routine.h"

// Housekeeping of the main thread: its queue of actions, its routines by key, and the watch on the hotspot.
class GameControl : public VSingleton<GameControl> {
public:
    // From any thread. Each frame runs one action, the oldest first.
    void AddActionToMainThread(std::function<void()> action);

    // Starts a routine under this key, and stops the one that had the key. The routine ends with its owner.
    void UIStartCoroutine(const QString& key, Routine routine) {
        UIStartCoroutine(key, std::move(routine), *this);
    }
    void UIStartCoroutine(const QString& key, Routine routine, const Owner& owner);
    void UIStopCoroutine(const QString& key);

    void AppQuit();

    static QString GetLocalIPAddress();  // goes to a device with the offer of a package

private:
    void Update(double seconds) override;
    void runOldestAction();
    void followHotspot();

    std::mutex m_lock;
    std::deque<std::function<void()>> mActionList;
    XDictionary<QString, std::shared_ptr<Run>> mCoroutineDict;
};
