/*
 * Answers the tablet's questions about the device itself: its name, versions, sound and USB role.
 * The link's greeting leads to logIn(), and the tablet's confirmation to tellVersions(). Values
 * that the tablet sets are kept in memory and told again when it asks or logs in anew.
 */
#include "training-device/trainingdevice.h"

TrainingDevice::TrainingDevice(const DeviceOptions& options) : link(options) {
    link.greeted = [this] { logIn(); };
    link.hear(this, &TrainingDevice::tellVersions);
    link.hear(this, &TrainingDevice::rename);
    link.hear(this, &TrainingDevice::setPupillaryDistance);
    link.hear(this, &TrainingDevice::setSound);
    link.hear(this, &TrainingDevice::tellSound);
    link.hear(this, &TrainingDevice::setUsbRole);
}

void TrainingDevice::logIn() {
    link.tell<Model_cmd_resp_bt_connected_confirmed>(link.options.name, m_usbRole);
}

void TrainingDevice::tellVersions(const REQ_cmd_req_bt_connected_confirmed&) {
    link.tell<Model_cmd_resp_bt_is_need_update>(link.options.app, link.options.firmware, 1);
}

void TrainingDevice::rename(const REQ_cmd_req_bt_change_devicename& order) {
    // Kept in the link's options, where logIn() reads it after the next greeting.
    link.options.name = order.Name;
    link.tell<Model_cmd_resp_bt_change_devicename>(order.Name);
}

// The value isn't stored; the tablet only hears that the change is done.
void TrainingDevice::setPupillaryDistance(const REQ_cmd_req_bt_up_param&) {
    link.tell<Model_cmd_resp_bt_change_jp_complete>(1);
}

void TrainingDevice::setSound(const REQ_cmd_req_bt_up_sound& order) {
    std::tie(m_volume, m_hasEffects) = std::tie(order.SoundValue, order.EffectSound);
    link.tell<Model_cmd_resp_bt_change_sound_complete>(0);
}

void TrainingDevice::tellSound(const REQ_cmd_req_bt_get_sound&) {
    link.tell<Model_cmd_resp_bt_get_sound_complete>(m_volume, m_hasEffects);
}

void TrainingDevice::setUsbRole(const REQ_cmd_req_bt_change_otg_pattern& order) {
    m_usbRole = order.OTGPattern;
    link.tell<Model_cmd_resp_bt_notice_otg_pattern>(m_usbRole);
}
