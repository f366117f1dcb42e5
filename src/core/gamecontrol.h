#pragma once

#include <deque>
#include <functional>
#include <mutex>

#include "core/containers.h"
#include "core/singleton.h"
#include "platform/routine.h"

// The link to the training devices, as far as the application starts and stops it.
struct DeviceServer {
    virtual ~DeviceServer() = default;
    virtual bool IsStart() const = 0;
    virtual bool IsHotConnectStart() const = 0;  // listens on the hotspot's address only
    virtual void StartServer() = 0;
    virtual void StopServer() = 0;

    static inline DeviceServer* current = nullptr;  // set by the application
};

// Housekeeping of the main thread.
class GameControl : public VSingleton<GameControl> {
public:
    // From any thread. Each frame runs one action, the oldest first.
    void AddActionToMainThread(std::function<void()> action);

    // Starts the routine under this key and stops the one that had it. It ends with its owner.
    void UIStartCoroutine(const QString& key, Routine routine) {
        UIStartCoroutine(key, std::move(routine), *this);
    }
    void UIStartCoroutine(const QString& key, Routine routine, const Owner& owner);
    void UIStopCoroutine(const QString& key);

    void AppQuit();

    static QString GetLocalIPAddress();  // the one that devices are told

private:
    void Update(double seconds) override;
    void runOldestAction();
    void followHotspot();

    std::mutex m_lock;
    std::deque<std::function<void()>> mActionList;
    XDictionary<QString, std::shared_ptr<Run>> mCoroutineDict;
};
