#pragma once

#include "core/containers.h"
#include "core/singleton.h"
#include "platform/routine.h"

// The messages about a package for a device: the tablet announces it, the device fetches it from the LAN
// server, and both agree that all of it has arrived.
class PackageTransfer : public VQSingleton<PackageTransfer> {
public:
    // updateType: a VersionCtr::DevicePackage, whose file is intact
    void SendFileBegin(const QString& mac, quint16 updateType);
    void RealEndAPK(const QString& mac);      // the device has received all
    void ReceiveAPKOver(const QString& mac);  // the device agrees
    bool stopEnd(const QString& mac);  // the device needn't agree any more; false: nobody waits for that

private:
    static Routine sendEnd(QString mac, quint16 updateType);

    XDictionary<QString, quint16> mMacUpdateModelDict;  // what each device was offered last
    XDictionary<QString, std::shared_ptr<Run>> m_ends;  // until the device agrees
};
