/*
 * Describes table rows as record types, so that a query can give typed fields instead of values
 * looked up by name. A field belongs to the column of the same name, so its spelling, however odd,
 * has to follow the table. Runs of columns that several tables share are macros, which expand to
 * whole groups in the field list. Where a new record must start with a value of its own, the type
 * is written as a struct with FIELDS and a constructor.
 */
#pragma once

#include "core/records/record.h"

// Established, and most without a user here: declare a record with the columns that you need beside the query
// instead. The rows of the database's tables, as records: DB_ and the table's name. Times are local date-time
// texts.

// Examinations

RECORD(DB_kd_peoplecheckarg, Record,
       (Int32, id, tjpicsize, leftposmirror, leftnegmirror, rightposmirror, rightnegmirror, tjchecktime,
        rhpicsize, speed, rhpictype));
// A group has a single type, so Int32 starts anew after each run of texts.
RECORD(DB_kd_peoplecheckhis, Record,
       (Int32, id, peopleid, adjust_check, simultaneousvision_check, fusion_check, stereopsis_check,
        nra_pra_check, exam_leftperiod, exam_rightperiod, exam_eyesperiod, exam_leftposcorrectnum,
        exam_leftnegcorrectnum, exam_rightposcorrectnum, exam_rightnegcorrectnum, exam_eyesposcorrectnum,
        exam_eyesnegcorrectnum, exam_tongshishi, exam_rh_fucou, exam_rh_divide, exam_stere, exam_leftnra,
        exam_leftpra, exam_rightnra, exam_rightpra),
       (QString, createtime),
       (Int32, exam_nra, exam_pra, exam_leftSightParam, exam_rightSightParam, exam_eyeSightParam,
        LeftPosAveResTime, LeftNegAveResTime, RightPosAveResTime, RightNegAveResTime, BothPosAveResTime,
        BothNegAveResTime, eyepos_check),
       (QString, levelpos, verticalpos),
       (Int32, rightsort, leftsort, eyesort, exam_nrapic, exam_prapic, rhpictype, adjusttime, is_horizontal,
        is_vertical, nra_pra_picsize, exam_rh_restorefucou, exam_rh_restoredivide, exam_rh_fuzzyfucou,
        exam_rh_fuzzydivide));
// Each of the 13 numbers after peopleid has a text named like it with "arg" added: hirschbeng and
// hirschbengarg, worth4 and worth4arg. An entry that is added or renamed needs both.
RECORD(DB_kd_manualentry, Record, (Int32, id, peopleid), (QString, createtime),
       (Int32, hirschbeng, covertest, dlp, nlp, aca, bcc, nrapra, amp, senadjustment, npc, rifr, crfr,
        worth4),
       (QString, hirschbengarg, covertestarg, dlparg, nlparg, acaarg, bccarg, nrapraarg, amparg,
        senadjustmentarg, npcarg, rifrarg, crfrarg, worth4arg));

// Trainings

// The values of a plan's item, in the two runs in which they recur.
#define PLAN_ITEM_BEGIN                                                                                    \
    (Int32, sort, traintype, sumtime, eyeNMT, picsize, sightingmarktype, lefteyepositive, lefteyenegative, \
     righteyepositive, righteyenegative, tj_responsetime, tj_locksightingmarksize)
// Separate from the first run because DB_kd_peopletrainhis has its state between the two. It
// expands to three groups, with the commas between them but none at either end: whoever uses it
// writes those. A change here reaches every record that uses the macro, so all of their tables
// need the column.
#define PLAN_ITEM_END                                                                              \
    (Int32, tj_lockglass, tss_stimulatebackground, tss_alternateflashingtime, fusiontype, speed),  \
        (QString, levelpos, verticalpos),                                                          \
        (Int32, fusiondivide, fusionconverge, stere, isflash, inhibitionarg, stepspan, negpicsize, \
         picsizetype, fusiontraintype)

// The two runs give 12 and 16 values; with the six named here a row has 34.
RECORD(DB_kdvex_peopletrain, Record, (Int32, id, peopleid), (QString, createtime, updatetime),
       PLAN_ITEM_BEGIN, PLAN_ITEM_END, (Int32, gameid, mactype));
// Has the same columns as its base and adds none. Only the start value differs: picsizetype is 1
// until something else is assigned, which a plain DB_kdvex_peopletrain doesn't get from here.
struct DB_kd_peopletrain : DB_kdvex_peopletrain {
    FIELDS(DB_kd_peopletrain, DB_kdvex_peopletrain)
    DB_kd_peopletrain() { picsizetype = 1; }
};
// Unlike DB_kdvex_peopletrain this has no updatetime, gameid or mactype, so a plan that is copied
// into it by name leaves these behind.
RECORD(DB_kd_peopletrainhis, Record,
       (Int32, id, peopleid, adjust, adjusttime, scieropia, scieropiatime, tongshishi, tongshishitime, ronghe,
        ronghetime, litishi, litishitime),
       (QString, createtime), PLAN_ITEM_BEGIN, (Int32, state), PLAN_ITEM_END);
RECORD(DB_kd_gameinfo, Record, (Int32, id, gameid), (QString, name), (Int32, type),
       (QString, createtime, back));

// Patients

#define EYE_VALUES (QString, lrighteye, llefteye, jrighteye, jlefteye, ldc, lds, lquguang, rquguang, rdc, rds)

// The key is peopleid, and there is no separate id. Mind the types when copying to other records:
// exam_horizontal and exam_vertical are texts here but doubles in DB_kd_peopleclinicalhis, and
// sort is a text here but a number in a plan's item.
RECORD(DB_kd_people, Record, (Int32, peopleid), (QString, telphone), (Int32, trainnum),
       (QString, realname, sex, birthday), EYE_VALUES, (Int32, exam_tongshishi),
       (QString, exam_horizontal, exam_vertical), (Int32, exam_rh_fucou, exam_rh_divide, exam_stere),
       (QString, createtime, updatetime),
       (Int32, trainstatus, jawdis, pupillarydis, checkdays, checkstatus, adjust_check,
        simultaneousvision_check, fusion_check, stereopsis_check, nra_pra_check, comtimees,
        exam_leftSightParam, exam_rightSightParam, exam_eyeSightParam, dominanteye, eyepos_check),
       (QString, levelpos, verticalpos),
       (Int32, rightsort, leftsort, eyesort, fusiondivide, fusionconverge, stere), (QString, openid),
       (Int32, isflash, inhibitionarg, adjusttime, is_horizontal, is_vertical, nra_pra_picsize,
        intervalbreaktime),
       (QString, hospitalcode, lasttraintime, sort),
       (Int32, trainstatuspro, checkstatuspro, pupillarydispro, is_lockscheme));
// Int16 ends at 32767. As pupillarydis and jawdis are Int32 in DB_kd_people, a larger number there
// doesn't fit here: 40000 cast to 16 bits becomes -25536.
RECORD(DB_kd_peoplearg, Record,
       (Int32, id, peopleid, adjust, adjusttime, scieropia, scieropiatime, tongshishi, tongshishitime, ronghe,
        ronghetime, litishi, litishitime),
       (Int16, pupillarydis, jawdis, lefteye, righteye, ResponseTime), (Int32, LeftEyeJZ, RightEyeJZ),
       (Int16, fuse, fusionsize, glassindexl, glassindexr, esizeindexl, esizeindexr),
       (Int32, checkday, afterimage, afterimageTime, watch, watchTime, saccade, saccadeTime, follow,
        followTime, lensRead, lensReadTime, pupillarydispro));
// Six of these Int16 values have the names and type that they have in DB_kd_peoplearg; epicsize
// has no namesake there.
RECORD(DB_kd_peoplearghis, Record, (Int32, id, peopleid),
       (Int16, epicsize, jawdis, pupillarydis, lefteye, righteye, fuse, fusionsize), (QString, createtime));
// Here id stands in the last group and peopleid comes first, so go by name and not by place.
RECORD(DB_kd_peopleclinicalhis, Record, (Int32, peopleid), (QString, telphone, realname, sex, birthday),
       EYE_VALUES, (Int32, exam_tongshishi), (double, exam_horizontal, exam_vertical),
       (Int32, exam_rh_fucou, exam_rh_divide, exam_stere), (QString, createtime),
       (Int32, id, jawdis, pupillarydis, pupillarydispro));
// Ties a patient to a user. A new relation starts with state 1, which is why it has a constructor.
struct DB_kd_peoplerelation : Record {
    FIELDS(DB_kd_peoplerelation, Record, (Int32, id, userid, peopleid), (QString, createtime),
           (Int32, trainnum, comtimees, state, ho_id))
    DB_kd_peoplerelation() { state = 1; }
};
RECORD(DB_kd_peoplerechargelist, Record, (Int32, id, peopleid), (QString, createtime),
       (Int32, paynum, userid));
RECORD(DB_kd_peopleeyelist, Record, (Int32, id, peopleid), (QString, createtime),
       (Int32, eyeside, optotypesize));

// Clinics, operators, devices and messages

RECORD(DB_kd_hospital, Record, (Int32, ho_id), (QString, ho_name, ho_areaId, Ho_manager_sn),
       (Int32, Ho_agent_id), (QString, Ho_bindtime));
RECORD(DB_kd_loginlog, Record, (Int32, id, userid), (QString, logintime, leavetime, ip, deviceInf));
RECORD(DB_kd_apparatus, Record, (Int32, apparatusid), (QString, name, mac));
RECORD(DB_kd_apparatusrelation, Record, (Int32, id, userid, apparatusid));
// The code is a Secret while the other texts are QString; declared as a QString it would lose that
// mark.
RECORD(DB_kd_comm_sms, Record, (Int32, codeid, userid),
       (QString, mobile, sendcontent, smsip, addtime, sendtime), (Int32, smsstatus), (Secret, code));
RECORD(DB_kd_msg, Record, (Int32, id), (QString, msg, createtime), (Int32, state), (QString, endtime));
