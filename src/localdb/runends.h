#pragma once

#include <functional>

#include "net/messages/examinations.h"

// Ends an examination on the device, at the patient and on screen, and offers its report.
void endExamination(const Model_cmd_peoplecheckmsgup_suc& model, std::function<void()> showReport);

void offerTrainingReport(quint32 peopleid);

// The operator ends the training that runs on the device, whatever is left of it.
void forceTrainingEnd(quint32 peopleid, const QString& mac, quint32 state);
