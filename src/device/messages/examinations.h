/*
 * Declares the messages for examinations: the orders that begin, steer and end one, and the
 * results and live values that come back. REQ_cmd_req_bt_begin_check opens a step with its
 * parameters, and Model_cmd_resp_bt_sys_check_result brings the step's record. These two and the
 * answer to a request for parameters hold a parsed object behind a shared pointer, so they have
 * reading code of their own; the others are plain lists of fields.
 */
#pragma once

#include "device/records/checkresults.h"
#include "device/records/livestates.h"
#include "device/records/trainingparams.h"
#include "net/messages/devicelink.h"

// Examinations on a device. A few are worked by the operator while they run.

// Next: 1 when another step follows.
struct REQ_cmd_req_bt_begin_check : BluetoothRequest {
    // CheckParam isn't in this list, so writeBody and readBody must carry it themselves, behind
    // the three numbers.
    FIELDS(REQ_cmd_req_bt_begin_check, BluetoothRequest, (Int32, CheckIndex, Next, CheckType))
    std::shared_ptr<SubGameBaseTrainingParam> CheckParam;

    // For a message that is to be read: CheckParam is null until readBody fills it.
    REQ_cmd_req_bt_begin_check() = default;
    // Gives the parameters a new sign.
    REQ_cmd_req_bt_begin_check(quint32 checkIndex, quint32 next, quint32 checkType,
                               std::shared_ptr<SubGameBaseTrainingParam> checkParam);
    // Must stay the counterpart of readBody: a change to the order in one needs the same change in
    // the other.
    void writeBody(DataStream& writer) const override;
    void readBody(DataStream& reader) override;
};
RECORD(REQ_cmd_req_bt_check_end_to_b, BluetoothRequest, (Int32, peopleid, CheckIndex));
RECORD(REQ_cmd_req_bt_check_reset, BluetoothRequest);

// The groups keep the order of the fields, which is why SInt32 comes twice instead of being
// gathered.
RECORD(REQ_cmd_req_bt_blend_state_change, BluetoothRequest, (Int16, State), (Int32, CurState),
       (SInt32, ModeIndex), (Float, JSLMD), (SInt32, PictureType, A_BStartJihe));
RECORD(REQ_cmd_req_bt_request_training_param, BluetoothRequest);
RECORD(REQ_cmd_req_bt_blend_move_self, BluetoothRequest,
       (Float, MoveTime, RedBeginX, RedEndX, BlueBeginX, BlueEndX));
RECORD(REQ_cmd_req_bt_blend_rest, BluetoothRequest, (Int32, rhpicsize, picSelect),
       (Float, degree, multiple, movetime));
RECORD(REQ_cmd_req_bt_eye_pos_move, BluetoothRequest);
RECORD(REQ_cmd_req_bt_eye_pos_sure, BluetoothRequest);
// The command is spelled "ckeck" as well, and REQUEST derives one name from the other, so the two
// can only change together.
RECORD(REQ_cmd_req_bt_stereo_ckeck_end, BluetoothRequest);
RECORD(REQ_cmd_req_bt_adjust_check, BluetoothRequest, (String32, arg),
       (SInt32, leftpicsize, rightpicsize, bothpicsize, checktime, isload));
// The command says pranra, not nrapra, so the table has to name this type itself.
RECORD(REQ_cmd_req_bt_nrapra_check, BluetoothRequest, (Float, ld));
RECORD(REQ_cmd_req_bt_amp_check, BluetoothRequest, (String32, arg),
       (SInt32, leftpicsize, rightpicsize, bothpicsize));
RECORD(REQ_cmd_req_bt_botheye_check, BluetoothRequest, (String32, arg));
RECORD(REQ_cmd_req_bt_Sensitivity_state_change, BluetoothRequest, (Int16, State));

struct Model_cmd_resp_bt_sys_check_result : BluetoothIModelCmd {
    // The sign is Unsent because the record lies between GameType and it; the generated code would
    // otherwise take it too early.
    FIELDS(Model_cmd_resp_bt_sys_check_result, BluetoothIModelCmd, (Int32, PeopleID, CheckIndex),
           (Int16, GameType), (Unsent<String32>, RandOnlyOneSign))
    std::shared_ptr<SubGameCheckSaveBaseData> SaveData;  // missing when unreadable; travels before the sign
    // Doesn't fail on an unreadable record: SaveData is then null, so test it before use, while
    // PeopleID, CheckIndex and the sign still hold.
    void GetData(DataStream& reader) override;
    void writeData(DataStream& writer) const override;
};
// For game types outside 2000 to 2011 an empty record follows, which nobody needs.
RECORD(Model_cmd_resp_bt_sys_check_last_result, BluetoothIModelCmd, (Int32, PeopleID, CheckIndex, GameType));
RECORD(Model_cmd_resp_bt_step_to_check, BluetoothIModelCmd, (Int32, PeopleID, Index));

RECORD(Model_cmd_resp_bt_sys_blend_init_param, BluetoothIModelCmd, (Int32, mode, choiseMode, pictureType));
// The first four fields of REQ_cmd_req_bt_blend_state_change in the same order, without the
// picture settings.
RECORD(Model_cmd_resp_bt_blend_confirm, BluetoothIModelCmd, (Int16, State), (Int32, CurState),
       (SInt32, ModeIndex), (Float, JSLMD));
// After State come the same five numbers as in REQ_cmd_req_bt_blend_move_self.
RECORD(Model_cmd_resp_bt_blend_move_self_process, BluetoothIModelCmd, (Int32, State),
       (Float, MoveTime, RedBeginX, RedEndX, BlueBeginX, BlueEndX));
RECORD(Model_cmd_resp_bt_eye_pos, BluetoothIModelCmd, (Int32, CheckCount), (Float, PosX, PosY));
struct Model_cmd_resp_bt_response_training_param : BluetoothIModelCmd {
    // Content is an ordinary field and keeps the JSON text, also when GameParam has been made from
    // it. Writing needs no override for that reason: it is Content that travels, and a change to
    // GameParam alone isn't sent.
    FIELDS(Model_cmd_resp_bt_response_training_param, BluetoothIModelCmd, (Int16, GameType),
           (String32, Content))
    std::shared_ptr<SubGameSysARequestBlendData> GameParam;  // the content of a near-fusion check
    // Fills GameParam for BLEND_CHECK only, so it is null for other game types.
    void GetData(DataStream& reader) override;
};
