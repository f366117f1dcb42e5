#pragma once

#include <QByteArray>
#include <QString>

// The server of the training devices, for the libraries below the one that implements it. This base class
// does nothing, as if there were no server.
struct DeviceServer {
    virtual ~DeviceServer() = default;
    virtual bool IsStart() const { return false; }
    virtual bool IsHotConnectStart() const { return false; }  // listens on the hotspot's address only
    virtual void StartServer() {}
    virtual void StopServer() {}
    virtual bool isConnected(const QString& /*mac*/) const { return false; }
    virtual bool isOutOfEarshot(const QString& /*mac*/) const { return false; }  // an order hasn't reached it
    virtual void SendPrivateMessage(const QString& /*mac*/, const QByteArray& /*frame*/) {}

    static DeviceServer* current;  // set by the application
};
inline DeviceServer noDeviceServer;
inline DeviceServer* DeviceServer::current = &noDeviceServer;
