#pragma once

#include "net/request.h"

// Training runs and their records.

RECORD(REQ_cmd_peoplestarttrainpre_req, TcpUserRequest, (Int32, peopleid), (String32, mac));
RECORD(REQ_cmd_peoplestarttrain_req, TcpUserRequest, (Int32, peopleid), (String32, mac));
RECORD(REQ_cmd_peopleendtrain_req, TcpUserRequest, (Int32, peopleid), (String32, mac), (Int32, state));
RECORD(REQ_cmd_peoplepausetrain_req, TcpUserRequest, (Int32, peopleid));
RECORD(REQ_cmd_peopletraininginfo_req, TcpUserRequest, (Int32, peopleid));

// The result of one plan item, as the device reports it.
struct REQ_cmd_peopletrainup_req : TcpUserRequest {
    FIELDS(REQ_cmd_peopletrainup_req, TcpUserRequest, (Int32, peopleid, traintype, traintime, sumtime),
           (String32, accuracy, mac),
           (Int32, correctcount, wrongcount, totalcount, averageperiod, POriPicSize, NOriPicSize, PPicSize,
            NPicSize, LeftPosMirror, LeftNegMirror, RightPosMirror, RightNegMirror, PosCorrectCount,
            PosTotalCount),
           (String32, PosAccuracy), (Int32, NegCorrectCount, NegTotalCount),
           (String32, NegAccuracy, Relax, Nervous),
           (Int32, exam_tongshishi, exam_rh_fucou, exam_rh_divide, exam_stere, score, EyeNMT, tj_responsetime,
            tj_locksightingmarksize, tj_lockglass, tss_stimulatebackground, tss_alternateflashingtime,
            fusiontype, sightingmarktype, speed),
           (String32, levelpos, verticalpos),
           (Int32, fusiondivide, fusionconverge, stere, isflash, inhibitionarg, stepspan, State, picsizetype,
            fusiontraintype, gameid, cratetimestamp),
           (Unsent<String32>, RandOnlyOneSign))
    static constexpr WireMove wireMoves[] = {{"POriPicSize", "stepspan"},
                                             {"NOriPicSize", "POriPicSize"},
                                             {"NPicSize", "NOriPicSize"},
                                             {"PosCorrectCount", "NPicSize"},
                                             {"PosTotalCount", "PosCorrectCount"},
                                             {"PosAccuracy", "PosTotalCount"},
                                             {"NegCorrectCount", "PosAccuracy"},
                                             {"NegTotalCount", "NegCorrectCount"},
                                             {"NegAccuracy", "NegTotalCount"},
                                             {"Relax", "NegAccuracy"},
                                             {"Nervous", "Relax"}};
    REQ_cmd_peopletrainup_req();
};

RECORD(Model_cmd_peoplestarttrain_suc, Record, (Int32, Pid), (String32, Mac),
       (Int32, exam_tongshishi, exam_rh_fucou, exam_rh_divide, exam_stere), (String32, levelpos, verticalpos),
       (Int32, fusiondivide, fusionconverge, stere));
RECORD(Model_cmd_peoplestarttrain_err, Record, (String32, err));

// Statements for the local database that start a training.
RECORD(Model_cmd_peoplestarttrainpre_sucItem, Record, (Secret, sql_statements));
RECORD(Model_cmd_peoplestarttrainpre_over, Model_cmd_peoplestarttrain_suc, (Int32, totalnum),
       (Unsent<QList<Model_cmd_peoplestarttrainpre_sucItem>>, itemList));
RECORD(Model_cmd_peoplestarttrainpre_err, Record, (String32, err));

RECORD(Model_cmd_peopletrainup_suc, Record, (Int32, Pid), (String32, Mac));
RECORD(Model_cmd_peopleendtrain_suc, Record, (Int32, Pid), (String32, Mac));

RECORD(Model_cmd_peopletraininginfo_sucItem, Record,
       (Int32, peopleid, sort, traintype, sumtime, eyeNMT, playtime));
RECORD(Model_cmd_peopletraininginfo_over, Record, (Int32, totalnum, peopleid),
       (Unsent<QList<Model_cmd_peopletraininginfo_sucItem>>, itemList));

// The records: the days, and the results of one day.
RECORD(REQ_cmd_peopletraindaylist_req, TcpUserRequest,
       (Int32, peopleid, starttime, endtime, curpage, pagecon));
RECORD(REQ_cmd_peopletrainlist_req, TcpUserRequest, (Int32, peopleid, starttime, curpage, pagecon, kind));

// Sign tells who knows the day's results: 1 the server, which sent this day, 0 the tablet.
struct Model_cmd_peopletraindaylist_sucItem : Record {
    FIELDS(Model_cmd_peopletraindaylist_sucItem, Record, (Int32, uid, peopleid, createtime, traintime),
           (Unsent<Int16>, Sign))
    Model_cmd_peopletraindaylist_sucItem() { Sign = 1; }
    void SetData(Int32 operatorId, Int32 patient, Int32 day, Int32 seconds) {
        set(operatorId, patient, day, seconds, 0);
    }
};
RECORD(Model_cmd_peopletraindaylist_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_peopletraindaylist_sucItem>>, itemList));

RECORD(Model_cmd_peopletrainlist_sucItem, Record,
       (Int32, userid, peopleid, createtime, traintype, traintime, sumtime, eyeNMT, picsize, lefteyepositive,
        lefteyenegative, righteyepositive, righteyenegative, averageperiod, exam_tongshishi, exam_rh_fucou,
        exam_rh_divide, exam_stere),
       (String32, accuracy), (Int32, score), (String32, levelpos, verticalpos),
       (Int32, fusiondivide, fusionconverge, stere, POriPicSize, NOriPicSize, NPicSize, PosCorrectCount,
        PosTotalCount),
       (String32, PosAccuracy), (Int32, NegCorrectCount, NegTotalCount),
       (String32, NegAccuracy, Relax, Nervous), (Int32, PicsizeType, FusionTrainType, correct, wrong));
RECORD(Model_cmd_peopletrainlist_over, Record, (Int32, totalnum, peopleid),
       (String32, telphone, realname, sex), (Int32, birthday),
       (String32, lrighteye, llefteye, jrighteye, jlefteye, ldc, lds, lquguang, rquguang, rdc, rds),
       (Unsent<QList<Model_cmd_peopletrainlist_sucItem>>, itemList));
