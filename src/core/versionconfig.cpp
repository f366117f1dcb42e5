#include "core/versionconfig.h"

#include "platform/folders.h"

QString VersionCtr::GetVersion() {
    quint32 version = mLocalVersionConfig.Version;
    return version ? QString::number(version) : QString();
}

QString VersionCtr::baseDataPath() { return Folders::persistent() + u"/AppData/"_s; }
