#pragma once

#include "core/records/record.h"

// How a device is to run one item of a patient's plan. The base serves the examinations too.
struct SubGameBaseTrainingParam : Record {
    FIELDS(SubGameBaseTrainingParam, Record, (Int32, PeopleId), (Int16, GameType, GameId, GameTotalSecond),
           (Int32, Pupillarydis, Keyboardcontrol, Voicecontrol, IsWatchDemo, VoiceTipSpeed),
           (String32, RandOnlyOneSign))

    // For a new item: these fields in their order, but for the sign, which is a new one.
    template <class... Values>
    void setCommon(Values&&... values) {
        set(std::forward<Values>(values)..., QString());
        UpdateRandOnlySign();
    }

    // Makes a new sign. The device's result carries it, so a second result with it is a repetition.
    void UpdateRandOnlySign();
};

// A lens travels as one word, see patients/lenses.h.
RECORD(SubGameAdjustTrainingParam, SubGameBaseTrainingParam,
       (Int32, LefteyePositive, LefteyeNegative, RighteyePositive, RighteyeNegative, PSightingMarkSize,
        NSightingMarkSize, EyeNMT, SightingMarkType, ResponseTime, LockSightingMarkSize, LockGlass, StepSpan,
        Picsizetype));
RECORD(SubGameSimultaneousTrainingParam, SubGameBaseTrainingParam,
       (Int32, eyeChoose, isFlickerBg, FlickerTime, PicSize, Dominanteye), (String32, LevelPos, VerticalPos),
       (Int32, IsFlash));
RECORD(SubGameExamTrainingParam, SubGameBaseTrainingParam, (Int32, Fucou, Divide, isNear, ESize, ExamRH),
       (String32, LevelPos, VerticalPos), (Int32, SightingMarkType, Speed, Fusiontraintype));
RECORD(SubGameStereoTrainingParam, SubGameBaseTrainingParam, (Int32, Stere, isNear, Sightingmarktype));
RECORD(SubGamAfterImageTrainingParam, SubGameBaseTrainingParam, (Int32, EyeNMT, AfterimageType));
RECORD(SubGameWatchTrainingParam, SubGameBaseTrainingParam, (Int32, PicSize));
RECORD(SubGameScanTrainingParam, SubGameBaseTrainingParam, (Int32, PicSize));
RECORD(SubGameFollowTrainingParam, SubGameBaseTrainingParam, (Int32, PicSize));
RECORD(SubGamePNReadingTrainingParam, SubGameBaseTrainingParam,
       (Int32, EyeNMT, PicSize, LeftEyePositive, LeftEyeNegative, RightEyePositive, RightEyeNegative, Step,
        SignKind, Count, MaxDegree, TrainMode, LockGlass));
RECORD(SubGameScieropiaTrainingParam, SubGameBaseTrainingParam,
       (Int16, Jlefteye, Jrighteye, GlassIndexLeft, GlassIndexRight, ESizeIndex));

// One game of a training kind: a training's parameters come with the list of them.
RECORD(SubGameTrainingKindGameInfoData, Record, (Int32, GameType, GameId), (String32, GameName));
