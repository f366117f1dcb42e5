#pragma once

#include "device/messages/trainings.h"
#include "device/records/gamerecords.h"

// What a patient who does well would do, made up from what the device was told to run.

std::shared_ptr<SubGameSysBaseData> madeUpState(quint32 type, quint32 game,
                                                const SubGameBaseTrainingParam& param, int second);
Model_cmd_resp_bt_training_results madeUpTraining(quint32 game, const SubGameBaseTrainingParam& param,
                                                  int seconds);
std::shared_ptr<SubGameCheckSaveBaseData> madeUpCheck(quint32 type, const SubGameBaseTrainingParam& param);
