// The operator's account, settings and devices.

#include "core/deployment.h"
#include "localdb/handlers/handlers.h"

// Whom a login names: the first operator in service with this account or phone number.
static const QString named =
    uR"((
    SELECT u.userid FROM kd_users u JOIN kd_users_msg m ON m.userid = u.userid
    WHERE (u.account = :Account AND m.telphone IS NOT NULL OR m.telphone = :Account AND u.account IS NOT NULL)
      AND m.userstat = 0
    ORDER BY u.userid LIMIT 1))"_s;

// An unknown device gives 0 instead of NULL. With NULL, "apparatusid = NULL" would never be true:
// linking would find no earlier link and insert another row each time, and unlinking would delete
// nothing.
static const QString device = u"ifnull((SELECT apparatusid FROM kd_apparatus WHERE mac = :mac), 0)"_s;

// Written as code because a ReplyHandler can't set a reply's code. The operator comes from
// :userid, and the old password isn't asked for, unlike in cmd_updateuserpwd_req.
static Replies changePassword(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    Reply reply = newReply(cmd_changepwd_suc);
    // A failed update still answers with the message of success; only the code tells the tablet
    // that it didn't work.
    if (!database.execute(u"UPDATE kd_users SET password = :SzPassword WHERE userid = :userid"_s, values))
        reply.code = Error::UnknownPhone;
    return {reply};
}

// Nobody else may have this number, or an account of that name: a login accepts either, and a password
// recovery finds the operator by the number.
static Replies changePhone(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    Reply reply = newReply(cmd_updateusertel_suc);
    // Both halves leave out the operator's own rows, so sending the present number again, or one
    // equal to the own account name, is no conflict. One row from either half is enough to refuse.
    bool isTaken = database.scalar<bool>(
        uR"(
        SELECT 1 FROM kd_users_msg WHERE telphone = :Telphone AND userid <> :userid
        UNION SELECT 1 FROM kd_users WHERE account = :Telphone AND userid <> :userid)"_s,
        values);
    // The number is tested and stored in the same transaction, since a CodeHandler counts as
    // changing data unless it says otherwise. When the number is taken, nothing is written and the
    // reply carries only the code.
    if (isTaken)
        reply.code = Error::PhoneTaken;
    else
        database.execute(u"UPDATE kd_users_msg SET telphone = :Telphone WHERE userid = :userid"_s, values);
    return {reply};
}

// Makes the login row and then the profile row of a new operator, and gives the id that joins
// them. The clinic must already be in kd_hospital: the profile is selected from its row, so
// without it no profile would be inserted, and a login looks for operators that have both rows.
qint64 addFirstOperator(SqlConnection& database, const QString& name, qint64 clinic) {
    database.execute(u"INSERT INTO kd_users (account, password) VALUES (?, ?)"_s,
                     Deployment::text("operatorAccount"), Deployment::text("operatorPassword"));
    // The id has to be read before the next insert, which would replace it with that of the
    // profile row.
    qint64 id = database.insertedId();
    // The clinic's name is copied into the profile along with its id. The userstat of 0 is needed
    // for the login, whose search takes only operators with that value.
    database.execute(
        uR"(
        INSERT INTO kd_users_msg (userid, realname, telphone, ho_id, ho_name, faceid, userstat, usertype)
        SELECT ?, ?, ?, ho_id, ho_name, 1, 0, 0 FROM kd_hospital WHERE ho_id = ?)"_s,
        id, name, Deployment::text("operatorPhone"), clinic);
    return id;
}

// A reply body with nothing but the operator's id, for messages that shouldn't repeat the rest of
// the request.
RECORD(OperatorId, Record, (Int32, userid));

// The fill takes userid from the values by name. With the values of a request this is the operator
// who asks, as OfflineResp::values() sets it.
Reply operatorReply(int protocol, const SqlRow& values) {
    OperatorId model;
    values.fill(model);
    return newReply(protocol, model);
}

// Stores the three settings together, so a request has to carry all of them, also those that stay
// the same. The reply confirms with the operator's id and doesn't repeat the settings.
static Replies changePrintSettings(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    database.execute(
        uR"(
        UPDATE kd_users_msg SET isSuggest = :isSuggest, printref = :printref, printfontsize = :printfontsize
        WHERE userid = :userid)"_s,
        values);
    return {operatorReply(cmd_userprintargchange_suc, values)};
}

// Most entries are ReplyHandlers, which test "refuses", then run "changes", then select "answer".
// At a login :userid is still 0, so its statements find the operator through the subquery "named".
// The login time is written before the profile is read, so the reply already has the new one. The
// refusal tells a name that finds nobody from a wrong password by testing whether "named" is NULL.
std::span<const OfflineHandler> accountHandlers() {
    // Registration refuses with 1 for a taken phone number and 2 for a taken account; the sorting
    // makes it 1 when both are taken, as only the first row is read. Its two inserts must keep
    // their order, because the profile takes its id from last_insert_rowid(), the login row just
    // added. Storing the voice and keyboard settings is confirmed by selecting the operator's row,
    // so an id without a profile gets no reply. Linking a device inserts only where the link is
    // missing, so repeating the request adds no second row.
    static const OfflineHandler handlers[] = {
        {cmd_login_req,
         ReplyHandler{
             .success = cmd_login_scuess,
             .changes = {format(uR"(
                 INSERT INTO kd_loginlog (userid, logintime, ip, deviceInf)
                 VALUES ({0}, :now, '127.0.0.1', :DeviceInf))",
                                named),
                         format(uR"(
                 UPDATE kd_users_msg SET logintime = :now, lastloginip = '127.0.0.1' WHERE userid = {0})",
                                named)},
             .answer = format(uR"(
                 SELECT m.*, u.account, u.password,
                        strftime('%s', m.logintime, 'utc') AS logintime,
                        strftime('%s', m.updatetime, 'utc') AS updatetime,
                        ifnull(m.voicecontrol, 1) AS voicecontrol,
                        ifnull(m.keyboardcontrol, 1) AS keyboardcontrol,
                        ifnull(m.voicespeed, 2) AS voiceTipSpeed, ifnull(m.fuzzypoint, 2) AS fuzzypoint,
                        1 AS is_nearfarcheck
                 FROM kd_users_msg m JOIN kd_users u ON u.userid = m.userid WHERE m.userid = {0})",
                              named),
             .refusal = cmd_login_fialed,
             .refuses = format(uR"(
                 SELECT CASE WHEN {0} IS NULL
                             THEN '您的帐号不存在，请查证后再次尝试登录！'
                             ELSE '您的密码输入有误，请查证后再次尝试登录！' END AS szDescribe
                 WHERE NOT EXISTS (SELECT 1 FROM kd_users WHERE userid = {0} AND password = :SzPassword))",
                               named),
         }},
        {cmd_register_req,
         ReplyHandler{
             .success = cmd_register_suc,
             .changes = {u"INSERT INTO kd_users (account, password) VALUES (:Account, :SzPassword)"_s,
                         uR"(
                 INSERT INTO kd_users_msg (userid, realname, telphone, ho_id, logintime, updatetime,
                                           leavetime, faceid, updateversion, lastloginip, userstat, usertype)
                 VALUES (last_insert_rowid(), :Realname, :Telphone, 1, :now, :now, :now, 1, '', '',
                         0, 0))"_s},
             .refusal = cmd_register_err,
             .refuses = uR"(
                 SELECT 1 AS szDescribe FROM kd_users_msg WHERE telphone = :Telphone
                 UNION SELECT 2 FROM kd_users WHERE account = :Account ORDER BY szDescribe)"_s,
         }},
        {cmd_telphonecode_req,  // also for a number that nobody has: an operator may be changing to it
         ReplyHandler{
             .success = cmd_telphonecode_suc,
             .answer = uR"(
                 SELECT :verificationCode AS code, :verificationId AS codeid,
                        (SELECT userid FROM kd_users_msg WHERE telphone = :Telphone
                         ORDER BY userstat, userid) AS userid)"_s,
         }},
        {cmd_newtelphonecode_req,
         ReplyHandler{
             .success = cmd_newtelphonecode_suc,
             .answer = u"SELECT :verificationCode AS code, :verificationId AS codeid"_s,
         }},
        {cmd_changepwd_req, CodeHandler{changePassword}},
        {cmd_updateuserpwd_req,
         ReplyHandler{
             .success = cmd_updateuserpwd_suc,
             .changes = {u"UPDATE kd_users SET password = :SzPassword WHERE userid = :userid"_s},
             .refusal = cmd_updateuserpwd_err,
             .refuses = uR"(
                 SELECT 1 AS szDescribe
                 WHERE NOT EXISTS (SELECT 1 FROM kd_users
                                   WHERE userid = :userid AND password = :szOldPassword))"_s,
         }},
        {cmd_userinfo_req,
         ReplyHandler{
             .success = cmd_userinfo_suc,
             .answer = uR"(
                 SELECT m.*, u.account, u.password,
                        (SELECT ho_name FROM kd_hospital h WHERE h.ho_id = m.ho_id) AS ho_name,
                        strftime('%s', m.logintime, 'utc') AS logintime,
                        strftime('%s', m.updatetime, 'utc') AS updatetime
                 FROM kd_users_msg m JOIN kd_users u ON u.userid = m.userid WHERE m.userid = :userid)"_s,
         }},
        {cmd_updateusername_req,
         ReplyHandler{
             .success = cmd_updateusername_suc,
             .changes = {u"UPDATE kd_users_msg SET realname = :Realname WHERE userid = :userid"_s},
         }},
        {cmd_updateuserface_req,
         ReplyHandler{
             .success = cmd_updateuserface_suc,
             .changes = {u"UPDATE kd_users_msg SET faceid = :faceid WHERE userid = :userid"_s},
         }},
        {cmd_updateusertel_req, CodeHandler{changePhone}},
        {cmd_peoplechangecontrol_req,
         ReplyHandler{
             .success = cmd_peoplechangecontrol_suc,
             .changes = {uR"(
                 UPDATE kd_users_msg SET voicecontrol = :voicecontrol, keyboardcontrol = :keyboardcontrol,
                                         voicespeed = :voiceTipSpeed
                 WHERE userid = :userid)"_s},
             .answer = u"SELECT userid FROM kd_users_msg WHERE userid = :userid"_s,
         }},
        {cmd_gameinfo_req,
         ListHandler{
             .items = cmd_gameinfo_suc,
             .columns = u"gameid, type, name AS gamename"_s,
             .from = u"kdvex_gameinfo"_s,
             .order = u"rowid"_s,
         }},
        {cmd_userprintarg_req,
         ReplyHandler{
             .success = cmd_userprintarg_suc,
             .answer =
                 u"SELECT isSuggest, printref, printfontsize FROM kd_users_msg WHERE userid = :userid"_s,
         }},
        {cmd_userprintargchange_req, CodeHandler{changePrintSettings}},
        {cmd_userapparatus_req,
         ReplyHandler{
             .success = cmd_userapparatus_suc,
             .changes = {format(uR"(
                 INSERT INTO kd_apparatusrelation (userid, apparatusid) SELECT :userid, {0}
                 WHERE NOT EXISTS (SELECT 1 FROM kd_apparatusrelation
                                   WHERE userid = :userid AND apparatusid = {0}))",
                                device)},
         }},
        {cmd_userapparatusdel_req,
         ReplyHandler{
             .success = cmd_userapparatusdel_suc,
             .changes = {u"DELETE FROM kd_apparatusrelation WHERE userid = :userid AND apparatusid = "_s +
                         device},
         }},
    };
    // The array has to be static: the span only refers to it, and the dispatcher keeps pointers to
    // its elements for as long as the program runs.
    return handlers;
}
