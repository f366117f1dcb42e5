#include "device/messages/packages.h"

#include "device/messages/catalogue.h"

void REQ_cmd_req_bt_update_apking::writeBody(DataStream& writer) const {
    BluetoothRequest::writeBody(writer);
    writer.WriteBytes(Bytes);
}

void REQ_cmd_req_bt_update_apking::readBody(DataStream& reader) {
    BluetoothRequest::readBody(reader);
    Bytes = reader.ReadBytes(Size);
}

std::span<const MessageType> devicePackageMessages() {
    static const MessageType types[] = {
        REQUEST(cmd_req_bt_is_need_update),  REQUEST(cmd_req_bt_update_apk_begin),
        REQUEST(cmd_req_bt_update_apking),   REQUEST(cmd_req_bt_update_apk_end),
        REQUEST(cmd_req_bt_need_giveme_log), FROM_DEVICE(is_need_update),
        FROM_DEVICE(update_apk_errorcrc32),  FROM_DEVICE(b_receive_over),
        FROM_DEVICE(confirm_update_apk),     FROM_DEVICE(send_b_log_state),
    };
    return types;
}
