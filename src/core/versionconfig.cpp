/*
 * Reads version texts as comparable numbers and decides from them which package a device is
 * offered. IsNeedUpdate relies on the checksums noted earlier, while isIntact reads the file anew.
 */
#include "core/versionconfig.h"

#include "core/crc32tool.h"
#include "core/logger.h"
#include "platform/folders.h"
#include "platform/worker.h"

QVersionNumber applicationVersion(const QString& text) {
    qsizetype end = 0;
    auto version = QVersionNumber::fromString(text, &end);
    // The whole text must have been read, so "1.2b" gives a null version, as "1" does.
    bool whole = end == text.size() && version.segmentCount() >= 2 && version.segmentCount() <= 4;
    return whole ? version : QVersionNumber();
}

QVersionNumber firmwareVersion(const QString& text) {
    bool isNumber;
    quint16 version = text.toUShort(&isNumber);
    return isNumber ? QVersionNumber(version) : QVersionNumber();
}

QString VersionCtr::GetVersion() {
    quint32 version = mLocalVersionConfig.Version;
    Logger::Log(u"GetAPKVersion"_s);
    Logger::Log(version ? format(u"GetAPKVersion v:{0}", version) : u"GetAPKVersion return null "_s);
    return version ? QString::number(version) : QString();
}

QString VersionCtr::baseDataPath() { return Folders::persistent() + u"/AppData/"_s; }

VersionCtr::DeviceUpdate VersionCtr::IsNeedUpdate(const QString& versionB, quint16 versionC, bool hadCFile) {
    auto offered = [](DevicePackage kind, const VersionConfig::Apk& package, const QString& verifiedCrc) {
        // Without the first test, a missing file would match an entry that has no checksum.
        bool isThere = !verifiedCrc.isEmpty() && verifiedCrc == package.Crc;
        return isThere ? DeviceUpdate{kind, package.UpdateMsg} : DeviceUpdate();
    };
    const auto& apkB = OutVersionConfig.Config.ApkB;
    const auto& apkC = OutVersionConfig.Config.ApkC;
    // The application goes first, and when it is outdated, the firmware isn't looked at in this
    // call. A null version on either side offers no application.
    auto reported = applicationVersion(versionB);
    if (!reported.isNull() && reported < applicationVersion(apkB.AppVersionCode))
        return offered(Application, apkB, verifiedCrcB);
    auto firmware = firmwareVersion(apkC.AppVersionCode);
    // A device without the file is offered the firmware even at the same version, such as 5 and 5.
    if (!firmware.isNull() && (QVersionNumber(versionC) < firmware || !hadCFile))
        return offered(Firmware, apkC, verifiedCrcC);
    return {};
}

Task<bool> VersionCtr::isIntact(int package) {
    QString path = pathOf(package);
    QString crc = co_await inBackground(CRC32Tool::GetFileCRC32, path);
    // The entry is read after the wait, so the checksum is compared with the configuration in
    // force by then.
    bool isIntact = crc == entryOf(package).Crc;
    if (!isIntact) Logger::LogError(format(u"{0} is damaged, its checksum is {1}", path, crc));
    co_return isIntact;
}
