#include "device/messages/trainings.h"

#include "device/messages/catalogue.h"
#include "device/records/gamerecords.h"

void Model_cmd_resp_bt_sys_cur_param::GetData(DataStream& reader) {
    BluetoothIModelCmd::GetData(reader);
    GameParam = readGameParam(GameType, reader.ReadString32());
}

void Model_cmd_resp_bt_sys_cur_param::writeData(DataStream& writer) const {
    BluetoothIModelCmd::writeData(writer);
    writeJson(writer, GameParam.get());
}

std::span<const MessageType> deviceTrainingMessages() {
    static const MessageType types[] = {
        REQUEST(cmd_req_bt_training_params),
        REQUEST(cmd_req_bt_begin_training_confirmed),
        REQUEST(cmd_req_bt_training_results),
        REQUEST(cmd_req_bt_A_recognition_result),
        REQUEST(cmd_req_bt_bcc_check),
        REQUEST(cmd_req_bt_e_orientation),
        REQUEST(cmd_req_bt_e_identify_results),
        REQUEST_AS(cmd_req_bt_restart_check_train, REQ_cmd_req_restart_check_train),
        REQUEST(cmd_req_bt_follow_train),
        REQUEST(cmd_req_bt_afterimage_train),
        REQUEST(cmd_req_bt_variable_train),
        REQUEST(cmd_req_bt_right_side_check_train),
        REQUEST(cmd_req_bt_give_article),
        FROM_DEVICE(after_setparams_serial),
        FROM_DEVICE(begin_training_confirmed),
        FROM_DEVICE(e_orientation),
        FROM_DEVICE(e_identify_results),
        FROM_DEVICE(training_results),
        FROM_DEVICE(sys_restart_time_param),
        FROM_DEVICE(sys_cur_param),
        REPLY(cmd_req_bt_send_b_reading, Model_cmd_resp_bt_send_b_reading, 0),
    };
    return types;
}
