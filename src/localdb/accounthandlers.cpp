/*
 * Answers the request for an operator's details with one row joined from the login and profile
 * tables. The stored times are read as local time and sent as Unix seconds.
 */
#include "localdb/handlers.h"

std::span<const OfflineHandler> accountHandlers() {
    static const OfflineHandler handlers[] = {
        {cmd_userinfo_req,
         ReplyHandler{
             .success = cmd_userinfo_suc,
             .answer = uR"(
                SELECT m.*, u.account, u.password,
                       (SELECT ho_name FROM kd_hospital h WHERE h.ho_id = m.ho_id) AS ho_name,
                       strftime('%s', m.logintime, 'utc') AS logintime,
                       strftime('%s', m.updatetime, 'utc') AS updatetime
                FROM kd_users_msg m JOIN kd_users u ON u.userid = m.userid
                WHERE m.userid = :userid)"_s,
         }},
    };
    return handlers;
}
