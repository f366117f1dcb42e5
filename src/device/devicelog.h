#pragma once

#include <QString>

// The log that a device hands over when it is asked for it.
struct DeviceLog {
    static QString path(const QString& mac);  // where it is kept on the tablet
};
