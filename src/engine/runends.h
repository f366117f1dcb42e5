#pragma once

#include "net/messages/examinations.h"
#include "net/resp.h"

// What the end of an examination or a training day does to its device, its patient and the screen.

// Ends an examination on the device, in the patient's record and on screen, and offers its report.
void endExamination(const Model_cmd_peoplecheckmsgup_suc& model);

void offerTrainingReport(quint32 peopleid);

// The operator ends a patient's day, whatever is left of it. True: the device still runs an item, whose
// result will follow.
bool forceTrainingEnd(quint32 peopleid, const QString& mac);

// Called when an end has been answered: these ask the clinic server, or the database in its place, anew for
// the patient's data, which are right again by then.
void afterUpload(const Resp& reply);
void afterDayEnd(quint32 peopleid);
