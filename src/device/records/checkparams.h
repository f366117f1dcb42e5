#pragma once

#include "device/records/trainingparams.h"

// How a device is to run one step of an examination. The examination rules fill these records. A lens travels
// as one word, see patients/lenses.h.
RECORD(SubGameBaseCheckParam, SubGameBaseTrainingParam,
       (Int32, LefteyePositive, LefteyeNegative, RighteyePositive, RighteyeNegative));
RECORD(SubGameAdjustPreCheckParam, SubGameBaseCheckParam, (Int32, BothPicsize));
RECORD(SubGameVisuakExaminationCheckParam, SubGameBaseCheckParam, (String32, Sort), (Int32, IsOpen12E));
RECORD(SubGameNRAPRACheckParam, SubGameBaseCheckParam, (Int32, Picsize), (String32, Sort),
       (Int32, LeftPicsize, RightPicsize));
RECORD(SubGameAdjustCheckParam, SubGameBaseCheckParam,
       (Int32, LeftPicsize, RightPicsize, BothPicsize, IsLoad), (String32, Sort), (Int32, CheckTime));
RECORD(SubGameAMPCheckParam, SubGameBaseCheckParam, (Int32, LeftPicsize, RightPicsize, BothPicsize),
       (String32, Sort), (Int32, MirrorSpan));
RECORD(SubGameEyePosCheckParam, SubGameBaseCheckParam, (String32, Sort), (Int32, IsSkip, BothPicsize));
RECORD(SubGameACACheckParam, SubGameBaseCheckParam, (String32, Horizontal), (Int32, IsSkip));
RECORD(SubGameBlendCheckParam, SubGameBaseCheckParam, (String32, Sort), (Int32, mode, IsSkip));
RECORD(SubGameStereoCheckParam, SubGameBaseCheckParam, (String32, Sort), (Int32, IsSkip));
RECORD(SubGameSensitivityCheckParam, SubGameBaseCheckParam, (String32, Sort), (Int32, IsSkip));
RECORD(SubGameTitmusCheckParam, SubGameBaseCheckParam, (String32, Sort), (Int32, IsSkip));
