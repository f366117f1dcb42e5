/*
 * Sends a package to a device in chunks of up to 256 bytes, at most one for each call of Update,
 * and the checksum after the last. Init sets the target and goes back to the first byte.
 */
#include "update/packagepush.h"

#include "core/logger.h"
#include "device/messages/packages.h"

UpdateBData& UpdateBData::Init(const QString& mac, const QByteArray& totalbytes, const QString& crc32) {
    Mac = mac;
    TotalBytes = totalbytes;
    Crc32 = crc32;
    CurByteIndex = 0;
    return *this;
}

bool UpdateBData::Update(float frameSeconds) {
    mTempTime += frameSeconds;
    if (mTempTime < mDiffMaxTime) return true;
    // The rest carries over: of 0.13 s, 0.03 count towards the next chunk.
    mTempTime -= mDiffMaxTime;

    const QByteArray bytes = TotalBytes.mid(CurByteIndex, MaxSize);
    auto chunk = NewDeviceRequest<REQ_cmd_req_bt_update_apking>(Mac, bytes.size());
    chunk->Bytes = bytes;
    chunk->Send();
    CurByteIndex += bytes.size();
    if (CurByteIndex < TotalBytes.size()) return true;

    Logger::Log(format(u"CurByteIndex:{0},TotalBytesLength:{1}", CurByteIndex, TotalBytes.size()));
    NewDeviceRequest<REQ_cmd_req_bt_update_apk_end>(Mac, Crc32)->Send();
    return false;
}
