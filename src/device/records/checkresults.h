#pragma once

#include "core/records/record.h"

// What a device found in one step of an examination.
RECORD(SubGameCheckSaveBaseData, Record);
RECORD(SubGameAdjustCheckSaveData, SubGameCheckSaveBaseData,
       (Int32, LeftAdjustCPM, RightAdjustCPM, BothAdjustCPM, LeftPosCorrect, LeftNegCorrect, RightPosCorrect,
        RightNegCorrect, EyesPosCorrect, EyesNegCorrect),
       (String32, LeftPosAveResTime, LeftNegAveResTime, RightPosAveResTime, RightNegAveResTime,
        BothPosAveResTime, BothNegAveResTime),
       (Int32, RightSort, LeftSort, EyeSort, Adjusttime, LeftPicsize, RightPicsize, BothPicsize));
RECORD(SubGameVisualCheckSaveData, SubGameCheckSaveBaseData,
       (String32, LeftEyeResult, RightEyeResult, BothEyeResult), (Int32, Is_horizontal, is_vertical));
RECORD(SubGameNRAPRANewCheckSaveData, SubGameCheckSaveBaseData,
       (String32, BothResult, LeftResult, RightResult), (Int32, BothPicsize, LeftPicsize, RightPicsize));
RECORD(SubGameBCCCheckSaveData, SubGameCheckSaveBaseData, (String32, bcc));
RECORD(SubGameAMPCheckSaveData, SubGameCheckSaveBaseData,
       (String32, leftEyeResult, rightEyeResult, DoubleEyeResult),
       (Int32, rightpicsize, leftpicsize, eyepicsize), (String32, Sort));
RECORD(SubGameSimultaneousCheckSaveData, SubGameCheckSaveBaseData, (Int32, exam_tongshishi));
RECORD(SubGameEyePosCheckSaveData, SubGameCheckSaveBaseData, (String32, levelpos, verticalpos),
       (Int32, is_horizontal, is_vertical, isSkip));
RECORD(SubGameACACheckSaveData, SubGameCheckSaveBaseData, (String32, leftnegtime, leftpostime),
       (Int32, is_horizontal, is_vertical, isSkip));
RECORD(SubGameBlendCheckSaveData, SubGameCheckSaveBaseData,
       (Int32, exam_rh_divide_FL, exam_rh_divide_MH, exam_rh_divide_HF, exam_rh_fucou_FL, exam_rh_fucou_MH,
        exam_rh_fucou_HF, rhpictype),
       (String32, Sort), (Int32, isSkip));
RECORD(SubGameStereoCheckSaveData, SubGameCheckSaveBaseData, (Int32, Stere, isSkip));
RECORD(SubGameSensitivityCheckSaveData, SubGameCheckSaveBaseData, (Int32, CPMResult),
       (String32, SeparateResult, ConvergeResult), (Int32, isSkip));
RECORD(SubGameTitmusCheckSaveData, SubGameCheckSaveBaseData, (String32, Result1, Result2, Result3),
       (Int32, isSkip));
