/*
 * Lists the messages about the operator's account, a row for each, which ties a protocol number to
 * the record that is written or read. A reply's row also names the request it answers, and a
 * page's row the message that completes its list. The catalogue takes the rows in when its table
 * is built.
 */
#include "net/messages/account.h"

#include "net/messages/catalogue.h"

// The array is static because the catalogue keeps pointers to the rows rather than copies.
std::span<const MessageType> accountMessages() {
    // Several replies may answer one request, as the three for cmd_login_req do. A 0 in place of
    // the request marks a message that names none, such as cmd_msg_sent or the pages of
    // cmd_sqlupdate_suc.
    static const MessageType types[] = {
        REQUEST(cmd_login_req),
        REPLY(cmd_logoned_squeeze, EmptyModel, cmd_login_req),
        REPLY(cmd_login_scuess, Model_cmd_login_scuess, cmd_login_req),
        REPLY(cmd_login_fialed, Model_cmd_login_fialed, cmd_login_req),
        REPLY(cmd_msg_sent, Model_cmd_msg_sent, 0),
        REPLY(cmd_userdata_finish, EmptyModel, 0),
        REQUEST(cmd_register_req),
        REPLY(cmd_register_suc, EmptyModel, cmd_register_req),
        REPLY(cmd_register_err, Model_cmd_register_err, cmd_register_req),
        REQUEST(cmd_telphonecode_req),
        REPLY(cmd_telphonecode_suc, Model_cmd_telphonecode_suc, cmd_telphonecode_req),
        REQUEST(cmd_newtelphonecode_req),
        REPLY(cmd_newtelphonecode_suc, Model_cmd_newtelphonecode_suc, cmd_newtelphonecode_req),
        REQUEST(cmd_changepwd_req),
        REPLY(cmd_changepwd_suc, EmptyModel, cmd_changepwd_req),
        REQUEST(cmd_userinfo_req),
        REPLY(cmd_userinfo_suc, Model_cmd_userinfo_suc, cmd_userinfo_req),
        REQUEST(cmd_updateusername_req),
        REPLY(cmd_updateusername_suc, EmptyModel, cmd_updateusername_req),
        REQUEST(cmd_updateuserpwd_req),
        REPLY(cmd_updateuserpwd_suc, EmptyModel, cmd_updateuserpwd_req),
        REPLY(cmd_updateuserpwd_err, Model_cmd_updateuserpwd_err, cmd_updateuserpwd_req),
        REQUEST(cmd_updateuserface_req),
        REPLY(cmd_updateuserface_suc, EmptyModel, cmd_updateuserface_req),
        REQUEST(cmd_updateusertel_req),
        REPLY(cmd_updateusertel_suc, EmptyModel, cmd_updateusertel_req),
        REQUEST(cmd_userapparatus_req),
        REPLY(cmd_userapparatus_suc, EmptyModel, cmd_userapparatus_req),
        REQUEST(cmd_userapparatusdel_req),
        REPLY(cmd_userapparatusdel_suc, EmptyModel, cmd_userapparatusdel_req),
        PAGE(cmd_sqlupdate_suc, Model_cmd_sqlupdate_sucItem, 0, cmd_sqlupdate_over),
        FINAL(cmd_sqlupdate_over, Model_cmd_sqlupdate_over, 0),
        REQUEST(cmd_gameinfo_req),
        PAGE(cmd_gameinfo_suc, Model_cmd_gameinfo_sucItem, cmd_gameinfo_req, cmd_gameinfo_over),
        FINAL(cmd_gameinfo_over, Model_cmd_gameinfo_over, cmd_gameinfo_req),
        REQUEST(cmd_userprintarg_req),
        REPLY(cmd_userprintarg_suc, Model_cmd_userprintarg_suc, cmd_userprintarg_req),
        REQUEST(cmd_userprintargchange_req),
        REPLY(cmd_userprintargchange_suc, NoModel, cmd_userprintargchange_req),
    };
    // The span takes its length from the array, so a new row needs no count.
    return types;
}
