#pragma once

#include "core/records/record.h"

// What happens in the game of falling cubes. A device tells it as its other information, beside the live
// state. Places are columns of the bottom row; the first direction is that of the falling cube's E.
RECORD(MyData, Record, (bool, misChangeCurEmptyCube), (Int32, EyeIndex), (SInt32, mColCount, CubeColorIndex),
       (bool, misCreatCube), (Float, mSpeed), (SInt32, mBornPostion), (QList<SInt32>, mEmptyPostion),
       (SInt32, mcurEsignPostion), (bool, misDestroyCube, misDestorycol), (QList<Float>, mESigndirlist),
       (QList<SInt32>, mDownCubeIndexlist), (bool, mIsCreateNewRow));
