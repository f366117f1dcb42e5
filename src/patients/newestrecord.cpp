/*
 * Builds a patient's record as the operator last left it: the local copy first, then the requests
 * from unansweredChanges() that concern this patient.
 */
#include "patients/newestrecord.h"

#include "core/records/fields.h"
#include "net/ask.h"

Model_cmd_peopleinfo_suc newestRecord(const PlayerUnit& player) {
    Model_cmd_peopleinfo_suc patient;
    player.store(patient);
    // peopleid and checkstatus aren't in PlayerUnit's FILLED_FROM list, so they are set one by
    // one.
    patient.peopleid = player.Pid;
    patient.checkstatus = player.SvrCheckState();
    layUnanswered(patient, player.Pid);
    return patient;
}

void layUnanswered(Record& patient, quint32 pid, const TcpRequest* lastForm) {
    bool isNewer = false;
    for (const auto& change : unansweredChanges()) {
        if (auto* form = dynamic_cast<const REQ_cmd_peopleupdate_req*>(change.get());
            form && form->peopleid == pid) {
            // The flag turns after the copy, so `lastForm` itself is still laid and only forms
            // behind it are skipped. With nullptr no form matches and none is skipped.
            if (!isNewer) copyFields(*form, patient, form->touched);
            isNewer |= form == lastForm;
        } else if (auto* distance = dynamic_cast<const REQ_cmd_peoplechangejp_req*>(change.get());
                   distance && distance->PeopleId == pid) {
            setFieldNumber(patient, "pupillarydis", distance->Pupillarydis);
        }
    }
}
