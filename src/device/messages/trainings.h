#pragma once

#include "device/records/trainingparams.h"
#include "net/messages/devicelink.h"

// Trainings on a device, and what examinations have in common with them.

// The parameters as JSON, and the games of that kind as a JSON list.
RECORD(REQ_cmd_req_bt_training_params, BluetoothRequest, (Int16, GameType),
       (String32, JsonContent, GameInfoJsonContent));
RECORD(REQ_cmd_req_bt_begin_training_confirmed, BluetoothRequest);
RECORD(REQ_cmd_req_bt_training_results, BluetoothRequest);

// What the operator enters for the patient: a direction, or the index of an answer.
RECORD(REQ_cmd_req_bt_A_recognition_result, BluetoothRequest, (Int16, Orientation));
RECORD(REQ_cmd_req_bt_bcc_check, BluetoothRequest, (Int16, arg));

// The field Index of these two isn't the index of the message.
RECORD(REQ_cmd_req_bt_e_orientation, BluetoothRequest, (Int16, Index), (String32, Orientation));
RECORD(REQ_cmd_req_bt_e_identify_results, BluetoothRequest, (Int16, Index), (String32, Orientation));

RECORD(REQ_cmd_req_restart_check_train, BluetoothRequest, (Int16, arg, min));
RECORD(REQ_cmd_req_bt_follow_train, BluetoothRequest, (SInt32, picsize));
RECORD(REQ_cmd_req_bt_afterimage_train, BluetoothRequest, (SInt32, picsize));
RECORD(REQ_cmd_req_bt_variable_train, BluetoothRequest, (SInt16, gameTime), (SInt32, model));
RECORD(REQ_cmd_req_bt_right_side_check_train, BluetoothRequest, (String32, arg));  // changed parameters, JSON
RECORD(REQ_cmd_req_bt_give_article, BluetoothRequest, (String32, Content, Type));

RECORD(Model_cmd_resp_bt_after_setparams_serial, BluetoothIModelCmd, (Int16, State));  // 2: wants parameters
RECORD(Model_cmd_resp_bt_begin_training_confirmed, BluetoothIModelCmd);
RECORD(Model_cmd_resp_bt_e_orientation, BluetoothIModelCmd, (Int16, Index, GameType, GameID),
       (String32, Orientation));  // the live state as JSON
RECORD(Model_cmd_resp_bt_e_identify_results, BluetoothIModelCmd, (Int16, Index), (String32, Orientation));
RECORD(Model_cmd_resp_bt_training_results, BluetoothIModelCmd,
       (Int32, PeopleId, GameType, GameId, TrainTime, SumTime), (String32, Accuracy),
       (Int32, CorrectCount, WrongCount, TotalCount, AveragePeriod, PPicSize, LeftPosMirror, LeftNegMirror,
        RightPosMirror, RightNegMirror, ExamTongShiShi, ExamRHFucou, ExamRHDivide, ExamStere, Score, EyeNMT,
        TJResponsetime, TJLockSightingMakeSize, TJLockGlass, TSSStimulatebackground, TSSAlternateFlashingTime,
        FusionType, SightingMarkType, speed),
       (String32, levelpos, verticalpos),
       (Int32, fusiondivide, fusionconverge, stere, isflash, inhibitionarg, stepspan, POriPicSize,
        NOriPicSize, NPicSize, PosCorrectCount, PosTotalCount),
       (String32, PosAccuracy), (Int32, NegCorrectCount, NegTotalCount),
       (String32, NegAccuracy, Relax, Nervous), (Int32, Picsizetype, Fusiontraintype),
       (String32, RandOnlyOneSign), (Unsent<Int32>, State));
RECORD(Model_cmd_resp_bt_sys_restart_time_param, BluetoothIModelCmd, (Int32, isStartRestart));
RECORD(Model_cmd_resp_bt_send_b_reading, BluetoothIModelCmd, (Int16, State), (String32, Type));

// What the device runs with. Live views change it and send it back.
struct Model_cmd_resp_bt_sys_cur_param : BluetoothIModelCmd {
    FIELDS(Model_cmd_resp_bt_sys_cur_param, BluetoothIModelCmd, (Int16, GameType))
    std::shared_ptr<SubGameBaseTrainingParam> GameParam;  // of the game type; may be missing
    void GetData(DataStream& reader) override;
    void writeData(DataStream& writer) const override;
};
