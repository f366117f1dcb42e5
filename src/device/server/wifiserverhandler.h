#pragma once

#include "core/deployment.h"
#include "core/deviceserver.h"
#include "core/singleton.h"
#include "device/server/lanserver.h"

// The tablet's server for the training devices: starts and stops it. Main thread only.
class WifiServerHandler : public TSingleton<WifiServerHandler>, public DeviceServer {
public:
    static constexpr double HeartbeatInterval = 4;  // seconds

    int port = Deployment::integer("devicePort");  // 0: any free one, which then stands here

    void Init() override;
    void Dispose() override { StopServer(); }

    bool IsStart() const override { return m_server != nullptr; }
    bool IsHotConnectStart() const override { return m_isOnHotspot; }
    bool hasFailed() const { return m_hasFailed; }  // the last start: the port can't be used
    void StartServer() override;                    // stops a running one first
    void StopServer() override;

    bool isConnected(const QString& mac) const override;
    bool isOutOfEarshot(const QString& mac) const override;
    void SendPrivateMessage(const QString& mac, const QByteArray& frame) override;
    void BroadcastMessage(const QString& message);             // to every connection, as it is: in no frame
    void ChangeClientLastHeartbeat(const QString& /*mac*/) {}  // the server's thread keeps that time itself

private:
    Routine CheckHeartbeats();

    std::unique_ptr<LanServer> m_server;
    std::shared_ptr<Run> m_heartbeats;
    bool m_isOnHotspot = false;
    bool m_hasFailed = false;
};
