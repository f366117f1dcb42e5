#pragma once

#include "net/request.h"

// Examinations: their course, their stored results, and results that were typed in. A check has a number from
// 1 on; its game type is that number and 2000.

// The course.
struct REQ_cmd_peopleexam_req : TcpUserRequest {
    FIELDS(REQ_cmd_peopleexam_req, TcpUserRequest,
           (Int32, peopleid, adjust_check, simultaneousvision_check, fusion_check, stereopsis_check,
            nra_pra_check, exam_leftSightParam, exam_rightSightParam, exam_eyeSightParam, eyepos_check,
            rightsort, leftsort, eyesort, adjusttime, is_horizontal, is_vertical, nra_pra_picsize),
           (String32, sort))
    quint16 GetSubProtocol() const override { return 1; }
};
RECORD(REQ_cmd_peoplechecking_req, TcpUserRequest, (Int32, PeopleId));
RECORD(REQ_cmd_peoplecheckend_req, TcpUserRequest, (Int32, peopleid));
RECORD(REQ_cmd_peoplecheckarg_req, TcpUserRequest, (Int32, Peopleid));
RECORD(REQ_cmd_peoplecheckarg_up, TcpUserRequest, (Int32, Peopleid, checktype), (String32, arg),
       (Int32, leftpicsize, rightpicsize, bothpicsize, checktime, isload));
RECORD(REQ_cmd_peoplestartcheck_req, TcpUserRequest, (Int32, Peopleid), (String32, Arg), (Int32, IsLoad));
RECORD(REQ_cmd_peoplenextcheckarg_req, TcpUserRequest, (Int32, Peopleid, Checkindex));
RECORD(REQ_cmd_peoplechecksql_req, TcpUserRequest, (Int32, Peopleid), (String32, Arg), (Int32, IsLoad));

struct REQ_cmd_peoplecheckmsgup_req : TcpUserRequest {
    FIELDS(REQ_cmd_peoplecheckmsgup_req, TcpUserRequest, (Int32, peopleid, checktype, checkindex),
           (String32, mac),
           (Int32, left, right, eyes, leftpos, leftneg, rightpos, rightneg, eyespos, eyesneg),
           (String32, leftpostime, leftnegtime, rightpostime, rightnegtime, bothpostime, bothnegtime),
           (Int32, rightpicsize, leftpicsize, eyepicsize, checktime, isload), (String32, sort),
           (Int32, isexit, cratetimestamp, IsSkipCheckResult))
    explicit REQ_cmd_peoplecheckmsgup_req(Int32 patient = 0, Int32 check = 0, Int32 examination = 0,
                                          const QString& device = {});

    // Takes over what the device reported. Throws when it isn't the result record of the request's check.
    void SetCheckResult(const Record& saveData);
};

RECORD(Model_cmd_peoplecheck_suc, Record,
       (Int32, userid, peopleid, tjpicsize, leftposmirror, leftnegmirror, rightposmirror, rightnegmirror,
        tjchecktime, rhpicsize, speed, checkstate, adjust_check, simultaneousvision_check, fusion_check,
        stereopsis_check, nra_pra_check, checkdays, exam_leftSightParam, exam_rightSightParam,
        exam_eyeSightParam, eyepos_check, rightsort, leftsort, eyesort, adjusttime, is_horizontal,
        is_vertical, nra_pra_picsize),
       (String32, sort), (Int32, checkIndex));
RECORD(Model_cmd_peoplecheck_err, Record, (String32, err));
RECORD(Model_cmd_peoplecheckend_suc, Record, (Int32, userid, PeopleId, CheckState, CheckDays));

RECORD(Model_cmd_peoplecheckargup_suc, Record, (Int32, userid, Peopleid, checktype), (String32, arg),
       (Int32, leftpicsize, rightpicsize, bothpicsize, checktime, isload));
using Model_cmd_peoplecheckarg_sucItem = Model_cmd_peoplecheckargup_suc;
RECORD(Model_cmd_peoplecheckarg_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_peoplecheckarg_sucItem>>, itemList));

RECORD(Model_cmd_peoplestartcheck_suc, Record, (Int32, userid, peopleid, checkIndex));
RECORD(Model_cmd_peoplestartcheck_err, Record, (Int32, userid), (String32, err));
RECORD(Model_cmd_peoplenextcheckarg_suc, Record, (Int32, userid, peopleid, checktype, checkIndex, next),
       (String32, arg));
RECORD(Model_cmd_peoplecheckmsgup_suc, Record, (Int32, userid, peopleid, next), (String32, mac),
       (Int32, checkindex));

// Statements for the local database that start an examination.
RECORD(Model_cmd_peoplechecksql_sucItem, Record, (Secret, sql_statements));
RECORD(Model_cmd_peoplechecksql_over, Record, (Int32, peopleid, checkIndex, totalnum),
       (Unsent<QList<Model_cmd_peoplechecksql_sucItem>>, itemList));
RECORD(Model_cmd_peoplechecksql_err, Record, (Int32, userid), (String32, err));

// The records.
struct REQ_cmd_peoplecheck_up : TcpUserRequest {
    FIELDS(REQ_cmd_peoplecheck_up, TcpUserRequest,
           (Int32, peopleid, adjust_check, simultaneousvision_check, fusion_check, stereopsis_check,
            nra_pra_check, exam_leftperiod, exam_rightperiod, exam_eyesperiod, exam_leftposcorrectnum,
            exam_leftnegcorrectnum, exam_rightposcorrectnum, exam_rightnegcorrectnum, exam_eyesposcorrectnum,
            exam_eyesnegcorrectnum, exam_tongshishi, exam_rh_fucou, exam_rh_divide, exam_stere, exam_nra,
            exam_pra),
           (String32, LeftPosAveResTime, LeftNegAveResTime, RightPosAveResTime, RightNegAveResTime,
            BothPosAveResTime, BothNegAveResTime),
           (Int32, eyepos_check), (String32, levelpos, verticalpos),
           (Int32, rightsort, leftsort, eyesort, exam_nrapic, exam_prapic, rhpictype, adjusttime,
            is_horizontal, is_vertical, nra_pra_picsize, exam_rh_fuzzyfucou, exam_rh_fuzzydivide,
            exam_rh_restorefucou, exam_rh_restoredivide, CheckIndex),
           (String32, CheckMac))
    void writeBody(DataStream& writer) const override;
};
RECORD(REQ_cmd_peoplechecklist_req, TcpUserRequest, (Int32, peopleid, starttime, endtime, curpage, pagecon));
RECORD(REQ_cmd_peoplecheckid_req, TcpUserRequest, (Int32, peopleid, id));

struct CheckTypeIdItem : Record {
    FIELDS(CheckTypeIdItem, Record, (Int32, Checkid), (SInt32, Checktype))
    static constexpr WireMove wireMoves[] = {{"Checkid", "Checktype"}};
};
RECORD(REQ_cmd_peoplechecktypelist_req, TcpUserRequest, (Int32, peopleid),
       (Counted<QList<CheckTypeIdItem>>, list));

RECORD(Model_cmd_peoplecheck_upsuc, Record, (Int32, peopleid, checkstate, checkdays, repeatSend, checkindex),
       (String32, mac));
RECORD(Model_cmd_peoplechecklist_sucItem, Record, (Int32, userid, peopleid, id, createtime),
       (String32, realsortarg));
RECORD(Model_cmd_peoplechecklist_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_peoplechecklist_sucItem>>, itemList));

RECORD(Model_cmd_peoplecheckid_sucItem, Record,
       (Int32, checktype, left, right, eyes, leftdif, rightdif, eyesdif, rightpicsize, leftpicsize,
        eyepicsize),
       (String32, leftpostime, rightnegtime, bothpostime, leftrelaxvalue, rightrelaxvalue, bothrelaxvalue,
        leftcpmvalue, rightcpmvalue, bothcpmvalue, suggestion));
struct Model_cmd_peoplecheckid_over : Record {
    FIELDS(Model_cmd_peoplecheckid_over, Record, (Int32, userid, peopleid, createtime),
           (String32, realname, sex), (Int32, birthday),
           (String32, telphone, jrighteye, jlefteye, ldc, lds, lquguang, rquguang, rdc, rds),
           (Int32, totalnum), (String32, suggestion, usernumber),
           (Unsent<QList<Model_cmd_peoplecheckid_sucItem>>, itemList))
    void ChangeSuggestion(const QString& str) { suggestion = str; }
};

// Results that the operator typed in: for each test whether there are any, and its entries with a ";" behind
// each.
#define MANUAL_TESTS                                                                                         \
    (Int32, hirschbeng, covertest, dlp, nlp, aca, bcc, nrapra, amp, senadjustment, npc, rifr, crfr, worth4), \
        (String32, hirschbengarg, covertestarg, dlparg, nlparg, acaarg, bccarg, nrapraarg, amparg,           \
         senadjustmentarg, npcarg, rifrarg, crfrarg, worth4arg)

RECORD(REQ_cmd_manualentry_req, TcpUserRequest, (Int32, peopleid), MANUAL_TESTS);
RECORD(REQ_cmd_manualentryt_listreq, TcpUserRequest,
       (Int32, peopleid, createtime, endtime, curpage, pagecon));
RECORD(REQ_cmd_manualentryt_idreq, TcpUserRequest, (Int32, peopleid, id));

RECORD(Model_cmd_manualentryt_listsucItem, Record, (Int32, userid, peopleid, id, createtime));
RECORD(Model_cmd_manualentryt_listover, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_manualentryt_listsucItem>>, itemList));
RECORD(Model_cmd_manualentryt_idsuc, Record, (Int32, userid, peopleid, createtime), (String32, realname, sex),
       (Int32, birthday),
       (String32, telphone, lrighteye, llefteye, jrighteye, jlefteye, ldc, lds, lquguang, rquguang, rdc, rds),
       MANUAL_TESTS);
