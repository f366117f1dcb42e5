#include "net/messages/patients.h"

#include "net/messages/catalogue.h"

std::span<const MessageType> patientMessages() {
    static const MessageType types[] = {
        REQUEST(cmd_peoplelist_req),
        PAGE(cmd_peoplelist_suc, Model_cmd_peoplelist_sucItem, 0, cmd_peoplelist_over),
        FINAL(cmd_peoplelist_over, Model_cmd_peoplelist_over, cmd_peoplelist_req),
        REQUEST(cmd_newpeople_req),
        REPLY(cmd_newpeople_suc, EmptyModel, cmd_newpeople_req),
        REPLY(cmd_newpeople_err, Model_cmd_newpeople_err, cmd_newpeople_req),
        REQUEST(cmd_peopleupdate_req),
        REPLY(cmd_peopleupdate_suc, EmptyModel, cmd_peopleupdate_req),
        REPLY(cmd_peopleupdate_err, Model_cmd_peopleupdate_err, cmd_peopleupdate_req),
        REQUEST(cmd_peopleinfo_req),
        REPLY(cmd_peopleinfo_suc, Model_cmd_peopleinfo_suc, cmd_peopleinfo_req),
        REQUEST(cmd_peoplerechargelist_req),
        PAGE(cmd_peoplerechargelist_suc, Model_cmd_peoplerechargelist_sucItem, cmd_peoplerechargelist_req,
             cmd_peoplerechargelist_over),
        FINAL(cmd_peoplerechargelist_over, Model_cmd_peoplerechargelist_over, cmd_peoplerechargelist_req),
        REQUEST(cmd_peoplerecharge_req),
        REPLY(cmd_peoplerecharge_suc, Model_cmd_peoplerecharge_suc, cmd_peoplerecharge_req),
        REQUEST(cmd_peoplesome_req),
        REPLY(cmd_peoplesome_suc, Model_cmd_peoplesome_suc, cmd_peoplesome_req),
        REPLY(cmd_peoplesome_err, NoModel, cmd_peoplesome_req),
        REQUEST(cmd_peoplesomebind_req),
        REPLY(cmd_peoplesomebind_suc, NoModel, cmd_peoplesomebind_req),
        REPLY(cmd_peoplesomebind_err, NoModel, cmd_peoplesomebind_req),
        REQUEST(cmd_peopledel_req),
        REPLY(cmd_peopledel_suc, EmptyModel, cmd_peopledel_req),
        REQUEST(cmd_peoplechangejp_req),
        REPLY(cmd_peoplechangejp_suc, Model_cmd_peoplechangejp_suc, cmd_peoplechangejp_req),
        REQUEST(cmd_peoplechangedomeye_req),
        REPLY(cmd_peoplechangedomeye_suc, Model_cmd_peoplechangedomeye_suc, cmd_peoplechangedomeye_req),
        REQUEST(cmd_peoplechangecontrol_req),
        REPLY(cmd_peoplechangecontrol_suc, Model_cmd_peoplechangecontrol_suc, cmd_peoplechangecontrol_req),
        REQUEST(cmd_peoplelockscheme_req),
        REPLY(cmd_peoplelockscheme_suc, Model_cmd_peoplelockscheme_suc, cmd_peoplelockscheme_req),
    };
    return types;
}
