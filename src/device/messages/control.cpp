/*
 * Fills, reads and writes the two login messages, and lists the message types that concern a
 * device itself. The request takes the tablet's time when it is built, and the reply may carry a
 * USB role behind its other fields. The table returned here is one of those that addDeviceMessages
 * registers.
 */
#include "device/messages/control.h"

#include "device/messages/catalogue.h"
#include "platform/clock.h"

REQ_cmd_req_bt_connected_confirmed::REQ_cmd_req_bt_connected_confirmed() {
    // Read once for all seven fields: with two readings around midnight, the old date could go
    // with the new time.
    QDateTime now = Clock::now();
    QDate date = now.date();
    QTime time = now.time();
    set(date.year(), date.month(), date.day(), time.hour(), time.minute(), time.second(), time.msec());
}

void Model_cmd_resp_bt_connected_confirmed::GetData(DataStream& reader) {
    BluetoothIModelCmd::GetData(reader);
    // The message of an old device ends here, and the role stays "host" from the constructor.
    if (reader.IsEnd()) return;
    try {
        // If the string is cut short, the exception comes before the assignment, so "host" stays
        // and the login still counts.
        OTGPattern = reader.ReadString32();
    } catch (const EndOfData&) {
    }
}

void Model_cmd_resp_bt_connected_confirmed::writeData(DataStream& writer) const {
    BluetoothIModelCmd::writeData(writer);
    // Written even when it is "host", so a message written here has the role in it.
    writer.WriteString32(OTGPattern);
}

std::span<const MessageType> deviceControlMessages() {
    // Static, since the returned span only points to it. The login types are named outright
    // because their names don't follow their commands.
    static const MessageType types[] = {
        REQUEST(cmd_req_bt_heart),
        REQUEST_AS(cmd_req_bt_login, REQ_cmd_req_bt_connected_confirmed),
        REQUEST(cmd_req_bt_running_state),
        REQUEST(cmd_req_bt_change_devicename),
        REQUEST(cmd_req_bt_up_param),
        REQUEST(cmd_req_bt_please_wait_seconds),
        REQUEST(cmd_req_bt_up_sound),
        REQUEST(cmd_req_bt_get_sound),
        REQUEST(cmd_req_bt_changeinputcontrol),
        REQUEST(cmd_req_bt_changeYSY),
        REQUEST(cmd_req_bt_change_otg_pattern),
        {cmd_resp_bt_login, MessageKind::Reply, "RESP_cmd_resp_bt_connected_confirmed",
         &Model_cmd_resp_bt_connected_confirmed::staticType},
        FROM_DEVICE(heart),
        FROM_DEVICE(running_state),
        FROM_DEVICE(change_devicename),
        FROM_DEVICE(change_gametype),
        FROM_DEVICE(sys_loading_state),
        FROM_DEVICE(change_jp_complete),
        FROM_DEVICE(change_sound_complete),
        FROM_DEVICE(get_sound_complete),
        FROM_DEVICE(notice_otg_pattern),
        FROM_DEVICE(sys_b_other_info),
        FROM_DEVICE(sys_b_log),
        FROM_DEVICE(motor_error),
        FROM_DEVICE(serial_error),
    };
    return types;
}
