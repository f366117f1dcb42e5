#pragma once

#include "net/request.h"

// Training plans. All kinds of training share the fields of a plan item, and each uses some of them. Lenses
// and picture sizes are places in the clinical option tables.

// When `touched` names fields of the item, the request changes only those. The others get the values that the
// plan has just before the request goes out.
struct REQ_cmd_peopletrainchange_req : TcpUserRequest {
    FIELDS(REQ_cmd_peopletrainchange_req, TcpUserRequest,
           (Int32, peopleid, sort, traintype, sumtime, eyeNMT, ppicsize, npicsize, sightingmarktype,
            lefteyepositive, lefteyenegative, righteyepositive, righteyenegative, tj_responsetime,
            tj_locksightingmarksize, tj_lockglass, stimulatebackground, tss_alternateflashingtime, fusiontype,
            speed, fusiondivide, fusionconverge, stere, isFlash, iinhibitionarg, stepspan, picsizetype,
            fusiontraintype),
           (Unsent<QList<QString>>, touched))
    static constexpr WireMove wireMoves[] = {{"npicsize", "stepspan"}};

    explicit REQ_cmd_peopletrainchange_req(Int32 patient = 0, Int32 place = 0, Int32 item = 0,
                                           Int32 seconds = 0) {
        std::tie(peopleid, sort, traintype, sumtime) = std::tie(patient, place, item, seconds);
    }
    bool isMove() const { return touched == QStringList{QStringLiteral("sort")}; }

    // What each kind of training uses. The other fields stay as they are.
    template <class... Values>
    void SetAdjust(Values... values) {
        std::tie(eyeNMT, ppicsize, npicsize, sightingmarktype, lefteyepositive, lefteyenegative,
                 righteyepositive, righteyenegative, tj_responsetime, tj_locksightingmarksize, tj_lockglass,
                 stepspan, picsizetype) = std::tie(values...);
    }
    template <class... Values>
    void SetSimultaneously(Values... values) {
        std::tie(eyeNMT, ppicsize, stimulatebackground, tss_alternateflashingtime, isFlash, iinhibitionarg) =
            std::tie(values...);
    }
    template <class... Values>
    void SetRongHe(Values... values) {
        std::tie(eyeNMT, ppicsize, sightingmarktype, fusiontype, speed, fusiondivide, fusionconverge,
                 fusiontraintype) = std::tie(values...);
    }
    template <class... Values>
    void SetLiTi(Values... values) {
        std::tie(eyeNMT, sightingmarktype, stere) = std::tie(values...);
    }
    template <class... Values>
    void SetAfterimage(Values... values) {
        std::tie(eyeNMT, fusiontype) = std::tie(values...);
    }
    void SetYanDong(Int32 PicSize) { ppicsize = PicSize; }
    void SetRead(Int32 eye, Int32 PicSize, Int32 eyeSize, Int32 step, Int32 signKind, Int32 count,
                 Int32 maxDegree, Int32 trainMode, Int32 lockGlass);
};
RECORD(REQ_cmd_peopletraindel_req, TcpUserRequest, (Int32, peopleid, sort, traintype, eyeNMT));
struct REQ_cmd_peopletraininfo_req : TcpUserRequest {
    FIELDS(REQ_cmd_peopletraininfo_req, TcpUserRequest, (Int32, peopleid, curpage, pagecon))
    explicit REQ_cmd_peopletraininfo_req(Int32 patient = 0) { set(patient, 1, 10); }
};
RECORD(REQ_cmd_peopletrainoldinfo_req, TcpUserRequest, (Int32, peopleid));

RECORD(PlanItem, Record,
       (Int32, peopleid, sort, traintype, sumtime, eyeNMT, ppicsize, sightingmarktype, lefteyepositive,
        lefteyenegative, righteyepositive, righteyenegative, tj_responsetime, tj_locksightingmarksize,
        tj_lockglass, stimulatebackground, tss_alternateflashingtime, fusiontype, speed),
       (String32, levelpos, verticalpos),
       (Int32, fusiondivide, fusionconverge, stere, isFlash, iinhibitionarg, stepspan, npicsize, picsizetype,
        fusiontraintype));

struct Model_cmd_peopletrainchange_suc : PlanItem {
    FIELDS(Model_cmd_peopletrainchange_suc, PlanItem, (Int32, userid))
    static constexpr WireMove wireMoves[] = {{"userid", ""}};
};
RECORD(Model_cmd_peopletraindel_suc, Record, (Int32, userid, peopleid, traintype));

// The prescribed plan, and what of it is left to train today.
using Model_cmd_peopletraininfo_sucItem = PlanItem;
using Model_cmd_peopletrainoldinfo_sucItem = PlanItem;
RECORD(Model_cmd_peopletraininfo_over, Record, (Int32, totalnum, peopleid),
       (Unsent<QList<PlanItem>>, itemList));
RECORD(Model_cmd_peopletrainoldinfo_over, Record, (Int32, totalnum, peopleid),
       (Unsent<QList<PlanItem>>, itemList));
