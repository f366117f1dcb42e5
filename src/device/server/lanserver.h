#pragma once

#include <QSet>
#include <atomic>
#include <thread>
#include <vector>

#include "device/server/deviceclient.h"
#include "net/link/handover.h"

// The thread that serves the training devices as long as this object lives. What other threads ask of it is
// done on this thread, so that none of them waits.
class LanServer {
public:
    static constexpr int TimeoutDuration = 13;  // seconds
    static constexpr size_t MaxConcurrentClients = 20;

    LanServer(const QString& ip, int port);  // 0: any free port; throws a SocketError
    ~LanServer();

    int port() const;

    // From any thread
    bool isConnected(const QString& mac);
    bool isOutOfEarshot(const QString& mac);
    void SendPrivateMessage(const QString& mac, const QByteArray& frame);
    void BroadcastMessage(const QString& message);
    void CheckHeartbeats();

private:
    void run();
    void ask(std::function<void()> action);
    void ListenForClients();
    void HandleClientComm(DeviceClient& client, const Watch& found);
    void receive(DeviceClient& client);
    void handle(DeviceClient& client, const QByteArray& body);
    void OnConnect(DeviceClient& client, const QString& mac);
    void OnLogState(DeviceClient& client, const QByteArray& body);
    void ChangeDontSendHeartBeat(const QString& mac, bool isAdd);
    void endLog(DeviceClient& client);
    void write(DeviceClient& client);
    void SendHeartbeatToAllClients();
    void DisconnectClient(DeviceClient& client);
    void drop(DeviceClient& client);
    void noticeSilence();
    void removeDropped();
    void updateConnected();
    DeviceClient* find(const QString& mac);

    Socket m_listener;
    Wake m_wake;
    HandOver<std::function<void()>> m_actions;
    std::atomic<bool> m_isStopping = false;

    std::mutex m_lock;
    QSet<QString> m_connected;  // the MACs, for whoever sends
    QSet<QString> m_outOfEarshot;

    // The thread's own
    std::vector<std::unique_ptr<DeviceClient>> m_clients;
    QSet<QString> DontSendHeartBeat;  // devices that have no time for a heartbeat while they send their log

    std::thread m_thread;  // last: it uses the others
};
