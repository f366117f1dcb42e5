#pragma once

#include "localdb/sql/sql.h"

// Which trainings follow from the result of a check. An item replaces an earlier one of the same code.

// The columns of kdvex_peopletrain. Lens i has (i + 1) * 0.5 D. A lower picture size is a smaller picture.
struct PlannedItem : Record {
    FIELDS(PlannedItem, Record,
           (Int32, traintype, sumtime, eyeNMT, picsize, sightingmarktype, lefteyepositive, lefteyenegative,
            righteyepositive, righteyenegative, tj_responsetime, tj_locksightingmarksize, tj_lockglass,
            tss_stimulatebackground, tss_alternateflashingtime, fusiontype, speed, isflash, inhibitionarg,
            fusiondivide, fusionconverge, stepspan, negpicsize, picsizetype, stere, fusiontraintype),
           (String32, levelpos, verticalpos))

    PlannedItem(quint32 code, quint32 seconds) : traintype(code), sumtime(seconds) {
        levelpos = verticalpos = u"0"_s;
    }
};
using PlannedItems = QList<PlannedItem>;

// What the rules need to know of the patient.
struct PlanFacts {
    int age = 0;                                 // in full years
    QString levelpos = {}, verticalpos = {};     // the eyes' position
    quint32 leftpicsize = 0, rightpicsize = 0;   // of the amplitude's check
    double leftAcuity = 1.0, rightAcuity = 1.0;  // uncorrected
};

using PlanRule = PlannedItems(const SqlRow& result, const PlanFacts& patient);

namespace plans {
PlanRule nra, pra, facility, amplitude, worth, eyePosition, fusion, stereo, titmus;
}

// The place of an item in the plan: by its kind, and the weaker eye first.
quint32 GetNextSort(quint32 traintype, const PlanFacts& patient);
