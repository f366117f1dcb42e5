#include "net/messages/trainings.h"

#include "core/gametool.h"
#include "net/messages/catalogue.h"

REQ_cmd_peopletrainup_req::REQ_cmd_peopletrainup_req() { cratetimestamp = GameTool::GetCurrentTimestamp(); }

std::span<const MessageType> trainingMessages() {
    static const MessageType types[] = {
        REQUEST(cmd_peoplestarttrainpre_req),
        PAGE(cmd_peoplestarttrainpre_suc, Model_cmd_peoplestarttrainpre_sucItem, cmd_peoplestarttrainpre_req,
             cmd_peoplestarttrainpre_over),
        FINAL(cmd_peoplestarttrainpre_over, Model_cmd_peoplestarttrainpre_over, cmd_peoplestarttrainpre_req),
        REPLY(cmd_peoplestarttrainpre_err, Model_cmd_peoplestarttrainpre_err, cmd_peoplestarttrainpre_req),
        REQUEST(cmd_peoplestarttrain_req),
        REPLY(cmd_peoplestarttrain_suc, Model_cmd_peoplestarttrain_suc, cmd_peoplestarttrain_req),
        REPLY(cmd_peoplestarttrain_err, Model_cmd_peoplestarttrain_err, cmd_peoplestarttrain_req),
        REQUEST(cmd_peopletrainup_req),
        REPLY(cmd_peopletrainup_suc, Model_cmd_peopletrainup_suc, cmd_peopletrainup_req),
        REQUEST(cmd_peopleendtrain_req),
        REPLY(cmd_peopleendtrain_suc, Model_cmd_peopleendtrain_suc, cmd_peopleendtrain_req),
        REQUEST(cmd_peoplepausetrain_req),
        REPLY(cmd_peoplepausetrain_suc, EmptyModel, cmd_peoplepausetrain_req),
        REQUEST(cmd_peopletraininginfo_req),
        PAGE(cmd_peopletraininginfo_suc, Model_cmd_peopletraininginfo_sucItem, 0,
             cmd_peopletraininginfo_over),
        FINAL(cmd_peopletraininginfo_over, Model_cmd_peopletraininginfo_over, cmd_peopletraininginfo_req),

        REQUEST(cmd_peopletraindaylist_req),
        PAGE(cmd_peopletraindaylist_suc, Model_cmd_peopletraindaylist_sucItem, cmd_peopletraindaylist_req,
             cmd_peopletraindaylist_over),
        FINAL(cmd_peopletraindaylist_over, Model_cmd_peopletraindaylist_over, cmd_peopletraindaylist_req),
        REQUEST(cmd_peopletrainlist_req),
        PAGE(cmd_peopletrainlist_suc, Model_cmd_peopletrainlist_sucItem, 0, cmd_peopletrainlist_over),
        FINAL(cmd_peopletrainlist_over, Model_cmd_peopletrainlist_over, cmd_peopletrainlist_req),
    };
    return types;
}
