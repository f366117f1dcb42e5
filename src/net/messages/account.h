/*
 * Declares the records that the account messages carry, requests first and then what the replies
 * bring. Types and order of the fields are the layout on the wire, so a changed line here needs
 * the same change on the server. Lists arrive as item records in pages, and the record of the
 * completing message holds the collected items.
 */
#pragma once

#include "net/request.h"

// The operator's account. Times are Unix seconds, as in all messages.

RECORD(REQ_cmd_login_req, TcpRequest, (String32, Account), (Secret, SzPassword), (String32, DeviceInf));
// Like the login, this builds on TcpRequest directly, while the requests below build on
// TcpUserRequest.
RECORD(REQ_cmd_register_req, TcpRequest, (String32, Account, Realname), (Secret, SzPassword),
       (String32, Telphone));
RECORD(REQ_cmd_telphonecode_req, TcpUserRequest, (String32, Telphone));
RECORD(REQ_cmd_newtelphonecode_req, TcpUserRequest, (String32, Telphone));
RECORD(REQ_cmd_changepwd_req, TcpUserRequest, (Secret, SzPassword));
RECORD(REQ_cmd_userinfo_req, TcpUserRequest);
RECORD(REQ_cmd_updateusername_req, TcpUserRequest, (String32, Realname));
// Both fields have the same type, so the compiler won't notice when they are swapped.
RECORD(REQ_cmd_updateuserpwd_req, TcpUserRequest, (Secret, SzPassword, szOldPassword));
RECORD(REQ_cmd_updateuserface_req, TcpUserRequest, (Int32, faceid));
RECORD(REQ_cmd_updateusertel_req, TcpUserRequest, (String32, Telphone));
RECORD(REQ_cmd_userapparatus_req, TcpUserRequest, (String32, name, mac));
RECORD(REQ_cmd_userapparatusdel_req, TcpUserRequest, (String32, name, mac));
RECORD(REQ_cmd_gameinfo_req, TcpUserRequest);
RECORD(REQ_cmd_userprintarg_req, TcpUserRequest);
// The same three settings come back in Model_cmd_userprintarg_suc, there behind a userid.
RECORD(REQ_cmd_userprintargchange_req, TcpUserRequest, (Int32, isSuggest, printref, printfontsize));

RECORD(Model_cmd_userinfo_suc, Record, (Int32, userid, logintime, faceid, userstat, usertype, updatetime),
       (String32, ho_name, realname, telphone, updateversion, lastloginip, account), (Secret, password));
// Extends the user info, so a field added to that record changes the login reply too.
RECORD(Model_cmd_login_scuess, Model_cmd_userinfo_suc,
       (Int32, voicecontrol, keyboardcontrol, manualentry, is_msg, fuzzypoint, voiceTipSpeed,
        is_nearfarcheck));

RECORD(Model_cmd_login_fialed, Record, (String32, szDescribe));  // a text to show, or a number as text
// A number here, although the field of the same name in the failed login is text.
RECORD(Model_cmd_register_err, Record, (Int32, szDescribe));
RECORD(Model_cmd_updateuserpwd_err, Record, (Int32, szDescribe));
RECORD(Model_cmd_telphonecode_suc, Record, (Int32, userid), (Secret, code), (Int32, codeid));
RECORD(Model_cmd_newtelphonecode_suc, Record, (Int32, userid), (Secret, code), (Int32, codeid));
RECORD(Model_cmd_msg_sent, Record, (Int32, userid, createtime), (String32, msg));
RECORD(Model_cmd_userprintarg_suc, Record, (Int32, userid, isSuggest, printref, printfontsize));

RECORD(Model_cmd_gameinfo_sucItem, Record, (Int32, gameid, type), (String32, gamename));
// The list is marked Unsent: its items come from the pages and not from this message's body.
RECORD(Model_cmd_gameinfo_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_gameinfo_sucItem>>, itemList));

// Statements for the local database. Their literals are data of patients.
RECORD(Model_cmd_sqlupdate_sucItem, Record, (Secret, sql_statement));
RECORD(Model_cmd_sqlupdate_over, Record, (Int32, totalnum),
       (Unsent<QList<Model_cmd_sqlupdate_sucItem>>, itemList));
