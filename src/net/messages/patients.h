#pragma once

#include "net/request.h"

// Patients: lists, records, top-ups and settings. Pages count from 1; totalnum counts the records on all of
// them. Visual acuity is naked (lrighteye, llefteye) and corrected (jrighteye, jlefteye); refraction is the
// cylinder (dc), the sphere (ds) and the axis (quguang) of the left (l) and the right eye (r).

RECORD(REQ_cmd_peoplelist_req, TcpUserRequest, (String32, fuzzystr), (Int32, curpage, pagecon));
RECORD(REQ_cmd_newpeople_req, TcpUserRequest, (String32, telphone, realname, sex), (Int32, birthday),
       (String32, lrighteye, llefteye, jrighteye, jlefteye, ldc, lds, lquguang, rquguang, rdc, rds),
       (Int32, pupillarydis, intervalbreaktime), (String32, people_number));
// When `touched` names fields, the request changes only those. The others get the server's newest values just
// before the request goes out. Without names the request goes out as it is.
RECORD(REQ_cmd_peopleupdate_req, TcpUserRequest, (Int32, peopleid), (String32, telphone, realname, sex),
       (Int32, birthday),
       (String32, lrighteye, llefteye, jrighteye, jlefteye, ldc, lds, lquguang, rquguang, rdc, rds),
       (Int32, pupillarydis, intervalbreaktime, checkstatus, trainstatus), (String32, people_number),
       (Unsent<QList<QString>>, touched));
RECORD(REQ_cmd_peopleinfo_req, TcpUserRequest, (Int32, peopleid));
RECORD(REQ_cmd_peoplerechargelist_req, TcpUserRequest, (Int32, peopleid, curpage, pagecon));
RECORD(REQ_cmd_peoplerecharge_req, TcpUserRequest, (Int32, peopleid, paynum));
RECORD(REQ_cmd_peoplesome_req, TcpUserRequest, (String32, Telphone, Name));
RECORD(REQ_cmd_peoplesomebind_req, TcpUserRequest, (Int32, peopleid), (Secret, code), (Int32, codeid));
RECORD(REQ_cmd_peopledel_req, TcpUserRequest, (Int32, pid));
RECORD(REQ_cmd_peoplechangejp_req, TcpUserRequest, (Int32, PeopleId, Pupillarydis));
RECORD(REQ_cmd_peoplechangedomeye_req, TcpUserRequest, (Int32, peopleid, dominanteye));
RECORD(REQ_cmd_peoplechangecontrol_req, TcpUserRequest,
       (Int32, voicecontrol, keyboardcontrol, voiceTipSpeed));
RECORD(REQ_cmd_peoplelockscheme_req, TcpUserRequest, (Int32, peopleid, is_lockscheme));

RECORD(Model_cmd_peoplelist_sucItem, Record, (Int32, uid, peopleid), (String32, telphone, realname),
       (Int32, traiNnum, comtimees, trainstatus, checkdays, checkstatus, intervalbreaktime, lasttraintime));
RECORD(Model_cmd_peoplelist_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_peoplelist_sucItem>>, itemList));

RECORD(Model_cmd_newpeople_err, Record, (Int32, szDescribe));
RECORD(Model_cmd_peopleupdate_err, Record, (Int32, ErrorCode));  // 1: the phone number is another patient's

RECORD(Model_cmd_peopleinfo_suc, Record, (Int32, userid, peopleid), (String32, telphone),
       (Int32, trainnum, comtimees), (String32, realname, sex), (Int32, birthday),
       (String32, lrighteye, llefteye, jrighteye, jlefteye, ldc, lds, lquguang, rquguang, rdc, rds),
       (Int32, pupillarydis, trainstatus, checkdays, checkstatus, exam_tongshishi, exam_rh_fucou,
        exam_rh_divide, exam_stere, exam_leftSightParam, exam_rightSightParam, exam_eyeSightParam,
        dominanteye),
       (String32, levelpos, verticalpos),
       (Int32, rightsort, leftsort, eyesort, adjusttime, is_horizontal, is_vertical, nra_pra_picsize,
        intervalbreaktime, is_lockscheme),
       (String32, people_number));

RECORD(Model_cmd_peoplerechargelist_sucItem, Record, (Int32, UserId, peopleid, createtime, paynum));
RECORD(Model_cmd_peoplerechargelist_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_peoplerechargelist_sucItem>>, itemList));
RECORD(Model_cmd_peoplerecharge_suc, Record, (Int32, peopleid, traiNnum));

RECORD(Model_cmd_peoplesome_suc, Record, (Int32, pid), (String32, phone), (Secret, code), (Int32, codeId),
       (String32, name));
RECORD(Model_cmd_peoplechangejp_suc, Record, (Int32, userid, PeopleId, Pupillarydis));
RECORD(Model_cmd_peoplechangedomeye_suc, Record, (Int32, userid, peopleid, dominanteye));
RECORD(Model_cmd_peoplechangecontrol_suc, Record,
       (Int32, userid, Voicecontrol, Keyboardcontrol, voiceTipSpeed));
RECORD(Model_cmd_peoplelockscheme_suc, Record, (Int32, userid, peopleid, is_lockscheme));
