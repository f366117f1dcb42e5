#include "device/packagetransfer.h"

#include <QFileInfo>

#include "core/deviceserver.h"
#include "core/gamecontrol.h"
#include "core/sounds.h"
#include "core/versionconfig.h"
#include "device/devicedatamanager.h"
#include "device/messages/packages.h"

void PackageTransfer::SendFileBegin(const QString& mac, quint16 updateType) {
    mMacUpdateModelDict.Add(mac, updateType);
    stopEnd(mac);
    devices().SetUpdateProgress(mac, 0, 0);
    QFileInfo file(VersionCtr::pathOf(updateType));
    NewDeviceRequest<REQ_cmd_req_bt_update_apk_begin>(mac, updateType, file.fileName(), file.size(),
                                                      GameControl::GetLocalIPAddress(),
                                                      VersionCtr::entryOf(updateType).Crc)
        ->Send();
    SourceManager::Instance().PlayWillBeUpdate();
}

void PackageTransfer::RealEndAPK(const QString& mac) {
    if (!mMacUpdateModelDict.ContainsKey(mac)) return;
    stopEnd(mac);
    m_ends.Add(mac, start(*this, sendEnd(mac, mMacUpdateModelDict[mac])));
}

Routine PackageTransfer::sendEnd(QString mac, quint16 updateType) {
    constexpr double pause = 2, goneTime = 30;
    QString crc32 = VersionCtr::entryOf(updateType).Crc;
    Logger::Log(format(u"RealEndAPK mac:{0},crc32:{1}", mac, crc32));
    for (double gone = 0; gone < goneTime;
         gone = DeviceServer::current->isConnected(mac) ? 0 : gone + pause) {
        NewDeviceRequest<REQ_cmd_req_bt_update_apk_end>(mac, crc32)->Send();
        co_await seconds(pause);
        Logger::Log(format(u"DelayConfirmReceiveAPKOver info.MAC:{0},info.CRC32:{1}", mac, crc32));
    }
}

void PackageTransfer::ReceiveAPKOver(const QString& mac) {
    Logger::Log(u"ReceiveAPKOver mac:"_s + mac);
    if (!stopEnd(mac)) Logger::LogError(u"ReceiveAPKOver NOT Find mac:"_s + mac);
}

bool PackageTransfer::stopEnd(const QString& mac) {
    auto end = m_ends[mac];
    m_ends.Remove(mac);
    bool isRunning = end && end->running();
    if (isRunning) end->stop();
    return isRunning;
}
