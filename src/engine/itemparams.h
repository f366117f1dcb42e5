#pragma once

#include "device/records/trainingparams.h"

struct PlayerUnit;
struct TrainParamUnit;

// How a device is to run this item for this patient, under a new sign. nullptr when the device can't: the
// item's kind is unknown, or the item names a lens that the wheels don't have.
std::shared_ptr<SubGameBaseTrainingParam> trainingParamOf(const TrainParamUnit& item,
                                                          const PlayerUnit& player);
