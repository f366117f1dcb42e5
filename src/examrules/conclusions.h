#pragma once

#include <QStringList>

class SqlRow;
struct Model_cmd_peoplecheckid_sucItem;

// What the result of a check says in a report: its values, the normal ranges, the conclusion in words, and
// the trainings that it advises.

// Its fields are named after accommodative facility; other checks put their own values into them.
using ResultBlock = Model_cmd_peoplecheckid_sucItem;

// Where the report of one examination differs from that of results chosen from several.
struct Wording {
    QString afterNormal;       // ends the sentence on normal facility or amplitude
    QString afterLeftHyper;    // ends the last conclusion of Worth's four dots
    QString divergenceRanges;  // of blur, break and recovery point
    bool keepsSpaces;          // in the values
    bool needsNumbers;         // what is no number gets no conclusion, else it counts as 0
    bool repeatsStereoAdvice;
};
extern const Wording ofExamination, sideBySide;

// What the blocks of one report share.
struct Report {
    const Wording& wording;
    int age = 0;                  // by calendar years; 0: no birthday is stored
    bool hasThreePoints = false;  // the operator measures blur, break and recovery of fusion
    QStringList advice = {};

    QString adviceSentence() const;
};

using Conclusion = void(const SqlRow& result, ResultBlock& block, Report& report);

namespace conclusions {
Conclusion nearVision, nra, bcc, pra, facility, amplitude, worth, eyePosition, aca, fusion, stereo,
    vergenceFacility, titmus, randomDots;
}
