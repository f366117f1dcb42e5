/*
 * Declares what the tablet and a device tell each other about the device itself: login, state,
 * name, sound, input and USB role. Types based on BluetoothRequest go to the device, and those
 * based on BluetoothIModelCmd come from it. Most are plain lists of fields; only the two login
 * types have code of their own, in the source file that also puts all of these into the message
 * table.
 */
#pragma once

#include "net/messages/devicelink.h"

// A device itself: who it is, what it does, and how it is set.

struct RUNNING_STATE {
    // Not the numbers of DEVICE_STATE: 2 is OVER here, but GAME_PLAYING there.
    enum : quint16 { PAUSE = 0, RESUME = 1, OVER = 2, OVER_STEP = 3 };
};

// The tablet's clock, for the device to set its own by.
struct REQ_cmd_req_bt_connected_confirmed : BluetoothRequest {
    // The constructor sets these by position, so their order must match its arguments, from the
    // year down to the millisecond.
    FIELDS(REQ_cmd_req_bt_connected_confirmed, BluetoothRequest,
           (Int32, year, month, day, hourOfDay, minute, second, millisecond))
    REQ_cmd_req_bt_connected_confirmed();
};
// A request whose name is REQ_ plus its command needs only REQUEST in the table; any other name
// needs REQUEST_AS.
RECORD(REQ_cmd_req_bt_heart, BluetoothRequest);
RECORD(REQ_cmd_req_bt_running_state, BluetoothRequest, (Int16, State));
RECORD(REQ_cmd_req_bt_change_devicename, BluetoothRequest, (String32, Name));
RECORD(REQ_cmd_req_bt_up_param, BluetoothRequest, (Int16, Pupillarydis));
RECORD(REQ_cmd_req_bt_please_wait_seconds, BluetoothRequest, (Int16, Seconds));
RECORD(REQ_cmd_req_bt_up_sound, BluetoothRequest, (Int16, SoundValue, EffectSound));  // volume in tenths
RECORD(REQ_cmd_req_bt_get_sound, BluetoothRequest);
RECORD(REQ_cmd_req_bt_changeinputcontrol, BluetoothRequest,
       (Int32, Voicecontrol, Keyboardcontrol, voiceTipSpeed));
RECORD(REQ_cmd_req_bt_changeYSY, BluetoothRequest, (Int32, dominanteye));
RECORD(REQ_cmd_req_bt_change_otg_pattern, BluetoothRequest, (String32, OTGPattern));

// The USB role is "host" or "peripheral". Old devices don't tell theirs.
struct Model_cmd_resp_bt_connected_confirmed : BluetoothIModelCmd {
    // Unsent leaves the role to GetData and writeData below. As an ordinary field it would be
    // expected in each message, also in those of devices that don't tell it.
    FIELDS(Model_cmd_resp_bt_connected_confirmed, BluetoothIModelCmd, (String32, Name),
           (Unsent<String32>, OTGPattern))
    Model_cmd_resp_bt_connected_confirmed() { OTGPattern = QStringLiteral("host"); }
    // Reads the name first, then the role if anything is left.
    void GetData(DataStream& reader) override;
    void writeData(DataStream& writer) const override;
};
// FROM_DEVICE(heart) pastes this name together from the command's, so the types below must keep
// the exact spelling of their commands.
RECORD(Model_cmd_resp_bt_heart, BluetoothIModelCmd);
// DeviceReports::noteState takes any number here; one without a case of its own counts as doing
// nothing.
RECORD(Model_cmd_resp_bt_running_state, BluetoothIModelCmd, (Int16, State));  // a DEVICE_STATE
RECORD(Model_cmd_resp_bt_change_devicename, BluetoothIModelCmd, (String32, Name));
RECORD(Model_cmd_resp_bt_change_gametype, BluetoothIModelCmd, (Int16, GameType, GameId), (String32, Sort));
RECORD(Model_cmd_resp_bt_sys_loading_state, BluetoothIModelCmd, (Int16, State), (String32, Content));
RECORD(Model_cmd_resp_bt_change_jp_complete, BluetoothIModelCmd, (Int16, State));
RECORD(Model_cmd_resp_bt_change_sound_complete, BluetoothIModelCmd, (Int16, State));
RECORD(Model_cmd_resp_bt_get_sound_complete, BluetoothIModelCmd, (Int16, soundValue, effectSound));
RECORD(Model_cmd_resp_bt_notice_otg_pattern, BluetoothIModelCmd, (String32, OTGPattern));
RECORD(Model_cmd_resp_bt_sys_b_other_info, BluetoothIModelCmd, (String32, OtherInfo));
RECORD(Model_cmd_resp_bt_sys_b_log, BluetoothIModelCmd, (String32, LogContent), (Int32, LogLevel));
RECORD(Model_cmd_resp_bt_motor_error, BluetoothIModelCmd, (Int16, ErrorCode));
RECORD(Model_cmd_resp_bt_serial_error, BluetoothIModelCmd, (String32, ErrorMsg));
