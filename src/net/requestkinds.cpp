/*
 * Sorts server requests into kinds by fixed lists of protocols. The kinds overlap and build on
 * each other: a change of plan is also a change of patient, and isLastingChange in the header is
 * whatever neither only asks nor starts a run. A protocol that stands in no list therefore needs a
 * login and counts as a lasting change.
 */
#include "net/requestkinds.h"

#include <algorithm>

#include "net/netprotocols.h"

static bool isAmong(int protocol, std::initializer_list<int> protocols) {
    return std::ranges::find(protocols, protocol) != protocols.end();
}

bool needsLogin(int protocol) {
    return !isAmong(protocol, {cmd_login_req, cmd_register_req, cmd_telphonecode_req, cmd_newtelphonecode_req,
                               cmd_changepwd_req});
}

// A new query must be added here, or isLastingChange takes it for a change. So cmd_peopleinfo_req
// is none, while cmd_newpeople_req, absent here and from startsRun, is one.
bool changesNothing(int protocol) {
    return isAmong(
        protocol,
        {// the operator
         cmd_telphonecode_req, cmd_newtelphonecode_req, cmd_userinfo_req, cmd_gameinfo_req,
         cmd_userprintarg_req, cmd_userchecktemplate_req, cmd_userchecktemplateid_req,
         // patients and plans
         cmd_peoplelist_req, cmd_peopleinfo_req, cmd_peoplesome_req, cmd_peoplerechargelist_req,
         cmd_peopletraininfo_req, cmd_peopletrainoldinfo_req,
         // trainings
         cmd_peopletrainlist_req, cmd_peopletraindaylist_req, cmd_peopletraininginfo_req,
         // examinations
         cmd_peoplechecking_req, cmd_peoplecheckarg_req, cmd_peoplenextcheckarg_req, cmd_peoplechecklist_req,
         cmd_peoplecheckid_req, cmd_peoplechecktypelist_req, cmd_manualentryt_listreq, cmd_manualentryt_idreq,
         // trends
         cmd_peopleadjustlist_req, cmd_peopleadjusteyelist_req, cmd_peopleronghelist_req,
         cmd_peoplelitishilist_req});
}

bool startsRun(int protocol) {
    return isAmong(protocol, {cmd_peoplestarttrainpre_req, cmd_peoplechecksql_req});
}

bool changesPlan(int protocol) {
    return isAmong(protocol, {cmd_peopletrainchange_req, cmd_peopletraindel_req, cmd_peoplelockscheme_req});
}

bool changesPatient(int protocol) {
    return changesPlan(protocol) || isAmong(protocol, {cmd_newpeople_req, cmd_peopleupdate_req,
                                                       cmd_peoplechangejp_req, cmd_peoplechangedomeye_req});
}
