#pragma once

#include "device/messages/trainings.h"
#include "training-device/game.h"

// What a patient who does well would do, made up from what the device was told to run.

quint16 itemCode(const SubGameBaseTrainingParam& param);  // of the plan item; 0 for a check

// A field of the state that is named like a parameter begins with its value.
std::shared_ptr<SubGameSysBaseData> firstState(quint32 type, quint32 game,
                                               const SubGameBaseTrainingParam& param);
std::shared_ptr<Model_cmd_resp_bt_training_results> madeUpTraining(const Game& game);
std::shared_ptr<SubGameCheckSaveBaseData> madeUpCheck(quint32 type, const SubGameBaseTrainingParam& param);
