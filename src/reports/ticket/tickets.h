/*
 * Declares the tickets as records whose field names are at the same time the keys of the printed
 * JSON. A ticket is filled with SetData() and then turned into a printer job with job(), which it
 * inherits from the common base. SetData() returns the ticket itself, so both calls can stand in
 * one expression. Fields are also reached by name at run time, so renaming one changes the
 * printout and can break the lookups in tickets.cpp.
 */
#pragma once

#include "net/messages/examinations.h"
#include "net/messages/trainings.h"
#include "reports/ticket/printer.h"

// What stands on a ticket. The printer's service knows the keys by their spelling.

struct PrinterBaseData : Record {
    // The number of a TicketType. It is in the JSON as well as in the job, and job() reads it from
    // here.
    FIELDS(PrinterBaseData, Record, (SInt32, PrintType))
    PrinterContentData job() const;
};

// The ticket of a measured examination. The head comes from fields of the same name in the record;
// the values, references and advice come from the findings. A flag such as isNRA becomes 1 when
// its finding is there, and only then are that finding's keys written. The adjust keys are put
// together from a quantity and an eye, so their spelling has to keep to that pattern.
struct PrinterCheckData : PrinterBaseData {
    FIELDS(PrinterCheckData, PrinterBaseData, (QString, PrintDate, title, createtime, realname, sex),
           (SInt32, age), (QString, birthday, telphone),
           (QString, jrighteye, jlefteye, ldc, lds, lquguang, rquguang, rdc, rds),
           (QString, nearVisionOd, nearVisionOs, nearVisionOu, worth4, worth4Reference),
           (QString, eyeposHorizontal, eyeposHorizontalReference, eyeposVertical, eyeposVerticalReference,
            eyeposHorizontal_far, eyeposVertical_far, eyeposHorizontalReference_far,
            eyeposVerticalReference_far),
           (QString, blendSpread, blendSpreadReference, blendGather, blendGatherReference),
           (QString, stereoscopic, stereoscopicReference, ACA, ACAReference, BCC, BCCReference),
           (QString, NRA, NRA_left, NRA_right, NRAReference, PRA, PRA_left, PRA_right, PRAReference),
           (QString, AMPOd, AMPOs, AMPOu, AMPReference),
           (QString, adjustTimeOd, adjustEsizeOd, adjustCycleOd, adjustlensOd, adjustNormalOd,
            adjustTimeReferenceOd),
           (QString, adjustTimeOs, adjustEsizeOs, adjustCycleOs, adjustlensOs, adjustNormalOs,
            adjustTimeReferenceOs),
           (QString, adjustTimeOu, adjustEsizeOu, adjustCycleOu, adjustlensOu, adjustNormalOu,
            adjustTimeReferenceOu),
           (QString, polyacidSensitivity, polyacidSensitivityReference),
           (QString, titmusFly, titmusFlyReference, titmusAnimal, titmusAnimalReference, titmusRing,
            titmusRingReference),
           (QString, nearversionSuggestion, worth4Suggestion, nRASuggestion, bCCSuggestion, pRASuggestion,
            adjustSuggestion, aMPSuggestion, eyePosSuggestion, aCASuggestion, blendSuggestion,
            stereSuggestion, polyacidSensitivitySuggestion, titmusSuggestion, suggestion),
           (SInt32, isNearVision, isWorth4, isNRA, isBCC, isPRA, isAdjust, isAMP, isEyePos, isEyePos_far,
            isACA, isBlend, isStere, isPolyacidSensitivity, isTitmus))
    PrinterCheckData& SetData(const Model_cmd_peoplecheckid_over& record);
};

// The ticket of a record that was entered by hand. Apart from the head and the title, SetData()
// sets nothing itself: the eye values and the fields of MANUAL_TESTS arrive only if the record has
// a field of the same name and kind.
struct PrinterCheckSelfData : PrinterBaseData {
    FIELDS(PrinterCheckSelfData, PrinterBaseData, (QString, title, PrintDate), (SInt32, age),
           (QString, createtime, realname, sex, birthday, telphone),
           (QString, lrighteye, llefteye, jrighteye, jlefteye, ldc, lds, lquguang, rquguang, rdc, rds),
           MANUAL_TESTS)
    PrinterCheckSelfData& SetData(const Model_cmd_manualentryt_idsuc& record);
};

// One training within PrinterTrainData, not a ticket of its own, hence no PrintType and no job().
// Times and rates are ready-made texts, while counts, scores and sizes stay numbers. The endings
// _p and _n hold the positive and the negative side.
struct PrinterTrainItemData : Record {
    FIELDS(PrinterTrainItemData, Record, (QString, createtime, createtimehour), (Int32, traintype),
           (QString, traintime, sumtime),
           (Int32, eyeNMT, picsize, lefteyepositive, lefteyenegative, righteyepositive, righteyenegative,
            averageperiod, exam_tongshishi, exam_rh_fucou, exam_rh_divide, exam_stere, stere),
           (QString, accuracy), (Int32, score, picsize_n, picOriSize_p, picOriSize_n),
           (QString, accuracy_p, accuracy_n), (Int32, correct_p, correct_n, wrong_p, wrong_n),
           (QString, relax, nervous), (Int32, fusionTrainType, correct, wrong, picsizeType))
    PrinterTrainItemData& SetData(const Model_cmd_peopletrainlist_sucItem& result);
};

// The ticket of one patient's training day, with one entry in ItemList for each result of that
// day, in the same order. Its keys begin with capitals, unlike those of the other tickets, so
// copyNamesakes() isn't used for its head.
struct PrinterTrainData : PrinterBaseData {
    FIELDS(PrinterTrainData, PrinterBaseData, (QString, HospitalName, Name, PrintDate, Sex), (SInt32, Age),
           (QString, Telphone), (QList<PrinterTrainItemData>, ItemList))
    PrinterTrainData& SetData(const Model_cmd_peopletrainlist_over& day);
};
