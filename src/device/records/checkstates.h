#pragma once

#include "device/records/livestates.h"

// The live states of examinations.
RECORD(SubGameSysAdjustCheckData, SubGameSysBaseData, (SInt32, CurESignSpriteIndex), (bool, CurPositive));
RECORD(SubGameSysVisualCheckData, SubGameSysBaseData, (SInt32, curIndex, curAnswerE), (QList<SInt32>, dirs));
RECORD(SubGameNRAPRANewCheckData, SubGameSysBaseData, (SInt32, curIndex), (QList<SInt32>, dirs));
RECORD(SubGameSysBCCCheckData, SubGameSysBaseData);
RECORD(SubGameSysAMPCheckData, SubGameSysBaseData, (SInt32, CurESignSpriteIndex), (bool, CurPositive));
RECORD(SubGameSysSimultaneousCheckData, SubGameSysBaseData, (SInt32, Step));
RECORD(SubGameSysEyePosCheckData, SubGameSysBaseData, (Int32, IsSkip, IsFar));
RECORD(SubGameSysACACheckData, SubGameSysBaseData, (Int32, IsSkip));
RECORD(SubGameSysBlendCheckData, SubGameSysBaseData, (Int16, speed),
       (Float, BlurPointFenkai, BlurPointFucou, BreakPointFenkai, BreakPointFucou, RecoveryPointFenkai,
        RecoveryPointFucou),
       (Int32, curstate, model, CheckMode), (SInt32, CurCheckStep), (Float, RecoveryResumeTime),
       (Int32, IsSkip));
RECORD(SubGameSysBlendCheckRandomDotsData, SubGameSysBaseData, (Int32, rhpicsize, pic),
       (Float, fenkai, fucou), (Int32, detectionNum, moveNum),
       (Float, subTexOffsetX, subTexOffsetY, blueX, blueY, redX, redY));
RECORD(SubGameSysStereoCheckData, SubGameSysBaseData, (Float, Offset), (bool, mIsStet), (Int32, IsSkip));
RECORD(SubGameSysSensitivityCheckData, SubGameSysBaseData, (bool, IsSeparateState), (Int16, State),
       (SInt32, startGame, ShowSpRan), (bool, IsGragy), (Int16, speek), (Int32, IsSkip));
RECORD(SubGameSysTitmusCheckData, SubGameSysBaseData, (bool, IsSelectDiffculty), (SInt32, CurLevel, RanNum),
       (QList<SInt32>, ArrayRans), (SInt32, MoveNum, TwoLevelNum, ThreeNum, ThreeRanNum), (Int32, IsSkip));
