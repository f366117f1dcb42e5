#pragma once

#include "device/records/trainingparams.h"

struct PlayerUnit;
struct TrainParamUnit;

// How a device is to run this item for this patient, under a new sign. nullptr when it can't: the item is of
// no kind, or names a lens that the wheels don't have.
std::shared_ptr<SubGameBaseTrainingParam> trainingParamOf(const TrainParamUnit& item,
                                                          const PlayerUnit& player);
