#pragma once

#include "core/records/record.h"

// What a device shows at the moment, so that the tablet can show it too. trainingstates.h and checkstates.h
// have the states of the single games.
struct SubGameSysBaseData : Record {
    // GameEnum: the train type of the plan item that the device runs; 0: none.
    FIELDS(SubGameSysBaseData, Record, (Int16, GameType, GameID, GameEnum, CurESignDir))
};
RECORD(SubGameSysTrainingBaseData, SubGameSysBaseData, (Int16, CorrectNumber, CostTime));

// What a device shows in the near-fusion check, when the tablet asks for it.
RECORD(SubGameSysARequestBaseData, Record, (Int16, GameType));
RECORD(SubGameSysARequestBlendData, SubGameSysARequestBaseData, (Float, RedX, BlueX));
