#include "device/devicelog.h"

#include <QRegularExpression>

#include "core/versionconfig.h"
#include "patients/gameconfig.h"

// Devices name themselves: nothing but letters and digits may reach a path.
static QString fileNameOf(QString mac) {
    static const QRegularExpression other(u"[^0-9A-Za-z_-]"_s);
    return u"Mac"_s + mac.replace(other, u"_"_s);
}

QString DeviceLog::path(const QString& mac) {
    return VersionCtr::baseDataPath() + fileNameOf(mac) + GameConfig::LOG_B;
}
