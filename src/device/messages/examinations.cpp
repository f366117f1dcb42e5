/*
 * Packs and unpacks the examination messages that carry a record inside, and lists the message
 * types of the subject. Such a record travels as JSON in a string, and a type number among the
 * plain fields decides what it is read into. The plain fields are therefore read before the JSON
 * is parsed. The static table at the end goes to addDeviceMessages.
 */
#include "device/messages/examinations.h"

#include "core/logger.h"
#include "device/messages/catalogue.h"
#include "device/records/gamerecords.h"
#include "patients/gametypes.h"

REQ_cmd_req_bt_begin_check::REQ_cmd_req_bt_begin_check(quint32 checkIndex, quint32 next, quint32 checkType,
                                                       std::shared_ptr<SubGameBaseTrainingParam> checkParam)
    : CheckParam(std::move(checkParam)) {
    set(checkIndex, next, checkType);
    // Goes through the member, because the argument has been moved from and is empty by now. The
    // object is shared, so the caller's copy of the pointer sees the new sign too; it must not be
    // null.
    CheckParam->UpdateRandOnlySign();
}

void REQ_cmd_req_bt_begin_check::writeBody(DataStream& writer) const {
    BluetoothRequest::writeBody(writer);
    writeJson(writer, CheckParam.get());
}

void REQ_cmd_req_bt_begin_check::readBody(DataStream& reader) {
    BluetoothRequest::readBody(reader);
    // CheckType selects the kind of parameters and is known only after the base has read its
    // fields.
    CheckParam = readGameParam(CheckType, reader.ReadString32());
}

void Model_cmd_resp_bt_sys_check_result::GetData(DataStream& reader) {
    BluetoothIModelCmd::GetData(reader);
    QString json = reader.ReadString32();
    // Read before the JSON is parsed, so that an unreadable record still leaves the sign, by which
    // DeviceReports knows a repetition.
    RandOnlyOneSign = reader.ReadString32();
    try {
        // On failure SaveData isn't assigned, and the reader has already passed both strings. Only
        // std::invalid_argument is caught; other exceptions reach the caller.
        SaveData = readCheckResult(GameType, json);
    } catch (const std::invalid_argument& failure) {  // the step has ended all the same
        Logger::LogError(QString::fromUtf8(failure.what()));
    }
}

// Keeps the order in which GetData reads: plain fields, record, sign.
void Model_cmd_resp_bt_sys_check_result::writeData(DataStream& writer) const {
    BluetoothIModelCmd::writeData(writer);
    writeJson(writer, SaveData.get());
    writer.WriteString32(RandOnlyOneSign);
}

void Model_cmd_resp_bt_response_training_param::GetData(DataStream& reader) {
    BluetoothIModelCmd::GetData(reader);
    // For other game types GameParam stays null, and the text is left in Content.
    if (GameType == GAME_TYPE_ENUM::BLEND_CHECK) GameParam = readJson<SubGameSysARequestBlendData>(Content);
}

std::span<const MessageType> deviceExaminationMessages() {
    // Some types differ from their command in spelling, as with pranra and nrapra, so REQUEST_AS
    // names both.
    static const MessageType types[] = {
        REQUEST(cmd_req_bt_begin_check),
        REQUEST(cmd_req_bt_check_end_to_b),
        REQUEST(cmd_req_bt_check_reset),
        REQUEST(cmd_req_bt_blend_state_change),
        REQUEST(cmd_req_bt_request_training_param),
        REQUEST(cmd_req_bt_blend_move_self),
        REQUEST(cmd_req_bt_blend_rest),
        REQUEST_AS(cmd_req_bt_eye_pos, REQ_cmd_req_bt_eye_pos_move),
        REQUEST(cmd_req_bt_eye_pos_sure),
        REQUEST(cmd_req_bt_stereo_ckeck_end),
        REQUEST(cmd_req_bt_adjust_check),
        REQUEST_AS(cmd_req_bt_pranra_check, REQ_cmd_req_bt_nrapra_check),
        REQUEST(cmd_req_bt_amp_check),
        REQUEST(cmd_req_bt_botheye_check),
        REQUEST_AS(cmd_req_bt_Sensitivity_check, REQ_cmd_req_bt_Sensitivity_state_change),
        FROM_DEVICE(sys_check_result),
        FROM_DEVICE(sys_check_last_result),
        FROM_DEVICE(sys_blend_init_param),
        FROM_DEVICE(blend_confirm),
        FROM_DEVICE(response_training_param),
        FROM_DEVICE(blend_move_self_process),
        FROM_DEVICE(eye_pos),
        FROM_DEVICE(step_to_check),
    };
    return types;
}
