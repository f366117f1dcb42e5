#pragma once

#include "net/messages/devicelink.h"

// A device's software and its log.

// The device has to get this VersionCtr::DevicePackage next.
RECORD(REQ_cmd_req_bt_is_need_update, BluetoothRequest, (Int16, Update), (String32, Content));
RECORD(REQ_cmd_req_bt_update_apk_begin, BluetoothRequest, (Int16, UpdateType), (String32, APKName),
       (UInt64, APKLength), (String32, ServerIp, Crc));
struct REQ_cmd_req_bt_update_apking : BluetoothRequest {
    FIELDS(REQ_cmd_req_bt_update_apking, BluetoothRequest, (Int16, Size))
    QByteArray Bytes;  // as many as Size says
    void writeBody(DataStream& writer) const override;
    void readBody(DataStream& reader) override;
};
RECORD(REQ_cmd_req_bt_update_apk_end, BluetoothRequest, (String32, Crc32));
RECORD(REQ_cmd_req_bt_need_giveme_log, BluetoothRequest);

RECORD(Model_cmd_resp_bt_is_need_update, BluetoothIModelCmd, (String32, VersionB),
       (Int16, VersionC, HadCFile));
RECORD(Model_cmd_resp_bt_update_apk_errorcrc32, BluetoothIModelCmd, (Int16, UpdateType), (String32, Crc32));
RECORD(Model_cmd_resp_bt_b_receive_over, BluetoothIModelCmd);
RECORD(Model_cmd_resp_bt_confirm_update_apk, BluetoothIModelCmd);
RECORD(Model_cmd_resp_bt_send_b_log_state, BluetoothIModelCmd,
       (Int16, State));  // 0 it begins, 1 it has ended
