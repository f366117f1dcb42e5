#pragma once

#include "device/records/livestates.h"

// The live states of trainings.

RECORD(SubGameSysAdjustTrainingData, SubGameSysTrainingBaseData,
       (Int16, EPosSizeIndex, ENegSizeIndex, SightingMarkType, Picsizetype),
       (bool, CurPositive),  // the plus lens is in front
       (String32, CurPositiveTx, CurNegativeTx),
       (Int16, WrongNumber, PosCorrectNumber, NegCorrectNumber, PosWrongNumber, NegWrongNumber));
RECORD(SubGameSysAdjustMiceEatCookiesTrainingData, SubGameSysAdjustTrainingData, (String32, FoodName));
RECORD(SubGameSysAdjustRingtossTrainingData, SubGameSysAdjustTrainingData, (SInt32, B_AIndex));
RECORD(SubGameSysAdjustShootTargetTrainingData, SubGameSysAdjustTrainingData, (SInt32, B_Aindex));
RECORD(SubGameSysAdjustShopingTrainingData, SubGameSysAdjustTrainingData, (Int16, FoodIdx, BgImgIdx),
       (Float, FoodPos, FoodSpeed), (Int16, GameState), (bool, Result));
RECORD(SubGameSysAdjustBombTrainingData, SubGameSysAdjustTrainingData, (SInt32, mCurRank), (String32, B_AStr),
       (SInt32, mAnswerCount));
RECORD(SubGameSysAdjustCubeGameTrainingData, SubGameSysAdjustTrainingData, (Float, pos_x, pos_y));
RECORD(SubGameSysAdjustMulETrainingData, SubGameSysAdjustTrainingData, (SInt32, CurNeedSignEIndex),
       (QList<Int16>, DirList));

RECORD(SubGameSysSimultaneousData, SubGameSysTrainingBaseData, (Int32, circleIndex, imageRIndex, imageBIndex),
       (Float, oneX, twoX, yPos),
       (Int32, eyeChoose, isFlickerBg, FlickerTime, PicSize, Dominanteye, IsOneActiveSelf, IsTwoActiveSelf),
       (String32, LevelPos, VerticalPos), (Int32, IsFlash, IsLeft), (Int16, WrongTx));
RECORD(SubGameSysRBDeinhibitionData, SubGameSysTrainingBaseData, (String32, mImageName_b), (Int16, WrongTx),
       (SInt32, mCurKind), (QList<SInt32>, mAnswerIndex), (bool, mIsSelectImageType), (SInt32, mSelectState));
RECORD(SubGameSysScanDocotorData, SubGameSysTrainingBaseData, (QList<String32>, mImageName_b),
       (SInt32, mDomoIndex), (Int16, WrongTx), (SInt32, mCurIndex), (QList<SInt32>, mAnswerIndex_b));

RECORD(SubGameSysBlendData, SubGameSysTrainingBaseData, (Int16, BlueEIndex, RedEIndex),
       (Int32, mBlackImageRnd, mBlackImageRnd1), (SInt32, fenkai), (Int32, fucou, isNear, ESize, ExamRH),
       (Int16, rTemp, dTemp, lTemp, uTemp, difficult), (Int32, sightingMarkType));
RECORD(SubGameSysVariableData, SubGameSysTrainingBaseData, (Int16, difficult, CurState),
       (Float, redPos, bulePos), (Int32, ExamRH, Fusiontraintype, zeroPos),
       (Float, FrameMoveDel, Pos_x_red, Pos_x_blue));

RECORD(SubGameSysStereoData, SubGameSysTrainingBaseData, (Float, index, elseIndex, elseIndex1, elseIndex2),
       (Int16, ranDir), (Int32, isNear, Sightingmarktype), (Int16, wrongNumber), (Int32, result));
RECORD(SubGameSysAfterImageData, SubGameSysTrainingBaseData, (Int32, Model, Level, TwoRan1, ThreeRan));
RECORD(SubGameSysWatchData, SubGameSysTrainingBaseData, (Int32, PicSize, WrongCount), (String32, Accuracy),
       (Int32, curLeve), (bool, isShowE), (Int32, CircleIndex));
RECORD(SubGameSysScanTrainingData, SubGameSysTrainingBaseData, (Int32, PicSize), (Int16, WrongTx),
       (Int32, CurBallIndex), (bool, mIsNewMod));
RECORD(SubGameSysFollowData, SubGameSysTrainingBaseData, (Int16, EIndex, ShowE), (Int32, WrongCount),
       (String32, Accuracy));
RECORD(SubGameEyeFollowData, SubGameSysTrainingBaseData, (Int16, CurState), (QList<SInt32>, QuestionIdxList),
       (QList<String32>, AnswerContentList), (QList<SInt32>, AnswerIdxList, AnswerSelectIdxList),
       (SInt32, TrainKind, TrainLevel), (QList<QList<SInt32>>, LinePos),
       (SInt32, CurrentAnswerIdx, CurrentSelectIdx));
RECORD(SubGameSysPNReadingTrainingData, SubGameSysTrainingBaseData, (SInt32, curAnswerE),
       (QList<SInt32>, dirs), (String32, StartPositiveTx, CurPositiveTx), (SInt32, StartIconTx),
       (String32, StartNegativeTx, CurNegativeTx), (Int16, WrongTx), (SInt32, CurIconTx, CountOfE, CurModel),
       (String32, CurTextContent));
