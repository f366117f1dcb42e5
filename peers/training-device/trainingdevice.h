/*
 * Joins one tablet link with the transfers and games that work over it, and adds the device's own
 * settings.
 */
#pragma once

#include "training-device/games.h"
#include "training-device/transfers.h"

// A training device as the tablet sees one.
class TrainingDevice {
public:
    explicit TrainingDevice(const DeviceOptions& options);

    // Declared before transfers and games, because both are built with a reference to it and must
    // be destroyed first.
    TabletLink link;
    Transfers transfers{link};
    Games games{link};

private:
    void logIn();
    void tellVersions(const REQ_cmd_req_bt_connected_confirmed&);
    void rename(const REQ_cmd_req_bt_change_devicename& order);
    void setPupillaryDistance(const REQ_cmd_req_bt_up_param&);
    void setSound(const REQ_cmd_req_bt_up_sound& order);
    void tellSound(const REQ_cmd_req_bt_get_sound&);
    void setUsbRole(const REQ_cmd_req_bt_change_otg_pattern& order);

    quint16 m_volume = 5;
    quint16 m_hasEffects = 1;
    QString m_usbRole = u"host"_s;
};
