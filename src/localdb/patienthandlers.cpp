/*
 * Answers the patient list of an operator's clinic, searched by name, telephone or hospital code
 * and sent in pages.
 */
#include "localdb/handlers.h"

std::span<const OfflineHandler> patientHandlers() {
    // An operator without a clinic is treated as belonging to ho_id 0. The search text may stand
    // anywhere in one of the three columns. When nothing matches, the message with rows is left
    // out and just the closing one goes, with a total of 0.
    static const OfflineHandler handlers[] = {
        {cmd_peoplelist_req,
         ListHandler{
             .items = cmd_peoplelist_suc,
             .columns = uR"(
                r.userid AS uid, r.peopleid, p.telphone, p.realname, r.trainnum, r.comtimees,
                p.trainstatuspro AS trainstatus, p.checkdays, p.checkstatuspro AS checkstatus,
                p.intervalbreaktime, strftime('%s', p.lasttraintime, 'utc') AS lasttraintime)"_s,
             // CROSS JOIN: patients first, in the order of their index, so that a full page ends the search.
             .from = uR"(
                kd_people p CROSS JOIN kd_peoplerelation r ON r.peopleid = p.peopleid
                WHERE r.state = 1
                  AND r.ho_id = ifnull((SELECT ho_id FROM kd_users_msg WHERE userid = :userid), 0)
                  AND (p.realname LIKE '%' || :fuzzystr || '%' OR p.telphone LIKE '%' || :fuzzystr || '%'
                       OR p.hospitalcode LIKE '%' || :fuzzystr || '%'))"_s,
             .order = u"p.createtime DESC, p.peopleid DESC"_s,
             .rows = ListHandler::Page,
             .total = ListHandler::Matching,
             .emptyItems = false,
         }},
    };
    return handlers;
}
