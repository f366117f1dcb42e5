#pragma once

#include "localdb/sql/tablerecords.h"

// Established, and most without a user here: declare a record with the columns that you need beside the query
// instead. The rows of queries, as records. Times are Unix seconds, and totalnum counts the rows of all
// pages.

// Operators

RECORD(DB_AccountInfo, Record, (QString, account), (Secret, password));
RECORD(DB_User, Record, (SInt32, userid), (QString, account), (Secret, password, oldpassword));
RECORD(DB_UserProfile, Record, (Int32, userid), (QString, realname, telphone), (Int32, logintime, faceid),
       (QString, updateversion), (Int32, updatetime), (QString, lastloginip), (Int32, userstat, usertype),
       (Secret, password), (QString, account, ho_name));
RECORD(DB_UserInfo, DB_UserProfile,
       (Int32, voicecontrol, keyboardcontrol, manualentry, is_msg, fuzzypoint, voiceSpeed, is_nearfarcheck));
RECORD(DB_UserMsgResult, DB_UserProfile, (Int32, p_return));
RECORD(DB_UsersMsgResult, Record, (Int32, userid, voicecontrol, keyboardcontrol));
RECORD(DB_UserControlMsg, DB_UsersMsgResult, (Int32, voiceSpeed));
RECORD(DB_PrintArg, Record, (Int32, userid, isSuggest, printref, printfontsize));
RECORD(DB_UserTemplateListItem, Record,
       (Int32, rownumber, totalnum, userid, templateid, checktype, is_selected, templatesort),
       (QString, templatename));
RECORD(DB_GameInfo, Record, (Int32, userid, peopleid, gameid, type), (QString, gamename));
RECORD(DB_SysDate, Record, (QString, sysdatetime));  // as text

// Patients

RECORD(DB_UserData, Record, (Int32, userid, peopleid), (QString, telphone), (Int32, trainnum, comtimees),
       (QString, realname, sex), (Int32, birthday), EYE_VALUES, (Int32, exam_tongshishi),
       (QString, exam_horizontal, exam_vertical), (Int32, exam_rh_fucou, exam_rh_divide, exam_stere),
       (QString, jawdis),
       (Int32, pupillarydispro, trainstatus, checkdays, checkstatus, exam_leftSightParam,
        exam_rightSightParam, exam_eyeSightParam, dominanteye, rightsort, leftsort, eyesort),
       (QString, levelpos, verticalpos), (bool, isflash), (QString, inhibitionarg),
       (Int32, adjusttime, is_horizontal, is_vertical, nra_pra_picsize, intervalbreaktime, speed),
       (QString, people_number));
RECORD(DB_PeopleRelationResult, Record, (Int32, totalnum, userid, peopleid), (QString, telphone, realname),
       (Int32, trainnum, comtimees, trainstatus, checkdays, checkstatus, intervalbreaktime, lasttraintime));
RECORD(DB_TelphoneUserInfo, Record, (Int32, peopleid), (QString, telphone), (Secret, code), (Int32, codeid),
       (QString, name));
RECORD(DB_PeopleRelation, Record, (Int32, peopleid, trainnum));
RECORD(DB_PeopleRechargeListResult, Record, (Int32, totalnum, userid, peopleid, createtime, paynum));
RECORD(DB_PeopleOMEye, Record, (Int32, userid, peopleid, dominanteye));
RECORD(DB_PeoplePupillaryResult, Record, (Int32, pupillarydispro));
RECORD(DB_PeopleStatusResult, Record, (Int32, trainstatus, checkstatus));

// Examinations

RECORD(DB_PeopleCheckArg, Record, (Int32, userid, peopleid, checktype), (QString, arg),
       (Int32, leftpicsize, rightpicsize, bothpicsize, checktime, isload));
RECORD(DB_PeopleCheckHis, Record, (Int32, rownumber, totalnum, userid, peopleid, exam_stere, createtime));
RECORD(DB_PeopleCheckHisResult, Record,
       (Int32, sortarg, realsortarg, peopleid, pupillarydispro, voicecontrol, keyboardcontrol, isload, userid,
        checkindex));
RECORD(DB_PeopleCheckRHHisResult, Record,
       (Int32, totalnum, userid, peopleid, exam_rh_fucou, exam_rh_divide, createtime));
RECORD(DB_PeopleCheckResult, Record,
       (Int32, userid, peopleid, tjpicsize, leftposmirror, leftnegmirror, rightposmirror, rightnegmirror,
        tjchecktime, rhpicsize, speed, checkstatus, adjust_check, checkdays, simultaneousvision_check,
        fusion_check, stereopsis_check, nra_pra_check, exam_leftSightParam, exam_rightSightParam,
        exam_eyeSightParam, eyepos_check, rightsort, leftsort, eyesort),
       (QString, rhpictype), (Int32, adjusttime, is_horizontal, is_vertical, nra_pra_picsize),
       (QString, sort), (Int32, checkindex));
RECORD(DB_PeopleCheckStatus, Record, (Int32, userid, peopleid, checkstatuspro, checkdays));

// Trainings

RECORD(DB_PeopleExamResult, Record, (Int32, peopleid), (QString, mac),
       (Int32, exam_tongshishi, exam_rh_fucou, exam_rh_divide, exam_stere, levelpos, verticalpos,
        fusiondivide, fusionconverge, stere));
RECORD(DB_PeopleTrain, Record, (Int32, peopleid), PLAN_ITEM_BEGIN, PLAN_ITEM_END);
RECORD(DB_PeopleTrainOldModel, Record,
       (Int32, id, peopleid, adjustoldtime, scieropiaoldtime, tongshishioldtime, rongheoldtime,
        litishioldtime),
       PLAN_ITEM_BEGIN, (Int32, tj_lockglass, tss_stimulatebackground, tss_alternateflashingtime, fusiontype),
       (QString, levelpos, verticalpos),
       (Int32, fusiondivide, fusionconverge, stere, speed, isflash, inhibitionarg, stepspan, negpicsize,
        picsizetype, fusiontraintype, playtime, sumplaytime));
RECORD(DB_PeopleTrainOldResult, Record, (Int32, peopleid, sort, traintype, sumtime, eyeNMT, playtime));
RECORD(DB_PeopleTrainListResult, Record,
       (Int32, totalnum, userid, peopleid, createtime, traintype, traintime, sumtime, picsize, leftposmirror,
        leftnegmirror, rightposmirror, rightnegmirror, averageperiod, exam_tongshishi, exam_rh_fucou,
        exam_rh_divide, exam_stere),
       (QString, accuracy), (Int32, score, eyeNMT), (QString, levelpos, verticalpos),
       (Int32, fusiondivide, fusionconverge, stere, poripicsize, noripicsize, npicsize, poscorrectcount,
        postotalcount),
       (QString, posaccuracy), (Int32, negcorrectcount, negtotalcount),
       (QString, negaccuracy, relax, nervous),
       (Int32, picsizetype, fusiontraintype, correctcount, wrongcount));
