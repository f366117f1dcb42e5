#pragma once

#include <QByteArray>
#include <QString>

#include "core/pooled.h"

// Established, and without a caller here: use PackageTransfer (device/packagetransfer.h) instead. Pushes a
// package to a device the slow way: in small messages, ten a second, and then its checksum. The record goes
// back to its pool when its owner lets go of it.
struct UpdateBData {
    static constexpr quint16 MaxSize = 256;
    static constexpr float mDiffMaxTime = 0.1f;

    static std::shared_ptr<UpdateBData> Get() { return pooled<UpdateBData>(); }
    UpdateBData& Init(const QString& mac, const QByteArray& totalbytes, const QString& crc32);
    UpdateBData& Dispose() { return Init({}, {}, Crc32); }

    bool Update(float frameSeconds);  // once a frame; false: all has been sent

    QString Mac;
    QByteArray TotalBytes;
    QString Crc32;
    qsizetype CurByteIndex = 0;
    float mTempTime = 0;
};
