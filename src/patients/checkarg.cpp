/*
 * Sends changed check settings to the server and lays the newest matching request, if there is
 * one, over the settings known so far.
 */
#include "patients/checkarg.h"

#include "net/ask.h"

CheckArg withUnanswered(CheckArg known) {
    auto change = newestChange<REQ_cmd_peoplecheckarg_up>([&](const auto& sent) {
        return sent.Peopleid == known.Peopleid && sent.checktype == known.checktype;
    });
    // The userid stays as known; the other values come from the request.
    if (change)
        known.set(known.userid, change->Peopleid, change->checktype, change->arg, change->leftpicsize,
                  change->rightpicsize, change->bothpicsize, change->checktime, change->isload);
    return known;
}

void uploadCheckArg(const CheckArg& a) {
    SendRequest<REQ_cmd_peoplecheckarg_up>(a.Peopleid, a.checktype, a.arg, a.leftpicsize, a.rightpicsize,
                                           a.bothpicsize, a.checktime, a.isload);
}
