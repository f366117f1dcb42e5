#pragma once

#include <optional>

#include "net/messages/examinations.h"

// How the results of an examination read: the one answer for the screen, the pictures, the HTML report and
// the ticket.

// A value as people read it, with its unit and arrow. Most are one piece; times and points of fusion have one
// for each number, and one for what stands between them.
struct MarkedValue {
    struct Piece {
        QString text;
        bool isAbnormal = false;
    };
    enum State {
        Measured,
        NotMeasured,  // "-", or nothing
        Unreadable,   // no number: as it is stored, but nothing for NRA and PRA
    };

    QList<Piece> pieces;
    State state = Measured;

    QString text() const;     // without any mark
    QString markup() const;   // the abnormal pieces within <color=red>
    bool isAbnormal() const;  // as a whole
};

struct FindingLine {
    QString label;  // "OD", "水平", "苍蝇"; none where a check has one value
    MarkedValue value;
    QString reference = {};  // each line has it, also where they share one

    // Only for accommodative facility, where `value` has the cycles.
    QString size = {};
    QString lens = {};  // the lens that slowed the eye
    MarkedValue times = {};
    QString timeReference = {};

    bool isMeasured() const { return value.state != MarkedValue::NotMeasured; }
};

// What a report says of one check, or of one distance of the eye position.
struct Finding {
    enum Kind {
        NearVision,  // OD, OS, OU
        Worth4,
        NearEyePosition,  // horizontal, vertical
        FarEyePosition,   // the same, and no advice
        ACA,
        Fusion,  // divergence, convergence
        Stereo,
        VergenceFacility,
        Titmus,  // fly, animals, rings
        NRA,     // OD, OS, OU
        BCC,
        PRA,        // OD, OS, OU
        Amplitude,  // OD, OS, OU
        Facility,   // OD, OS, OU
    };

    Kind kind;
    QList<FindingLine> lines;  // all of its kind, measured or not
    QString advice = {};

    QList<FindingLine> measuredLines() const;
};

// None for a check that no report shows and for an item that has only its type; up to two for the eye
// position. Without an age, the amplitude isn't judged.
QList<Finding> findingsOf(const Model_cmd_peoplecheckid_sucItem& item, std::optional<int> age,
                          quint32 fuzzypoint);

// Of all items, in the order of reports, at the patient's age today.
QList<Finding> findingsOf(const Model_cmd_peoplecheckid_over& record, quint32 fuzzypoint);

// Of an optotype, by its index: "0.6(20/30)", "-" for none, and "参数错误" for one that doesn't exist.
QString optotypeSizeText(quint32 index);
