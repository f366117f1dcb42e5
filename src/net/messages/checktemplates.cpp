/*
 * Lists the messages that read, create, change, sort and delete check templates. Two of the
 * requests are answered by pages and a completing message, the others by a single reply without
 * content of its own.
 */
#include "net/messages/checktemplates.h"

#include "net/messages/catalogue.h"

std::span<const MessageType> checkTemplateMessages() {
    // The pages have 0 as their request; the row that completes the list names it. Static, since
    // the catalogue keeps pointers to these rows.
    static const MessageType types[] = {
        REQUEST(cmd_userchecktemplate_req),
        PAGE(cmd_userchecktemplate_suc, Model_cmd_userchecktemplate_sucItem, 0, cmd_userchecktemplate_over),
        FINAL(cmd_userchecktemplate_over, Model_cmd_userchecktemplate_over, cmd_userchecktemplate_req),
        REQUEST(cmd_userchecktemplateid_req),
        PAGE(cmd_userchecktemplateid_suc, Model_cmd_userchecktemplateid_sucItem, 0,
             cmd_userchecktemplateid_over),
        FINAL(cmd_userchecktemplateid_over, Model_cmd_userchecktemplateid_over, cmd_userchecktemplateid_req),
        REQUEST(cmd_usernewchecktemplate_req),
        REPLY(cmd_usernewchecktemplate_suc, EmptyModel, cmd_usernewchecktemplate_req),
        REQUEST(cmd_changechecktemplate_req),
        REPLY(cmd_changechecktemplate_suc, EmptyModel, cmd_changechecktemplate_req),
        REQUEST(cmd_userchecktemplatesort_req),
        REPLY(cmd_userchecktemplatesort_suc, EmptyModel, cmd_userchecktemplatesort_req),
        REQUEST(cmd_userchecktemplatedel_req),
        REPLY(cmd_userchecktemplatedel_suc, EmptyModel, cmd_userchecktemplatedel_req),
    };
    return types;
}
