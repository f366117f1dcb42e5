#pragma once

#include <deque>
#include <functional>
#include <mutex>

#include "core/containers.h"
#include "core/singleton.h"
#include "platform/routine.h"

// The main thread's queue of actions, its routines by key, and the watch on the hotspot.

// The server of the training devices, for the libraries below its own. As it stands here, there is none.
struct DeviceServer {
    virtual ~DeviceServer() = default;
    virtual bool IsStart() const { return false; }
    virtual bool IsHotConnectStart() const { return false; }  // listens on the hotspot's address only
    virtual void StartServer() {}
    virtual void StopServer() {}
    virtual bool isConnected(const QString& /*mac*/) const { return false; }
    virtual void SendPrivateMessage(const QString& /*mac*/, const QByteArray& /*frame*/) {}

    static DeviceServer* current;  // set by the application
};
inline DeviceServer noDeviceServer;
inline DeviceServer* DeviceServer::current = &noDeviceServer;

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
