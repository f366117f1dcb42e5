#pragma once

#include <QTemporaryFile>
#include <memory>

#include "device/messages/packages.h"
#include "training-device/tabletlink.h"

// Packages that the device gets, and its log, which it hands over.
class Transfers {
public:
    explicit Transfers(TabletLink& link);

    QByteArray log;

private:
    void takePackage(const REQ_cmd_req_bt_update_apk_begin& offer);
    void takeChunk(DataStream& chunk);
    void install(const REQ_cmd_req_bt_update_apk_end& end);
    void sendLog(const REQ_cmd_req_bt_need_giveme_log&);

    TabletLink& m_link;
    quint16 m_kind = 0;
    std::unique_ptr<QTemporaryFile> m_package;
    QString m_crc;  // of a whole package
};
