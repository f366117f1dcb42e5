/*
 * Update() runs one queued action per frame and now and then matches the device server to the
 * hotspot. Other threads only touch the action queue, under m_lock; the dictionary of routines has
 * no lock and belongs to the main thread.
 */
#include "core/gamecontrol.h"

#include "core/deviceserver.h"
#include "core/gametool.h"
#include "platform/frames.h"
#include "platform/network.h"

void GameControl::AddActionToMainThread(std::function<void()> action) {
    std::lock_guard guard(m_lock);
    mActionList.push_back(std::move(action));
}

void GameControl::Update(double) {
    runOldestAction();
    if (Frames::instance().number() % 180 == 0) followHotspot();
}

void GameControl::runOldestAction() {
    std::unique_lock guard(m_lock);
    if (mActionList.empty()) return;
    auto action = std::move(mActionList.front());
    mActionList.pop_front();
    // The action runs unlocked, so it may queue another one itself; m_lock can't be taken twice by
    // one thread.
    guard.unlock();
    if (action) action();
    guard.lock();
    bool more = !mActionList.empty();
    guard.unlock();
    Logger::Log(format(u"mIsHadAction:{0}", more));
}

// Starts the server only while there is a hotspot. If the hotspot comes or goes under a running
// server, this look merely stops it.
void GameControl::followHotspot() {
    DeviceServer& server = *DeviceServer::current;
    bool hotspot = GameTool::IsHotspotConnectd();
    if (!server.IsStart()) {
        if (hotspot) server.StartServer();
    } else if (hotspot != server.IsHotConnectStart()) {
        server.StopServer();  // with a hotspot, the next look starts it on the new address
    }
}

void GameControl::UIStartCoroutine(const QString& key, Routine routine, const Owner& owner) {
    UIStopCoroutine(key);
    mCoroutineDict.Add(key, start(owner, std::move(routine)));
}

void GameControl::UIStopCoroutine(const QString& key) {
    // Keeps the run alive for stop() after its entry is gone.
    std::shared_ptr<Run> run;
    if (!mCoroutineDict.TryGetValue(key, run)) return;
    mCoroutineDict.Remove(key);
    run->stop();
}

void GameControl::AppQuit() {
    LoggerTool::Close();
    quitApplication();
}

QString GameControl::GetLocalIPAddress() {
    QString address = firstIPv4([](const auto&) { return true; });
    return address.isEmpty() ? u"未找到 IP 地址"_s : address;
}
